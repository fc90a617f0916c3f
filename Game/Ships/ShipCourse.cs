namespace Harrowdeep.Ships;

/// A ship's way round the islands: the turn into it, the sailing along it, and the stop at its end.
/// Whoever moves a ship owns one, orders it to a place and sails it once a frame.
public sealed class ShipCourse(Component ship)
{
    const float BowWater = 6; // metres before the ship that must be free of land
    const float SamePlace = 1;
    const double SearchGap = 1 / 8.0;

    readonly List<Vector3> path = [];
    Vector3? heldAt;

    // The newest order waits here while there is no time to search.
    Vector3 wanted;
    bool hasWanted;
    double nextSearch;

    /// This near to a turning point the ship may leave it aside.
    public float TurnWithin = 15;

    /// Metres a second, as sailed in this frame.
    public float Speed { get; private set; }

    /// -1 to 1, how hard the ship turns.
    public float Rudder { get; private set; }

    bool IsHeld => heldAt is { } place && DistanceTo(place) < SamePlace;

    public bool IsUnderWay => hasWanted || path.Count > 0;

    /// Where the way ends; null while there is none.
    public Vector3? Destination => path.Count > 0 ? path[^1] : null;

    public void SailTo(Vector3 place)
    {
        heldAt = null;
        Plan(place);
    }

    public void Stop()
    {
        path.Clear();
        hasWanted = false;
    }

    /// One frame's way, with so many metres and degrees of turn a second.
    public void Sail(float speed, float turnRate)
    {
        var turningCircle = speed / (turnRate * MathF.PI / 180);
        var near = Math.Max(TurnWithin, 1.1f * turningCircle);
        Search();
        PassTurns(near);
        Speed = 0;
        Rudder = 0;
        if (path.Count == 0)
            return;
        var isOnCourse = TurnIn(turnRate * Clock.Delta);
        if (IsHeld && !isOnCourse)
            return; // there is no room for a curve
        if (Advance(speed * Clock.Delta, path.Count > 1 ? near : 2 * turningCircle))
            Speed = path.Count > 0 ? speed : 0;
        else if (isOnCourse && !hasWanted)
            PlanAnew();
    }

    void Plan(Vector3 place)
    {
        wanted = place;
        hasWanted = true;
        Search();
    }

    /// The old way is sailed until the new one is found.
    void Search()
    {
        if (!hasWanted || Clock.Real < nextSearch || !ShipNavGrid.TryFindPath(ship.Position, wanted, path))
            return;
        hasWanted = false;
        nextSearch = Clock.Real + SearchGap;
    }

    void PassTurns(float near)
    {
        while (path.Count > 1 && DistanceTo(path[0]) < near && ShipNavGrid.LineFree(ship.Position, path[1]))
            path.RemoveAt(0);
    }

    /// Answers whether the bow points where the way leads.
    bool TurnIn(float most)
    {
        var angle = TurnTowards(ship.Object, ShipBuoyancy.Flat(path[0] - ship.Position), most);
        Rudder = Math.Clamp(angle / 45, -1, 1);
        return MathF.Abs(angle) <= most;
    }

    /// By so many degrees at most; answers how many she was off. The heading alone: waves lean the ship in every frame, and a turn
    /// would be spent on that.
    public static float TurnTowards(SceneObject ship, Vector3 way, float most)
    {
        var ahead = ShipBuoyancy.Flat(ship.Forward);
        var angle = MathF.Atan2(ahead.Z * way.X - ahead.X * way.Z, Vector3.Dot(ahead, way)) * 180 / MathF.PI;
        ship.Rotation = Turn.Yaw(Math.Clamp(angle, -most, most)) * ship.Rotation;
        return angle;
    }

    /// From nearer than `slide` the ship slides onto the next point instead of sailing round it. False: land holds her back.
    bool Advance(float step, float slide)
    {
        var here = ship.Position;
        var ahead = ShipBuoyancy.Flat(ship.Object.Forward);
        var left = DistanceTo(path[0]);
        var isThere = left <= step + 0.01f;
        var next = here + ahead * step;
        if (isThere)
            next = path[0] with { Y = here.Y };
        else if (left < slide)
            next = here + (path[0] - here) with { Y = 0 } / left * step;

        // A ship that got onto land may leave it.
        var bow = next + ahead * Math.Clamp(left - step, 0, BowWater);
        if (!ShipNavGrid.Blocked(here) && !(ShipNavGrid.LineFree(here, next) && ShipNavGrid.LineFree(next, bow)))
            return false;
        ship.Position = next;
        if (isThere)
            path.RemoveAt(0);
        return true;
    }

    /// The turns took the ship off her line, and land lies before her. Held twice in one place, she is as near as she can get.
    void PlanAnew()
    {
        if (IsHeld)
        {
            Stop();
            return;
        }
        heldAt = ship.Position;
        Plan(path[^1]);
    }

    float DistanceTo(Vector3 place) => new Vector2(place.X - ship.Position.X, place.Z - ship.Position.Z).Length();
}
