/*
 * Checks how settings and key bindings are stored, bounded, reset and overruled from the command
 * line. `Player` provides the settings file, and its `Starts` plays a restart with the given
 * arguments, after which values are read again through `GameSettings` and `KeyBindings`. Some
 * tests write raw values into `SettingsStore` to see what the reading side makes of them. All of
 * this is static state, so each test holds its own `Player` in a `using`.
 */
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tests.Game.UI;

[Collection("Engine")]
public class SettingsTests
{
    [Fact]
    public void Settings_and_keys_survive_a_restart_but_not_an_automated_run()
    {
        using var player = new Player();
        GameSettings.UiScale = 1.25f;
        // M belongs to the sea chart by default, so the two binds swap and the chart takes over F
        // from `Fire`.
        KeyBindings.Set(Bind.Fire, Key.M);
        player.Starts();
        Assert.Equal((1.25f, Key.M, Key.F), (GameSettings.UiScale, KeyBindings.Get(Bind.Fire), KeyBindings.Get(Bind.SeaChart)));

        // The automated run must see the defaults instead of the stored values. It may change a
        // setting in memory, but the file has to stay the same to the byte.
        var kept = File.ReadAllBytes(player.File);
        player.Starts("--hud-capture", "somewhere");
        Assert.Equal((HudCanvas.UsualScale, Key.F), (GameSettings.UiScale, KeyBindings.Get(Bind.Fire)));
        GameSettings.UiScale = 0.8f;
        Assert.Equal(0.8f, GameSettings.UiScale);
        player.Starts();
        Assert.Equal(kept, File.ReadAllBytes(player.File));
        Assert.Equal(1.25f, GameSettings.UiScale);
    }

    /// The window's size, which nobody else can set, is on no page.
    [Fact]
    public void Restoring_the_defaults_of_every_page_leaves_no_setting_behind()
    {
        using var player = new Player();
        // Writing a property's own value back still creates its key in the store, so every setting
        // with a public setter has something to restore.
        foreach (var setting in typeof(GameSettings).GetProperties().Where(static one => one.SetMethod is { IsPublic: true }))
            setting.SetValue(null, setting.GetValue(null));
        // Proves that the loop did store something; without it the last check would also pass on
        // an empty store.
        Assert.True(SettingsStore.HasKey("Harrowdeep.Set.tooltips"));
        foreach (
            var page in new[] { GameSettings.GeneralKeys, GameSettings.ControlKeys, GameSettings.SoundKeys, GameSettings.GraphicsKeys }
        )
            GameSettings.ResetAll(page);
        Assert.DoesNotContain(SettingsStore.KnownKeys(), SettingsStore.HasKey);
    }

    /// <summary>
    /// A scale of 0 means that the option is ignored and the usual scale holds. 2 is cut to the
    /// upper bound of 1.35, while a word, a second equals sign or a wrong capital voids the option.
    /// </summary>
    [Theory]
    [InlineData("uiScale=2", 1.35f)]
    [InlineData("uiScale=abc", 0)]
    [InlineData("uiScale=1=2", 0)]
    [InlineData("UiScale=1.1", 0)]
    public void An_option_overrules_a_setting_within_its_bounds(string option, float scale)
    {
        // The last `--setting` has no value after it and must do no harm to the one before.
        using var player = new Player("--setting", option, "--setting");
        Assert.Equal(scale > 0 ? scale : HudCanvas.UsualScale, GameSettings.UiScale);
    }

    [Theory]
    [InlineData(1280, 720, 1.2f, 1600)]
    [InlineData(1920, 1080, 1, 1920)]
    [InlineData(3840, 2160, 1, 1920)]
    public void In_a_small_window_the_interface_is_larger_until_the_player_chooses(int width, int height, float usual, float units)
    {
        using var player = new Player();
        var (widthBefore, heightBefore) = (Screen.Width, Screen.Height);
        Screen.Fix(width, height);
        try
        {
            // Canvas width is 1920 divided by the scale at these 16:9 sizes: 1920 / 1.2 = 1600,
            // and 1920 / 1.25 = 1536 once the player has chosen.
            Assert.Equal((usual, units), (GameSettings.UiScale, MathF.Round(HudCanvas.Whole.X)));
            GameSettings.UiScale = 1.25f;
            Assert.Equal(1536, MathF.Round(HudCanvas.Whole.X));
        }
        finally
        {
            Screen.Fix(widthBefore, heightBefore);
        }
    }

    /// <summary>
    /// Bounds are 30 and 360. Halves go to the even neighbour, so 30.5 gives 30 but 31.5 gives 32.
    /// </summary>
    [Theory]
    [InlineData(10, 30)]
    [InlineData(1000, 360)]
    [InlineData(30.5f, 30)]
    [InlineData(31.5f, 32)]
    public void The_frame_limit_is_rounded_to_the_even_side_and_bounded(float stored, int limit)
    {
        using var player = new Player();
        // Goes past the property's setter, so it is the getter that has to round and bound.
        SettingsStore.SetFloat("Harrowdeep.Set.fpsLimit", stored);
        Assert.Equal(limit, GameSettings.FpsLimit);
    }

    [Fact]
    public void The_index_of_kinds_keeps_keys_whole_that_players_named()
    {
        using var player = new Player();
        // Contains the bar and the semicolon that the index itself uses as separators, besides a
        // percent sign and spaces.
        const string key = "Harrowdeep.ItemBar.The 100 % |i;Gull";
        SettingsStore.SetString(key, "a,b");
        SettingsStore.SetFloat("Harrowdeep.Muted", 1);
        SettingsStore.SetString("Harrowdeep.Realm", "local");
        player.Starts();
        Assert.Equal(("s", 0, 0f, "a,b"), SettingsStore.TypedValue(key));
        Assert.Equal("f", SettingsStore.TypedValue("Harrowdeep.Muted").Type);
        Assert.Contains(key, SettingsStore.KnownKeys());
        Assert.DoesNotContain("Harrowdeep.Realm", SettingsStore.KnownKeys());
        // Only the first entry has both a name and a kind. "junk" lacks the bar and "a|" the kind,
        // so both are skipped without spoiling the rest.
        Assert.Equal(["Harrowdeep.Muted"], SettingsIndex.Read("Harrowdeep.Muted|i;junk;a|;").Keys);
    }

    [Fact]
    public void Keys_are_silent_while_the_player_types_except_a_tap_on_talk()
    {
        using var player = new Player();
        // A tap is kept until it is asked for: the first `Pressed` uses it up and the second finds
        // nothing, though both come while keys are being captured.
        KeyBindings.TapTalk();
        KeyBindings.Capturing = true;
        try
        {
            Assert.True(KeyBindings.Pressed(Bind.Talk));
            Assert.False(KeyBindings.Pressed(Bind.Talk));
        }
        finally
        {
            KeyBindings.Capturing = false;
        }
        // A lower-case "w" isn't taken for the key W, so `Fire` falls back to its default F.
        SettingsStore.SetString("Harrowdeep.Key.Fire", "w");
        SettingsStore.SetString("Harrowdeep.Key.Board", "17");
        KeyBindings.ReloadFromStore();
        Assert.Equal((Key.F, Key.Digit3), (KeyBindings.Get(Bind.Fire), KeyBindings.Get(Bind.Board)));
        Assert.Equal(
            ["Num 5", "0", "—", "L-Shift", "F5"],
            new[] { Key.Numpad5, Key.Digit0, Key.None, Key.LeftShift, Key.F5 }.Select(KeyBindings.Label)
        );
    }
}
