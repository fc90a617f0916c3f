namespace Harrowdeep.World.Maps;

/// How the maps lie next to each other, found by walking the sea gates from the start map, and the measures of one map square.
public static class MapGrid
{
    /// Half the side of a map.
    public const float Half = 600;

    /// A ship this far from the centre along x or z has left the map.
    public const float CrossAt = 606;

    /// Arrivals lie this far inside the edge.
    public const float ArriveInset = 55;

    const float EdgeWidth = 570,
        ArrivalWidth = 560,
        ClosedEdge = 575,
        OpenEdge = 710;

    static Dictionary<string, (int X, int Y)>? coordinates;
    static readonly Dictionary<(int X, int Y), MapDefinition> mapsAt = [];

    public static bool TryParse(string? text, out EdgeDir edge)
    {
        // csharpier-ignore
        (edge, var isKnown) = text?.ToLowerInvariant() switch
        {
            "n" or "north" => (EdgeDir.North, true),
            "e" or "east"  => (EdgeDir.East, true),
            "s" or "south" => (EdgeDir.South, true),
            "w" or "west"  => (EdgeDir.West, true),
            _              => (EdgeDir.North, false),
        };
        return isKnown;
    }

    /// One cell on; y grows to the north.
    // csharpier-ignore
    public static (int X, int Y) Step(EdgeDir edge) => edge switch
    {
        EdgeDir.North => (0, 1),
        EdgeDir.East  => (1, 0),
        EdgeDir.South => (0, -1),
        _             => (-1, 0),
    };

    public static EdgeDir Opposite(EdgeDir edge) => (EdgeDir)(((int)edge + 2) % 4);

    public static Vector3 Outward(EdgeDir edge)
    {
        var (x, y) = Step(edge);
        return new Vector3(x, 0, y);
    }

    public static bool TryCoord(string? mapId, out (int X, int Y) coordinate)
    {
        coordinate = default;
        return !string.IsNullOrEmpty(mapId) && Coordinates.TryGetValue(mapId, out coordinate);
    }

    public static MapDefinition? Neighbour(string mapId, EdgeDir edge) =>
        TryCoord(mapId, out var at) ? mapsAt.GetValueOrDefault(Next(at, edge)) : null;

    /// Where a ship at this point leaves the map through that edge.
    // csharpier-ignore
    public static Vector3 EdgePoint(EdgeDir edge, Vector3 point) => edge switch
    {
        EdgeDir.North => new Vector3(Along(point.X, EdgeWidth), 0, Half),
        EdgeDir.East  => new Vector3(Half, 0, Along(point.Z, EdgeWidth)),
        EdgeDir.West  => new Vector3(-Half, 0, Along(point.Z, EdgeWidth)),
        _             => new Vector3(Along(point.X, EdgeWidth), 0, -Half),
    };

    /// The nearest point at which a ship may sail: beyond an edge only where another map follows.
    public static Vector3 ClampSail(string mapId, Vector3 point) =>
        new(
            Math.Clamp(point.X, -Limit(mapId, EdgeDir.West), Limit(mapId, EdgeDir.East)),
            point.Y,
            Math.Clamp(point.Z, -Limit(mapId, EdgeDir.South), Limit(mapId, EdgeDir.North))
        );

    public static bool Crossed(Vector3 point, out EdgeDir edge)
    {
        var (x, z) = (MathF.Abs(point.X), MathF.Abs(point.Z));
        edge = EdgeDir.North;
        if (x < CrossAt && z < CrossAt)
            return false;
        edge =
            x >= z
                ? point.X > 0
                    ? EdgeDir.East
                    : EdgeDir.West
                : point.Z > 0
                    ? EdgeDir.North
                    : EdgeDir.South;
        return true;
    }

    /// Where a ship that left through an edge enters the next map.
    public static Vector3 ArrivalPoint(EdgeDir leaving, Vector3 exit)
    {
        const float inside = Half - ArriveInset,
            y = 0.3f;
        // csharpier-ignore
        return leaving switch
        {
            EdgeDir.North => new Vector3(Along(exit.X, ArrivalWidth), y, -inside),
            EdgeDir.East  => new Vector3(-inside, y, Along(exit.Z, ArrivalWidth)),
            EdgeDir.West  => new Vector3(inside, y, Along(exit.Z, ArrivalWidth)),
            _             => new Vector3(Along(exit.X, ArrivalWidth), y, inside),
        };
    }

    static float Along(float value, float width) => Math.Clamp(value, -width, width);

    static float Limit(string mapId, EdgeDir edge) => Neighbour(mapId, edge) != null ? OpenEdge : ClosedEdge;

    static (int X, int Y) Next((int X, int Y) at, EdgeDir edge)
    {
        var (x, y) = Step(edge);
        return (at.X + x, at.Y + y);
    }

    static Dictionary<string, (int X, int Y)> Coordinates => coordinates ??= Walk(MapCatalog.Load());

    static Dictionary<string, (int X, int Y)> Walk(MapCatalog? catalog)
    {
        var found = new Dictionary<string, (int X, int Y)>();
        mapsAt.Clear();
        if (catalog?.Start is not { } start)
            return found;

        var queue = new Queue<MapDefinition>([start]);
        found[start.id] = (0, 0);
        mapsAt[(0, 0)] = start;
        while (queue.TryDequeue(out var map))
            foreach (var gate in map.gates)
            {
                if (!TryParse(gate.id, out var edge) || catalog.Get(gate.targetMap) is not { } target || found.ContainsKey(target.id))
                    continue;
                if (catalog.seamless && catalog.seaMaps.Length > 0 && !catalog.seaMaps.Contains(target.id))
                    continue;
                var at = Next(found[map.id], edge);
                if (mapsAt.TryGetValue(at, out var holder))
                {
                    Log.Warning($"Map grid clash at ({at.X}, {at.Y}): {target.id} vs {holder.id}");
                    continue;
                }
                found[target.id] = at;
                mapsAt[at] = target;
                queue.Enqueue(target);
            }
        return found;
    }

    internal static void Forget() => coordinates = null;
}
