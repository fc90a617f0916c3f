/*
 * Checks a captain's profile as plain data: how a sparse JSON document reads, which text a full
 * profile writes, and how counts in the hold and the storage are set. The tests build their own
 * profiles and share no state. The last one turns to the labels of logbook categories, where an
 * unlisted key and null both give "Select all".
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

public class ProfileDataTests
{
    [Fact]
    public void Missing_keys_keep_their_first_values()
    {
        // An absent key, an unknown key and an explicit null are all harmless: crew and seaAt come
        // back empty instead of null.
        var captain = Json.Read<ProfileData>("""{ "uid": "QV-7", "unknown": [1, 2], "crew": null, "seaAt": null }""")!;
        Assert.Equal(
            ("QV-7", 1, 1, "elite_1", "emerald", -1f),
            (captain.uid, captain.version, captain.level, captain.activeDesign, captain.lastMap, captain.voodoo)
        );
        Assert.Equal([0, 0], captain.jrProgress);
        Assert.Empty(captain.crew);
        Assert.Equal("", captain.seaAt);
    }

    [Fact]
    public void A_captain_is_stored_whole()
    {
        var captain = StarterProfile.Create("QV-1", "Anna \"Tide\" Öhman");
        captain.presets.Add(
            new EquipPreset
            {
                name = "Storm",
                stacks =
                [
                    new CannonStack
                    {
                        type = "lava",
                        level = 2,
                        owned = 4,
                        equipped = 3,
                    },
                ],
            }
        );
        captain.quests.Add(
            new QuestActive
            {
                id = "q1",
                progress = [3, 4],
                accepted = 5,
            }
        );
        captain.seaX = -417.3f;
        var text = Json.Write(captain, indented: true);
        // Both ends of the text pin the order of the keys, so moving a field in ProfileData can
        // break this.
        Assert.StartsWith("{\n  \"version\": 11,\n  \"uid\": \"QV-1\",", text);
        Assert.EndsWith("  \"seaYaw\": 0,\n  \"voodoo\": -1\n}", text);
        Assert.Equal(text, Json.Write(Json.Read<ProfileData>(text), indented: true));
    }

    [Fact]
    public void The_hold_keeps_emptied_stacks_and_the_storage_drops_them()
    {
        var captain = new ProfileData
        {
            hold = [new ItemStack { id = "rope", count = 5 }, new ItemStack { id = "rope", count = 9 }],
            storage = [new ItemStack { id = "rope", count = 5 }],
        };
        // A negative count is stored as 0 and the first matching stack takes it, so 5 and 9 become
        // 0 and 9.
        captain.SetCount("rope", -4);
        captain.SetCount("iron", 0);
        Assert.Equal([0, 9], captain.hold.Select(stack => stack.count));
        captain.SetCount("rope", 3);
        // Count gives 3 and not 12, as it does not add up the two rope stacks.
        Assert.Equal((3, 2), (captain.Count("rope"), captain.hold.Count));

        captain.SetStorage("iron", -4);
        captain.SetStorage("rope", 0);
        Assert.Empty(captain.storage);
        captain.SetStorage("iron", 2);
        Assert.Equal(2, captain.StorageCount("iron"));
    }

    [Fact]
    public void Logbook_categories_have_names() =>
        Assert.Equal(
            ("Cauldron of Aruba", "Select all", "Select all"),
            (LogbookCatalog.Label("cauldron"), LogbookCatalog.Label("Paid"), LogbookCatalog.Label(null))
        );
}
