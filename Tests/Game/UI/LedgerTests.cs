/*
 * Opens pages of the captain's ledger for a profile in memory and checks what they show and what
 * clicks do to cart, dialogs and tips. No ship is spawned, so orders reach nobody; the tests look
 * at the window's own behaviour. Two tests of the rank page need a network partner, one a bare
 * listener that never answers, the other a real Harbour. Several tests change static state such as
 * the session, the remembered profile or SinglePages, and put it back themselves.
 */
using System.Net;
using System.Net.Sockets;
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.Tests.Game.Profiles;
using Harrowdeep.UI;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tests.Game.UI;

/// The captain's ledger under a player's hands, without a sea.
[Collection("Engine")]
public sealed class LedgerTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly CaptainsLedgerWindow ledger;
    readonly ProfileData anna = StarterProfile.Create("QV-100001", "Anna");

    public LedgerTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
    }

    /// Typed, then pressed at once: ending the typing draws the page anew, and the press must find its button all the same.
    [Fact]
    public void What_is_typed_on_a_card_is_what_lands_in_the_cart()
    {
        ledger.shopView = ShopView.Items;
        ledger.DebugShow(Tab.Foundry, anna);
        sheet.Frame();
        Interface.Click(Find("Card_c:pdr12//Amount_c:pdr12"));
        sheet.Frame();
        sheet.Type("45");
        Interface.Click(Find("Card_c:pdr12//Btn_Add to cart"));
        sheet.Frame();
        Assert.Equal([("c:pdr12", 45L)], ledger.cart);
        // Nothing is typed this time: the card still holds 45, and the same item adds to its line
        // instead of starting a second one.
        Interface.Click(Find("Card_c:pdr12//Btn_Add to cart"));
        sheet.Frame();
        Assert.Equal([("c:pdr12", 90L)], ledger.cart);
    }

    /// However much experience he has: only quests open the next level.
    [Fact]
    public void The_captains_page_shows_the_way_to_the_next_level_as_the_bar_at_sea_does()
    {
        anna.xp = 1_000_000;
        ledger.DebugShow(Tab.Captain, anna);
        sheet.Frame();
        // A million experience points don't help; the quests at 0 of 10 are what the page has to
        // show.
        Assert.Contains(Find("Ledger").AllBelow<Label>(), static label => label.Text.StartsWith("Quests 0/10", StringComparison.Ordinal));
    }

    [Fact]
    public void A_check_out_leaves_what_it_could_not_order()
    {
        ledger.DebugShow(Tab.Foundry, anna);
        // The second key stands for nothing in the shop, so the check out can't order it.
        ledger.cart.AddRange([("c:pdr12", 3), ("c:sold_no_more", 1)]);
        ledger.CheckOut(ShopItems(anna));
        // Put in after the check out and before the next frame; settling the order must not sweep
        // it away.
        ledger.cart.Add(("s:spirit", 4));
        sheet.Frame(0.1);
        // No captain is at sea who could buy; only what the shop no longer has is gone.
        Assert.Equal([("c:pdr12", 3L), ("s:spirit", 4L)], ledger.cart);
    }

    [Fact]
    public void Guns_dropped_on_the_ship_are_offered_as_far_as_slots_are_free()
    {
        // 15 guns are mounted and 12 of another kind lie in storage. With 20 slots only 5 of those
        // can be offered.
        anna.cannons =
        [
            new()
            {
                type = "pdr12",
                owned = 15,
                equipped = 15,
            },
            new() { type = "pdr24", owned = 12 },
        ];
        ledger.DebugShow(Tab.Equipment, anna);
        sheet.Frame();
        // Both places are taken before the drag begins, while gun and column are where the page
        // drew them.
        var (gun, onto) = (Middle("Gun_pdr24_0"), Middle("Column_Equipped"));
        Input.Inject(new InputEvent(InputKind.PointerDown, Position: gun));
        // A short move off the gun comes first, then the one to the column, as a hand would drag
        // it.
        Input.Inject(new InputEvent(InputKind.PointerMove, Position: gun + new Vector2(30, 0)));
        Input.Inject(new InputEvent(InputKind.PointerMove, Position: onto));
        sheet.Frame();
        Input.Inject(new InputEvent(InputKind.PointerUp, Position: onto));
        sheet.Frame();
        Assert.True(ledger.DebugMoveDialogOpen);
        Assert.NotNull(Interface.Find("LedgerCanvas//MoveDialog//Btn_Mount 5"));
        // 5 is already the most that fits, although 12 are owned.
        Assert.False(Find("MoveDialog//Btn_+1").Get<Button>()!.IsInteractive);
    }

    [Fact]
    public void A_tip_goes_along_with_the_pointer_until_something_is_pressed()
    {
        ledger.DebugShow(Tab.Equipment, anna);
        sheet.Frame();
        var at = Middle("Counter");
        Input.Inject(new InputEvent(InputKind.PointerMove, Position: at));
        sheet.Frame();
        // The tip lives on a canvas of its own, LedgerFx, so Find, which searches LedgerCanvas,
        // wouldn't see it.
        var tip = Interface.Find("LedgerFx//Tip")!;
        Assert.Contains("Cannon slots used / total", Interface.TextOf(tip));
        var before = tip.Rect!.Position;
        Input.Inject(new InputEvent(InputKind.PointerMove, Position: at + new Vector2(40, 0)));
        sheet.Frame();
        Assert.Equal(before.X + 40, tip.Rect.Position.X, 0.5f);
        Input.Inject(new InputEvent(InputKind.PointerDown, Position: at + new Vector2(40, 0)));
        // Half a second for the tip to go away after the press.
        for (var i = 0; i < 10; i++)
            sheet.Frame(0.05);
        Assert.False(tip.IsActive);
    }

    /// The book's frame is made before anybody could choose a language.
    [Fact]
    public void The_purse_is_explained_in_the_language_chosen_last()
    {
        // The first showing happens before the words are there; the second has to fetch the text
        // again instead of keeping the old one.
        ledger.DebugShow(Tab.Captain, anna);
        using var greek = new Player("--lang", "el");
        L10n.Use(new() { ["Gold: buys ammunition, cannons and decks"] = "Χρυσός" });
        ledger.DebugShow(Tab.Captain, anna);
        sheet.Frame();
        Assert.Contains(Find("Ledger").AllBelow<LedgerTip>(), static tip => tip.Text == "Χρυσός");
    }

    /// The shop lies over the book, whose own purse and plate aren't seen there.
    [Fact]
    public void The_shop_rolls_its_purse_and_shakes_at_a_refusal()
    {
        (anna.gold, ledger.shopView) = (1000, ShopView.Cart);
        // 1000 cannons cost more than the purse will hold below, which makes the later click a
        // refusal.
        ledger.cart.Add(("c:pdr12", 1000));
        ledger.DebugShow(Tab.Foundry, anna);
        sheet.Frame();
        Assert.Equal($"{1000:N0}", Interface.TextOf(Find("Purse")).Trim());
        anna.gold = 100_000;
        sheet.Frame();
        // One frame after the gold changed the number is still on its way; the five seconds that
        // follow let it arrive.
        Assert.NotEqual($"{100_000:N0}", Interface.TextOf(Find("Purse")).Trim());
        for (var i = 0; i < 100; i++)
            sheet.Frame(0.05);
        Assert.Equal($"{100_000:N0}", Interface.TextOf(Find("Purse")).Trim());

        Interface.Click(Find("Btn_Buy now"));
        sheet.Frame();
        sheet.Frame();
        // Two frames after the refused purchase the page is pushed aside, and within a good second
        // it is back at exactly 0.
        Assert.NotEqual(0, Find("ShopBody").Rect!.Position.X);
        sheet.Frame(1);
        sheet.Frame();
        Assert.Equal(0, Find("ShopBody").Rect!.Position.X);
    }

    /// The captain reads why, and the service that comes back isn't met by a crowd of questions.
    [Fact]
    public void Without_the_harbour_office_the_rank_page_asks_now_and_then()
    {
        // Port 0 lets the system choose a free one, which is then passed on as the address of the
        // office.
        using var office = new TcpListener(IPAddress.Loopback, 0);
        office.Start();
        using var asker = new Player(["--profile", office.LocalEndpoint.ToString()!]);
        var asked = 0;
        _ = Task.Run(() =>
        {
            try
            {
                while (true)
                {
                    // The caller is accepted and hung up on at once, so each question is counted
                    // and gets no answer.
                    using var caller = office.AcceptSocket();
                    // Counted on another thread than the one that reads it, hence Interlocked here
                    // and Volatile below.
                    Interlocked.Increment(ref asked);
                }
            }
            catch (SocketException) { }
        });
        ledger.DebugShow(Tab.Rank, anna);
        for (var i = 0; i < 120; i++)
        {
            sheet.Frame(0.1);
            // The frames advance game time only; connecting takes real time.
            Thread.Sleep(2);
        }
        // Twelve seconds: a table and a rank each at once, after 5 s and after 10 s.
        Assert.InRange(Volatile.Read(ref asked), 2, 6);
        Assert.Contains("The Hall of Fame did not answer", Interface.TextOf(Find("Content")));
    }

    /// There and back over a category that has no table yet.
    [Fact]
    public void The_Hall_of_Fame_opens_whichever_way_one_comes()
    {
        using var harbour = new Harbour();
        using var asker = new Player("--profile", $"127.0.0.1:{harbour.Office.Port}");
        ClientSession.Set(harbour.Register("Anna"));
        ledger.DebugShow(Tab.Rank, anna);
        Reads("ranked here");
        Press("Btn_User experience   ▼", "Category_fleets");
        Reads("coming later");
        // The button that opens the categories is named after the current one, so it is "Fleets"
        // now and was "User experience" before.
        Press("Btn_Guilds", "Btn_Captains", "Btn_Fleets   ▼", "Category_xp");
        Reads("ranked here");
        var table = ledger.HallShown;
        ledger.DebugShow(Tab.Rank, anna);
        // Waits up to 1000 rounds of 5 ms for another table object. The same one staying would
        // mean that the page hadn't asked again.
        for (var i = 0; i < 1000 && ledger.HallShown == table; i++)
        {
            sheet.Frame();
            Thread.Sleep(5);
        }
        Assert.NotSame(table, ledger.HallShown); // who comes back reads how it stands now
        ClientSession.Clear();

        void Press(params string[] buttons)
        {
            foreach (var button in buttons)
            {
                Interface.Click(Find(button));
                sheet.Frame();
                // The page may be drawn anew after a click; two frames pass before the next button
                // is looked for.
                sheet.Frame();
            }
        }
        void Reads(string text)
        {
            sheet.Frame();
            for (var i = 0; i < 1000 && !Interface.TextOf(Find("Content")).Contains(text); i++)
            {
                sheet.Frame();
                Thread.Sleep(5);
            }
            Assert.Contains(text, Interface.TextOf(Find("Content")));
        }
    }

    [Fact]
    public void The_ledger_closes_what_would_cover_it_and_gives_way_to_the_chart()
    {
        var (book, chart, isBookOpen) = (new object(), new object(), true);
        // Registered on the ledger's layer with a callback that shows whether it was told to
        // close.
        OpenWindows.Opened(book, () => isBookOpen = false, Layers.Book);
        ledger.DebugShow(Tab.Captain, anna);
        Assert.False(isBookOpen);
        // Opened after the ledger on the same layer, it leaves the ledger open; the sea chart's
        // layer closes it.
        OpenWindows.Opened(book, static () => { }, Layers.Book);
        Assert.True(ledger.IsOpen, "A window above it doesn't close it");
        OpenWindows.Opened(chart, static () => { }, Layers.SeaChart);
        Assert.False(ledger.IsOpen);
        OpenWindows.Closed(book);
        OpenWindows.Closed(chart);
    }

    [Fact]
    public void Tabs_lead_from_page_to_page_for_whoever_wants_them()
    {
        Assert.Null(Interface.Find("LedgerCanvas//Tabs"));
        ledger.Object.Destroy();
        // Set before the new ledger is made, for the one from the constructor was built without
        // tabs.
        SinglePages = false;
        try
        {
            new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>().DebugShow(Tab.Captain, anna);
            sheet.Frame();
            Interface.Click(Find("Tab_Decks"));
            sheet.Frame();
            Assert.Contains("Deck berths", Interface.TextOf(Find("Content")));
        }
        finally
        {
            // Static, so it is put back even if an assertion fails, or later tests would get
            // ledgers with tabs.
            SinglePages = true;
            CaptainsLedgerWindow.Instance!.Object.Destroy();
        }
    }

    /// Whoever signs in next on this machine is no admin because his predecessor was one.
    [Fact]
    public void A_captains_record_goes_with_him()
    {
        anna.isAdmin = true;
        // The remembered record says admin, but it counts only while the session's uid is the same
        // as its own.
        CaptainProfile.Remember(anna);
        ClientSession.Set(
            new ProfileResponse
            {
                ok = true,
                token = "secret",
                uid = anna.uid,
                name = anna.name,
            }
        );
        Assert.True(AdminPanel.IAmAdmin);
        ClientSession.Set(
            new ProfileResponse
            {
                ok = true,
                token = "secret",
                uid = "QV-100002",
                name = "Bert",
            }
        );
        Assert.False(AdminPanel.IAmAdmin);
        // Session and remembered profile outlive the test unless they are cleared.
        ClientSession.Clear();
        CaptainProfile.Remember(null);
    }

    /// <summary>
    /// The numbers fit counting on from the sets there are: two sets suggest "Set 3", and if that
    /// is taken, whatever its case, "Set 4". One set called "Set 2" leads to "Set 3" in the same
    /// way.
    /// </summary>
    [Theory]
    [InlineData("", "NPC")]
    [InlineData("NPC,Duel", "Set 3")]
    [InlineData("NPC,set 3", "Set 4")] // after another one was deleted
    [InlineData("Set 2", "Set 3")]
    public void A_new_set_never_takes_the_name_of_another(string sets, string expected) =>
        Assert.Equal(
            expected,
            NewSetName(
                "",
                [.. sets.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static name => new EquipPreset { name = name })]
            )
        );

    public void Dispose()
    {
        ledger.Object.Destroy();
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }

    /// <summary>
    /// Throws for what has to be there; tests that expect something to be absent call
    /// Interface.Find themselves.
    /// </summary>
    static SceneObject Find(string path) =>
        Interface.Find("LedgerCanvas//" + path) ?? throw new InvalidOperationException($"{path} is not there");

    static Vector2 Middle(string path)
    {
        var rect = Find(path).Rect!;
        // The middle is worked out in the rectangle's own units and then converted, because
        // injected pointer events use screen positions.
        return rect.ToScreen(rect.LowerLeft + rect.Extent / 2);
    }
}
