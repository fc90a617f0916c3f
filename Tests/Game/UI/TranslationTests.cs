using Harrowdeep.UI;

namespace Harrowdeep.Tests.Game.UI;

[Collection("Engine")]
public class TranslationTests
{
    static readonly Dictionary<string, string> greek = new()
    {
        ["Settings"] = "Ρυθμίσεις", ["Speed"] = "Ταχύτητα", ["Sea chart"] = "Θαλάσσιος χάρτης", ["Repair"] = "Επισκευή", ["Open the chart"] = "Άνοιξε τον χάρτη",
        ["{0} loaded"] = "{1} φορτώθηκαν", ["Sea"] = "Θάλασσα", ["Empty"] = "",
    };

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
    [InlineData("\uE000Repair\uE001: Repair", "\uE000Repair\uE001: Επισκευή")]
    public void Texts_are_translated_piece_by_piece_and_names_are_left_alone(string english, string expected)
    {
        using var player = Speaking("el", greek);
        Assert.Equal(expected, PieceTranslator.Translate(english));
    }

    [Fact]
    public void Every_language_has_its_own_capitals_and_a_broken_format_falls_back()
    {
        using (Speaking("el", greek)) Assert.Equal("7 loaded", L10n.F("{0} loaded", 7));
        using (Speaking("tr", new() { ["pier"] = "iskele" }))
            Assert.Equal(("İSKELE", "İskele"), (L10n.TAnyCase("PIER"), L10n.TAnyCase("Pier")));
        using (new Player("--lang", "xx")) Assert.Equal("en", L10n.Code);
    }
}
