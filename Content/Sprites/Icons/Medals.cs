/*
 * Makes the thirty rank medals from two tables and one painter instead of thirty recipes. The
 * place in signs decides everything: divided by five it picks the row of groups, and the remainder
 * gives the number of studs. Moving a sign therefore changes its rank, metal and studs together.
 * Paint works from back to front, finery first and studs last.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// The thirty ranks: the metal, the shape and its finery tell the group of five, the sign the rank, the studs the step.
static class Medals
{
    // csharpier-ignore
    static readonly string[] signs =
    [
        "broom",          "boots",            "knot",           "anchor",         "sail",
        "barrel",         "cannon",           "compass",        "ship-wheel",     "whistle",
        "sextant",        "globe",            "plain-dagger",   "flying-flag",    "saber-slash",
        "crossed-sabres", "crossed-pistols",  "spyglass",       "pirate-hat",     "galleon",
        "caravel",        "vertical-banner",  "eagle-emblem",   "trident",        "sea-serpent",
        "lion",           "sea-dragon",       "triton-head",    "trident-shield", "queen-crown",
    ];

    // csharpier-ignore
    static readonly (Substance Metal, uint Field, Substance Sign)[] groups =
    [
        (Bronze, 0x5a3a24, Dyed(0xe8a468, 0.6f)),
        (Silver, 0x3a4a62, Dyed(0xe8eef6, 0.8f)),
        (Gold,   0x2a4a7a, Dyed(0xffd978, 0.8f)),
        (Gold,   0x1c6a5a, Dyed(0xffe08a, 0.8f)),
        (Gold,   0x4a2a7c, Dyed(0xffe6a0, 0.8f)),
        (Gold,   0x9a1626, Dyed(0xffeab0, 0.9f)),
    ];

    /// <summary>
    /// Must stay below signs, because the spread runs Select at once during static initialisation;
    /// groups is read only while painting. Index 17 gives rank_18, the spyglass, group 3 and step
    /// 3.
    /// </summary>
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        .. signs.Select((_, i) => ($"rank_{i + 1:00}", (Action<Painting>)(p => Paint(p, i / 5, i % 5 + 1, signs[i])))),
    ];

    static void Paint(Painting p, int group, int step, string sign)
    {
        var (metal, field, carved) = groups[group];
        if (group == 5)
            p.Icon("feathered-wing", Silver, 428, 236, 250).Icon("feathered-wing", Silver, 84, 236, 250, mirrored: true);
        if (group >= 4)
            p.Icon("laurels", [Dyed(0x4fa03c, 0.5f)], 256, 268, 500, line: 10);
        if (group is 3 or 5)
            p.Body(Star(256, 262, 246, 150, 16), group == 5 ? Gold : Silver, 20);

        // The radius sizes the field, its ring, the sign and the arc of studs. It must stay inside
        // the plate's inner radius to leave a metal rim: 186 against 158 leaves 28.
        var (plate, radius) = group switch
        {
            0 => (Disc(256, 262, 214), 170f),
            1 => (Star(256, 262, 236, 206, 8), 168),
            2 => (Star(256, 262, 246, 186, 5), 158),
            3 => (Disc(256, 262, 176), 140),
            4 => (Star(256, 262, 206, 166, 8), 138),
            _ => (Disc(256, 262, 166), 134),
        };
        p.Body(plate, metal, 22)
            .Body(Disc(256, 262, radius), Dyed(field, 0.7f), 34, line: 9)
            .Stroke(Disc(256, 262, radius - 12), Colour.Hex(0xffe9b8).Sk(), 5, 0.45f);
        p.Icon(sign, carved, 256, 250, radius * 1.32f, line: 9);
        if (group == 5)
            p.Icon("queen-crown", [Gold, Ruby], 256, 66, 170, line: 12);

        for (var i = 0; i < step; i++)
        {
            // Spreads the studs evenly about zero: five run from -0.72 to 0.72, a single one sits
            // at 0.
            var (sin, cos) = MathF.SinCos((i - (step - 1) / 2f) * 0.36f);
            // Sine goes to x and cosine to y, so angle 0 points straight down: with radius 170 it
            // gives 256, 450.
            var (x, y) = (256 + (radius + 18) * sin, 262 + (radius + 18) * cos);
            p.Body(Star(x, y, 38, 17, 5), Dyed(0xfff0b0, 0.9f), line: 14);
        }
    }
}
