using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Catalogs;

[Collection("Engine")]
public sealed class CrewTests : IDisposable
{
    const long Now = 1_800_000_000;

    public CrewTests() => CrewCatalog.Use(CrewCatalog.BuiltIn());

    public void Dispose() => CrewCatalog.Use(CrewCatalog.BuiltIn());

    static CrewOwned Hired(string id, bool aboard = false, long until = 0) =>
        new()
        {
            id = id,
            equipped = aboard,
            expiresUnix = until,
        };

    static ProfileData Captain(params CrewOwned[] crew) => new() { crew = [.. crew] };

    [Fact]
    public void A_first_crew_is_felt()
    {
        var boys = Hired("powder_boys_1", until: Now + 10);
        var captain = Captain(
            Hired("master_gunner_1"),
            boys,
            Hired("crown_warden_1", aboard: true),
            Hired("crown_mercenary_1"),
            Hired("carpenter_1")
        );
        var stats = CrewEffects.Compute(captain, Now);
        Assert.Equal(
            ["master_gunner_1", "powder_boys_1", "crown_warden_1", "carpenter_1"],
            captain.crew.Where(owned => CrewEffects.Serving(captain, owned, Now)).Select(owned => owned.id)
        );
        Assert.Equal((5, 4, 1), (stats.HitPct, stats.Capacity, CrewEffects.Used(captain, Now)));
        Assert.InRange(stats.NpcDodgePct, 49, 70);
        Assert.True(stats.ReloadPct < -15);
        Assert.True(
            CrewEffects.Compute(captain, Now + 10).ReloadPct > stats.ReloadPct + 5,
            "the end of the powder boys' contract isn't felt"
        );
    }

    [Fact]
    public void Single_members_do_what_they_are_hired_for()
    {
        var stats = CrewEffects.Compute(
            Captain(Hired("hexwright_3"), Hired("deck_hands_1"), Hired("lookout_2"), Hired("quartermaster_1"), Hired("sailmaker_1")),
            Now
        );
        Assert.Equal((25000, -1.5f, true, true), (stats.VoodooPoints, stats.HarpoonReloadS, stats.AmmoRestock, stats.SailRepair));
        Assert.True(stats.VoodooRepair >= 2300 && stats.ViewPct > 9);
    }

    [Fact]
    public void Everybody_who_is_handed_out_can_serve()
    {
        string[] prizes =
        [
            .. CrewRewards.Common,
            .. CrewRewards.Veteran,
            .. CauldronCatalog.Rewards.SelectMany(reward => reward.crew),
            "crown_mercenary_3",
            "commonwealth_officer_1",
            "commonwealth_officer_2",
            "commonwealth_officer_3",
        ];
        Assert.All(prizes, id =>
        {
            var def = CrewCatalog.Get(id);
            Assert.True(def is { available: true, Timed: true }, $"{id} is no crew member on contract");
            Assert.Contains(def.effects, effect => effect.supported);
        });
    }

    [Fact]
    public void The_catalogue_is_consistent()
    {
        Assert.Equal(CrewCatalog.All.Count, CrewCatalog.All.Select(def => def.id).Distinct().Count());
        Assert.All(CrewCatalog.All, def =>
        {
            Assert.Equal($"{def.key}_{def.level}", def.id);
            Assert.True(def.priceGold + def.pricePearls > 0, $"{def.id} is free");
            Assert.Equal(def.category is "officer" or "pet", CrewCatalog.Movable(def));
            Assert.Equal(def.category != "pet", def.available);
            // Every supported effect must move a stat, or the captain pays for nothing.
            Assert.All(def.effects.Where(effect => effect.supported && effect.stat != "crew_capacity"), effect =>
            {
                var stats = new CrewStats();
                stats.Add(effect);
                Assert.NotEqual(Json.Write(CrewStats.None), Json.Write(stats));
            });
        });
    }

