namespace Harrowdeep.Combat.Fx;

/// Where the balls of a volley leave a ship: marked places of her model, from bow to stern on either side.
public static class GunPorts
{
    const int MostShips = 256;
    const float PortHeight = 0.62f,
        BeamShare = 0.95f,
        LengthShare = 0.45f;

    /// Guns on the forecastle, and how high their mouths are, as a share of the gun's box. A ship that has them fires no others.
    static readonly (string Name, float Height)[] bowGuns = [("admin_galley2_Cannon", 0.6f), ("Big_cannon_body", 0.86f)];

    sealed record Sides(List<Vector3> Port, List<Vector3> Starboard, bool IsBowGun = false);

    static readonly Dictionary<SceneObject, Sides> known = [];

    /// In the ship's own space; never empty.
    public static List<Vector3> Resolve(SceneObject ship, Vector3 target, out bool starboard)
    {
        starboard = Vector3.Dot(target - ship.Position, ship.Right) >= 0;
        var sides = Of(ship);
        return starboard ? sides.Starboard : sides.Port;
    }

    /// She fires ahead, wherever her target lies.
    public static bool IsBowGun(SceneObject? ship) => ship && Of(ship).IsBowGun;

    /// The ship wears another model.
    public static void Invalidate(SceneObject ship) => known.Remove(ship);

    static Sides Of(SceneObject ship)
    {
        if (known.TryGetValue(ship, out var sides))
            return sides;
        if (known.Count > MostShips)
            known.Clear();
        return known[ship] = BowMuzzles(ship) is { Count: > 0 } muzzles ? new Sides(muzzles, muzzles, IsBowGun: true) : Find(ship);
    }

    /// Each gun fires twice, one after the other.
    static List<Vector3> BowMuzzles(SceneObject ship)
    {
        var muzzles = new List<Vector3>();
        foreach (var (name, height) in bowGuns)
        foreach (var gun in ship.AllBelow<MeshRenderer>())
        {
            if (!gun.Mesh || !gun.Name.StartsWith(name, StringComparison.Ordinal))
                continue;
            var box = ShipHitLocator.BoxOf(gun, gun.Mesh.Bounds, ship);
            muzzles.Add(new Vector3(box.Centre.X, box.Min.Y + height * box.Size.Y, box.Max.Z));
        }
        return [.. muzzles, .. muzzles];
    }

    static Sides Find(SceneObject ship)
    {
        var marks = ship.Tree()
            .Where(static at => at.Name.StartsWith("Shoot Point", StringComparison.Ordinal))
            .Select(at => ship.ToLocal(at.Position))
            .ToList();
        if (marks.Count == 0)
            marks = Synthetic(ship);
        List<Vector3> Side(int sign)
        {
            var own = marks.Where(at => at.X >= 0 == sign > 0).ToList();
            // A model may be marked on one side only.
            if (own.Count == 0)
                own = marks.ConvertAll(static at => at with { X = -at.X });
            own.Sort(static (a, b) => b.Z.CompareTo(a.Z));
            return own;
        }
        return new Sides(Side(-1), Side(1));
    }

    /// Evenly along the hull's box.
    static List<Vector3> Synthetic(SceneObject ship)
    {
        if (!ShipHitLocator.TryGetDeckBounds(ship, out var hull))
            hull = new Bounds(new(-2.5f, 0, -8), new(2.5f, 3 / PortHeight, 8));
        var (size, centre) = (hull.Size, hull.Centre);
        var count =
            size.Z < 16 ? 2
            : size.Z < 24 ? 3
            : 4;
        var ports = new List<Vector3>();
        for (var i = 0; i < count; i++)
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                ports.Add(
                    new Vector3(
                        centre.X + side * BeamShare * size.X / 2,
                        hull.Min.Y + PortHeight * size.Y,
                        centre.Z + size.Z * LengthShare * (1 - 2f * i / (count - 1))
                    )
                );
        return ports;
    }
}
