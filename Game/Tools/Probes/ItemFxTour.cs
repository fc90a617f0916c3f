/*
 * Uses a row of items on the ship and on a nearby warship, with pictures and a written report of
 * each. `Play` finds a foe, sailing to the NPC groups if none is in sight, then goes through the
 * buffs, the actions against the foe and last the tonic. `UseAndSnap` does the work for each item,
 * and `SailNear` brings the ship within range before an action. Lines and game notices gather in
 * `report`, which `Done` writes out once at the end of each path.
 */
using System.Text;
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Uses buffs, rockets and a tonic one after the other, photographs what each shows and writes down what it did. It passes no verdict.
public sealed class ItemFxTour : DuelProbe
{
    /// <summary>
    /// The report is written only at the end, the progress file after each item, so a run that
    /// breaks off still shows how far it came.
    /// </summary>
    const string Report = "item_fx_tour.txt",
        Progress = "item_fx_progress.txt";
    const float Sight = 120,
        Approach = 50,
        Close = 30;
    const double ApproachFor = 25,
        GroupFor = 40,
        Step = 0.5;

    /// While effects play, so that a slow machine sees them; a buff's sign is gone a second after its cast.
    const double Slow = 0.2,
        SignShown = 0.45;

    // csharpier-ignore
    static readonly (string Id, string Name)[] buffs =
    [
        ("gunners_grog",   "damage_grog"),
        ("iron_plating",   "defence_plating"),
        ("fair_winds",     "speed_fairwinds"),
        ("votive_lantern", "xp_votive"),
        ("tide_hourglass", "time_hourglass"),
    ];

    // csharpier-ignore
    static readonly (string Id, string Name, double After)[] actions =
    [
        ("powder_rocket",    "rocket_powder",    0.55),
        ("fire_rocket",      "rocket_fire",      0.55),
        ("thunder_rocket",   "rocket_thunder",   0.55),
        ("frostbolt_rocket", "rocket_frostbolt", 0.55),
        ("hunters_mark",     "hunters_mark",     1.2),
        ("fog_pot",          "fog_pot",          1.2),
        ("seeker_mine",      "seeker_mine",      0.55),
    ];

