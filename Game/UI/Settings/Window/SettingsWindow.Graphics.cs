/*
 * Lays out the Graphics page and holds the rules behind its less simple controls. Most rows only
 * tie a check box to one value in GameSettings; the sliders also round what they store, the switch
 * for minimal effects turns six others off, and the resolution dots write through
 * GameSettings.SetDisplay. Whatever changes more than its own row calls Refresh, so that the
 * controls registered with OnRefresh read their settings again. IsChosen decides which dot is lit,
 * from the stored size or, without one, from the window as it stands.
 */
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The page of what is seen.
public sealed partial class SettingsWindow
{
    /// <summary>
    /// The row of dots keeps this order, after "Maximum".
    /// </summary>
    static readonly (int Width, int Height)[] displaySizes = [(1280, 720), (1600, 900), (1920, 1080), (2560, 1440), (3840, 2160)];

    void BuildGraphics(SettingsSheet at)
    {
        at.Heading("Display");
        Resolutions(at);
        // Anything but Windowed counts as full screen, a borderless window too.
        at.Check("Full screen", () => Window.Mode != WindowMode.Windowed, GameSettings.SetFullscreen);
        Section(at, "FPS settings");
        at.Check("Enable FPS limit", () => GameSettings.FpsLimitOn, on => GameSettings.FpsLimitOn = on);
        // The limit is stored in tens, so 144 becomes 140. MathF.Round takes a half to the even
        // neighbour: 65 becomes 60, but 75 becomes 80.
        at.Slider(
            "FPS limit",
            30,
            240,
            () => GameSettings.FpsLimit,
            v => GameSettings.FpsLimit = (int)MathF.Round(v / 10) * 10,
            v => $"{v:0}",
            () => GameSettings.FpsLimitOn
        );
        at.Check("Enable VSync", () => GameSettings.VSync, on => GameSettings.VSync = on);
        Section(at, "Scale UI");
        at.Slider("Scale UI", 0.75f, 1.35f, () => GameSettings.UiScale, v => GameSettings.UiScale = Twentieths(v), Percent);
        Section(at, "Details");
        // csharpier-ignore-start
        at.Check("Smooth map scrolling", () => GameSettings.SmoothCamera, on => GameSettings.SmoothCamera = on);
        at.Check("Water reflections",    () => GameSettings.Reflections,  on => GameSettings.Reflections = on);
        at.Slider("3D resolution", 0.5f, 1, () => GameSettings.RenderScale, v => GameSettings.RenderScale = Twentieths(v), Percent);
        Section(at, "Streamer mode");
        at.Check("Hide your name plate",             () => GameSettings.HideOwnPlate,    on => GameSettings.HideOwnPlate = on);
        at.Check("Hide other captains' name plates", () => GameSettings.HideOtherPlates, on => GameSettings.HideOtherPlates = on);
        at.Check("Hide your ship",                   () => GameSettings.HideOwnShip,     on => GameSettings.HideOwnShip = on);
        Section(at, "Performance");
        at.Check("Minimal effects (best performance)", () => GameSettings.MinimalEffects, SetMinimalEffects);
        Section(at, "Animation");
        at.Check("Monster animation",      () => GameSettings.CreatureAnimation, on => GameSettings.CreatureAnimation = on);
        at.Check("Attack special effects", () => GameSettings.AttackEffects,     on => GameSettings.AttackEffects = on);
        Section(at, "Environment");
        at.Check("Fog of war (sea mist)",                  () => GameSettings.FogOfWar,       on => GameSettings.FogOfWar = on);
        at.Check("Animated water",                         () => GameSettings.AnimatedWater,  on => GameSettings.AnimatedWater = on);
        at.Check("Ship trails",                            () => GameSettings.ShipTrails,     on => GameSettings.ShipTrails = on);
        at.Check("Birds",                                  () => GameSettings.Birds,          on => GameSettings.Birds = on);
        at.Check("Ambient effects (petals, embers, haze)", () => GameSettings.AmbientEffects, on => GameSettings.AmbientEffects = on);
        // csharpier-ignore-end
    }

    static void Section(SettingsSheet at, string heading)
    {
        at.Skip(6);
        at.Heading(heading);
    }

