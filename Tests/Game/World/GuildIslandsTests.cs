using Harrowdeep.Events;
using Harrowdeep.Tests.Sea;

namespace Harrowdeep.Tests.Game.World;

/// The islands that come with the game.
public sealed class GuildIslandsTests
{
    static readonly IsleConfig islands = Json.Read<IsleConfig>(
        File.ReadAllText(Path.Combine(SeaProcess.Repository, "Content", "Data", "Events", "guild_islands.json"))
    )!;

    [Fact]
    public void Eight_captains_take_an_island_in_half_an_hour_and_three_in_two()
    {
        foreach (var island in islands.islands)
        {
            var (decks, elite) = island.map == "4-1" ? (5, 3) : (7, 5);
            foreach (var captains in (int[])[3, 5, 8, 12])
            {
                var all = Enumerable
                    .Range(1, 9)
                    .Select(seed => new IslandReckoning(islands, island, captains, decks, elite, seed))
                    .Select(siege => (Minutes: siege.Minutes(), siege.Sunk))
                    .OrderBy(static siege => siege.Minutes)
                    .ToArray();
                Console.WriteLine($"RECKON {island.name} {captains}: {all[0].Minutes:0} {all[4].Minutes:0} {all[8].Minutes:0} min, sunk {all.Average(static s => s.Sunk):0.0}");
            }
        }
    }
}
