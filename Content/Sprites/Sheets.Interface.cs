/*
 * Lays out mock screens of the game's interface on one sheet: command panel, top bar, shop window,
 * login, chart and loose plates. Interface gives each panel method a corner, and everything inside
 * a panel is placed by fixed offsets from it, so a panel can be moved by changing one pair of
 * numbers. Stretch draws frames whose borders must keep their size, Draw places plain pictures,
 * and Bar and Text build on them. Later calls paint over earlier ones, so plates come before their
 * icons and words. The pictures are looked up by key and must be loaded beforehand.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// The frames at their size on the screen, with things in them.
static partial class Sheets
{
    static readonly Colour gold = Colour.Hex(0xf6dfa4),
        cream = Colour.Hex(0xece3cd),
        dim = Colour.Hex(0x9da6b4);
    /// <summary>
    /// The typefaces are read from disk at first use and then shared by all calls of Text, which
    /// therefore disposes its font but not the face.
    /// </summary>
    static readonly Lazy<SKTypeface> title = new(() => Face("@expo-google-fonts/cinzel", "700Bold/Cinzel_700Bold.ttf"));
    static readonly Lazy<SKTypeface> body = new(() => Face("@expo-google-fonts/eb-garamond", "500Medium/EBGaramond_500Medium.ttf"));

    /// <summary>
    /// The corners are chosen so that the panels keep clear of each other: the command panel is 212
    /// high and ends at 972 of 1000, and the cauldron in Plates reaches 1630 of 1640. A panel that
    /// grows needs a new corner or a larger sheet.
    /// </summary>
    static SKBitmap Interface() => Sheet(1640, 1000, canvas =>
        {
            CommandPanel(canvas, 20, 760);
            TopBar(canvas, 20, 20);
            Window(canvas, 20, 130);
            LoginPanel(canvas, 800, 20);
            Chart(canvas, 1290, 20);
            Plates(canvas, 790, 560);
        });

    static void CommandPanel(SKCanvas canvas, float x, float y)
    {
        Stretch(canvas, "HudV3/hud3_cmd_panel", 3.4f, x, y, 740, 212);
        Bar(canvas, x + 70, y + 16, 290, 18, 0.72f, 0xc24335, "3 120 / 4 000");
        Bar(canvas, x + 380, y + 16, 290, 18, 0.54f, 0x3d9bd8, "810 / 1 500");
        // The words are the ends of picture keys, and the row decides the start: "chain" in the
        // first becomes HudV2/Bar/ammo_chain, "attack" in the second HudV2/Bar/bar_attack.
        string[][] slots =
        [
            ["chain", "fire", "explosive", "ice", "skull", "lava", "crystal_rounds", "pumpkin", "depth_charge", "aqua"],
            ["attack", "cancel", "board", "harpoon", "items", "maps", "buffs", "materials", "repair"],
        ];
        for (var row = 0; row < 2; row++)
        for (var i = 0; i < slots[row].Length; i++)
        {
            // Slots are 58 wide on a pitch of 62, which leaves gaps of 4. The tenth starts at x +
            // 620 and ends at x + 678, inside the panel's 740.
            var (left, top) = (x + 62 + i * 62, y + 44 + row * 66);
            Stretch(canvas, "HudV3/hud3_slot", 8, left, top, 58, 58);
            Draw(canvas, $"HudV2/Bar/{(row == 0 ? "ammo" : "bar")}_{slots[row][i]}", left + 7, top + 7, 44, 44);
            // Numbers the slots as the keys of a keyboard: 1 to 9, then 10 % 10 = 0 for the tenth.
            Text(canvas, $"{(i + 1) % 10}", left + 8, top + 18, 13, gold, title.Value);
        }
        Draw(canvas, "HudV3/hud3_arrow", x + 20, y + 56, 34, 34);
    }

    static void TopBar(SKCanvas canvas, float x, float y)
    {
        Stretch(canvas, "HudV3/hud3_bar_panel", 4, x, y, 740, 56);
        Draw(canvas, "HudV2/Econ/cur_gold", x + 16, y + 13, 30, 30);
        Text(canvas, "1 284 560", x + 52, y + 35, 20, gold, title.Value);
        Draw(canvas, "HudV2/Econ/cur_pearl", x + 186, y + 14, 28, 28);
        Text(canvas, "18 460", x + 220, y + 35, 20, cream, title.Value);
        // Larger than the bar on purpose of its place: it stands 8 above the bar's top and 28
        // below its foot, so whatever lies under the bar needs that room.
        Draw(canvas, "HudV3/hud3_medallion", x + 324, y - 8, 92, 92);
        Draw(canvas, "HudV3/menu_chat", x + 440, y + 12, 32, 32);
        Text(canvas, "Chat", x + 480, y + 35, 20, gold, title.Value);
        Draw(canvas, "HudV3/menu_logout", x + 600, y + 13, 30, 30);
        Text(canvas, "Leave", x + 636, y + 35, 18, gold, title.Value);
    }

    /// <summary>
    /// Words are set from a left edge by hand and not measured, so a longer title or button label
    /// needs a new offset to stay in the middle.
    /// </summary>
    static void Window(SKCanvas canvas, float x, float y)
    {
        Stretch(canvas, "HudV3/menu_window", 2, x, y, 740, 600);
        Stretch(canvas, "HudV3/menu_titlebar", 2.2f, x + 56, y + 16, 626, 48);
        Text(canvas, "Foundry", x + 330, y + 48, 24, gold, title.Value);
        Draw(canvas, "HudV3/menu_close", x + 686, y + 16, 44, 44);
        (string Icon, string Name, string Text, string Price)[] goods =
        [
            ("HudV2/Econ/cannon_pdr24", "24-Pounder", "The workhorse of every gun deck.", "8 500"),
            ("HudV2/Econ/cannon_thunderbolt", "Thunderbolt", "Storm-forged. The longest reach on the seas.", "6 000"),
            ("HudV2/Econ/sail_square", "Square Rig Sails", "Broad square sails for a following wind.", "15 000"),
            ("HudV2/Bar/act_teleport", "Teleport Compass", "Pick a map, and sail there on a rune.", "40"),
            ("HudV2/Crew/crew_hexwright", "Hexwright", "Ties knots that hold back cannonballs.", "200"),
        ];
        for (var i = 0; i < goods.Length; i++)
        {
            // Rows are 80 high on a pitch of 86. The fifth ends at y + 500, just above the buttons
            // at y + 526; a sixth would run into them.
            var top = y + 76 + i * 86;
            // The second row stands for the chosen one: it gets the highlighted cell here and a
            // gold name below.
            Stretch(canvas, i == 1 ? "HudV3/menu_cell_hi" : "HudV3/menu_cell", 2.8f, x + 20, top, 700, 80);
            Draw(canvas, goods[i].Icon, x + 34, top + 10, 60, 60);
            Text(canvas, goods[i].Name, x + 110, top + 34, 20, i == 1 ? gold : cream, title.Value);
            Text(canvas, goods[i].Text, x + 110, top + 58, 17, dim);
            // The currency goes by row number and not by anything in the goods, so reordering the
            // list means changing this test too.
            Draw(canvas, i is 0 or 2 ? "HudV2/Econ/cur_gold" : "HudV2/Econ/cur_pearl", x + 590, top + 26, 26, 26);
            Text(canvas, goods[i].Price, x + 624, top + 47, 19, gold, title.Value);
        }
        // The f keeps the fraction: 160 / 50f is 3.2, where whole numbers would give 3 and thicker
        // borders.
        Stretch(canvas, "HudV3/set_button_green", 160 / 50f, x + 520, y + 526, 200, 50);
        Text(canvas, "Buy now", x + 572, y + 558, 20, cream, title.Value);
        Stretch(canvas, "HudV3/ledger_button", 160 / 50f, x + 300, y + 526, 200, 50);
        Text(canvas, "Cancel", x + 358, y + 558, 20, cream, title.Value);
        Stretch(canvas, "HudV3/ledger_plate", 160 / 44f, x + 20, y + 530, 250, 44);
        Draw(canvas, "HudV2/Econ/badge_level", x + 30, y + 524, 54, 54);
        Text(canvas, "24", x + 46, y + 558, 19, cream, title.Value);
        Text(canvas, "Captain level", x + 96, y + 558, 17, gold, title.Value);
    }

    static void LoginPanel(SKCanvas canvas, float x, float y)
    {
        Draw(canvas, "Login/T_LoginLogo", x + 20, y - 6, 420, 138);
        Stretch(canvas, "Login/T_LoginPanel", 1.6f, x, y + 130, 460, 380);
        Draw(canvas, "Login/T_LoginCrest", x + 176, y + 142, 108, 108);
        Draw(canvas, "Login/T_LoginDivider", x + 60, y + 254, 340, 16);
        (string Plate, string Icon, string Text)[] fields =
        [
            ("Focus", "User", "Anna_Bonny"),
            ("", "Lock", "Password"),
            ("Error", "Lock", "Confirm password"),
        ];
        // Fields are 54 high on a pitch of 62, and an icon of 24 is set 15 down to sit in the
        // middle. Plate and Icon complete the picture keys, so the first row uses
        // T_LoginFieldFocus and T_IconUser.
        for (var i = 0; i < fields.Length; i++)
        {
            Stretch(canvas, "Login/T_LoginField" + fields[i].Plate, 1.5f, x + 50, y + 282 + i * 62, 360, 54);
            // Modulate multiplies the icon's colours by gold: white parts turn gold, black ones
            // stay black.
            using var tint = SKColorFilter.CreateBlendMode(gold.Sk(), SKBlendMode.Modulate);
            Draw(canvas, "Login/T_Icon" + fields[i].Icon, x + 68, y + 297 + i * 62, 24, 24, tint);
            Text(canvas, fields[i].Text, x + 106, y + 317 + i * 62, 22, i == 0 ? cream : dim);
        }
        string[] languages = ["en", "pt", "es", "tr", "el"];
        for (var i = 0; i < languages.Length; i++)
            Draw(canvas, "HudV3/flag_" + languages[i], x + 130 + i * 42, y + 466, 34, 34);
    }

    static void Chart(SKCanvas canvas, float x, float y)
    {
        // The square of sea is 22 smaller than the frame on each side and is drawn first, so the
        // frame's rim lies over its edges. The arrow's middle is at x + 155, the middle of both.
        canvas.DrawRect(x + 22, y + 22, 266, 266, new SKPaint { Color = new(0x0e, 0x3a, 0x58) });
        Draw(canvas, "HudV2/T_MinimapArrow", x + 142, y + 142, 26, 26);
        Stretch(canvas, "HudV3/hud3_minimap_frame", 76 / 22f, x, y, 310, 310, false);
        Stretch(canvas, "HudV2/T_HudBarFrame", 2, x + 20, y + 318, 270, 36);
        Text(canvas, "Emerald Roads", x + 84, y + 343, 20, gold, title.Value);
        Draw(canvas, "HudV3/admiral_frame", x + 30, y + 376, 250, 92.7f);
        Bar(canvas, x + 24, y + 488, 256, 18, 0.6f, 0x5fb35a, "");
    }

    static void Plates(SKCanvas canvas, float x, float y)
    {
        Stretch(canvas, "Login/T_LoginPanel", 2.6f, x, y, 420, 130);
        Text(canvas, "Skyfire", x + 32, y + 42, 24, gold, title.Value);
        Text(canvas, "A war rocket: 550-600 damage, range 96 m.", x + 32, y + 72, 18, cream);
        Stretch(canvas, "HudV3/ledger_plate", 160 / 36f, x + 440, y, 330, 36);
        Text(canvas, "Drowned Commodore sunk", x + 470, y + 25, 19, gold, title.Value);
        Draw(canvas, "HudV3/chart_parchment", x, y + 150, 520, 260);
        Draw(canvas, "HudV3/chart_ship", x + 240, y + 250, 34, 34);
        Draw(canvas, "HudV3/cauldron_aruba", x + 540, y + 60, 300, 300);
        // Starts 10 above the cauldron's lower edge and so must be drawn after it. The marks and
        // the knob below lie on this plate.
        Stretch(canvas, "HudV3/ledger_window", 1, x + 540, y + 350, 290, 84);
        string[] marks = ["check_off", "check_on", "radio_off", "radio_on"];
        for (var i = 0; i < marks.Length; i++)
            Draw(canvas, "HudV3/set_" + marks[i], x + 566 + i * 40, y + 378, 26, 26);
        Draw(canvas, "HudV3/set_slider_knob", x + 760, y + 376, 30, 30);
    }

    /// <summary>
    /// Share is the filled part, from 0 to 1. Height must be above 8, since the fill is inset by 4
    /// on every side.
    /// </summary>
    static void Bar(SKCanvas canvas, float x, float y, float width, float height, float share, uint colour, string text)
    {
        Stretch(canvas, "UI/T_BarFrameRound", 64 / height, x, y, width, height);
        using var tint = SKColorFilter.CreateBlendMode(Colour.Hex(colour).Sk(), SKBlendMode.Modulate);
        canvas.Save();
        // The clip is shortened and not the picture, so the fill is never squeezed. At a width of
        // 290 and a share of 0.72 it shows 282 * 0.72 = 203 units. The radius is half the inner
        // height, 5 for a bar of 18, which rounds the ends fully.
        canvas.ClipRoundRect(
            new SKRoundRect(SKRect.Create(x + 4, y + 4, (width - 8) * share, height - 8), height / 2 - 4),
            SKClipOperation.Intersect,
            true
        );
        Draw(canvas, "HudV2/T_HudBarFill", x + 4, y + 4, width - 8, height - 8, tint);
        canvas.Restore();
        // Centres the text by a guess of 7.2 units a character instead of measuring it: 13
        // characters start 46.8 left of the middle.
        Text(canvas, text, x + width / 2 - text.Length * 3.6f, y + height - 4, 14, cream, title.Value);
    }

    /// <summary>
    /// Here y is the baseline and x the left edge. Without a face the text is set in the body
    /// typeface.
    /// </summary>
    static void Text(SKCanvas canvas, string text, float x, float y, float size, Colour colour, SKTypeface? face = null)
    {
        using var font = new SKFont(face ?? body.Value, size) { Subpixel = true };
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = new(4, 8, 16, 230),
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 2.4f,
            StrokeJoin = SKStrokeJoin.Round,
        };
        // The dark outline goes first and the fill covers its inner half, which leaves a rim of
        // about 1.2 units that keeps words readable on bright plates.
        canvas.DrawText(text, x, y, SKTextAlign.Left, font, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour.Sk();
        canvas.DrawText(text, x, y, SKTextAlign.Left, font, paint);
    }

    static SKTypeface Face(string package, string file) => SKTypeface.FromFile(Path.Combine(Repository.Package(package), file));
}
