using Harrowdeep.Captains;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World;

namespace Harrowdeep.Combat;

/// How a ship goes down, and what becomes of her: captains wait for their orders, the sea's own ships come back, all others are gone.
public sealed partial class ShipHullHealth
{
    const float SinkDepth = 8,
        SinkPitch = 35,
        SinkRoll = 18;
    const float LeastRespawnDelay = 5;

    public float sinkSinkSeconds = 4;

    double landsAt = Never; // the last ball that has hit her

    /// Once a life, on the server, before anybody is paid.
    public static event Action<ShipHullHealth>? ServerSunk;

    /// The ball that sinks her is still in the air. Only the server knows: nobody can sink her again, and nobody is told or paid yet.
    public bool IsDoomed { get; private set; }

    public bool IsSunk => IsLost || IsDoomed;

    /// The captain who sank her, on the server. He may have lost his connection since.
    public CaptainProfile? Sinker { get; private set; }

    [ClientCall]
    public partial void SinkAudioClientRpc();

    /// It comes down where it stood.
    bool IsOfStone => Get<NpcIdentity>()?.Type is { structure: true };

    void OnSinkAudioClientRpc()
    {
        if (!App.Headless)
            SeenHull.Of(this).HearSinking();
    }

    void BeginSink()
    {
        if (IsSunk)
            return;
        IsDoomed = true;
        Sinker = ShipOf(LastAttacker)?.Get<CaptainProfile>() ?? CaptainRegistry.ShipLeftBy(LastAttacker);
        if (Clock.Time >= landsAt)
            SettleSinking();
        StartRoutine(SinkVisualThenResolve());
    }

    /// Tells of her end and pays for it, once. Whatever ends the wait for the ball early does this first.
    public void SettleSinking()
    {
        if (!IsDoomed)
            return;
        IsDoomed = false;
        IsLost = true;
        Guard.Raise(ServerSunk, this);
        Log.Info($"Ship sunk: {Name}{(WasBoarded ? " (boarded)" : "")}");
        if (IsServer)
            Guard.Run(() => ShipLoadout.GrantSinkLoot(this), "What a sunk ship pays");
        SinkAudioClientRpc();
        Afloat(false);
    }

    /// A captain leaves: what balls in the air have decided about his ship, or by his guns, is settled while he is here.
    public static void SettleSinkings(CaptainProfile captain)
    {
        foreach (var ship in Live.All<ShipHullHealth>().ToArray())
            if (ship.IsDoomed && (ship.Object == captain.Object || ship.Sinker == captain))
                ship.SettleSinking();
        captain.Get<ShipLoadout>()?.ServerBonusTick(); // that may have been the last of a wave
    }

    IEnumerator<Wait> SinkVisualThenResolve()
    {
        while (Clock.Time < landsAt)
            yield return Wait.NextFrame;
        SettleSinking();
        Float(false);
        var (place, heading) = (Position, Turn.HeadingOf(Rotation));
        for (var t = 0f; t < sinkSinkSeconds; )
        {
            t += Clock.Delta;
            var share = t / sinkSinkSeconds;
            var tilt = Math.Min(1, share);
            if (IsOfStone)
            {
                yield return Wait.NextFrame;
                continue;
            }
            Position = place - new Vector3(0, SinkDepth * share, 0);
            Rotation = Turn.Euler(SinkPitch * tilt, heading, SinkRoll * tilt);
            yield return Wait.NextFrame;
        }
        if (IsServer && Get<NpcShipPatrol>() is { RespawnOnSink: true } patrol)
        {
            yield return Wait.For(Math.Max(LeastRespawnDelay, patrol.RespawnDelay));
            RespawnNpc(patrol, patrol.PickRoamPoint());
        }
        else if (IsServer && IsPlayerShip)
            yield break;
        else if (IsSpawned)
            Net.Despawn();
        else
            Object.Destroy();
    }

    void RespawnNpc(NpcShipPatrol patrol, Vector3 where)
    {
        where.Y = OceanWaves.SampleHeight(where);
        Relocate(where, Turn.Yaw(Dice.Shared.Range(0f, 360f)));
        BeginLife(MaxHp);
        Afloat(true);
        patrol.ResetRoam();
        Log.Info($"NPC respawned {Name} at {where.InMetres()}");
    }

    /// Brings a wreck of the sea's own ships back at once.
    public bool ServerDevRespawnAt(Vector3 at)
    {
        if (!IsServer || !IsSunk || Get<NpcShipPatrol>() is not { RespawnOnSink: true } patrol)
            return false;
        SettleSinking();
        StopRoutines();
        RespawnNpc(patrol, at);
        return true;
    }

    /// A jump that clients don't glide along.
    void Relocate(Vector3 position, Quaternion rotation)
    {
        if (Get<ShipMotor>() is { } motor)
            motor.ServerTeleport(position, rotation);
        else if (IsSpawned && Get<NetPose>() is { } pose)
            pose.Teleport(position, rotation);
        else
            (Position, Rotation) = (position, rotation);
    }

    [ServerCall, DeveloperOnly("Refused dev hull from client {0}")]
    public partial void DevSetHullServerRpc(float fraction);

    [ServerCall, DeveloperOnly("Refused dev sink from client {0}")]
    public partial void DevSinkSelfServerRpc();

    [ServerCall, DeveloperOnly]
    public partial void DevAttackedServerRpc();

    void OnDevSetHullServerRpc(in Caller caller, float fraction)
    {
        if (!IsSunk && float.IsFinite(fraction))
            Hp = Math.Clamp(fraction, 0.01f, 1) * MaxHp;
    }

    void OnDevSinkSelfServerRpc(in Caller caller) => ApplyDamage(Hp + 1, Nobody);

    void OnDevAttackedServerRpc(in Caller caller) => LastAttackedTime = Clock.Time;
}
