namespace Harrowdeep.World.Maps;

/// The map this process runs or shows.
public static class MapSession
{
    const string LastResort = "emerald";

    static string current = "";
    static bool isSettled; // the command line has been read, or a travel has overruled it

    /// The gate at which a travel arrives; empty otherwise.
    public static string ArrivalGateId { get; private set; } = "";

    public static string CurrentMapId
    {
        get
        {
            if (!isSettled)
                ReadArguments();
            if (current.Length == 0)
                current = MapCatalog.Load()?.startMapId ?? LastResort;
            return current;
        }
    }

    public static MapDefinition? Current => MapCatalog.Load()?.Get(CurrentMapId);

    public static void TravelTo(string mapId, string arrivalGateId) => (current, ArrivalGateId, isSettled) = (mapId, arrivalGateId, true);

    public static void ClearArrival() => ArrivalGateId = "";

    public static void ResetToStart() => TravelTo(MapCatalog.Load()?.startMapId ?? LastResort, "");

    /// The last of several --map options wins.
    static void ReadArguments()
    {
        isSettled = true;
        var arguments = CommandLine.All;
        for (var i = 0; i + 1 < arguments.Count; i++)
            if (string.Equals(arguments[i], "--map", StringComparison.OrdinalIgnoreCase))
                current = arguments[i + 1];
    }

    internal static void Forget() => (current, ArrivalGateId, isSettled) = ("", "", false);
}
