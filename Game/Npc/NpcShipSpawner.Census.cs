/*
 * Counts the ships at sea for the log and, on demand, plays through the rules of the great ones.
 * ZoneCensus runs as a routine and calls Count after each pause; Count compares each ship's place
 * with the one kept in lastSeen from the round before. SelfTest deals real damage to hulls, waits
 * for OnUpdate and OnSunk to respond, and logs what came of it. It reads clawmaws, commodore, boss
 * and beast but leaves it to the rules to fill them.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// What the operator reads of the sea's own ships: where they are, and whether one is stuck or lost.
public sealed partial class NpcShipSpawner
{
    const double CensusEvery = 60;
    /// <summary>
    /// Metres between two counts. The log text in Count spells out this distance and CensusEvery as
    /// "5 m" and "60 s", so a change here belongs there too.
    /// </summary>
    const float Still = 5;
    const int RaidersWanted = 10,
        MostPasses = 60;

    /// <summary>
    /// Where each ship was at the last count in which she was afloat; sunk ships are skipped and
    /// keep their older entry.
    /// </summary>
    readonly Dictionary<NpcIdentity, Vector3> lastSeen = [];

    IEnumerator<Wait> ZoneCensus()
    {
        while (true)
        {
            yield return Wait.For(CensusEvery);
            Count();
        }
    }

    void Count()
    {
        var (zones, still) = (
            new SortedDictionary<string, int>(StringComparer.Ordinal),
            new SortedDictionary<string, int>(StringComparer.Ordinal)
        );
        var (ashore, resting, strangers) = (new List<string>(), new List<string>(), 0);
        // Ships that no longer exist would pile up as keys. Removing during the enumeration is
        // allowed for a Dictionary; adding would throw.
        foreach (var npc in lastSeen.Keys)
            if (!npc)
                lastSeen.Remove(npc);
        foreach (var npc in Live.All<NpcIdentity>())
        {
            // Towers stand on solid ground, and stay there.
            if (npc.Get<ShipHullHealth>() is { IsSunk: true } || npc.Type is { structure: true })
                continue;
            var (place, zone) = (npc.Position, SeaWorld.ZoneAt(npc.Position)?.code ?? "?");
            zones[zone] = zones.GetValueOrDefault(zone) + 1;
            if (ShipNavGrid.Blocked(place))
                ashore.Add(Describe(npc));
            // A ship new to the census has no earlier place, so she can't count as still before
            // her second round.
            if (lastSeen.TryGetValue(npc, out var before) && Vector3.Distance(before, place) < Still)
            {
                still[zone] = still.GetValueOrDefault(zone) + 1;
                resting.Add(Describe(npc));
            }
            // Stored only after the comparison above, which would otherwise measure a distance of
            // zero.
            lastSeen[npc] = place;
            // The name got its zone code at spawning, so a ship without the present code between
            // underscores has left home. One outside all regions is checked against "_?_".
            if (!npc.Name.Contains($"_{zone}_", StringComparison.Ordinal))
                strangers++;
        }
        Log.Info(
            $"NPC census: {List(zones)} outside home map={strangers} on land={ashore.Count}{(ashore.Count > 0 ? $" ({string.Join(", ", ashore.Take(3))})" : "")}"
        );
        Log.Info(
            $"NPC census still (<5 m in 60 s): {(still.Count > 0 ? List(still) : "none")}{(resting.Count > 0 ? " e.g. " + string.Join(", ", resting.Take(4)) : "")}"
        );
    }

    static string Describe(NpcIdentity npc) => $"{npc.Name}@{npc.Position.X:0},{npc.Position.Z:0}";

    static string List(SortedDictionary<string, int> counts) =>
        string.Join(' ', counts.Select(static entry => $"{entry.Key}={entry.Value}"));

    /// <summary>
    /// The kind is read back from the object's name, so renaming a ship hides her from this search.
    /// </summary>
    static ShipHullHealth? FirstAfloat(string kind)
    {
        foreach (var hull in Live.All<ShipHullHealth>())
            if (!hull.IsSunk && NpcCatalog.FromName(hull.Name)?.id == kind)
                return hull;
        return null;
    }

    static int Afloat(string kind)
    {
        var count = 0;
        foreach (var hull in Live.All<ShipHullHealth>())
            if (!hull.IsSunk && NpcCatalog.FromName(hull.Name)?.id == kind)
                count++;
        return count;
    }

    /// Makes the rules of the great ones fire, for whoever reads the log.
    IEnumerator<Wait> SelfTest()
    {
        yield return Wait.For(15);
        var sunk = 0;
        // Ends after ten blows or sixty passes. With no raider afloat each pass waits 5 s, so it
        // gives up after 300 s.
        for (var pass = 0; pass < MostPasses && sunk < RaidersWanted; pass++)
        {
            var raider = FirstAfloat(NpcCatalog.RaiderId);
            if (raider)
            {
                raider.ApplyDamage(raider.MaxHp + 1, ShipHullHealth.Nobody);
                sunk++;
            }
            yield return Wait.For(raider ? 1.5 : 5);
        }
        // Taken before the Clawmaw is hurt, so that the difference logged later leaves out
        // Clawlings already at sea.
        var before = Afloat(NpcCatalog.ClawlingId);
        var claw = clawmaws.Keys.FirstOrDefault(static one => one is { IsSunk: false });
        // Brings the hull down in steps: from full with 1000 hp, the blows are 300, 250 and 250.
        // The second between them gives WatchClawmaws frames in which to make the calls.
        foreach (var share in (float[])[0.7f, 0.45f, 0.2f])
        {
            if (claw)
                claw.ApplyDamage(Math.Max(0.01f, claw.Normalized - share) * claw.MaxHp, ShipHullHealth.Nobody);
            yield return Wait.For(1);
        }
        Log.Info(
            $"NPC selftest: Clawmaw {(claw ? claw.Name : "none")} at {(claw ? claw.Normalized : 0):P0} called {Afloat(NpcCatalog.ClawlingId) - before} Clawlings (expect 6)"
        );
        yield return Wait.For(1);
        var isOut = IsAfloat(commodore);
        Log.Info(
            $"NPC selftest: sank {sunk} Reef Raiders, Raider Commodore afloat={isOut}"
                + (isOut ? $" as {commodore!.Name} hp={commodore.MaxHp:0} in {SeaWorld.ZoneAt(commodore.Position)?.code}" : "")
                + $", boss afloat={IsAfloat(boss)}, Duskwing afloat={IsAfloat(beast)}"
        );
    }

    /// <summary>
    /// False for a ship never sent, one that is sunk and one whose object is gone.
    /// </summary>
    static bool IsAfloat(ShipHullHealth? ship) => ship is { IsSunk: false } && ship;
}
