using Harrowdeep.Catalogs;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Net.Profiles;

/// The player's ship before it is at sea: its name, and its class, which is always Elite.
public static class PlayerShipChoice
{
    public const string NameKey = "Harrowdeep.ShipName";
    public const string Unnamed = "Unnamed Vessel";

    /// Another choice changes nothing: every captain sails an elite ship.
    public static ShipClassId SelectedClass
    {
        get => ShipClassId.Elite;
        set { }
    }

    public static string TemplateName => "Ship_" + SelectedClass;

    public static string ShipName
    {
        get => Named(SettingsStore.GetString(NameKey));
        set
        {
            SettingsStore.SetString(NameKey, Named(value));
            SettingsStore.Save();
        }
    }

    /// In the player's language as long as he has not named her.
    public static string ShownName => ShipName is var name && name == Unnamed ? L10n.T(Unnamed) : name;

    /// A new captain's ship bears his name, and so does one without any.
    public static void Christen(string captain) => SettingsStore.Adopt(NameKey, captain);

    public static bool IsNamed => SettingsStore.GetString(NameKey).Length > 0;

    static string Named(string name) => string.IsNullOrWhiteSpace(name) ? Unnamed : name.Trim();
}
