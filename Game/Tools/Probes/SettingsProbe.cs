/*
 * Drives the settings from the game's side: it changes a binding or an option, gives the game a
 * moment, then asks the HUD, the wake or the window whether it followed. Play first resets the
 * bindings and the four groups of options, because later checks compare with default keys, then
 * runs Pages, Keys, AtSea, Scale and Rest one after the other. They share the one settings window
 * and the live settings, so a step puts back what it changed before the next begins. Without a
 * window the run notes the failure and finishes at once.
 */
using Harrowdeep.Ships;
using Harrowdeep.UI;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Goes through the settings and looks whether the game follows them.
public sealed class SettingsProbe : Probe
{
    /// <summary>
    /// The order is that of the page numbers SettingsWindow.Open takes: 1 is controls and 3 is
    /// graphics, as the later steps rely on.
    /// </summary>
    static readonly string[] pages = ["general", "controls", "sound", "graphics"];

    void Test(bool holds, string what)
    {
        // The note comes before the requirement, so the line is written whether the check holds or
        // not.
        Note((holds ? "ok   " : "FAIL ") + what);
        Require(holds);
    }

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(4);
        KeyBindings.ResetAll();
        foreach (
            var keys in new[] { GameSettings.GeneralKeys, GameSettings.ControlKeys, GameSettings.SoundKeys, GameSettings.GraphicsKeys }
        )
            GameSettings.ResetAll(keys);
        var window = SettingsWindow.Instance.OrNull();
        Test(window != null, "settings window exists");
        if (window != null)
        {
            yield return Wait.For(Pages(window));
            yield return Wait.For(Keys());
            yield return Wait.For(AtSea());
            yield return Wait.For(Scale(window));
            yield return Wait.For(Rest());
        }
        Finish();
    }

    IEnumerator<Wait> Pages(SettingsWindow window)
    {
        for (var i = 0; i < pages.Length; i++)
        {
            SettingsWindow.Open(i);
            yield return Wait.For(Snap($"settings_{i + 1}_{pages[i]}", 0.7));
        }
        // The loop ends with the graphics page open, so that is the page scrolled here. The
        // picture is taken even if no scroll view is found; the check after it tells.
        var list = window.Object.AllBelow<ScrollView>(true).FirstOrDefault();
        if (list != null)
            list.Vertical = 0;
        yield return Wait.For(Snap("settings_4b_graphics_scrolled", 0.4));
        Test(list != null, "graphics page scrolls");
    }

    IEnumerator<Wait> Keys()
    {
        KeyBindings.Set(Bind.Attack, Key.Q);
        Test(KeyBindings.Get(Bind.Attack) == Key.Q, "Attack bound to Q");
        // The caption is read two frames after the change, which gives the action bar time to take
        // up the new key.
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        var caption = Live.All<ActionBarHud>().ToArray().FirstOrDefault() is { } bar ? bar.SlotKeyCaption(0) : "?";
        Test(caption == "Q", $"action bar slot 1 caption follows the binding ({caption})");
        // Attack holds Q by now and StopShip its default X. Giving Q to StopShip must hand X to
        // Attack, so that neither action is left without a key.
        KeyBindings.Set(Bind.StopShip, Key.Q);
        Test(
            KeyBindings.Get(Bind.StopShip) == Key.Q && KeyBindings.Get(Bind.Attack) == Key.X,
            "rebinding a used key swaps the two (Attack took X)"
        );
        SettingsWindow.Open(1);
        yield return Wait.For(Snap("settings_2b_controls_rebound", 0.5));
        KeyBindings.ResetAll();
        Test(KeyBindings.Get(Bind.Attack) == Key.Digit1 && KeyBindings.Get(Bind.StopShip) == Key.X, "restore default values");
    }

    IEnumerator<Wait> AtSea()
    {
        Motor.SailTo(Ship.Position + 200 * Ship.Forward);
        yield return Wait.ForReal(2);
        // The ship has sailed for two seconds by now. Single throws unless exactly one wake
        // belongs to her.
        var wake = Live.All<WakeRibbon>().ToArray().Single(ribbon => ribbon.Object.BelongsTo == Ship).Get<MeshRenderer>()!;
        // Off comes first, so the trails end switched on. The renderer must be forced off exactly
        // when the option is not on, hence the unequal comparison.
        foreach (var isOn in new[] { false, true })
        {
            GameSettings.ShipTrails = isOn;
            yield return MapTravel.Patiently(() => wake.IsForcedOff != isOn, 5);
            Test(wake.IsForcedOff != isOn, isOn ? "ship trails on shows it again" : "ship trails off hides the wake ribbon");
        }
        Motor.Stop();
        GameSettings.HideOwnPlate = true;
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        Test(Scenes.Find("Plate_" + Ship.Name) == null, "hide your name plate");
        GameSettings.HideOwnPlate = false;
    }

    IEnumerator<Wait> Scale(SettingsWindow window)
    {
        GameSettings.UiScale = 1.25f;
        SettingsWindow.Open(3);
        yield return Wait.For(Snap("settings_4c_ui_scale_125", 0.6));
        // The window's width shrinks as the scale grows: 1920 / 1.25 = 1536, with one unit allowed
        // for rounding.
        var width = window.Width;
        Test(MathF.Abs(width - 1536) <= 1, $"UI scale 125 % ({width:0})");
        SettingsWindow.Close();
        yield return Wait.For(Snap("settings_4d_hud_125", 0.6));
        GameSettings.UiScale = 1;
        SettingsWindow.Open(3);
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        Test(MathF.Abs(window.Width - 1920) <= 1, "UI scale back to 100 %");
    }

    IEnumerator<Wait> Rest()
    {
        GameSettings.EffectsOn = false;
        Test(GameSettings.EffectsGain == 0, "effects off silences effects");
        GameSettings.EffectsOn = true;
        SettingsWindow.Close();
        // Without a combat HUD this check is left out, not failed.
        if (CombatHud.Instance.OrNull() is { } hud)
            Test(hud.ChartRange >= 290, $"chart covers the whole map (half {hud.ChartRange:0} m)");
        HudLayout.StartEditing();
        yield return Wait.For(Snap("settings_5_configurator", 0.8));
        HudLayout.StopEditing();
        HudLayout.ResetAll();
        Test(!HudLayout.Editing, "configurator closes");
    }
}
