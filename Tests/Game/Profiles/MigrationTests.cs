/*
 * Runs old captain documents through ProfileMigrations.Apply and checks what comes out. Most tests
 * build a ProfileData with an old version number and just the fields that one step cares about,
 * pass it through Migrated, and compare the result. Apply changes the document in place, so a test
 * may keep its own reference or use the returned one. Two tests call Apply directly, because there
 * the point is that nothing changes. The quest catalogue is static, which is why it is put away
 * after each test.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class MigrationTests : IDisposable
{
    /// <summary>
    /// xUnit calls this after each test case. One test puts its own quests into the static
    /// QuestCatalog.All, and without this they would still be there for whatever runs next.
    /// </summary>
    public void Dispose() => QuestCatalog.Forget();

    /// <summary>
    /// Hands back the same object it was given, not a copy. It also checks that the climb ended at
    /// the current version, so it does not suit documents that are newer.
    /// </summary>
    static ProfileData Migrated(ProfileData captain)
    {
        ProfileMigrations.Apply(captain);
        Assert.Equal(ProfileMigrations.Current, captain.version);
        return captain;
    }

    /// <summary>
    /// Versions 0 and -5 must be treated just like version 1.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    [InlineData(-5)]
    public void A_first_document_climbs_to_the_current_version_once(int version)
    {
        var captain = Migrated(
            new ProfileData
            {
                version = version,
                uid = "QV-1",
                xp = 3000,
                elitePoints = 5000,
                activeDesign = "",
            }
        );
        // Levels are worked out from the points: 3000 xp makes level 3, and 5000 elite points make
        // elite level 3. The empty design becomes elite_1.
        Assert.Equal((3, 3, "elite_1"), (captain.level, captain.eliteLevel, captain.activeDesign));
        Assert.Equal(
            ("pdr12", 0, 20, 20),
            (captain.cannons[0].type, captain.cannons[0].level, captain.cannons[0].owned, captain.cannons[0].equipped)
        );
        Assert.Equal(
            (2000, 50, 100, 200, 2),
            (
                captain.Count("chain"),
                captain.Count("explosive"),
                captain.Count("keen_powder"),
                captain.Count("harpoon_copper"),
                captain.Count("teleport_compass")
            )
        );
        Assert.Equal(0, captain.Count("repair_kit"));

        // The whole document is compared as JSON, so a second run that granted the starting goods
        // again would show up in any written field.
        var once = Json.Write(captain);
        ProfileMigrations.Apply(captain);
        Assert.Equal(once, Json.Write(captain));
    }

    [Fact]
    public void A_newer_document_is_left_alone()
    {
        var captain = new ProfileData
        {
            version = 12,
            questId = "old",
            level = 40,
        };
        ProfileMigrations.Apply(captain);
        // The quest test below shows a migration changing both questId and level, so a step that
        // ran here by mistake would be noticed.
        Assert.Equal((12, "old", 40), (captain.version, captain.questId, captain.level));
    }

    /// <summary>
    /// The active elite_spike17 becomes elite_17 at elite level 17. At 16 it is not earned, and the
    /// captain falls back to elite_1.
    /// </summary>
    [Theory]
    [InlineData(17, "elite_17")]
    [InlineData(16, "elite_1")]
    public void Renamed_designs_stay_with_those_who_earned_them(int eliteLevel, string active)
    {
        var captain = Migrated(
            new ProfileData
            {
                version = 2,
                activeDesign = "elite_spike17",
                eliteLevel = eliteLevel,
                elitePoints = EconomyCatalog.ElpFor(eliteLevel),
                designs = ["elite_1", "ev_kraken", "elite_spike17", "ev_kraken", "gone", "admin_galley"],
            }
        );
        Assert.Equal(active, captain.activeDesign);
        // Elite designs, the second ev_kraken, the unknown "gone" and admin_galley all leave the
        // list.
        Assert.Equal(["ev_kraken"], captain.designs);
    }

    /// <summary>
    /// Elite decks go in first and gold ones fill what is left of the eight: 9 gold and 2 elite
    /// become 6 and 2, while 3 and 10 become 0 and 8. Negative counts become 0.
    /// </summary>
    [Theory]
    [InlineData(3, 10, 0, 8)]
    [InlineData(9, 2, 6, 2)]
    [InlineData(-1, -1, 0, 0)]
    public void Decks_are_fitted_into_eight_berths(int gold, int elite, int goldLeft, int eliteLeft)
    {
        var captain = Migrated(
            new ProfileData
            {
                version = 4,
                goldDecks = gold,
                eliteDecks = elite,
                cannons =
                [
                    new CannonStack
                    {
                        type = "pdr12",
                        owned = 200,
                        equipped = 200,
                    },
                ],
            }
        );
        Assert.Equal((goldLeft, eliteLeft), (captain.goldDecks, captain.eliteDecks));
        // The slots are counted on the decks as already fitted, so 200 equipped cannons must be
        // cut down after the decks, not before.
        Assert.Equal(EconomyCatalog.CannonSlots(captain), captain.cannons[0].equipped);
    }

    [Fact]
    public void Retired_ammunition_leaves_hold_and_storage()
    {
        var captain = new ProfileData { version = 5 };
        captain.SetCount("round_shot", 300);
        captain.SetStorage("round_shot", 50);
        captain.SetCount("chain", 7);
        Migrated(captain);
        // The stack itself has to go; one left behind with a count of 0 would fail here.
        Assert.DoesNotContain(captain.hold.Concat(captain.storage), stack => stack.id == "round_shot");
        Assert.Equal(7, captain.Count("chain"));
    }

    [Theory]
    [InlineData("", 4, 1)]
    [InlineData("first,salvage", 0, 0)]
    public void The_single_quest_joins_the_list_unless_it_is_done(string done, int progress, int open)
    {
        // Has to be in place before the migration, which shares out the old progress by the
        // objectives found here.
        QuestCatalog.All =
        [
            new QuestDef { id = "salvage", objectives = [new QuestObjective { count = 4 }, new QuestObjective { count = 1 }] },
        ];
        var captain = Migrated(
            new ProfileData
            {
                version = 9,
                level = 9,
                questId = "salvage",
                questProgress = 6,
                questsDone = done,
            }
        );
        Assert.Equal((6, "", 0, open), (captain.level, captain.questId, captain.questProgress, captain.quests.Count));
        // Six steps against objectives of 4 and 1 give 4 and 0: the first is filled to its limit,
        // and the rest is not carried over.
        if (open > 0)
            Assert.Equal([progress, 0], captain.quests[0].progress);
    }

    /// <summary>
    /// 200 is a floor, not a gift on top: 150 rises to 200, and 250 stays as it is.
    /// </summary>
    [Theory]
    [InlineData(150, 200)]
    [InlineData(250, 250)]
    [InlineData(0, 200)]
    public void Everybody_has_copper_harpoons(long before, long after)
    {
        var captain = new ProfileData { version = 10 };
        captain.SetCount("harpoon_copper", before);
        Assert.Equal(after, Migrated(captain).Count("harpoon_copper"));
    }

    [Fact]
    public void A_new_captain_has_all_that_a_ship_starts_with()
    {
        var captain = StarterProfile.Create("QV-9", "Anna");
        var before = Json.Write(captain);
        ProfileMigrations.Apply(captain);
        Assert.Equal(before, Json.Write(captain));
        // Sequences are compared in order, so the hold must list its stacks in the order of the
        // catalogue.
        Assert.Equal(
            LoadoutCatalog
                .All.Where(item => item is { StartCount: > 0, Unlimited: false, Retired: false })
                .Select(item => (item.Id, (long)item.StartCount)),
            captain.hold.Select(stack => (stack.id, stack.count))
        );
        Assert.Equal("gold:+2500000,pearls:+500000,crystals:+20,pdr12:+20,design:elite_1", StarterProfile.Describe());
    }
}
