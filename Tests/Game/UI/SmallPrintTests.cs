/*
 * Walks through the captain's ledger on a 1280 by 720 screen in five languages and fails if
 * SmallPrint.Find reports anything. The constructor swaps shared state (headless flag, resources,
 * fallback fonts) before it builds the ledger, and Dispose puts that state back. In between, Look
 * takes each turn: it changes the ledger, draws a frame and gathers the faults in one set.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Tests.Engine;
using Harrowdeep.Tools;
using Harrowdeep.UI;
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tests.Game.UI;

/// The ledger in a small window, with the fonts and texts that players have.
[Collection("Engine")]
public sealed class SmallPrintTests : IDisposable
{
    static readonly string bundles = Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "out", "game", "Data", "hot");

    /// <summary>
    /// Read by the field initializer, so before the constructor body sets the flag to false.
    /// </summary>
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Bundle bundle = Bundle.Open(Path.Combine(bundles, "res"));
    readonly Font greek; // letters that the headings' font lacks
    readonly Sheet sheet;
    readonly CaptainsLedgerWindow ledger;
    readonly HashSet<string> faults = [];

    public SmallPrintTests()
    {
        App.Headless = false;
        GameRes.Use(bundle);
        LoginChrome.Forget();
        // Loaded only after GameRes.Use, because it comes out of the bundle. Index 0 puts it ahead
        // of the fallbacks already listed, and Dispose removes this same object.
        Font.Fallbacks.Insert(0, greek = GameRes.Load<Font>("Fonts/EBGaramond-Medium")!);
        sheet = new Sheet();
        Screen.Fix(1280, 720);
        ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
    }

    /// Whatever it is about: the longest names are the ones that nobody has looked at.
    [Theory]
    [InlineData("en")]
    [InlineData("pt")]
    [InlineData("es")]
    [InlineData("tr")]
    [InlineData("el")]
    public void What_the_ledger_shows_and_answers_can_be_read(string language)
    {
        player.Starts("--lang", language);
        Label.Translator = PieceTranslator.Translate;
        var captain = RichCaptain.Make();
        ledger.DebugShow(Tab.Crew, captain);
        // Crew members may share a key, so each key is shown once.
        foreach (var key in CrewCatalog.All.Select(static member => member.key).Distinct())
            Look(() => ledger.SelectCrew(key));
        Answer();
        ledger.DebugShow(Tab.Ships, captain);
        foreach (var design in DesignCatalog.All)
            Look(() => ledger.SelectDesign(design.Id));
        Answer();
        ledger.cart.AddRange(ShopItems(captain).Select(static item => (item.Key, 100L)));
        ledger.shopView = ShopView.Cart;
        ledger.DebugShow(Tab.Foundry, captain);
        Answer();
        // Asserted once at the end, so one run lists the faults of all three tabs together.
        Assert.Empty(faults);
    }

    /// As the sea answers an order.
    void Answer()
    {
        // Picked anew for each language, since the longest name changes with the translation.
        var (gun, shot) = (Longest(EconomyCatalog.Cannons, static gun => gun.Name), Longest(LoadoutCatalog.All, static item => item.Name));
        var sailor = Longest(CrewCatalog.All, static member => member.name);
        foreach (
            var answer in (string[])
                [
                    $"Bought 1000 × {gun}: in storage, mount them in Ship Equipment (E)",
                    $"You can afford at most {1_000_000:N0} {shot} ({1_234_567:N0} pearls).",
                    $"{sailor} serves as soon as hired and cannot be sent ashore.",
                ]
        )
            Look(() =>
            {
                ledger.Order(ShopOp.BuyItem, "");
                ShipLoadout.Toast(answer, false);
            });
    }

    /// <summary>
    /// Compares the translated lengths but returns the English name, because the answers are put
    /// together in English and translated later. An empty list would give null.
    /// </summary>
    static string Longest<T>(IEnumerable<T> all, Func<T, string> name) => all.Select(name).MaxBy(static name => L10n.T(name).Length)!;

    void Look(Action turn)
    {
        turn();
        sheet.Frame();
        faults.UnionWith(SmallPrint.Find());
    }

    public void Dispose()
    {
        Label.Translator = null;
        sheet.Dispose();
        Font.Fallbacks.Remove(greek);
        GameRes.Use(null);
        LoginChrome.Forget();
        bundle.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }
}
