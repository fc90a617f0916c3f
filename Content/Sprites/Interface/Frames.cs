/*
 * Holds the settings of the stretchable interface plates and offers them as pairs of a picture
 * name and a painting action. Each row of the private table builds one Frame, naming only what
 * differs from the defaults there, and All binds that Frame's Paint method to the row's key. The
 * number in parentheses scales the whole ornament: a line of 2 sets the rim's centre 5.2 pixels
 * from the picture's edge, a line of 4 sets it 10.4 pixels in. Changing it therefore moves and
 * thickens the rim, brackets and studs together.
 */
namespace Harrowdeep.Content;

/// Plates, slots and buttons that stretch. The line is how many pixels of the picture are about one on the screen.
static class Frames
{
    // csharpier-ignore
    static readonly (string Key, Frame Frame)[] plates =
    [
        ("HudV3/hud3_cmd_panel",       new(3.4f) { Studs = true, Fill = 0.86f }),
        ("HudV3/hud3_bar_panel",       new(4) { Corner = 2, Fill = 0.88f }),
        ("HudV3/hud3_slot",            new(7) { Corner = 3.4f, Top = 0x2c4670, Bottom = 0x0e1a2e, Fill = 0.96f, RimWidth = 1.5f,
            Brackets = false }),
        ("HudV3/hud3_minimap_frame",   new(3.4f) { Corner = 4, Band = 17.5f, Top = 0x1d3a66, Rim = Substance.Gold, RimWidth = 2,
            Studs = true }),

        ("HudV3/hud3_corners",         new(3.8f) { IsBare = true }),

        ("HudV3/ledger_window",        new(2) { Studs = true, Fill = 0.97f, Rim = Substance.Gold, RimWidth = 2.2f }),
        ("HudV3/ledger_card",          new(2) { Brackets = false, Top = 0x1a2c49, Bottom = 0x101c31, Fill = 0.88f, RimWidth = 1.2f }),
        ("HudV3/ledger_card_warm",     new(2) { Brackets = false, Top = 0x3a3340, Bottom = 0x1a1a28, Fill = 0.90f, RimWidth = 1.2f }),
        ("HudV3/ledger_row",           new(2) { Brackets = false, Top = 0x16263f, Bottom = 0x0e1a2e, Fill = 0.85f, RimWidth = 1 }),
        ("HudV3/ledger_plate",         new(2.4f) { Top = 0x1c3356, Fill = 0.93f }),
        ("HudV3/ledger_button",        new(2.6f) { Top = 0xa03a2c, Bottom = 0x4a1414, Fill = 1, Rim = Substance.Gold, Shine = 0xff9a70 }),
        ("HudV3/ledger_button_teal",   new(2.6f) { Top = 0x2f8a8a, Bottom = 0x0e3a44, Fill = 1, Rim = Substance.Gold, Shine = 0x8af0e0 }),
        ("HudV3/set_button_green",     new(2.6f) { Top = 0x4a9a4a, Bottom = 0x164a24, Fill = 1, Rim = Substance.Gold, Shine = 0xa8ff9a }),

        ("HudV3/menu_window",          new(2) { Studs = true, Fill = 0.96f, Rim = Substance.Gold, RimWidth = 2 }),
        ("HudV3/menu_titlebar",        new(2.2f) { Top = 0x34578a, Bottom = 0x12213a, Fill = 1, Rim = Substance.Gold, Shine = 0x6fa0e0 }),
        ("HudV3/menu_cell",            new(2.7f) { Brackets = false, Top = 0x1e3354, Bottom = 0x0f1b30, Fill = 0.94f, RimWidth = 1.3f }),
        ("HudV3/menu_cell_hi",         new(2.7f) { Top = 0x4a6a9a, Bottom = 0x1d3150, Fill = 0.98f, Rim = Substance.Gold,
            Shine = 0xffd98a }),
        ("HudV3/set_keyfield",         new(3.2f) { Corner = 5, Brackets = false, Top = 0x2a4268, Bottom = 0x14223a, Fill = 1 }),

        ("HudV2/T_HudBarFrame",        new(1.8f) { Fill = 0.30f, Brackets = false, RimWidth = 1.7f }),
        ("HudV2/T_HudSlot",            new(2.4f) { Fill = 0.94f, Top = 0x2c4670, Brackets = false }),
        ("HudV2/T_HudSlotBar",         new(1.8f) { Fill = 0.94f, Top = 0x2c4670, Brackets = false }),

        ("Login/T_LoginPanel",         new(2.2f) { Studs = true, Fill = 0.93f, Rim = Substance.Gold, RimWidth = 2.4f, Corner = 5 }),
        ("Login/T_LoginField",         new(1.6f) { Brackets = false, Top = 0x0a1424, Bottom = 0x14233c, Fill = 0.92f, Corner = 4 }),
        ("Login/T_LoginFieldFocus",    new(1.6f) { Brackets = false, Top = 0x12233e, Bottom = 0x1d3558, Fill = 0.96f, Corner = 4,
            Rim = Substance.Gold, RimWidth = 2, Shine = 0xffd070 }),
        ("Login/T_LoginFieldError",    new(1.6f) { Brackets = false, Top = 0x2a1018, Bottom = 0x3c1a20, Fill = 0.95f, Corner = 4,
            Rim = Substance.Forged(0xe04a3a), RimWidth = 2, Shine = 0xff5040 }),

        ("UI/T_BarFrameRound",         new(1.8f) { Brackets = false, Top = 0x060c18, Bottom = 0x0e1a2e, Fill = 0.85f, Corner = 17,
            RimWidth = 1.8f }),
    ];

    /// <summary>
    /// Static fields are set in the order they are written, so this must stay below plates; above
    /// it, plates would still be null and Select would throw. Nothing is painted here: each
    /// delegate keeps hold of its own Frame, and the drawing happens when a caller passes in a
    /// Painting. Paint only reads the Frame's fields, so one delegate can be called repeatedly with
    /// the same settings. The rows keep their order, and a key is passed on unchanged as the
    /// picture's name.
    /// </summary>
    public static readonly (string Name, Action<Painting> Paint)[] All = [.. plates.Select(p => (p.Key, (Action<Painting>)p.Frame.Paint))];
}
