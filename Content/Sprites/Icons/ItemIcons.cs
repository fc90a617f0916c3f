/*
 * Builds the table of icon recipes for harpoons, consumables, amulets, charts and materials, each
 * a name paired with a painter. Filling the table only creates the delegates; shapes and
 * substances are made when a painter is invoked with a Painting. Each painter starts with Ground,
 * which gives the backing, and then chains further calls on the same Painting, so the order in a
 * chain is the stacking order and a later call lies over an earlier one. Measures are in a square
 * of 512 with its middle at 256, 256 and y growing downwards. The outlines and the helpers Nut and
 * Bolt only supply shapes; colour comes from the substance passed beside them.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// Harpoons, things that act at once, charts and materials.
static class ItemIcons
{
    /// <summary>
    /// Grounds kept by name, handed to Ground by one recipe each: Sea by act_draught, Heaven by
    /// act_healers_blessing and Curse by act_voodoo_pact. The other recipes write their ground in
    /// place, so changing a value here recolours a single icon and not a whole family. They are
    /// written as 0xRRGGBB with no alpha byte: 0x2a8f8a is red 42, green 143 and blue 138. Keep to
    /// six digits, as the literals in the table do.
    /// </summary>
    const uint Sea = 0x2a8f8a,
        Heaven = 0x4a90c0,
        Curse = 0x5a2f86;

    /// Heads of harpoons, point up, down to a height of 190.
    public const string Barbs = "M256 -50 L352 176 L286 140 V190 H226 V140 L160 176 Z";
    /// <summary>
    /// Further heads in the same frame as Barbs, as closed SVG paths with absolute commands. Tips
    /// lie above zero and the foot is a level edge or curve reaching y 190, around x 256; keep
    /// both, since they go through the same Harpoon call. The leaf shows how the halves mirror:
    /// from the tip at 256, -40 it bends by 322, 70 to 292, 190, crosses to 220 and returns by 190,
    /// 70, so the controls stand 66 and the foot corners 36 to either side. The bolt is lopsided by
    /// design of its points, and the barbs of the saw hang lower, to 206.
    /// </summary>
    const string leaf = "M256 -40 Q322 70 292 190 H220 Q190 70 256 -40 Z",
        sinker = "M256 -44 L316 24 Q362 80 340 120 L300 190 H212 L172 120 Q150 80 196 24 Z",
        fork = "M176 -30 L206 60 Q206 120 256 120 Q306 120 306 60 L336 -30 L352 90 Q346 190 256 190 Q166 190 160 90 Z",
        saw = "M256 -50 L330 70 L288 60 L346 136 L290 122 L352 206 L284 190 H228 L160 206 L222 122 L166 136 L224 60 L182 70 Z",
        trident =
            "M256 -60 L284 20 H272 V110 H316 V40 H304 L330 -30 L356 40 H344 V150 H272 V190 "
            + "H240 V150 H168 V40 H156 L182 -30 L208 40 H196 V110 H240 V20 H228 Z",
        bolt = "M300 -70 L330 40 H296 L336 130 L290 126 L270 190 H236 L250 96 L206 110 L236 20 H196 Z",
        crescent =
            "M256 -40 Q300 40 296 90 Q360 70 372 -10 Q420 120 296 170 L280 190 H232 L216 170 Q92 120 140 -10 Q152 70 216 90 "
            + "Q212 40 256 -40 Z";

    /// Six corners and a hole.
    public static SKPath Nut(float x, float y, float radius) => Star(x, y, radius, radius * 0.88f, 6, 0.2f).Cut(Disc(x, y, radius * 0.46f));

    /// <summary>
    /// Joins five boxes, given by middle, width, height and corner, into one outline, so that Body
    /// treats head, shank and thread as a single piece. The parts must overlap: the head spans y 52
    /// to 148 and the shank 125 to 455, which leaves 23 shared. The ribs are 118 wide on a shank of
    /// 92 and so stand out 13 on each side. Only then is the whole shrunk to 0.94, turned by 28 and
    /// set at x, y, which keeps the parts aligned. In mat_iron the turn of 90 goes to Body and does
    /// not turn this outline again.
    /// </summary>
    static SKPath Bolt(float x, float y) =>
        Joined(
                Box(256, 100, 190, 96, 18),
                Box(256, 290, 92, 330, 12),
                Box(256, 300, 118, 22, 8),
                Box(256, 350, 118, 22, 8),
                Box(256, 400, 118, 22, 8)
            )
            .Placed(x, y, 0.94f, 28);

    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("harpoon_copper",  p => p.Ground(0x2f8f96).Harpoon(leaf, Forged(0xf08040, 0.8f), Oak)),
        ("harpoon_lead",    p => p.Ground(0x56507a).Harpoon(sinker, Dyed(0xb4bccc, 0.3f, Grain.Stone), DarkOak, Leather)),
        ("harpoon_bronze",  p => p.Ground(0x4a8f5a).Harpoon(fork, Bronze, Oak)),
        ("harpoon_iron",    p => p.Ground(0xf0c050).Harpoon(Barbs, Forged(0x4c5668, 0.7f), DarkOak, Sailcloth)),
        ("harpoon_barbed",  p => p.Ground(0xe06a58).Harpoon(saw, Black, DarkOak, Dyed(0xc04030, 0.2f, Grain.Cloth))),
        ("harpoon_steel",   p => p.Ground(0x3f9ad4).Harpoon(trident, Steel, Iron, Dyed(0x4a8ad0, 0.2f, Grain.Cloth))),
        ("harpoon_thunder", p => p.Ground(0x4a4a9a).Glow(380, 130, 200, 0x80c0ff).Harpoon(bolt, Lit(0xffee70, 0.7f), Black)),
        ("harpoon_damask",  p => p.Ground(0x8a4ab0).Harpoon(crescent, Cracked(0xb4bedc, 0x4a5070), Gold, Dyed(0x9a50c0))),
        ("harpoon_lava",    p => p.Ground(0x7a1c14).Flames(0xff6a10, 0xffd050, 360, 130, 330)
            .Harpoon(Barbs, Cracked(0x6a2014, 0xffc040), Black, Black)),

        ("item_repairkit",  p => p.Ground(0x4a7fa0).Icon("claw-hammer", [Silver, Steel, Mahogany], 316, 150, 290, 20)
            .Body(Box(256, 330, 420, 250, 16), Dyed(0xd89850, 0.2f, Grain.Wood), 24).Body(Box(256, 222, 444, 50, 12), Oak, 14)
            .Body(Box(88, 330, 40, 254, 8), Brass).Body(Box(424, 330, 40, 254, 8), Brass).Cross(256, 348, 76)),
        ("item_tonic",      p => p.Ground(0x4a7fb0).Bottle(0x58c8ff, 250, (70, 44), (170, 44), (236, 130), (430, 130), (452, 110))),
        ("item_rocket",     p => p.Ground(0x5a8f9a).Rocket(Oak, Iron)),
        ("item_firerocket", p => p.Ground(0xb04a20).Rocket(Dyed(0xd03a20, 0.6f), Gold, 0xff5a10)),

        ("act_draught",     p => p.Ground(Sea).Bottle(0xff5a6a, 270, (96, 34), (190, 34), (236, 84), (430, 84), (448, 70))
            .Icon("scallop", Pearl, 256, 352, 128, line: 8)),
        ("act_tonic",       p => p.Ground(0x2a72a0)
            .Bottle(0xff4058, 250, (70, 46), (176, 46), (220, 120), (320, 176), (420, 120), (452, 84))
            .Icon("scallop", Gold, 256, 330, 150, line: 8)),
        ("act_elixir",      p => p.Ground(0x2f56b0, rays: 0.35f).Icon("trident", [Silver], 256, 190, 380, -135)
            .Icon("queen-crown", [Gold, Ruby], 256, 340, 350)),
        ("act_master_kit",  p => p.Ground(0x3f8a3c).Body(Line("M70 446 L330 186", 36), DarkOak)
            .Body(Line("M300 258 Q404 288 440 176 M254 212 Q224 108 336 72", 30), Gold)
            .Body(Poly(352, 60, 436, 92, 450, 160, 400, 206, 330, 192, 306, 120), Emerald, 34).Glow(380, 132, 120, 0x80ffb0, 0.6f)
            .Cross(112, 112, 70)),
        ("act_thunder_rocket", p => p.Ground(0x3a5ab8).Rocket(Dyed(0x2a5ae0, 0.8f), Silver, 0x60b0ff, 0xe0f6ff)
            .Icon("electric", Lit(0xffee60, 0.9f), 120, 140, 220, 16)),
        ("act_frostbolt",   p => p.Ground(0x4a3fb0).Body(Box(256, 330, 44, 400, 8), DarkOak, turn: 90)
            .Body(Box(256, 300, 400, 34, 14), DarkOak)
            .Flames(0x5a90ff, 0xe0f4ff, 256, 110, 210).Flames(0x5a90ff, 0xe0f4ff, 96, 226, 150)
            .Flames(0x5a90ff, 0xe0f4ff, 416, 226, 150)),
        ("act_fog_pot",     p => p.Ground(0x6f7f8f).Bomb(Forged(0x4a5a50), 190, 340, 110)
            .Body(Joined(Disc(320, 190, 84), Disc(410, 230, 68), Disc(416, 130, 74), Disc(300, 100, 60), Disc(366, 70, 56)),
                Dyed(0xdfe5e8, 0.1f))),
        ("act_seeker_mine", p => p.Ground(0x1c6a8a).Body(Star(256, 262, 244, 130, 8, 0.39f), Steel).Ball(Forged(0x5a6a86, 0.6f), 256, 262, 150)
            .Body(Ring(256, 262, 66, 44), Brass).Ball(Lit(0xff3a2a, 0.6f), 256, 262, 44).Glow(256, 262, 110, 0xff3020, 0.7f)),
        ("act_hunters_mark", p => p.Ground(0x7a5a7a).Icon("chained-heart", [Steel, Dyed(0xc04a70, 0.6f)], 256, 256, 460)),
        ("act_healers_blessing", p => p.Ground(Heaven, rays: 0.4f).Icon("rod-of-asclepius", [Gold, Emerald], 256, 256, 460)),
        ("act_teleport",    p => p.Ground(0x6a3fc0).Glow(256, 256, 240, 0xb080ff, 0.6f).Ball(Gold, 256, 256, 190)
            .Ball(Dyed(0x1c2c5a, 0.8f), 256, 256, 150)
            .Body(Poly(256, 116, 292, 256, 220, 256).Placed(256, 256, 1, 35), Dyed(0xff4a3a, 0.6f))
            .Body(Poly(256, 396, 292, 256, 220, 256).Placed(256, 256, 1, 35), Silver).Ball(Gold, 256, 256, 20).Sparks(0xd0a0ff, 8, 3)),
        ("act_lionsfire",   p => p.Ground(0xc08a20).Flames(0xff9a1c, 0xfff0a0, 256, 220, 500)
            .Icon("lion", [Gold, Bronze], 256, 276, 360)),
        ("act_dragonfire",  p => p.Ground(0xa02a2a).Icon("spiked-dragon-head", [Dyed(0x3f9a4a, 0.6f), Gold, Bone], 236, 250, 430)
            .Flames(0xff6a1c, 0xffe070, 410, 390, 210)),
        ("act_ogoun_amulet",   p => p.Ground(0xa83a30).Amulet(Disc(256, 312, 152), Forged(0x8a2a26, 0.6f), 0x8a2020, "crossed-sabres", Gold, 230)),
        ("act_agwe_amulet",    p => p.Ground(0x2a6ac0)
            .Amulet(Svg("M256 160 Q420 300 392 380 Q350 470 256 470 Q162 470 120 380 Q92 300 256 160 Z"), Silver, 0x2a5a9a, "anchor",
                Sapphire, 180)),
        ("act_legba_amulet",   p => p.Ground(0xa8862a).Amulet(Box(256, 316, 262, 262, 30), Gold, 0x6a4a2a, "skeleton-key", DarkOak, 210)),
        ("act_simbi_amulet",   p => p.Ground(0x3a9a4a)
            .Amulet(Star(256, 318, 170, 128, 8), Copper, 0x2a6a3a, "snake-spiral", Emerald, 200)),
        ("act_taureau_amulet", p => p.Ground(0xb468dc)
            .Amulet(Poly(96, 190, 416, 190, 380, 370, 256, 480, 132, 370), Black, 0x1a1a24, "bull-horns", Gold, 260)),
        ("act_blood_pact",  p => p.Ground(0x8a1c2c).Icon("chalice-drops", [Gold, Ruby], 256, 262, 440)),
        ("act_voodoo_pact", p => p.Ground(Curse).Icon("chalice-drops", [Forged(0x8a94a6, 0.7f), Lit(0x8cff60, 0.8f)], 256, 262, 440)
            .Glow(256, 150, 170, 0x8cff60, 0.5f)),
        ("act_asklepios_curse", p => p.Ground(0x3a2a6a).Icon("caduceus", [Amethyst, Amethyst, Lit(0x9cff70, 0.4f)], 256, 256, 450)
            .Glow(256, 230, 200, 0x9050ff, 0.4f)),
        ("act_lion_chest",  p => p.Ground(0xb07a2a, rays: 0.35f)
            .Icon("locked-chest", [Mahogany, Mahogany, Mahogany, Gold, Gold], 256, 280, 430)
            .Icon("lion", [Gold], 200, 190, 150, line: 12)),

        ("map_red",      p => p.Ground(0xa03a28).Sheet(0xe8b898).Icon("octopus", Dyed(0xb02a20, 0.4f), 256, 258, 270, line: 6)),
        ("map_blue",     p => p.Ground(0x3a78b8).Sheet(0xd4e4ea).Icon("peaks", [Ice, Dyed(0x4a90c8)], 256, 262, 290, line: 6)),
        ("map_yellow",   p => p.Ground(0xb8902a).Sheet(0xf2dc94).Icon("palm-tree", Gold, 256, 258, 280, line: 6)),
        ("mat_planks",   p => p.Ground(0x7a9a6a).Body(Box(256, 170, 430, 80, 6).Placed(256, 256, 1, -14), Oak, 12, turn: -14)
            .Body(Box(256, 262, 430, 80, 6).Placed(256, 256, 1, -14), DarkOak, 12, turn: -14)
            .Body(Box(256, 354, 430, 80, 6).Placed(256, 256, 1, -14), Oak, 12, turn: -14)
            .Body(Box(150, 262, 24, 290, 6).Placed(256, 256, 1, -14), Rope)
            .Body(Box(362, 262, 24, 290, 6).Placed(256, 256, 1, -14), Rope)),
        ("mat_sailcloth", p => p.Ground(0x5a8ab0).Icon("rolled-cloth", Sailcloth, 256, 256, 430)
            .Body(Line("M150 300 Q250 340 380 290", 20), Rope)),
        ("mat_iron",     p => p.Ground(0xc8743a).Body(Bolt(350, 300), Silver, turn: 90).Body(Nut(180, 206, 158), Steel, 34)),
        ("mat_gunpowder", p => p.Ground(0x4a86b0).Body(Line("M250 96 Q262 30 340 54 T420 40", 20), Rope)
            .Barrel(Dyed(0xd89850, 0.2f, Grain.Wood), Dyed(0xb83024, 0.5f), 240, 284, 0.98f)
            .Icon("flame", Black, 240, 284, 190, line: 0).Glint(424, 44, 92, 0xffb040)),
        ("mat_rope",     p => p.Ground(0x6f8a7a).Body(Ring(256, 262, 200, 152), Rope).Body(Ring(256, 262, 158, 112), Rope)
            .Body(Ring(256, 262, 118, 72), Rope).Body(Line("M400 130 Q470 200 446 300 Q430 380 470 440", 40), Rope)
            .Body(Box(256, 106, 46, 124, 10), Leather)),
        ("act_lion_key", p => p.Ground(0x4a62a8).Icon("skeleton-key", [Gold, Gold], 256, 256, 440).Ball(Ruby, 152, 152, 30)),
    ];
}
