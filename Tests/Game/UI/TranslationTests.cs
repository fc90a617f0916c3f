/*
 * Checks how English texts become the player's language, and that the language files and the
 * program's sources agree. Most tests make a player through Speaking, which puts a table into the
 * shared L10n, and then ask PieceTranslator, L10n or MissingTexts. Some use the small Greek table
 * here, others the JSON files of the repository. The last three feed made-up source code or texts
 * to the search for untranslated ones. As the table is shared, each player is disposed before
 * another speaks.
 */
using System.Text.RegularExpressions;
using Harrowdeep.Content;
using Harrowdeep.Tools;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tests.Game.UI;

[Collection("Engine")]
public class TranslationTests
{
    /// <summary>
    /// Several entries test a rule. "{0} loaded" has a translation that asks for hole {1}, which a
    /// single argument cannot fill. "Empty" has no translation. "Elite {0:0}" maps to itself, so
    /// "Elite 12" stays a name although "Elite" alone is translated. The last entry turns the order
    /// of its three holes around.
    /// </summary>
    static readonly Dictionary<string, string> greek = new()
    {
        ["Settings"] = "Ρυθμίσεις",
        ["Speed"] = "Ταχύτητα",
        ["Sea chart"] = "Θαλάσσιος χάρτης",
        ["Repair"] = "Επισκευή",
        ["Open the chart"] = "Άνοιξε τον χάρτη",
        ["{0} loaded"] = "{1} φορτώθηκαν",
        ["Sea"] = "Θάλασσα",
        ["Set out for {0}: {1}"] = "Σαλπάρισε για {0}: {1}",
        ["Empty"] = "",
        ["{0} is aboard of {1}."] = "Στο {1}: {0}.",
        ["{0:N0} gold"] = "{0:N0} χρυσός",
        ["gold"] = "χρυσός",
        ["Elite"] = "Ελίτ",
        ["Elite {0:0}"] = "Elite {0:0}",
        ["This captain is banned. Reason: {0}"] = "Αυτός ο καπετάνιος είναι αποκλεισμένος. Αιτία: {0}",
        ["This captain is banned until {0} UTC. Reason: {1}"] = "Αυτός ο καπετάνιος είναι αποκλεισμένος ως τις {0} UTC. Αιτία: {1}",
        ["Buy {0:N0} for {1:N0} {2}"] = "{2} {1:N0} για {0:N0}",
    };

    /// <summary>
    /// The texts go in after the player is made, so that the test reads this table. The caller owns
    /// the player and must dispose it.
    /// </summary>
    static Player Speaking(string language, Dictionary<string, string> texts)
    {
        var player = new Player("--LANG", language);
        L10n.Use(texts);
        return player;
    }

    [Theory]
    [InlineData("Settings", "Ρυθμίσεις")]
    [InlineData("SETTINGS", "ΡΥΘΜΙΣΕΙΣ")]
    [InlineData("Speed: 12 kn", "Ταχύτητα: 12 kn")]
    [InlineData("<b>Sea chart</b>", "<b>Θαλάσσιος χάρτης</b>")]
    [InlineData("  Repair  ", "  Επισκευή  ")]
    [InlineData("Sea 3", "Sea 3")]
    [InlineData("3 · Open the chart · 4", "3 · Άνοιξε τον χάρτη · 4")]
    [InlineData("Empty", "Empty")]
    [InlineData("Elite 12", "Elite 12")] // a ship's name
    [InlineData("\uE000Repair\uE001: Repair", "\uE000Repair\uE001: Επισκευή")]
    [InlineData("Repair is aboard of Anna.", "Στο Anna: Επισκευή.")]
    [InlineData(
        "\uE000x is aboard of y\uE001 is aboard of \uE000Sea. gold\uE001.",
        "Στο \uE000Sea. gold\uE001: \uE000x is aboard of y\uE001."
    )]
    [InlineData("2 500 gold", "2 500 χρυσός")]
    [InlineData("No gold", "No gold")]
    [InlineData("Buy 10 for 12 500 gold", "χρυσός 12 500 για 10")]
    [InlineData("Repair. Sea chart!  ·  7 gold", "Επισκευή. Θαλάσσιος χάρτης!  ·  7 χρυσός")]
    [InlineData("7 gold  ·  Repair is aboard of \uE000Sea · gold\uE001.", "7 χρυσός  ·  Στο \uE000Sea · gold\uE001: Επισκευή.")]
    [InlineData("Set out for 2-1  Sea: Repair", "Σαλπάρισε για 2-1  Θάλασσα: Επισκευή")]
    [InlineData("Repair \uE000Repair and no end", "Επισκευή \uE000Repair and no end")]
    public void Texts_are_translated_piece_by_piece_and_names_are_left_alone(string english, string expected)
    {
        using var player = Speaking("el", greek);
        Assert.Equal(expected, PieceTranslator.Translate(english));
    }

