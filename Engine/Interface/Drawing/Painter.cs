/*
 * Collects a canvas's quads, each as four vertices and one page number. Start picks the canvas;
 * Begin then sets the edges, clip and way of one element, whose drawing calls turn flat pixels
 * into screen quads, while Repeat takes over quads from the last drawing. Quad sends turned
 * elements to Shape and writes the others whole, or through Cut where the clip does not hold them.
 * Writers call Reserve first, which also copies waiting repeats and so keeps the quads in drawing
 * order. Finish swaps the arrays with the batch's.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Harrowdeep.Engine;

/// Turns elements into quads. An element draws in flat pixels, as if it stood upright at its resting size;
/// the painter moves, stretches, turns and clips the result.
sealed partial class Painter
{
    enum Way : byte
    {
        Direct,
        Stretched,
        Turned,
    }

    /// The quads being made; the canvas's last ones stay readable until Finish.
    InkVertex[] vertices = new InkVertex[4096];
    /// <summary>
    /// One entry a quad, so its length is the capacity; vertices must hold four times as many.
    /// </summary>
    byte[] pages = new byte[1024];
    Batch batch = null!;
    /// <summary>
    /// 0 is the atlas, n the batch's texture at n - 1.
    /// </summary>
    byte page;
    Way way;
    Clip clip;
    float alpha;
    Matrix3x2 toScreen;
    /// <summary>
    /// A run of quads announced by Repeat: already part of Count, but not yet copied.
    /// </summary>
    int repeatFrom,
        repeated;

    public Canvas Canvas { get; private set; } = null!;
    public int Count { get; private set; }

    /// Pixels a unit of the canvas.
    public float Scale { get; private set; }

    /// Pixels a unit of the current element, at rest.
    public float Unit { get; private set; }

    /// The edges of the current element in flat pixels, y down.
    public float Left,
        Top,
        Right,
        Bottom;

    public void Start(Canvas canvas, float scale)
    {
        Canvas = canvas;
        Scale = scale;
        Count = 0;
        batch = canvas.Batch;
        // Finish leaves the painter with the batch's former arrays, which may be empty.
        if (pages.Length == 0)
            Batch.TakeSpare(ref vertices, ref pages);
    }

    public void Finish()
    {
        // A waiting run is read from the batch's old arrays, so it has to be copied before the
        // swap takes them away.
        if (repeated > 0)
            Copy();
        (batch.Vertices, vertices) = (vertices, batch.Vertices);
        (batch.Pages, pages) = (pages, batch.Pages);
        batch.Count = Count;
        batch.Version++;
    }

    /// Forgets what was drawn since then.
    public void GoBack(int to) => Count = to;

    /// Takes quads over from the canvas's last drawing. Neighbours are copied together.
    public void Repeat(int from, int count)
    {
        if (count == 0)
            return;
        // Repeat(10, 3) and Repeat(13, 2) wait as one run of five from 10; a Repeat(20, 1) after
        // them does not join on, so the run is copied first.
        if (repeated > 0 && from != repeatFrom + repeated)
            Copy();
        if (repeated == 0)
            repeatFrom = from;
        repeated += count;
        Count += count;
    }

    /// The same, moved by whole pixels.
    public void Repeat(int from, int count, Vector2 shift)
    {
        if (count == 0)
            return;
        // Must come before the spans are taken: it may replace the arrays they point into.
        Reserve(count);
        Array.Copy(batch.Pages, from, pages, Count, count);
        var source = batch.Vertices.AsSpan(from * 4, count * 4);
        var to = vertices.AsSpan(Count * 4, count * 4);
        for (var i = 0; i < source.Length; i++)
        {
            to[i] = source[i];
            to[i].X += shift.X;
            to[i].Y += shift.Y;
        }
        Count += count;
    }

    void Copy()
    {
        var to = Count - repeated;
        var length = repeated;
        // Back to the run's start, so that Reserve does not count the run twice. Clearing repeated
        // has to come before Reserve too, which would otherwise call Copy again without end.
        Count = to;
        repeated = 0;
        Reserve(length);
        Array.Copy(batch.Vertices, repeatFrom * 4, vertices, to * 4, length * 4);
        Array.Copy(batch.Pages, repeatFrom, pages, to, length);
        Count = to + length;
    }

    public void Begin(in Place place, float unit)
    {
        clip = place.Clip;
        alpha = place.Alpha;
        Unit = unit;
        page = 0;
        var world = place.World;
        var isUpright = world.M12 == 0 && world.M21 == 0;
        // World's y points up and flat y down, so an upright element at rest has M22 = -unit. With
        // a unit of 2, M11 = 2 and M22 = -2 is Direct, 1 and -1 is Stretched.
        var isDirect = isUpright && MathF.Abs(world.M11 - unit) < unit * 0.001f && MathF.Abs(world.M22 + unit) < unit * 0.001f;
        way =
            isDirect ? Way.Direct
            : isUpright ? Way.Stretched
            : Way.Turned;
        // Direct elements are laid out on the screen itself, others round a pivot at 0, which
        // toScreen moves later. A width of 100, a pivot of 0.5, a unit of 2 and M31 = 300 give
        // edges at 200 and 400, or else at -100 and 100.
        var (x, y) = isDirect ? (world.M31, world.M32) : (0, 0);
        // Edges are rounded, not sizes: neighbours then meet without a gap.
        Left = MathF.Round(x - place.Pivot.X * place.Width * unit);
        Right = MathF.Round(x + (1 - place.Pivot.X) * place.Width * unit);
        Top = MathF.Round(y - (1 - place.Pivot.Y) * place.Height * unit);
        Bottom = MathF.Round(y + place.Pivot.Y * place.Height * unit);
        // Dividing by unit leads from flat pixels back to the element's units, and the minus signs
        // turn y up again. A Direct element leaves the previous matrix standing, so way must be
        // checked before toScreen is read.
        if (!isDirect)
            toScreen = new Matrix3x2(world.M11 / unit, world.M12 / unit, -world.M21 / unit, -world.M22 / unit, world.M31, world.M32);
    }

    /// As if the element were drawn upright, a pixel a unit, from the upper left corner.
    public void Measure(Rect rect)
    {
        // Clip, way and alpha stay as they were before.
        Left = 0;
        Top = 0;
        Right = rect.Width;
        Bottom = rect.Height;
        Unit = 1;
    }

    /// <summary>
    /// Takes the alpha from the last Begin, so an ink belongs to the element it was made for.
    /// </summary>
    public Ink Ink(Colour colour) => Engine.Ink.Of(colour, alpha);

    /// What cuts the current element off: keep it, narrow it, put it back.
    public ref Clip Clip => ref clip;

    /// Cuts off everything outside these flat pixels as well.
    public void Narrow(float left, float top, float right, float bottom)
    {
        // The clip lies in screen pixels, so flat edges are mapped first; min and max put them in
        // order again where the element is mirrored.
        if (way != Way.Direct)
        {
            var (a, b) = (Vector2.Transform(new Vector2(left, top), toScreen), Vector2.Transform(new Vector2(right, bottom), toScreen));
            left = MathF.Min(a.X, b.X);
            top = MathF.Min(a.Y, b.Y);
            right = MathF.Max(a.X, b.X);
            bottom = MathF.Max(a.Y, b.Y);
        }
        // The limits only move inwards. Left may pass Right, which Cut takes as nothing to draw.
        clip.Left = MathF.Max(clip.Left, left);
        clip.Top = MathF.Max(clip.Top, top);
        clip.Right = MathF.Min(clip.Right, right);
        clip.Bottom = MathF.Min(clip.Bottom, bottom);
    }

    /// Whether anything between these flat pixels can be seen.
    public bool Shows(float left, float top, float right, float bottom) =>
        way != Way.Direct || left < clip.Right && right > clip.Left && top < clip.Bottom && bottom > clip.Top;

    public void UseAtlas() => page = 0;

    /// The following quads take their texels from this picture.
    public void Use(Texture texture)
    {
        // Repeated quads keep their page numbers, so a living texture must keep its place: only a
        // destroyed one's place is given away, otherwise the list grows. With at most 255 entries
        // the highest page is 255, which still fits a byte.
        var at = batch.Textures.IndexOf(texture);
        if (at < 0)
            at = batch.Textures.FindIndex(static t => t.IsDestroyed);
        if (at < 0 && batch.Textures.Count < byte.MaxValue)
        {
            at = batch.Textures.Count;
            batch.Textures.Add(texture);
        }
        if (at < 0)
            return;
        batch.Textures[at] = texture;
        page = (byte)(at + 1);
    }

    public void Quad(float x0, float y0, float x1, float y1, in Patch patch, Ink ink) =>
        Quad(x0, y0, x1, y1, patch.U, patch.V, patch.U + patch.Width, patch.V + patch.Height, ink, ink);

    public void Quad(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, Ink top, Ink bottom)
    {
        // Also keeps Cut from dividing by a size of 0 here.
        if (x1 <= x0 || y1 <= y0)
            return;
        // Each of the ink's two parts costs its own quad if either end has it, Extra on top of
        // Plain.
        if (top.Plain != 0 || bottom.Plain != 0)
            Quad(x0, y0, x1, y1, u0, v0, u1, v1, top.Plain, bottom.Plain);
        if (top.Extra != 0 || bottom.Extra != 0)
            Quad(x0, y0, x1, y1, u0, v0, u1, v1, top.Extra, bottom.Extra);
    }

    void Quad(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, uint top, uint bottom)
    {
        if (way == Way.Turned)
        {
            Span<Corner> corners =
            [
                new(x0, y0, u0, v0, top),
                new(x1, y0, u1, v0, top),
                new(x1, y1, u1, v1, bottom),
                new(x0, y1, u0, v1, bottom),
            ];
            // A quad that spans texels across gets no faded rim, as it may be one piece of a
            // picture and would fade along the joints too.
            Shape(corners, u0 == u1);
            return;
        }
        if (way == Way.Stretched)
        {
            (x0, x1) = (x0 * toScreen.M11 + toScreen.M31, x1 * toScreen.M11 + toScreen.M31);
            (y0, y1) = (y0 * toScreen.M22 + toScreen.M32, y1 * toScreen.M22 + toScreen.M32);
            // Mirroring reverses the edges. Texels, and for y the colours, change places with
            // them, so the picture stays mirrored while x0 lies left of x1, as the clipping needs.
            if (x0 > x1)
                (x0, x1, u0, u1) = (x1, x0, u1, u0);
            if (y0 > y1)
                (y0, y1, v0, v1, top, bottom) = (y1, y0, v1, v0, bottom, top);
        }
        if (clip.Holds(x0, y0, x1, y1))
            Write(x0, y0, x1, y1, u0, v0, u1, v1, top, top, bottom, bottom);
        else
            Cut(x0, y0, x1, y1, u0, v0, u1, v1, top, bottom);
    }

    /// Crops the quad to the clip; where the clip's edge is soft, the quad is split at the fade's end.
    void Cut(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, uint top, uint bottom)
    {
        var (left, right) = (MathF.Max(x0, clip.Left), MathF.Min(x1, clip.Right));
        var (high, low) = (MathF.Max(y0, clip.Top), MathF.Min(y1, clip.Bottom));
        if (left >= right || high >= low)
            return;
        // Texels a screen pixel: a cropped piece goes on showing its own part of the picture.
        var (du, dv) = ((u1 - u0) / (x1 - x0), (v1 - v0) / (y1 - y0));
        var y = high;
        while (y < low)
        {
            // Colours blend evenly between a piece's corners, so a piece must end where the fade
            // does. A clip from 0 to 100 with a softness of 10 splits a quad from 5 to 95 at 10
            // and 90. Next returns more than it was given, so the loops end.
            var nextY = clip.SoftY <= 0 ? low : Next(y, low, clip.Top + clip.SoftY, clip.Bottom - clip.SoftY);
            var x = left;
            while (x < right)
            {
                var nextX = clip.SoftX <= 0 ? right : Next(x, right, clip.Left + clip.SoftX, clip.Right - clip.SoftX);
                var (a, b) = (Engine.Ink.Mix(top, bottom, (y - y0) / (y1 - y0)), Engine.Ink.Mix(top, bottom, (nextY - y0) / (y1 - y0)));
                Write(
                    x,
                    y,
                    nextX,
                    nextY,
                    u0 + (x - x0) * du,
                    v0 + (y - y0) * dv,
                    u0 + (nextX - x0) * du,
                    v0 + (nextY - y0) * dv,
                    Engine.Ink.Fade(a, clip.At(x, y)),
                    Engine.Ink.Fade(a, clip.At(nextX, y)),
                    Engine.Ink.Fade(b, clip.At(x, nextY)),
                    Engine.Ink.Fade(b, clip.At(nextX, nextY))
                );
                x = nextX;
            }
            y = nextY;
        }
    }

    static float Next(float from, float end, float first, float second) =>
        from < first && first < end ? first
        : from < second && second < end ? second
        : end;

    void Write(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, uint c0, uint c1, uint c2, uint c3)
    {
        Reserve(1);
        var (left, high, right, low) = (InkVertex.Texel(u0), InkVertex.Texel(v0), InkVertex.Texel(u1), InkVertex.Texel(v1));
        // Taken after Reserve, which may replace the array. Unsafe.Add checks no bounds and relies
        // on the room made there.
        ref var to = ref vertices[Count * 4];
        to = new InkVertex
        {
            X = x0,
            Y = y0,
            U = left,
            V = high,
            Colour = c0,
        };
        Unsafe.Add(ref to, 1) = new InkVertex
        {
            X = x1,
            Y = y0,
            U = right,
            V = high,
            Colour = c1,
        };
        Unsafe.Add(ref to, 2) = new InkVertex
        {
            X = x0,
            Y = y1,
            U = left,
            V = low,
            Colour = c2,
        };
        Unsafe.Add(ref to, 3) = new InkVertex
        {
            X = x1,
            Y = y1,
            U = right,
            V = low,
            Colour = c3,
        };
        pages[Count++] = page;
    }

    void Reserve(int more)
    {
        if (repeated > 0)
            Copy();
        if (Count + more <= pages.Length)
            return;
        // 1024 pages become 2048, with 8192 vertices. The 64 matter for small or empty arrays: 0 +
        // 1 + 64 gives 65.
        var size = Math.Max(pages.Length * 2, Count + more + 64);
        Array.Resize(ref pages, size);
        Array.Resize(ref vertices, size * 4);
    }
}
