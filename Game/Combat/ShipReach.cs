using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat;

/// How far apart two ships are, from hull to hull as seen from above. Every range of the guns is measured so.
public static class ShipReach
{
    /// A hull's outline in its ship's own space, so that her heading doesn't matter. A point when she has none.
    public readonly record struct Hull(Vector2 Min, Vector2 Max);

    const int Rounds = 3;

    static readonly Dictionary<SceneObject, Hull> outlines = [];

    /// Metres; without one of the two nothing is in reach.
    public static float Gap(SceneObject? a, SceneObject? b)
    {
        if (!a || !b)
            return float.MaxValue;
        var (ownHull, otherHull) = (Of(a), Of(b));
        var (own, other) = (new Frame(a), new Frame(b));
        // From one outline to the other and back: each step comes nearer.
        var p = own.Origin;
        var q = p;
        for (var i = 0; i < Rounds; i++)
        {
            q = other.Nearest(otherHull, p);
            p = own.Nearest(ownHull, q);
        }
        return Vector2.Distance(p, q);
    }

    /// Measured once for every model that a ship wears.
    internal static Hull Of(SceneObject ship)
    {
        if (outlines.TryGetValue(ship, out var known))
            return known;
        var box = ShipHitLocator.Measure(ship, static part => part.Name.Contains("hull", StringComparison.OrdinalIgnoreCase));
        if (box.IsNone)
            box = ShipHitLocator.MeasureColliders(ship);
        return outlines[ship] = box.IsNone ? default : new Hull(new(box.Min.X, box.Min.Z), new(box.Max.X, box.Max.Z));
    }

    /// The ship wears another model, or is gone.
    public static void Forget(SceneObject ship)
    {
        outlines.Remove(ship);
        ShipHitLocator.Forget(ship);
        GunPorts.Invalidate(ship);
    }

    /// A ship's place seen from above.
    readonly struct Frame
    {
        public readonly Vector2 Origin;
        readonly Vector2 ahead;

        public Frame(SceneObject ship)
        {
            var (place, forward) = (ship.Position, ship.Forward);
            Origin = new(place.X, place.Z);
            var flat = new Vector2(forward.X, forward.Z);
            ahead = flat.LengthSquared() > 1e-6f ? Vector2.Normalize(flat) : Vector2.UnitY;
        }

        public Vector2 Nearest(in Hull hull, Vector2 point)
        {
            var way = point - Origin;
            var right = new Vector2(ahead.Y, -ahead.X);
            var local = Vector2.Clamp(new(Vector2.Dot(way, right), Vector2.Dot(way, ahead)), hull.Min, hull.Max);
            return Origin + right * local.X + ahead * local.Y;
        }
    }
}
