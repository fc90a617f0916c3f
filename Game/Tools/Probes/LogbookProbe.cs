/*
 * Buys ammunition and looks for the payment in the logbook, first among all entries and then under
 * the "paid" filter. Look polls the window's last page for this, as the rows come some time after
 * a request. With mobile controls active, Touch also tests the menu, the tap pads and the chat,
 * and its verdict joins the final one through isTouchRight and touched.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Logbook;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// What a captain pays for stands in his logbook, and a category shows its own lines only. On a phone a thumb finds the way there, and the chat.
public sealed class LogbookProbe : Probe
{
    /// Shares of the screen's height that a thumb needs.
    const float LeastTile = 0.12f,
        LeastPad = 0.055f;
    const int LeastPads = 5;

    string touched = "desktop layout";
    /// <summary>
    /// Stays true on a desktop, where Touch does not run, so the layout cannot fail the probe
    /// there.
    /// </summary>
    bool isTouchRight = true;

    protected override string NoShip => "no ship or logbook window";

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        if (LogbookWindow.Instance.OrNull() is not { } window)
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.ForReal(3);
        Captain.Shop(ShopOp.BuyAmmoShots, "stone", 0, 100);
        yield return Wait.ForReal(1.5);
        window.Open();
        var isPaid = false;
        // The lambda stores each answer, so isPaid holds the last one when Look stops, after 16
        // tries or about 8 s at most.
        yield return Wait.For(
            Look(16, () => isPaid = Lines(window).Any(static line => line.c == "paid" && line.text.Contains("Stone Ammunition")))
        );
        var total = window.Last?.total ?? -1;
        yield return Wait.For(Snap("01_logbook_all", 0.3));
        window.Show("paid");
        var isOnlyPaid = false;
        // The category is compared because the last page may still be the unfiltered one. Rows are
        // required because All is true of an empty page.
        yield return Wait.For(
            Look(12, () =>
                isOnlyPaid = window.Last?.cat == "paid" && Lines(window).Length > 0 && Lines(window).All(static line => line.c == "paid")
            )
        );
        yield return Wait.For(Snap("02_logbook_paid", 0.3));
        window.Close();
        if (MobileControls.Active)
            yield return Wait.For(Touch(window));
        Finish(
            isPaid && isOnlyPaid && isTouchRight,
            $"captain {Captain.CaptainName}: paid line on page 1 {isPaid} ({total} entries), Paid filter {isOnlyPaid}; {touched}"
        );
    }

    IEnumerator<Wait> Touch(LogbookWindow window)
    {
        // Set first, so that leaving early without a menu counts as a failure.
        isTouchRight = false;
        if (TouchMenu.Instance.OrNull() is not { } menu)
            yield break;
        // For a captain who is no admin this runs its full time. The tile must then be hidden, as
        // the comparison below asks for equality and not for a visible tile.
        yield return MapTravel.Patiently(static () => AdminPanel.IAmAdmin, 10);
        menu.Toggle();
        yield return Wait.For(Snap("03_touch_menu", 0.4));
        var isAdminTileRight =
            menu.Tiles.Any(static tile => tile.Object is { Name: "Tile_menu_admin", IsActive: true }) == AdminPanel.IAmAdmin;
        var logbook = menu.Tiles.ToList().FindIndex(static tile => tile.Object.Name == "Tile_menu_logbook");
        // Measured while the menu is open; the verdict requires that it has closed after the tap.
        var tile = OnScreen(menu.Tiles[0]);
        menu.DebugTap(logbook);
        yield return Wait.ForReal(1);
        var opens = window.IsShown;
        var pads = Scenes
            .Roots.SelectMany(static root => root.Tree(false))
            .Where(static thing => thing.Name == "TouchPad")
            .Select(static pad => OnScreen(pad.Rect!).Y)
            .ToList();
        // The 9999 only keeps Min from throwing on an empty list; the count of pads fails that
        // case.
        var smallest = pads.DefaultIfEmpty(9999).Min();
        touched =
            $"menu tile {tile.X:0}x{tile.Y:0} px on a {Screen.Width}x{Screen.Height} screen, the Logbook tile opened it {opens}, "
            + $"admin tile shown only to admins {isAdminTileRight} (admin {AdminPanel.IAmAdmin}), {pads.Count} tap pads (smallest {smallest:0} px tall)";
        yield return Wait.For(Snap("04_touch_logbook", 0.3));
        window.Close();

        var chat = ChatHud.Instance.OrNull();
        var startsCollapsed = chat is { IsCollapsed: true };
        chat?.ToggleCollapsed();
        yield return Wait.For(Snap("05_touch_chat_open", 0.6));
        var opensChat = chat is { IsCollapsed: false };
        chat?.ToggleCollapsed();
        touched += $", chat starts collapsed {startsCollapsed} and opens {opensChat}";
        // On a screen 1000 high, the tile must be at least 120 tall and the smallest pad 55.
        // Without a chat both chat flags are false, which fails too.
        isTouchRight =
            !TouchMenu.IsOpen
            && opens
            && tile.Y >= LeastTile * Screen.Height
            && isAdminTileRight
            && pads.Count >= LeastPads
            && smallest >= LeastPad * Screen.Height
            && startsCollapsed
            && opensChat;
    }

    /// <summary>
    /// Abs makes the size positive whichever way the screen's Y axis runs.
    /// </summary>
    static Vector2 OnScreen(Rect control) => Vector2.Abs(control.ToScreen(control.UpperRight) - control.ToScreen(control.LowerLeft));

    static LogbookEntry[] Lines(LogbookWindow window) => window.Last?.rows ?? [];

    /// Every half second, until it is so.
    static IEnumerator<Wait> Look(int times, Func<bool> isSo)
    {
        // Running out of tries raises no error; the caller must test its own flag.
        for (var i = 0; i < times; i++)
        {
            yield return Wait.ForReal(0.5);
            if (isSo())
                break;
        }
    }
}
