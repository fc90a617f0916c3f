/*
 * Rocket starts one of two routines: Surface for a seeker mine, Fly for any other item. Fly
 * carries a root with model, trail, sparks and light along an arc, then lets Strike choose the
 * blast by item. Surface raises a mine beside the target and blows it up there. Both hand the
 * place of the blast to onImpact once the blast has been started, so the length of the animation
 * decides when the caller hears of the hit.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Combat.Wounds;

namespace Harrowdeep.Combat.Magic;

/// What flies from ship to ship, and mines that come up beside one.
public sealed partial class ItemFx
{
    const float LaunchHeight = 6,
        HighestArc = 10,
        ArcShare = 0.12f;
    const float MineRises = 0.7f;

    public void Rocket(SceneObject shooter, SceneObject target, int item, Action<Vector3>? onImpact) =>
        StartRoutine(item == LoadoutCatalog.SeekerMine ? Surface(target, onImpact) : Fly(shooter, target, item, onImpact));

    IEnumerator<Wait> Fly(SceneObject shooter, SceneObject target, int item, Action<Vector3>? onImpact)
    {
        var from = shooter.Position + Vector3.UnitY * LaunchHeight;
        // Taken once at launch: the rocket flies to this point even if the target sails on.
        var to = ShipHitLocator.GetHitPoint(target, shooter.Position, 4);
        var distance = Vector3.Distance(from, to);
        // The height grows with distance up to a limit: 50 away gives 6, and from about 83 on it
        // stays at 10.
        var arc = Math.Min(distance * ArcShare, HighestArc);
        var isFrost = item == LoadoutCatalog.FrostRocket;
        var rocket = new SceneObject("ItemFx_Rocket", Object, from) { BelongsTo = shooter };
        var model = GameRes.Load<Model>("Fx/Items/item_rocket")?.Place("Rocket", rocket);
        if (model)
            model.LocalScale *= item == LoadoutCatalog.ThunderRocket ? 2.4f : 1.8f;
        Tail(rocket, isFrost, item);
        var light = FxBuilder.FlashLight(rocket, isFrost ? new Colour(0.5f, 0.85f, 1) : new Colour(1, 0.6f, 0.25f), 10);
        (light.Enabled, light.Intensity) = (true, 3);

        var flight = distance / BallFlight.Rocket(item);
        // At no distance flight is 0 and the loop is skipped, so t / flight does not divide by
        // zero.
        for (var t = 0f; t < flight; t += Clock.Delta)
        {
            var at = Along(t / flight);
            // Looks 2% further along the path to find the heading. Near the end both points fall
            // together, and the length test below then keeps the last heading instead of turning
            // along a zero vector.
            var ahead = Along(Math.Min(t / flight + 0.02f, 1)) - at;
            rocket.Position = at;
            if (ahead.LengthSquared() > 1e-4f)
                rocket.Rotation = Turn.Along(ahead);
            yield return Wait.NextFrame;
        }
        // The last frame usually falls short of the end, so the rocket is put exactly there before
        // the blast.
        rocket.Position = to;
        if (model)
            model.Destroy();
        light.Enabled = false;
        ParticleSystem.StopAll(rocket);
        // A hidden rocket shows no blast, but onImpact still runs, so the caller hears of the hit
        // either way.
        if (!rocket.IsHidden)
            Strike(item, to, from - to, target);
        onImpact?.Invoke(to);
        // The root outlives the model for two seconds, so that smoke and sparks already in the air
        // can die out.
        yield return Wait.For(2);
        if (rocket)
            rocket.Destroy();

        Vector3 Along(float share) => Vector3.Lerp(from, to, share) + Vector3.UnitY * (MathF.Sin(MathF.PI * share) * arc);
    }

    static void Tail(SceneObject rocket, bool isFrost, int item)
    {
        var trail = FxBuilder.Looping(
            rocket,
            "Trail",
            isFrost ? Mat("fog", glow: false) : FxLibrary.Load()?.smoke,
            (0.8f, 1.4f),
            0.3f,
            (0.9f, 1.6f),
            isFrost ? new Colour(0.85f, 0.95f, 1, 0.6f) : new Colour(0.75f, 0.73f, 0.7f, 0.6f)
        );
        // Counted by distance, not time, so a fast rocket leaves as dense a trail as a slow one.
        trail.RatePerMetre = 2.5f;
        FxBuilder.SizeOverLife(trail, 0.6f, 2.2f);
        FxBuilder.FadeOut(trail, Colour.White, Colour.White, 0.05f);
        if (!isFrost)
            FxBuilder.Sheet(trail);
        var sparks = FxBuilder.Looping(
            rocket,
            "Sparks",
            Mat(isFrost ? "ice" : "ember", glow: true),
            (0.25f, 0.5f),
            (1, 3),
            (0.5f, 1),
            isFrost ? new Colour(1.6f, 1.9f, 2)
                : item == LoadoutCatalog.FireRocket ? new Colour(2.6f, 1.4f, 0.5f)
                : new Colour(2.5f, 2, 1)
        );
        sparks.Rate = 40;
        FxBuilder.Shape(sparks, EmitterShape.Sphere, 0, 0.2f);
    }

    void Strike(int item, Vector3 at, Vector3 back, SceneObject target)
    {
        // The two heavy items borrow the effects of the fire and thunder rockets and are told
        // apart by scale. Any item not named here falls to hit_powder.
        var hit = item switch
        {
            LoadoutCatalog.FireRocket or LoadoutCatalog.Dragonfire => "hit_fire",
            LoadoutCatalog.ThunderRocket or LoadoutCatalog.Lionsfire => "hit_thunder",
            LoadoutCatalog.FrostRocket => "hit_frost",
            _ => "hit_powder",
        };
        var isHeavy = item is LoadoutCatalog.Lionsfire or LoadoutCatalog.Dragonfire;
        // Rings lie level whichever way it came from.
        Play(hit, at, Turn.Yaw(Turn.HeadingOf(Turn.Along(back))), isHeavy ? 1.4f : 1, target ? target : null);
        // Frost ends here: it has no fiery burst and does not shake the camera.
        if (item == LoadoutCatalog.FrostRocket)
            return;
        ExplosionFx.Play(ExplosionFx.Kind.Burst, at, isHeavy ? 1.7f : 1.25f);
        ExplosionFx.Play(ExplosionFx.Kind.Blast, at, isHeavy ? 1.5f : 1.05f);
        if (isHeavy || item == LoadoutCatalog.ThunderRocket)
            CameraShake.AddAt(at, isHeavy ? 0.8f : 0.5f);
    }

    IEnumerator<Wait> Surface(SceneObject target, Action<Vector3>? onImpact)
    {
        // Up to 6 along each of the ship's axes, so at most about 8.5 from her middle.
        var at = target.Position + target.Right * Any(6) + target.Forward * Any(6);
        at.Y = -1.2f;
        var mine = GameRes.Load<Model>("Fx/Items/item_mine")?.Place("ItemFx_Mine", Object, at);
        if (mine)
            mine.LocalScale *= 2.2f;
        for (var t = 0f; t < MineRises; t += Clock.Delta)
        {
            // Reaches 1 after half a second, and the mine then floats for the remaining 0.2. The
            // cubic below eases the rise at both ends: at 0.25 seconds it has risen 0.8 of 1.6 and
            // lies at -0.4.
            var risen = Math.Clamp(2 * t, 0, 1);
            // Without a model the wait, the blast and onImpact still follow, at the same times.
            if (mine)
            {
                mine.Position = at + Vector3.UnitY * (1.6f * risen * risen * (3 - 2 * risen));
                mine.Rotation = Turn.Euler(0, 120 * t, 6 * MathF.Sin(14 * t));
            }
            yield return Wait.NextFrame;
        }
        // The height at which the mine came to rest, -1.2 plus 1.6.
        at.Y = 0.4f;
        if (mine)
            mine.Destroy();
        // A target destroyed meanwhile tests false though the reference is not null, so a plain
        // null is passed as the owner.
        Play("mine_blast", at, Quaternion.Identity, 1, target ? target : null);
        Spouts.Throw(at, 1.8f);
        ExplosionFx.Play(ExplosionFx.Kind.Burst, at + Vector3.UnitY, 1.5f);
        ExplosionFx.Play(ExplosionFx.Kind.Blast, at + Vector3.UnitY, 1.3f);
        CameraShake.AddAt(at, 0.35f);
        onImpact?.Invoke(at);

        static float Any(float most) => (Random.Shared.NextSingle() * 2 - 1) * most;
    }

    /// The wave that sets off mines as far as it reaches.
    public void MinePulse(SceneObject ship, float radius) =>
        Play("mine_pulse", ship.Position + Vector3.UnitY * 0.5f, Quaternion.Identity, radius / 60, ship);
}
