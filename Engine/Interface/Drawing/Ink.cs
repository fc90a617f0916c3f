/*
 * Packs colours into one number, red in the lowest byte and alpha in the highest, and fades or
 * mixes them without unpacking.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// A colour ready for vertices, its alpha multiplied in. What lies above 1 is added in a second layer.
readonly struct Ink(uint plain, uint extra = 0)
{
    public readonly uint Plain = plain,
        Extra = extra;

    public bool IsClear => Plain == 0 && Extra == 0;

    public static Ink Of(Colour colour, float alpha)
    {
        var a = Math.Clamp(colour.A * alpha, 0, 1);
        if (a <= 0)
            return default;
        var plain = Pack(colour.R * a, colour.G * a, colour.B * a, a);
        if (colour is { R: <= 1, G: <= 1, B: <= 1 })
            return new Ink(plain);
        // Red 1.5 at full alpha gives 255 in Plain and 128 in Extra, which carries no alpha of its
        // own.
        return new Ink(
            Pack(MathF.Min(colour.R, 1) * a, MathF.Min(colour.G, 1) * a, MathF.Min(colour.B, 1) * a, a),
            Pack(MathF.Max(colour.R - 1, 0) * a, MathF.Max(colour.G - 1, 0) * a, MathF.Max(colour.B - 1, 0) * a, 0)
        );
    }

    /// So much of a colour.
    public static uint Fade(uint colour, float share)
    {
        if (share >= 1)
            return colour;
        var by = (uint)(share * 256);
        // Handles two channels at once, each with eight free bits above it for the product. Half
        // of 255 gives 127, and share must not be negative.
        return (colour & 0xff00ff) * by >> 8 & 0xff00ff | (colour >> 8 & 0xff00ff) * by & 0xff00ff00;
    }

    /// <summary>
    /// Equal colours skip the sum because each Fade rounds down: 255 mixed half and half with
    /// itself would give 254.
    /// </summary>
    public static uint Mix(uint from, uint to, float share) => from == to ? from : Fade(from, 1 - share) + Fade(to, share);

    static uint Pack(float r, float g, float b, float a) => Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24;

    static uint Byte(float value) => (uint)Math.Clamp(value * 255 + 0.5f, 0, 255);
}
