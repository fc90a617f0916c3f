/*
 * Works the chart, the compass and the logbook by keys and clicks, and compares what the screen
 * shows with what the game holds. Keys, Border, Compass and Logbook run one after another, and
 * each leaves its windows closed for the next. Shown, Token, PaperOf and Cell read the live
 * interface, so the checks see what a player sees. The logbook's numbers hold only if it was empty
 * at the start.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Logbook;
using Harrowdeep.UI.Quests;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Keys change places on the screen, a compass asks the chart, the chart follows the ship over a border, and the logbook tells what was
/// paid and spent. For a captain of level 5 with gold, a teleport compass and an empty logbook.
public sealed class ChartProbe : DuelProbe
{
    const string Goal = "5-1";
    /// <summary>
    /// Chosen with the page length in mind: 17 lines fill two pages when a page holds 9 to 16.
    /// </summary>
    const int Purchases = 17;
    /// <summary>
    /// East of the region's offset, one on each side of its border: the ship is put at the first
    /// and sails to the second.
    /// </summary>
    const float BeforeBorder = 500,
        BeyondBorder = 640;
    const double LogbookWithin = 10,
        Patience = 40;

    /// <summary>
    /// Empty outside all zones, so comparing codes never meets null.
    /// </summary>
    string Code => SeaWorld.ZoneAt(Ship.Position)?.code ?? "";
    int Compasses => Loadout.Count(LoadoutCatalog.TeleportCompass);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        yield return Wait.For(Keys());
        yield return Wait.For(Border());
        yield return Wait.For(Compass());
        yield return Wait.For(Logbook());
        Finish();
    }

    static IEnumerator<Wait> Press(Key key)
    {
        Hand.Press(key);
        yield return Wait.ForReal(0.5);
    }

    /// <summary>
    /// Names the open windows in a fixed order, so that one text stands for one state: chart and
    /// quests open give "chart and quests", none gives an empty text.
    /// </summary>
    static string Shown =>
        string.Join(
            " and ",
            new[]
            {
                CaptainsLedgerWindow.Instance!.IsOpen ? "ledger" : "",
                SeaChart.IsOpen ? "chart" : "",
                QuestUi.DialogOpen ? "quests" : "",
            }.Where(static name => name.Length > 0)
        );

    IEnumerator<Wait> Keys()
    {
        // The order is part of the test, as each key works on what the one before left: M puts the
        // chart in the ledger's place, Q adds the quests, and each Escape closes one window, the
        // quests first.
        foreach (
            var (key, expected) in new[]
            {
                (Key.P, "ledger"),
                (Key.M, "chart"),
                (Key.Q, "chart and quests"),
                (Key.Escape, "chart"),
                (Key.Escape, ""),
            }
        )
        {
            yield return Wait.For(Press(key));
            Check(Shown == expected, $"{key} shows [{Shown}]");
            yield return Wait.For(Snap($"key_{key}_{expected}"));
        }
    }

    /// Token and colour belong to the region in which the ship is, in the very frame.
    IEnumerator<Wait> Border()
    {
        var home = SeaWorld.Regions[0];
        Motor.DevTeleport(home.offset + new Vector3(BeforeBorder, 0.3f, 0), Turn.Yaw(90));
        yield return Wait.ForReal(3);
        SeaChart.ToggleChart();
        yield return Wait.For(Snap("border_before", 0.5));
        // Taken while the ship is still at home: the colour of the cell she is in, and where her
        // token stands.
        var (paper, token) = (PaperOf(Code), Token);
        // She sails across rather than being teleported, so that the change comes in the middle of
        // a voyage with the chart open.
        Motor.SailTo(home.offset + new Vector3(BeyondBorder, 0, 0));
        yield return MapTravel.Patiently(() => Code != home.code, Patience);
        // Two frames are all the chart gets to follow; a longer wait would hide a late one.
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        // The colour must have moved along: the new cell has the one home had, and home has lost
        // it.
        Check(
            Code != home.code && PaperOf(Code) == paper && PaperOf(home.code) != paper && Token != token,
            $"the chart shows {Code} two frames after the border"
        );
        yield return Wait.For(Snap("border_after"));
        SeaChart.ToggleChart();
        Motor.Stop();
    }

    static Vector2 Token => Interface.Find("SeaChartCanvas//You")!.Rect!.Position;

    static Colour PaperOf(string code) => Cell(code).Get<Image>()!.Colour;

    static SceneObject Cell(string code) => Interface.Find($"SeaChartCanvas//Cell_{code}/Paper")!;

    IEnumerator<Wait> Compass()
    {
        var (held, from) = (Compasses, Code);
        Loadout.Use(LoadoutCatalog.TeleportCompass);
        yield return Wait.For(Snap("compass_asks", 0.5));
        // Noted before M is pressed, which closes the chart.
        var hasAsked = SeaChart.IsOpen;
        yield return Wait.For(Press(Key.M));
        // Long enough for a journey that was not called off to show itself in the region or the
        // number of compasses.
        yield return Wait.ForReal(12);
        Check(
            hasAsked && !SeaChart.IsOpen && Compasses == held && Code == from,
            $"M cancels: {Compasses} of {held} compasses left, still in {Code}"
        );
        Loadout.Use(LoadoutCatalog.TeleportCompass);
        yield return Wait.ForReal(0.5);
        // The second use goes through to the end by a click on the cell, and now exactly one
        // compass must be gone.
        Hand.Tap(Cell(Goal));
        yield return MapTravel.Patiently(() => Code == Goal, Patience);
        Check(Code == Goal && Compasses == held - 1, $"a click on {Goal} leads to {Code}, {Compasses} of {held} compasses left");
        yield return Wait.For(Snap("compass_arrived", 2));
        GoTo("emerald", new(60, 0, -120));
        yield return Wait.ForReal(3);
    }

    IEnumerator<Wait> Logbook()
    {
        var book = LogbookWindow.Instance!;
        book.Open();
        // Last is null until the first page has come, and Total would then report 0 for a book
        // that may have lines.
        yield return MapTravel.Patiently(() => book.Last != null, Patience);
        yield return Wait.ForReal(1);
        var (before, since) = (Total(), Clock.Unscaled);
        Captain.Shop(ShopOp.BuyAmmoShots, "stone", 0, 100);
        yield return MapTravel.Patiently(() => Total() > before, Patience);
        // Waiting allows 40 s but the check 10, so a slow entry is reported with its time. The
        // book is not reopened in between, so the line has to come in by itself.
        var took = Clock.Unscaled - since;
        Check(Total() == before + 1 && took < LogbookWithin, $"a purchase stands in the open logbook after {took:0.0} s");
        // Starts at 1 because the first purchase is already made: 16 more make 17.
        for (var i = 1; i < Purchases; i++)
        {
            Captain.Shop(ShopOp.BuyAmmoShots, "stone", 0, 100);
            yield return Wait.ForReal(0.7);
        }
        // The lines arrive later than the purchases, so the pages are judged when the last one is
        // in.
        yield return MapTravel.Patiently(() => Total() >= before + Purchases, Patience);
        Check(book.Last is { pages: 2 }, $"{Total()} lines make {book.Last?.pages} pages");
        yield return Wait.For(Snap("logbook_1"));
        Hand.Tap(Interface.Find("LogbookWindowCanvas//Btn_›")!);
        yield return MapTravel.Patiently(() => book.Last is { page: 2 }, Patience);
        Check(book.Last is { page: 2, rows.Length: > 0 }, $"page {book.Last?.page} has {book.Last?.rows.Length} lines");
        yield return Wait.For(Snap("logbook_2", 0.3));
        // Total now counts the lines of this kind alone.
        book.Show("paid");
        yield return MapTravel.Patiently(() => book.Last is { cat: "paid" }, Patience);
        // Joins the different kinds on the page, so the text is "paid" just when no other kind has
        // slipped in.
        var kinds = string.Join(", ", book.Last!.rows.Select(static line => line.c).Distinct());
        Check(kinds == "paid" && Total() == Purchases, $"\"Paid\" shows {Total()} lines of {kinds}");
        yield return Wait.For(Snap("logbook_paid", 0.3));
        book.Close();

        int Total() => book.Last?.total ?? 0;
    }
}
