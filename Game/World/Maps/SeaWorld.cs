namespace Harrowdeep.World.Maps;

/// The joined sea: one square region for each sea map, side by side, and rows of small private arenas to the south.
/// Every role builds the same layout from the same catalog.
public static class SeaWorld
{
    /// A sea map's square, or an arena.
    public sealed class Region
    {
        public MapDefinition def = new();
        public (int x, int y) coord;
        public Vector3 offset; // its centre in the world
        public string code = "";
        public bool pve;
        public bool bonus;
        public int arena = -1; // slot, -1 for a sea map
        public MapDefinition? idleDef; // an arena's own, while no bonus map lies in it
        public float half = MapGrid.Half;

        public string Label => code + "  " + def.displayName;
    }

    public const int ArenaCount = 16,
        ArenaPerRow = 4,
        ArenaRow = -2;
    public const float BonusHalf = 300;

    const float Cell = MapGrid.Half * 2;
    const float OpenMargin = 1,
        ClosedMargin = -25;
    const float ArenaRowsFrom = -1800; // nothing but arenas lies south of this

    static List<Region>? regions;
    static readonly List<Region> arenas = [];
    static readonly Dictionary<(int, int), Region> byCoord = [];

    public static IReadOnlyList<Region> Regions => regions ??= Build(MapCatalog.Load());
    public static IReadOnlyList<Region> Arenas
    {
        get
        {
            _ = Regions;
            return arenas;
        }
    }

    public static bool Active => MapCatalog.Load() is { seamless: true, seaMaps.Length: > 0 } && Regions.Count > 0;

    /// Halves go to the even cell: 600 m still belongs to cell 0.
    public static (int x, int y) CoordAt(Vector3 position) => ((int)MathF.Round(position.X / Cell), (int)MathF.Round(position.Z / Cell));

    /// The region of a place; off the map the nearest one. Null only when there is no sea at all.
    public static Region? ZoneAt(Vector3 position)
    {
        _ = Regions;
        return byCoord.TryGetValue(CoordAt(position), out var region) ? region : Nearest(position);
    }

    public static Region? Get(string mapId)
    {
        foreach (var region in Regions)
            if (region.def.id == mapId)
                return region;
        return null;
    }

    /// By the code that charts and plans name it with, as "2-1".
    public static Region? ByCode(string code)
    {
        foreach (var region in Regions)
            if (region.code == code)
                return region;
        return null;
    }

    /// A place in the world, from the centre of its region; false when there is no such region.
    public static bool WorldPos(string code, float x, float z, out Vector3 place)
    {
        place = new Vector3(x, 0, z);
        if (!Active)
            return true;
        if (ByCode(code) is not { } region)
            return false;
        place += region.offset;
        return true;
    }

    public static Region? Neighbour(Region? region, EdgeDir edge)
    {
        if (region is null or { bonus: true })
            return null;
        var (x, y) = MapGrid.Step(edge);
        return byCoord.TryGetValue((region.coord.x + x, region.coord.y + y), out var next) && !next.bonus ? next : null;
    }

    /// The nearest point of the position's region at which a ship may be.
    public static Vector3 Clamp(Vector3 position)
    {
        if (ZoneAt(position) is not { } region)
            return position;
        var local = position - region.offset;
        local.X = Math.Clamp(local.X, -Limit(region, EdgeDir.West), Limit(region, EdgeDir.East));
        local.Z = Math.Clamp(local.Z, -Limit(region, EdgeDir.South), Limit(region, EdgeDir.North));
        return local + region.offset;
    }

    /// What the whole sea covers on x and z.
    public static (float XMin, float ZMin, float Width, float Height) Bounds
    {
        get
        {
            if (Regions.Count == 0)
                return (-MapGrid.Half, -MapGrid.Half, Cell, Cell);
            var all = Engine.Bounds.None;
            foreach (var region in Regions)
                all = all.With(region.offset);
            foreach (var region in arenas)
                all = all.With(region.offset);
            return (all.Min.X - MapGrid.Half, all.Min.Z - MapGrid.Half, all.Size.X + Cell, all.Size.Z + Cell);
        }
    }

    public static bool IsPve(Vector3 position) => Active && ZoneAt(position) is { pve: true };

    public static bool InArena(Vector3 position) => Active && ZoneAt(position) is { bonus: true };

    public static bool InArenaRows(Vector3 position) => position.Z < ArenaRowsFrom;

    /// Lays a bonus map into an arena; null puts its own quiet waters back.
    public static void SetArenaMap(int slot, MapDefinition? map)
    {
        if (slot >= 0 && slot < Arenas.Count)
            arenas[slot].def = map ?? arenas[slot].idleDef!;
    }

    static float Limit(Region region, EdgeDir edge) => region.half + (Neighbour(region, edge) != null ? OpenMargin : ClosedMargin);

    static Region? Nearest(Vector3 position)
    {
        Region? best = null;
        var least = double.PositiveInfinity;
        foreach (var region in regions!)
            Try(region);
        foreach (var region in arenas)
            Try(region);
        return best;

        void Try(Region region)
        {
            // In double: the square of a far place's distance has no room in a float.
            var (x, z) = ((double)position.X - region.offset.X, (double)position.Z - region.offset.Z);
            var distance = x * x + z * z;
            if (best != null && !(distance < least))
                return;
            (best, least) = (region, distance);
        }
    }

    static List<Region> Build(MapCatalog? catalog)
    {
        var built = new List<Region>();
        arenas.Clear();
        byCoord.Clear();
        if (catalog == null)
            return built;
        for (var i = 0; i < catalog.seaMaps.Length; i++)
            if (catalog.Get(catalog.seaMaps[i]) is { } map && MapGrid.TryCoord(map.id, out var at))
                Add(
                    built,
                    at,
                    new Region
                    {
                        def = map,
                        code = map.code.Length > 0 ? map.code : $"{catalog.seaNumber}-{i + 1}",
                        pve = catalog.seaPve && !map.pvp,
                    }
                );
        if (built.Count == 0)
            return built;
        for (var slot = 0; slot < ArenaCount; slot++)
        {
            var cell = (slot % ArenaPerRow, ArenaRow - slot / ArenaPerRow);
            if (!byCoord.ContainsKey(cell))
                Add(arenas, cell, Arena(slot));
        }
        return built;
    }

    static Region Arena(int slot)
    {
        var idle = new MapDefinition
        {
            id = $"bonus_{slot + 1}",
            displayName = "Bonus waters",
            subtitle = "Private waters: sink every wave",
            code = $"B-{slot + 1}",
            overrideLighting = false,
        };
        return new Region
        {
            def = idle,
            idleDef = idle,
            code = idle.code,
            pve = true,
            bonus = true,
            arena = slot,
            half = BonusHalf,
        };
    }

    static void Add(List<Region> to, (int X, int Y) cell, Region region)
    {
        region.coord = cell;
        region.offset = new Vector3(cell.X * Cell, 0, cell.Y * Cell);
        byCoord[cell] = region;
        to.Add(region);
    }

    internal static void Forget() => regions = null;
}
