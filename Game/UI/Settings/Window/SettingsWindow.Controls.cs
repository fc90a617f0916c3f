/*
 * Lists the actions with their keys in two columns and lets the player bind new ones. A click on a
 * field sets capture; from then on HandleKeys calls Capture in each frame, which waits for Esc or
 * a key that may be bound. Rebind hands the key to KeyBindings, then names and flashes the action
 * and any others whose keys changed with it. KeyRow fills keyTexts, which must hold an action
 * before it can be captured or flashed.
 */
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The page of keys: click a field, press a key.
public sealed partial class SettingsWindow
{
    const float KeyColumnWidth = 412;
    const double PulseTime = 1.4;

    static readonly Key[] allKeys = Enum.GetValues<Key>();

    readonly Dictionary<Bind, Label> keyTexts = [];
    readonly List<(Label Text, double Until)> flash = [];
    Bind? capture;

    void BuildControls(SettingsSheet at)
    {
        at.Note("Click on a field and press the key you want to use for that action. Esc cancels.", LoginChrome.Italic, 20, Paper, 24);
        // Rounded up, so the left column takes the odd one: of 21 actions 11 stand left and 10
        // right, and i = 11 gives column 1, row 0.
        var half = (KeyBindings.Defaults.Length + 1) / 2;
        at.Skip(34);
        for (var i = 0; i < KeyBindings.Defaults.Length; i++)
        {
            var (action, caption, _) = KeyBindings.Defaults[i];
            KeyRow(at.Object, action, caption, 6 + KeyColumnWidth * (i / half), at.Y - (SettingsSheet.RowHeight + 1) * (i % half));
        }
        // The rows were placed by their number without moving the sheet, so it now steps past the
        // left column, which is never the shorter.
        at.Skip((SettingsSheet.RowHeight + 1) * half + 8);
        // csharpier-ignore-start
        at.Check("Attack with double click",           () => GameSettings.DoubleClickAttack, on => GameSettings.DoubleClickAttack = on);
        at.Check("Scroll the map at the screen edges", () => GameSettings.EdgeScroll,        on => GameSettings.EdgeScroll = on);
        // csharpier-ignore-end
        at.Note(
            "Fixed: F1–F10 item bar · arrow keys pan · Esc closes windows · right click stops.",
            LoginChrome.Italic,
            19,
            Paper,
            22,
            below: -2
        );
        OnFrame(Pulse);
    }

    void KeyRow(SceneObject page, Bind action, string caption, float x, float y)
    {
        TopLeft(
            Text(page, caption, LoginChrome.Body, 17, Text1, TextPlace.MiddleLeft, new Vector2(240, SettingsSheet.RowHeight)).Rect,
            x,
            y
        );
        var field = Cell("Key_" + action, page, "set_keyfield", 80, 3.2f, new Vector2(140, MathF.Min(SettingsSheet.RowHeight, 46)));
        // Centres the field where the row is higher: 4 down for 46 in 54.
        TopLeft(field.Rect, x + 248, y - (SettingsSheet.RowHeight - field.Rect.Size.Y) / 2);
        var key = Text(field.Object, "", LoginChrome.Heading, 17, LoginScreen.GoldHi, TextPlace.Middle, new Vector2(130, 28));
        key.IsAsIs = true;
        keyTexts[action] = key;
        var button = field.Object.Add<Button>();
        button.Tints = Tints.Default with { Hovered = Warm };
        button.Clicked += () => BeginCapture(action);
        OnRefresh(() => key.Text = Told(action));
    }

    void BeginCapture(Bind action)
    {
        // A field that still waits gets its key's text back before another takes over.
        StopCapture();
        capture = action;
        KeyBindings.Capturing = true;
        (keyTexts[action].Text, keyTexts[action].Colour) = (L10n.T("press a key…"), Good);
        Say("Press the new key (Esc cancels).");
    }

    /// Ends it with the key as it is now.
    void StopCapture()
    {
        if (capture is not { } action)
            return;
        (keyTexts[action].Text, keyTexts[action].Colour) = (Told(action), LoginScreen.GoldHi);
        // KeyBindings.Capturing stays set here; HandleKeys clears it in the next frame.
        capture = null;
    }

    void Capture(Bind action)
    {
        // Comes before the search, because IsFixed does not hold Esc back and it would be bound.
        if (Input.WasPressed(Key.Escape))
        {
            StopCapture();
            Say("Unchanged.");
            return;
        }
        // A fixed key is passed over and the wait goes on. Of several keys pressed in one frame,
        // the first in allKeys wins.
        var key = Array.Find(allKeys, static key => Input.WasPressed(key) && !IsFixed(key));
        if (key != Key.None)
            Rebind(action, key);
    }

    /// Keys that always do the same: item bar, chat, camera, and the window of who runs the sea.
    static bool IsFixed(Key key) =>
        key is (>= Key.F1 and <= Key.F10) or (>= Key.LeftArrow and <= Key.DownArrow) or Key.Enter or Key.NumpadEnter
        || key == Key.F12 && AdminPanel.IAmAdmin;

    void Rebind(Bind action, Key key)
    {
        // Taken before Set, so that the loop below can tell by index which other actions got a
        // different key.
        var before = KeyBindings.Defaults.Select(static row => KeyBindings.Get(row.Action)).ToArray();
        KeyBindings.Set(action, key);
        // After Set, so that the field shows the new key.
        StopCapture();
        var news = $"{L10n.T(LabelOf(action))}: {Told(action)}";
        Flash(action);
        for (var i = 0; i < before.Length; i++)
        {
            var (other, caption, _) = KeyBindings.Defaults[i];
            if (other == action || KeyBindings.Get(other) == before[i])
                continue;
            news += " · " + L10n.F("{0} moved to {1}", L10n.T(caption), Told(other));
            Flash(other);
        }
        Say(news);
    }

    /// "Space" and its like have names in the player's language.
    static string Told(Bind action) => L10n.T(KeyBindings.Label(action));

    static string LabelOf(Bind action) => Array.Find(KeyBindings.Defaults, row => row.Action == action).Caption ?? action.ToString();

    void Flash(Bind action) => flash.Add((keyTexts[action], Clock.Unscaled + PulseTime));

    /// Keys that changed glow twice a second for a moment.
    void Pulse()
    {
        // Backwards, so that removing an entry skips none.
        for (var i = flash.Count - 1; i >= 0; i--)
        {
            var (text, until) = flash[i];
            var isOver = Clock.Unscaled > until;
            // Rises from 0 to 1 in a quarter of a second and falls back in the next: 0.5 at 0.125
            // s, 1 at 0.25 s, 0.5 at 0.375 s.
            var glow = 1 - MathF.Abs(1 - (float)(Clock.Unscaled * 4 % 2));
            // The last pass writes the plain gold before the entry goes, so no label is left half
            // green.
            text.Colour = Colour.Lerp(LoginScreen.GoldHi, Good, isOver ? 0 : glow);
            if (isOver)
                flash.RemoveAt(i);
        }
    }
}
