/*
 * Checks the ledger's drydock and crew page, together with the rules and wording behind them. The
 * tests shape the profile `anna` directly, show it with `DebugShow` and read the page through
 * `Told` after a frame. Grouping, effect texts and remaining time are tested on `CrewFamily` and
 * `CrewWords` without opening the window. The constructor puts the built-in crew catalog in place
 * before the ledger is made, because the expected names and levels come from it.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tests.Game.UI;

/// The ledger's drydock and its crew page, as a captain reads them.
[Collection("Engine")]
public sealed class ShipyardAndCrewTests : IDisposable
{
    /// <summary>
    /// Seconds in a day, the unit in which contracts count their end.
    /// </summary>
    const long Day = 86400;

    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly CaptainsLedgerWindow ledger;
    readonly ProfileData anna = StarterProfile.Create("QV-1", "Anna");

    public ShipyardAndCrewTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        CrewCatalog.Use(CrewCatalog.BuiltIn());
        ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
    }

    [Fact]
    public void The_rail_shows_what_a_captain_may_hope_for_and_everything_to_an_admin()
    {
        // A new captain sees the elite series alone. Once owned, another design joins the rail
        // behind the last elite hull.
        Assert.Equal(DesignCatalog.EliteSeries, RailOrder(anna).Count());
        anna.designs.Add("ev_kraken");
        Assert.Equal(["elite_26", "ev_kraken"], RailOrder(anna).TakeLast(2).Select(static design => design.Id));
    }

    [Fact]
    public void A_hull_is_compared_on_paper_and_launched_only_by_whom_it_belongs_to()
    {
        (anna.eliteLevel, anna.activeDesign) = (5, "elite_1");
        // Comes before the ledger has been given a profile, so selecting has to work without one.
        ledger.SelectDesign("elite_5");
        ledger.DebugShow(Tab.Ships, anna);
        ledger.SelectDesign("elite_5");
        sheet.Frame();
        Assert.Contains("+125", Told("Drydock/Plate"));
        Assert.Contains("Launch this hull", Told("Drydock/Plate"));
        // Selecting only compares: the plate shows elite_5 with its gain, but the profile still
        // sails elite_1.
        Assert.Equal("elite_1", anna.activeDesign);
        ledger.SelectDesign("elite_9");
        sheet.Frame();
        // Elite level 5 doesn't reach elite_9, so the plate names the condition and offers no
        // launch.
        Assert.Contains("On the stocks  ·  reach elite 9", Told("Drydock/Plate"));
        Assert.DoesNotContain("Launch", Told("Drydock/Plate"));
    }

    [Fact]
    public void The_arrow_keys_change_hulls_in_the_drydock_alone_and_stop_at_its_ends()
    {
        ledger.DebugShow(Tab.Ships, anna);
        sheet.Press(Key.RightArrow);
        sheet.Frame();
        Assert.Contains("Elite 2", Told("Drydock/Plate"));
        sheet.Press(Key.LeftArrow);
        // One step more than went right: the selection stays on the first hull and doesn't wrap
        // round to the last.
        sheet.Press(Key.LeftArrow);
        sheet.Frame();
        Assert.Contains("Elite 1", Told("Drydock/Plate"));
        ledger.Open(Tab.Foundry);
        // Pressed on another tab. If the drydock listened there too, it would show Elite 2 on the
        // return.
        sheet.Press(Key.RightArrow);
        ledger.Open(Tab.Ships);
        sheet.Frame();
        Assert.Contains("Elite 1", Told("Drydock/Plate"));
    }

    [Fact]
    public void A_level_offers_what_can_be_done_with_it()
    {
        // One moment is taken for all contracts, so their ends keep their distance from each
        // other.
        var now = CrewEffects.NowUnix;
        Hire("master_gunner_3", now + 2 * Day);
        // A minute short of 30 days: another day would pass the limit, so no extension is offered.
        Hire("powder_boys_1", now + 30 * Day - 60);
        Hire("carpenter_1", 1);
        Hire("crown_warden_1", now + 9 * Day, isAboard: true);
        // Has a valid contract but isn't aboard. The warden holds the crown officer's place, so
        // the mercenary can't be sent aboard beside her.
        Hire("crown_mercenary_2", now + 9 * Day);
        ledger.DebugShow(Tab.Crew, anna);

        Assert.Contains("A higher level already serves", Level("master_gunner", 1));
        Assert.Contains("Extend +1 day", Level("master_gunner", 3));
        Assert.Contains("Hire 1 day", Level("master_gunner", 4));
        Assert.Contains("Contract full (30 days ahead)", Level("powder_boys", 1));
        Assert.Contains("Rehire 1 day", Level("carpenter", 1));
        Assert.Contains("Send ashore", Level("crown_warden", 1));
        Assert.Contains("Crown officer serving", Level("crown_mercenary", 2));
        Assert.DoesNotContain("Hire", Level("fury_handler", 1));
        Assert.Contains("contract ran out", Told("Content//Crew_carpenter"));
    }

    [Fact]
    public void The_crew_is_grouped_by_what_it_does_now()
    {
        var now = CrewEffects.NowUnix;
        // Ended long ago. The family must be judged by the second level's running contract, not by
        // this one.
        Hire("carpenter_1", 1);
        Hire("carpenter_2", now + Day);
        Hire("crown_warden_1", now + Day);
        var families = CrewFamily.All(anna, now).ToDictionary(static family => family.Key);
        Assert.Equal((CrewFamily.Group.Serving, 2), (families["carpenter"].State, families["carpenter"].Held!.level));
        // Crown officers serve only when equipped, and this one isn't. The carpenter above serves
        // by his contract alone.
        Assert.Equal(CrewFamily.Group.Ashore, families["crown_warden"].State);
        Assert.Equal(CrewFamily.Group.ForHire, families["bosun"].State);
        Assert.Equal(CrewFamily.Group.Later, families["fury_handler"].State);
        // The dictionary is filled once and nothing is removed, so its keys come in the order in
        // which `All` yields the families.
        Assert.Equal(("master_gunner", "commonwealth_officer"), (families.Keys.First(), families.Keys.Last()));
    }

    /// <summary>
    /// Singular and plural, thousands and a value's own minus are covered. The rum share comes out
    /// as its bare name, without "_pct" and without a plus.
    /// </summary>
    [Theory]
    [InlineData("crew_capacity", 1, "+1 berth")]
    [InlineData("crew_capacity", 2, "+2 berths")]
    [InlineData("voodoo_points", 5000, "+5,000 Voodoo points")]
    [InlineData("harpoon_reload_s", -1.5f, "Harpoon reload -1.5 s")]
    [InlineData("rum_share_pct", 7, "rum share 7")]
    public void An_effect_is_told_in_words(string stat, float value, string words) =>
        Assert.Equal(words, CrewWords.Of(new CrewEffect { stat = stat, value = value }));

    /// <summary>
    /// From a day upwards days are told, below that whole hours, cut and not rounded: 0.99 days are
    /// 23.76 hours and read as 23. The fixed present of 1,000,000 keeps the clock out of it.
    /// </summary>
    [Theory]
    [InlineData(2.5f, "2.5 days left")]
    [InlineData(1.02f, "1 day left")]
    [InlineData(0.99f, "23 h left")]
    [InlineData(0, "ran out")]
    public void A_contract_tells_how_long_it_goes_on(float days, string words) =>
        Assert.Equal(words, CrewWords.TimeLeft(new CrewOwned { expiresUnix = 1_000_000 + (long)(days * Day) }, 1_000_000));

    /// <summary>
    /// Writes the contract straight into the profile, past any price or condition. `until` is in
    /// Unix seconds, so 1 means long expired.
    /// </summary>
    void Hire(string id, long until, bool isAboard = false) =>
        anna.crew.Add(
            new CrewOwned
            {
                id = id,
                expiresUnix = until,
                equipped = isAboard,
            }
        );

    /// <summary>
    /// A family's levels are on the page only while it is selected, and the frame lets the page
    /// catch up before it is read.
    /// </summary>
    string Level(string key, int level)
    {
        ledger.SelectCrew(key);
        sheet.Frame();
        return Told($"Content//Level_{key}_{level}");
    }

    static string Told(string path) =>
        Interface.TextOf(Interface.Find("LedgerCanvas//" + path) ?? throw new InvalidOperationException($"{path} isn't there"));

    public void Dispose()
    {
        ledger.Object.Destroy();
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }
}
