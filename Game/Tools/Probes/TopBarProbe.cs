/*
 * Looks for the top bar's buttons, opens and closes the menu of tiles, then folds the chat and
 * unfolds it. The states are read after a pause and gathered into flags, and the verdict at the
 * end needs them together, along with the absence of the old icons.
 */
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools.Probes;

/// Presses what the top bar offers: the menu of tiles, and the chat.
public sealed class TopBarProbe : Probe
{
    protected override bool NeedsShip => false;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        var (hasMenu, hasChat) = (IsThere("Btn_menu"), IsThere("Btn_chat"));
        // Either name is enough to count the old row as still there.
        var hasOldIcons = IsThere("Btn_menu_crew") || IsThere("menu_crew");
        Note($"Menu shown {hasMenu}, Chat shown {hasChat}, old icon row {(hasOldIcons ? "still there" : "gone")}");
        yield return Wait.For(Snap("01_top_bar"));

        TouchMenu.Instance.OrNull()?.Toggle();
        yield return Wait.ForReal(0.8);
        var opensMenu = TouchMenu.IsOpen;
        Note($"Menu opens the tiles {opensMenu}");
        yield return Wait.For(Snap("02_menu_open"));
        // The tiles are closed before the chat's turn, so they don't cover its pictures.
        if (TouchMenu.IsOpen)
            TouchMenu.Instance!.Close();
        yield return Wait.ForReal(0.5);

        var chat = ChatHud.Instance.OrNull();
        // Without a chat these patterns are false, both for open and for closed, so a missing chat
        // fails the run without an exception.
        var startsOpen = chat is { IsCollapsed: false };
        chat?.ToggleCollapsed();
        yield return Wait.ForReal(0.8);
        var closes = chat is { IsCollapsed: true };
        yield return Wait.For(Snap("03_chat_closed"));
        chat?.ToggleCollapsed();
        yield return Wait.ForReal(0.8);
        var opensAgain = chat is { IsCollapsed: false };
        Finish(
            opensMenu && startsOpen && closes && opensAgain && hasMenu && hasChat && !hasOldIcons,
            $"{Notes}chat starts open {startsOpen}, closes {closes}, opens again {opensAgain}"
        );
    }

    /// <summary>
    /// An object that exists but is inactive counts as not there.
    /// </summary>
    static bool IsThere(string name) => Scenes.Find(name) is { IsActive: true };
}
