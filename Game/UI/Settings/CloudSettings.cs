namespace Harrowdeep.UI.Settings;

/// The settings that follow a captain from device to device.
public static class CloudSettings
{
    static readonly string[] syncedPrefixes = ["Harrowdeep.Set.", "Harrowdeep.Key.", "Harrowdeep.Hud.", "Harrowdeep.ItemBar."];
    static readonly string[] syncedKeys = ["Harrowdeep.Muted", "Harrowdeep.ShipName", "Harrowdeep.SelectedShipClass"];

    /// The window's size belongs to the screen in front of the player.
    static readonly string[] deviceKeys = ["Harrowdeep.Set.displayW", "Harrowdeep.Set.displayH"];

    public static bool Synced(string key) =>
        !deviceKeys.Contains(key) && (syncedKeys.Contains(key) || syncedPrefixes.Any(p => key.StartsWith(p, StringComparison.Ordinal)));
}
