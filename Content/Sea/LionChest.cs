namespace Harrowdeep.Content;

/// A Lion Chest afloat. The game's camera looks down from far away: so it is as long as a boat, and the lion lies on its lid.
static class LionChest
{
    const float Long = 2,
        Wide = 1.3f,
        Rim = 0.95f,
        Dome = 0.85f;

    static readonly Skin wood = new(0x943322, Surface.Planks, 0.3f),
        gold = new(0xf6bf40, Gloss: 0.85f),
        mane = new(0xa8541a, Gloss: 0.4f);
    static readonly Skin dark = new(0x2a1410),
        ember = new(0xffb43a, Surface.Glass, 0.4f, 1);

    [Step("lion chest")]
    static void Make(Output output) => output.Add("Fx/LionChest", "model", Build().Write());

    static Model Build()
    {
        var made = new MeshMaker();
        made.Box(new(0, (Rim - 0.7f) / 2, 0), new(Long, (Rim + 0.7f) / 2, Wide), wood);
        Lid(made, -Long, Long, 0, wood);
        foreach (var end in new[] { -1, 1 })
        {
            Band(made, end * 1.74f, 0.27f);
            made.Sheet(8, 1, (u, v) => new Vector3(end * Long, Rim, 0) + Across(end > 0 ? 1 - u : u) * v, wood);
        }
        // The rim round box and lid, and a lock on each long side: it turns as it floats.
        made.Box(new(0, Rim, 0), new(Long + 0.08f, 0.13f, Wide + 0.08f), gold);
        foreach (var side in new[] { -1, 1 })
        {
            made.Box(new(0, Rim - 0.1f, side * (Wide + 0.1f)), new(0.42f, 0.45f, 0.08f), gold.Tinted(1.1f));
            made.Box(new(0, Rim - 0.15f, side * (Wide + 0.2f)), new(0.14f, 0.22f, 0.02f), ember);
        }
        made.In(Matrix4x4.CreateTranslation(0, Rim + Dome - 0.06f, 0), () => Lion(made));
        // Foam round the box itself would have its corners.
        var round = new MeshMaker { Frame = Matrix4x4.CreateScale(1.35f, 1, 1) };
        round.Bar(new(0, -1, 0), new(0, 1, 0), 1.6f, 1.6f, 24, default);
        return new Model(
            new("Lion chest") { Levels = [(0, made.Finish("Lion chest"))], Materials = ["Harrowdeep/Building"] },
            Waterline.Round("Lion chest", [(round.Finish("Foam"), Matrix4x4.Identity)])!
        );
    }

    /// From the front rim over the lid to the back rim.
    static Vector3 Across(float u) => new(0, MathF.Sin(u * MathF.PI) * Dome, -MathF.Cos(u * MathF.PI) * Wide);

    static void Lid(MeshMaker made, float from, float to, float above, Skin skin) =>
        made.Sheet(1, 10, (u, v) => new Vector3(Noise.Lerp(from, to, u), Rim, 0) + Across(v) * (1 + above), skin);

    static void Band(MeshMaker made, float x, float half)
    {
        Lid(made, x - half, x + half, 0.07f, gold);
        made.Box(new(x, 0.1f, 0), new(half, Rim - 0.1f, Wide + 0.07f), gold);
        foreach (var side in new[] { -1, 1 })
            made.Sheet(
                10,
                1,
                (u, v) => new Vector3(x + side * half, Rim, 0) + Across(side > 0 ? 1 - u : u) * (1 + 0.07f * v),
                gold.Tinted(0.8f)
            );
    }

    /// It looks up. A full dark mane tells it from a sun, eyes and nose from a coin.
    static void Lion(MeshMaker made)
    {
        const int tufts = 11;
        for (var row = 0; row < 2; row++)
        for (var i = 0; i < tufts; i++)
        {
            var (sin, cos) = MathF.SinCos((i + row * 0.5f) * MathF.Tau / tufts);
            var reach = 1.18f - 0.2f * row;
            made.Bar(
                new(sin * 0.4f, 0.06f + 0.1f * row, cos * 0.4f),
                new(sin * reach, 0.02f + 0.1f * row, cos * reach),
                0.34f,
                0.1f,
                5,
                mane.Tinted(row == 0 ? 0.8f : 1.1f),
                hasEnds: false
            );
        }
        made.Blob(new(0, 0.24f, 0), new(0.68f, 0.34f, 0.72f), 14, 8, _ => gold.Tinted(1.12f));
        made.Blob(new(0, 0.5f, -0.26f), new(0.34f, 0.2f, 0.3f), 10, 6, _ => gold.Tinted(1.25f));
        made.Blob(new(0, 0.66f, -0.2f), new(0.17f, 0.08f, 0.12f), 8, 5, _ => dark);
        foreach (var side in new[] { -1, 1 })
        {
            made.Blob(new(side * 0.3f, 0.54f, 0.14f), new(0.17f, 0.12f, 0.13f), 8, 5, _ => dark);
            made.Blob(new(side * 0.56f, 0.34f, 0.56f), new(0.24f, 0.16f, 0.24f), 8, 5, _ => gold);
        }
    }
}