    /// <summary>
    /// Opens with "Gold.", a word that the table knows, so a translator that went on into the
    /// reason could change it and fail the comparison.
    /// </summary>
    const string Accusation =
        "Gold. Much of it. He sold one sloop to eleven captains, sank nine of them with her, and blamed first the tide, then the moon, "
        + "and at last a cook by the name of Bert.";

    [Theory]
    [InlineData("This captain is banned. Reason: Sailing", "Αυτός ο καπετάνιος είναι αποκλεισμένος. Αιτία: Sailing")]
    [InlineData(
        "This captain is banned until 2026-12-31 18:00 UTC. Reason: " + Accusation,
        "Αυτός ο καπετάνιος είναι αποκλεισμένος ως τις 2026-12-31 18:00 UTC. Αιτία: " + Accusation
    )]
    public void A_ban_is_translated_and_its_reason_is_not(string sent, string shown)
    {
        using var player = Speaking("el", greek);
        // ForPlayers prepares the text before it is translated. Unwrap comes last, because the
        // expected texts hold no marks.
        Assert.Equal(shown, AsIs.Unwrap(PieceTranslator.Translate(Refusals.ForPlayers(sent))));
    }

    /// <summary>
    /// The place before the colon is translated by itself, the rest only as a whole. "Repair the
    /// sea chart. Speed! 7 gold" stays English because its first sentence is unknown, though
    /// "Speed" and "7 gold" are not. What fills a hole must be known or marked as well: "Some rum"
    /// keeps its sentence English, while "Lastlight" passes because the table maps it to itself.
    /// </summary>
    [Theory]
    [InlineData("Harbour: The fleet sails in 60 s. Fight it!", "Λιμάνι: Ο στόλος σαλπάρει σε 60 δ. Χτύπα τον!")]
    [InlineData("Harbour: Repair the sea chart. Speed! 7 gold", "Λιμάνι: Repair the sea chart. Speed! 7 gold")]
    [InlineData("Harbour: Some rum is aboard of Anna.", "Λιμάνι: Some rum is aboard of Anna.")]
    [InlineData("Harbour: Repair is aboard of \uE000Sea\uE001.", "Λιμάνι: Στο \uE000Sea\uE001: Επισκευή.")]
    [InlineData("Harbour: Repair is aboard of Lastlight.", "Λιμάνι: Στο Lastlight: Επισκευή.")]
    [InlineData("Repair. Sea chart!", "Επισκευή. Θαλάσσιος χάρτης!")]
    public void News_are_translated_whole_or_not_at_all(string english, string expected)
    {
        // A copy, so that the added entries do not reach the static table which other tests read.
        using var player = Speaking(
            "el",
            new(greek)
            {
                ["Harbour"] = "Λιμάνι",
                ["Lastlight"] = "Lastlight",
                ["The fleet sails in {0} s. Fight it!"] = "Ο στόλος σαλπάρει σε {0} δ. Χτύπα τον!",
            }
        );
        Assert.Equal(expected, PieceTranslator.News(english));
    }

