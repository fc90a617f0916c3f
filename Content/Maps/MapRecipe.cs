namespace Harrowdeep.Content;

/// What the island maker reads of a map's file. The rest of the file is the game's own and passes through untouched.
sealed class MapRecipe
{
    public sealed class Isle
    {
        // csharpier-ignore-start
        public string name = "";
        public float x, z, radius = 80, height = 30;
        public int seed = 1;
        public int rocks;               // another throw of the rocks round it; 0 leaves them to the seed
        public float cliffs = 1;
        public string coast = "round";  // see Coast
        public float opens;             // degrees: where its bay or strait looks, 90 is east
        public float[] quay = [];       // the middle of a harbour town's quay, and the way to its sea in degrees
        public Mark[] marks = [];
        // csharpier-ignore-end
    }

    /// A way into the next map, named after the side where it lies.
    public sealed class Gate
    {
        public string id = "",
            targetMap = "";
    }

    /// Something built or left there: see Landmarks.
    public sealed class Mark
    {
        public string kind = "";
        public float x,
            z,
            yaw,
            size = 1;
    }

    public string id = "",
        biome = "green",
        contentKey = "";
    public Isle[] islands = [];
    public Gate[] gates = [];

    public Land Land() =>
        new([
            .. islands.Select(i => new IslandRecipe(i.name, i.x, i.z, i.radius, i.height, i.seed)
            {
                Cliffs = i.cliffs,
                Rocks = i.rocks > 0 ? i.rocks : i.seed,
                Harbour = i.quay is [var x, var z, var sea] ? new Quay(x, z, sea) : null,
                Coast = Enum.Parse<Coast>(i.coast, ignoreCase: true),
                Opens = i.opens,
                IsGuilds = i.marks.Any(Landmarks.IsHarbour),
            }),
        ])
        {
            Biome = Biome.Of(biome),
            Clearings = [.. islands.SelectMany(i => i.marks).Select(Landmarks.RoomOf)],
            Basins =
            [
                .. islands
                    .SelectMany(i => i.marks)
                    .Where(Landmarks.IsHarbour)
                    .Select(static m => new Clearing(new(m.x, m.z), Landmarks.MoleReach * m.size, false)),
            ],
            Trails = [.. islands.SelectMany(TrailsOf)],
        };

    /// From the quay, or the first thing that stands there, to all the others.
    static IEnumerable<Trail> TrailsOf(Isle isle)
    {
        Vector2[] places =
        [
            .. isle.quay is [var x, var z, _] ? [new Vector2(x, z)] : Array.Empty<Vector2>(),
            .. isle.marks.Where(Landmarks.IsOnFoot).Select(static m => new Vector2(m.x, m.z)),
        ];
        return places.Skip(1).Select(to => new Trail(places[0], to));
    }
}
