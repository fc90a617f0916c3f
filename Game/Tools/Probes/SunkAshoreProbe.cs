/*
 * Sinks the captain's own ship twice while a harbour window is open, first the tavern and then the
 * cauldron. Sink does the whole round for a place: it moves the ship there, opens the window,
 * sinks her, checks that the window has given way to the sunk panel, and respawns her. The second
 * round needs the first to end with the ship afloat.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A ship goes down while her captain sits in the tavern, and again while he feeds the cauldron: each time he reads it, and comes back.
public sealed class SunkAshoreProbe : Probe
{
    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(
            Sink("tavern", TavernCatalog.BerthPos, static () => TavernUi.Instance.OrNull()?.Enter(), static () => TavernUi.Inside)
        );
        yield return Wait.For(
            Sink("cauldron", CauldronCatalog.HavenCentre + new Vector3(-25, 0, 0), CauldronWindow.Open, static () => CauldronWindow.IsOpen)
        );
        Finish();
    }

    IEnumerator<Wait> Sink(string where, Vector3 berth, Action open, Func<bool> isOpen)
    {
        Motor.DevTeleport(berth with { Y = 0.3f }, Quaternion.Identity);
        yield return Wait.ForReal(3);
        open();
        yield return Wait.ForReal(1);
        // Read before the sinking: a window that had not opened at all would otherwise look like
        // one that gave way.
        var wasOpen = isOpen();
        Hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => Hull.IsSunk, 5);
        yield return Wait.ForReal(4);
        var isRead = Interface.Find("SeaCommandCanvas//SunkPanel") != null;
        yield return Wait.For(Snap($"sunk_at_{where}"));
        Check(wasOpen && Hull.IsSunk && !isOpen() && isRead, $"sunk at the {where}: its window gives way to the news");
        SeaCommandPanel.DebugRespawn();
        // The next round starts from a ship afloat, so this waits up to ten seconds for the
        // respawn.
        yield return MapTravel.Patiently(() => !Hull.IsSunk, 10);
        Check(!Hull.IsSunk, "back at sea");
        yield return Wait.ForReal(2);
    }
}
