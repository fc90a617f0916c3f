/*
 * Describes a surface by the numbers Relief reads for each pixel when Body paints. Metal blends
 * from plain shading to mirrored surroundings, and Gloss both brightens and tightens the
 * highlight: its exponent is 10 + 70 * Gloss, so 27.5 at 0.25 and 80 at 1. Glow blends towards the
 * unshaded colour, so at 0.95 hardly any shading is left. Vein shows only together with
 * Grain.Veins, as other grains give no cracks. The fixed substances are shared and the factories
 * make new ones; both go through Of.
 */
namespace Harrowdeep.Content;

/// How a painted surface takes the light.
sealed record Substance(Colour Colour, float Metal = 0, float Gloss = 0.25f, Grain Grain = Grain.None, float Glow = 0, Colour? Vein = null)
{
    /// <summary>
    /// Takes plain hex numbers so that the table below stays short. A vein of 0 means none and
    /// becomes null, which makes Relief skip the cracks, so a black vein can't be had this way;
    /// 0x000001 would be the nearest.
    /// </summary>
    static Substance Of(uint hex, float metal = 0, float gloss = 0.25f, Grain grain = Grain.None, float glow = 0, uint vein = 0) =>
        new(Colour.Hex(hex), metal, gloss, grain, glow, vein == 0 ? null : Colour.Hex(vein));

    // csharpier-ignore
    public static readonly Substance
        Iron      = Of(0x5a6270, 0.75f, 0.55f, Grain.Hammered),
        Black     = Of(0x2b2f38, 0.60f, 0.60f, Grain.Hammered),
        Steel     = Of(0xa9b8c8, 0.85f, 0.80f),
        Silver    = Of(0xd3dbe6, 0.85f, 0.90f),
        Gold      = Of(0xe8b23e, 0.80f, 0.90f),
        Brass     = Of(0xc8963c, 0.80f, 0.75f),
        Bronze    = Of(0xa9692f, 0.75f, 0.65f, Grain.Hammered),
        Copper    = Of(0xd0703c, 0.80f, 0.70f),
        Lead      = Of(0x7b8090, 0.45f, 0.25f, Grain.Stone),
        Rust      = Of(0x8e4b2a, 0.30f, 0.15f, Grain.Stone),
        Oak       = Of(0xa06a38, 0, 0.20f, Grain.Wood),
        DarkOak   = Of(0x6a3f22, 0, 0.25f, Grain.Wood),
        Mahogany  = Of(0x8e3a22, 0, 0.45f, Grain.Wood),
        Sailcloth = Of(0xe9dcbc, 0, 0.10f, Grain.Cloth),
        Rope      = Of(0xc89f5e, 0, 0.10f, Grain.Cloth),
        Leather   = Of(0x7d4a28, 0, 0.30f, Grain.Stone),
        Paper     = Of(0xe6cf9c, 0, 0.08f, Grain.Paper),
        Stone     = Of(0x9a9388, 0, 0.10f, Grain.Stone),
        Bone      = Of(0xeadfc4, 0, 0.25f),
        Wax       = Of(0xf0e2bd, 0, 0.35f),
        Ice       = Of(0x9fdcf5, 0.15f, 1.00f, Grain.Veins, 0.10f, 0xffffff),
        Lava      = Of(0x3a1d18, 0, 0.20f, Grain.Veins, 0, 0xff8a22),
        Ruby      = Of(0xd0283a, 0.15f, 1.00f),
        Emerald   = Of(0x2fb268, 0.15f, 1.00f),
        Sapphire  = Of(0x2f7fe0, 0.15f, 1.00f),
        Amethyst  = Of(0x9b53e0, 0.15f, 1.00f),
        Pearl     = Of(0xe6dae2, 0.10f, 0.95f),
        Glass     = Of(0xa9cfd8, 0.20f, 1.00f),
        Flame     = Of(0xff9a2e, 0, 0, Grain.None, 0.85f),
        Glare     = Of(0xffe9a8, 0, 0, Grain.None, 0.95f),
        Ink       = Of(0x141a26, 0, 0.30f);

    /// Paint, cloth or lacquer of any colour.
    public static Substance Dyed(uint hex, float gloss = 0.3f, Grain grain = Grain.None) => Of(hex, 0, gloss, grain);

    /// Shines by itself.
    public static Substance Lit(uint hex, float glow = 0.8f) => Of(hex, 0, 0.1f, Grain.None, glow);

    /// Metal of any colour.
    public static Substance Forged(uint hex, float gloss = 0.7f, Grain grain = Grain.None) => Of(hex, 0.8f, gloss, grain);

    /// Dark rock or iron with light in its cracks.
    public static Substance Cracked(uint hex, uint vein) => Of(hex, 0.2f, 0.4f, Grain.Veins, 0, vein);
}
