/*
 * Draws an image from back to front: shadow, outline, body, border. Draw finds the edges, leaves
 * early when nothing can be seen, and picks one way for the body: a sector, a live picture, a
 * plain surface, nine slices or the whole sprite. Partial fills and covering pictures narrow the
 * painter's clip, which Draw puts back at the end. A whole sprite is made for a size in pixels,
 * and Print remembers that size between draws, so that a resizing element can stretch the picture
 * it has.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// How an image becomes quads.
public sealed partial class Image
{
    /// The size for which its sprite was last drawn, and the one it last had.
    (int Width, int Height) made,
        last;
    float lastUnit;
    int shownVersion;
    (int Width, int Height) shownSize;

    internal override void Draw(Painter painter)
    {
        if (texture != null)
            (shownVersion, shownSize) = (texture.Version, (texture.Width, texture.Height));
        var (x0, y0, x1, y1) = (painter.Left, painter.Top, painter.Right, painter.Bottom);
        if (keepsAspect)
            Fit(ref x0, ref y0, ref x1, ref y1);
        if (x1 <= x0 || y1 <= y0)
            return;
        // Outline and shadow reach past the edges, so they count before the image is skipped.
        var room = (Outline.Width + Shadow.Softness + MathF.Abs(Shadow.Offset.X) + MathF.Abs(Shadow.Offset.Y)) * painter.Unit + 1;
        if (!painter.Shows(x0 - room, y0 - room, x1 + room, y1 + room))
            return;
        var (above, below) = (painter.Ink(Colour * Tint), lower.A > 0 ? painter.Ink(lower * Tint) : painter.Ink(Colour * Tint));
        // At most half the shorter side, or the corners would overlap: 40 by 20 pixels allow a
        // radius of 10.
        var round = Math.Min((int)MathF.Round(radius * painter.Unit), (int)(MathF.Min(x1 - x0, y1 - y0) / 2));
        if (Shadow.Colour.A > 0)
            DrawShadow(painter, x0, y0, x1, y1, round);
        if (Outline.Width > 0)
            DrawOutline(painter, x0, y0, x1, y1, round);
        // Relies on the enum's order: Clockwise and what follows it go to DrawSector. This returns
        // before the clip is touched, so nothing has to be put back, and no border is drawn.
        if (amount < 1 && fill >= ImageFill.Clockwise)
        {
            DrawSector(painter, x0, y0, x1, y1, round, above);
            return;
        }
        var before = painter.Clip;
        if (amount < 1)
            Narrow(painter, x0, y0, x1, y1);
        if (covers)
        {
            // Has to come before Fit, which pushes the picture past the element's edges.
            painter.Narrow(x0, y0, x1, y1);
            Fit(ref x0, ref y0, ref x1, ref y1);
        }
        if (texture is RenderTarget { IsDestroyed: false } live)
            DrawLive(painter, live, x0, y0, x1, y1, round, above);
        else if (above.IsClear && below.IsClear) { }
        else if (!Source)
            DrawSurface(painter, x0, y0, x1, y1, round, above, below);
        else if (style == ImageStyle.Sliced && Source.Borders != Vector4.Zero)
            DrawSlices(painter, x0, y0, x1, y1, above, below);
        else
            DrawWhole(painter, x0, y0, x1, y1, round, above, below);
        // Still under the narrowed clip, so a partial fill cuts the border as well.
        if (border > 0)
            DrawBorder(painter, x0, y0, x1, y1, round);
        painter.Clip = before;
    }

    /// An ordinary texture is drawn like a sprite of all of it.
    Sprite? Source => texture is { IsDestroyed: false } ? Sprite.Of(texture) : sprite;

    void Fit(ref float x0, ref float y0, ref float x1, ref float y1)
    {
        var (width, height) =
            texture != null ? (texture.Width, texture.Height)
            : sprite ? (sprite.Width, sprite.Height)
            : (1, 1);
        var (across, down) = ((x1 - x0) / width, (y1 - y0) / height);
        // A picture of 200 by 100 in a square of 100 has the factors 0.5 and 1. The smaller shows
        // all of it at 100 by 50, the larger fills the square at 200 by 100, from x = -50.
        var scale = covers ? MathF.Max(across, down) : MathF.Min(across, down);
        // Size and start are both rounded, so the far edges fall on whole pixels too.
        var (w, h) = (MathF.Round(width * scale), MathF.Round(height * scale));
        x0 = MathF.Round((x0 + x1 - w) / 2);
        y0 = MathF.Round((y0 + y1 - h) / 2);
        (x1, y1) = (x0 + w, y0 + h);
    }

    void Narrow(Painter painter, float x0, float y0, float x1, float y1)
    {
        // An amount of 0.25 on 80 pixels keeps 20. The other axis gets limits far outside, which
        // leave an upright element's clip there as it was.
        var (w, h) = (MathF.Round((x1 - x0) * amount), MathF.Round((y1 - y0) * amount));
        switch (fill)
        {
            case ImageFill.FromLeft:
                painter.Narrow(x0, -1e6f, x0 + w, 1e6f);
                break;
            case ImageFill.FromRight:
                painter.Narrow(x1 - w, -1e6f, x1, 1e6f);
                break;
            case ImageFill.FromTop:
                painter.Narrow(-1e6f, y0, 1e6f, y0 + h);
                break;
            case ImageFill.FromBottom:
                painter.Narrow(-1e6f, y1 - h, 1e6f, y1);
                break;
        }
    }

    void DrawSurface(Painter painter, float x0, float y0, float x1, float y1, int round, Ink above, Ink below)
    {
        if (round > 0)
            painter.Box(x0, y0, x1, y1, Shapes.Disc(round), above, below);
        else
            painter.Box(x0, y0, x1, y1, above, below);
    }

    void DrawBorder(Painter painter, float x0, float y0, float x1, float y1, int round)
    {
        // A thin line at a small unit would round to 0 and vanish, so one pixel is the least.
        var line = Math.Max(1, (int)MathF.Round(border * painter.Unit));
        var ink = painter.Ink(borderColour * Tint);
        DrawFrame(painter, x0, y0, x1, y1, round, line, ink);
    }

    static void DrawFrame(Painter painter, float x0, float y0, float x1, float y1, int round, int line, Ink ink)
    {
        if (round > 0)
        {
            painter.Box(x0, y0, x1, y1, Shapes.Ring(round, line), ink, ink, line);
            return;
        }
        painter.Box(x0, y0, x1, y0 + line, ink);
        painter.Box(x0, y1 - line, x1, y1, ink);
        // The sides leave out the corners, which the strips above and below have covered;
        // see-through ink would show there twice.
        painter.Box(x0, y0 + line, x0 + line, y1 - line, ink);
        painter.Box(x1 - line, y0 + line, x1, y1 - line, ink);
    }

    void DrawOutline(Painter painter, float x0, float y0, float x1, float y1, int round)
    {
        var line = Math.Max(1, (int)MathF.Round(Outline.Width * painter.Unit));
        // Without Tint, unlike the border: a control's state changes neither outline nor shadow.
        var ink = painter.Ink(Outline.Colour);
        // The frame grows outwards, and its radius with it. A radius of 8 and a line of 2 give a
        // ring of 10 whose inner edge is again 8 and meets the shape; square corners stay square.
        DrawFrame(painter, x0 - line, y0 - line, x1 + line, y1 + line, round > 0 ? round + line : 0, line, ink);
    }

    void DrawShadow(Painter painter, float x0, float y0, float x1, float y1, int round)
    {
        // Offset.Y points up and flat y down: -3 at a unit of 2 moves the shadow 6 pixels down.
        var (x, y) = (MathF.Round(Shadow.Offset.X * painter.Unit), -MathF.Round(Shadow.Offset.Y * painter.Unit));
        var ink = painter.Ink(Shadow.Colour);
        if (Shadow.Softness > 0)
            painter.Shade(x0 + x, y0 + y, x1 + x, y1 + y, round, Shadow.Softness * painter.Unit, ink);
        else
            DrawSurface(painter, x0 + x, y0 + y, x1 + x, y1 + y, round, ink, ink);
    }

    void DrawWhole(Painter painter, float x0, float y0, float x1, float y1, int round, Ink above, Ink below)
    {
        var (patch, own) = Print(painter, (int)(x1 - x0), (int)(y1 - y0), round);
        if (patch.Width == 0)
            return;
        // The painter keeps its page from quad to quad, so it is chosen in both cases.
        if (own != null)
            painter.Use(own);
        else
            painter.UseAtlas();
        painter.Quad(x0, y0, x1, y1, patch.U, patch.V, patch.U + patch.Width, patch.V + patch.Height, above, below);
    }

    /// While the element changes its size, the picture made before is stretched.
    Sprite.Print Print(Painter painter, int width, int height, int round)
    {
        // Compared before last is overwritten. A first draw or a changed unit does not count as
        // resizing, so the picture is made afresh.
        var isResizing = last != default && last != (width, height) && lastUnit == painter.Unit;
        (last, lastUnit) = ((width, height), painter.Unit);
        // A picture made 100 wide serves from 50 to 140 pixels; beyond that, stretching gives way
        // to a new one.
        var isFar = width > made.Width * 1.4f || height > made.Height * 1.4f || width < made.Width * 0.5f || height < made.Height * 0.5f;
        if (!isResizing || isFar)
            made = (width, height);
        // The stretched picture is for the meantime: a later draw that finds the size unchanged
        // makes it exact.
        if (isResizing)
            Rect.TouchLater();
        return Source!.At(made.Width, made.Height, round);
    }

    void DrawSlices(Painter painter, float x0, float y0, float x1, float y1, Ink above, Ink below)
    {
        var source = Source!;
        var borders = source.Borders;
        // Pixels of the screen for one of the sprite.
        var scale = 100 / source.PixelsPerUnit / borderFactor * painter.Unit;
        // Where the borders have no room, they shrink together.
        var (across, down) = ((borders.X + borders.Z) * scale, (borders.Y + borders.W) * scale);
        // Left and right borders of 40 pixels together in a width of 20 halve the scale, for both
        // axes alike. Max keeps an axis without borders from dividing by 0.
        scale *= MathF.Min(1, MathF.Min((x1 - x0) / MathF.Max(1, across), (y1 - y0) / MathF.Max(1, down)));
        // The sprite is not asked for above its own size; the quads stretch it the rest of the
        // way.
        var drawn = MathF.Min(scale, 1);
        var (patch, own) = source.At((int)MathF.Ceiling(source.Width * drawn), (int)MathF.Ceiling(source.Height * drawn));
        if (patch.Width == 0)
            return;
        if (own != null)
            painter.Use(own);
        else
            painter.UseAtlas();
        var (du, dv) = (patch.Width / source.Width, patch.Height / source.Height);
        // Borders holds left, bottom, right and top as X, Y, Z and W. Rows run from the top, so W
        // comes first and Y last. The rounding puts the joints on whole pixels, and Quad drops
        // rows and columns without size.
        Span<float> xs = [x0, x0 + MathF.Round(borders.X * scale), x1 - MathF.Round(borders.Z * scale), x1];
        Span<float> ys = [y0, y0 + MathF.Round(borders.W * scale), y1 - MathF.Round(borders.Y * scale), y1];
        Span<float> us = [patch.U, patch.U + borders.X * du, patch.U + patch.Width - borders.Z * du, patch.U + patch.Width];
        Span<float> vs = [patch.V, patch.V + borders.W * dv, patch.V + patch.Height - borders.Y * dv, patch.V + patch.Height];
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
            painter.Quad(xs[column], ys[row], xs[column + 1], ys[row + 1], us[column], vs[row], us[column + 1], vs[row + 1], above, below);
    }

    static void DrawLive(Painter painter, Texture live, float x0, float y0, float x1, float y1, int round, Ink ink)
    {
        const int steps = 12;
        painter.Use(live);
        // A bottom-up picture has its top at V = Height, so V runs backwards down the screen.
        var (top, bottom) = live.IsBottomUp ? ((float)live.Height, 0f) : (0f, (float)live.Height);
        if (round == 0)
        {
            painter.Quad(x0, y0, x1, y1, 0, top, live.Width, bottom, ink, ink);
            return;
        }
        // Thirteen corners for each quarter circle, both ends included, make 52, which must stay
        // within the 88 that Shape takes.
        Span<Corner> shape = stackalloc Corner[4 * (steps + 1)];
        for (var i = 0; i < shape.Length; i++)
        {
            var (corner, step) = (i / (steps + 1), i % (steps + 1));
            // With y down, the quarters go from lower right over lower left and upper left to
            // upper right. Corner 13 is quarter 1, step 0, at 90 degrees: x0 + round, y1. The
            // straight sides arise between one quarter's end and the next one's start.
            var (sin, cos) = MathF.SinCos((corner + step / (float)steps) * MathF.PI / 2);
            var x = (corner is 0 or 3 ? x1 - round : x0 + round) + cos * round;
            var y = (corner < 2 ? y1 - round : y0 + round) + sin * round;
            // Texels follow from the place within the whole rectangle, so rounding cuts the
            // picture without bending it.
            shape[i] = new Corner(x, y, (x - x0) / (x1 - x0) * live.Width, top + (y - y0) / (y1 - y0) * (bottom - top), ink.Plain);
        }
        painter.Shape(shape, isSmooth: true);
    }
}
