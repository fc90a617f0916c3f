/*
 * Sends a run's ships out wave by wave and holds them in `afloat`. AdvanceWaves weighs the losses
 * against the plan and lets SendWave add the next wave to the Record's totals; BringBackFleet
 * works out from the Record which ships were left before a restart and sends those again. Both
 * ways end in SendRow, which has Arrival choose a place and the spawner make the ship.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.Events;

/// The ships of a run, wave by wave.
sealed partial class EventRun
{
    const float Inner = 0.35f,
        Outer = 0.7f, // of a row's radius, by turns
        Farthest = 2.5f;
    const float FromCaptains = 80, // nobody wants a warship to rise beside him
        Farther = 15;

    readonly HashSet<ShipHullHealth> afloat = [];

    public int Afloat => afloat.Count;

    int LastWave => Def.spawns.Count == 0 ? 0 : Def.spawns.Max(static row => row.wave);

    /// The next one comes when enough of what was sent so far is down.
    void AdvanceWaves()
    {
        if (Record.wave >= LastWave)
            return;
        // Waves count from 0, and all sent so far are taken together. With 10 ships planned, 2
        // recalled and a fraction of 0.6, ceil(0.6 * 8) = 5 must be sunk. If none are left in the
        // plan, the next wave comes at once.
        var planned =
            Def.spawns.Where(row => row.wave <= Record.wave).Sum(static row => row.count) - Record.waveRecalled.Take(Record.wave + 1).Sum();
        var down = Record.waveSunk.Take(Record.wave + 1).Sum();
        if (down < MathF.Ceiling(Def.nextWaveAtFraction * planned))
            return;
        Record.wave++;
        SendWave(Record.wave);
        archive.Change();
        Log($"wave {Record.wave}");
        Announce(Def.announceWave);
    }

    void SendWave(int wave)
    {
        foreach (var row in Def.spawns)
            if (row.wave == wave)
            {
                SendRow(row, alreadyDown: 0);
                // Counted here and not in SendRow, because BringBackFleet sends ships that the
                // totals hold already.
                Record.total += row.count;
                if (row.boss)
                    Record.bossTotal += row.count;
            }
    }

    /// All that was afloat before a restart. What was sunk or recalled is known by wave, and of flagships altogether.
    void BringBackFleet()
    {
        var flagshipsDown = Record.bossSunk + Record.bossRecalled;
        for (var wave = 0; wave <= Record.wave; wave++)
        {
            var down = Record.waveSunk.ElementAtOrDefault(wave) + Record.waveRecalled.ElementAtOrDefault(wave);
            var rows = Def.spawns.FindAll(row => row.wave == wave);
            // Flagship losses have no wave of their own, so the earliest waves that can hold them
            // take them. With 1 flagship down in all, 4 ships down in this wave and 2 flagships in
            // its rows, 1 is laid to the flagships and 3 to the others.
            var here = Math.Min(Math.Min(flagshipsDown, down), rows.Where(static row => row.boss).Sum(static row => row.count));
            flagshipsDown -= here;
            SendAgain(rows.Where(static row => row.boss), here);
            SendAgain(rows.Where(static row => !row.boss), down - here);
        }
    }

    void SendAgain(IEnumerable<EventSpawnDef> rows, int down)
    {
        foreach (var row in rows)
        {
            // The losses fill the rows in order: 5 down over rows of 3 and 4 leave none of the
            // first and 2 of the second.
            var ofThese = Math.Min(down, row.count);
            down -= ofThese;
            SendRow(row, ofThese);
        }
    }

    void SendRow(EventSpawnDef row, int alreadyDown)
    {
        // Without a spawner, a known ship type or a region the row sends nothing.
        if (!NpcShipSpawner.Instance || NpcCatalog.Get(row.npcType) is not { } kind || EventDefinitions.RegionOf(row) is not { } region)
            return;
        var center = region.offset + new Vector3(row.x, 0, row.z);
        for (var i = alreadyDown; i < row.count; i++)
        {
            // An even share of the circle and up to one radian more by chance. Starting at
            // alreadyDown leaves the remaining ships the shares they would have had in a full row.
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / row.count + Random.Shared.NextSingle());
            var ship = NpcShipSpawner.Instance.SpawnEventNpc(
                kind,
                Arrival(center, new Vector3(cos, 0, sin), row.radius * (i % 2 == 0 ? Inner : Outer), row.radius),
                row.zone,
                center,
                row.radius,
                row.hpMultiplier,
                row.damageMultiplier,
                new EventShip(this, row)
            );
            if (ship)
                afloat.Add(ship);
        }
    }

    /// Clear of the captains who wait there: where they leave no room she sails in from outside.
    static Vector3 Arrival(Vector3 center, Vector3 way, float distance, float radius)
    {
        var usual = ShipNavGrid.WaterNear(center + way * distance, center, radius);
        if (IsClear(usual))
            return usual;
        // In a radius of 100 a ship meant for 35 is tried at 50, 65 and so on up to 245. So far
        // out the place must also have a way to the center.
        for (distance += Farther; distance <= Farthest * radius; distance += Farther)
            if (
                ShipNavGrid.WaterNear(center + way * distance, center, radius) is var place
                && IsClear(place)
                && ShipNavGrid.Reachable(place, center)
            )
                return place;
        // No place was clear, so she comes up at the usual one in spite of the captains near it.
        return usual;
    }

    static bool IsClear(Vector3 place)
    {
        foreach (var captain in Live.All<CaptainProfile>())
            if (Vector3.Distance(captain.Position, place) < FromCaptains)
                return false;
        return true;
    }

    void RemoveFleet()
    {
        foreach (var ship in afloat)
            NpcShipSpawner.Recall(ship);
        afloat.Clear();
    }
}
