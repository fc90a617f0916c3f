namespace Harrowdeep.Engine;

/// Pieces of round shapes in the atlas: the upper left corner serves all four.
static class Shapes
{
    static readonly Dictionary<(int Radius, int Line, int Softness), Patch> corners = [];
    static int generation;

    /// A quarter of a disc.
    public static Patch Disc(int radius) => Find(radius, 0, 0);

    /// A quarter of a ring, the line inside the radius.
    public static Patch Ring(int radius, int line) => Find(radius, line, 0);

    /// The corner of a shape with blurred edges. It reaches as far out as it is soft.
    public static Patch Shade(int radius, int softness) => Find(Math.Max(radius, softness), 0, softness);

    static readonly Dictionary<(int Width, int Height, int Radius), Patch> boxes = [];

    /// A whole box with round corners, for what shows only a part of it.
    public static Patch Box(int width, int height, int radius)
    {
        Renew();
        if (boxes.TryGetValue((width, height, radius), out var known))
            return known;
        var patch = Atlas.Reserve(width, height);
        for (var y = 0; y < patch.Height; y++)
        for (var x = 0; x < patch.Width; x++)
        {
            // How far into a corner's square the texel lies; nowhere else is anything cut off.
            var dx = MathF.Max(0, radius - MathF.Min(x, width - 1 - x) - 0.5f);
            var dy = MathF.Max(0, radius - MathF.Min(y, height - 1 - y) - 0.5f);
            Atlas.Row(patch, y)[x] = Grey(Edge(radius - MathF.Sqrt(dx * dx + dy * dy)));
        }
        Atlas.Done(patch);
        return boxes[(width, height, radius)] = patch;
    }

    static Patch Find(int radius, int line, int softness)
    {
        Renew();
        if (corners.TryGetValue((radius, line, softness), out var known))
            return known;
        var side = radius + softness;
        var patch = Atlas.Reserve(side, side);
        for (var y = 0; y < patch.Height; y++)
        for (var x = 0; x < patch.Width; x++)
        {
            var (dx, dy) = (side - x - 0.5f, side - y - 0.5f);
            var away = MathF.Sqrt(dx * dx + dy * dy);
            var cover = softness > 0 ? Blurred(away - radius, softness) : Edge(radius - away);
            if (line > 0)
                cover -= Edge(radius - line - away);
            Atlas.Row(patch, y)[x] = Grey(cover);
        }
        Atlas.Done(patch);
        return corners[(radius, line, softness)] = patch;
    }

    static void Renew()
    {
        if (generation == Atlas.Generation)
            return;
        generation = Atlas.Generation;
        corners.Clear();
        boxes.Clear();
    }

    static uint Grey(float cover) => (uint)(Math.Clamp(cover, 0, 1) * 255 + 0.5f) * 0x01010101u;

    static float Edge(float inside) => Math.Clamp(inside + 0.5f, 0, 1);

    static float Blurred(float outside, float softness)
    {
        var share = Math.Clamp(0.5f - outside / (2 * softness), 0, 1);
        return share * share * (3 - 2 * share);
    }
}
