using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World;

namespace Harrowdeep.Npc;

/// How a calm ship of the sea's own moves about: from one place of open water to the next, round her own waters. On the server alone.
public sealed partial class NpcShipPatrol : NetComponent
{
    const float LeastRadius = 40,
        SlowestFactor = 0.1f,
        LeastRespawnDelay = 1;
    const float StillCruise = 0.05f; // an anchored kind that slow never leaves its place
    const float LandLook = 10,
        ReplanAfter = 1.5f,
        HeldLongest = 4,
        EscapeFor = 2.5f;
    const int MostFailedPlans = 8;

    public float cruiseSpeed = 6.5f; // metres a second, before anything slows her
    public float turnSpeed = 32; // degrees a second
    public float waypointReach = 18;
    public float roamRadius = 380;
    public Vector3 roamCenter;
    public bool respawnOnSink = true;
    public float respawnDelay = 18; // seconds
    public Vector3[] waypoints = [];

    readonly List<Vector3> path = [];
    NpcIdentity? identity;
    ShipHullHealth? hull;
    Vector3 roamTarget,
        pathGoal;
    bool hasRoamTarget,
        needsPath = true,
        isLeashed;
    int waypoint,
        pathIndex,
        failedPlans;
    float heldFor,
        escapedFor,
        blockedFor,
        untilLandCheck = 1;
    double holdUntil,
        slowUntil;
    float slowFactor = 1;

    public bool FreeRoam { get; private set; } = true;
    public bool RespawnOnSink => respawnOnSink;
    public float RespawnDelay => respawnDelay;
    public bool Held => Clock.Time < holdUntil;

    /// While she fights, and for a while after.
    public bool IsResting { get; set; }

    /// What a battered hull still sails of her speed.
    public float DamageFactor => hull ? EconomyCatalog.DamageSpeed(hull.Normalized, Kind?.damageSlowMin ?? -1) : 1;

    /// What ice and the like leave of it.
    public float SlowFactor => Clock.Time < slowUntil ? slowFactor : 1;

    NpcType? Kind => identity ? identity.Type : null;
    float SpeedNow => cruiseSpeed * SlowFactor * DamageFactor;

    protected override void OnStart()
    {
        identity = Get<NpcIdentity>();
        hull = Get<ShipHullHealth>();
    }

    protected override void OnUpdate()
    {
        if (!HasAuthority)
            return;
        if (Kind is { structure: true } or { anchored: true, cruise: < StillCruise })
        {
            Enabled = false;
            return;
        }
        if (IsResting || IsSpawned && IsOnLand() || Held || Goal() is not { } goal)
            return;
        if (Vector3.Distance(goal with { Y = 0 }, pathGoal) > 1)
            needsPath = true;
        if (needsPath && ShipNavGrid.TryPathBudget() && !Plan(goal))
            return;
        var next = pathIndex < path.Count ? path[pathIndex] : goal;
        if (IsAt(next))
            Arrive();
        else
            Sail(next);
    }

    /// A hold is extended, never shortened.
    public void ServerHold(float seconds) => holdUntil = Math.Max(holdUntil, Clock.Time + seconds);

    public void Slow(float factor, float seconds)
    {
        slowFactor = Math.Clamp(factor, SlowestFactor, 1);
        slowUntil = Clock.Time + seconds;
    }

    public void SetRespawn(bool on) => respawnOnSink = on;

    public void SetRespawnDelay(float seconds) => respawnDelay = Math.Max(LeastRespawnDelay, seconds);

    /// Never far from the middle of her waters. She may be on her way out of them: she looks for another goal.
    public void SetLeashed(bool on)
    {
        isLeashed = on;
        hasRoamTarget = false;
    }

    /// Sails these points in turn instead of roaming.
    public void SetWaypoints(Vector3[] points)
    {
        waypoints = points;
        waypoint = 0;
        FreeRoam = false;
    }

    public void ConfigureRoam(Vector3 center, float radius, float speed)
    {
        roamCenter = center;
        roamRadius = Math.Max(LeastRadius, radius);
        if (speed > 0)
            cruiseSpeed = speed;
        FreeRoam = true;
        PickGoal();
    }

    public void ResetRoam()
    {
        waypoint = 0;
        PickGoal();
    }

    void PickGoal()
    {
        roamTarget = PickRoamPoint();
        hasRoamTarget = needsPath = true;
    }

    Vector3? Goal()
    {
        if (!FreeRoam)
            return waypoints.Length == 0 ? null : waypoints[waypoint];
        if (!hasRoamTarget)
            PickGoal();
        return roamTarget;
    }

    void NextGoal()
    {
        if (FreeRoam)
            PickGoal();
        else
            waypoint = (waypoint + 1) % waypoints.Length;
        needsPath = true;
    }

    /// False when there is no way: the goal is given up.
    bool Plan(Vector3 goal)
    {
        needsPath = false;
        pathGoal = goal with { Y = 0 };
        pathIndex = 0;
        ShipNavGrid.FindPath(Position, goal with { Y = Position.Y }, path);
        if (path.Count != 1 || ShipNavGrid.LineFree(Position, path[0]))
        {
            failedPlans = 0;
            return true;
        }
        if (++failedPlans >= MostFailedPlans && IsSpawned)
        {
            failedPlans = 0;
            BeginUnstick();
        }
        NextGoal();
        return false;
    }

    /// Near enough to sail on. Round a corner of land that is only where the way beyond it lies open.
    bool IsAt(Vector3 point) =>
        (point - Position).Flat().Length() < waypointReach
        && (pathIndex >= path.Count - 1 || ShipNavGrid.LineFree(Position, path[pathIndex + 1]));

    void Arrive()
    {
        if (pathIndex < path.Count - 1)
            pathIndex++;
        else
            NextGoal();
    }

    /// Stops before land and looks for another way; who has stood too long pushes on along the shore for a while, but not onto it.
    void Sail(Vector3 next)
    {
        var time = Clock.Delta;
        ShipCourse.TurnTowards(Object, (next - Position).Flat(), turnSpeed * time);
        var ahead = ShipBuoyancy.Flat(Object.Forward);
        var isEscaping = heldFor >= HeldLongest;
        var place = Position + ahead * (SpeedNow * time);
        var isShut = ShipNavGrid.Blocked(place) || !isEscaping && ShipNavGrid.LandAhead(Position, ahead, LandLook);
        if (isShut && !ShipNavGrid.Blocked(Position))
        {
            heldFor += time;
            blockedFor += time;
            if (blockedFor <= ReplanAfter)
                return;
            blockedFor = 0;
            needsPath = true;
            return;
        }
        if (!isEscaping)
            heldFor = 0;
        else if ((escapedFor += time) > EscapeFor)
            escapedFor = heldFor = 0;
        blockedFor = 0;
        Position = place with { Y = OceanWaves.SampleHeight(place) };
    }
}
