namespace Harrowdeep.World;

/// A bolt from the clouds into the sea: a crooked stem with branches that end in the air, each time another one.
sealed class LightningBolt : Component
{
    const float Unseen = 0.12f, Crooked = 0.13f;
    const int Bends = 64, Branches = 6;

    static readonly Property tint = "_BaseColor";

    /// From the glow round it to the white core: width as a share of the whole, and colour.
    static readonly (float Width, Colour Colour)[] layers =
        [(1, new(0.5f, 0.62f, 1, 0.05f)), (0.62f, new(0.55f, 0.68f, 1, 0.08f)), (0.36f, new(0.65f, 0.76f, 1, 0.14f)), (0.18f, new(0.8f, 0.88f, 1, 0.4f)), (0.08f, Colour.White)];

    readonly List<Lines> strokes = [];

    public static LightningBolt Make(SceneObject parent, Vector3 foot, float height)
    {
        var bolt = new SceneObject("LightningBolt", parent).Add<LightningBolt>();
        var stem = Path(foot with { Y = -3 }, foot + new Vector3(0, height - 3, 0), Bends);
        bolt.Draw(stem, height * 0.028f, 0.5f);
        for (var i = 0; i < Branches; i++)
        {
            var from = stem[Random.Shared.Next(Bends / 4, Bends - 3)];
            var aside = new Vector3(Signed(), 0, Signed()) * height * 0.3f;
            bolt.Draw(Path(from, from + aside - new Vector3(0, from.Y * 0.55f, 0), Bends / 4), height * 0.014f, 0.05f);
        }
        return bolt;
    }

    public void Shine(float light)
    {
        foreach (var stroke in strokes)
        {
            stroke.IsForcedOff = light <= Unseen;
            stroke.OwnBlock.Set(tint, Colour.White.Faded(Math.Clamp(1.6f * light, 0, 1)));
        }
    }

    void Draw(Vector3[] path, float width, float end)
    {
        foreach (var (share, colour) in layers)
        {
            var stroke = new SceneObject("Stroke", Object).Add<Lines>();
            (stroke.Width, stroke.Colours) = (new Curve((0, width * share), (1, width * share * end)), colour);
            stroke.Set(path);
            strokes.Add(stroke);
        }
    }

    /// Halves the way again and again, and each time the middle strays half as far.
    static Vector3[] Path(Vector3 from, Vector3 to, int bends)
    {
        var path = new Vector3[bends + 1];
        (path[0], path[bends]) = (from, to);
        var stray = Vector3.Distance(from, to) * Crooked;
        for (var step = bends / 2; step > 0; step /= 2, stray *= 0.52f)
            for (var i = step; i < bends; i += step * 2)
                path[i] = (path[i - step] + path[i + step]) / 2 + new Vector3(Signed(), 0.3f * Signed(), Signed()) * stray;
        return path;
    }

    static float Signed() => Random.Shared.NextSingle() * 2 - 1;
}
