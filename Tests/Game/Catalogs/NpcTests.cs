using Harrowdeep.Catalogs;

namespace Harrowdeep.Tests.Game.Catalogs;

public sealed class NpcTests
{
    [Theory]
    [InlineData("Npc_PirateHeavy_raider_commodore_2-1_5", "raider_commodore")]
    [InlineData("Npc_PirateLight_reef_raider_2-1_5", "reef_raider")]
    [InlineData("Npc_PirateHeavy_jr_freedom2_1-1_9", "jr_freedom2")]
    [InlineData("Wreck_clawling", "clawling")]
    [InlineData("Npc_PirateHeavy_dsn.elite_3___5-1_12", "dsn.elite_3__")]
    [InlineData("Npc_PirateHeavy_dsn.nobody___5-1_12", null)]
    [InlineData("PlayerShip_Elite_Anna", null)]
    [InlineData("PlayerShip_Elite_reef_raider", null)]
    [InlineData("", null)]
    public void A_ship_is_known_by_its_name(string name, string? kind) => Assert.Equal(kind, NpcCatalog.FromName(name)?.id);

    [Fact]
    public void Every_kind_is_found_again_by_the_name_it_sails_under()
    {
        Assert.Equal(38, NpcCatalog.All.Length);
        foreach (var kind in NpcCatalog.All)
            Assert.Same(kind, NpcCatalog.FromName(NpcCatalog.ObjectName(kind, "1-1", 7)));
        foreach (var spawn in NpcCatalog.Sea1.Values.SelectMany(static plan => plan))
            Assert.NotNull(NpcCatalog.Get(spawn.type));
    }
}