    [Fact]
    public void Every_language_has_its_own_capitals_and_a_broken_format_falls_back()
    {
        using (Speaking("el", greek))
        {
            // The Greek format wants {1} but gets one argument, so F falls back to the English
            // format and still fills in the 7.
            Assert.Equal("7 loaded", L10n.F("{0} loaded", 7));
            // The table has this sentence with a plain {0}. It is found all the same, and the 000
            // of the caller's hole is carried into the Greek.
            Assert.Equal("Στο Anna: 007.", L10n.F("{0:000} is aboard of {1}.", 7, "Anna")); // the hole's own way to write its number
        }
        // Turkish writes the capital of i with a dot. "PIER" finds "iskele" and becomes "İSKELE",
        // "Pier" becomes "İskele"; the rules of English would give a plain I.
        using (Speaking("tr", new() { ["pier"] = "iskele" }))
            Assert.Equal(("İSKELE", "İskele"), (L10n.TAnyCase("PIER"), L10n.TAnyCase("Pier")));
        // A language that the game does not have ends as English.
        using (new Player("--lang", "xx"))
            Assert.Equal("en", L10n.Code);
    }

    [Theory]
    [InlineData("pt")]
    [InlineData("es")]
    [InlineData("tr")]
    [InlineData("el")]
    public void A_language_has_every_text_once_with_all_that_is_filled_in(string language)
    {
        var entries = Json.Read<L10n.Table>(File.ReadAllText(Repository.PathOf($"Content/Data/L10n/{language}.json")))!.entries;
        // An empty list would pass all the checks below, so the count is checked first.
        Assert.True(entries.Count > 1000);
        // Names the keys that occur twice. The tests below turn the entries into a dictionary,
        // which throws on a repeated key.
        Assert.Empty(entries.GroupBy(static e => e.k).Where(static e => e.Count() > 1).Select(static e => e.Key));
        Assert.All(entries, static e =>
        {
            Assert.NotEmpty(e.v);
            // Normal form C: an accented letter is one character where Unicode has one, not a
            // letter followed by a combining accent.
            Assert.True(e.v.IsNormalized(), e.v);
            // A translation may move or repeat a hole, but not drop one, add one or change its
            // format.
            Assert.Equal(Holes(e.k), Holes(e.v));
        });
    }

    [Theory]
    [InlineData("pt")]
    [InlineData("es")]
    [InlineData("tr")]
    [InlineData("el")]
    public void Nothing_that_players_read_is_left_in_English(string language)
    {
        var entries = Json.Read<L10n.Table>(File.ReadAllText(Repository.PathOf($"Content/Data/L10n/{language}.json")))!.entries;
        using var player = Speaking(language, entries.ToDictionary(static e => e.k, static e => e.v));
        // Searched only after Speaking, because what counts as missing depends on the table in
        // use.
        var missing = MissingTexts.All().Select(static t => $"{t.File}: {t.Text}").ToList();
        Assert.True(missing.Count == 0, "./play server --missing-texts finds:\n" + string.Join('\n', missing));
        Assert.All(notices, static said =>
        {
            // A notice that comes back unchanged counts as untranslated. Translate must then agree
            // with WholeOrNot, so that no word inside a name or a list is translated on its own to
            // something else.
            Assert.NotEqual(said, PieceTranslator.WholeOrNot(said));
            Assert.Equal(PieceTranslator.WholeOrNot(said), PieceTranslator.Translate(said));
        });
    }

