/*
 * Works the settings window as a player would, by clicks on named controls and key presses, and
 * reads the result from labels, the status line and `GameSettings`. `Find` looks a control up by
 * name below the window's canvas, and `TextOf` and `Press` build on it. The constructor sets the
 * headless flag before it makes the sheet and the window. The window, the key bindings and the
 * flag are static, so `Dispose` cleans up after each test.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tests.Game.UI;

/// The settings window under a player's hands.
[Collection("Engine")]
public sealed class SettingsWindowTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;

    public SettingsWindowTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        new SceneObject("OpenWindows").Add<OpenWindows>();
        new SceneObject("SettingsWindow").Add<SettingsWindow>();
    }

    [Fact]
    public void A_new_key_swaps_with_its_owner_and_does_nothing_else_in_that_frame()
    {
        SettingsWindow.Open(1);
        Press("Key_Attack");
        // An admin's profile makes F12 a reserved key. It is tried last in the list and again once
        // the profile is gone, when it is accepted.
        CaptainProfile.Remember(new ProfileData { uid = ClientSession.Uid, isAdmin = true });
        foreach (var key in new[] { Key.F5, Key.Enter, Key.NumpadEnter, Key.LeftArrow, Key.DownArrow, Key.F12 })
        {
            sheet.Press(key);
            Assert.Equal("press a key…", TextOf("Key_Attack"));
        }
        CaptainProfile.Remember(null);
        sheet.Press(Key.F12);
        Assert.Equal("F12", TextOf("Key_Attack"));
        // The bind changes behind the window's back, and its label has to follow without a frame
        // in between.
        KeyBindings.Set(Bind.Attack, Key.Digit1);
        Assert.Equal("1", TextOf("Key_Attack"));
        Press("Key_Attack");
        sheet.Press(Key.X);
        // X is now the attack key, but the press that assigned it must not fire an attack as well.
        // The next press of X does.
        Assert.False(KeyBindings.Pressed(Bind.Attack));
        // X belonged to `StopShip`, which receives the attack's old key in exchange, so neither
        // command is left without one.
        Assert.Equal(("X", "1"), (TextOf("Key_Attack"), TextOf("Key_StopShip")));
        Assert.Equal("Attack: X · Stop the ship moved to 1", TextOf("Status"));
        sheet.Press(Key.X);
        Assert.True(KeyBindings.Pressed(Bind.Attack));

        Press("Key_Settings");
        // While a key is awaited, Escape only calls that off and the window stays open. The Escape
        // at the end of the test, with nothing awaited, closes it.
        sheet.Press(Key.Escape);
        Assert.Equal(("O", "Unchanged."), (TextOf("Key_Settings"), TextOf("Status")));
        Assert.True(SettingsWindow.IsOpen);
        Press("Btn_Restore default values");
        Assert.Equal(("1", "X"), (TextOf("Key_Attack"), TextOf("Key_StopShip")));
        sheet.Press(Key.Escape);
        Assert.False(SettingsWindow.IsOpen);
    }

    [Fact]
    public void The_settings_key_opens_the_tab_that_was_shown_last()
    {
        // The index 7 ends on the Graphics page. O then closes the window and opens it again on
        // that page, not on the first.
        SettingsWindow.Open(7);
        sheet.Press(Key.O);
        Assert.False(SettingsWindow.IsOpen);
        sheet.Press(Key.O);
        Assert.NotNull(Interface.Find("SettingsWindowCanvas//Page_Graphics"));
        Assert.Null(Interface.Find("SettingsWindowCanvas//Page_General"));
    }

    [Fact]
    public void The_configurators_banner_lies_on_no_panels_handle()
    {
        HudLayout.Register("high", "High", Rect.Make("High", sheet.Root, new(600, 100)).Tie(0.5f, 1, new(0, -90)), new(600, 100));
        // The panels lie 160 apart and are 100 high, which leaves a gap of 60 between them. The
        // banner therefore has to go below both.
        HudLayout.Register("low", "Low", Rect.Make("Low", sheet.Root, new(600, 100)).Tie(0.5f, 1, new(0, -250)), new(600, 100));
        SettingsWindow.Open(0);
        Press("Btn_Start configurator");
        Assert.Equal(-390, Interface.Find("ConfiguratorCanvas//Banner")!.Rect!.Position.Y); // the gap between them is too narrow
        Assert.True(Interface.Press("ConfiguratorCanvas//Btn_Done"));
        Assert.False(HudLayout.Editing);
    }

    [Fact]
    public void The_configurators_banner_does_not_follow_the_captain_ashore()
    {
        // Keeps the window alive through the change of scene. Otherwise the configurator could
        // vanish simply because its owner was destroyed.
        SettingsWindow.Instance!.Object.KeepAcrossScenes();
        SettingsWindow.Open(0);
        Press("Btn_Start configurator");
        Scenes.Register("Ashore", static () => { });
        Scenes.Load("Ashore");
        sheet.Frame();
        Assert.Equal((null, false), (Interface.Find("ConfiguratorCanvas"), HudLayout.Editing));
    }

    [Fact]
    public void Minimal_effects_take_six_others_with_them_and_bring_none_back()
    {
        SettingsWindow.Open(3);
        Press("Check_Minimal effects (best performance)");
        Assert.Equal("Minimal effects (best performance): on", TextOf("Status"));
        // Switching the option off again must not restore the six, so all seven values are false
        // here. Fog of war isn't among them, and only the restore button brings the birds back.
        Press("Check_Minimal effects (best performance)");
        Assert.False(
            GameSettings.MinimalEffects
                || GameSettings.AttackEffects
                || GameSettings.ShipTrails
                || GameSettings.AnimatedWater
                || GameSettings.Reflections
                || GameSettings.Birds
                || GameSettings.AmbientEffects
        );
        Assert.True(GameSettings.FogOfWar);
        Press("Btn_Restore default values");
        Assert.True(GameSettings.Birds);
    }

    [Theory]
    [InlineData(1280, 720, 1.2f)]
    [InlineData(1280, 720, 1.35f)]
    [InlineData(1920, 1080, 1)]
    [InlineData(3840, 2160, 1.35f)]
    [InlineData(1024, 768, 1.35f)]
    public void It_opens_whole_and_large_enough_to_read(int width, int height, float scale)
    {
        // Text of 18 canvas units must come out at 11 pixels or more, so the window may shrink to
        // about 0.61 pixels per unit. At 0.8, for example, the letters are 14.4 pixels high.
        const float Letters = 18,
            Least = 11;
        // Opens once at the old size, so that the second opening has to measure the new screen and
        // can't live on the first layout.
        SettingsWindow.Open(0);
        SettingsWindow.Close();
        Screen.Fix(width, height);
        GameSettings.UiScale = scale;
        SettingsWindow.Open(0);
        var window = Interface.Find("SettingsWindowCanvas/Window")!.Rect!;
        // Screen y grows downwards: the lower corner has the larger Y, which is why it is held
        // against the height and the upper one against zero.
        var (low, high) = (window.ToScreen(window.LowerLeft), window.ToScreen(window.UpperRight));
        Assert.True(low.X >= 0 && high.X <= width && high.Y >= 0 && low.Y <= height, $"{low} to {high}");
        Assert.True(Letters * (low.Y - high.Y) / window.Height >= Least, $"{Letters * (low.Y - high.Y) / window.Height} pixels");
    }

    [Theory]
    [InlineData("FPS limit", 137, "140")]
    [InlineData("FPS limit", 125, "120")]
    [InlineData("Scale UI", 1.125f, "110 %")]
    [InlineData("3D resolution", 0.72f, "70 %")]
    public void Sliders_snap_to_their_steps(string name, float to, string shown)
    {
        // One name serves both the slider and its row, and the row's text shows the value after
        // snapping: 137 is read back as 140.
        SettingsWindow.Open(3);
        Find("Slider_" + name).Get<Slider>()!.Value = to;
        Assert.Contains(shown, TextOf("Row_" + name));
    }

    [Fact]
    public void A_hidden_ship_shows_again_only_what_was_hidden()
    {
        var ship = new SceneObject("Ship");
        var (hull, spare) = (ship.Add<MeshRenderer>(), new SceneObject("Spare sail", ship).Add<MeshRenderer>());
        // Already hidden before the veil comes. Uncovering must bring back only what the veil
        // itself switched off, so the spare sail stays hidden.
        spare.Enabled = false;
        var veil = new OwnShipVeil();
        veil.Cover(ship, true);
        Assert.False(hull.Enabled);
        veil.Cover(ship, false);
        Assert.Equal((true, false), (hull.Enabled, spare.Enabled));
    }

    /// <summary>
    /// Capturing is reset as well, since a test that fails while the window awaits a key would
    /// otherwise leave the keys silent for the next.
    /// </summary>
    public void Dispose()
    {
        SettingsWindow.Instance!.Object.Destroy();
        sheet.Dispose();
        player.Dispose();
        (KeyBindings.Capturing, App.Headless) = (false, wasHeadless);
    }

    /// <summary>
    /// Throws instead of returning null, so a missing control fails the test with its name.
    /// </summary>
    static SceneObject Find(string name) =>
        Interface.Find("SettingsWindowCanvas//" + name) ?? throw new ArgumentException($"No {name} on show", nameof(name));

    static string TextOf(string name) => Interface.TextOf(Find(name));

    static void Press(string name) => Assert.True(Interface.Press(Find(name)), $"{name} does not react");
}
