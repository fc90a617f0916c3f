/*
 * Carries a player's shop and outfitting orders from his client to the server and back as answers.
 * Shop counts and sends an order; the server queues it, and ServeOrders takes up to ten per
 * window, at once or from a later OnUpdate. Serve checks the amount, ServerShop finds the handler
 * in the orders table, and the answer becomes a notice. After a success ServerRefit brings ship,
 * shared values and snapshot in line with the profile. AnsweredOrders travels back so that the
 * client can tell how many orders are still open.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Captains;

/// One way for all orders: checked, carried out, written down, answered.
public sealed partial class CaptainProfile
{
    /// <summary>
    /// The id is measured in characters, not bytes.
    /// </summary>
    const int LongestId = 64,
        MostOrders = 10; // a second
    const int MostPieces = 1000,
        MostShots = 1_000_000;

    /// An order with the profile it changes, the id, the level and the amount that it names.
    delegate Answer Order(CaptainProfile ship, ProfileData profile, string id, int level, int amount);

    // csharpier-ignore
    static readonly Dictionary<ShopOp, Order> orders = new()
    {
        [ShopOp.BuyCannon]     = static (ship, p, id, level, n) => ship.BuyCannon(p, id, n),
        [ShopOp.BuyAmmo]       = static (ship, p, id, level, n) => ship.BuyAmmo(p, id, n),
        [ShopOp.BuyAmmoShots]  = static (ship, p, id, level, n) => ship.BuyAmmoShots(p, id, n),
        [ShopOp.BuyItem]       = static (ship, p, id, level, n) => ship.BuyItem(p, id, n),
        [ShopOp.BuyDeck]       = static (ship, p, id, level, n) => ship.BuyDeck(p, id),
        [ShopOp.BuyDesign]     = static (ship, p, id, level, n) => BuyDesign(p, id),
        [ShopOp.BuySail]       = static (ship, p, id, level, n) => ship.BuySail(p, id, n),
        [ShopOp.BuyCrew]       = static (ship, p, id, level, n) => ship.BuyCrew(p, id, n),
        [ShopOp.CrewAboard]    = static (ship, p, id, level, n) => ship.MoveCrew(p, id, isAboard: true),
        [ShopOp.CrewAshore]    = static (ship, p, id, level, n) => ship.MoveCrew(p, id, isAboard: false),
        [ShopOp.Equip]         = static (ship, p, id, level, n) => Mount(p, id, level, n),
        [ShopOp.Unequip]       = static (ship, p, id, level, n) => Unmount(p, id, level, n),
        [ShopOp.UnequipAll]    = static (ship, p, id, level, n) => UnmountAll(p, id),
        [ShopOp.Upgrade]       = static (ship, p, id, level, n) => ship.Upgrade(p, id, level, n),
        [ShopOp.EquipSail]     = static (ship, p, id, level, n) => Hoist(p, id, n),
        [ShopOp.UnequipSail]   = static (ship, p, id, level, n) => Strike(p, id, n),
        [ShopOp.EquipDesign]   = static (ship, p, id, level, n) => SailDesign(p, id),
        [ShopOp.MoveToShip]    = static (ship, p, id, level, n) => ship.Load(p, id, isAll: level == 1, n),
        [ShopOp.MoveToStorage] = static (ship, p, id, level, n) => ship.Unload(p, id, isAll: level == 1, n),
        [ShopOp.PresetSave]    = static (ship, p, id, level, n) => SavePreset(p, id),
        [ShopOp.PresetLoad]    = static (ship, p, id, level, n) => LoadPreset(p, id),
        [ShopOp.PresetDelete]  = static (ship, p, id, level, n) => DeletePreset(p, id),
    };

    /// They arrive together when the line was silent. The flood guard lets fewer through than are carried out, so few ever wait.
    readonly Queue<(ShopOp Op, string Id, int Level, int Amount)> ordered = [];
    /// <summary>
    /// The Clock.Time at which the present window of ten orders ends.
    /// </summary>
    double shopWindow;
    /// <summary>
    /// shopOrders is the server's count within the window; sentOrders is the client's, set to
    /// AnsweredOrders at spawn so that a rejoining owner starts with nothing open.
    /// </summary>
    int shopOrders,
        sentOrders;

    /// Of the owner's orders, since his ship was made.
    [NetValue(Owner)]
    public partial int AnsweredOrders { get; private set; }

    /// On the owner's client: orders under way, or their answers.
    public int UnansweredOrders => sentOrders - AnsweredOrders;

    /// <summary>
    /// amount defaults to 1 because Serve refuses anything lower, even for orders that ignore it,
    /// such as BuyDeck.
    /// </summary>
    public void Shop(ShopOp order, string? id, int level = 0, int amount = 1)
    {
        if (!IsSpawned || !IsOwner)
            return;
        sentOrders++;
        ShopServerRpc((byte)order, id ?? "", level, amount);
    }

    [ServerCall("Shop", 8, 20)]
    public partial void ShopServerRpc(byte order, string id, int level, int amount);

    void OnShopServerRpc(in Caller caller, byte order, string id, int level, int amount)
    {
        // Refused before it is queued, yet counted as answered, or the client would wait for it
        // forever.
        if (id.Length > LongestId)
        {
            PacketGuard.Strike(caller.Client, "shop id too long");
            AnsweredOrders++;
            return;
        }
        if (Captain == null)
            return;
        // Giving the order is enough to stop the leaving, even if it is refused later.
        ServerActionCancelsLeave("gave an order");
        // The byte is cast unchecked; a value without a handler ends as "Unknown order." in
        // ServerShop.
        ordered.Enqueue(((ShopOp)order, id, level, amount));
        ServeOrders();
    }

    /// What comes beyond ten orders in a second waits for the next one.
    void ServeOrders()
    {
        while (ordered.Count > 0)
        {
            // A window opens with the first order served after the last one ended. Of 12 orders
            // arriving at 5.0, ten are served and two wait until an update after 6.0.
            if (Clock.Time > shopWindow)
            {
                shopWindow = Clock.Time + 1;
                shopOrders = 0;
            }
            if (shopOrders >= MostOrders)
                return;
            shopOrders++;
            AnsweredOrders++;
            // Counted and taken off the queue before it is served, so an order that throws is not
            // tried again on each update.
            var (op, id, level, amount) = ordered.Dequeue();
            Serve(op, id, level, amount);
        }
    }

    void Serve(ShopOp op, string id, int level, int amount)
    {
        // Crew move one at a time, so whatever amount was sent is overwritten before the check.
        if (op is ShopOp.CrewAboard or ShopOp.CrewAshore)
            amount = 1;
        var most = op == ShopOp.BuyAmmoShots ? MostShots : MostPieces;
        if (amount < 1 || amount > most)
        {
            Notice($"Order refused: amount must be 1 to {most:N0}", false);
            return;
        }
        var answer = ServerShop(op, id, level, amount);
        Notice(answer.Text, answer.IsDone);
        if (answer.IsDone)
            ServerRefit();
    }

    /// <summary>
    /// Neither checks the amount nor refits the ship; Serve does both, and any other caller must
    /// see to them.
    /// </summary>
    public Answer ServerShop(ShopOp order, string id, int level, int amount)
    {
        // Combat bars the whole table, mounting and presets as well as buying.
        if (Get<ShipHullHealth>() is { InCombat: true })
            return No("In combat: break off for a few seconds to trade.");
        return Captain?.Profile is { } profile && orders.TryGetValue(order, out var carryOut)
            ? carryOut(this, profile, id, level, amount)
            : No("Unknown order.");
    }

    /// The ship, the values that others see and the owner's own copy follow the profile.
    void ServerRefit()
    {
        // The snapshot goes last, after the crew's effects and the shared values have been worked
        // out anew.
        ServerApplyShip();
        ServerRefresh();
        ServerSendSnapshot();
    }

    static string Cur(Currency currency) =>
        currency switch
        {
            Currency.Gold => "gold",
            Currency.Pearls => "pearls",
            _ => "event tokens",
        };

    /// <summary>
    /// Other currencies hold 0 here, which is why Pay must also check the currency: a cost of 0
    /// would otherwise pass.
    /// </summary>
    static long Purse(ProfileData p, Currency currency) =>
        currency switch
        {
            Currency.Gold => p.gold,
            Currency.Pearls => p.pearls,
            _ => 0,
        };

    /// Takes the money, or answers why not.
    static bool Pay(ProfileData p, Currency currency, long cost, out Answer refusal)
    {
        // An out value must be set on every path, so the refusal is filled in even when payment
        // succeeds; read it only on false.
        refusal = No($"Not enough {Cur(currency)}: {cost:N0} needed.");
        // A negative cost would add money when subtracted. A purse of exactly the cost is enough
        // and ends at 0.
        if (cost < 0 || currency is not (Currency.Gold or Currency.Pearls) || Purse(p, currency) < cost)
            return false;
        if (currency == Currency.Gold)
            p.gold -= cost;
        else
            p.pearls -= cost;
        return true;
    }

    void LogPaid(long count, string name, long cost, Currency currency) =>
        ServerLog("paid", $"{count:N0} x {name} bought for {cost:N0} {Cur(currency)}.");
}
