namespace Harrowdeep.Content;

/// A tower that guards a guild's island: on a rock of its own, with guns all round.
static class GuildTower
{
    /// Wide ones stand longer, those with many guns hit harder.
    public static Model Pack(float width, float height, int guns, uint cloth)
    {
        var near = Build(1, width, height, guns, cloth);
        var tower = new Model.Node("Tower_Hull")
        {
            Materials = ["Harrowdeep/Ship"], ShadowFall = 2,
            Levels = [(0, near), (75, Build(0.65f, width, height, guns, cloth)), (185, Build(0.4f, width, height, guns, cloth))],
        };
        return new Model(tower, Waterline.Round("Tower", [(near, Matrix4x4.Identity)])!);
    }

    static Mesh Build(float fineness, float width, float height, int guns, uint cloth)
    {
        var made = new MeshMaker("Tower") { Fineness = fineness };
        var (wall, edge, roof) = (new Skin(0xb8ab94, Surface.Stone), new Skin(0x8f8371, Surface.Stone), new Skin(cloth, Surface.Tiles));
        Vector3 Round(float turn, float radius, float y) => new(MathF.Sin(turn) * radius, y, MathF.Cos(turn) * radius);
        float Wall(float y) => width * Noise.Lerp(1, 0.82f, y / height);

        Rock(made, width, fineness);
        made.Bar(new(0, 1.2f, 0), new(0, 2.9f, 0), width * 1.1f, width * 1.01f, 18, edge, hasEnds: false);
        made.Bar(new(0, 0.5f, 0), new(0, height, 0), width, Wall(height), 18, wall, hasEnds: false);
        made.Bar(new(0, height - 0.9f, 0), new(0, height, 0), Wall(height), width * 1.05f, 18, edge.Tinted(0.8f), hasEnds: false);
        made.Bar(new(0, height, 0), new(0, height + 0.9f, 0), width * 1.05f, width * 1.08f, 18, edge);
        for (var turn = 0f; turn < 6.2f; turn += MathF.Tau / 12)
            made.Box(Round(turn, width, height + 1.5f), new(width * 0.13f, 0.65f, 0.42f), edge.Tinted(1.1f), turn);

        // The guns stand one over the other, so that there is a bare wall between them for the banners.
        var columns = guns / 2;
        for (var i = 0; i < columns; i++)
        {
            foreach (var share in new[] { 0.74f, 0.46f }) Gun((i + 0.5f) * MathF.Tau / columns, height * share);
            Banner(i * MathF.Tau / columns, MathF.Min(0.36f, 1.05f / columns));
        }

        var keep = height + 0.9f;
        made.Bar(new(0, keep, 0), new(0, keep + 2.2f, 0), width * 0.52f, width * 0.48f, 10, wall, hasEnds: false);
        made.Bar(new(0, keep + 1.1f, 0), new(0, keep + 1.7f, 0), width * 0.51f, width * 0.5f, 10, new Skin(0xffb04a, Surface.Glass, 0.6f, 1), hasEnds: false);
        made.Sheet(fineness > 0.5f ? 16 : 8, 3, (u, v) => Round(u * MathF.Tau, width * 0.8f * v * (0.55f + 0.45f * v), keep + 5.6f - 3.6f * v), roof);
        made.Bar(new(0, keep + 5.3f, 0), new(0, keep + 8.6f, 0), 0.12f, 0.08f, 5, new Skin(0xe0aa3c, Gloss: 0.75f));
        made.Sheet(4, 1, Flag, new Skin(cloth, Gloss: 0.05f));
        return made.Finish("Tower");

        Vector3 Flag(float u, float v) => new(MathF.Sin(u * 5) * 0.25f * u, keep + 8.5f - v * 1.7f * (1 - 0.6f * u) - 0.4f * u, -u * 3.2f);

        void Gun(float turn, float y)
        {
            var (iron, radius) = (new Skin(0x2c2c30, Gloss: 0.6f), Wall(y));
            made.Box(Round(turn, radius - 0.1f, y), new(0.95f, 0.85f, 0.3f), edge.Tinted(1.15f), turn);
            made.Box(Round(turn, radius, y), new(0.62f, 0.56f, 0.24f), new Skin(0x1a1512), turn);
            made.Bar(Round(turn, radius, y), Round(turn, radius + 1.8f, y + 0.1f), 0.46f, 0.34f, 8, iron, hasEnds: false);
            made.Bar(Round(turn, radius + 1.55f, y + 0.1f), Round(turn, radius + 1.85f, y + 0.1f), 0.44f, 0.44f, 8, iron);
        }

        // Gold round the tower's colour, with a pale field in it: from afar they tell which tower it is.
        void Banner(float turn, float half)
        {
            void Cloth(float share, float top, float foot, float away, uint rgb) =>
                made.Sheet(3, 4, (u, v) =>
                {
                    var y = height * Noise.Lerp(top, foot + 0.07f * MathF.Abs(2 * u - 1), v);
                    return Round(turn + (2 * u - 1) * half * share, Wall(y) + away, y);
                }, new Skin(rgb, Gloss: 0.05f));
            Cloth(1, 0.92f, 0.34f, 0.18f, 0xe0aa3c);
            Cloth(0.78f, 0.90f, 0.37f, 0.30f, cloth);
            if (fineness > 0.5f) Cloth(0.36f, 0.76f, 0.56f, 0.42f, 0xf4ead0);
        }
    }

