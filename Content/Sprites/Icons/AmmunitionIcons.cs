using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// What the guns fire, one picture a kind.
static class AmmunitionIcons
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("ammo_chain", p => p.Ground(0x5f7fa3)
            .Body(Line("M150 190 L362 322", 26), Black).Icon("crossed-chains", Steel, 256, 256, 190, 78)
            .Ball(Steel, 148, 172, 116).Ball(Steel, 364, 344, 116)),
        ("ammo_stone", p => p.Ground(0xa38a5a)
            .Body(Svg("M92 190 L180 84 L322 76 L430 164 L450 304 L366 424 L216 448 L94 370 L60 270 Z").Rounded(46), Stone, bulge: 1.3f)
            .Stroke(Svg("M206 150 l40 50 l-18 46 l58 44 M330 330 l-36 30"), new(40, 36, 34), 7, 0.8f)),
        ("ammo_splinter", p => p.Ground(0x9c5f3c)
            .Body(Star(256, 256, 232, 96, 11), Steel).Ball(Iron, 256, 256, 112)),
        ("ammo_fire", p => p.Ground(0xa8431f).Flames().Ball(Cracked(0x5a1c12, 0xffb03a), 256, 306, 136)),
        ("ammo_hollow", p => p.Ground(0x3f9c9a)
            .Icon("wind-slap", Lit(0xcff6f2, 0.5f), 190, 300, 430, 180, line: 0)
            .Body(Ring(286, 240, 152, 70), Steel).Body(Ring(286, 240, 70, 52), Black, line: 0)),
        ("ammo_burning_ice", p => p.Ground(0x2b62b8).Flames(0x3fa8ff, 0xd6f6ff).Ball(Ice, 256, 306, 136)),
        ("ammo_confetti", p => p.Ground(0xb04a9e)
            .Ball(Dyed(0xf4f0e4, 0.6f), 250, 276, 150)
            .Inside(Disc(250, 276, 150), q => q.Body(Line("M60 330 L440 150", 44), Dyed(0xe8435a), line: 0)
            .Body(Line("M90 420 L470 240", 44), Dyed(0x35a8e0), line: 0)
                .Body(Line("M30 240 L410 60", 44), Dyed(0xf2c230), line: 0))
            .Body(Box(90, 96, 44, 22, 4), Dyed(0xf2c230)).Body(Star(420, 96, 46, 20, 5), Dyed(0xf2c230))
            .Body(Disc(80, 170, 18), Dyed(0x7be05a)).Body(Box(438, 400, 50, 22, 6), Dyed(0x7be05a))
            .Body(Disc(360, 64, 16), Dyed(0x35a8e0))
            .Body(Disc(84, 440, 20), Dyed(0xe8435a))),
        ("ammo_explosive", p => p.Ground(0xc77a24).Bomb(Black)),
        ("ammo_flare", p => p.Ground(0x5b3f9c, rays: 0.5f).Glow(256, 256, 250, 0xfff0b0)
            .Body(Star(256, 256, 214, 84, 8), Lit(0xffd860)).Ball(Glare, 256, 256, 84).Sparks(0xff8fd0, 9, 4)),
        ("ammo_shrapnel", p => p.Ground(0x6f8a4f)
            .Body(Svg("M166 446 V210 Q170 98 256 44 Q342 98 346 210 V446 Z").Placed(256, 262, 1, 24), Brass)
            .Body(Svg("M170 190 Q182 96 256 44 Q330 96 342 190 Z").Placed(256, 262, 1, 24), Steel)
            .Body(Box(256, 410, 200, 34, 6).Placed(256, 262, 1, 24), Copper)
            .Body(Box(256, 226, 192, 20, 4).Placed(256, 262, 1, 24), Copper)),
        ("ammo_reinforced_explosive", p => p.Ground(0x97704a).Bomb(Black)
            .Inside(Disc(244, 284, 148), q => q.Body(Box(244, 284, 40, 300), Steel).Body(Box(244, 284, 300, 40), Steel))
            .Body(Disc(244, 284, 24), Brass).Body(Disc(244, 180, 11), Brass).Body(Disc(244, 388, 11), Brass)
            .Body(Disc(140, 284, 11), Brass).Body(Disc(348, 284, 11), Brass)),
        ("ammo_upgraded_explosive", p => p.Ground(0xd8952e).Bomb(Forged(0xa02a20, 0.7f)).Better(2)),
        ("ammo_upgraded_shrapnel", p => p.Ground(0x4f8a6c)
            .Body(Svg("M186 446 V230 Q190 118 256 64 Q322 118 326 230 V446 Z").Placed(180, 250, 0.92f, -8), Gold)
            .Body(Svg("M186 446 V230 Q190 118 256 64 Q322 118 326 230 V446 Z").Placed(316, 268, 0.92f, 14), Gold)
            .Body(Svg("M190 210 Q200 114 256 64 Q312 114 322 210 Z").Placed(316, 268, 0.92f, 14), Forged(0xb83030)).Better(2)),
        ("ammo_ice", p => p.Ground(0x2f8fb0).Body(Star(256, 256, 236, 90, 6), Ice)
            .Body(Star(256, 256, 170, 76, 6, 0.52f), Dyed(0xd8f6ff, 1)).Ball(Ice, 256, 256, 84)),
        ("ammo_reavling", p => p.Ground(0x8c2436).Icon("crossed-bones", Bone, 256, 268, 480).Bomb(Forged(0x5a1420, 0.7f), 248, 280, 118)),
        ("ammo_hard_boiled", p => p.Ground(0xc9a63a)
            .Body(Svg("M256 72 C360 72 408 220 408 306 C408 396 340 446 256 446 C172 446 104 396 104 306 C104 220 152 72 256 72 Z"),
                Forged(0xbfc4c8, 0.8f), bulge: 1.3f)
            .Body(Svg("M104 292 L150 252 L190 304 L236 244 L284 306 L330 250 L370 300 L407 268 C409 330 404 446 256 446 C108 446 101 " +
                "330 104 292 Z"), Dyed(0xfff6e0, 0.6f), line: 6)
            .Ball(Dyed(0xffb21e, 0.8f), 256, 372, 46)),
        ("ammo_crystal_rounds", p => p.Ground(0x7a3fae)
            .Icon("crystal-growth", [Amethyst, Dyed(0xff7ad0, 1), Sapphire, Amethyst], 256, 250, 460).Sparks(0xffc0ff, 6, 9)),
        ("ammo_depth_charge", p => p.Ground(0x1c78a8)
            .Body(Box(256, 256, 250, 350, 30).Placed(256, 262, 1, -24), Forged(0x8aa478, 0.5f, Grain.Hammered))
            .Body(Box(256, 126, 274, 40, 12).Placed(256, 262, 1, -24), Iron)
            .Body(Box(256, 386, 274, 40, 12).Placed(256, 262, 1, -24), Iron)
            .Body(Box(256, 256, 270, 78, 6).Placed(256, 262, 1, -24), Dyed(0xffc830))
            .Ball(Glass, 436, 110, 38).Ball(Glass, 454, 216, 22).Ball(Glass, 70, 424, 34).Ball(Glass, 56, 330, 18)),
        ("ammo_kraken_poison", p => p.Ground(0x3f8f3a).Ball(Cracked(0x1f5a2a, 0xb8ff4a), 226, 240, 150)
            .Icon("suckered-tentacle", Dyed(0x9a4fc0, 0.7f), 320, 290, 400)),
        ("ammo_pyre", p => p.Ground(0x8a4a2a).Flames(0xff8a22, 0xffe070, 256, 190, 430)
            .Body(Box(256, 400, 380, 62, 26).Placed(256, 256, 1, 14), DarkOak)
            .Body(Box(256, 400, 380, 62, 26).Placed(256, 256, 1, -14), Oak)),
        ("ammo_skull", p => p.Ground(0x4c5468).Icon("death-skull", Bone, 256, 262, 420)),
        ("ammo_bloodfyre", p => p.Ground(0x6e1030).Flames(0xe0143c, 0xff8fa0).Ball(Cracked(0x2c0610, 0xff3050), 256, 312, 124)),
        ("ammo_shell_shock", p => p.Ground(0x2fa39a).Icon("nautilus-shell", [Dyed(0xf4d2a8, 0.6f), Dyed(0xe89a6a, 0.6f)], 240, 272, 400)
            .Icon("electric", Lit(0xffee60, 0.9f), 390, 150, 250, 14)),
        ("ammo_aer", p => p.Ground(0x3f8fa8).Ball(Dyed(0xeaf8ff, 0.8f), radius: 176)
            .Inside(Disc(256, 262, 176), q => q.Icon("fluffy-swirl", Dyed(0x3f8fe0, 0.5f), 256, 262, 350, line: 0))),
        ("ammo_aqua", p => p.Ground(0x1f6fc4).Ball(Dyed(0x2a8cf0, 1))
            .Inside(Disc(256, 262, 158), q => q.Icon("wave-crest", Dyed(0xd8f4ff, 0.8f), 262, 300, 330))
            .Icon("drop", Dyed(0x6fc8ff, 1), 430, 110, 110)),
        ("ammo_ignis", p => p.Ground(0xd0521c).Ball(Dyed(0xc42a12, 0.8f)).Icon("small-fire", Lit(0xffc83a, 0.85f), 256, 250, 260)),
        ("ammo_terra", p => p.Ground(0x8a6a3a).Ball(new(Colour.Hex(0xb07a48), 0, 0.1f, Grain.Stone), radius: 176)
            .Icon("oak-leaf", Dyed(0x7ad83a, 0.4f), 256, 256, 310)),
        ("ammo_pumpkin", p => p.Ground(0x4a2f78).Glow(256, 280, 230, 0xff9a20, 0.7f)
            .Icon("pumpkin", [Dyed(0xf28a1c, 0.5f), Dyed(0xe0741a, 0.5f), Dyed(0xe0741a, 0.5f), Dyed(0xc85f14, 0.5f),
                Dyed(0xc85f14, 0.5f), Dyed(0x5a8a2c)], 256, 262, 440)
            .Body(Poly(180, 240, 226, 240, 203, 200), Lit(0xffe860)).Body(Poly(286, 240, 332, 240, 309, 200), Lit(0xffe860))
            .Body(Svg("M160 296 L196 312 L220 296 L256 316 L292 296 L316 312 L352 296 Q330 372 256 372 Q182 372 160 296 Z"),
                Lit(0xffe860))),
        ("ammo_snow", p => p.Ground(0x6fa8d8, 0x24487c).Ball(new(Colour.Hex(0xf2f8ff), 0, 0.2f, Grain.Stone))
            .Icon("snowflake-2", Dyed(0x4f9fe0, 0.6f), 256, 262, 210)
            .Body(Disc(80, 110, 16), Pearl).Body(Disc(430, 90, 20), Pearl).Body(Disc(440, 420, 14), Pearl)),
        ("ammo_soccer", p => p.Ground(0x3f9a3a).Ball(Ink).Icon("soccer-ball", [Dyed(0xf6f6f0, 0.5f)], 256, 262, 318, line: 0)),
        ("ammo_upgraded_soccer", p => p.Ground(0xb8862a, rays: 0.4f).Ball(Ink).Icon("soccer-ball", [Gold], 256, 262, 318, line: 0)
            .Better(2)),
        ("ammo_heartbreaker", p => p.Ground(0xb03a62).Icon("broken-heart", Dyed(0xff4f78, 0.9f), 256, 270, 410).Glint(150, 150, 50)),
        ("ammo_rift", p => p.Ground(0x4a2ab0).Icon("vortex", Lit(0xb48aff, 0.4f), 256, 256, 440, line: 0).Glow(256, 256, 170, 0xff60ff)
            .Ball(Ink, 256, 256, 74).Glint(256, 256, 60, 0xffd0ff)),
        ("ammo_scrap", p => p.Ground(0x3f8a8a).Icon("big-gear", Forged(0xe07a3a, 0.5f, Grain.Hammered), 206, 216, 370)
            .Body(ItemIcons.Nut(366, 366, 116), Silver, 26)),
        ("ammo_voodoo", p => p.Ground(0x4f7f56).Ball(new(Colour.Hex(0xb08a58), 0, 0.1f, Grain.Cloth), 250, 276, 150)
            .Stroke(Svg("M178 230 l44 44 m0 -44 l-44 44 M280 230 l44 44 m0 -44 l-44 44"), new(24, 16, 20), 15)
            .Stroke(Svg("M180 342 q70 34 140 0 M210 336 v34 M250 342 v34 M290 336 v34"), new(24, 16, 20), 11)
            .Body(Line("M330 170 L436 60", 12), Steel).Ball(Ruby, 440, 56, 26)),
        ("ammo_voodoo_blast", p => p.Ground(0xa86a1e).Body(Star(256, 256, 244, 140, 12), Lit(0xffb030, 0.7f))
            .Icon("voodoo-doll", [Dyed(0x4f9a56, 0.3f, Grain.Cloth), Steel], 256, 262, 360)),
        ("ammo_voodoo_doom", p => p.Ground(0x2c2440).Glow(256, 250, 240, 0x7cff5a, 0.55f)
            .Icon("daemon-skull", [Dyed(0x9fe060, 0.4f)], 256, 256, 420)),
        ("ammo_soul_eater", p => p.Ground(0x1f7a78).Icon("ghost", Lit(0xbffff0, 0.35f), 256, 256, 420)
            .Glow(256, 256, 220, 0x60ffe0, 0.4f)),
        ("ammo_lava", p => p.Ground(0x5c2018).Ball(Lava, 256, 226, 150).Halo(Disc(256, 236, 130), 0xff5a10, 40, 0.5f)
            .Body(Svg("M112 260 Q150 300 176 268 Q206 250 224 292 Q250 330 282 284 Q320 250 344 290 Q376 310 402 256 V350 Q396 400 372 " +
                "350 Q350 310 336 360 Q330 470 300 470 Q272 470 276 380 Q250 330 232 376 Q222 430 200 424 Q180 420 180 360 Q160 320 " +
                "142 356 Q118 380 112 320 Z"),
                Lit(0xff8a1e, 0.55f))),
        ("ammo_repair", p => p.Ground(0x4a8f4f).Ball(Dyed(0xdca860, 0.2f, Grain.Wood), 240, 276, 166)
            .Icon("claw-hammer", [Silver, Steel, Mahogany], 278, 246, 400).Cross(92, 100, 58)),
        ("ammo_repair_2", p => p.Ground(0x2f9f7f).Ball(Mahogany, 240, 276, 166)
            .Icon("claw-hammer", [Gold, Gold, Sailcloth], 278, 246, 400).Cross(92, 100, 58).Better(2)),
    ];
}
