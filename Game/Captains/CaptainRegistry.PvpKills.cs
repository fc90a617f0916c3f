namespace Harrowdeep.Captains;

/// Who sank whom lately. It outlives their ships and their connections.
public sealed partial class CaptainRegistry
{
    readonly List<(string Sinker, string Sunk, double At)> pvpKills = [];

    /// Answers how often that captain has sunk the other one within the last seconds, without this time.
    internal static int CountPvpKill(string sinker, string sunk, double within)
    {
        if (!Instance)
            return 0;
        var kills = Instance.pvpKills;
        kills.RemoveAll(kill => Clock.Real - kill.At > within);
        var before = kills.Count(kill => kill.Sinker == sinker && kill.Sunk == sunk);
        kills.Add((sinker, sunk, Clock.Real));
        return before;
    }
}
