/*
 * Takes sailing orders and has the ship's course carry them out where this object has authority.
 * Elsewhere an order goes out as a server call, and the handlers that take arguments check them
 * before they reach the same Server methods. Each update on the authority first ends the orders of
 * a lost ship, then renews a chase, lets the course sail and publishes the outcome. CurrentSpeed,
 * Sailing and Destination read the net values on a spawned ship and the course itself on one that
 * is not.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Security;

namespace Harrowdeep.Ships;

/// Moves a captain's ship. The owner only gives orders; the sea server checks them, finds the way and sails the ship.
/// A ship that is not shared, as in the preview, obeys at once.
public sealed partial class ShipMotor : NetComponent
{
    /// <summary>
    /// LeastTurnSpeed is a floor, so the default turnSpeed of 50 counts as 80. PublishStep holds
    /// back small changes of speed, but a speed of exactly 0 gets through.
    /// </summary>
    const float LeastTurnSpeed = 80,
        PublishStep = 0.05f,
        TurnShare = 2.2f;
    /// <summary>
    /// Limits on what a client may ask for.
    /// </summary>
    const float KeepNearest = 20,
        KeepFarthest = 110,
        FarthestTeleport = 100_000;

    public float maxSpeed = 12,
        turnSpeed = 50,
        arriveRadius = 7;

    [NetValue]
    public partial float NetworkSpeed { get; private set; }

    [NetValue]
    public partial Vector3 NetworkDestination { get; private set; }

    [NetValue]
    public partial bool NetworkSailing { get; private set; }

    /// <summary>
    /// These three stay null until Part finds them, so read them through Part and not directly.
    /// </summary>
    CaptainProfile? captain;
    ShipHullHealth? hull;
    ShipLoadout? loadout;
    ShipCourse course = null!;

    /// Metres a second.
    public float CurrentSpeed => IsSpawned ? NetworkSpeed : course.Speed;
    /// <summary>
    /// Measured against BaseSpeed without SpeedFactor: a ship slowed to half by damage shows 0.5
    /// even when she sails as fast as she can.
    /// </summary>
    public float NormalizedSpeed => Math.Clamp(MathF.Abs(CurrentSpeed) / Math.Max(BaseSpeed, 0.01f), 0, 1);
    public bool Sailing => IsSpawned ? NetworkSailing : course.IsUnderWay;
    /// <summary>
    /// An unspawned ship without a course answers with her own place, so callers need no null
    /// check.
    /// </summary>
    public Vector3 Destination => IsSpawned ? NetworkDestination : course.Destination ?? Position;

    /// -1 to 1, how hard the ship turns; known where it is moved.
    public float Rudder => course.Rudder;

    float HullSpeed => Math.Max(maxSpeed, DesignCatalog.PlayerSpeedKn / DesignCatalog.KnotsPerMs);

    /// Of the captain's design, where it is faster than the hull.
    public float BaseSpeed =>
        Part(ref captain) is { Design.Length: > 0 } sailor
            ? Math.Max(HullSpeed, DesignCatalog.Get(sailor.Design).SpeedKn / DesignCatalog.KnotsPerMs)
            : HullSpeed;

    /// A wreck crawls; sails, crew and things switched on change the rest.
    float SpeedFactor =>
        EconomyCatalog.DamageSpeed(Part(ref hull) is { } timber ? timber.Normalized : 1, EconomyCatalog.DamageSlowMin)
        * (Part(ref loadout) is { } load ? load.SpeedMultiplier : 1);

    /// <summary>
    /// False for a ship without a hull component.
    /// </summary>
    bool IsSunk => Part(ref hull) is { IsSunk: true };

    protected override void OnCreate() => course = new ShipCourse(this);

    /// <summary>
    /// A course is bound to the motor it was made for, so a copied motor needs one of its own.
    /// </summary>
    protected override void OnCopied()
    {
        base.OnCopied();
        course = new ShipCourse(this);
    }

    protected override void OnSpawn()
    {
        if (IsServer)
            ShipNavGrid.EnsureBuilt(720);
        if (Net.IsLocalPlayer && !App.Headless)
            Object.GetOrAdd<ShipClickControl>();
    }

    protected override void OnStart()
    {
        // A spawned ship is fitted out in OnSpawn; here only the name tells the player's ship from
        // others.
        if (IsSpawned)
            return;
        ShipNavGrid.EnsureBuilt(720);
        if (!App.Headless && Name.StartsWith("PlayerShip", StringComparison.Ordinal))
            Object.GetOrAdd<ShipClickControl>();
    }

    protected override void OnUpdate()
    {
        if (!HasAuthority)
            return;
        // Must come before the chase, which would otherwise give a lost ship a new way.
        if (Part(ref hull) is { IsLost: true } && (course.IsUnderWay || isFollowing))
            ServerStop();
        if (isFollowing)
            Chase();
        var fullSpeed = BaseSpeed;
        // The turn quickens with the design's speed, so a faster ship keeps her turning circle: at
        // 1.5 times the hull's speed, 80 becomes 120. SpeedFactor is left out, so damage does not
        // slow the turn.
        var turnRate = Math.Max(turnSpeed, LeastTurnSpeed) * Math.Max(1, fullSpeed / Math.Max(HullSpeed, 0.01f));
        // With the default radius of 7 this is 15.4 metres.
        course.TurnWithin = arriveRadius * TurnShare;
        course.Sail(fullSpeed * SpeedFactor, turnRate);
        Publish();
    }

    public void SailTo(Vector3 point)
    {
        point.Y = 0;
        if (HasAuthority)
            ServerSailTo(point, null, 0);
        else
            SailServerRpc(point);
    }

    public void Follow(NetObject? target, float keepWithin)
    {
        // No target means no order; the ship keeps doing what she did.
        if (!target)
            return;
        if (HasAuthority)
            ServerSailTo(target.Position, target, keepWithin);
        else
            FollowServerRpc(target.Id, keepWithin);
    }

    public void Stop()
    {
        if (HasAuthority)
            ServerStop();
        else
            StopServerRpc();
    }

    /// The player's choice of a target; a fresh one ends the chase of another.
    public void Selected(ulong target, bool fresh)
    {
        if (HasAuthority)
            ServerSelected(target, fresh);
        else
            SelectServerRpc(target, fresh);
    }

    public void DevTeleport(Vector3 position, Quaternion rotation)
    {
        if (HasAuthority)
            ServerTeleport(position, rotation);
        else
            TeleportServerRpc(position, rotation);
    }

    [ServerCall("sail", 30, 60)]
    public partial void SailServerRpc(Vector3 point);

    [ServerCall("follow", 20, 40)]
    public partial void FollowServerRpc(ulong target, float keepWithin);

    [ServerCall("select", 10, 20)]
    public partial void SelectServerRpc(ulong target, bool fresh);

    [ServerCall("stop", 10, 20)]
    public partial void StopServerRpc();

    [ServerCall, DeveloperOnly("Refused teleport from client {0} (no --dev-cheats)")]
    public partial void TeleportServerRpc(Vector3 position, Quaternion rotation);

    void OnSailServerRpc(in Caller caller, Vector3 point)
    {
        // Checked before clamping, because NaN passes through a clamp unchanged.
        if (!IsFinite(point))
        {
            PacketGuard.Strike(caller.Client, "sail point not finite");
            return;
        }
        // Comes before ServerSailTo, so an order that is then refused, say during repair, still
        // cancels the leave.
        Part(ref captain)?.ServerActionCancelsLeave("set sail");
        ServerSailTo(ClampFor(point), null, 0);
    }

    void OnFollowServerRpc(in Caller caller, ulong target, float keepWithin)
    {
        if (!float.IsFinite(keepWithin))
        {
            PacketGuard.Strike(caller.Client, "follow distance not finite");
            return;
        }
        Part(ref captain)?.ServerActionCancelsLeave("set sail");
        // The ship herself, an unknown id or a target she may not follow leaves the earlier order
        // standing. A distance of 0 becomes 20.
        if (NetObject.Find(target).OrNull() is { } other && other != Net && MayFollow(other))
            ServerSailTo(other.Position, other, Math.Clamp(keepWithin, KeepNearest, KeepFarthest));
    }

    void OnSelectServerRpc(in Caller caller, ulong target, bool fresh)
    {
        // Target 0 clears the choice and needs no check. An id that finds nothing gives null,
        // which is not true, and is refused.
        if (target == 0 || NetObject.Find(target).OrNull()?.IsShownTo(caller.Client) == true)
            ServerSelected(target, fresh);
    }

    void OnStopServerRpc(in Caller caller) => ServerStop();

    void OnTeleportServerRpc(in Caller caller, Vector3 position, Quaternion rotation)
    {
        // NaN fails each comparison, so the length tests also catch a bad position and a bad W. A
        // squared length above 0.5 keeps Normalize away from zero.
        if (
            position.Length() < FarthestTeleport
            && IsFinite(new Vector3(rotation.X, rotation.Y, rotation.Z))
            && rotation.LengthSquared() is > 0.5f and < 2
        )
            ServerTeleport(position, Quaternion.Normalize(rotation));
    }

    /// Looked for until it is there: parts may be added after the motor.
    T? Part<T>(ref T? known)
        where T : Component => known ? known : known = Get<T>();

    static bool IsFinite(Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);
}