    /// With names and lists in them, in which another text's words may be found.
    static readonly string[] notices =
    [
        "Admiral Lúcia sunk! Your share (1 %): +295 XP  +11 792 gold  +590 pearls",
        "Blackflame Corsair sunk! +2 500 XP  +2 500 pearls",
        "Bonus Map Piece: Kraken's Maw - 5 pieces: full Kraken's Maw map x2! (1/5 towards the next)",
        "Bought 1 000 Hollow Ammunition",
        "Bought 1 000 Hollow Ammunition for 12 500 gold",
        "Candle Level 2 x3",
        "Glitter: +250 Chain Ammunition  +1 Mojo Flask",
        "Gold Deck 3 built: +6 cannon slots, +3 000 hull",
        "Kraken's Maw completed: 3 000 gold, 10 pearls, 800 XP, 10 x Black Gunpowder, 5 x Agwe's Armor Plates.",
        "Salvage: +15 Gunpowder, +3 Candle Level 2, +150 Chain Ammunition, +30 Stone Ammunition  +1 more",
        "You have no Spirit Sails.",
        "You received 5 x Crew Member: Lookout (days).",
    ];

    /// As the sea server puts them together, with a captain whose name is a word of the game.
    static readonly string[] announcements =
    [
        "The Crimson Crusade has begun! 35 ships sail the seas, 5 in every map. Find them: the last shot wins the Crimson Crusader design.",
        "A Crimson Crusader is sunk! \uE000Dr. Gold\uE001 fired the last shot and wins the Crimson Crusader design!",
        "Freedom II is sunk! \uE000Gold\uE001 fired the last shot and already owns the Jolly Roger Legacy: 25 000 pearls instead.",
        "Freedom is sunk! Rewards for every captain who fought her.",
        "Freedom has set sail in 1-1  Rozevur Araza! Elite shot only; Flare hits harder.",
        "Freedom has set sail in 5-1  Corsair Reefs! Elite shot only; Flare hits harder.",
        "Freedom has set sail in 3-1  Frostfell! Elite shot only; Flare hits harder.",
        "The Crimson Crusade is over. 1 200 ships were sunk.",
        "Jolly Roger Day is over. Your Lion Keys stay with you for the next one.",
        "Jolly Roger Day! We celebrate Saint Nicholas, Patron of Sailors (Greece). Freedom and Freedom II sail every 20 minutes; load elite "
            + "shot (Flare hits harder), harpoon the wrecks, open Lion Chests.",
    ];

    [Theory]
    [InlineData("pt")]
    [InlineData("es")]
    [InlineData("tr")]
    [InlineData("el")]
    public void News_of_special_events_are_told_in_the_players_language(string language)
    {
        var entries = Json.Read<L10n.Table>(File.ReadAllText(Repository.PathOf($"Content/Data/L10n/{language}.json")))!.entries;
        using var player = Speaking(language, entries.ToDictionary(static e => e.k, static e => e.v));
        Assert.All(announcements, static said =>
        {
            Assert.NotEqual(said, PieceTranslator.WholeOrNot(said));
            // The announcement gets a heading, as news have, so that both parts are tested
            // together.
            var news = PieceTranslator.News($"Jolly Roger Day: {said}");
            // The heading must be translated too, or its "Day:" would still be there.
            Assert.DoesNotContain("Day:", news);
            // What follows the heading must be the same translation that the announcement gets
            // alone.
            Assert.EndsWith(PieceTranslator.WholeOrNot(said), news);
            // Looks for common English words left over. The \b matches whole words only, so "in"
            // inside a longer word does no harm.
            Assert.DoesNotMatch(@"\b(the|and|is|in|The)\b", news);
            // The two announcements with a marked captain must keep "Gold" and the end mark,
            // though "gold" is a word of the game. The others must not contain that.
            Assert.Equal(said.Contains(AsIs.Begin), news.Contains("Gold\uE001"));
        });
    }

