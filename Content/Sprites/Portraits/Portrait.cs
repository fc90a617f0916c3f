using SkiaSharp;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// A face and what goes with it, lit from the upper left. Widths are shares of a common face's.
sealed partial record Portrait
{
    public uint Ground = 0x3f6a94;
    public uint Skin = 0xd99a72;
    public uint Eyes = 0x4a6a8a;
    public float Wide = 1, Jaw = 1, Old, Turn = -10;
    public bool Lips, Scar, Patch, Smile;
    public Hair Hair = Hair.Crop;
    public Beard Beard;
    public uint HairColour = 0x4a2f20;
    public Hat Hat;
    public uint HatColour = 0x2a3f66, Trim = 0xd8a83e;
    public Coat Coat = Coat.Jacket;
    public uint CoatColour = 0x2f5282;
    public Action<Painting>? Behind, Before;

    const float X = 256, Chin = 414, Near = 1.06f;

    public void Paint(Painting p)
    {
        p.Ground(Ground, rays: 0.15f);
        p.Inside(Box(256, 256, 504, 504, 46), inner =>
        {
            inner.Canvas.Scale(Near, Near, X, 170);
            Figure(inner);
        });
    }

    /// Head and shoulders without a ground.
    public void Figure(Painting p)
    {
        Behind?.Invoke(p);
        BackHair(p);
        Dress(p);
        Face(p);
        Features(p);
        Growth(p);
        FrontHair(p);
        Wear(p);
        Before?.Invoke(p);
    }

    float Half => 104 * Wide;
    Substance Strands => new(Colour.Hex(HairColour), 0, 0.35f, Grain.Hair);
    Substance Flesh => new(Colour.Hex(Skin), 0, 0.16f);

    SKPath Skull()
    {
        var (w, j, c) = (Half, 82 * Wide * Jaw, 44 * Jaw);
        return Svg($"M{X} 112 C{X + w * 0.92f} 112 {X + w * 1.08f} 190 {X + w} 262 C{X + w * 0.98f} 316 {X + j} 366 {X + c} " +
            $"{Chin - 14} " +
            $"Q{X} {Chin + 12} {X - c} {Chin - 14} C{X - j} 366 {X - w * 0.98f} 316 {X - w} 262 C{X - w * 1.08f} 190 {X - w * 0.92f} " +
                $"112 {X} 112 Z");
    }

    void Face(Painting p)
    {
        foreach (var side in (float[])[-1, 1])
            p.Body(Oval(X + side * (Half + 4), 274, 19, 35), Flesh, line: 7)
                .Flat(Oval(X + side * (Half + 3), 276, 8, 18), Colour.Hex(0x5a2418).Faded(0.4f), 4);
        p.Body(Skull(), Flesh, bulge: 0.62f, line: 9, carve: Carve);

        var blood = Colour.Hex(0xc8321e);
        foreach (var side in (float[])[-1, 1]) p.Flat(Oval(At(side * 60), 306, 30, 20), blood.Faded(0.20f), 13);
        p.Flat(Oval(At(2), 308, 20, 14), blood.Faded(0.24f), 9);
        p.Inside(Skull(), q => q.Flat(Svg($"M{X + Half * 1.2f} 100 V420 H{X} Q{X + Half * 0.9f} 330 {X + Half * 0.62f} 180 Z"),
            Colour.Hex(0x1c1030).Faded(0.30f), 24));
    }

    /// Where a feature lies on a head turned a little aside.
    float At(float x) => X + Turn + x * (x * Turn > 0 ? 0.95f : 1.05f);