    /// <summary>
    /// Rounds to steps of 0.05, so that a slider rests on multiples of five percent: 0.83 × 20 =
    /// 16.6, rounded to 17, gives 0.85.
    /// </summary>
    static float Twentieths(float value) => MathF.Round(value * 20) / 20;

    /// On, it takes what costs most with it; off, the player chooses again himself.
    void SetMinimalEffects(bool on)
    {
        GameSettings.MinimalEffects = on;
        // The earlier values of the six aren't kept, so switching back leaves them off. Monster
        // animation and fog of war aren't touched.
        if (on)
            GameSettings.AttackEffects =
                GameSettings.ShipTrails =
                GameSettings.AnimatedWater =
                GameSettings.Reflections =
                GameSettings.Birds =
                GameSettings.AmbientEffects =
                    false;
        // Without this the check boxes of the six would go on showing their old state.
        Refresh();
    }

    /// One dot for each size that the display has room for. Its own size is stored as 0.
    void Resolutions(SettingsSheet at)
    {
        var (wide, high) = Window.DisplaySize;
        (int Width, int Height)[] options = [(0, 0), .. displaySizes.Where(s => s.Width <= wide && s.Height <= high)];
        // Both sides of a size must fit: a display of 1920 × 1080 leaves three of them and (0, 0),
        // so four dots stand 200 apart, at 6, 206, 406 and 606. As (0, 0) has no condition, there
        // is at least one option to divide by, even on the smallest display.
        var step = 800f / options.Length;
        for (var i = 0; i < options.Length; i++)
            Resolution(at, i, options[i], 6 + step * i, step - 30);
        // The dots share one line and none of them moves the sheet, so the row is skipped once,
        // here.
        at.Skip(SettingsSheet.RowHeight + 10);
    }

    /// <summary>
    /// The width is that of the text alone. The target is 30 wider, to take in the dot, and since
    /// the caller passes step - 30, neighbouring targets meet without overlapping.
    /// </summary>
    void Resolution(SettingsSheet at, int number, (int Width, int Height) size, float x, float width)
    {
        var label = size.Width == 0 ? "Maximum" : $"{size.Width} × {size.Height}";
        // Dot and text are one target.
        var choice = Image.Make("Res_" + number, at.Object, null, Colour.Clear, new Vector2(width + 30, SettingsSheet.RowHeight));
        TopLeft(choice.Rect, x, at.Y);
        var dot = Image.Make("Dot", choice.Object, null, Colour.White, new Vector2(24));
        // Centres the dot, 24 high, in the row; the result is negative in a taller row, because
        // down is negative.
        TopLeft(dot.Rect, 0, (24 - SettingsSheet.RowHeight) / 2);
        TopLeft(
            Text(choice.Object, label, LoginChrome.Body, 16, Text1, TextPlace.MiddleLeft, new Vector2(width, SettingsSheet.RowHeight)).Rect,
            30,
            0
        );
        var button = choice.Object.Add<Button>();
        button.Face = dot;
        button.Clicked += () =>
        {
            // The present mode is passed along, so that choosing a size doesn't switch between
            // window and full screen.
            GameSettings.SetDisplay(size.Width, size.Height, Window.Mode != WindowMode.Windowed);
            Refresh();
            Say($"{L10n.T("Display")}: {L10n.T(label)}");
        };
        OnRefresh(() => dot.Sprite = HudArt.Get(IsChosen(size) ? "set_radio_on" : "set_radio_off"));
    }

    /// <summary>
    /// A stored size wins over what the window is now. Without one, a window that is maximised or
    /// as large as the display lights "Maximum". Any other lights the dot of its exact size, or
    /// none at all, for example at 1000 × 700.
    /// </summary>
    static bool IsChosen((int Width, int Height) size)
    {
        if (GameSettings.DisplayW > 0)
            return size == (GameSettings.DisplayW, GameSettings.DisplayH);
        var isMost = Window.IsMaximised || Window.DisplaySize == (Window.Width, Window.Height);
        return isMost ? size.Width == 0 : size == (Window.Width, Window.Height);
    }
}
