/*
 * Takes one guild island through a full cycle and checks each stage against the game's state. Play
 * resets the island and then runs the acts in a fixed order, since each builds on the last: Join
 * provides the guild that TakeIsland needs as owner, TakeIsland leaves the empty sockets that
 * BuildTower uses, and BuildTower sets `tower` for the firing and the destruction. Changes go out
 * as Command lines or guild orders. Their effect is read back from Island and First for the
 * island's records, and from Towers for what stands at sea. Play finishes early only if the island
 * or its map is missing.
 */
using System.Globalization;
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Guilds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The life of the first guild island: its garrison shoots, a guild gets it, builds a tower, is spared by it, and loses it again.
/// For a registered gunner of level 6, alone at sea.
public sealed class GuildIslandProbe : DuelProbe
{
    /// <summary>
    /// Orders name this socket, while First reads the head of the tower list; BuildTower checks
    /// that the two are the same.
    /// </summary>
    const string Stand = "socket_01";
    const int Stands = 12;
    const float Off = 360, // west of the keep, from where all is seen
        Berth = 20;
    /// <summary>
    /// An exclusive upper bound, a little above the 3 500 that the check's message gives for the
    /// heaviest tower.
    /// </summary>
    const float StrongestBlow = 3641;

    // csharpier-ignore
    static readonly (string Kind, float Hull)[] hulls =
    [
        ("isle_tower_def", 1_000_000),
        ("isle_tower_bal",   500_000),
        ("isle_tower_off",   350_000),
    ];

    // csharpier-ignore
    static readonly (float Hull, string Picture)[] steps =
    [
        (0.7f,  "03_tower_75"),
        (0.45f, "04_tower_50"),
        (0.2f,  "05_tower_25"),
    ];

    /// <summary>
    /// Play fills `isle` and `keep` once the island and its region are known; the acts after that
    /// address and place things by them.
    /// </summary>
    string isle = "";
    Vector3 keep;
    /// <summary>
    /// Set at the end of BuildTower. It can be null, or point to an object that is gone, so users
    /// test it first.
    /// </summary>
    ShipHullHealth? tower;

    /// <summary>
    /// Looked up again at each use, so a wait or check sees the present state; null while there are
    /// no live islands.
    /// </summary>
    static IsleState? Island => GuildIslands.Live?.islands.FirstOrDefault();
    static IsleTowerState? First => Island?.towers.FirstOrDefault();

    /// <summary>
    /// Each use scans the live objects anew, so two reads may differ; MeetGarrison keeps one result
    /// to judge a single set. The pattern also ensures that Type isn't null for the towers
    /// returned.
    /// </summary>
    static NpcIdentity[] Towers => [.. Live.All<NpcIdentity>().ToArray().Where(static npc => npc is { Type.structure: true } && IsUp(npc))];

    /// <summary>
    /// Only a hull known to be sunk rules a tower out; one without a hull component counts as
    /// standing.
    /// </summary>
    static bool IsUp(NpcIdentity npc) => npc.Get<ShipHullHealth>() is not { IsSunk: true };

    static void Command(string line) => Inbox("isle", line);

    protected override ResultLine Result(bool ok, string log) => new ResultLine().ExactTime().Flag("ok", ok).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // The later acts teleport and sail the ship, so one found sunk is brought back first.
        if (Hull.IsSunk)
        {
            Hull.RespawnAtSeaServerRpc();
            yield return Wait.ForReal(3);
        }
        Command("isle reset");
        // TrueForAll also holds for an empty list, so this wait alone doesn't prove a garrison;
        // IsGarrisoned counts the towers afterwards.
        yield return Until(static () => Island is { } one && one.towers.TrueForAll(static tower => tower.Built), 20);
        if (Island is not { } island)
        {
            Finish(false, $"{Notes}no island");
            yield break;
        }
        Check(IsGarrisoned(island), $"island {island.name} {island.map}: unclaimed with a 12-tower level-1 garrison");
        // True if no region has the island's code. The keep's position is then not used, and no
        // teleport is made.
        if (SeaWorld.Regions.All(region => region.code != island.map))
        {
            Finish(false, $"{Notes}no map {island.map}");
            yield break;
        }
        (isle, keep) = (island.id, new(island.keepX, 0, island.keepZ));

