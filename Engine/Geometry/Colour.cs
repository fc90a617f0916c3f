using System.Numerics;

namespace Harrowdeep.Engine;

/// A colour as people name it (sRGB), each part from 0 to 1; tints may go above 1. Shaders turn it into light.
public record struct Colour(float R, float G, float B, float A = 1)
{
    // Fields, so that records on disk can hold colours.
    public float R = R,
        G = G,
        B = B,
        A = A;

    public static readonly Colour White = new(1, 1, 1),
        Black = new(0, 0, 0),
        Clear = new(0, 0, 0, 0);

    public static Colour Hex(uint rgb, float alpha = 1) =>
        new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha);

    public static Colour Lerp(Colour from, Colour to, float share) => from + (to - from) * share;

    public readonly Colour Faded(float alpha) => this with { A = A * alpha };

    public readonly Vector4 Vector => new(R, G, B, A);

    /// The amount of light, for sums and shaders that work in linear space.
    public readonly Vector4 Linear => new(ToLinear(R), ToLinear(G), ToLinear(B), A);

    public readonly Rgba Bytes => new(Byte(R), Byte(G), Byte(B), Byte(A));

    public static Colour operator +(Colour a, Colour b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);

    public static Colour operator -(Colour a, Colour b) => new(a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A);

    public static Colour operator *(Colour a, float by) => new(a.R * by, a.G * by, a.B * by, a.A * by);

    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    static float ToLinear(float c) => c <= 0.04045f ? c / 12.92f : MathF.Pow((c + 0.055f) / 1.055f, 2.4f);

    static byte Byte(float c) => (byte)Math.Clamp(MathF.Round(c * 255), 0, 255);
}
