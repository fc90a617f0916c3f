/*
 * Checks the shipped quests from three sides: their texts in five languages, an unreadable quest
 * file, and a captain who plays all five levels on a hosted sea. The constructor points the static
 * resources and catalogues at the built bundle, and Dispose undoes that, since other tests in the
 * process use the same statics. In the playthrough, Accepted and Refused send an order through
 * Order and read the notices that come back. Done acts out the objectives through Do and then asks
 * the catalogue whether the quest is finished.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.Profiles;

/// The shipped quests, as captains read them and as the sea server keeps them.
[Collection("Engine")]
public sealed class QuestTests : IDisposable
{
    /// <summary>
    /// Both limits count characters of the text after translation, so a longer translation can fail
    /// where the English one fits.
    /// </summary>
    const int LongestTitle = 30,
        LongestStory = 260;
    const string CaptainsShip = "QuestTests_Ship";

    readonly Player player = new();
    /// <summary>
    /// The bundle is opened before the constructor body runs, so the built game has to lie in
    /// out/game, four folders above the test binaries, or no test in this class starts.
    /// </summary>
    readonly Bundle bundle = Bundle.Open(
        Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "out", "game", "Data", "hot", "res")
    );
    /// <summary>
    /// Hear adds to this list and Order clears it, so during the playthrough it holds what has been
    /// said since the latest order.
    /// </summary>
    readonly List<string> notices = [];

    public QuestTests()
    {
        GameRes.Use(bundle);
        MapCatalog.Use(null);
        // Forget makes the catalogue read its quests again on next use. Without it, quests read by
        // an earlier test from other resources would stay.
        QuestCatalog.Forget();
        ShipLoadout.LocalNotice += Hear;
    }

    public void Dispose()
    {
        // The event is static: a handler left on it would keep this instance alive and listening
        // during later tests. Further down, GameRes lets go of the bundle before the bundle is
        // closed.
        ShipLoadout.LocalNotice -= Hear;
        QuestCatalog.Forget();
        MapCatalog.Use(null);
        GameRes.Use(null);
        bundle.Dispose();
        player.Dispose();
    }

    void Hear(string text, bool isGood) => notices.Add(text);

    [Theory]
    [InlineData("en")]
    [InlineData("pt")]
    [InlineData("es")]
    [InlineData("tr")]
    [InlineData("el")]
    public void Every_quest_is_told_in_the_players_language_and_fits_its_window(string language)
    {
        // Gathered before Starts switches the language. Taken later, these lines would already be
        // translated, and the DoesNotContain check below would compare them with themselves.
        string[] english =
        [
            .. QuestCatalog.All.SelectMany(static quest => quest.objectives).Select(static one => QuestCatalog.Describe(one, 0)),
        ];
        player.Starts("--lang", language);
        // 55 is five levels of eleven quests: ten ordinary ones and the test that closes the
        // level.
        Assert.Equal(55, QuestCatalog.All.Length);
        foreach (var quest in QuestCatalog.All)
        {
            Assert.InRange(L10n.T(quest.title).Length, 1, LongestTitle);
            Assert.InRange(L10n.T(quest.brief).Length, 1, LongestStory);
            Assert.InRange(L10n.T(quest.done).Length, 1, LongestStory);
            if (language == "en")
                continue;
            string[] texts =
            [
                quest.title,
                quest.giver,
                quest.brief,
                quest.done,
                .. quest.objectives.SelectMany(static one => new[] { one.label, one.item }),
            ];
            // Empty labels and items are passed over, as an objective need not have both. For the
            // rest, null from Known counts as a missing translation.
            Assert.All(texts.Where(static text => text.Length > 0), static text => Assert.NotNull(PieceTranslator.Known(text)));
            foreach (var objective in quest.objectives)
            {
                var line = QuestCatalog.Describe(objective, 0);
                Assert.DoesNotContain(line, english);
                Assert.Equal(line, PieceTranslator.Translate(line)); // labels translate what they show
            }
        }
    }

    [Theory]
    [InlineData("Reef Raider", "Reef Raiders")]
    [InlineData("Iron Envoy", "Iron Envoys")]
    [InlineData("Navy", "Navies")]
    [InlineData("Bass", "Bass")]
    public void Many_ships_are_named_as_people_speak(string one, string many) => Assert.Equal(many, QuestCatalog.Plural(one));

    [Fact]
    public void A_file_that_cannot_be_read_leaves_a_sea_without_quests_and_says_so()
    {
        // The bundle has to go first, so that the built-in asset is what Data/quests leads to. Its
        // JSON breaks off inside an object. The constructor has just made the catalogue forget its
        // quests, so the broken text is read at the first use below.
        GameRes.Use(null);
        BuiltIn.Add("Data/quests", new TextAsset("""{ "quests": [ { "id": "q_half", """, []));
        var said = new List<string>();
        void Listen(LogLevel level, string line)
        {
            if (level == LogLevel.Error)
                said.Add(line);
        }
        Log.Written += Listen;
        try
        {
            Assert.Empty(QuestCatalog.All);
            Assert.Null(QuestCatalog.GiverFor(1));
            Assert.Null(QuestCatalog.TestFor(1));
            // Three lookups leave one error line between them, so the failed read is remembered
            // and not repeated for each caller.
            Assert.Contains("Data/quests", Assert.Single(said));
        }
        finally
        {
            // The log event and the built-in assets are static too, so both are cleaned up even
            // when an assertion fails.
            Log.Written -= Listen;
            BuiltIn.Remove("Data/quests");
        }
    }

    [Fact]
    public void A_captain_works_his_way_from_the_first_quest_to_the_last_sea()
    {
        using var sea = new NetSea(isHost: true);
        NetTemplates.Register(CaptainsShip, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<CaptainProfile>();
            ship.Add<ShipLoadout>();
        });
        var anna = NetTemplates.Create(CaptainsShip, Vector3.Zero).Get<CaptainProfile>()!;
        anna.Net.Spawn();
        // The server's captain works on this same object, which is why the checks below can read
        // level, cannons and finished quests straight from it.
        var stored = StarterProfile.Create("QV-100001", "Anna");
        anna.ServerBind(new Captain(stored));

        for (var level = 1; level <= 5; level++)
        {
            // ForLevel also returns the level's test, so it is filtered out here and played last.
            // The test is refused while the ten are open, three quests may run at once, and the
            // other seven follow one by one.
            var (quests, test) = (QuestCatalog.ForLevel(level).Where(static quest => !quest.test).ToArray(), QuestCatalog.TestFor(level)!);
            Assert.Equal($"Finish all 10 quests of level {level} first.", Refused(test));
            foreach (var quest in quests[..3])
                Accepted(quest);
            Assert.Equal("You already have 3 quests: finish or abandon one.", Refused(quests[3]));
            foreach (var quest in quests[..3])
                Done(quest);
            foreach (var quest in quests[3..].Append(test))
            {
                Accepted(quest);
                Done(quest);
            }
            Assert.Equal(level + 1, stored.level);
            // The list was last cleared when the test was accepted, so this notice has to come
            // from finishing the test.
            Assert.Contains($"Level up! Level {level + 1}: the way into map {level + 1} is open", notices);
            Assert.Equal(11, anna.QuestStateNow.done.Count(id => QuestCatalog.Get(id)!.level == level));
        }
        Assert.Equal(55, stored.questsCompleted);

        void Order(QuestOp op, QuestDef quest)
        {
            notices.Clear();
            // The wait stands before the order, because orders sent too quickly would go over the
            // limit. The second Frames call lets the order arrive and its notice come back.
            sea.Frames(30); // the server takes four orders a second
            anna.Quest(op, quest.id);
            sea.Frames();
        }

        string Refused(QuestDef quest)
        {
            Order(QuestOp.Accept, quest);
            return Assert.Single(notices);
        }

        void Accepted(QuestDef quest)
        {
            Order(QuestOp.Accept, quest);
            Assert.Equal($"Quest accepted: {quest.title}", notices[0]);
            Assert.NotNull(QuestCatalog.Active(stored, quest.id));
        }

        void Done(QuestDef quest)
        {
            // An objective with count 3 is acted out three times. For equip the first round
            // already sets the full number, and the later ones change nothing.
            foreach (var objective in quest.objectives)
                for (var i = 0; i < objective.count; i++)
                    Do(objective);
            Assert.True(QuestCatalog.IsDone(stored, quest.id), $"{quest.id} is not done");
        }

        void Do(QuestObjective objective)
        {
            var region = SeaWorld.ByCode(objective.map);
            // For reach the ship is placed one unit inside the edge of the circle: with r = 50 she
            // lies 49 from its centre. For the other kinds she lies at the offset of the
            // objective's map, or at the origin if the code has no region.
            anna.Position =
                (region?.offset ?? default)
                + (objective.kind == "reach" ? new Vector3(objective.x + objective.r - 1, 0, objective.z) : default);
            // A target that is no NPC gives an empty name, which the kinds that need no ship do
            // not read.
            var name = NpcCatalog.Get(objective.target) is { } kind ? NpcCatalog.ObjectName(kind, objective.map, 1) : "";
            switch (objective.kind)
            {
                case "sink" or "loot":
                    anna.ServerSinkReward(name, boarded: false, full: false, hullScale: 1);
                    break;
                case "board":
                    anna.ServerBoardNpc(name);
                    break;
                case "glitter":
                    anna.ServerGrantPickup("A glitter", 0, 0, 0);
                    break;
                case "equip":
                    // No server method is called for equip or reach: the server has to notice the
                    // change by itself within the 40 frames.
                    stored.cannons[0].equipped = objective.count;
                    sea.Frames(40);
                    break;
                case "reach":
                    sea.Frames(40);
                    break;
            }
        }
    }
}
