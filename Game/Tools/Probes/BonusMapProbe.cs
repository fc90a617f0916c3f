/*
 * Plays a scripted trip through a bonus map and judges it stage by stage. Play is the script: it
 * sends a request such as using the map or pressing the leave button, waits with
 * MapTravel.Patiently until the loadout or the ship's position shows the result, and then checks
 * or photographs what came of it. CheckArena, LookAt, WatchWaveCome and ClearWaves do the work
 * between entering and leaving. The order matters, for the later stages live on what the earlier
 * ones left: the resumed run is expected at the wave ClearWaves reached, with no map in the hold.
 */
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// One run through a bonus map: in, two waves, out, back without a chart, and sunk there.
public sealed class BonusMapProbe : Probe
{
    const int UsualMap = 11;
    /// <summary>
    /// An enemy nearer than Near counts as arrived; IslandView is how far short of an island the
    /// ship is put for its picture.
    /// </summary>
    const float Near = 110,
        IslandView = 190;

    static SeaWorld.Region? Home => SeaWorld.Get("emerald");

    ShipLoadout loadout = null!;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        loadout = Ship.Get<ShipLoadout>()!;
        // A missing or malformed argument fails to parse, and a number without a bonus map fails
        // the second test; both fall back on 11. The ! on the next line therefore rests on 11
        // being a bonus map.
        var item = int.TryParse(CommandLine.Get("--bonus-map"), out var wanted) && BonusMaps.ByItem(wanted) != null ? wanted : UsualMap;
        var bonus = BonusMaps.ByItem(item)!;
        Motor.DevTeleport((Home?.offset ?? default) + new Vector3(200, 0, 120), Quaternion.Identity);
        yield return Wait.ForReal(3);
        Motor.Stop();
        Captain.DevGiveItem(bonus.Id, 1);
        yield return MapTravel.Patiently(() => loadout.Count(item) >= 1, 10);
        Require(loadout.Count(item) >= 1);
        Note($"{bonus.Name} maps in the hold {loadout.Count(item)}");