    readonly StringBuilder report = new();

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        // Joined before the first item is used, so that no refusal is missed. The event is static
        // and would hold on to this probe, so `OnDestroy` leaves it again.
        ShipLoadout.LocalNotice += OnNotice;
        yield return MapTravel.Patiently(() => MapRuntime.LocalShip(), 60);
        if (!FindShip())
        {
            Done("no local ship");
            yield break;
        }
        yield return Wait.For(3);
        ShipCameraFollow.Instance.OrNull()?.SetZoom(1);
        yield return MapTravel.Patiently(() => Foe(), 4);
        // Returns without sailing if a foe is already in sight.
        yield return Wait.For(SeekByGroups());
        var foe = Foe();
        if (!foe)
        {
            Done("no NPC");
            yield break;
        }
        Line($"   start: {foe.Name} at {Vector3.Distance(foe.Position, Ship.Position):0} m");
        yield return Wait.For(SailNear(foe, Sight));
        ShipCameraFollow.Instance.OrNull()?.SetZoom(0);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(1);
        foreach (var (id, name) in buffs)
            yield return Wait.For(UseAndSnap(LoadoutCatalog.IndexOf(id), name, SignShown, SignShown));
        ShipCameraFollow.Instance.OrNull()?.SetZoom(1);
        foreach (var action in actions)
        {
            // The foe may have been sunk by the last item, so the nearest other one takes her
            // place.
            if (!IsAfloat(foe))
                foe = Foe();
            // With no foe left the remaining actions are dropped, but the tonic below needs none
            // and is still tried.
            if (!foe)
                break;
            yield return Wait.For(SailNear(foe, action.Id == "thunder_rocket" ? Close : Approach));
            yield return Wait.For(0.3);
            // Asked again because sailing takes time, in which she can sink or vanish. Here only
            // this action is skipped; the next one looks for a foe afresh.
            if (!IsAfloat(foe))
                foe = Foe();
            if (!foe)
            {
                Line($"   {action.Name}: the NPC went out of sight after the teleport");
                continue;
            }
            Targeting.SetManual(foe);
            // Aims halfway between the ships so that both the shot and the hit can be in the
            // picture. `Recenter` undoes it after the item.
            ShipCameraFollow.Instance.OrNull()?.LookAtPoint((foe.Position + Ship.Position) / 2);
            yield return Wait.For(0.3);
            if (IsAfloat(foe))
                Line($"   distance to {foe.Name}: {Vector3.Distance(foe.Position, Ship.Position):0} m");
            yield return Wait.For(UseAndSnap(LoadoutCatalog.IndexOf(action.Id), action.Name, 0.3, action.After));
            ShipCameraFollow.Instance.OrNull()?.Recenter();
            yield return Wait.For(1.5);
        }
        // The hull is lowered first so that the tonic has something to mend. Its `after` of 0
        // means a single picture.
        Hull.DevSetHullServerRpc(0.6f);
        yield return Wait.For(0.8);
        ShipCameraFollow.Instance.OrNull()?.Recenter();
        yield return Wait.For(UseAndSnap(LoadoutCatalog.IndexOf("menders_tonic"), "heal_menders_tonic", 0.5, 0));
        Done(null);
    }

    protected override void OnDestroy() => ShipLoadout.LocalNotice -= OnNotice;

    void OnNotice(string text, bool good) => Line($"   notice: {text}{(good ? "" : " (refused)")}");

    void Line(string text) => report.AppendLine(text);

    /// <summary>
    /// The pattern rules out null and sunk ships, and the last operand also rules out a reference
    /// that is not null but fails its own truth test.
    /// </summary>
    static bool IsAfloat(ShipHullHealth? ship) => ship is { IsSunk: false } && ship;

    /// A warship that fights back.
    ShipHullHealth? Foe() =>
        Live.All<ShipHullHealth>()
            .ToArray()
            .Where(ship =>
                ship is { IsSunk: false, IsPlayerShip: false }
                && ship.Object != Ship
                && ship.Get<NpcShipCombat>()
                && !ship.Name.StartsWith("Npc_Merchant", StringComparison.Ordinal)
            )
            .MinBy(ship => Vector3.DistanceSquared(ship.Position, Ship.Position));

    IEnumerator<Wait> SeekByGroups()
    {
        // Without a map or definition the list is empty and nothing happens. Merchant groups are
        // passed over because `Foe` would reject their ships.
        foreach (var group in MapRuntime.Current.OrNull()?.Definition?.npcGroups ?? [])
        {
            if (group.kind == NpcKind.Merchant)
                continue;
            // Up to 80 orders of half a second for each group. `Foe` is asked before each, so
            // sailing ends as soon as one comes into sight.
            for (var sailed = 0.0; !Foe() && sailed < GroupFor; sailed += Step)
            {
                Motor.SailTo(group.center);
                yield return Wait.For(Step);
            }
            if (Foe())
                yield break;
        }
    }

    /// <summary>
    /// Repeats the order each half second because the foe moves, and gives up after 25 seconds. The
    /// caller gets no word of whether the distance was reached.
    /// </summary>
    IEnumerator<Wait> SailNear(ShipHullHealth foe, float distance)
    {
        for (var sailed = 0.0; foe && sailed < ApproachFor && Vector3.Distance(foe.Position, Ship.Position) > distance; sailed += Step)
        {
            // Not onto her, where a late order to stop would leave both ships in one place.
            Motor.SailTo(foe.Position + 0.9f * distance * Vector3.Normalize(Flat(Ship.Position - foe.Position)));
            yield return Wait.For(Step);
        }
        Motor.Stop();
    }

    /// <summary>
    /// Runs one item from use to report line: slow the clock, use it, wait for a sign that it
    /// worked, then take one or two pictures.
    /// </summary>
    IEnumerator<Wait> UseAndSnap(int item, string name, double cast, double after)
    {
        // Read before `Use`, which may change both.
        var (before, cooldown) = (Loadout.Count(item), Loadout.CooldownLeft(item));
        Clock.Scale = Slow;
        Loadout.Use(item);
        // Either a smaller count or an active buff shows that it worked. An item that shows
        // neither waits out the limit and is photographed all the same.
        yield return MapTravel.Patiently(() => Loadout.Count(item) < before || Loadout.BuffActive(item), 5);
        yield return Wait.For(cast);
        yield return Wait.For(Snap(name + "_a_cast"));
        if (after > 0)
        {
            yield return Wait.For(after);
            yield return Wait.For(Snap(name + "_b_after"));
        }
        // Full speed returns before the last readings, so the sailing that follows is not slowed.
        Clock.Scale = 1;
        yield return Wait.For(0.4);
        var (left, isActive) = (Loadout.Count(item), Loadout.BuffActive(item));
        // A count from 5 to 4 proves use, and so does an active buff at an unchanged 5. Unlimited
        // items count as used whatever the readings, as their number need not fall.
        var isUsed = left < before || LoadoutCatalog.All[item].Unlimited || isActive;
        File.AppendAllText(Path.Combine(Folder, Progress), $"{name} done\n");
        Line(
            $"{name} (item {item}): count {before} -> {left}, cooldown before {cooldown:0}s, active={isActive}  {(isUsed ? "ok" : "NOT USED")}"
        );
        Log.Info($"ItemFxTour {name}: {before} -> {left} ok={isUsed}");
    }

    /// <summary>
    /// Only an `error` makes the run fail; items marked "NOT USED" appear in the report but do not
    /// change the result.
    /// </summary>
    void Done(string? error)
    {
        if (error != null)
            Line("ERROR " + error);
        AtomicFile.Write(Path.Combine(Folder, Report), report.ToString());
        Finish(error == null, error ?? "ok");
    }
}
