using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The way into a bonus map and out of it. The ship lies still for a while, then an arena of her own takes her in.
public sealed partial class ShipLoadout
{
    const double HoldStill = 15,
        SailPause = 0.9;
    const float StillWithin = 3;

    static readonly Vector3 arenaEntry = new(0, Waterline, -60);

    /// The chart of the map that is being fought; 0 while there is none.
    [NetValue]
    public partial byte BonusMapItem { get; private set; }

    /// From 0. It keeps the last one after a run.
    [NetValue]
    public partial byte BonusWave { get; private set; }

    /// Ships of the wave that are afloat.
    [NetValue]
    public partial byte BonusLeft { get; private set; }

    [NetValue]
    public partial BonusCountdown BonusCountdownKind { get; private set; }

    [NetValue]
    public partial double BonusCountdownEnd { get; private set; }

    /// The arena; -1 while there is none.
    [NetValue]
    public partial int BonusSlot { get; private set; } = -1;

    public float BonusCountdownLeft => BonusCountdownKind == BonusCountdown.None ? 0 : (float)Math.Max(0, BonusCountdownEnd - Now);

    /// Whose arena it is. One whose ship is gone is free.
    internal static readonly ShipLoadout?[] ArenaOwner = new ShipLoadout?[SeaWorld.ArenaCount];

    BonusRun? run;
    int heldSlot = -1; // its run has ended, but the ship is still in it
    (Vector3 Place, float Yaw)? pendingHome;
    Vector3? respawnNear;

    /// Holds how far the captain has come in each map.
    ProfileData? BonusProfile => captain.OrNull()?.Captain?.Profile;

    public void LeaveBonus()
    {
        if (IsSpawned)
            LeaveBonusServerRpc();
    }

    [ServerCall("bonusleave", 2, 4)]
    public partial void LeaveBonusServerRpc();

    void OnLeaveBonusServerRpc(in Caller caller) => ServerBonusLeave();

    void ServerBonusLeave()
    {
        if (run is { IsArriving: false })
            Count(run.Map, BonusCountdown.Leaving);
    }

    /// -1: the next visit needs a chart.
    int SavedWave(BonusMaps.Def map) => BonusProfile?.bonus.Find(held => held.id == map.Id)?.wave ?? -1;

    void SaveWave(BonusMaps.Def map, int wave)
    {
        if (BonusProfile is not { } profile)
            return;
        profile.bonus.RemoveAll(held => held.id == map.Id);
        if (wave >= 0)
            profile.bonus.Add(new BonusProgress { id = map.Id, wave = wave });
        captain!.Captain!.Dirty = true;
    }

    void ServerBonusEnter(int item)
    {
        if (BonusMaps.ByItem(item) is not { } map || hull is not { IsSunk: false })
            return;
        var refusal =
            run != null || BonusCountdownKind != BonusCountdown.None ? "You are already in a bonus map"
            : SavedWave(map) < 0 && !Has(item) ? NoChart(map)
            : !SeaWorld.IsPve(Position) ? "Bonus maps open in PvE waters only"
            : hull.InCombat ? InCombat
            : null;
        if (refusal != null)
            ServerNotice(refusal, false);
        else
            Count(map, BonusCountdown.Entering);
    }

    static string NoChart(BonusMaps.Def map) => $"No {map.Name} map in the hold";

    void Count(BonusMaps.Def map, BonusCountdown kind)
    {
        if (BonusCountdownKind != BonusCountdown.None)
            return;
        (BonusCountdownKind, BonusCountdownEnd) = (kind, Now + HoldStill);
        ServerNotice(
            kind == BonusCountdown.Entering
                ? $"{map.Name}: hold still for {HoldStill:0} s"
                : $"Leaving {map.Name} in {HoldStill:0} s: hold still",
            true
        );
        StartRoutine(CountDown(map, kind));
    }

    IEnumerator<Wait> CountDown(BonusMaps.Def map, BonusCountdown kind)
    {
        var (place, since) = (Position, Clock.Time);
        string? fault = null;
        while (Now < BonusCountdownEnd && (fault = Disturbance(place, since)) == null)
            yield return Wait.NextFrame;
        BonusCountdownKind = BonusCountdown.None;
        var entering = kind == BonusCountdown.Entering;
        if (fault != null)
            ServerNotice($"{(entering ? "Bonus map" : "Leaving")} cancelled: {fault}", false);
        else if (!entering)
            ServerBonusStop(LeftBehind(map), true, goHome: true);
        else if (CaptainRegistry.Get(OwnerId) != null) // an empty deck fights no waves
            ServerBonusBegin(map);
    }

