using Harrowdeep.Ships;

namespace Harrowdeep.Combat;

/// Where shots land on a ship. Everything is measured in the ship's own space: x to starboard, z to the bow.
public static class ShipHitLocator
{
    const int DeckPieces = 5;
    const float LeastVolume = 6; // cubic metres
    const float HeightShare = 0.78f,
        SternShare = 0.5f,
        SideShare = 0.28f;
    const float UnknownStern = 4.5f,
        UnknownSide = 0.896f;

    // csharpier-ignore
    static readonly string[] notDeck =
        ["sail", "flag", "wake", "foam", "fx", "smoke", "crew", "spark", "mast", "yard", "spar", "rig", "rope", "pennant"];

    static readonly Dictionary<SceneObject, Bounds> decks = [];

    /// The point of a ship that a shot from there hits: aft, on the side that faces the gun.
    public static Vector3 GetHitPoint(SceneObject? ship, Vector3? from, float fallbackHeight)
    {
        if (!ship)
            return new Vector3(0, fallbackHeight, 0);
        var (place, ahead) = (ship.Position, ShipBuoyancy.Flat(ship.Forward));
        var right = new Vector3(ahead.Z, 0, -ahead.X);
        var (height, aft, side) = (fallbackHeight, UnknownStern, UnknownSide);
        if (TryGetDeckBounds(ship, out var deck))
        {
            height = deck.Min.Y + HeightShare * deck.Size.Y;
            aft = SternShare * Math.Clamp(deck.Size.Z / 2, 6, 16);
            side = SideShare * Math.Clamp(deck.Size.X / 2, 2.2f, 7);
        }
        var point = place - ahead * aft;
        if (from is { } gun)
            point += right * (Vector3.Dot(right, gun - place) >= 0 ? side : -side);
        return point with { Y = place.Y + height };
    }

    /// The box round the largest solid pieces, without rig and sails; false when there are none.
    public static bool TryGetDeckBounds(SceneObject ship, out Bounds bounds)
    {
        if (!decks.TryGetValue(ship, out bounds))
            decks[ship] = bounds = MeasureDeck(ship);
        return !bounds.IsNone;
    }

    internal static void Forget(SceneObject ship) => decks.Remove(ship);

    static Bounds MeasureDeck(SceneObject ship)
    {
        var pieces = Parts(ship)
            .Where(static part => !Array.Exists(notDeck, word => part.Name.Contains(word, StringComparison.OrdinalIgnoreCase)))
            .Select(part => BoxOf(part, part.Mesh!.Bounds, ship))
            .Where(IsSolid)
            .OrderByDescending(Volume)
            .Take(DeckPieces);
        return pieces.Aggregate(Bounds.None, static (all, piece) => all.With(piece));
    }

    /// The box round the drawn parts that have such a name.
    internal static Bounds Measure(SceneObject ship, Func<MeshRenderer, bool> which) =>
        Parts(ship).Where(which).Aggregate(Bounds.None, (all, part) => all.With(BoxOf(part, part.Mesh!.Bounds, ship)));

    internal static Bounds MeasureColliders(SceneObject ship) =>
        ship.AllBelow<Collider>()
            .Where(static part => part.Enabled)
            .Aggregate(Bounds.None, (all, part) => all.With(BoxOf(part, part.LocalBounds, ship)));

    static IEnumerable<MeshRenderer> Parts(SceneObject ship) =>
        ship.AllBelow<MeshRenderer>().Where(static part => part.Enabled && part.Mesh);

    /// In the ship's space.
    internal static Bounds BoxOf(Component part, Bounds box, SceneObject ship)
    {
        Matrix4x4.Invert(ship.World, out var toShip);
        return box.Transform(part.Object.World * toShip);
    }

    /// Neither a small thing nor a mast nor a spar.
    static bool IsSolid(Bounds box)
    {
        var size = box.Size;
        var (longest, shortest) = (Math.Max(size.X, Math.Max(size.Y, size.Z)), Math.Min(size.X, Math.Min(size.Y, size.Z)));
        var isMast = size.Y > 10 && Math.Max(size.X, size.Z) < 3.5f;
        return Volume(box) >= LeastVolume && !isMast && !(longest > 14 && shortest < 1.1f);
    }

    static float Volume(Bounds box) => box.Size.X * box.Size.Y * box.Size.Z;
}