        yield return Wait.For(Join());
        yield return Wait.For(MeetGarrison());
        yield return Wait.For(TakeIsland());
        yield return Wait.For(BuildTower());
        // Without a tower there is nothing to fire at, but BringDown still runs, since it works by
        // orders to the socket and its checks record what is missing.
        if (tower)
            yield return Wait.For(FireAtOwnTower(tower));
        yield return Wait.For(BringDown());
        yield return Wait.For(Read());
        Command("isle reset");
        yield return Wait.ForReal(2);
        Finish();
    }

    static bool IsGarrisoned(IsleState island) =>
        island.ownerTag.Length == 0
        && island.towers.Count == Stands
        && island.towers.TrueForAll(static tower => tower is { Built: true, level: 1, hp: > 0 });

    /// A guild with enough in its treasury for the first tower.
    IEnumerator<Wait> Join()
    {
        // A captain who already has a guild keeps it and goes straight on to the grant.
        if (Captain.GuildId.Length == 0 && GuildWindow.Instance.OrNull() is { } window)
        {
            window.Open();
            yield return Wait.ForReal(1.5);
            // At 14:05:09 the stamp is 140509, which gives "Isle Fleet 140509" and "I509", so that
            // runs at different times of day ask for different names.
            var stamp = Clock.Utc.ToString("HHmmss", CultureInfo.InvariantCulture);
            // The window may know of a guild while the captain's GuildId is still empty. Nothing
            // is founded then, and the wait below lets the id arrive.
            if (!window.InGuild)
                window.Call(
                    "guild_create",
                    request => (request.user, request.pass, request.release) = ("Isle Fleet " + stamp, "I" + stamp[^3..], true),
                    "founded"
                );
            yield return Until(() => Captain.GuildId.Length > 0, 15);
            window.Close();
        }
        Check(Captain.GuildId.Length > 0, $"captain's guild [{Captain.GuildTag}]");
        // Grants more than the donation below takes, 11 000 000 against 10 500 000 and 6000
        // against 5500, so it doesn't depend on what the captain owned before.
        Captain.DevGrant(0, 0, 11_000_000, 6000, 0);
        yield return Wait.ForReal(1.5);
        Captain.GuildDonate(10_500_000, 5500);
        yield return Wait.ForReal(3);
    }

    IEnumerator<Wait> MeetGarrison()
    {
        West(Off);
        yield return Until(static () => Towers.Length >= Stands, 20);
        var seen = Towers;
        Check(seen.Length > 0, $"garrison towers in view: {seen.Length}");
        var wrong = seen.Where(static npc => !HasRightHull(npc)).ToArray();
        // Cuts the shared prefix for the log, "isle_tower_def" to "def"; ids must be at least as
        // long as that prefix.
        var told = string.Join(", ", seen.Select(static npc => $"{npc.Type!.id["isle_tower_".Length..]} {HullOf(npc):0}"));
        Check(wrong.Length == 0, $"level-1 tower hulls: {told}");

        // Straight off the tower that stands outermost, looking at it.
        var nearest = seen.MinBy(npc => Vector3.Distance(npc.Position, keep - 250 * Vector3.UnitX));
        // MinBy gives null if no tower was seen; a point 250 west of the keep then stands in. From
        // there `outward` is (-1, 0, 0), and the ship is put 400 west of the keep, facing east.
        var from = nearest ? nearest.Position : keep - 250 * Vector3.UnitX;
        var outward = Vector3.Normalize(Flat(from - keep));
        Motor.DevTeleport(from + 150 * outward, Turn.Along(-outward));
        var (last, worst) = (Hull.Hp, 0f);
        // Compares the hull frame by frame for 14 seconds. `last` moves on after each pass, so a
        // drop is the loss of one frame and not of the whole stay; repairs give a negative
        // difference and drops up to Blow are passed over.
        for (var until = Clock.Unscaled + 14; Clock.Unscaled < until; last = Hull.Hp)
        {
            yield return Wait.NextFrame;
            if (last - Hull.Hp > Blow)
                worst = Math.Max(worst, last - Hull.Hp);
        }
        Check(
            worst is > 0 and < StrongestBlow,
            $"from 150 m: biggest tower blow on our ship {worst:0} (L1 towers deal 500 / 1 000 / 3 500)"
        );

        West(Off);
        yield return Wait.For(View(4, 1, "01_garrison"));
        // Sent in order to be refused: after two seconds the island must still have no owner and
        // its first tower no work in hand.
        GuildIslands.SendCommand(isle, Stand, "upgrade");
        yield return Wait.ForReal(2);
        Check(Island is { ownerTag: "" } && First is { Busy: false }, "orders on the garrison refused");
    }

    static bool HasRightHull(NpcIdentity npc)
    {
        // Array.Find yields a default row with hull 0 for a kind that isn't listed, and such a
        // kind passes. For a listed 500 000 the range is 495 000 to 520 000.
        var wanted = Array.Find(hulls, hull => hull.Kind == npc.Type!.id).Hull;
        return wanted <= 0 || HullOf(npc) / wanted is >= 0.99f and <= 1.04f;
    }

    static float HullOf(NpcIdentity npc) => npc.Get<ShipHullHealth>()?.MaxHp ?? 0;

    IEnumerator<Wait> TakeIsland()
    {
        Command($"isle give {isle} {Captain.CaptainName}");
        yield return Until(IsOurs, 15);
        yield return Wait.ForReal(2);
        // IsOurs comes first because it can only be true with an island present, which makes the
        // `Island!` after it valid.
        Check(
            IsOurs() && Towers.Length == 0 && Island!.towers.TrueForAll(static tower => !tower.Built),
            $"taken by our guild with 12 empty sockets and no towers at sea ({Towers.Length} towers)"
        );
        West(230);
        yield return Wait.ForReal(1);

        var (berth, since) = (keep - Berth * Vector3.UnitX, Clock.Unscaled);
        Motor.SailTo(berth);
        // The berth is 20 west of the keep and 30 short of it is near enough. No second order is
        // given, so the ship must find the way in from the one click.
        yield return Until(() => Short() <= 30, 90);
        Check(Short() <= 30, $"one click into the inner harbour: {Short():0} m short after {Clock.Unscaled - since:0} s");
        yield return Wait.For(View(4, 0, "01_hold_empty_stands"));

        float Short() => Flat(berth - Ship.Position).Length();
    }

    /// <summary>
    /// An unclaimed island may have an empty owner, so a captain without a guild must not match it;
    /// hence the test for length.
    /// </summary>
    bool IsOurs() => Captain.GuildId is { Length: > 0 } guild && Island?.ownerGuildId == guild;

    IEnumerator<Wait> BuildTower()
    {
        GuildIslands.SendCommand(isle, Stand, "build", "defensive");
        yield return Until(static () => First is { buildingLevel: 1 }, 15);
        Check(
            IsOurs() && First is { slot: Stand, role: "defensive", buildingLevel: 1 },
            $"build ordered: {Stand} {First?.role} building L{First?.buildingLevel}, island claimed by us {IsOurs()}"
        );
        yield return Until(static () => Towers.Length > 0, 10);
        var site = Towers.FirstOrDefault()?.Get<ShipHullHealth>();
        var (hull, whole) = site ? (site.Hp, site.MaxHp) : (0, 0);
        // A site is told from a finished tower by its hull, which must be under half of the full
        // value.
        Check(site && site.Normalized < 0.5f, $"construction site at sea {(bool)site}, hull {hull:N0} / {whole:N0}");
        if (site)
            yield return Wait.For(Visit(site, "02a_construction"));

        Command("isle finish");
        yield return Until(static () => First is { Built: true, Busy: false } && Towers.Length > 0, 20);
        // Looked up afresh, not taken over from the site, so the later acts hold whatever stands
        // after construction.
        tower = Towers.FirstOrDefault()?.Get<ShipHullHealth>();
        var most = tower ? tower.MaxHp : 0;
        // Relies on the defensive tower being the first row of `hulls`; reordering that table
        // would change what is expected here.
        Check(MathF.Abs(most - hulls[0].Hull) < 1, $"tower standing after construction {(bool)tower}, max hull {most:N0} (want 1 000 000)");
        if (tower)
            yield return Wait.For(Visit(tower, "02_tower_100"));
    }

    IEnumerator<Wait> FireAtOwnTower(ShipHullHealth at)
    {
        // Both hulls are noted before the attack; afterwards either may be lower by Blow at most,
        // which leaves room for small losses.
        var (own, its) = (Hull.Hp, at.Hp);
        Targeting.SetManual(at);
        Battery.AutoAttack = true;
        yield return Wait.ForReal(8);
        Check(Hull.Hp >= own - Blow, $"own tower spares us (hull {own:N0} -> {Hull.Hp:N0})");
        Check(at.Hp >= its - Blow, $"our shots refused (tower {its:N0} -> {at.Hp:N0})");
        // Must be read before the next line, which switches the mode off itself and would hide
        // whether the game had dropped it.
        Check(!Battery.AutoAttack, "attack mode dropped");
        Battery.AutoAttack = false;
        Targeting.ClearManual();
    }

    /// Through all her looks.
    IEnumerator<Wait> BringDown()
    {
        foreach (var (hull, picture) in steps)
        {
            // The invariant culture keeps the decimal point, so 0.7 isn't sent as "0,7" on a
            // machine with other settings.
            Command(string.Create(CultureInfo.InvariantCulture, $"isle hp {Stand} {hull}"));
            yield return Wait.ForReal(3);
            var looks = tower.OrNull()?.Object.GetBelow<TowerDamageVisual>(withInactive: true)?.Object.Children;
            var shown = looks?.Where(static look => look.Active && look.Name.StartsWith("HP", StringComparison.Ordinal));
            // Just one HP child may be active, and the rest of its name must end the picture's
            // name: at 0.7 the child "HP75" gives "75", which fits "03_tower_75". With no tower or
            // no visual the count is null and the check fails.
            Check(
                shown?.Count() == 1 && picture.EndsWith(shown.First().Name[2..], StringComparison.Ordinal),
                $"hull {hull * 100:0} %: model {string.Join(',', shown?.Select(static look => look.Name) ?? ["none"])}"
            );
            yield return Wait.For(Snap(picture));
        }
        Command($"isle hp {Stand} 0");
        yield return Until(static () => First is { Built: false }, 15);
        // The socket's record and the tower at sea are awaited separately, as one may change
        // before the other.
        yield return Until(static () => Towers.Length == 0, 5);
        Check(First is { Built: false } && Towers.Length == 0, "at 0 %: socket empty and no tower at sea");
    }

    IEnumerator<Wait> Read()
    {
        if (GuildWindow.Instance.OrNull() is { } window)
        {
            window.Open();
            yield return Wait.ForReal(1.5);
            window.DebugTab(3, 0);
            yield return Wait.For(Snap("04_guild_islands_tab", 1.5));
            window.Close();
        }
        // One call serves for opening and closing, so the chart must be closed on entry and the
        // two calls must stay paired.
        SeaChart.ToggleChart();
        yield return Wait.For(Snap("06_sea_chart", 1.5));
        SeaChart.ToggleChart();
    }

    /// <summary>
    /// West is towards negative X; the ship is turned to face east, towards the keep.
    /// </summary>
    void West(float metres) => Motor.DevTeleport(keep - metres * Vector3.UnitX, Turn.Along(Vector3.UnitX));

    /// Where the chart doesn't hide her.
    IEnumerator<Wait> Visit(ShipHullHealth at, string picture)
    {
        Motor.DevTeleport(at.Position + new Vector3(-38, 0, 12), Turn.Along(Vector3.UnitX));
        yield return Wait.For(View(2, 4, picture));
    }

    /// <summary>
    /// Waits first, so that the scene has settled when the camera is snapped to the ship; without a
    /// follow camera the picture is taken as it is.
    /// </summary>
    IEnumerator<Wait> View(int zoom, double settles, string picture)
    {
        yield return Wait.ForReal(settles);
        if (ShipCameraFollow.Instance.OrNull() is { } follow)
        {
            follow.SetZoom(zoom);
            follow.SnapToShip();
        }
        yield return Wait.For(Snap(picture, 2));
    }

    /// <summary>
    /// Running out of time raises no error, which is why callers test the condition again
    /// afterwards.
    /// </summary>
    static Wait Until(Func<bool> isDone, double seconds) => MapTravel.Patiently(isDone, seconds);
}
