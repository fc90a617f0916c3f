using Harrowdeep.World;

namespace Harrowdeep.Combat.Fx;

/// What a ball is meant to do where it comes down.
readonly record struct ShotAim(SceneObject? Target, bool Hits, float Dealt, bool HasImpact, VolleyStyle? Style);

/// A ball that flies in an arc, to a point of its target wherever she has sailed by then; used again and again. It goes by the clock: where
/// few pictures are drawn it lands no later.
sealed class FxBall
{
    const float Arc = 1.75f;

    readonly SceneObject place;
    readonly MeshRenderer drawn;
    readonly Trail trail;
    readonly ParticleSystem inFlight;

    ShotAim aim;
    SceneObject? follow;
    Vector3 from,
        to,
        aimLocal,
        spinAxis;
    double firedAt;
    float seconds,
        spin;

    public FxBall(SceneObject home, FxLibrary library)
    {
        place = new SceneObject("Cannonball", home) { Active = false };
        drawn = place.Add<MeshRenderer>();
        drawn.CastsShadows = false;
        inFlight = FxBuilder.Make(place, "InFlight", library.sparks, inWorld: true);
        inFlight.IsLooping = true;
        inFlight.Most = 300;
        FxBuilder.Shape(inFlight, EmitterShape.Sphere, 0, 0.3f);
        trail = new SceneObject("Trail", place).Add<Trail>();
        trail.Step = 0.4f;
        trail.Material = AmmoFx.TrailMaterial;
    }

    public ref readonly ShotAim Aim => ref aim;
    public Vector3 From => from;
    public Vector3 Position => place.Position;

    /// With a target to follow, `to` is a point on her that moves along.
    public void Launch(Vector3 from, Vector3 to, in ShotAim aim, float speed, SceneObject? follow, double firedAt)
    {
        this.aim = aim;
        this.follow = follow;
        this.from = from;
        this.to = to;
        aimLocal = follow ? follow.ToLocal(to) : default;
        seconds = BallFlight.Seconds(Vector3.Distance(from, to), speed);
        this.firedAt = firedAt;
        Dress(aim.Style?.Ammo ?? AmmoFx.Round);
        place.Position = from;
        place.Rotation = Turn.Euler(Any(180), Any(180));
        place.Active = true;
        trail.Clear();
        inFlight.Clear();
    }

    void Dress(string ammo)
    {
        var look = AmmoFx.LookOf(ammo);
        drawn.Mesh = AmmoFx.ProjectileMesh(ammo);
        drawn.Materials = AmmoFx.Materials(ammo);
        place.LocalScale = new Vector3(look.Scale);
        spin = look.Spin;
        spinAxis = Vector3.Normalize(new Vector3(Any(1), Any(1), Any(1) + 1.1f));
        trail.Colours = look.Trail;
        trail.Seconds = look.TrailSeconds;
        trail.Width = look.TrailWidth;
        AmmoFx.ConfigureInFlight(inFlight, ammo);
    }

    static float Any(float most) => (Random.Shared.NextSingle() * 2 - 1) * most;

    /// False when it has come down: on her, at its place, or in a wave on the way.
    public bool Fly()
    {
        var flown = (float)(Clock.Time - firedAt);
        if (follow)
            to = follow.ToWorld(aimLocal);
        else if (flown > seconds / 2 && place.Position.Y < OceanWaves.SampleHeight(place.Position))
            return false;
        var share = Math.Clamp(flown / seconds, 0, 1);
        var apex = Arc * seconds * seconds;
        var at = Vector3.Lerp(from, to, share) + Vector3.UnitY * (4 * apex * share * (1 - share));
        var step = at - place.Position;
        if (spin > 0)
            place.Rotation = Quaternion.Normalize(
                Quaternion.CreateFromAxisAngle(spinAxis, spin * MathF.PI / 180 * Clock.Delta) * place.Rotation
            );
        else if (step.LengthSquared() > 1e-6f)
            place.Rotation = Turn.Along(step);
        place.Position = at;
        return share < 1;
    }

    public void Rest()
    {
        inFlight.Stop();
        place.Active = false;
        follow = null;
        aim = default;
    }
}
