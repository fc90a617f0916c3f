namespace Harrowdeep.Events.Crusade;

/// The operators' settings of the Crusade. The fields' names are the document's keys.
public sealed class CrusadeConfig
{
    public const string Scheduled = "schedule",
        Manual = "manual";
    const int LongestName = 40; // that finds room on its card

    public sealed class Window
    {
        public string start = "", // "2026-05-01 18:00", UTC
            end = "";
    }

    public sealed class Weekly
    {
        public string days = "Sat,Sun",
            from = "18:00", // UTC
            to = "22:00";
    }

    public sealed class FleetEntry
    {
        public string ship = CrimsonCrusade.ShipId; // a kind of ship, or "design:" and a design's id
        public int count = CrimsonCrusade.ShipsPerMap; // in every map
    }

    public string name = CrimsonCrusade.Title;
    public string mode = Manual;
    public List<Window> windows = [];
    public List<Weekly> weekly = [];
    public List<FleetEntry> fleet = [new()];
    public string maps = ""; // region codes; empty for all

    public float hpMin = 1_000_000,
        hpMax = 1_500_000;
    public float damageMin = 2500,
        damageMax = 3500;
    public float fireCooldown = 5; // seconds
    public float cruise = 5;
    public float slowMin = 0.7f; // what a battered hull still sails of her speed
    public float respawnMinutes = 10;

    public long poolGold = CrimsonCrusade.PoolGold,
        poolXp = CrimsonCrusade.PoolXp,
        poolPearls = CrimsonCrusade.PoolPearls;
    public float minSharePct = 2;
    public bool giveDesign = true;
    public string designId = CrimsonCrusade.DesignId;
    public long designFallbackPearls = 25_000; // for who has it

    /// What operators call it is nobody's to translate.
    public string ToldName => name == CrimsonCrusade.Title ? name : AsIs.Wrap(name);

    public long ShipsPerMapTotal => fleet.Sum(static entry => (long)Math.Max(0, entry.count));

    public string[] Maps => maps.Split([',', ' ', ';'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// What a document says to be nothing is empty.
    public CrusadeConfig Whole()
    {
        name = (name ?? "").Within(LongestName);
        mode ??= "";
        maps ??= "";
        designId ??= "";
        windows = [.. (windows ?? []).Where(static one => one != null)];
        weekly = [.. (weekly ?? []).Where(static one => one != null)];
        fleet = [.. (fleet ?? []).Where(static one => one != null)];
        foreach (var entry in fleet)
            entry.ship ??= "";
        return this;
    }
}