    [Fact]
    public void Effects_are_summed_capped_and_rounded_half_to_even()
    {
        CrewCatalog.Use(
            Catalogue(
                Def("a_1", 1, ("hit_pct", 40), ("reload_pct", -30), ("cannon_slots", 2.5f), ("boarding_threshold_pct", 50)),
                Def(
                    "b_1",
                    1,
                    ("hit_pct", 40),
                    ("reload_pct", -30),
                    ("cannon_slots", 3.5f),
                    ("boarding_threshold_pct", 45),
                    ("npc_dodge_pct", 80)
                )
            )
        );
        var stats = CrewEffects.Compute(Captain(Hired("a_1"), Hired("b_1"), Hired("unknown")), Now);
        Assert.Equal(
            (65, -50, 2 + 4, 50, 70),
            (stats.HitPct, stats.ReloadPct, stats.CannonSlots, stats.BoardingThresholdPct, stats.NpcDodgePct)
        );
    }

    [Fact]
    public void Of_one_family_the_highest_level_under_contract_serves()
    {
        var third = Hired("lookout_3", until: Now + 5);
        var captain = Captain(Hired("lookout_1"), third);
        Assert.Equal(15, CrewEffects.Compute(captain, Now).ViewPct);
        Assert.Equal(5, CrewEffects.Compute(captain, Now + 5).ViewPct);
    }

    [Theory]
    [InlineData("nobody", "Unknown crew member.")]
    [InlineData("fury_handler_1", "Fury Handler: coming later (needs a game system that is not in yet).")]
    [InlineData("lookout_1", "Lookout serves as soon as hired: there is nothing to bring aboard.")]
    [InlineData("crown_warden_2", "A Crown Warden is already aboard: send them ashore first.")]
    [InlineData("crown_mercenary_1", "Only one Crown officer aboard: Crown Warden is serving.")]
    public void Some_cannot_come_aboard(string id, string refusal)
    {
        var candidate = Hired(id);
        Assert.Equal(refusal, CrewEffects.EquipRefusal(Captain(Hired("crown_warden_1", aboard: true), candidate), candidate, Now));
    }

    [Fact]
    public void Who_brings_a_berth_finds_room_on_a_full_ship()
    {
        CrewCatalog.Use(Catalogue([.. "abcde".Select(family => Def($"{family}_1", 6)), Def("f_1", 6, ("crew_capacity", 1))]));
        var (plain, builder) = (Hired("d_1"), Hired("f_1"));
        var captain = Captain(Hired("a_1", true), Hired("b_1", true), Hired("c_1", true), plain, builder);
        Assert.Equal("No room aboard (3 / 3 crew).", CrewEffects.EquipRefusal(captain, plain, Now));
        Assert.Null(CrewEffects.EquipRefusal(captain, builder, Now));
    }

    [Theory]
    [InlineData("{}", 3)]
    [InlineData("""{ "baseCapacity": 0 }""", 1)]
    [InlineData("""{ "baseCapacity": 25 }""", 20)]
    public void Base_berths_stay_in_bounds(string text, int berths)
    {
        CrewCatalog.Use(Json.Read<CrewCatalog.File>(text)!);
        Assert.Equal(berths, CrewCatalog.BaseCapacity);
    }

    [Fact]
    public void An_unreadable_catalogue_of_the_operator_is_passed_over()
    {
        using var server = new ServerFolder();
        Assert.Null(CrewCatalog.Override());
        server.Write("crew_catalog.json", "{ broken");
        Assert.Null(CrewCatalog.Override());
        server.Write("crew_catalog.json", """{ "baseCapacity": 7 }""");
        Assert.Equal(7, CrewCatalog.Override()!.baseCapacity);
    }

    static CrewCatalog.File Catalogue(params CrewDef[] crew) => new() { crew = crew };

    static CrewDef Def(string id, int level, params (string Stat, float Value)[] effects) =>
        new()
        {
            id = id,
            key = id[..^2],
            name = id,
            level = level,
            available = true,
            effects =
            [
                .. effects.Select(effect => new CrewEffect
                {
                    stat = effect.Stat,
                    value = effect.Value,
                    supported = true,
                }),
            ],
        };
}
