/*
 * Puts captains called Gold and Crew, words the game also translates, through a failed boarding, a
 * boarding and a sinking, then checks that the Greek notices and logbook lines still name the
 * other captain in her own letters.
 */
using Harrowdeep.Captains;
using Harrowdeep.Content;
using Harrowdeep.UI;

namespace Harrowdeep.Tests.Game;

/// Captains may be called like things that the game speaks of.
[Collection("Engine")]
public class NameTests
{
    [Fact]
    public void Captains_Gold_and_Crew_keep_their_names_on_Greek_clients()
    {
        using var sea = new SmallSea("--lang", "el");
        var entries = Json.Read<L10n.Table>(File.ReadAllText(Repository.PathOf("Content/Data/L10n/el.json")))!.entries;
        L10n.Use(entries.ToDictionary(static e => e.k, static e => e.v));
        var (gold, crew) = (sea.Ship("Gold"), sea.Ship("Crew", static stored => stored.gold = 9_000));
        var (winner, loser) = (gold.Get<CaptainProfile>(), crew.Get<CaptainProfile>());
        winner.ServerBoardFailed("", loser);
        winner.ServerBoardCaptain(loser);
        winner.ServerPvpSink(loser);
        sea.Frames(3);
        AllName("Crew", gold);
        AllName("Gold", crew);
    }

    static void AllName(string other, CaptainAtSea captain)
    {
        string[] told = [.. captain.Notices, .. captain.Record.Profile.logbook.Select(static entry => entry.text)];
        // Too few lines would let the check below pass with little or nothing to look at.
        Assert.True(told.Length >= 4, string.Join('\n', told));
        Assert.All(told.Select(PieceTranslator.Translate), text =>
        {
            Assert.Contains(other, text);
            // A Greek letter shows that the line was translated at all; an untouched English line
            // would keep the name too.
            Assert.Contains(text, static letter => letter is >= 'Α' and <= 'ώ');
        });
    }
}
