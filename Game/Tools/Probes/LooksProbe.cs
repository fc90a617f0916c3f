/*
 * Checks that a ship's visible damage, buffs and hiding look right to another client, also to one
 * who joins after they began. Show plays the captain who burns, puts on buffs, hides, attacks and
 * is mended; See watches that ship and compares what is shown with her state. No message passes
 * between the two: See waits for states it can observe in the other ship, in the same order in
 * which Show brings them about. A step added to one must therefore keep its place in the other.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain burns with three buffs on, hides in a light until she hits somebody, and is mended; another, who joins late, looks on.
/// `--looks-test show FOLDER` and `--looks-test see FOLDER`
public sealed class LooksProbe : DuelProbe
{
    const float Apart = 34,
        Burning = 0.4f;
    const double Patience = 120,
        Look = 9;

    static readonly Vector3 meeting = new(200, 0, 120);
    static readonly int[] buffs =
    [
        LoadoutCatalog.IndexOf("gunners_grog"),
        LoadoutCatalog.IndexOf("iron_plating"),
        LoadoutCatalog.IndexOf("fair_winds"),
    ];

    /// <summary>
    /// Any first value but "show" runs See. Finish comes after either, so See may leave early once
    /// its failed Check is noted.
    /// </summary>
    protected override IEnumerator<Wait> Play()
    {
        ShipCameraFollow.Instance.OrNull()?.SetZoom(1);
        yield return Wait.For(Values[0] == "show" ? Show() : See());
        Finish();
    }

    IEnumerator<Wait> Show()
    {
        yield return Wait.ForReal(3);
        GoTo("emerald", meeting);
        // The hull is set by a server call, so the next line waits for the lower value to show up
        // here before the burning is logged.
        Hull.DevSetHullServerRpc(Burning);
        yield return MapTravel.Patiently(() => Hull.Normalized < Harm.Burning, 10);
        Log.Info("She burns");
        // The buffs wait for company, up to two minutes. The burning is thus older than the
        // other's arrival, which is what the late check in See is about.
        yield return MapTravel.Patiently(() => Mate(), Patience);
        foreach (var buff in buffs)
        {
            Loadout.Use(buff);
            yield return Wait.ForReal(1);
        }
        Check(buffs.All(Loadout.BuffActive), "three buffs are on");
        yield return Wait.For(Snap("01_burning", Look));
        Loadout.Use(LoadoutCatalog.TortugaLight);
        yield return MapTravel.Patiently(() => Loadout.Stealthed, 10);
        Check(Loadout.Stealthed, "hidden by a light");
        yield return Wait.For(Snap("02_hidden", Look));
        // A blow that tells puts it out.
        if (Mate() is { } mate)
            Targeting.SetManual(mate);
        Battery.AutoAttack = true;
        yield return MapTravel.Patiently(() => !Loadout.Stealthed, Patience);
        Battery.AutoAttack = false;
        yield return Wait.For(Snap("03_back", Look));
        Hull.DevSetHullServerRpc(1);
        yield return Wait.For(Snap("04_mended", Look));
        Check(!Ship.Get<ShipDamageVisuals>()!.IsMarked, "mended");
        // Leaves the mended ship in place for a while, as See still has its own picture and check
        // to make.
        yield return Wait.ForReal(Look);
    }

    IEnumerator<Wait> See()
    {
        yield return Wait.For(Meet(meeting + new Vector3(Apart, 0, 0)));
        if (Mate() is not { } mate)
        {
            Check(false, "somebody is there");
            yield break;
        }
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        var look = mate.Get<ShipDamageVisuals>()!;
        // All three buffs active on her is the sign that Show has come to its first picture.
        yield return MapTravel.Patiently(() => buffs.All(mate.Get<ShipLoadout>()!.BuffActive), Patience);
        yield return Wait.For(Snap("01_burning", 3));
        // The tears shown must match those her hull calls for within 0.01. Someone who joined late
        // saw no blow fall, so this holds only if the look follows from the hull and not from the
        // hits.
        Check(
            look.IsMarked && MathF.Abs(look.Shown - Harm.Tears(mate.Normalized)) < 0.01f,
            $"late: hull {mate.Normalized:P0}, shown {look.Shown:0.00}"
        );
        yield return MapTravel.Patiently(() => !World.FogOfWar.CanSee(mate), Patience);
        yield return Wait.For(Snap("02_hidden", 4));
        // Both are needed: the ship herself may be hidden while a flame or a sound of hers goes
        // on.
        Check(mate.Object.IsHidden && Traces(mate) == 0, $"hidden, {Traces(mate)} traces");
        yield return MapTravel.Patiently(() => World.FogOfWar.CanSee(mate), Patience);
        yield return Wait.For(Snap("03_back", 3));
        Check(World.FogOfWar.CanSee(mate) && look.IsMarked && Traces(mate) > 0, $"back, with {Traces(mate)} lights, fires and sounds");
        yield return MapTravel.Patiently(() => mate.IsSound, Patience);
        yield return Wait.For(Snap("04_mended", 4));
        Check(look is { Shown: 0, IsMarked: false, IsBroken: false }, "mended: no trace is left");
    }

    /// What burns, gleams, smokes or sounds and is hers, wherever it hangs.
    static int Traces(ShipHullHealth ship) =>
        Count<ParticleSystem>(ship, static one => one.IsPlaying)
        + Count<Light>(ship, static one => one.Intensity > 0)
        + Count<AudioSource>(ship, static one => one.IsPlaying);

    static int Count<T>(ShipHullHealth ship, Func<T, bool> isOn)
        where T : Component =>
        Live.All<T>().ToArray().Count(one => one.IsLive && isOn(one) && IsHers(one.Object, ship.Object) && !one.Object.IsHidden);

    /// <summary>
    /// Climbs by owner and by parent alike, so that an effect hung elsewhere in the scene is still
    /// found if it belongs to her. The climb ends in false where neither leads further.
    /// </summary>
    static bool IsHers(SceneObject? one, SceneObject ship) =>
        one != null && (one == ship || IsHers(one.BelongsTo, ship) || IsHers(one.Parent, ship));
}
