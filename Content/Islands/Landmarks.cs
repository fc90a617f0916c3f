/*
 * Turns a mark on the map into a landmark. Build finds the builder for the mark's kind, runs it in
 * a frame made from the mark's size, yaw and place, and then adds a plainer hull to the solid
 * meshes if the kind stops ships. LightOf, HearthOf and RoomOf build nothing: they answer from the
 * mark, mostly through tables keyed by the same kind. Those tables are shared and only read here,
 * so a new kind is a builder and its entries.
 */
namespace Harrowdeep.Content;

/// What people, storms and older things left on the islands: each region is known by its own.
static partial class Landmarks
{
    /// The part of their mesh that is painted like the land itself.
    public const string Rock = "Rock";

    static readonly Skin stone = new(0xb8ab94, Surface.Stone, 0.08f),
        boards = new(0xa07548, Surface.Planks, 0.1f),
        iron = new(0x2c3442, Gloss: 0.5f);
    static readonly Skin lamp = new(0xffc35a, Surface.Glass, 0.4f, 1),
        gold = new(0xe8bf58, Gloss: 0.85f),
        bone = new(0xe9e2cf, Gloss: 0.2f);

    /// <summary>
    /// A kind missing here makes Build throw. Missing from rooms it silently gets a room of 0, and
    /// missing from lights, bodies and obstacles it has no light and stops no ship. An entry in
    /// bodies also makes IsOnFoot false.
    /// </summary>
    static readonly Dictionary<string, Action<MeshMaker, Func<float, float, float>, Biome>> kinds = new()
    {
        ["keep"] = Keep,
        ["pier"] = Pier,
        ["lighthouse"] = Lighthouse,
        ["village"] = Village,
        ["ruin"] = Ruin,
        ["wreck"] = Wreck,
        ["ribs"] = Ribs,
        ["lanterns"] = Lanterns,
        ["crystals"] = Crystals,
        ["temple"] = Temple,
        ["arch"] = Arch,
        ["beacon"] = Beacon,
        ["windmill"] = Windmill,
        ["fields"] = Fields,
        ["great tree"] = GreatTree,
        ["gate"] = Gate,
        ["lava"] = Lava,
        ["fort"] = Fort,
        ["spire"] = Spire,
        ["camp"] = Camp,
        ["cauldron"] = Cauldron,
        ["stand"] = Stand,
        ["harbour"] = Harbour,
    };

    /// What of it stops a ship: half width and half length of a box through the water's surface.
    static readonly Dictionary<string, (float Width, float Length)> obstacles = new()
    {
        ["pier"] = (2.6f, 21),
        ["wreck"] = (5, 13),
        ["gate"] = (8, 1.2f),
        ["cauldron"] = (9.4f, 9.4f),
    };

    /// The same for what no box fits.
    static readonly Dictionary<string, Action<MeshMaker>> bodies = new() { ["stand"] = StandBody, ["harbour"] = HarbourBody };

    /// <summary>
    /// Radius of the ground kept free, for a mark of size 1; RoomOf multiplies it by the size. The
    /// harbour claims none.
    /// </summary>
    static readonly Dictionary<string, float> rooms = new()
    {
        ["keep"] = 30,
        ["pier"] = 6,
        ["lighthouse"] = 11,
        ["village"] = 24,
        ["ruin"] = 18,
        ["wreck"] = 8,
        ["ribs"] = 26,
        ["lanterns"] = 10,
        ["crystals"] = 13,
        ["temple"] = 19,
        ["arch"] = 8,
        ["beacon"] = 11,
        ["windmill"] = 8,
        ["fields"] = 19,
        ["great tree"] = 15,
        ["gate"] = 8,
        ["lava"] = 12,
        ["fort"] = 17,
        ["spire"] = 12,
        ["camp"] = 9,
        ["cauldron"] = 11,
        ["stand"] = StandReach,
        ["harbour"] = 0,
    };

    /// What shines at night: how high above the ground, its colour, how far.
    static readonly Dictionary<string, (float Height, uint Colour, float Reach)> lights = new()
    {
        ["lighthouse"] = (24, 0xffd98a, 60),
        ["lanterns"] = (5, 0x9dffd0, 34),
        ["beacon"] = (26, 0xff9a3a, 55),
        ["lava"] = (8, 0xff6a1f, 52),
        ["fort"] = (5, 0xff8a3a, 30),
        ["village"] = (7, 0xffc070, 30),
        ["spire"] = (30, 0x9fd4ff, 60),
        ["crystals"] = (6, 0x9fe4ff, 26),
        ["great tree"] = (8, 0xffd0a0, 30),
        ["camp"] = (2, 0xff8a3a, 22),
        ["keep"] = (10, 0xffc35a, 34),
    };

