/*
 * Builds the whole town in the constructor, in the quay's own coordinates: x runs along the quay,
 * z grows inland, and the sea lies at negative z. Two mesh makers share the quay's frame: one
 * takes what is seen, the other plain boxes for what ships hit, so a change to a pier or hut has
 * to be made in both. The builders read the style and skins, which are therefore set first, and
 * append to one list of lamps, which is turned into world coordinates after the last of them. Many
 * positions repeat numbers from other builders and must move together.
 */
namespace Harrowdeep.Content;

/// A harbour town: quay, piers, houses, a hall with its tower, a market, people, boats and a lighthouse. The sea lies before the quay.
sealed class HarbourTown
{
    static readonly uint[] shirts = [0xd8d2c0, 0x9c2f28, 0x31537a, 0xc7a05a, 0x5a7f4a];
    static readonly Skin plain = new(0x33302c, Gloss: 0.08f), boards = new(0xa97c4e, Surface.Planks, 0.12f);

    readonly MeshMaker made = new(), hull = new();
    readonly TownStyle style;
    readonly Skin masonry, lamp;

    /// Places that shine at night.
    public List<Vector3> Lamps { get; } = [];

    public Mesh Mesh { get; }

    /// What ships run into: piers, huts and the lighthouse's rock.
    public Mesh Solid { get; }

    public HarbourTown(Land land, Quay quay)
    {
        (style, made.Frame, hull.Frame) = (land.Biome.Town, quay.Frame, quay.Frame);
        (masonry, lamp) = (new(style.Masonry, Surface.Stone, 0.08f), new(style.Lamp, Surface.Glass, 0.4f, 1));
        // Finds the land's height under a place given in town coordinates. The "is var" pattern
        // matches whatever comes, so it only names the moved point, and the 0 is never returned.
        // Callers use the height as a local y, which fits only while the frame neither tilts nor
        // lifts.
        float Ground(float x, float z) => Vector3.Transform(new(x, 0, z), quay.Frame) is var at ? land.Height(at.X, at.Z) : 0;
        BuildQuay();
        BuildPier(-17, 42, 2.6f);
        BuildPier(14, 42, 2.4f);
        // A crosspiece at the first pier's head: the deck ends at -5.5 - 42 = -47.5, and the two
        // posts stand half a metre inside its ends at -25 and -9.
        made.Box(new(-17, 2.35f, -47.5f), new(8, 0.16f, 2.6f), boards);
        foreach (var x in new[] { -24.5f, -9.5f }) Post(x, -49.6f);
        BuildHouses(Ground);
        BuildHall(new(2, Ground(2, 15), 15));
        BuildCrane();
        BuildMarket();
        Crowd();
        for (var i = 0; i < 5; i++) Boat(i);
        for (var i = 0; i < style.Huts; i++) BuildHut(i);
        // Where the ground is lower than 1.5, or under water, the tower still stands at 1.5.
        BuildLighthouse(land, new(58, MathF.Max(Ground(58, -34), 1.5f), -34));
        // Has to follow the last builder: a lamp added later would keep its town coordinates.
        for (var i = 0; i < Lamps.Count; i++) Lamps[i] = Vector3.Transform(Lamps[i], quay.Frame);
        (Mesh, Solid) = (made.Finish("Harbour"), hull.Finish("Piers"));
    }

    void BuildQuay()
    {
        // The wall's top at 2.6 lies inside the coping, which spans 2.46 to 2.78 and juts 0.2 over
        // the water. The bollards start at 2.7, within the coping, so that no gap shows below
        // them.
        made.Box(new(0, 0.1f, -4.6f), new(33, 2.5f, 1.3f), masonry);
        made.Box(new(0, 2.62f, -4.4f), new(33.4f, 0.16f, 1.7f), masonry with { Rgb = 0xc9bda4 });
        for (var i = 0; i < 12; i++) made.Bar(new(i * 5.5f - 30, 2.7f, -5.3f), new(i * 5.5f - 30, 3.4f, -5.3f), 0.26f, 0.32f, 7, new Skin(0x2c2c33, Gloss: 0.5f));
    }

