using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Net;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// A sunk captain's new start: somewhere in the open water of the region where the ship went down.
public sealed partial class ShipHullHealth
{
    const int MostTries = 300;
    const float SearchHalf = 540,
        FromLand = 35,
        FromOthers = 150,
        FromTowers = 20; // beyond their sight

    static readonly Vector3 lastResort = new(0, 0, -300);

    [ServerCall("respawn", 1, 3)]
    public partial void RespawnAtSeaServerRpc();

    void OnRespawnAtSeaServerRpc(in Caller caller) => BeginAnew();

    /// For a captain who was sunk; he may have left meanwhile.
    public void BeginAnew()
    {
        if (!IsSunk || Get<CaptainProfile>() is not { } captain)
            return;
        SettleSinking();
        var near = Get<ShipLoadout>()?.ServerTakeRespawnNear() ?? Position;
        var at = OpenSeaNear(SeaWorld.InArena(near) && SeaWorld.Regions.Count > 0 ? SeaWorld.Regions[0].offset : near);
        at.Y = OceanWaves.SampleHeight(at);
        // The sinking may still be under way: it must not go on moving the new life.
        StopRoutines();
        Relocate(at, Turn.Yaw(Dice.Shared.Range(0f, 360f)));
        BeginLife(Math.Min(MaxHp, Math.Max(1, GameBalanceManager.Settings.respawnHp)));
        Afloat(true);
        Vp = 0;
        LastCombatTime = Never;
        captain.Captain?.Ledger("respawn_at_sea", FormattableString.Invariant($"x:{at.X:F0},z:{at.Z:F0},hp:{Hp:F0}"));
        Log.Info($"Captain {OwnerId} respawned at sea {at.InMetres()} with {Hp:F0} HP");
    }

    /// Out of sight of who sank her, as long as the region has such a place.
    Vector3 OpenSeaNear(Vector3 place)
    {
        ShipNavGrid.EnsureBuilt(720);
        var centre = SeaWorld.Active && SeaWorld.ZoneAt(place) is { } region ? region.offset : Vector3.Zero;
        var enemy = ShipOf(LastAttacker);
        Vector3? inSight = null;
        for (var i = 0; i < MostTries; i++)
        {
            var at = centre + new Vector3(Dice.Shared.Range(-1f, 1f), 0, Dice.Shared.Range(-1f, 1f)) * SearchHalf;
            if (!ShipNavGrid.OpenWater(at, FromLand) || IsNearOthers(at))
                continue;
            if (!enemy || Vector3.Distance(enemy.Position, at) > ShipInterestManager.SightOf(enemy.Net))
                return at;
            inSight = at;
        }
        return inSight ?? MapRuntime.Current.OrNull()?.Definition?.playerSpawn ?? lastResort;
    }

    /// Ships without a captain are there to fight, and towers reach far.
    static bool IsNearOthers(Vector3 at)
    {
        foreach (var hull in Live.All<ShipHullHealth>())
            if (!hull.IsSunk && !hull.Get<CaptainProfile>() && Vector3.Distance(hull.Position, at) < hull.WideBerth)
                return true;
        return false;
    }

    /// How far away from her a captain can begin anew.
    float WideBerth => IsOfStone ? NpcShipCombat.TowerSight + FromTowers : FromOthers;
}