    /// <summary>
    /// Null means that the kind does not shine. Height and reach grow with the mark, but the ground
    /// does not: a beacon of size 1.5 on ground at 4 shines at 4 + 26 * 1.5 = 43 and reaches 82.5.
    /// Over water the height counts from 0, not from the sea bed.
    /// </summary>
    public static (Vector3 At, uint Colour, float Reach)? LightOf(MapRecipe.Mark mark, Land land) =>
        !lights.TryGetValue(mark.kind, out var light)
            ? null
            : (
                new(mark.x, MathF.Max(0, land.Height(mark.x, mark.z)) + light.Height * mark.size, mark.z),
                light.Colour,
                light.Reach * mark.size
            );

    /// What burns and boils there: see `HarbourTown.Hearths`.
    public static (string Kind, Vector3 At)? HearthOf(MapRecipe.Mark mark) =>
        mark.kind == "cauldron" ? ("cauldron", new(mark.x, CauldronRim * mark.size, mark.z)) : null;

    /// <summary>
    /// Keep, Ruin and Temple take one height in the middle and set everything on it, so on a slope
    /// their far sides would hang or be buried.
    /// </summary>
    static readonly HashSet<string> onLevelGround =
    [
        "keep",
        "village",
        "ruin",
        "temple",
        "windmill",
        "fields",
        "fort",
        "great tree",
        "camp",
    ];

    /// The ground that it needs to itself.
    public static Clearing RoomOf(MapRecipe.Mark mark) =>
        new(new(mark.x, mark.z), rooms.GetValueOrDefault(mark.kind) * mark.size, onLevelGround.Contains(mark.kind));

    /// <summary>
    /// The visible shape goes into made; solid gains one mesh at most, and none for a kind without
    /// a body or an obstacle.
    /// </summary>
    public static void Build(MeshMaker made, List<Mesh> solid, Land land, MapRecipe.Mark mark)
    {
        // Checked before anything is added, so an unknown kind leaves both outputs as they were.
        if (!kinds.TryGetValue(mark.kind, out var build))
            throw new InvalidDataException($"There is no landmark \"{mark.kind}\"");
        var turn = mark.yaw * MathF.PI / 180;
        // Scale, then turn, then move: in another order the mark's place would itself be scaled or
        // turned. With size 2, yaw 90 and a mark at (100, 50), the local point (1, 0, 0) lands on
        // (100, 0, 48). No height is added, so local y = 0 stays at the water.
        var frame = Matrix4x4.CreateScale(mark.size) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(mark.x, 0, mark.z);
        // Heights are asked for at the landmark's own places.
        float Ground(float x, float z) => Vector3.Transform(new(x, 0, z), frame) is var at ? land.Height(at.X, at.Z) / mark.size : 0;
        // Ground divides by the size because the frame multiplies it back: land 6 high is handed
        // to a builder of size 2 as 3, and what stands on it ends at 6 again.
        made.In(frame, () => build(made, Ground, land.Biome));
        // The hull gets the same frame, so it lies where the visible shape does. A body goes
        // before an obstacle box, which reaches 3 above and below the water at size 1.
        var hull = new MeshMaker { Frame = frame };
        if (bodies.TryGetValue(mark.kind, out var body))
            body(hull);
        else if (obstacles.TryGetValue(mark.kind, out var box))
            hull.Box(default, new(box.Width, 3, box.Length), default);
        else
            return;
        solid.Add(hull.Finish(mark.kind));
    }

    /// Walls with a gate to the west, four corner towers and a hall: the seat of a guild.
    static void Keep(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // Held at 2 or more, so that the court stays dry where the ground in the middle is lower.
        var foot = MathF.Max(2, ground(0, 0));
        void Tower(float x, float z, float radius, float height)
        {
            // The shaft goes 6 below the court, so that no gap opens under it where the ground
            // falls away.
            made.Bar(new(x, foot - 6, z), new(x, foot + height, z), radius, radius * 0.92f, 12, stone);
            made.Bar(new(x, foot + height, z), new(x, foot + height + 1.2f, z), radius * 1.18f, radius * 1.18f, 12, stone.Tinted(0.9f));
            made.Bar(
                new(x, foot + height + 1.2f, z),
                new(x, foot + height + 6.5f, z),
                radius * 1.1f,
                0.1f,
                12,
                new Skin(0x3c5f86, Surface.Tiles)
            );
            made.Box(new(x - radius, foot + height * 0.7f, z), new(0.2f, 0.8f, 0.4f), lamp);
        }
        foreach (var x in new[] { -19f, 19 })
        foreach (var z in new[] { -15f, 15 })
            Tower(x, z, 3.4f, 11);
        // Sizes are halves: these walls reach x = -17 and 17, and so end inside the corner towers,
        // which begin at 15.6.
        foreach (var z in new[] { -15f, 15 })
            made.Box(new(0, foot + 2.5f, z), new(17, 5, 1.1f), stone);
        made.Box(new(19, foot + 2.5f, 0), new(1.1f, 5, 13), stone);
        // Each piece covers 4 to 14 on its side of the middle, which leaves a gateway 8 wide.
        foreach (var z in new[] { -9f, 9 })
            made.Box(new(-19, foot + 2.5f, z), new(1.1f, 5, 5), stone);
        // The lintel laps 0.4 over the wall on each side and leaves 5.6 clear above the court.
        made.Box(new(-19, foot + 6.6f, 0), new(1.3f, 1, 4.4f), stone.Tinted(0.92f));
        House.Build(made, biome.Town, new(4, foot, 0), 0, new(8, 5, 8), 0xd9cdb4, 0x3c5f86, 3);
        Tower(12, 0, 4.2f, 19);
    }

