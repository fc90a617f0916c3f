/*
 * Runs the fight on a bonus map from the server's frame tick. While a run is under way, the tick
 * first makes sure the captain is afloat and in his own arena, then counts the wave's ships. When
 * none is left it pays for the wave, waits a few seconds and sends the next, until the last wave
 * brings the completion pay and ends the run. The run's NextWaveAt steers all this together with
 * BonusWave, the zero-based number of the current wave.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The waves of a bonus map. Each that is cleared is paid and remembered; the last one pays the prize.
public sealed partial class ShipLoadout
{
    const double WaveRest = 4;
    const float ArenaRoam = 250,
        FromCaptain = 150,
        FromShore = 30,
        UsualHull = 2000;
    /// <summary>
    /// Tries at a place for each ship, and empty waves in a row before the run is given up.
    /// </summary>
    const int WavePlaces = 40,
        MostEmptyWaves = 5;

    public void DevBonusClearWave()
    {
        if (IsSpawned)
            DevBonusClearWaveServerRpc();
    }

    [ServerCall("devbonus", 2, 4), DeveloperOnly]
    public partial void DevBonusClearWaveServerRpc();

    void OnDevBonusClearWaveServerRpc(in Caller caller)
    {
        if (run is not { } now)
            return;
        // Goes over a copy, so the loop holds even if a sinking changes the list. One point more
        // than the hull has left sinks each ship, in the captain's name.
        foreach (var ship in now.Wave.ToArray())
            if (ship is { IsSunk: false })
                ship.ApplyDamage(ship.Hp + 1, OwnerId);
    }

    /// Every frame. Nothing begins while the ship waits to leave.
    internal void ServerBonusTick()
    {
        ReleaseHeldSlot(force: false);
        if (run is not { IsArriving: false } now || BonusCountdownKind != BonusCountdown.None)
            return;
        if (hull is not { IsLost: false })
        {
            ServerBonusStop($"Sunk in {now.Map.Name}: {NextVisit}", false, goHome: true);
            return;
        }
        // Another captain's arena is a bonus zone too, so the slot has to match as well. Whoever
        // has already left is not sent home.
        if (SeaWorld.ZoneAt(Position) is not { bonus: true } here || here.arena != now.Slot)
        {
            ServerBonusStop(LeftBehind(now.Map), false, goHome: false);
            return;
        }
        var afloat = 0;
        foreach (var ship in now.Wave)
            if (ship && !ship.IsLost)
                afloat++;
        BonusLeft = (byte)Math.Min(afloat, byte.MaxValue);
        // NextWaveAt of 0 means that no pause is running. If the last ship sinks at 100, that tick
        // pays and sets 104, and the first tick from 104 on spawns. Whatever begins a run has to
        // set it above 0, or the missing wave counts as cleared.
        if (afloat > 0)
            now.NextWaveAt = 0;
        else if (now.NextWaveAt == 0)
            WaveCleared(now);
        else if (Now >= now.NextWaveAt)
            ServerBonusSpawnWave(now);
    }

    void WaveCleared(BonusRun now)
    {
        now.Clear(sinkRest: false);
        var (map, wave) = (now.Map, BonusWave);
        captain.OrNull()?.ServerBonusPay(BonusMaps.WavePay(map, wave), $"{map.Name} wave {wave + 1}");
        // With 10 waves, index 8 leads on to 9, and index 9 falls through to the prize. The next
        // index is saved at once, so a cleared wave stays cleared if the run breaks off.
        if (wave + 1 < map.Waves)
        {
            SaveWave(map, ++BonusWave);
            now.NextWaveAt = Now + WaveRest;
            return;
        }
        captain.OrNull()?.ServerBonusPay(BonusMaps.CompletionPay(map, Dice.Shared), map.Name + " completed");
        // -1 stands for a finished map, as no wave has that index.
        SaveWave(map, -1);
        ServerBonusStop(map.Name + " completed!", true, goHome: true);
    }

    void ServerBonusSpawnWave(BonusRun now)
    {
        now.NextWaveAt = 0;
        var (map, wave) = (now.Map, BonusWave);
        var zone = SeaWorld.ZoneAt(now.Centre)?.code ?? "1-1";
        var strength = BonusMaps.HullFor(NpcCatalog.MapHp.GetValueOrDefault(now.From, UsualHull), wave);
        ShipNavGrid.EnsureBuilt(720);
        var commission = new BonusWave(OwnerId);
        foreach (var id in BonusMaps.WaveShips(map, wave, Dice.Shared))
        {
            if (NpcCatalog.Get(id) is not { } kind || NpcShipSpawner.Instance.OrNull() is not { } spawner)
                continue;
            // The spawner multiplies by what its kind usually has.
            var factor =
                strength
                * (id == map.Boss ? map.BossMul : 1)
                / Math.Max(1, kind.hp * Math.Max(0.1f, GameBalanceManager.Settings.npcHpMultiplier));
            if (
                spawner.SpawnEventNpc(kind, PlaceInArena(now.Centre), zone, now.Centre, ArenaRoam, factor, 1 + 0.03f * wave, commission)
                is not { } ship
            )
                continue;
            now.Wave.Add(ship);
        }
        BonusLeft = (byte)now.Wave.Count;
        if (now.Wave.Count == 0)
        {
            // Nobody came, so nobody was beaten.
            now.NextWaveAt = Now + WaveRest;
            // The pause set above keeps the next tick from taking the empty wave for a cleared one
            // and paying it. Any wave with a ship sets the count back to 0.
            if (++now.EmptyWaves >= MostEmptyWaves)
                ServerBonusStop($"No ships came to {map.Name}: {NextVisit}", false, goHome: true);
            return;
        }
        now.EmptyWaves = 0;
        ServerNotice($"{map.Name}: wave {wave + 1} of {map.Waves} - {now.Wave.Count} ships", true);
        Log.Info($"Bonus {map.Id} for client {OwnerId}: wave {wave + 1}/{map.Waves}, {now.Wave.Count} ships in {zone}");
    }

    /// Open water away from the captain, if there is any.
    Vector3 PlaceInArena(Vector3 centre)
    {
        // The best place so far: the last one that was not blocked but lay too near the shore. It
        // stays the centre if no try finds even that.
        var second = centre;
        for (var i = 0; i < WavePlaces; i++)
        {
            var place = centre + new Vector3(Dice.Shared.Range(-ArenaRoam, ArenaRoam), 0, Dice.Shared.Range(-ArenaRoam, ArenaRoam));
            if (Vector2.DistanceSquared(new(place.X, place.Z), new(Position.X, Position.Z)) < FromCaptain * FromCaptain)
                continue;
            if (ShipNavGrid.OpenWater(place, FromShore))
                return place;
            if (!ShipNavGrid.Blocked(place))
                second = place;
        }
        return second;
    }
}
