/*
 * Paints the parchment under the sea chart: a torn sheet, its browning and stains, a ruled frame,
 * rays, the compass rose, then engraved figures and waves. Paint sets up the chart's units on the
 * canvas first, and every helper draws in them, so none works without that step. The rays are
 * clipped to the area inside the border, and the rose goes over their common centre afterwards.
 * Rose, Ray and Point share the field rose, so moving it moves the whole compass.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// The sheet under the sea chart. Cells, legend and bonus maps lie on it: what is drawn stands in the band above the cells and below
/// the bonus maps, in the chart's own units from the middle of the screen, y down.
static class ChartSheet
{
    /// <summary>
    /// The sheet reaches from x -580 to 580 and, being centred on Middle, from y -268 to 312. Its
    /// two to one shape matches the 512 by 256 the painting gives it; change width and height
    /// together.
    /// </summary>
    const float Width = 1160,
        Height = 580,
        Middle = 22,
        Border = 15;

    static readonly SKColor ink = new(0x4e, 0x2e, 0x14);
    static readonly SKPoint rose = new(434, -84);

    public static void Paint(Painting p)
    {
        // Read from the last call back: Middle is brought to zero, units shrink by 512 / 1160, and
        // the result moves to 256, 128.
        p.Canvas.Translate(Painting.Units / 2, Painting.Units / 4);
        p.Canvas.Scale(Painting.Units / Width);
        p.Canvas.Translate(0, -Middle);
        var sheet = Torn();
        p.Body(sheet, new(Colour.Hex(0xd6be8e), 0, 0.02f, Grain.Paper), 11, line: 0, shadow: 0);
        p.Inside(sheet, q =>
        {
            // Seven faint strokes of growing width pile up on the edge and thin out inwards. The
            // clip keeps only their inner halves, 6 to 51 wide.
            for (var i = 0; i < 7; i++)
                q.Stroke(sheet, new(0x6a, 0x3c, 0x18), 12 + i * 15, 0.06f);
            foreach (var (x, y, size) in ((float, float, float)[])[(-180, -205, 90), (300, 230, 120), (-520, 120, 100), (90, -120, 60)])
                Stain(q, x, y, size);
            Frame(q);
        });
        p.Inside(Box(0, Middle, Width - 4 * Border, Height - 4 * Border), q =>
        {
            // The far corner of the clip is about 1050 from the rose, so 1300 reaches it. Starting
            // at 106 keeps clear of the longest points, 102.
            for (var i = 0; i < 32; i++)
                q.Stroke(Ray(i * MathF.Tau / 32, 106, 1300), ink, i % 4 == 0 ? 0.9f : 0.6f, i % 2 == 0 ? 0.3f : 0.16f);
        });
        Rose(p);
        Engrave(p, "caravel", -134, -152, 152);
        Engrave(p, "sea-serpent", 140, -150, 142);
        Engrave(p, "giant-squid", -400, 204, 128);
        foreach (
            var (x, y, length) in ((float, float, float)[])
                [
                    (-205, -72, 60),
                    (-120, -66, 84),
                    (-10, -92, 46),
                    (40, -74, 70),
                    (130, -68, 96),
                    (236, -82, 50),
                    (-20, -170, 40),
                    (246, -196, 44),
                    (300, -216, 56),
                    (-490, 150, 40),
                    (-330, 226, 46),
                    (-486, 246, 50),
                    (-318, 166, 34),
                ]
        )
            Wave(p, x, y, length);
    }

    static SKPath Torn()
    {
        var edge = new SKPathBuilder();
        for (var i = 0; i < 240; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 240f * MathF.Tau);
            var torn = 1 - 0.006f * (1 + Grains.Smooth(i * 0.35f, 3)) - 0.004f * (1 + Grains.Smooth(i * 1.7f, 9));
            // A rounded box in polar form: the power 24 gives a reach of 1 along the axes and
            // about 1.37 on the diagonal, close to a square corner. The noise in torn pulls the
            // edge inwards unevenly.
            var reach = torn / MathF.Pow(MathF.Pow(MathF.Abs(cos), 24) + MathF.Pow(MathF.Abs(sin), 24), 1 / 24f);
            var (x, y) = ((Width / 2 - 4) * reach * cos, Middle + (Height / 2 - 4) * reach * sin);
            if (i == 0)
                edge.MoveTo(x, y);
            else
                edge.LineTo(x, y);
        }
        edge.Close();
        return edge.Detach();
    }

    /// Where a cup or the sea once stood on it.
    static void Stain(Painting p, float x, float y, float size) =>
        p.Flat(Disc(x, y, size * 0.7f), Colour.Hex(0x7a4a1c).Faded(0.05f), size * 0.2f)
            .Stroke(Disc(x, y, size * 0.66f), new(0x6a, 0x3c, 0x18), 2.5f, 0.07f);

    /// Degrees along the margin, dark and light in turn.
    static void Frame(Painting p)
    {
        var (wide, high) = (Width - 2 * Border - 10, Height - 2 * Border - 10);
        p.Stroke(Box(0, Middle, wide, high), ink, 1.4f, 0.65f).Stroke(Box(0, Middle, wide - 11, high - 11), ink, 0.9f, 0.6f);
        // Every second step is filled and the paper serves as the light one. Steps are 20 wide
        // here and about 19.3 high at the sides, and 5.5 fills the gap between the two lines.
        for (var i = 0; i < 56; i += 2)
        {
            var step = wide / 56;
            foreach (var side in (float[])[-1, 1])
                p.Flat(
                    Box(-wide / 2 + step * (i + 0.5f), Middle + side * (high / 2 - 2.75f), step, 5.5f),
                    Colour.Hex(0x4e2e14).Faded(0.5f)
                );
        }
        for (var i = 0; i < 28; i += 2)
        {
            var step = high / 28;
            foreach (var side in (float[])[-1, 1])
                p.Flat(Box(side * (wide / 2 - 2.75f), Middle - high / 2 + step * (i + 0.5f), 5.5f, step), Colour.Hex(0x4e2e14).Faded(0.5f));
        }
    }

    /// <summary>
    /// Angle 0 points right and grows clockwise, as y runs down.
    /// </summary>
    static SKPath Ray(float turn, float from, float to)
    {
        var (sin, cos) = MathF.SinCos(turn);
        return Svg($"M{rose.X + from * cos} {rose.Y + from * sin} L{rose.X + to * cos} {rose.Y + to * sin}");
    }

    static void Rose(Painting p)
    {
        p.Stroke(Disc(rose.X, rose.Y, 86), ink, 1.2f, 0.7f)
            .Stroke(Disc(rose.X, rose.Y, 80), ink, 0.8f, 0.6f)
            .Stroke(Disc(rose.X, rose.Y, 40), ink, 0.9f, 0.5f);
        for (var i = 0; i < 72; i++)
            p.Stroke(Ray(i * MathF.Tau / 72, 80, 86), ink, i % 6 == 0 ? 2.6f : 0.9f, 0.65f);
        // Short points come first so that the four long ones cover their feet. An offset of half a
        // step sets a tier between the axes.
        foreach (var (count, offset, reach, half) in ((int, float, float, float)[])[(8, 0.5f, 58, 8), (4, 0.5f, 75, 12), (4, 0, 102, 15)])
            for (var i = 0; i < count; i++)
                Point(p, (i + offset) * MathF.Tau / count, reach, half);
        p.Body(Disc(rose.X, rose.Y, 7), Substance.Dyed(0xa83a22, 0.3f), line: 1.4f, shadow: 0);
        p.Flat(Outlines.Get("fleur-de-lys").Placed(rose.X, rose.Y - 113, 24 / 512f), Colour.Hex(0x8e2f1a).Faded(0.85f));
    }

    /// One half lies in the shade.
    static void Point(Painting p, float turn, float reach, float half)
    {
        var (sin, cos) = MathF.SinCos(turn);
        var (tipX, tipY) = (rose.X + reach * cos, rose.Y + reach * sin);
        foreach (var side in (float[])[-1, 1])
        {
            // The foot corners lie diagonally beside the centre: for turn 0 and half 15 they are
            // 15, -15 and 15, 15. The clockwise half is the dark one.
            var (x, y) = (rose.X + half * (cos - side * sin), rose.Y + half * (sin + side * cos));
            var face = Poly(rose.X, rose.Y, x, y, tipX, tipY);
            p.Flat(face, side > 0 ? Colour.Hex(0x5a3418).Faded(0.85f) : Colour.Hex(0xeedcb0)).Stroke(face, ink, 0.8f, 0.8f);
        }
    }

    /// A figure as cut in copper: outline, a wash, and lines for its shade.
    static void Engrave(Painting p, string figure, float x, float y, float size)
    {
        var shape = Outlines.Get(figure).Placed(x, y, size / Painting.Units);
        p.Flat(shape, Colour.Hex(0x5a3418).Faded(0.42f));
        p.Inside(shape, q =>
        {
            for (var i = -size; i < size; i += 2.6f)
                q.Stroke(Svg($"M{x - size} {y + i} L{x + size} {y + i - size * 0.5f}"), ink, 0.8f, 0.5f);
        });
        p.Stroke(shape, ink, 0.9f, 0.75f);
    }

    static void Wave(Painting p, float x, float y, float length)
    {
        // Each crest and trough takes 12 units, and the remainder is dropped: length 40 gives
        // three, 36 wide.
        var crests = string.Concat(Enumerable.Range(0, (int)(length / 12)).Select(static _ => "q 3 -5 6 0 t 6 0 "));
        p.Stroke(Svg($"M{x - length / 2} {y} {crests}"), ink, 1, 0.5f);
    }
}