    string? Disturbance(Vector3 place, double since) =>
        hull is not { IsLost: false } ? "sunk"
        : Vector3.DistanceSquared(Position, place) > StillWithin * StillWithin ? "the ship moved"
        : LastDisturbed > since ? "you were attacked"
        : null;

    string LeftBehind(BonusMaps.Def map) => $"You left {map.Name}: {NextVisit}";

    string NextVisit => $"the next visit starts at wave {BonusWave + 1}";

    /// A run that was broken off goes on without a chart.
    void ServerBonusBegin(BonusMaps.Def map)
    {
        var slot = Array.FindIndex(ArenaOwner, 0, Math.Min(ArenaOwner.Length, SeaWorld.Arenas.Count), static owner => !owner);
        if (slot < 0)
        {
            ServerNotice("Too many captains in bonus maps right now: try again in a few minutes", false);
            return;
        }
        var wave = SavedWave(map);
        if (wave < 0)
        {
            if (!Has(map.Item))
            {
                ServerNotice(NoChart(map), false);
                return;
            }
            Spend(map.Item);
            SaveWave(map, wave = 0);
        }
        run = new BonusRun
        {
            Map = map,
            Slot = slot,
            Centre = SeaWorld.Arenas[slot].offset,
            From = SeaWorld.ZoneAt(Position)?.code ?? "1-1",
            Return = Position,
            ReturnYaw = Turn.HeadingOf(Rotation),
            IsArriving = true,
        };
        ArenaOwner[slot] = this;
        BonusInstances.Open(slot, BonusMaps.MapOf(map));
        (BonusSlot, BonusMapItem, BonusWave) = (slot, (byte)map.Item, (byte)wave);
        captain.OrNull()?.ServerLog("bonus", $"{map.Name}: wave {wave + 1} of {map.Waves}.");
        StartRoutine(SailIn(run));
    }

    IEnumerator<Wait> SailIn(BonusRun into)
    {
        yield return Wait.ForReal(SailPause);
        if (run != into)
            yield break;
        into.IsArriving = false;
        if (hull is not { IsSunk: false })
            yield break;
        MoveTo(into.Centre + arenaEntry, 0);
        Log.Info(
            $"Bonus {into.Map.Id}: client {OwnerId} teleported into arena B-{into.Slot + 1}, back to {into.Return.InMetres()} ({into.From}) afterwards"
        );
        ServerBonusSpawnWave(into);
    }

    void MoveTo(Vector3 place, float yaw)
    {
        if (Get<ShipMotor>() is { } motor)
            motor.ServerTeleport(place, Turn.Yaw(yaw));
        else
            (Position, Rotation) = (place, Turn.Yaw(yaw));
    }

    /// The arena stays booked until the ship is out of it, so that nobody is sent into her company.
    void ServerBonusStop(string told, bool good, bool goHome)
    {
        if (run is not { } ended)
            return;
        run = null;
        ended.Clear(sinkRest: true);
        (BonusMapItem, BonusLeft, BonusSlot) = (0, 0, -1);
        var inside = IsSpawned && SeaWorld.InArena(Position);
        if (hull is not { IsSunk: false })
            respawnNear = ended.Return;
        else if (goHome && inside)
        {
            pendingHome = (ended.Return with { Y = Waterline }, ended.ReturnYaw);
            StartRoutine(SailHome());
        }
        BonusInstances.Close(ended.Slot);
        if (inside)
            heldSlot = ended.Slot;
        else
            ArenaOwner[ended.Slot] = null;
        if (told.Length > 0)
            ServerNotice(told, good);
    }

    IEnumerator<Wait> SailHome()
    {
        yield return Wait.ForReal(SailPause);
        if (pendingHome is var (place, yaw) && hull is { IsSunk: false } && SeaWorld.InArena(Position))
            MoveTo(place, yaw);
        pendingHome = null;
    }

    void ReleaseHeldSlot(bool force)
    {
        if (heldSlot < 0 || !force && SeaWorld.InArena(Position))
            return;
        ArenaOwner[heldSlot] = null;
        heldSlot = -1;
    }

    void EndBonus()
    {
        ServerBonusStop("", false, goHome: false);
        ReleaseHeldSlot(force: true);
    }

    /// Where a captain who was sunk in an arena comes back; asked once.
    public Vector3? ServerTakeRespawnNear()
    {
        ServerBonusTick(); // his run may not have noticed yet that he was sunk
        var near = respawnNear;
        respawnNear = null;
        return near;
    }
}
