namespace Harrowdeep.World;

/// A bolt from the clouds into the sea: a crooked stem with branches that end in the air, each time another one.
sealed class LightningBolt : Component
{
    const float Unseen = 0.12f,
        Crooked = 0.1f;
    const int Bends = 128,
        Branches = 9;

    static readonly Property tint = "_BaseColor";

    /// Far brighter than white, so that the lens blooms round it.
    static readonly Colour blinding = new(3.4f, 3.8f, 4.6f);

    /// From its blue rim to the white core: width as a share of the whole, and colour.
    static readonly (float Width, Colour Colour)[] layers =
    [
        (0.26f, new(0.5f, 0.62f, 1, 0.06f)),
        (0.15f, new(0.7f, 0.8f, 1, 0.3f)),
        (0.08f, Colour.White),
    ];

    readonly List<Lines> strokes = [];

    public static LightningBolt Make(SceneObject parent, Vector3 foot, float height)
    {
        var bolt = new SceneObject("LightningBolt", parent).Add<LightningBolt>();
        var stem = Path(foot with { Y = -3 }, foot + new Vector3(0, height - 3, 0), Bends);
        bolt.Draw(stem, height * 0.020f, 0.6f);
        for (var i = 0; i < Branches; i++)
        {
            var from = stem[Random.Shared.Next(Bends / 4, Bends - 3)];
            var aside = new Vector3(Signed(), 0, Signed()) * height * 0.3f;
            bolt.Draw(Path(from, from + aside - new Vector3(0, from.Y * 0.55f, 0), Bends / 4), height * 0.008f, 0.1f);
        }
        return bolt;
    }

    public void Shine(float light)
    {
        foreach (var stroke in strokes)
        {
            stroke.IsForcedOff = light <= Unseen;
            stroke.OwnBlock.Set(tint, blinding.Faded(Math.Clamp(1.6f * light, 0, 1)));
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
        for (var step = bends / 2; step > 0; step /= 2, stray *= 0.6f)
        for (var i = step; i < bends; i += step * 2)
            path[i] = (path[i - step] + path[i + step]) / 2 + new Vector3(Signed(), 0.3f * Signed(), Signed()) * stray;
        return path;
    }

    static float Signed() => Random.Shared.NextSingle() * 2 - 1;
}
