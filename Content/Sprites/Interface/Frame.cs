/*
 * Paints one stretchable plate from its settings, in picture pixels. Paint works from back to
 * front: shadow and fill, or an enamelled band, then the inner light, the moulding, a fine line
 * and last the corner brackets. Its local function Plate gives the same rounded box at any inset,
 * and Moulding takes that function to ask for the edges it needs. Line scales nearly every
 * measure, while p.Border tells Fade and Corners how much of the edge keeps its size.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// A plate whose border keeps its size while the middle stretches: shade, a navy fill, an ink line, a moulding of
/// metal, a fine inner line and brackets in the corners. Measures are pixels of the picture; the border holds every ornament.
sealed record Frame(float Line)
{
    // csharpier-ignore-start
    public float Corner = 3;                    // in lines
    public uint Top = 0x1b3152, Bottom = 0x0b1628;
    /// <summary>
    /// Opacity of the plate. Fade derives the shadow from it too: 0.30 gives 0.6 * 0.42 = 0.25, and
    /// from about 0.72 up the shadow stays at 0.6. With a Band neither this nor Bottom is used.
    /// </summary>
    public float Fill = 0.92f;
    public Substance Rim = Substance.Brass;
    public float RimWidth = 1.7f;               // in lines
    public Colour Bracket = Colour.Hex(0xf6dfa4);
    /// <summary>
    /// Corners draws the studs, so they need Brackets or IsBare to appear.
    /// </summary>
    public bool Brackets = true, Studs;
    public bool IsBare;                         // nothing but the brackets
    public uint Shine;                          // a light inside the rim
    public float Band;                          // in lines: an enamelled band instead of a plate
    // csharpier-ignore-end

    static readonly Colour ink = Colour.Hex(0x060c18),
        gold = Colour.Hex(0xd8ae5e);

    public void Paint(Painting p)
    {
        p.Canvas.ResetMatrix();
        var (x, y, margin) = (p.Width / 2f, p.Height / 2f, Line * 2.6f);
        SKPath Plate(float inset) =>
            Box(x, y, p.Width - 2 * (margin + inset), p.Height - 2 * (margin + inset), Math.Max(1, Corner * Line - inset));

        if (IsBare)
        {
            Corners(p, margin);
            return;
        }
        if (Band > 0)
            p.Body(Plate(0).Cut(Plate(Band * Line)), Substance.Dyed(Top, 0.5f), 4 * Line, line: Line * 2, shadow: 0);
        else
            Fade(p, Plate(0), Plate(-Line * 0.4f));
        if (Shine != 0)
            p.Inside(Plate(0), q =>
                q.Stroke(Plate(0), Colour.Hex(Shine).Sk(), Line * 7, 0.16f).Stroke(Plate(0), Colour.Hex(Shine).Sk(), Line * 4.5f, 0.28f)
            );
        Moulding(p, Plate, 0);
        if (Band > 0)
            Moulding(p, Plate, Band * Line);
        else
            p.Stroke(Plate(Line * 3.4f), gold.Sk(), Line * 0.8f, 0.30f);
        if (Brackets)
            Corners(p, margin);
    }

    void Moulding(Painting p, Func<float, SKPath> plate, float inset)
    {
        var width = Line * RimWidth;
        p.Stroke(plate(inset), ink.Sk(), width + Line * 2.2f, 0.92f);
        // A rim of 3.4 * 1.7 = 5.78 pixels has room to be shaped as metal; one of 2.6 * 1.7 = 4.42
        // gets a dark stroke with a narrower bright one on it.
        if (width >= 5)
            p.Body(plate(inset - width / 2).Cut(plate(inset + width / 2)), Rim, line: 0, shadow: 0);
        else
            p.Stroke(plate(inset), (Rim.Colour * 0.74f).Sk(1), width).Stroke(plate(inset), (Rim.Colour * 1.12f).Sk(1), width * 0.45f);
    }

    /// The colours change inside the border only, so that a plate no higher than its borders shows no seam.
    void Fade(Painting p, SKPath plate, SKPath shadow)
    {
        p.Flat(shadow, ink.Faded(0.6f * Math.Min(1, Fill * 1.4f)), Line * 1.1f);
        using var paint = new SKPaint { IsAntialias = true };
        var (top, bottom, share) = (Colour.Hex(Top), Colour.Hex(Bottom), (float)p.Border / p.Height);
        // Up to 300 high, both inner stops have the halfway colour and the middle is even. A
        // taller plate goes on changing there, from a quarter to three quarters of the way.
        var middle = p.Height > 300 ? 0.25f : 0.5f;
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, p.Height),
            [top.Sk(Fill), Colour.Lerp(top, bottom, middle).Sk(Fill), Colour.Lerp(top, bottom, 1 - middle).Sk(Fill), bottom.Sk(Fill)],
            [0, share, 1 - share, 1],
            SKShaderTileMode.Clamp
        );
        p.Canvas.DrawPath(plate, paint);
    }

    void Corners(Painting p, float margin)
    {
        var (reach, half) = (p.Border - Line * 1.5f, Line * 1.05f);
        // The arm straddles the centre line of the rim, and its ends stay 1.5 lines short of the
        // border's inner edge, out of the stretched middle.
        var (outer, inner, tip) = (margin - half, margin + half, reach - half);
        var arm = Poly(
            outer + Line * 2.6f,
            outer,
            reach,
            outer,
            tip,
            inner,
            margin + Line * 3,
            inner,
            inner,
            margin + Line * 3,
            inner,
            tip,
            outer,
            reach,
            outer,
            outer + Line * 2.6f
        );
        var metal = new Substance(Bracket, 0.35f, 0.6f);
        // The arm is built for the top left corner only. Scaling by -1 and then shifting by the
        // full width or height mirrors it: x = 10 in a picture 200 wide lands at 190.
        foreach (var (sx, sy) in ((int, int)[])[(1, 1), (-1, 1), (1, -1), (-1, -1)])
        {
            SKPath There(SKPath path) =>
                path.Under(
                    SKMatrix.CreateScale(sx, sy).PostConcat(SKMatrix.CreateTranslation(sx < 0 ? p.Width : 0, sy < 0 ? p.Height : 0))
                );
            p.Body(There(arm), metal, line: Line * 1.2f, shadow: 0);
            var (place, size) = Band > 0 ? (margin + Band * Line / 2, Band * Line * 0.3f) : (margin + Line * 5.2f, Line * 1.7f);
            if (Studs)
                p.Body(There(Disc(place, place, size)), Substance.Gold, line: Line, shadow: 0);
        }
    }
}
