/*
 * Pairs each cannon's name with a delegate that paints it when run. Gun does the common work,
 * laying down carriage, barrel, bands and wheels, and Mender wraps it for the repair guns,
 * deriving size and stars from a grade. What has to lie behind the gun, such as the fire of Muzzle
 * or the blades of Spikes, is painted in the argument passed to Gun; emblems, glows and the weight
 * are chained after it and lie in front. All helpers draw on the one Painting they receive.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// Every cannon as it stands on deck, aimed up and to the right.
static class GunIcons
{
    /// <summary>
    /// The angle given to Placed for barrels and spikes alike. Emblems and glows near a muzzle have
    /// fixed positions of their own, so they must be moved by hand if this changes.
    /// </summary>
    const float Aim = 62;
    /// <summary>
    /// Where the middle of an upright barrel, at 256, comes to rest on the picture.
    /// </summary>
    const float PivotX = 236,
        PivotY = 236;

    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("cannon_pdr8",  p => Gun(p.Ground(0x7c8fa0), Iron, 250, 40, Rust, Oak).Weight("8")),
        ("cannon_pdr12", p => Gun(p.Ground(0x8a9a6a), Iron, 290, 46, Black, DarkOak).Weight("12")),
        ("cannon_pdr16", p => Gun(p.Ground(0xa08a62), Black, 320, 50, Iron, Oak).Weight("16")),
        ("cannon_pdr20", p => Gun(p.Ground(0x5f8fa8), Black, 340, 54, Brass, DarkOak).Weight("20")),
        ("cannon_pdr24", p => Gun(p.Ground(0xa0705a), Iron, 370, 60, Brass, Dyed(0xa03a2a, 0.3f, Grain.Wood)).Weight("24")),
        ("cannon_pdr30", p => Gun(p.Ground(0x4f8a7a), Bronze, 420, 56, Brass, Oak).Weight("30")),
        ("cannon_pdr50", p => Gun(p.Ground(0x3f6ab0), Brass, 420, 66, Gold, Mahogany).Weight("50")),
        ("cannon_pdr55", p => Gun(p.Ground(0x6a4a9a), Steel, 420, 68, Gold, Dyed(0x2a4a7a, 0.3f, Grain.Wood)).Weight("55")),
        ("cannon_pdr60", p => Gun(p.Ground(0x9a3a3a), Black, 430, 74, Gold, Mahogany).Weight("60")),

        ("cannon_admiral", p => Gun(p.Ground(0x2a4a8a, rays: 0.35f), Gold, 430, 70, Silver, Dyed(0x24407c, 0.5f, Grain.Wood))
            .Icon("anchor", Gold, 112, 120, 170)),
        ("cannon_firestorm", p => Gun(Muzzle(p.Ground(0xb8481c), 0xff6a10, 0xffe070), Dyed(0xb02a1a, 0.8f), 400, 66, Brass, Black)),
        ("cannon_doomhammer", p => Gun(p.Ground(0xa8b4c8, 0x2a3450), Forged(0x4a5468), 380, 92, Lit(0xff8a30, 0.5f), Forged(0x8a3a24, 0.5f))
            .Icon("thor-hammer", [Silver, Gold], 126, 128, 236, mirrored: true)),
        ("cannon_thunderbolt", p => Gun(p.Ground(0x2f56b8), Silver, 440, 60, Sapphire, Dyed(0x2a3a6a, 0.4f, Grain.Wood))
            .Icon("power-lightning", Lit(0xffee60, 0.9f), 120, 136, 210)),
        ("cannon_voodoo", p => Gun(p.Ground(0x3a6a3a), Forged(0x3a5a48), 390, 68, Bone, DarkOak).Glow(394, 130, 130, 0x80ff60, 0.9f)
            .Icon("fanged-skull", Lit(0xa8ff80, 0.25f), 118, 132, 180)),
        ("cannon_devastator", p => Gun(Spikes(p.Ground(0x8a3a50), Steel), Iron, 400, 76, Steel, Black)),
        ("cannon_painbringer", p => Gun(Spikes(p.Ground(0x5a1a24), Ruby), Forged(0x7a1a2a), 410, 66, Black, Black)
            .Icon("drop", Ruby, 116, 140, 130)),
        ("cannon_rift", p => Gun(p.Ground(0x4a2a9a), Forged(0x6a50c0), 400, 64, Lit(0xe080ff), Black).Glow(392, 128, 150, 0xe070ff)
            .Icon("vortex", Lit(0xe8a0ff, 0.6f), 396, 126, 190, line: 0)),
        ("cannon_worldbreaker", p => Gun(p.Ground(0x2f7f86), Cracked(0x6a5a48, 0xffb040), 380, 90, Stone, Stone)
            .Icon("rock", Stone, 108, 120, 150)),
        ("cannon_bastion", p => Gun(p.Ground(0x6a8aa8), Stone, 380, 84, Iron, Stone)
            .Icon("white-tower", Dyed(0xd8d0c0, 0.2f, Grain.Stone), 116, 140, 210)),
        ("cannon_overlord", p => Gun(p.Ground(0x7a2a8a, rays: 0.35f), Forged(0x5a2a7a), 430, 74, Gold, Black)
            .Icon("queen-crown", [Gold, Ruby], 116, 120, 190)),
        ("cannon_lava", p => Gun(p.Ground(0x56609a), Lava, 400, 78, Lit(0xff9020, 0.7f), Black).Glow(392, 130, 150, 0xff7020)),
        ("cannon_steambrass", p => Gun(p.Ground(0x3f8a8a), Copper, 420, 70, Brass, Brass)
            .Body(Joined(Disc(396, 84, 46), Disc(440, 120, 38), Disc(440, 58, 40)), Dyed(0xeef4f4, 0.1f), line: 6)
            .Icon("big-gear", Brass, 116, 130, 190)),
        ("cannon_deathbringer", p => Gun(p.Ground(0x343a48), Bone, 420, 70, Black, Black).Icon("death-skull", Bone, 116, 130, 180)),

        ("cannon_repair1", p => Mender(p.Ground(0x5a9a4a), Oak, Iron, 1)),
        ("cannon_repair2", p => Mender(p.Ground(0x3a9a7a), Copper, Iron, 2)),
        ("cannon_repair3", p => Mender(p.Ground(0x3a8aa8), Steel, Brass, 3)),
        ("cannon_repair4", p => Mender(p.Ground(0x5a6ab8), Silver, Emerald, 4)),
        ("cannon_repair5", p => Mender(p.Ground(0xb0903a), Gold, Emerald, 5)),
    ];

    /// Carriage, wheels and a barrel of a length and a half width at its breech.
    static Painting Gun(Painting p, Substance barrel, float length, float girth, Substance bands, Substance carriage)
    {
        // Barrel parts are built upright around x 256, muzzle at the top, and go through here to
        // be aimed together. Carriage and wheels skip it and stay level.
        SKPath Part(SKPath path) => path.Placed(PivotX, PivotY, 1, Aim);
        // Splits the length 60 to 40 about 256, so a longer gun grows mostly forward and stays
        // seated on its carriage. A length of 400 gives top 16 and end 416; 440 gives a top of -8,
        // which is no matter before the turn.
        var (top, end) = (256 - length * 0.60f, 256 + length * 0.40f);
        // The carriage comes first so that the barrel rests over it. Its size is the same for
        // every gun, whatever the length or girth.
        p.Body(Poly(60, 420, 60, 352, 128, 352, 128, 306, 206, 306, 206, 262, 330, 262, 366, 420).Rounded(14), carriage, 26);
        // The knob behind the breech, which adds 0.96 of the girth beyond end.
        p.Body(Part(Disc(256, end + girth * 0.52f, girth * 0.44f)), barrel, bulge: 1.3f);
        // The outline, as heights with half widths from muzzle to breech: a lip, a narrow neck,
        // then a steady swell to the full girth. Heights must keep rising, so top + 46 has to stay
        // above the 256 point; the shortest gun, at 250, has it at 152.
        p.Body(
            Part(
                Turned(256, (top, girth * 0.82f), (top + 20, girth * 0.86f), (top + 46, girth * 0.62f), (256, girth * 0.86f), (end, girth))
                    .Rounded(16)
            ),
            barrel,
            bulge: 1.15f,
            turn: Aim
        );
        // Each band has its share of the way from muzzle to breech and its half width as a part of
        // the girth. These are a little more than the barrel's own width at that point, and 8 is
        // added, so the bands stand out on both sides. Changing the outline means checking them
        // again.
        foreach (var (share, half) in ((float, float)[])[(0.22f, 0.72f), (0.52f, 0.86f), (0.78f, 0.97f), (0.97f, 1.06f)])
            p.Body(Part(Box(256, top + (end - top) * share, girth * half * 2 + 8, 20, 7)), bands, line: 6, shadow: 0);
        // The bore is drawn over the finished barrel and is narrower than its muzzle, which leaves
        // a rim of metal round it.
        p.Flat(Part(Oval(256, top + 5, girth * 0.52f, 11)), Colour.Hex(0x06080e));
        // Wheels come last to cover the carriage's lower edge, which lies on their axle line at
        // 420.
        foreach (var x in (float[])[120, 312])
            p.Body(Disc(x, 420, 54), carriage)
                .Body(Ring(x, 420, 56, 42), Iron, line: 5, shadow: 0)
                .Body(Disc(x, 420, 15), bands, line: 4, shadow: 0);
        return p;
    }

    /// <summary>
    /// Grade sets both size and stars: grade 1 is 326 long with a girth of 60, grade 5 is 430 with
    /// 76.
    /// </summary>
    static Painting Mender(Painting p, Substance barrel, Substance bands, int grade)
    {
        Gun(p, barrel, 300 + 26 * grade, 56 + 4 * grade, bands, Dyed(0x3a7a4a, 0.3f, Grain.Wood)).Cross(112, 124, 72);
        // Stars climb the right edge from the bottom, 56 apart; the fifth stands at y 222.
        for (var i = 0; i < grade; i++)
            p.Body(Star(462, 446 - i * 56, 30, 13, 5), Gold, line: 10);
        return p;
    }

    /// <summary>
    /// The spot is fixed and not worked out from a barrel, so it suits a gun about as long as the
    /// 400 of cannon_firestorm. It must run before Gun to stay behind the barrel.
    /// </summary>
    static Painting Muzzle(Painting p, uint fire, uint heart) => p.Glow(400, 120, 190, fire).Flames(fire, heart, 400, 110, 250);

    /// <summary>
    /// Four flat diamonds, 300 wide, set across the barrel with the same pivot and angle. Painted
    /// before Gun, they have their middles hidden by the barrel, and only the points show at its
    /// sides.
    /// </summary>
    static Painting Spikes(Painting p, Substance metal)
    {
        for (var i = 0; i < 4; i++)
            p.Body(
                Poly(256 - 150, 130 + i * 72, 256, 104 + i * 72, 256 + 150, 130 + i * 72, 256, 156 + i * 72).Placed(PivotX, PivotY, 1, Aim),
                metal,
                line: 8
            );
        return p;
    }

    /// The weight of its shot, cast in brass.
    /// At the lower left: above it stands a gun's level, beside it how many there are.
    static Painting Weight(this Painting p, string pounds) => p.Text(pounds, 116, 410, 158, Dyed(0xffd87c, 0.8f), line: 24);
}