    void BuildPier(float x, float length, float half)
    {
        made.Box(new(x, 2.35f, -5.5f - length / 2), new(half, 0.16f, length / 2), boards);
        // One closed block from 3 below to 3 above zero, so that ships meet a wall and not single
        // posts with gaps between them.
        hull.Box(new(x, 0, -5.5f - length / 2), new(half, 3, length / 2), default);
        for (var z = 1f; z <= length; z += 4.5f)
            foreach (var side in new[] { 1, -1 }) Post(x + side * (half - 0.1f), -5.5f - z);
        for (var i = 0; i < 5; i++)
            made.Box(new(x + (i % 2 == 0 ? -1 : 1) * half * 0.45f, 2.9f, -9 - i * length / 6), new(0.55f, 0.5f, 0.55f), boards with { Rgb = i % 2 == 0 ? 0xb98a4e : 0x8a5b35u }, 0.3f * i);
        // The deck ends at -5.5 - length, so the lamp stands 0.8 inside its edge.
        var end = -4.7f - length;
        made.Bar(new(x, 2.4f, end), new(x, 5.6f, end), 0.1f, 0.1f, 5, plain);
        made.Box(new(x, 5.8f, end), new(0.24f, 0.34f, 0.24f), lamp);
        Lamps.Add(new(x, 5.8f, end));
    }

    void Post(float x, float z) => made.Bar(new(x, -4.5f, z), new(x, 3.4f, z), 0.28f, 0.26f, 6, plain with { Rgb = 0x5a4028 });

    /// Four rows that rise inland and grow shorter.
    void BuildHouses(Func<float, float, float> ground)
    {
        var number = 0;
        for (var row = 0; row < style.Rows; row++)
            for (var i = 0; i < 7 - row; i++)
            {
                // A positive Bend pushes a row's ends inland, a negative one its middle. With 6, a
                // house at x = 30 moves by 6 * 900 / 900 = 6 and one at x = 0 stays; with -6 it is
                // the other way round. The ground is asked last, as it needs the final x and z.
                float x = row * 3.6f + i * 8.6f + Noise.Chance(i, row) * 1.4f - 27, z = 6.5f + row * 10.5f + Noise.Chance(i, row, 4) * (style.IsRound ? 5 : 2) + MathF.Max(style.Bend, 0) * x * x / 900 + MathF.Max(-style.Bend, 0) * (1 - x * x / 900), y = ground(x, z);
                // The third place of the first row is the hall's square.
                if (y < 1.5f || row == 0 && i == 3) continue;
                var size = new Vector3(2.9f + Noise.Chance(i, row, 7) * 0.9f, 2.5f + Noise.Chance(i, row, 8) * 0.5f, Noise.Chance(i, row, 9) > 0.45f ? 5.6f : 3.5f);
                House.Build(made, style, new(x, y, z), (0.5f - Noise.Chance(i, row, 6)) * 0.4f, size, number++);
            }
    }

    /// A hut on piles beside the second pier, with a lamp over its steps.
    void BuildHut(int i)
    {
        // Two columns, filled in pairs; i / 2 is a whole-number division that gives the row. Hut 3
        // stands at x = 33, z = -24.5.
        var at = new Vector3(21.5f + i % 2 * 11.5f, 2.3f, -13 - i / 2 * 11.5f);
        foreach (var x in new[] { -2.9f, 2.9f }) foreach (var z in new[] { -2.9f, 2.9f }) Post(at.X + x, at.Z + z);
        made.Box(at, new(3.6f, 0.16f, 3.6f), boards.Tinted(0.85f));
        // In the first column this gangway spans x from 13.9 to 18.7 and so overlaps both the
        // pier's edge at 16.4 and the hut's deck, which begins at 17.9.
        made.Box(at - new Vector3(5.2f, 0.1f, 0), new(2.4f, 0.12f, 0.7f), boards.Tinted(0.75f));
        hull.Box(at with { Y = 0 }, new(3.6f, 3, 3.6f), default);
        House.Build(made, style, at + new Vector3(0.3f, 0.2f, 0.2f), 0.3f * (Noise.Chance(i, 51) - 0.5f), new(2.5f, 2.1f, 2.4f), i + 3);
        made.Box(at + new Vector3(-3.2f, 2.3f, -3.2f), new(0.28f, 0.4f, 0.28f), lamp);
        // Each hut shows a lamp, but only those of the column next to the pier enter the list.
        if (i % 2 == 0) Lamps.Add(at + new Vector3(-3.2f, 2.3f, -3.2f));
    }

