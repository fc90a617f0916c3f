/*
 * Drives the captain's ledger with real pointer and key input while a host sea carries out its
 * orders, then checks the captain's profile, his hold or the cart. The constructor spawns a ship,
 * binds it to a captain made from anna and keeps its loadout as hold. Open shows a page, Types
 * fills a field and leaves it in use, and Presses ends that typing by clicking a button. That
 * press is the delicate moment, because the page may be redrawn between button down and button up.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tests.Game.UI;

/// A captain types something and presses the button beside it, once. The button goes down, the page may change, and it comes up again.
[Collection("Engine")]
public sealed class LedgerOrdersTests : IDisposable
{
    const string Template = "LedgerOrders_Captain";

    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly NetSea sea;
    readonly CaptainsLedgerWindow ledger;
    readonly ProfileData anna = StarterProfile.Create("QV-100001", "Anna");
    readonly ShipLoadout hold;

    public LedgerOrdersTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        sea = new NetSea(isHost: true);
        // The template has to be registered before a ship can be created from it.
        NetTemplates.Register(Template, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<ShipHullHealth>();
            ship.Add<CaptainProfile>();
            ship.Add<ShipLoadout>();
        });
        (anna.gold, anna.pearls) = (1_000_000, 10_000);
        var ship = NetTemplates.Create(Template).Get<CaptainProfile>()!;
        hold = ship.Get<ShipLoadout>()!;
        ship.Net.SpawnAsPlayer(0);
        // The captain wraps the same anna that the ledger is shown, so what the orders change can
        // be read from her.
        ship.ServerBind(new Captain(anna));
        ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
        sea.Frames();
    }

    [Fact]
    public void What_is_typed_is_what_is_bought()
    {
        var shot = LoadoutCatalog.IndexOf("hollow");
        // Only the difference counts, as the hold may have shot in it from the start.
        var before = hold.Count(shot);
        ledger.shopDetail = "g:hollow";
        Open(Tab.Foundry);
        Types("BuyAmount", "250");
        Presses("Detail", "Btn_Buy");
        Assert.Equal(before + 250, hold.Count(shot));
    }

    /// <summary>
    /// 7 less 1 is 6. 7 plus 10 would be 17, but only 12 are owned.
    /// </summary>
    [Theory]
    [InlineData("Btn_Mount", 7)]
    [InlineData("Btn_-1", 6)]
    [InlineData("Btn_+10", 12)]
    public void What_is_typed_is_what_is_mounted(string button, int mounted)
    {
        anna.cannons = [new() { type = "pdr24", owned = 12 }];
        Open(Tab.Equipment);
        // Calls what a drop would call, with 12 guns over the equipped column, to open the dialog
        // without dragging.
        ledger.EquipDropped("pdr24", 0, 12, false, Middle(Find("Column_Equipped")), null);
        sea.Frames();
        Types("MoveAmount", "7");
        Presses("MoveDialog", button);
        if (button != "Btn_Mount")
            Presses("MoveDialog", "Btn_Mount");
        Assert.Equal(mounted, EconomyCatalog.Equipped(anna));
    }

    /// <summary>
    /// Guns read "type equipped/owned". The ship has 20 slots: in the third row 4 doomhammers and 3
    /// firestorms leave 13 for pdr50.
    /// </summary>
    [Theory]
    [InlineData("pdr50 5/8, pdr12 0/40", "pdr50 8, pdr12 0")]
    [InlineData("pdr12 0/40, pdr50 0/8, doomhammer 0/1", "pdr12 0, pdr50 8, doomhammer 0")] // nothing mounted
    [InlineData("doomhammer 4/4, firestorm 0/3, pdr50 0/40", "doomhammer 4, firestorm 3, pdr50 13")] // they wait for the slowest anyway
    [InlineData("pdr20 15/15, pdr30 0/1", "pdr20 15, pdr30 0")] // she would stay where only the long one reaches
    [InlineData("lava 0/40, steambrass 0/40", "lava 0, steambrass 20")] // shot and critical hits count too
    [InlineData("repair2 0/40, repair3 0/4, pdr50 9/9", "repair2 7, repair3 4, pdr50 9")] // of the other kind
    public void Mounting_all_that_fit_makes_the_strongest_broadside(string guns, string mounted)
    {
        anna.cannons =
        [
            .. from gun in guns.Split(", ")
            let words = gun.Split(' ', '/')
            select new CannonStack
            {
                type = words[0],
                equipped = int.Parse(words[1]),
                owned = int.Parse(words[2]),
            },
        ];
        Open(Tab.Equipment);
        // The second press must change nothing, so the best choice stays the best when it is
        // already mounted.
        for (var press = 0; press < 2; press++)
        {
            Presses("Column_In storage", "Btn_>>");
            sea.Frames(120);
            Assert.Equal(mounted, string.Join(", ", anna.cannons.Select(static stack => $"{stack.type} {stack.equipped}")));
        }
    }

    [Fact]
    public void The_bill_is_that_of_the_cart_as_it_is_now()
    {
        ledger.cart.Add(("c:pdr12", 1000));
        // Enough for exactly 100 cannons. The 1000 first in the cart can't be paid, the 5 typed
        // over them can, and 95 prices remain.
        anna.gold = 100 * EconomyCatalog.Cannon("pdr12")!.Price;
        ledger.shopView = ShopView.Cart;
        Open(Tab.Foundry);
        Types("Units_c:pdr12", "5");
        Presses("ShopBody", "Btn_Buy now");
        sea.Frames(30);
        Assert.Equal((0, 95), (ledger.cart.Count, anna.gold / EconomyCatalog.Cannon("pdr12")!.Price));
    }

    [Fact]
    public void A_search_waits_for_the_press_that_ended_it()
    {
        ledger.shopView = ShopView.Items;
        Open(Tab.Foundry);
        Types("Search", "sail");
        // The card doesn't match "sail" and disappears with the search, yet the press that ends
        // the typing must still reach its button.
        Presses("Card_c:pdr12", "Btn_Add to cart");
        Assert.Equal("c:pdr12", Assert.Single(ledger.cart).Key);
        Assert.Null(Interface.Find("LedgerCanvas//Card_c:pdr12"));

        Types("Search", "mast");
        Presses("ShopBody", "Btn_x");
        Assert.Equal("", Find("Search").Get<InputField>()!.Text);
        Assert.NotNull(Interface.Find("LedgerCanvas//Card_c:pdr12"));
    }

    [Fact]
    public void Enter_leads_to_what_was_searched_and_a_press_elsewhere_nowhere()
    {
        ledger.shopView = ShopView.Items;
        Open(Tab.Foundry);
        Types("Search", "sail");
        sheet.Press(Key.Enter);
        Presses("ShopBody", "Btn_Featured");
        // Leaving the field by a click elsewhere isn't a search, so the page stays on Featured;
        // only Enter leads back to the items.
        Clicks(Find("Search"));
        Clicks(Find("Ground"));
        Assert.Equal(ShopView.Featured, ledger.shopView);
        Clicks(Find("Search"));
        sheet.Press(Key.Enter);
        Assert.Equal(ShopView.Items, ledger.shopView);
    }

    public void Dispose()
    {
        // The ledger and the sea end before the sheet and player they run on.
        ledger.Object.Destroy();
        sea.Dispose();
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }

    void Open(Tab page)
    {
        ledger.DebugShow(page, anna);
        sea.Frames();
    }

    /// <summary>
    /// Doesn't end the typing; the next press or Enter in the test does.
    /// </summary>
    void Types(string field, string text)
    {
        Clicks(Find(field));
        sheet.Type(text);
    }

    /// <summary>
    /// The added space compares whole words: "Btn_Mount" finds "Btn_Mount 7", but "Btn_-1" doesn't
    /// find "Btn_-10". The first match below the given part is clicked.
    /// </summary>
    void Presses(string within, string button) =>
        Clicks(Find(within).AllBelow<Button>().First(one => $"{one.Name} ".StartsWith(button + " ", StringComparison.Ordinal)).Object);

    /// <summary>
    /// The place is taken once, so the button comes up where it went down even if the page was
    /// redrawn in the five frames between.
    /// </summary>
    void Clicks(SceneObject at)
    {
        var place = Middle(at);
        Input.Inject(new InputEvent(InputKind.PointerMove, Position: place));
        Input.Inject(new InputEvent(InputKind.PointerDown, Position: place));
        sea.Frames(5);
        Input.Inject(new InputEvent(InputKind.PointerUp, Position: place));
        sea.Frames(5);
    }

    static SceneObject Find(string path) =>
        Interface.Find("LedgerCanvas//" + path) ?? throw new InvalidOperationException($"{path} is not there");

    static Vector2 Middle(SceneObject at) => at.Rect!.Middle;
}