    /// A closed crag in mossy ledges, wide and dark where the sea wets it, with boulders round its foot.
    static void Rock(MeshMaker made, float width, float fineness)
    {
        // Walls and ledges from the sea bed up: the height and the reach of their upper edge, and their colour.
        (float Y, float Out, uint Rgb)[] steps =
        [
            (-3.5f, 1.74f, 0), (0.7f, 1.62f, 0x4c463e), (0.9f, 1.46f, 0x8f8474),
            (1.8f, 1.38f, 0x665d50), (2, 1.22f, 0xa3977f), (2.8f, 1.16f, 0x73695a), (3, 0.80f, 0xaa9e86),
        ];
        var sides = fineness > 0.8f ? 20 : fineness > 0.5f ? 16 : 10;
        Vector3 Place(int i, int step)
        {
            var (sin, cos) = MathF.SinCos(i % sides * MathF.Tau / sides);
            // The edge of a ledge and the wall below it stand out alike.
            var rough = step == steps.Length - 1 ? 1 : 0.84f + 0.3f * Noise.Chance(i % sides, step / 2, 61);
            var (reach, y) = (width * steps[step].Out * rough, steps[step].Y * (0.85f + 0.3f * Noise.Chance(i % sides, step, 62)));
            return new(sin * reach, y, cos * reach);
        }
        for (var step = 0; step + 1 < steps.Length; step++)
            for (var i = 0; i < sides; i++)
            {
                var rgb = step is 3 or 5 && Noise.Chance(i, 67) > 0.55f ? 0x7c8a4a : steps[step + 1].Rgb;
                made.Quad(Place(i, step), Place(i + 1, step), Place(i + 1, step + 1), Place(i, step + 1),
                    new Skin(rgb).Tinted(0.88f + 0.24f * Noise.Chance(i, step, 63)));
            }
        for (var i = 0; i < 7; i++)
        {
            var (turn, size) = (i * 0.9f + Noise.Chance(i, 64), 0.5f + 0.8f * Noise.Chance(i, 65));
            var away = width * (1.5f + 0.2f * Noise.Chance(i, 66));
            made.Blob(new(MathF.Sin(turn) * away, 0.1f, MathF.Cos(turn) * away), new Vector3(1.3f, 0.9f, 1.1f) * size, 8, 5,
                v => new Skin(v < 0.55f ? 0x4c463eu : 0x857a6au), 0.12f, i);
        }
    }
}