    float Carve(float x, float y)
    {
        float Bump(float bx, float by, float rx, float ry, float height)
        {
            var (dx, dy) = ((x - At(bx)) / rx, (y - by) / ry);
            var away = dx * dx + dy * dy;
            return away > 7 ? 0 : height * MathF.Exp(-away);
        }
        var side = x < At(0) ? -1 : 1;
        var height = Bump(side * 42, 232, 40, 13, Lips ? 4 : 10) - Bump(side * 42, 262, 30, 19, 17)
            + Bump(0, 262, 13, 44, 14) + Bump(0, 306, 20, 17, Lips ? 20 : 27) + Bump(side * 19, 312, 10, 9, 9)
            + Bump(side * 62, 300, 32, 22, 9) - Bump(0, 346, 34, 5, 7) + Bump(0, 337, 26, 7, 6) + Bump(0, 358, 24, 9, 9)
            + Bump(0, 392, 28, 15, 10);
        if (Old > 0)
            height += Old * (-Bump(side * 44, 334, 8, 26, 12) - Bump(side * 40, 286, 24, 4, 6) - Bump(0, 176, 60, 4, 6) - Bump(0, 196,
                56, 4, 6));
        return height;
    }

    void Features(Painting p)
    {
        foreach (var side in (float[])[-1, 1])
        {
            var x = At(side * 43);
            if (Patch && side > 0) continue;
            var white = Oval(x, 262, 21, 11.5f);
            p.Flat(Oval(x, 262, 27, 18), Colour.Hex(0x3a1410).Faded(0.35f), 6).Flat(white, Colour.Hex(0xf2ebe0));
            p.Inside(white, q => q.Flat(Disc(x + Turn * 0.25f, 261, 11), Colour.Hex(Eyes))
                .Flat(Disc(x + Turn * 0.25f, 261, 5.5f), Colour.Hex(0x0a0a10))
                .Flat(Oval(x, 252, 24, 5), Colour.Black.Faded(0.35f), 3));
            p.Flat(Disc(x + Turn * 0.25f - 4, 257, 3.2f), Colour.White);
            p.Body(Line($"M{x - 23} 263 Q{x - 4} 244 {x + 23} 262", Lips ? 6.5f : 5), Substance.Ink, line: 0, shadow: 0);
            p.Body(Line($"M{x - side * 22} {236 + (Lips ? 2 : 4)} Q{x} {222} {x + side * 27} {236}", Lips ? 8 : 13), Strands, line: 0,
                shadow: 0.4f);
        }
        var (left, right, lift) = (At(-31), At(31), Smile ? 12 : 2);
        if (Lips)
        {
            var mouth = $"M{left + 4} 346 Q{At(-12)} 332 {At(0)} 338 Q{At(12)} 332 {right - 4} 346 Q{At(0)} 372 {left + 4} 346 Z";
            p.Body(Svg(mouth), Substance.Dyed(0xb8404a, 0.5f), line: 0, shadow: 0.3f);
        }
        if (Smile && !Lips) p.Flat(Svg($"M{left} 338 Q{At(0)} 352 {right} 338 Q{At(0)} 380 {left} 338 Z"), Colour.Hex(0x4a1414))
            .Flat(Svg($"M{left + 7} 342 Q{At(0)} 353 {right - 7} 342 Q{At(0)} 364 {left + 7} 342 Z"), Colour.Hex(0xf4ead8));
        else p.Stroke(Svg($"M{left} {347 - lift} Q{At(0)} {349 + lift * 0.6f} {right} {347 - lift}"), new(0x4a, 0x18, 0x14), 4.5f, 0.85f);
        if (Scar) p.Stroke(Svg($"M{At(-66)} 214 L{At(-40)} 330"), new(0xf0, 0xc0, 0xa8), 7, 0.8f)
            .Stroke(Svg($"M{At(-62)} 214 L{At(-36)} 330"), new(0x8a, 0x38, 0x2c), 3, 0.8f);
        if (Patch) p.Body(Line($"M{X - Half} 200 L{X + Half} 262", 9), Substance.Black, line: 3, shadow: 0.5f)
            .Body(Oval(At(43), 262, 33, 29), Substance.Leather with { Colour = Colour.Hex(0x1c1c22) }, 10, line: 4);
    }
}
