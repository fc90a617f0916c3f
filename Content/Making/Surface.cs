namespace Harrowdeep.Content;

/// How the shaders paint a surface; the numbers are known to the shader pieces "solid" and "cloth".
enum Surface : byte
{
    Plain,
    Planks,
    Sail,
    Land,
    Tiles,
    Leaves,
    Glass,
    Iron,
    Emblem,
    Flag,
    Stone,
    Gun,
    Oar,
    Rope,
    Pennant,
    TornEmblem,
    Scales,
    Shell,
}

/// Colour and feel of a surface. Above 0.7 gloss a plain one looks like metal.
readonly record struct Skin(uint Rgb, Surface Surface = Surface.Plain, float Gloss = 0.15f, float Glow = 0, float Shade = 1)
{
    /// Darker where less of the sky is seen.
    public Skin Shaded(float shade) => this with { Shade = Shade * shade };

    public Skin Tinted(float brightness) => this with { Rgb = Scale(Rgb, brightness) };

    public Skin Mixed(uint with, float share) => this with { Rgb = Mix(Rgb, with, share) };

    public Rgba Colour => Rgba.Hex(Rgb, Byte(Shade));

    public Rgba Paint(float flex) => new((byte)Surface, Byte(Gloss), Byte(Glow), Byte(flex));

    public static uint Mix(uint a, uint b, float share)
    {
        uint sum = 0;
        for (var shift = 0; shift < 24; shift += 8)
        {
            float from = a >> shift & 255,
                to = b >> shift & 255;
            sum |= (uint)Math.Clamp(from + (to - from) * share, 0, 255) << shift;
        }
        return sum;
    }

    static uint Scale(uint rgb, float by)
    {
        uint One(int shift) => (uint)Math.Clamp((rgb >> shift & 255) * by, 0, 255) << shift;
        return One(16) | One(8) | One(0);
    }

    static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);
}
