/*
 * Carries out the `crew` and `cannon` commands, which grant crew members and cannons to a captain
 * at sea. Both handlers check the words first and find the captain through CaptainCalled, which
 * yields nobody without a ship, so the grants can rely on `Ship`. The ship does the granting and
 * reports back in a string that begins with "ok" on success; that string is logged either way and
 * then turned into the operator's answer.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Operations;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events;

/// What operators give to captains at sea.
[ForOperators]
public sealed partial class EventManager
{
    /// <summary>
    /// The upper limits are also written out in the usage texts below, so change both together.
    /// </summary>
    const int UsualDays = 7,
        LongestContract = 90,
        MostCannons = 10_000;

    /// By name or uid, with a ship.
    static Captain? CaptainCalled(string word) => AdminCommands.Find(word) is { Ship: { } ship } captain && ship ? captain : null;

    static Answer CrewCommand(string[] words, string by)
    {
        switch (words.ElementAtOrDefault(1)?.ToLowerInvariant())
        {
            case "list":
                return Done(
                    string.Join(
                        '\n',
                        CrewCatalog
                            .All.Where(static member => member.available)
                            .Select(static member => $"{member.id}  {member.name} {member.level}  {(member.Timed ? "timed" : "permanent")}")
                    )
                );
            // With fewer than four words a grant falls through to the usage text.
            case "grant" when words.Length >= 4:
                return GrantCrew(words, by);
            default:
                return No("usage: crew list | crew grant CAPTAIN CREW_ID [DAYS]");
        }
    }

    static Answer GrantCrew(string[] words, string by)
    {
        if (CaptainCalled(words[2]) is not { } captain)
            return AdminCommands.Nobody(words[2]);
        var days = UsualDays;
        // The usual 7 days hold just when no fifth word is given; a word that is no number, or
        // outside 1 to 90, is refused rather than replaced by the default.
        if (words.Length > 4 && (!int.TryParse(words[4], out days) || days is < 1 or > LongestContract))
            return No("usage: DAYS 1..90");
        // The same availability test as in the list, so an id that the list hides can't be granted
        // by typing it.
        if (CrewCatalog.Get(words[3]) is not { available: true } member)
            return No($"unknown or not-yet-available crew '{words[3]}' (crew list)");
        var result = captain.Ship!.ServerGrantCrew(member.id, days, "admin:" + by);
        Log.Info($"Crew grant by {by}: {member.id} x{days}d -> {captain.Profile.name}: {result}");
        if (result != "ok")
            return No("failed: " + result);
        return Done($"granted {member.name} {member.level} to {captain.Profile.name}{(member.Timed ? $" (+{days} days)" : "")}", captain);
    }

    static Answer CannonCommand(string[] words, string by)
    {
        var isGrant = words.Length >= 4 && words[1].Equals("grant", StringComparison.OrdinalIgnoreCase);
        // The number is parsed after isGrant has proved that a fourth word exists.
        if (!isGrant || !int.TryParse(words[3], out var count) || count is < 1 or > MostCannons)
            return No("usage: cannon grant CAPTAIN N (N of every cannon type, 1..10000)");
        if (CaptainCalled(words[2]) is not { } captain)
            return AdminCommands.Nobody(words[2]);
        var result = captain.Ship!.ServerGrantCannons(count, "admin:" + by);
        Log.Info($"Cannon grant by {by}: {count} each -> {captain.Profile.name}: {result}");
        // The number of cannon types is read from behind "ok" and one separator: "ok 12" gives
        // "12". A success must therefore carry at least one character after "ok".
        return result.StartsWith("ok", StringComparison.Ordinal)
            ? Done($"granted {count} of each of {result[3..]} cannon types to {captain.Profile.name}", captain)
            : No("failed: " + result);
    }
}
