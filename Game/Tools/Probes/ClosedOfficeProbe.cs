/*
 * Walks the captain's ledger through an outage of the rank table: table shown, complaint shown,
 * buttons pressed meanwhile, table shown again. Play moves on by watching HallShown, HallKey and
 * the count of "did not answer" on the page, and its Check texts mark the stages for whoever
 * closes and opens the office.
 */
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// The rank page while somebody else closes the harbour office and opens it again. What is said here tells him when.
public sealed class ClosedOfficeProbe : Probe
{
    public const string Open = "the table is there",
        Closed = "the office is closed",
        Pressed = "every button answers";
    public const int Rest = 25;
    const double Patience = 60;

    /// What the page asks for after each press.
    static readonly (string Button, string Asked)[] presses =
    [
        ("Btn_Day", "c|xp|day|0|"),
        ("Btn_All time", "c|xp|all|0|"),
        ("Btn_Guilds", "g|xp|all|0|"),
        ("Btn_Month", "g|xp|month|0|"),
        ("Btn_Captains", "c|xp|month|0|"),
        ("Btn_User experience   ▼", "c|xp|month|0|"),
        ("Category_renown", "c|renown|month|0|"),
        ("Btn_Week", "c|renown|week|0|"),
    ];

    CaptainsLedgerWindow ledger = null!;

    static SceneObject Page => Interface.Find("LedgerCanvas//Content")!;
    /// <summary>
    /// Splitting gives one piece more than there are matches: one complaint makes two pieces, hence
    /// 1.
    /// </summary>
    static int Complaints => Interface.TextOf(Page).Split("did not answer").Length - 1;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        ledger = Instance!;
        ledger.Open(Tab.Rank);
        yield return MapTravel.Patiently(() => ledger.HallShown != null, Patience);
        yield return Wait.For(Snap("01_table", 1));
        Check(ledger.HallShown != null, Open);

        // Alternates two periods until the first complaint, for at most 30 presses or about 45
        // seconds.
        for (var press = 0; press < 30 && Complaints == 0; press++)
            yield return Wait.For(Press(press % 2 == 0 ? "Btn_Week" : "Btn_Month", 1.5));
        // Asks once more while the complaint stands; the count must stay at one, not grow to two.
        ledger.DebugRankRefresh();
        yield return Wait.ForReal(0.5);
        Check(Complaints == 1, Closed);
        yield return Wait.For(Snap("02_closed"));
        yield return Wait.ForReal(Rest);

        yield return Wait.For(Press("Btn_Week", 1));
        // Order matters, as a press changes one part of the key and keeps the rest: "Btn_Guilds"
        // after "Btn_All time" must give "g|xp|all|0|".
        foreach (var (button, asked) in presses)
        {
            yield return Wait.For(Press(button, 1));
            if (ledger.HallKey != asked)
                Check(false, $"{button} asks for {asked}, not {ledger.HallKey}");
        }
        yield return MapTravel.Patiently(static () => Complaints == 1, Patience);
        yield return Wait.For(Snap("03_pressed"));
        Check(Complaints == 1, Pressed);

        // Nothing is pressed here. The page has to bring the table by itself, and for the last
        // choice made, renown by week.
        yield return MapTravel.Patiently(
            () => ledger is { HallShown: { category: "renown", period: "week" }, DebugRankInfo: not null },
            Patience
        );
        yield return Wait.For(Snap("04_open_again", 1));
        Check(Complaints == 0 && ledger is { HallShown.period: "week", DebugRankInfo: not null }, "the table is back");
        Finish();
    }

    static IEnumerator<Wait> Press(string button, double pause)
    {
        Hand.Tap(Interface.Find("LedgerCanvas//Content//" + button) ?? throw new InvalidOperationException($"{button} is not there"));
        yield return Wait.ForReal(pause);
    }
}
