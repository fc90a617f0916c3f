using SkiaSharp;

namespace Harrowdeep.Content;

/// Colours as the drawing library wants them.
static class Colours
{
    public static SKColor Sk(this Colour colour)
    {
        var c = colour.Bytes;
        return new SKColor(c.R, c.G, c.B, c.A);
    }

    public static SKColor Sk(this Colour colour, float alpha) => (colour with { A = Math.Clamp(alpha, 0, 1) }).Sk();
}