    void BuildHall(Vector3 at)
    {
        House.Build(made, style, at, MathF.PI / 2, new(6.5f, 3.8f, 6.5f), style.HallWall, style.HallRoof, 77);
        // The quarter turn lays the hall's half width of 6.5 along z. At 7.2 before the centre and
        // 1.9 deep to each side, the tower bites into the front gable and leaves no gap.
        var tower = at - new Vector3(0, 0, 7.2f);
        made.Box(tower + new Vector3(0, 7, 0), new(1.9f, 7.5f, 1.9f), masonry.Mixed(style.HallWall, 0.7f));
        made.Bar(tower + new Vector3(0, 14.4f, 0), tower + new Vector3(0, 20.5f, 0), 2.75f, 0.05f, 4, new Skin(style.HallRoof, Surface.Tiles));
        made.Box(tower + new Vector3(0, 12.3f, -1.95f), new(0.8f, 1, 0.08f), lamp with { Glow = 0.4f });
        made.Bar(tower + new Vector3(0, 20.3f, 0), tower + new Vector3(0, 22, 0), 0.12f, 0.05f, 5, new Skin(0xe8c15a, Gloss: 0.8f));
    }

    void BuildCrane()
    {
        var wood = boards with { Rgb = 0x7a5535 };
        made.Box(new(27, 4.6f, -1), new(1.2f, 2.2f, 1.2f), wood);
        made.Bar(new(27, 6.6f, -1), new(26, 12.5f, -9), 0.3f, 0.18f, 6, wood with { Surface = Surface.Plain });
        made.Bar(new(26, 12.4f, -9), new(26, 6, -9), 0.05f, 0.05f, 4, new Skin(0x2a2019));
        made.Box(new(26, 5.4f, -9), new(0.8f, 0.7f, 0.8f), boards with { Rgb = 0xb98a4e });
    }

    /// Striped awnings bring a quay to life for few triangles.
    void BuildMarket()
    {
        for (var i = 0; i < 8; i++)
            made.In(Matrix4x4.CreateRotationY((0.5f - Noise.Chance(i, 22)) * 0.3f) * Matrix4x4.CreateTranslation(i * 5.9f - 25, 2.3f, -0.2f - Noise.Chance(i, 21) * 1.6f), () =>
            {
                foreach (var x in new[] { -1.3f, 1.3f })
                    foreach (var z in new[] { -0.8f, 0.8f }) made.Bar(new(x, 0, z), new(x, 2.1f, z), 0.07f, 0.07f, 4, new Skin(0x6b4a2e), false);
                for (var stripe = 0; stripe < 5; stripe++)
                {
                    var x = stripe * 0.6f - 1.5f;
                    // Five stripes of 0.6 cover -1.5 to 1.5, and the even ones take the colour, so
                    // both edges are coloured. The style needs at least five awning colours, since
                    // the indices here and for the heaps run from 0 to 4.
                    made.Quad(new(x + 0.6f, 1.9f, -1.25f), new(x, 1.9f, -1.25f), new(x, 2.6f, 1), new(x + 0.6f, 2.6f, 1), new Skin(stripe % 2 == 0 ? style.Awnings[i % 5] : 0xf1e8d4u));
                }
                made.Box(new(0, 0.5f, -0.2f), new(1.2f, 0.5f, 0.5f), boards with { Rgb = 0x9a6f42 });
                for (var heap = 0; heap < 4; heap++) made.Blob(new(heap * 0.6f - 0.9f, 1.08f, -0.2f), new(0.24f, 0.16f, 0.3f), 5, 4, _ => new Skin(style.Awnings[(i + heap) % 5]));
            });
    }

    void Crowd()
    {
        for (var i = 0; i < 42; i++)
        {
            // The last nine of the 42 stand on the first pier. Its x of -17, width, length and
            // deck height are repeated here, so whoever moves the pier must move them too.
            var onPier = i > 32;
            var feet = onPier ? new Vector3(-17 + (Noise.Chance(i, 33) - 0.5f) * 4, 2.5f, -8 - Noise.Chance(i, 34) * 36)
                : new Vector3(Noise.Chance(i, 31) * 60 - 30, 2.32f, 4.5f - Noise.Chance(i, 32) * 7.2f);
            People.Stand(made, feet, shirts[i % 5]);
        }
    }

