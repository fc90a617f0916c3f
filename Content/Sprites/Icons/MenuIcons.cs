/*
 * Holds three tables of named painters: menu signs, event pictures and touch buttons. The menu and
 * touch recipes never call Ground, so whatever lies behind them shows around the figure; the event
 * recipes each begin with Ground and bring their own backing. Nearly all the work is done by Icon,
 * which takes a figure's name, its substances, a middle and a size in the square of 512. Lists
 * repeat a substance where several places need the same one, so keep their order and length when
 * recolouring. Nothing is painted until a delegate is invoked, and where calls are chained the
 * later one lies on top, as the cauldron does over its glow.
 */
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// Signs of the menu's entries: things without a ground, for tiles, titles and buttons of any colour.
static class MenuIcons
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("menu_quests",    p => p.Icon("scroll-quill", [Paper, Dyed(0xc83a2c, 0.3f), DarkOak, Paper], 256, 256, 480)),
        ("menu_crew",      p => p.Icon("pirate-captain", [Dyed(0x2f5288, 0.3f), Dyed(0xe0a078, 0.3f), Bone, DarkOak], 256, 256, 490)),
        ("menu_chandlery", p => p.Icon("pirate-cannon", [DarkOak, Bronze, Iron, Bronze, Brass, Iron], 256, 256, 490)),
        ("menu_decks",     p => p.Icon("packed-planks", [Rope, Oak, DarkOak, Oak, DarkOak, Oak], 256, 256, 470)),
        ("menu_foundry",   p => p
            .Icon("shop", [Oak, Dyed(0xd0402c), Dyed(0x9fd0e8, 0.8f), Dyed(0x3a8a4a), DarkOak, Brass], 256, 256, 480)),
        ("menu_logbook",   p => p.Icon("bookmarklet", [Mahogany, Paper, Paper, Dyed(0x3a8a5a), Paper], 256, 256, 480)),
        ("menu_profile",   p => p.Icon("pirate-hat", [Dyed(0x24406e, 0.3f), Dyed(0xd8402c, 0.3f), Bone], 256, 262, 500)),
        ("menu_rank",      p => p
            .Icon("star-medal", [Dyed(0xb02a30, 0.3f), Gold, Dyed(0x2a5a9a), Pearl, Dyed(0x2a5a9a), Gold], 256, 256, 490)),
        ("menu_guild",     p => p.Icon("knight-banner", [Dyed(0x2a5a9a, 0.3f, Grain.Cloth), Gold, Gold, Gold], 256, 256, 480)),
        ("menu_cauldron",  p => p.Glow(256, 150, 150, 0x60ff80, 0.8f)
            .Icon("cauldron", [Black, Lit(0x7dff8c, 0.6f), Black, Black], 256, 262, 470)),
        ("menu_chart",     p => p.Icon("globe", [Brass, Dyed(0x3a8ac8, 0.7f)], 256, 256, 480)),
        ("menu_settings",  p => p.Icon("ship-wheel", [Oak, Brass], 256, 256, 490)),
        ("menu_admin",     p => p.Icon("queen-crown", [Gold, Ruby], 256, 256, 480)),
        ("menu_chat",      p => p.Icon("talk", [Dyed(0xf0e4c4, 0.3f), Dyed(0x3f86c8, 0.4f)], 256, 256, 490)),
        ("menu_logout",    p => p.Icon("exit-door", [Oak, Dyed(0xffc850, 0.5f), Iron], 256, 256, 480)),
    ];

    /// <summary>
    /// Substances for the caravel of event_raider_armada, in the same five places as the list
    /// written out for event_crimson_crusade: cloth in the first, third and fourth, DarkOak in the
    /// second and a trim in the last. Here the cloth is 0x34303c instead of 0xd03040, and the trim
    /// is a red dye instead of Gold. To recolour the sails, change all three cloth entries
    /// together. Despite its field-like name this is a property: each read builds a new array, so
    /// the painter gets its own list on every run and the order of static initialisers does not
    /// matter.
    /// </summary>
    static Substance[] raider =>
        [Dyed(0x34303c, 0.2f, Grain.Cloth), DarkOak, Dyed(0x34303c, 0.2f, Grain.Cloth), Dyed(0x34303c, 0.2f, Grain.Cloth), Dyed(0xd03030)];

    /// Pictures of sea-wide events, for their cards and posters.
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] Events =
    [
        ("event_notice",          p => p.Ground(0x8f6f3a, rays: 0.3f).Icon("ringing-bell", [Gold], 256, 256, 430)),
        ("event_crimson_crusade", p => p.Ground(0x9a2430, rays: 0.35f)
            .Icon("caravel", [Dyed(0xd03040, 0.2f, Grain.Cloth), DarkOak, Dyed(0xd03040, 0.2f, Grain.Cloth),
                Dyed(0xd03040, 0.2f, Grain.Cloth), Gold], 256, 250, 470)),
        ("event_jolly_roger_day", p => p.Ground(0x4a6a9a).Icon("pirate-flag", [Ink, Bone, Bone, DarkOak], 256, 256, 450)),
        ("event_guild_islands",   p => p.Ground(0x3f9a8a)
            .Icon("tower-flag", [Dyed(0xd8c8a0, 0.1f, Grain.Stone), Dyed(0xd04030, 0.3f)], 256, 250, 450)),
        ("event_raider_armada",   p => p.Ground(0xe08a3a, 0x4a1c2c).Flames(0xff8a1c, 0xffe890, 256, 190, 520)
            .Icon("caravel", raider, 256, 270, 440)),
        ("event_wasp_swarm",      p => p.Ground(0x5aa8e8, 0x1c4a80)
            .Icon("wasp-sting", [Dyed(0xffc81e, 0.6f), Ink, Dyed(0xffc81e, 0.6f), Ink], 256, 256, 460)),
        ("event_gilded_convoy",   p => p.Ground(0x2fd0b8, 0x0c5a64, rays: 0.4f)
            .Icon("queen-crown", [Gold, Ruby], 256, 150, 240).Icon("gold-stack", [Gold], 256, 340, 380)),
        ("event_drowned_vigil",   p => p.Ground(0x1c5a50, 0x06141c).Glow(256, 250, 230, 0x40ff90, 0.7f)
            .Icon("tentacles-skull", [Lit(0x8affb4, 0.55f)], 256, 256, 450)),
        ("event_rimewing_hunt",   p => p.Ground(0x4a7ad0, 0x14204e, rays: 0.25f).Icon("feathered-wing", [Ice], 256, 256, 440)),
    ];

    /// Round buttons of the touch screen.
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] Touch =
    [
        ("ui_cannon_icon", p => p.Icon("cannon-shot", [Lit(0xffa030, 0.75f), Iron, Brass, Iron], 256, 256, 480)),
        ("ui_target_icon", p => p.Icon("crosshair", [Dyed(0xff6a50, 0.6f)], 256, 256, 480)),
        ("ui_stop_icon",   p => p.Icon("anchor", [Silver], 256, 256, 480)),
        ("ui_talk_icon",   p => p.Icon("discussion", [Pearl, Gold, Gold, Dyed(0x3f86c8)], 256, 256, 480)),
        ("ui_chat_icon",   p => p.Icon("chat-bubble", [Dyed(0xf0e4c4, 0.3f)], 256, 256, 470)),
        ("ui_menu_icon",   p => p.Icon("ship-wheel", [Oak, Brass], 256, 256, 490)),
    ];
}
