namespace Harrowdeep.UI.Settings;

/// Which stored values follow a captain from device to device.
static class SyncedKeys
{
    /// Where the player moved the panels of the sea's screen.
    public const string Panels = "Harrowdeep.Hud.";

    static readonly string[] prefixesWithDefaults = ["Harrowdeep.Set.", "Harrowdeep.Key.", Panels];
    static readonly string[] prefixes = [.. prefixesWithDefaults, "Harrowdeep.ItemBar."];
    static readonly string[] keys = ["Harrowdeep.Muted", "Harrowdeep.ShipName", "Harrowdeep.SelectedShipClass"];

    /// The window's size belongs to the screen in front of the player.
    static readonly string[] deviceKeys = ["Harrowdeep.Set.displayW", "Harrowdeep.Set.displayH"];

    public static bool Contain(string key) => !deviceKeys.Contains(key) && (keys.Contains(key) || BeginsWith(key, prefixes));

    /// The player can set it back, which leaves nothing stored.
    public static bool HaveDefault(string key) => BeginsWith(key, prefixesWithDefaults);

    static bool BeginsWith(string key, string[] prefixes) => prefixes.Any(p => key.StartsWith(p, StringComparison.Ordinal));
}
