using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// What helps for a while.
static class BuffIcons
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("buff_damage",  p => p.Ground(0xa85a2a).Icon("beer-stein", [Dyed(0xe09a2c, 0.8f), Bone, Bone, Oak], 256, 262, 430)),
        ("buff_armor",   p => p.Ground(0x5a7a9a).Icon("healing-shield", Steel, 256, 262, 440, edge: 34).Body(Disc(130, 120, 16), Brass)
            .Body(Disc(382, 120, 16), Brass).Body(Disc(256, 420, 16), Brass)),
        ("buff_speed",   p => p.Ground(0x4aa0c8).Icon("sail", [Sailcloth, DarkOak], 290, 260, 400)
            .Body(Line("M40 170 Q110 150 160 176 M24 262 Q100 236 156 262 M50 352 Q110 330 160 350", 20), Lit(0xd8f8ff, 0.5f), line: 6)),
        ("buff_regen",   p => p.Ground(0x4a9a4a).Icon("hammer-nails", [Oak, Silver, Silver], 240, 266, 400).Cross(404, 120, 64)),
        ("act_keen_powder", p => p.Ground(0xa86a3a).Icon("powder-bag", [Sailcloth, Black, Rope, Sailcloth], 256, 256, 430)),
        ("act_scatter_charge", p => p.Ground(0x4f7a9a)
            .Body(Line("M30 130 L190 250 M150 40 L320 170 M40 300 L150 384 M300 60 L420 150", 22), Lit(0xcfe8ff, 0.4f), line: 4,
                shadow: 0)
            .Ball(Steel, 226, 272, 62).Ball(Iron, 352, 198, 66).Ball(Iron, 180, 402, 56).Ball(Steel, 432, 172, 40)
            .Ball(Iron, 366, 376, 72)),
        ("act_bronze_plates", p => p.Ground(0x2a7a9a).Icon("layered-armor", [Bronze, Copper], 256, 262, 430)),
        ("act_coated_plates", p => p.Ground(0x7a8a4a).Icon("lamellar", [Forged(0x2fa89a), Forged(0x2fa89a), Steel], 256, 262, 430)),
        ("act_super_plates",  p => p.Ground(0x8a5ab0, rays: 0.35f).Icon("chest-armor", [Gold, Gold, Silver], 256, 262, 430)
            .Glint(370, 120, 80)),
        ("act_hawkeye_lens",  p => p.Ground(0x3a7f96).Icon("spyglass", [Brass, DarkOak, Brass, Brass, Glass], 256, 256, 450)
            .Ball(Glass, 396, 402, 50).Glint(400, 396, 60)),
        ("act_red_fury",   p => p.Ground(0x8a1420).Icon("fangs", [Bone], 256, 256, 430).Icon("drop", Ruby, 256, 392, 110)),
        ("act_reckless",   p => p.Ground(0xc05a1a).Flames(0xff6a10, 0xffc040, 256, 210, 480)
            .Icon("sharped-teeth-skull", Bone, 256, 310, 300)),
        ("act_gale_stone", p => p.Ground(0x5ab0a8).Icon("feathered-wing", Pearl, 330, 190, 330)
            .Body(Svg("M90 300 L150 196 L270 190 L336 290 L290 410 L150 420 Z")
            .Rounded(36), Dyed(0x6fa8c8, 0.4f, Grain.Stone), bulge: 1.2f)
            .Icon("fluffy-swirl", Lit(0xd8fcff, 0.6f), 212, 310, 150, line: 5)),
        ("act_tempest_stone", p => p.Ground(0x4a4f86)
            .Body(Svg("M90 290 L160 150 L330 120 L420 250 L380 400 L210 440 Z")
            .Rounded(40), Dyed(0x6f7fa8, 0.5f, Grain.Stone), bulge: 1.2f)
            .Icon("electric", Lit(0xffee60, 0.9f), 256, 280, 290, 8).Glow(256, 280, 200, 0x80a0ff, 0.4f)),
        ("act_votive_lantern", p => p.Ground(0x7a5a3a).Glow(256, 130, 220, 0xffb040).Icon("candle-light", [Wax, Flame], 256, 262, 450)),
        ("act_candle_2",   p => p.Ground(0x9a4a6a).Glow(256, 130, 230, 0xffb040)
            .Icon("lit-candelabra", [Gold, Flame, Flame, Flame, Wax], 256, 262, 450)),
        ("act_lucky_figurehead", p => p.Ground(0x5a9ad8).Icon("snowman", [Pearl, Pearl, Dyed(0xb0303a), DarkOak], 256, 262, 460)),
        ("act_hourglass",  p => p.Ground(0x4a8a9a)
            .Icon("hourglass", [Dyed(0xf0c860, 0.5f), Dyed(0xf0c860, 0.5f), Gold, Gold, DarkOak], 256, 256, 450)),
        ("act_oath",       p => p.Ground(0x4a7a4a)
            .Icon("shaking-hands", [Dyed(0xe0b088, 0.3f), Dyed(0x2f5a9a), Dyed(0xa03030), Dyed(0x9a6a48, 0.3f)], 256, 262, 460)),
        ("act_mercy",      p => p.Ground(0x7ab0d8, rays: 0.35f).Icon("peace-dove", [Pearl, Emerald, Pearl], 256, 262, 460)),
        ("act_tortuga_light", p => p.Ground(0x2f4a5a).Glow(256, 270, 240, 0x60ff90)
            .Icon("old-lantern", [Iron, Iron, Iron, Lit(0x9cffb0, 0.8f)], 256, 256, 470)),
        ("act_admin_tortuga", p => p.Ground(0x5a2a8a).Glow(256, 290, 240, 0xd070ff)
            .Icon("old-lantern", [Gold, Gold, Gold, Lit(0xe8a0ff, 0.8f)], 256, 290, 400).Icon("queen-crown", Gold, 256, 74, 130)),
        ("act_dragon_powder", p => p.Ground(0xb03a1a)
            .Icon("powder-bag", [Dyed(0xa02a20, 0.3f, Grain.Cloth), Dyed(0xff8a2a), Gold, Dyed(0xa02a20, 0.3f, Grain.Cloth)], 256,
                256, 440).Icon("dragon-head", Gold, 256, 356, 150, line: 8)),
        ("act_windstorm",  p => p.Ground(0x7a8a9a).Icon("tornado", Dyed(0xe4eef4, 0.5f), 256, 256, 450)),
        ("act_stormforce", p => p.Ground(0x3a4a9a).Icon("fluffy-cloud", Dyed(0x9ab0d8, 0.4f), 256, 200, 360)
            .Icon("power-lightning", Lit(0xffee60, 0.9f), 270, 370, 250)),
        ("act_pumpkin_power", p => p.Ground(0x2f5a3a).Glow(256, 300, 240, 0xff9020)
            .Icon("pumpkin-lantern", [Dyed(0xf08a1c, 0.5f), Lit(0xffe860), Lit(0xffe860)], 256, 262, 440)),
        ("act_winter_lights", p => p.Ground(0x24407a).Icon("pine-tree", Dyed(0x2f8a5a, 0.2f), 256, 270, 430).Star(256, 70, 50)
            .Lamps(0xff5a5a, (210, 190), (316, 330), (180, 400)).Lamps(0xffe060, (290, 210), (190, 300), (330, 420))
            .Lamps(0x60c8ff, (256, 270), (256, 370))),
        ("act_ogoun_blessing", p => p.Ground(0xb88a2a, rays: 0.4f).Icon("crossed-sabres", [Steel, Steel, Ruby, Ruby], 256, 262, 450)),
        ("act_lionheart",  p => p.Ground(0xa83a3a)
            .Body(Svg("M256 452 C60 300 40 210 74 136 C112 62 220 60 256 150 C292 60 400 62 438 136 C472 210 452 300 256 452 Z"), Ruby)
            .Icon("lion", [Gold, Bronze], 256, 236, 230)),
        ("act_bloodlust",  p => p.Ground(0x5a1020).Icon("bestial-fangs", [Dyed(0xd02838, 0.8f)], 256, 256, 450)),
        ("act_unstoppable", p => p.Ground(0x4a90a0).Icon("charging-bull", [Dyed(0xa85a38, 0.4f), Bone, Bone, Flame], 256, 256, 460)),
    ];
}
