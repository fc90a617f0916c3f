using Harrowdeep.Events;
using Harrowdeep.Tests.Sea;

namespace Harrowdeep.Tests.Game.World;

/// The islands that come with the game.
public sealed class GuildIslandsTests
{
    static readonly IsleConfig islands = Json.Read<IsleConfig>(
        File.ReadAllText(Path.Combine(SeaProcess.Repository, "Content", "Data", "Events", "guild_islands.json"))
    )!;

    /// With what captains can have bought who come to that region: their guns, the best that gold buys, fill so many decks.
    [Theory]
    [InlineData("lastlight", 7, 5)]
    [InlineData("veilcrown", 7, 5)]
    [InlineData("embergate", 5, 3)]
    public void Eight_captains_take_an_island_in_half_an_hour_and_three_in_two(string id, int gunDecks, int eliteLevel)
    {
        var island = islands.islands.Single(island => island.id == id);
        var (minutes, sunk) = Siege(8);
        Assert.True(minutes is > 25 and < 37 && sunk > 1, $"Eight captains need {minutes:0} minutes and lose {sunk:0.0} ships");
        (minutes, sunk) = Siege(3);
        Assert.True(minutes is > 105 and < 135 && sunk > 5, $"Three captains need {minutes:0} minutes and lose {sunk:0.0} ships");

        (double Minutes, double Sunk) Siege(int captains)
        {
            var sieges = Enumerable
                .Range(1, 7)
                .Select(seed => new IslandReckoning(islands, island, captains, gunDecks, eliteLevel, seed))
                .ToArray();
            return (sieges.Average(static siege => siege.Minutes()), sieges.Average(static siege => siege.Sunk));
        }
    }
}
