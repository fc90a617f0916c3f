using Harrowdeep.Captains;
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Ledger;

/// Something on the shop's shelves, and what the captain has of it. Exactly one of cannon, sail and good is set.
public sealed class ShopItem
{
    public string Key = "";
    public string Name = "",
        Desc = "";
    public Sprite? Icon;
    public int Cat;
    public Currency Cur;
    public bool Sold;
    public long Owned;
    public int Mounted;
    public CannonDef? Cannon;
    public SailDef? Sail;
    public LoadoutEntry? Good;

    /// Usual amounts, the smallest first.
    public int[] Packs = [1];
    public int Order;

    public bool IsAmmo => Good is { Category: LoadoutCategory.Ammo };

    /// The most that one line of the cart holds.
    public long MaxUnits =>
        Good == null ? 1000
        : IsAmmo ? 1_000_000
        : 10_000;

    /// Where it comes from when it isn't sold.
    public string Source => (Cannon?.Source ?? Good?.Source) is { Length: > 0 } told ? told : "events and chests";

    public long UnitPrice(long units) =>
        Cannon != null ? units * Cannon.Price
        : Sail != null ? units * Sail.Price
        : IsAmmo ? CaptainProfile.AmmoPrice(Good, units)
        : units * Good!.PriceEach;

    public Colour Colour =>
        Cat == CaptainsLedgerWindow.RepairShelf ? new(0.5f, 1, 0.55f)
        : Cur == Currency.Gold ? CaptainsLedgerWindow.GoldHi
        : CaptainsLedgerWindow.Teal;
}
