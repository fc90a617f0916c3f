/*
 * Measures speed from how far the object moved between late updates, and hands the oars' beat and
 * the guns' recoil to renderers whose materials have those properties. Fire only resets the
 * recoil's clock; the following late updates play it until isRunOut is set. On a headless run
 * OnStart disables the component, so Speed stays 0.
 */
namespace Harrowdeep.Ships;

/// Oars that beat faster as the ship gathers speed, and guns that run back when it fires.
[Order(100)]
public sealed class ShipLifeMotion : Component
{
    const string GunMark = "_Cannon";
    const float TopSpeed = 30,
        FullSpeed = 12,
        SpeedEase = 2;
    const float SlowStroke = 2.4f,
        FromSpeed = 3.3f; // radians a second
    const float RunBack = 0.15f,
        RunOut = 0.8f,
        GunWay = 0.6f; // seconds and metres

    static readonly Property stroke = "_OarStroke",
        recoil = "_Recoil";

    Renderer[] rowing = [],
        firing = [];
    (SceneObject Gun, Vector3 Place)[] guns = [];
    Vector3 lastPlace;
    float sinceFire = 99,
        beat,
        speed;
    bool isRunOut = true;

    /// Metres a second, as it is seen.
    public float Speed => speed;

    /// A broadside was fired.
    public void Fire() => (sinceFire, isRunOut) = (0, false);

    protected override void OnStart()
    {
        if (App.Headless)
        {
            Enabled = false;
            return;
        }
        var parts = Object.AllBelow<Renderer>(withInactive: true).ToArray();
        (rowing, firing) = (Those(parts, stroke), Those(parts, recoil));
        // Keeps each gun's place at rest, because Recoil works from it; moving guns from where
        // they are would let them creep.
        guns =
        [
            .. Object
                .Tree(withInactive: true)
                .Where(static at => at.Name.Contains(GunMark, StringComparison.Ordinal))
                .Select(static at => (at, at.LocalPosition)),
        ];
        lastPlace = Position;
        beat = Random.Shared.NextSingle() * MathF.Tau;
    }

    static Renderer[] Those(Renderer[] parts, Property that) => [.. parts.Where(part => part.Materials.Any(m => m && m.Has(that)))];

    protected override void OnLateUpdate()
    {
        var time = Math.Max(Clock.Delta, 1e-4f);
        Row(time);
        if (!isRunOut)
            Recoil(time);
    }

    void Row(float time)
    {
        var way = Position - lastPlace;
        lastPlace = Position;
        // Height is left out, so bobbing on waves is not speed, and the cap keeps a sudden jump
        // from whipping up the oars.
        var measured = Math.Min(new Vector2(way.X, way.Z).Length() / time, TopSpeed);
        speed += (measured - speed) * Math.Clamp(SpeedEase * time, 0, 1);
        // Adds up the phase step by step, from 2.4 radians a second at rest to 5.7 at full speed,
        // so a change of speed never makes the oars jump.
        beat = (beat + time * (SlowStroke + FromSpeed * Math.Clamp(speed / FullSpeed, 0, 1))) % MathF.Tau;
        foreach (var part in rowing)
            part.OwnBlock.Set(stroke, beat);
    }

    void Recoil(float time)
    {
        sinceFire += time;
        // Rises to 1 in 0.15 seconds and falls back over 0.8: at 0.55 seconds it is 0.5.
        var back = sinceFire < RunBack ? sinceFire / RunBack : Math.Clamp(1 - (sinceFire - RunBack) / RunOut, 0, 1);
        // Once this turns true, back is already 0, so the last pass below leaves the guns at rest.
        isRunOut = sinceFire > RunBack + RunOut;
        foreach (var part in firing)
            part.OwnBlock.Set(recoil, back);
        // Chase guns are pieces of their own and point ahead.
        foreach (var (gun, place) in guns)
            gun.LocalPosition = place - Vector3.UnitZ * (GunWay * back);
    }
}
