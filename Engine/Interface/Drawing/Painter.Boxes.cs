/*
 * Builds every box from quads that take their texels from the atlas, which is why page is set to 0
 * before Quad is called. Plain boxes stretch one white texel; round and blurred ones use a single
 * corner picture four times, mirrored, and fill the space between. Shade sizes its own corner,
 * while the round Box gets one from its caller.
 */
namespace Harrowdeep.Engine;

/// Boxes: plain, round, hollow, blurred.
sealed partial class Painter
{
    public void Box(float x0, float y0, float x1, float y1, Ink top, Ink bottom)
    {
        page = 0;
        var white = Atlas.White;
        // All four corners name the same texel centre, so nothing but the ink varies across the
        // quad.
        Quad(x0, y0, x1, y1, white.U + 0.5f, white.V + 0.5f, white.U + 0.5f, white.V + 0.5f, top, bottom);
    }

    public void Box(float x0, float y0, float x1, float y1, Ink ink) => Box(x0, y0, x1, y1, ink, ink);

    /// A box whose corners come from the atlas. Hollow ones have sides as wide as their line.
    public void Box(float x0, float y0, float x1, float y1, in Patch corner, Ink top, Ink bottom, float line = 0)
    {
        var side = (float)corner.Width;
        var (y2, y3) = (y0 + side, y1 - side);
        // The colours at the two cuts, so that the gradient runs on through the three bands: with
        // a side of 10 in a height of 100 they lie at 0.1 and 0.9.
        var (upper, lower) = (Between(top, bottom, side / (y1 - y0)), Between(top, bottom, 1 - side / (y1 - y0)));
        page = 0;
        var (u0, v0, u1, v1) = ((float)corner.U, (float)corner.V, corner.U + side, corner.V + side);
        Quad(x0, y0, x0 + side, y2, u0, v0, u1, v1, top, upper);
        // Swapped u or v ends mirror the picture, here from left to right.
        Quad(x1 - side, y0, x1, y2, u1, v0, u0, v1, top, upper);
        Quad(x0, y3, x0 + side, y1, u0, v1, u1, v0, lower, bottom);
        Quad(x1 - side, y3, x1, y1, u1, v1, u0, v0, lower, bottom);
        // Hollow boxes get only four strips between the corners, and the middle stays open.
        if (line > 0)
        {
            Box(x0 + side, y0, x1 - side, y0 + line, top);
            Box(x0 + side, y1 - line, x1 - side, y1, bottom);
            Box(x0, y2, x0 + line, y3, upper, lower);
            Box(x1 - line, y2, x1, y3, upper, lower);
            return;
        }
        Box(x0 + side, y0, x1 - side, y2, top, upper);
        Box(x0, y2, x1, y3, upper, lower);
        Box(x0 + side, y3, x1 - side, y1, lower, bottom);
    }

    /// A blurred box: its sides repeat the last texels of the corner.
    public void Shade(float x0, float y0, float x1, float y1, float radius, float softness, Ink ink)
    {
        var soft = Math.Max(1, (int)softness);
        // Half the shorter side limits radius and blur: a box of 200 by 20 with softness 16 is
        // blurred by 10 and drawn as 220 by 40.
        var room = (int)(MathF.Min(x1 - x0, y1 - y0) / 2);
        var corner = Shapes.Shade((int)Math.Min(radius, room), Math.Min(soft, Math.Max(1, room)));
        var side = (float)corner.Width;
        soft = Math.Min(soft, Math.Max(1, room));
        (x0, y0, x1, y1) = (x0 - soft, y0 - soft, x1 + soft, y1 + soft);
        page = 0;
        var (u0, v0, u1, v1) = ((float)corner.U, (float)corner.V, corner.U + side, corner.V + side);
        // The centre of the corner's last column and row; held fixed along a side, it leaves only
        // the fading across it.
        var (u, v) = (u1 - 0.5f, v1 - 0.5f);
        Quad(x0, y0, x0 + side, y0 + side, u0, v0, u1, v1, ink, ink);
        Quad(x1 - side, y0, x1, y0 + side, u1, v0, u0, v1, ink, ink);
        Quad(x0, y1 - side, x0 + side, y1, u0, v1, u1, v0, ink, ink);
        Quad(x1 - side, y1 - side, x1, y1, u1, v1, u0, v0, ink, ink);
        Quad(x0 + side, y0, x1 - side, y0 + side, u, v0, u, v1, ink, ink);
        Quad(x0 + side, y1 - side, x1 - side, y1, u, v1, u, v0, ink, ink);
        Quad(x0, y0 + side, x0 + side, y1 - side, u0, v, u1, v, ink, ink);
        Quad(x1 - side, y0 + side, x1, y1 - side, u1, v, u0, v, ink, ink);
        Box(x0 + side, y0 + side, x1 - side, y1 - side, ink);
    }

    /// <summary>
    /// The share is clamped because a side longer than the box is high would give one above 1 or
    /// below 0, which Fade cannot take.
    /// </summary>
    static Ink Between(Ink top, Ink bottom, float share) =>
        top.Plain == bottom.Plain ? top : new Ink(Engine.Ink.Mix(top.Plain, bottom.Plain, Math.Clamp(share, 0, 1)), top.Extra);
}