    void Boat(int i)
    {
        float x = i * 4.6f - 11, z = -12 - Noise.Chance(i, 3) * 14;
        if (MathF.Abs(x - 14) < 3.6f) x += 6;
        made.In(Matrix4x4.CreateRotationY(MathF.PI / 2 - Noise.Chance(i, 8) * 3) * Matrix4x4.CreateTranslation(x, 0.35f, z), () =>
        {
            made.Sheet(10, 6, (u, v) =>
            {
                // u runs from end to end and v round the section: 0 and 1 are the two rims, 0.5 is
                // the keel. The width shrinks to nothing at both ends. Max keeps rounding from
                // giving Pow a negative base, which would yield NaN.
                float along = 2 * u - 1, round = (v - 0.5f) * MathF.PI, width = MathF.Pow(MathF.Max(0, 1 - along * along), 0.55f);
                return new(0.95f * MathF.Sin(round) * width, 0.25f - 0.65f * MathF.Cos(round) * width + 0.3f * along * along, along * 2.6f);
            }, (_, v) => boards with { Rgb = MathF.Abs(v - 0.5f) > 0.34f ? 0xd8a94f : 0x3f6f8fu });
            made.Box(new(0, 0.15f, 0), new(0.8f, 0.05f, 0.18f), new Skin(0xb98a4e));
        });
    }

    void BuildLighthouse(Land land, Vector3 at)
    {
        // Seven steps of 0.9 radians nearly close the circle: the last rock is at 5.4, which
        // leaves 0.88 to the first.
        for (var i = 0; i < 7; i++)
            made.Blob(at + new Vector3(6 * MathF.Cos(i * 0.9f), -1.5f, -6 * MathF.Sin(i * 0.9f)), new(4.5f, 3.2f, 4.5f), 8, 6, v => new Skin(Skin.Mix(land.Biome.DarkStone, land.Biome.Stone, v), Gloss: 0.1f), 0.5f, i);
        Vector3 Up(float y) => at + new Vector3(0, y, 0);
        made.Bar(Up(-2), Up(2.4f), 6.2f, 5.4f, 12, masonry);
        // Each band starts at the radius where the one below ends, so the taper has no steps. The
        // sixth ends at 21.4, just inside the gallery's floor. The 6f matters: whole-number
        // division would give 0 for each lower end.
        for (var i = 0; i < 6; i++)
            made.Bar(Up(2.2f + i * 3.2f), Up(5.4f + i * 3.2f), Noise.Lerp(3, 1.9f, i / 6f), Noise.Lerp(3, 1.9f, (i + 1) / 6f), 14, new Skin(i % 2 == 0 ? 0xf6efe2u : style.Stripe, Gloss: 0.2f), false);
        var iron = new Skin(0x2c3a4c);
        made.Bar(Up(21.3f), Up(21.7f), 3, 3, 14, iron);
        made.Bar(Up(21.7f), Up(24.3f), 1.45f, 1.45f, 8, lamp);
        for (var i = 0; i < 8; i++)
        {
            var away = new Vector3(MathF.Cos(i * MathF.PI / 4), 0, MathF.Sin(i * MathF.PI / 4));
            made.Bar(Up(21.7f) + away * 1.55f, Up(24.3f) + away * 1.55f, 0.1f, 0.1f, 4, iron, false);
            made.Bar(Up(21.7f) + away * 2.8f, Up(22.6f) + away * 2.8f, 0.06f, 0.06f, 4, iron, false);
        }
        made.Bar(Up(24.3f), Up(26.6f), 2.1f, 0.1f, 12, new Skin(style.Stripe, Gloss: 0.4f));
        Lamps.Add(Up(23));
        hull.Box(at with { Y = 0 }, new(8, 3, 8), default);
        House.Build(made, style, at + new Vector3(6, 1.2f, 4.2f), 0.5f, new(2.6f, 2.1f, 3.2f), 5);
    }
}
