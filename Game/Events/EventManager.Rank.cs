/*
 * Carries out the `rank` command, which shows and sets the rules of renown, starts the daily
 * ranking, and shows or corrects one captain's standing. RankCommand first deals with the
 * subcommands that need no captain, then finds the captain once for the rest. Rules live in
 * RankCatalog.Rules, are changed there through ruleSetters and then saved to disk. Corrections go
 * to the captain's profile, directly for scars and through the ship for renown.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Operations;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events;

/// The rules of renown, and a captain's place by them.
[ForOperators]
public sealed partial class EventManager
{
    const int MostScars = 20,
        LargestRule = 100_000,
        LargestCorrection = 10_000_000;
    /// <summary>
    /// At the full 20 scars the factor reaches 1 - 0.05 * 20 = 0, so MostScars and this belong
    /// together.
    /// </summary>
    const float RankLostByScar = 0.05f;

    // csharpier-ignore
    static readonly Dictionary<string, Action<RankCatalog.RankRules, double>> ruleSetters = new()
    {
        ["pvp"]                    = static (rules, value) => rules.pvp = (long)value,
        ["pvpRepeatFactor"]        = static (rules, value) => rules.pvpRepeatFactor = (float)value,
        ["pvpRepeatWindowMinutes"] = static (rules, value) => rules.pvpRepeatWindowMinutes = (float)value,
        ["pvpRepeatMax"]           = static (rules, value) => rules.pvpRepeatMax = (int)value,
        ["quest"]                  = static (rules, value) => rules.quest = (long)value,
        ["treasure"]               = static (rules, value) => rules.treasure = (long)value,
        ["eventReward"]            = static (rules, value) => rules.eventReward = (long)value,
        ["boss"]                   = static (rules, value) => rules.boss = (long)value,
    };

    static Answer RankCommand(string[] words, string by)
    {
        // A bare `rank` shows the rules.
        var what = words.ElementAtOrDefault(1)?.ToLowerInvariant() ?? "rules";
        switch (what)
        {
            case "rules":
                return Done(DescribeRules(RankCatalog.Rules));
            case "run":
                return RunRanking(by);
            case "set":
                return words.Length < 4 ? No("usage: rank set KEY VALUE") : SetRule(words[2], words[3], by);
        }
        if (words.Length < 3)
            return No(
                "usage: rank rules | rank run | rank set KEY VALUE | rank adjust CAPTAIN +/-N [REASON] | rank scar CAPTAIN +/-N | rank show CAPTAIN"
            );
        // The captain is looked up before the subcommand is judged, so an unknown subcommand with
        // an unknown captain is answered with the missing captain.
        if (CaptainCalled(words[2]) is not { } captain)
            return AdminCommands.Nobody(words[2]);
        return what switch
        {
            "show" => Done(Describe(captain)),
            "scar" => Scar(captain, words.ElementAtOrDefault(3), by),
            "adjust" => Adjust(captain, words, by),
            _ => No("usage: rank rules | rank set KEY VALUE | rank adjust CAPTAIN +/-N [REASON] | rank show CAPTAIN"),
        };
    }

    static string DescribeRules(RankCatalog.RankRules rules) =>
        $"renown: pvp {rules.pvp} (x{rules.pvpRepeatFactor} per repeat of the same victim within {rules.pvpRepeatWindowMinutes} min, none after {rules.pvpRepeatMax}), "
        + $"quest {rules.quest}, glitter {rules.treasure}, event reward {rules.eventReward}, boss {rules.boss}; NPC ships: their own renown (NpcCatalog)";

    static Answer RunRanking(string by)
    {
        if (!CaptainRegistry.Instance)
            return No("no captain registry");
        // Runs on in the background: the operator is told that it has started, and the outcome
        // appears just in the log.
        Guard.Watch(Run(), "Daily ranking");
        return Done("daily pirate ranking started (captains here get it with their next save)");

        async Task Run() => Log.Info($"Rank run by {by}: {await CaptainRegistry.RequestRankRun()}");
    }

    static Answer SetRule(string key, string text, string by)
    {
        // Invariant culture makes "0.5" mean the same on any machine. The range is tested as "not
        // inside", which refuses NaN too, because NaN fails both comparisons.
        if (
            !double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            || value is not (>= 0 and <= LargestRule)
        )
            return No("usage: VALUE 0..100000");
        // Keys are matched with their case, so "pvprepeatfactor" is unknown. Setters for
        // whole-number rules drop the fraction: 12.7 becomes 12.
        if (!ruleSetters.TryGetValue(key, out var set))
            return No($"unknown key '{key}' (rank rules)");
        // Above 1 the factor would make repeated sinkings of the same victim worth more instead of
        // less.
        if (key == "pvpRepeatFactor" && value > 1)
            return No("usage: pvpRepeatFactor 0..1");
        set(RankCatalog.Rules, value);
        Log.Info($"Rank rule {key} = {text} by {by}");
        // The rule is already in force when it is saved. If the write fails it stays so until the
        // restart, and the answer says that instead of claiming that nothing happened.
        return RankCatalog.SaveRules()
            ? Done($"{key} = {text} (saved to ranking.json; this map server)")
            : No($"failed: {key} = {text} until the next restart: ranking.json could not be written");
    }

    static string Describe(Captain captain)
    {
        var p = captain.Profile;
        var rank = RankCatalog.RankOf(p);
        return $"{p.name} ({p.uid}): {p.renown:N0} renown, rank {rank} {RankCatalog.Name(rank)} ({p.rankPoints:N0} points), highest {p.highestRank}, "
            + $"streak {p.loginStreak}, scars {p.scars}, events this week {p.eventsWeek}, promotions {p.rankHistory.Count}; "
            + $"sinks NPC {p.sinksNpc} / captains {p.sinksPvp} / creatures {p.monsterSinks} / bosses {p.bossSinks}, boardings {p.boardings}, "
            + $"glitters {p.treasures}, quests {p.questsCompleted}, events {p.eventsWon}";
    }

    static Answer Scar(Captain captain, string? text, string by)
    {
        // A sign is optional, so "2" and "+2" both add two. A missing word is null, fails to parse
        // and gets the usage; zero is refused because it would change nothing.
        if (
            !int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var change)
            || change is 0 or < -MostScars or > MostScars
        )
            return No("usage: rank scar CAPTAIN +/-N");
        var p = captain.Profile;
        var before = p.scars;
        // The change is limited by the parse above and the result again here: 18 + 5 gives 20, and
        // 1 - 3 gives 0.
        p.scars = Math.Clamp(before + change, 0, MostScars);
        // The ledger gets the scars before and after clamping, which can differ by less than the
        // operator asked for.
        captain.Ledger("rank_scar", $"scars:{before}->{p.scars},by:{by}");
        // D previews the factor for the new scars: 4 scars give 1 - 0.05 * 4 = 0.80.
        return Done(
            $"{p.name}: scars {before} -> {p.scars} (D = {Math.Max(0, 1 - RankLostByScar * p.scars):0.00} from the next daily ranking)",
            captain
        );
    }

    static Answer Adjust(Captain captain, string[] words, string by)
    {
        if (
            !long.TryParse(words.ElementAtOrDefault(3), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var change)
            || change is 0 or < -LargestCorrection or > LargestCorrection
        )
            return No("usage: rank adjust CAPTAIN +/-N [REASON]");
        // The reason is all words from the fifth on, joined by single spaces: "rank adjust NAME
        // -500 lost cargo" gives "lost cargo".
        var reason = words.Length > 4 ? string.Join(' ', words[4..]) : "admin correction";
        // The ship makes the change and words the answer. CaptainCalled has made sure that there
        // is a ship.
        return Done(captain.Ship!.ServerAdjustRenown(change, reason, by), captain);
    }
}
