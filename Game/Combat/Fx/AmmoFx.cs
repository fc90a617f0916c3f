/*
 * Plays the effects of special shot and guns by name: each public method builds an effect name,
 * position, turn and scale, and passes them to Play. Play applies the player's setting and the
 * common enlargement, then hands over to the FxRigs built in OnCreate and updated each frame. The
 * names must match the rows in AmmoLayers.
 */
using Harrowdeep.Combat.Wounds;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat.Fx;

/// What special shot and special guns add to a volley, and what a captain's new level and a frozen ship look like.
public sealed partial class AmmoFx : Component
{
    /// All effects of shots are made larger by this, or they would be lost from the game's camera.
    public const float ShotFxSize = 1.8f;

    public const string Round = "round",
        Explosive = "explosive";
    const string Frost = "frozen";
    const float CriticalHit = 1.25f,
        Blast = 0.7f,
        BlastShake = 0.45f,
        HammerShake = 0.25f;

    static AmmoFx? instance;

    FxRigs rigs = null!;

    public static AmmoFx Ensure() => instance ? instance : instance = new SceneObject("AmmoFx").Add<AmmoFx>();

    protected override void OnCreate() =>
        rigs = new FxRigs(Object, "AmmoFx_", AmmoLayers.Moments, static (effect, root) =>
            FxLayer.Build(AmmoLayers.All, effect, root, FxLibrary.Load()!)
        );

    protected override void OnUpdate() => rigs.Update();

    /// On a hull, back towards the gun.
    public void Impact(Vector3 at, Vector3 back, string ammo, bool crit, SceneObject? struck = null)
    {
        var scale = crit ? CriticalHit : 1;
        // A `back` shorter than 0.1 has no usable direction, and normalising zero would give NaN,
        // so the effect points straight up.
        Play("hit_" + ammo, at, Turn.Along(back.LengthSquared() > 0.01f ? Vector3.Normalize(back) : Vector3.UnitY), scale, struck);
        if (ammo != Explosive)
            return;
        CameraShake.AddAt(at, BlastShake);
        // This blast does not go through Play, so ShotFxSize is applied here: a critical hit gives
        // 0.7 * 1.25 * 1.8 = 1.575.
        ExplosionFx.Play(ExplosionFx.Kind.Blast, at, Blast * scale * ShotFxSize);
    }

    public void Water(Vector3 at, string ammo) => Play("water_" + ammo, at, Turn.Along(Vector3.UnitY, Vector3.UnitZ), 1, null);

    public void Muzzle(Vector3 at, Quaternion turn, string cannon, SceneObject? firer = null)
    {
        Play("muzzle_" + cannon, at, turn, 1, firer);
        if (cannon == "doomhammer")
            CameraShake.AddAt(at, HammerShake);
    }

    public void LevelUp(SceneObject? ship, bool elite)
    {
        if (ship)
            Play(elite ? "elite_up" : "level_up", ship.Position + Vector3.UnitY * 1.5f, Quaternion.Identity, 1, ship);
    }

    public void Frozen(SceneObject? ship)
    {
        if (ship)
            Play(Frost, ship.Position + Vector3.UnitY * 3, Quaternion.Identity, 1, ship);
    }

    void Play(string effect, Vector3 at, Quaternion turn, float scale, SceneObject? owner)
    {
        // Frost is played even with MinimalEffects on, and at its own scale. The others are
        // enlarged, so a critical hit arrives at 1.25 * 1.8 = 2.25.
        if (effect == Frost)
            rigs.Play(effect, at, turn, scale, owner);
        else if (!GameSettings.MinimalEffects)
            rigs.Play(effect, at, turn, scale * ShotFxSize, owner);
    }
}
