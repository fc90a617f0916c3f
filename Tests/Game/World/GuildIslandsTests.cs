/*
 * Holds the guild islands in guild_islands.json to two measures. The first plays sieges with
 * IslandReckoning, seven for each size of fleet, and asks that average length and losses stay
 * inside set bounds, so a change to tower, biome or ship numbers shows here. The second writes a
 * crowded message with all islands under siege at once, encodes and packs it, and weighs the
 * bytes. Both use the same configuration, loaded once for the class.
 */
using Harrowdeep.Events;
using Harrowdeep.Tests.Sea;

namespace Harrowdeep.Tests.Game.World;

/// The islands that come with the game.
public sealed class GuildIslandsTests
{
    /// <summary>
    /// In seconds: reachedAtMs multiplies it by 1000L, and without the L the product would overflow
    /// an int.
    /// </summary>
    const int Noon = 1_798_087_000;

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
            // Fixed seeds, 1 to 7, keep chance the same from run to run, and averaging evens out
            // the luck of a single siege.
            var sieges = Enumerable
                .Range(1, 7)
                .Select(seed => new IslandReckoning(islands, island, captains, gunDecks, eliteLevel, seed))
                .ToArray();
            // Minutes plays the siege and Sunk only grows while it does, so the minutes have to be
            // averaged first. A second call on the same siege would add to Sunk.
            return (sieges.Average(static siege => siege.Minutes()), sieges.Average(static siege => siege.Sunk));
        }
    }

    [Fact]
    public void A_siege_elsewhere_costs_a_client_half_a_kilobyte_a_second()
    {
        // Seconds between two messages, so 512 bytes a second allow 2560 bytes for one.
        const double newsEvery = 5;
        var dice = new Dice(7);
        var told = new IsleMessage { now = Noon, islands = islands.islands.ConvertAll(Besieged) };
        var (_, packed) = MessagePacker.Pack(NetMessages.Encode(GuildIslands.Channel, Json.Write(told)));
        Assert.True(packed.Length <= 512 * newsEvery, $"{packed.Length} of {Json.Write(told).Length} bytes");

        // Random guids, hull points and damage leave the packer little repetition to live off. The
        // island needs at least twelve slots, as the history takes slots[i % 12]: entry 13 names
        // slots[1], built at level 2.
        IsleState Besieged(IsleDef def) =>
            new()
            {
                id = def.id,
                name = def.name,
                biome = def.biome,
                map = def.map,
                keepX = def.keep.x,
                keepZ = def.keep.z,
                ownerGuildId = Guid.NewGuid().ToString("N"),
                ownerTag = "SEA",
                siege = true,
                siegeStartedAt = Noon - 900,
                lastDamageAt = Noon,
                towers = def.slots.ConvertAll(stand => new IsleTowerState
                {
                    slot = stand.id,
                    role = stand.role,
                    level = 2,
                    hp = dice.Range(1, 1_000_000),
                    maxHp = 1_000_000,
                }),
                contributions =
                [
                    .. Enumerable
                        .Range(0, 4)
                        .Select(i => new IsleContribution
                        {
                            guildId = Guid.NewGuid().ToString("N"),
                            tag = $"G{i}",
                            damage = dice.Range(1f, 3_000_000f),
                            reachedAtMs = Noon * 1000L + dice.Range(0, 9999),
                        }),
                ],
                history =
                [
                    .. Enumerable
                        .Range(0, 20)
                        .Select(i => new IsleHistory
                        {
                            t = Noon - dice.Range(0, 90_000),
                            kind = "built",
                            guildId = i % 5 == 0 ? "" : "c0ffee00c0ffee00c0ffee00c0ffee00",
                            tag = "SEA",
                            text = $"Normal tower ({def.slots[i % 12].id}) built at level {i % 3 + 1}.",
                        }),
                ],
            };
    }
}
