/*
 * Pairs the name of each action bar picture with a delegate that paints it, so nothing is drawn
 * until a caller runs that delegate on a Painting. Each one lays its ground first and chains
 * shapes over it, and later calls cover earlier ones: the red cross of bar_cancel has to follow
 * the cannon it strikes out. The harpoon takes its barbs from ItemIcons, so a change there shows
 * here as well.
 */
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// Orders on the action bar: brass and steel on the ship's navy blue.
static class CommandIcons
{
    /// <summary>
    /// The ground shared by every order but bar_attack, whose red sets it apart; a new value
    /// recolours all the others together.
    /// </summary>
    const uint Navy = 0x41669c;

    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("bar_attack",    p => p.Ground(0x9a3f36).Icon("cannon-shot", [Lit(0xffa030, 0.75f), Iron, Brass, Iron], 256, 256, 470)),
        ("bar_cancel",    p => p.Ground(Navy).Icon("cannon", [Silver, Brass], 256, 262, 430)
            .Body(Line("M96 96 L416 416 M416 96 L96 416", 40), Dyed(0xe03a30, 0.7f))),
        ("bar_board",     p => p.Ground(Navy).Body(Line("M40 470 Q120 500 150 410 T250 330", 24), Rope)
            .Body(Joined(Line("M206 306 L330 182", 40), Line("M330 182 Q372 60 250 70", 36), Line("M330 182 Q452 140 442 262", 36),
                Line("M330 182 Q410 102 452 60", 36), Ring(196, 316, 44, 20)), Steel)),
        ("bar_harpoon",   p => p.Ground(Navy).Harpoon(ItemIcons.Barbs, Steel, Oak)),
        ("bar_items",     p => p.Ground(Navy).Icon("knapsack", [Leather, Leather, Brass, Brass], 256, 262, 430)),
        ("bar_maps",      p => p.Ground(Navy).Icon("treasure-map", [Paper, DarkOak, DarkOak, Dyed(0xc03020)], 256, 256, 440)),
        ("bar_buffs",     p => p.Ground(Navy).Icon("round-bottom-flask", [Glass, Lit(0x6cff80, 0.3f)], 210, 270, 420)
            .Better(3, 400, 320)),
        ("bar_materials", p => p.Ground(Navy).Icon("wooden-crate", [Oak, DarkOak], 256, 256, 420)),
        ("bar_repair",    p => p.Ground(Navy).Icon("claw-hammer", [Steel, Iron, Oak], 256, 256, 430).Cross(386, 386, 70)),
    ];
}
