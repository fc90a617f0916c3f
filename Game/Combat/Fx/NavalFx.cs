using Harrowdeep.Combat.Magic;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat.Fx;

/// Shows broadsides as everybody sees them: flashes from bow to stern, balls in flight, splinters where they hit and water where they miss.
/// It decides nothing about the fight. It lives with its scene: nothing is left in the air when that goes.
public sealed partial class NavalFx : Component
{
    const float BurstSize = 0.6f,
        HitShake = 0.35f,
        SplashShake = 0.12f;

    static NavalFx? instance;

    FxLibrary library = null!;
    FxRigs rigs = null!;

    public static bool Available => !App.Headless && FxLibrary.Load() != null;

    /// Some gun has yet to speak, or a ball is on its way.
    public bool IsFiring => charges.Count + flying.Count > 0;

    /// The damage that balls on their way to her have done, and will show when they land.
    public static float DueOn(SceneObject ship)
    {
        if (!instance)
            return 0;
        var due = 0f;
        foreach (var charge in instance.charges)
            if (charge.Aim.Target == ship)
                due += charge.Aim.Dealt;
        foreach (var ball in instance.flying)
            if (ball.Aim.Target == ship)
                due += ball.Aim.Dealt;
        return due;
    }

    public static NavalFx Ensure() => instance ? instance : instance = new SceneObject("NavalFx").Add<NavalFx>();

    /// Everything that a first fight would otherwise wait for. Call it while the sea loads.
    public static void Prepare()
    {
        if (!Available)
            return;
        FxLibrary.Load()!.Prepare();
        ItemFx.Prepare();
        AmmoFx.ProjectileMesh(AmmoFx.Round);
    }

    protected override void OnCreate()
    {
        library = FxLibrary.Load()!;
        rigs = new FxRigs(Object, "Fx_", NavalLayers.Moments, (effect, root) => FxLayer.Build(NavalLayers.All, effect, root, library));
    }

    protected override void OnUpdate()
    {
        FireWhatIsDue();
        FlyOn();
        rigs.Update();
    }

    /// A ball strikes timber; `from` is the way back to the gun.
    public void HullImpact(Vector3 at, Vector3 from, float scale, SceneObject? struck = null)
    {
        if (struck is { IsHidden: true })
            return;
        var back = from.LengthSquared() > 0.01f ? Vector3.Normalize(from) : Vector3.UnitY;
        Play(NavalLayers.HullImpact, at, Turn.Along(back), scale, struck);
        ExplosionFx.Play(ExplosionFx.Kind.Burst, at, scale * BurstSize * AmmoFx.ShotFxSize);
        CameraShake.AddAt(at, HitShake * scale);
    }

    /// On the sea below or above the point.
    public void Splash(Vector3 at, float scale)
    {
        Spouts.Throw(at, scale);
        CameraShake.AddAt(at, SplashShake * scale);
    }

    /// Exactly there, without a shock that is felt.
    public void SplashAt(Vector3 at, float scale) => Spouts.ThrowFrom(at, scale);

    void Play(string effect, Vector3 at, Quaternion turn, float scale, SceneObject? owner)
    {
        if (!GameSettings.MinimalEffects)
            rigs.Play(effect, at, turn, scale * AmmoFx.ShotFxSize, owner);
    }
}