        // Kept until the return, where the distance from this spot is measured.
        var from = Ship.Position;
        loadout.Use(item);
        var counted = false;
        // The single = stores the answer of each poll in counted. Waiting ends at the first true,
        // so the check further down still knows that the countdown was seen, though it is over by
        // then.
        yield return MapTravel.Patiently(() => counted = loadout.BonusCountdownKind == BonusCountdown.Entering, 10);
        yield return Wait.ForReal(0.2);
        yield return Wait.For(Snap("01_countdown"));
        // A non-zero BonusMapItem tells that the run has begun, not that the ship is there:
        // CrossSeas waits for her position.
        yield return MapTravel.Patiently(() => loadout.BonusMapItem != 0, 20);
        yield return Wait.For(CrossSeas("01b_sailing_screen", intoArena: true));
        CheckCamera("in");
        var island = CheckArena(bonus);
        var here = SeaWorld.ZoneAt(Ship.Position);
        // BonusWave counts from 0, hence the + 1 in the text. The hold must be empty of this map,
        // so the captain has to start without one: with one already there, 2 - 1 leaves 1 and the
        // check fails.
        Check(
            here is { bonus: true }
                && counted
                && loadout.BonusMapItem == item
                && loadout.BonusWave == 0
                && loadout.BonusLeft >= 2
                && loadout.Count(item) == 0,
            $"entered: countdown {counted}, map {loadout.BonusMapItem}, wave {loadout.BonusWave + 1}, ships {loadout.BonusLeft}, maps left {loadout.Count(item)}, ship in {here?.code} ({here?.Label})"
        );
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Snap("02_wave_1"));
        if (island)
            yield return Wait.For(LookAt(island.Position));

        yield return Wait.For(WatchWaveCome());
        yield return Wait.For(ClearWaves());

        Check(Interface.Press("BonusMapCanvas/Panel/Leave"), "pressed \"Leave map\"");
        yield return MapTravel.Patiently(() => loadout.BonusCountdownKind == BonusCountdown.Leaving, 10);
        yield return Wait.For(Snap("03b_leaving", 0.2));
        yield return MapTravel.Patiently(() => loadout.BonusMapItem == 0, 20);
        yield return Wait.For(CrossSeas("03c_sailing_screen", intoArena: false));
        CheckCamera("home");
        // Flat on both sides of the comparison leaves height out; up to 25 m of drift is let pass.
        var away = Flat(Ship.Position - from).Length();
        here = SeaWorld.ZoneAt(Ship.Position);
        Check(
            away < 25 && loadout.BonusMapItem == 0 && here is { bonus: false },
            $"left: back in {here?.code}, {away:0} m from the spot it left"
        );
        yield return Wait.ForReal(0.5);
        yield return Wait.For(Snap("04_back_home"));
        yield return Wait.ForReal(1);

        // The count was 0 after the first entry, so what lets him in now is the paused run.
        // ClearWaves took BonusWave from 0 to 2, which must have survived the leaving and reads as
        // wave 3.
        loadout.Use(item);
        yield return MapTravel.Patiently(() => loadout.BonusMapItem != 0, 20);
        yield return Wait.ForReal(1.5);
        // Read once, so that the check and its text speak of the same moment.
        var inside = SeaWorld.InArena(Ship.Position);
        Check(
            loadout.BonusMapItem == item && loadout.BonusWave == 2 && inside,
            $"resumed without a map: map {loadout.BonusMapItem}, wave {loadout.BonusWave + 1} (expect 3), in the arena {inside}"
        );
        yield return Wait.ForReal(0.5);
        yield return Wait.For(Snap("05_resumed"));

        // Sinking must end the stay without ending the script: first BonusMapItem goes to 0, then
        // the respawn is asked for, then the position has to be out of the arena.
        Hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => loadout.BonusMapItem == 0, 10);
        yield return Wait.ForReal(4);
        Hull.RespawnAtSeaServerRpc();
        yield return MapTravel.Patiently(() => !SeaWorld.InArena(Ship.Position), 20);
        yield return Wait.ForReal(1);
        here = SeaWorld.ZoneAt(Ship.Position);
        // The pattern { bonus: false } fails on null too, so here.code is read only when there is
        // a zone.
        Check(
            loadout.BonusMapItem == 0 && here is { bonus: false } && here.code == Home?.code,
            $"sunk in the arena: run paused {loadout.BonusMapItem == 0}, respawned in {here?.code} (expect {Home?.code})"
        );
        yield return Wait.ForReal(2);
        Finish();
    }

    /// The picture is of the first frame in the other sea: nobody may see it but behind the sail.
    IEnumerator<Wait> CrossSeas(string picture, bool intoArena)
    {
        // Waits for the position to change sides, since the picture is meant for that very moment;
        // the pause after it lets the crossing finish before anybody judges the camera.
        yield return MapTravel.Patiently(() => SeaWorld.InArena(Ship.Position) == intoArena, 10);
        yield return Wait.For(Snap(picture));
        yield return Wait.ForReal(2.5);
    }

    /// Answers an island of it.
    SceneObject? CheckArena(BonusMaps.Def bonus)
    {
        var here = SeaWorld.ZoneAt(Ship.Position);
        // If several copies stand in the scene, the last of the roots is taken.
        var copy = Scenes.Roots.LastOrDefault(static root => root.Name.StartsWith("BonusContent_", StringComparison.Ordinal));
        // Inactive objects are searched as well, so an island that is switched off still counts.
        SceneObject[] islands = copy
            ? [.. copy.Tree(withInactive: true).Where(static place => place.Name.StartsWith("IslandCard_", StringComparison.Ordinal))]
            : [];
        var map = BonusMaps.MapOf(bonus);
        // Without map != null, a ship in no zone and a bonus without a map would compare as null
        // == null and pass.
        Check(
            copy && map != null && here?.def == map,
            $"instance: slot {loadout.BonusSlot} ({here?.code}), copy {copy.OrNull()?.Name}, {islands.Length} islands, zone '{here?.def.displayName}' fx {here?.def.ambientFx}"
        );
        return islands.FirstOrDefault();
    }

    /// <summary>
    /// Moves the ship in front of the island for one picture and then back to where she was, so
    /// that the wave is awaited from the old place. Her heading is not restored but set to
    /// Identity.
    /// </summary>
    IEnumerator<Wait> LookAt(Vector3 island)
    {
        var middle = Ship.Position;
        var way = Vector3.Normalize(Flat(island - middle));
        // A point on the line from ship to island, IslandView + more short of it and at the ship's
        // height: with more = 20 it lies 210 from the island.
        Vector3 Before(int more) => (island - way * (IslandView + more)) with { Y = middle.Y };
        // Tries 190, 200 and so on up to 280 from the island and takes the first place with room
        // for the keel. If none has room, FirstOrDefault gives 0 and the ship goes to 190 all the
        // same.
        var clear = Enumerable
            .Range(0, 10)
            .Select(static step => step * 10)
            .FirstOrDefault(more => ShipNavGrid.HasRoomForKeel(Before(more)));
        Motor.DevTeleport(Before(clear), Turn.Along(way, Vector3.UnitY));
        yield return Wait.ForReal(2.5);
        yield return Wait.For(Snap("02b_islands"));
        Motor.DevTeleport(middle, Quaternion.Identity);
        yield return Wait.ForReal(1.5);
        Motor.Stop();
    }

    IEnumerator<Wait> WatchWaveCome()
    {
        var since = Clock.Unscaled;
        var nearest = NearestEnemy();
        // With no enemy afloat the distance is float.MaxValue, which is not below Near, so an
        // empty sea keeps the loop waiting until 60 s are over.
        for (; nearest >= Near && Clock.Unscaled - since < 60; nearest = NearestEnemy())
            yield return Wait.ForReal(0.5);
        Check(nearest < Near, $"the wave came to the captain: nearest {nearest:0} m after {Clock.Unscaled - since:0} s");
        yield return Wait.ForReal(2);
        yield return Wait.For(Snap("02c_wave_closing"));
    }

    /// <summary>
    /// Measures to hulls that are afloat and carry an NpcIdentity, which leaves out other captains.
    /// DefaultIfEmpty is needed because Min throws on an empty sequence of floats.
    /// </summary>
    float NearestEnemy() =>
        Live.All<ShipHullHealth>()
            .ToArray()
            .Where(static hull => !hull.IsSunk && hull.Get<NpcIdentity>())
            .Select(hull => Flat(hull.Position - Ship.Position).Length())
            .DefaultIfEmpty(float.MaxValue)
            .Min();

    IEnumerator<Wait> ClearWaves()
    {
        // Taken before the wave is cleared, so that the check measures what the clearing brought.
        var (gold, pearls) = (Captain.Gold, Captain.Pearls);
        loadout.DevBonusClearWave();
        yield return MapTravel.Patiently(() => loadout.BonusWave >= 1, 12);
        // The wait above looked at the wave number alone; the check also wants gold, pearls and
        // new ships, so they get time to arrive.
        yield return Wait.ForReal(5.5);
        Check(
            loadout.BonusWave == 1 && Captain.Gold > gold && Captain.Pearls > pearls && loadout.BonusLeft > 1,
            $"wave 1 cleared: gold +{Captain.Gold - gold:N0}, pearls +{Captain.Pearls - pearls:N0}, now wave {loadout.BonusWave + 1} with {loadout.BonusLeft} ships"
        );
        yield return Wait.ForReal(0.5);
        yield return Wait.For(Snap("03_wave_2"));
        // The second wave is cleared without a check here. It leaves BonusWave at 2, which Play
        // tests after coming back.
        loadout.DevBonusClearWave();
        yield return MapTravel.Patiently(() => loadout.BonusWave >= 2, 10);
        yield return Wait.ForReal(2.5);
    }

    /// <summary>
    /// True when the ship stands in the middle 40% of the width and 50% of the height: on a screen
    /// 1000 wide, between 300 and 700. Z &gt; 0 is needed because a point behind the camera can
    /// project into the same range.
    /// </summary>
    bool IsCentred()
    {
        if (!Camera.Main)
            return false;
        var at = Camera.Main.ToScreen(Ship.Position);
        var (x, y) = (at.X / Screen.Width, at.Y / Screen.Height);
        return at.Z > 0 && x is > 0.3f and < 0.7f && y is > 0.25f and < 0.75f;
    }

    void CheckCamera(string when)
    {
        // The result is noted first, so that the log tells which crossing it was when Require
        // fails.
        var holds = IsCentred();
        Note($"camera on the ship after sailing {when}: {holds}");
        Require(holds);
    }
}