    /// Also where the sea server wrote the text, which knows only the first keys.
    [Theory]
    [InlineData("en")]
    [InlineData("pt")]
    [InlineData("es")]
    [InlineData("tr")]
    [InlineData("el")]
    public void A_captain_reads_his_own_keys(string language)
    {
        // English has no table to read, so it goes on with an empty one.
        var entries =
            language == "en"
                ? []
                : Json.Read<L10n.Table>(File.ReadAllText(Repository.PathOf($"Content/Data/L10n/{language}.json")))!.entries;
        using var player = Speaking(language, entries.ToDictionary(static e => e.k, static e => e.v));
        // Only these four actions move. AmmoMenu and BuffMenu keep their first keys, 4 and 8,
        // which the last hint below relies on.
        foreach (
            var (action, key) in new[]
            {
                (Bind.Equipment, Key.F11),
                (Bind.Foundry, Key.Home),
                (Bind.ItemMenu, Key.Semicolon),
                (Bind.HarpoonMenu, Key.End),
            }
        )
            KeyBindings.Set(action, key);
        // InNotice gets only the text and has to find the key in it. Own is told the actions, in
        // the order in which their keys stand in the text.
        string[] told =
        [
            KeyHint.InNotice("Bought 10 × 24-Pounder: in storage, mount them in Ship Equipment (E)"),
            KeyHint.InNotice("5 of every cannon type added to your storage (Ship Equipment, E)"),
            KeyHint.InNotice("Cannonballs bounce off sea monsters: throw harpoons (menu 5)"),
            KeyHint.Own("The Shop (B) sells them.", Bind.Foundry),
            KeyHint.Own(
                "Empty slot: drag ammo, items or buffs here from the bar menus (4, 6, 8)",
                Bind.AmmoMenu,
                Bind.ItemMenu,
                Bind.BuffMenu
            ),
        ];
        // Pairs each hint with its key by position. Only the key is compared, as the words around
        // it depend on the language. In the last hint 6 becomes a semicolon, while 4 and 8 stay.
        Assert.All(told.Zip(["F11)", "F11)", " End)", "(Home)", "(4, ;, 8)"]), static one => Assert.Contains(one.Second, one.First));
        // In English the sentence is known exactly; in another language it must differ, so Own has
        // translated it as well.
        Assert.Equal(language == "en", told[3] == "The Shop (Home) sells them.");
    }

    [Fact]
    public void The_texts_of_the_program_are_found_in_its_sources()
    {
        // Mixes texts that players read with some that they do not: a log line, names of scene
        // objects, a comment, and the name handed to Panel beside its caption. It also has sums of
        // strings, one of them over two lines, and a plural made by a condition inside the text.
        const string Code = """
            Log.Info("Nobody reads this");
            var anchor = new SceneObject("Anchor") { Name = "Sea/anchor" };     // "A comment"
            static Image Panel(SceneObject parent, string name, string caption) => Make(parent, name, caption);
            Panel(here, "Side by side", "Come aboard");
            const string Farewell = "Fair winds";
            label.Text = isHere ? $"{name} has {count} ship{(count == 1 ? "" : "s")}" : "Not " + "here";
            var rail = new SceneObject(
                "Side rail"
            );
            label.Text =
                "Haul in " +        // a sum goes on
                "the sheets";
            """;
        var takers = new TextTakers();
        // Learn comes before InCode, which is handed what it gathered. It gets the code without
        // its texts, as only the declarations and calls matter here.
        takers.Learn("UI/Deck.cs", ProgramTexts.WithoutTexts(Code));
        var texts = ProgramTexts.InCode("UI/Deck.cs", Code, takers).ToList();
        // Sums come out as one text, such as "Not " and "here". Holes keep the expression from the
        // source.
        Assert.Equal(
            ["Come aboard", "Fair winds", "{name} has {count} ship{(count == 1 ? \"\" : \"s\")}", "Not here", "Haul in the sheets"],
            texts.Select(static said => said.Text)
        );
        // The plural's condition stands for two sentences, one with "s" and one without, and the
        // table has both. So that text is not among the missing ones below, where {name} and
        // {count} are matched by {0} and {1:0}.
        using var player = Speaking(
            "el",
            new() { ["{0} has {1:0} ships"] = "{0}: {1:0} πλοία", ["{0} has {1:0} ship"] = "{0}: {1:0} πλοίο" }
        );
        Assert.Equal(
            ["Come aboard", "Fair winds", "Not here", "Haul in the sheets"],
            texts.Where(MissingTexts.Lacks).Select(static said => said.Text)
        );
    }

