/*
 * Gives the sprite for a rank, from a painted picture if there is one and otherwise from pixels
 * computed here, and keeps it by rank. `Strike` works on a square grid whose row 0 is the bottom:
 * `Disc` fills all of it, then chevrons, star and crown are drawn over it through `Put`. Only at
 * the end is the grid turned into bytes, top row first.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI;

/// The medal of a pirate rank: painted, or struck here. The metal tells the tier of five ranks, the chevrons the step within it.
public static class RankMedal
{
    const int Size = 64;
    const float Centre = 31.5f;

    /// <summary>
    /// Indexed by tier, 0 to 5; the clamp in `Strike` must match its length.
    /// </summary>
    static readonly Colour[] metals =
    [
        new(0.72f, 0.45f, 0.22f),
        new(0.80f, 0.83f, 0.88f),
        new(0.96f, 0.77f, 0.30f),
        new(0.98f, 0.80f, 0.34f),
        new(0.96f, 0.77f, 0.30f),
        new(0.98f, 0.82f, 0.36f),
    ];
    static readonly Colour rim = new(0.04f, 0.07f, 0.09f),
        crimson = new(0.55f, 0.08f, 0.10f),
        laurel = new(0.35f, 0.55f, 0.22f);
    static readonly Colour dark = new(0.07f, 0.12f, 0.16f),
        paleGold = new(1, 0.92f, 0.55f);

    static readonly Dictionary<int, Sprite> medals = [];

    public static Sprite Get(int rank)
    {
        rank = Math.Clamp(rank, 1, RankCatalog.MaxRank);
        // A kept sprite that tests false is made again and its entry replaced.
        if (medals.TryGetValue(rank, out var known) && known)
            return known;
        var picture = GameRes.Load<Texture>($"HudV2/Ranks/rank_{rank:00}") ?? Strike(rank);
        return medals[rank] = new Sprite(picture);
    }

    static Texture Strike(int rank)
    {
        var (tier, step) = RankCatalog.Medal(rank);
        var metal = metals[Math.Clamp(tier, 0, 5)];
        // Row 0 is the bottom, as one thinks of a medal.
        var pixels = new Colour[Size, Size];
        // Order matters: `Disc` overwrites every pixel, and a fifth chevron would reach row 40,
        // into the star.
        Disc(pixels, tier, metal);
        Chevrons(pixels, step, tier == 5 ? metal : dark);
        if (tier >= 3)
            Star(pixels, tier == 5 ? paleGold : dark);
        if (tier == 5)
            Crown(pixels, metal);

        var bytes = new byte[Size * Size * 4];
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            // Turns the picture over: row 0 goes to the last 64 pixels, from byte 16128, and row
            // 63 to byte 0.
            var (at, colour) = (((Size - 1 - y) * Size + x) * 4, pixels[x, y].Bytes);
            (bytes[at], bytes[at + 1], bytes[at + 2], bytes[at + 3]) = (colour.R, colour.G, colour.B, colour.A);
        }
        return new Texture($"Medal_{rank}", Size, Size, bytes);
    }

    static void Disc(Colour[,] pixels, int tier, Colour metal)
    {
        for (var row = 0; row < Size; row++)
        for (var column = 0; column < Size; column++)
        {
            // The disc sits below the middle: its rim ends at row 52, and the crown stands on rows
            // 53 to 59.
            var (x, y) = (column - Centre, row - 28.98f);
            var far = MathF.Sqrt(x * x + y * y);
            var leaf = MathF.Abs(MathF.Sin(9 * MathF.Atan2(y, x)));
            // Lit from the lower left.
            var shade = 0.82f + 0.25f * (1 - Math.Clamp((x + y) / 44 + 0.5f, 0, 1));
            // The first match wins, from the inside outwards, so leaves show only beyond the rim
            // at 24; `y < 6` leaves the wreath open at the top.
            pixels[column, row] =
                far <= 19 ? Shaded(tier == 5 ? crimson : metal, shade)
                : far <= 22 ? Shaded(metal, 0.45f)
                : far <= 24 ? rim
                : tier >= 4 && far is > 23.5f and < 28.5f && y < 6 && leaf > 0.35f ? Shaded(laurel, 0.8f + 0.2f * leaf)
                : Colour.Clear;
        }
    }

    static void Chevrons(Colour[,] pixels, int count, Colour colour)
    {
        // Each is a V, lowest in the middle. The first covers rows 17 to 19 there and the next
        // starts at 22, which leaves a gap.
        for (var k = 0; k < count; k++)
        for (var g = -11f; g <= 11; g += 0.5f)
        for (var s = 0; s < 4; s++)
            Put(pixels, Centre + g, 16.98f + 5.2f * k + 0.55f * MathF.Abs(g) + 0.8f * s, colour);
    }

    static void Star(Colour[,] pixels, Colour colour)
    {
        const float radius = 4.2f;
        // Half steps, so that no column between is left out.
        for (var dx = -6f; dx <= 6; dx += 0.5f)
        for (var dy = -6f; dy <= 6; dy += 0.5f)
            if (MathF.Sqrt(dx * dx + dy * dy) <= (0.55f + 0.45f * MathF.Abs(MathF.Cos(2.5f * MathF.Atan2(dy, dx)))) * radius)
                Put(pixels, Centre + dx, 41.98f + dy, colour);
    }

    static void Crown(Colour[,] pixels, Colour colour)
    {
        for (var i = -10f; i <= 10; i += 0.5f)
        for (var j = 0; j < ((i + 10) % 5 < 1 ? 7 : 3); j++)
            Put(pixels, Centre + i, 53 + j, colour);
    }

    static void Put(Colour[,] pixels, float x, float y, Colour colour)
    {
        var (column, row) = ((int)MathF.Round(x), (int)MathF.Round(y));
        // As uint a negative number becomes huge, so one comparison guards both ends.
        if ((uint)column < Size && (uint)row < Size)
            pixels[column, row] = colour;
    }

    static Colour Shaded(Colour colour, float shade) => (colour * shade) with { A = 1 };
}
