/*
 * Tests the teleport compass with three clients, each given its role by the first value. Travel
 * sails to the first watcher, waits until he sees a ship, and jumps to the goal. Here watches him
 * leave, then tries a jump to a closed region and one broken off by sinking; There watches him
 * arrive. The clients share no signal but the sight of each other's ships through Mate, so their
 * pauses must fit together.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A compass carries a captain from one watcher to another: they see him vanish and appear, but never pass by. The first watcher
/// then learns that his own compass takes him neither where he may not go nor out of a sinking ship.
/// `--compass-test travel FOLDER`, `--compass-test here FOLDER` and `--compass-test there FOLDER`
public sealed class CompassProbe : DuelProbe
{
    const string Goal = "2-1",
        Closed = "5-1";
    /// <summary>
    /// Seconds. Turns is how long a jump takes, Late the margin after it, SlowMachine extra time
    /// for slow clients, and Patience the wait for another ship.
    /// </summary>
    const double Turns = 10,
        Late = 4,
        SlowMachine = 40,
        Settled = 4,
        Patience = 150;
    const float Beside = 40,
        Still = 15;

    static readonly Vector3 start = new(200, 0, 120);

    string notice = "";

    int Compasses => Loadout.Count(LoadoutCatalog.TeleportCompass);
    string Code => SeaWorld.ZoneAt(Ship.Position)?.code ?? "";

    /// <summary>
    /// Gives the place in the region list, or -1 for an unknown code.
    /// </summary>
    static int Number(string code) => SeaWorld.Regions.ToList().FindIndex(region => region.code == code);

    protected override IEnumerator<Wait> Play()
    {
        ShipLoadout.LocalNotice += Hear;
        yield return Wait.ForReal(3);
        yield return Wait.For(
            Values[0] switch
            {
                "travel" => Travel(),
                "here" => Here(),
                _ => There(),
            }
        );
        Finish();
    }

    /// <summary>
    /// The event is static and would otherwise keep calling a destroyed probe.
    /// </summary>
    protected override void OnDestroy() => ShipLoadout.LocalNotice -= Hear;

    void Hear(string text, bool good) => notice = text;

    IEnumerator<Wait> Travel()
    {
        GoTo("emerald", start);
        yield return Wait.ForReal(Settled);
        yield return MapTravel.Patiently(() => Mate(), Patience);
        // Gives the first watcher time for his own four-second pause and picture before the jump
        // starts.
        yield return Wait.ForReal(6);
        Motor.Stop();
        var (from, began, held) = (Ship.Position, Clock.Unscaled, Compasses);
        Loadout.UseTeleport(Number(Goal));
        yield return MapTravel.Patiently(() => Code == Goal, Turns + SlowMachine);
        var seconds = Clock.Unscaled - began;
        // Arriving too early fails as well: anything up to 9.5 seconds means the turning was cut
        // short. The compasses spent are only reported.
        Check(
            Code == Goal && seconds > Turns - 0.5,
            $"{from.InMetres()} -> {Ship.Position.InMetres()} ({Code}) after {seconds:0.0} s, {held - Compasses} compass spent"
        );
        yield return Wait.For(Snap("01_arrived", 2));
        yield return MapTravel.Patiently(() => Mate(), 10);
        Check(Mate(), "somebody waits there");
        // Stays in place while the second watcher tracks him for three seconds and takes his
        // picture.
        yield return Wait.ForReal(8);
    }

    /// Where he was seen, from the first look until he is out of sight or lies still.
    IEnumerator<Wait> Follow(ShipHullHealth mate, List<Vector3> track, double seconds)
    {
        for (var until = Clock.Unscaled + seconds; Clock.Unscaled < until && mate; )
        {
            track.Add(mate.Position);
            yield return Wait.NextFrame;
        }
    }

    /// <summary>
    /// Measures from the first sighting and not from look to look, so slow drift adds up. The track
    /// must not be empty.
    /// </summary>
    static float Farthest(List<Vector3> track) => track.Max(at => Vector3.Distance(Flat(at), Flat(track[0])));

    IEnumerator<Wait> Here()
    {
        GoTo("emerald", start + new Vector3(Beside, 0, 0));
        yield return Wait.ForReal(Settled);
        ShipHullHealth? mate = null;
        yield return MapTravel.Patiently(() => mate = Mate(), Patience);
        if (!mate)
        {
            Check(false, "somebody came");
            yield break;
        }
        yield return Wait.ForReal(4);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap("01_before"));
        var track = new List<Vector3>();
        yield return Wait.For(Follow(mate, track, 40 + SlowMachine));
        Check(Scenes.Find("ItemFx_teleport_burst") is { IsHidden: false }, "light bursts where he was");
        // Gone from sight without ever being 15 m from his first place: he did not sail away.
        Check(!mate && Farthest(track) < Still, $"he vanished; in {track.Count} looks he was {Farthest(track):0} m from his place at most");
        yield return Wait.For(Snap("02_after"));

        var (held, place) = (Compasses, Ship.Position);
        Loadout.UseTeleport(Number(Closed));
        // Fourteen seconds, past the moment when a permitted jump would have happened.
        yield return Wait.ForReal(Turns + Late);
        Check(
            Compasses == held
                && Vector3.Distance(place, Ship.Position) < Still
                && Loadout.CooldownLeft(LoadoutCatalog.TeleportCompass) <= 0,
            $"level 1 to {Closed}: {held} -> {Compasses} compasses, still in {Code}, \"{notice}\""
        );

        Loadout.UseTeleport(Number("1-1"));
        // Sinks three seconds into the ten, so the jump is under way but not done; the wait after
        // it covers the rest.
        yield return Wait.ForReal(3);
        Hull.DevSinkSelfServerRpc();
        yield return Wait.ForReal(Turns + Late);
        Check(
            Hull.IsSunk && Vector3.Distance(Flat(place), Flat(Ship.Position)) < Still,
            $"sunk on the way: {Vector3.Distance(Flat(place), Flat(Ship.Position)):0} m from the place"
        );
        yield return Wait.For(Snap("03_sunk"));
    }

    IEnumerator<Wait> There()
    {
        var waters = SeaWorld.Regions[Number(Goal)];
        // Lies 40 m beside the region's spawn point, near enough to see an arrival there.
        Motor.DevTeleport(waters.offset + waters.def.playerSpawn with { Y = 0 } + new Vector3(Beside, 0.3f, 0), Quaternion.Identity);
        yield return Wait.ForReal(Settled);
        ShipHullHealth? mate = null;
        // Doubled, because the traveller may first spend his own patience on the other watcher.
        yield return MapTravel.Patiently(() => mate = Mate(), 2 * Patience);
        if (!mate)
        {
            Check(false, "somebody arrived");
            yield break;
        }
        var track = new List<Vector3>();
        yield return Wait.For(Follow(mate, track, 3));
        Check(
            World.FogOfWar.CanSee(mate) && Farthest(track) < Still,
            $"he appeared at {track[0].InMetres()}; {Farthest(track):0} m from there at most"
        );
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap("01_appeared"));
    }
}