    [Fact]
    public void What_is_looked_up_must_be_known_letter_by_letter()
    {
        // Declares the two methods that look texts up. The other code reaches them by detours:
        // through a record's Title, and from inside an interpolated text.
        const string Language = """
            static string T(string english) => table[english];
            static string F(string englishFormat, params object[] arguments) => Fill(T(englishFormat), arguments);
            """;
        const string Code = """
            sealed record Order(string Title, string Sign);
            static readonly Order[] orders = [new Order("Cease Fire", "Cease Fire")];
            void Tell(Order order) => title.Text = L10n.T(order.Title);
            void Wait(string seconds) => line.Write(seconds, 7);
            void Show()
            {
                Wait("{0} S");
                body.Text = $"{count} {L10n.T("Raise The Anchor")}";
                body.Text = L10n.F("Hoist the sails.\nCease fire");
            }
            """;
        // Both sources are learnt before InCode reads the second, because the second calls what
        // the first declares.
        var takers = new TextTakers();
        foreach (var (file, code) in new[] { ("UI/L10n.cs", Language), ("UI/Deck.cs", Code) })
            takers.Learn(file, ProgramTexts.WithoutTexts(code));
        // Has the same words as the code, with other capitals: "Cease fire" for "Cease Fire", "{0}
        // s" for "{0} S". A lookup needs the exact letters, so these are reported. "Hoist the
        // sails.\nCease fire" is not, as both its lines are known exactly.
        using var player = Speaking(
            "el",
            new()
            {
                ["Cease fire"] = "Παύσατε πυρ",
                ["Raise the anchor"] = "Σήκωσε την άγκυρα",
                ["Hoist the sails."] = "Σήκωσε τα πανιά.",
                ["{0} s"] = "{0} δ.",
            }
        );
        Assert.Equal(
            ["Cease Fire", "{0} S", "Raise The Anchor"],
            ProgramTexts.InCode("UI/Deck.cs", Code, takers).Where(MissingTexts.Lacks).Select(static said => said.Text)
        );
    }

    [Fact]
    public void A_text_of_which_only_the_words_are_known_is_missing()
    {
        const string Greeting = "Fair winds, Captain {reply.name}.";
        // Both pieces of the greeting are known in some spelling, but not the sentence with its
        // hole, so it still counts as missing.
        using var player = Speaking("el", new() { ["Fair Winds"] = "Ούριος άνεμος", ["Captain"] = "Καπετάνιος" });
        Assert.True(MissingTexts.Lacks(new(Greeting, IsLookedUp: false)));
        // Replaces the table for the same player. {reply.name} now fits the hole {0}, and the same
        // greeting is no longer missing.
        L10n.Use(new() { ["Fair winds, Captain {0}."] = "Ούριο άνεμο, καπετάνιε {0}." });
        Assert.False(MissingTexts.Lacks(new(Greeting, IsLookedUp: false)));
        // The pattern fits, with "are under attack" in its hole, but those words are themselves
        // untranslated English, so the text is still missing.
        L10n.Use(new() { ["Leaving stopped: you {0}"] = "Η έξοδος σταμάτησε: {0}" });
        Assert.True(MissingTexts.Lacks(new("Leaving stopped: you are under attack", IsLookedUp: false)));
    }

    /// <summary>
    /// Each hole once, format included, in ordinal order: "{1} {0:N0} {1}" gives "{0:N0}" and
    /// "{1}". This makes the comparison independent of word order.
    /// </summary>
    static IEnumerable<string> Holes(string text) =>
        Regex.Matches(text, @"\{[^{}]*\}").Select(static m => m.Value).Distinct().Order(StringComparer.Ordinal);
}