    static void Pier(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // Heights count from the water, whatever the ground. The pier's entry in obstacles, 2.6 by
        // 21, repeats this deck's length and the outer edge of the piles, so change them together.
        made.Box(new(0, 2.2f, 0), new(2.4f, 0.18f, 21), boards);
        for (var z = -20f; z <= 20; z += 5)
            foreach (var x in new[] { -2.3f, 2.3f })
                made.Bar(new(x, -5, z), new(x, 3.3f, z), 0.28f, 0.25f, 6, boards.Tinted(0.6f));
        // Crates alternate between x = -1.2 and 1.2; their undersides at 2.4 rest just over the
        // deck's top at 2.38.
        for (var i = 0; i < 6; i++)
            made.Box(new(i % 2 * 2.4f - 1.2f, 2.9f, 15 - i * 5.3f), new(0.5f, 0.5f, 0.5f), boards.Tinted(0.8f + 0.1f * (i % 3)), i * 0.4f);
        foreach (var z in new[] { -20f, 0, 20 })
        {
            made.Bar(new(2.1f, 2.3f, z), new(2.1f, 5.4f, z), 0.1f, 0.1f, 5, iron);
            made.Box(new(2.1f, 5.6f, z), new(0.25f, 0.34f, 0.25f), lamp);
        }
    }

    static void Lighthouse(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var foot = MathF.Max(1.2f, ground(0, 0));
        made.Bar(new(0, foot - 5, 0), new(0, foot + 1.5f, 0), 6, 5.2f, 12, stone);
        // Six bands of 3.4 carry the shaft from foot + 1.4, just inside the base, to foot + 21.8,
        // where the iron gallery starts. Each band ends with the radius that the next begins with.
        // The f in 6f matters: whole-number division would give 0 in nearly every band.
        for (var i = 0; i < 6; i++)
            made.Bar(
                new(0, foot + 1.4f + i * 3.4f, 0),
                new(0, foot + 4.8f + i * 3.4f, 0),
                Noise.Lerp(3.1f, 1.9f, i / 6f),
                Noise.Lerp(3.1f, 1.9f, (i + 1) / 6f),
                14,
                new Skin(i % 2 == 0 ? 0xf6efe2u : biome.Town.Stripe, Gloss: 0.2f),
                false
            );
        made.Bar(new(0, foot + 21.8f, 0), new(0, foot + 22.3f, 0), 3, 3, 14, iron);
        // The lantern spans 22.3 to 25 above foot, so the lighthouse's light height of 24 falls
        // within it.
        made.Bar(new(0, foot + 22.3f, 0), new(0, foot + 25, 0), 1.5f, 1.5f, 8, lamp);
        made.Bar(new(0, foot + 25, 0), new(0, foot + 27.4f, 0), 2.2f, 0.1f, 12, new Skin(biome.Town.Stripe, Gloss: 0.4f));
    }

    static void Village(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // Houses wind outwards from about 3.4 to 15.8; the added 0.4 keeps the first off the
            // very middle.
            var (x, z) = (cos * 3.4f * MathF.Sqrt(i + 0.4f) * 1.6f, sin * 3.4f * MathF.Sqrt(i + 0.4f) * 1.6f);
            // Each house stands at its own ground height, and a place at 1.4 or lower is skipped,
            // so a village by the shore may have fewer than nine.
            if (ground(x, z) is > 1.4f and var y)
                House.Build(made, biome.Town, new(x, y, z), i * 1.3f, new(2.4f, 2, 2.8f), i);
        }
    }

    /// Columns of a hall whose roof fell long ago.
    static void Ruin(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var foot = MathF.Max(1.5f, ground(0, 0));
        made.Box(new(0, foot - 1, 0), new(9, 1.5f, 14), stone.Tinted(0.85f));
        for (var i = 0; i < 14; i++)
        {
            // Whole-number division pairs the columns: i = 0 and 1 share z = -12, at x = -7 and 7,
            // and i = 12 and 13 share z = 12. Only those higher than 7 still carry a slab on top.
            var (x, z, height) = (i % 2 * 14f - 7, i / 2 * 4f - 12, 2 + 8 * Noise.Chance(i, 5));
            made.Bar(new(x, foot, z), new(x, foot + height, z), 0.95f, 0.8f, 10, stone);
            if (height > 7)
                made.Box(new(x, foot + height + 0.3f, z), new(1.2f, 0.35f, 1.2f), stone.Tinted(1.1f));
        }
        // A fallen block lies askew across the floor, sunk 0.3 into it: its underside is at foot +
        // 0.2, the floor's top at foot + 0.5.
        made.Box(new(2, foot + 1.1f, -3), new(0.9f, 0.9f, 5), stone.Tinted(0.95f), 0.7f);
    }
}
