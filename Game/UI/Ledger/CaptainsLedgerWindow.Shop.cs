using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// What is for sale, and what is mounted of it.
public sealed partial class CaptainsLedgerWindow
{
    IEnumerable<LedgerCard> ShopCards(ProfileData p) => filter switch
    {
        0 => EconomyCatalog.Cannons.Where(static cannon => !cannon.NotSold).Select(Cannon),
        1 => EconomyCatalog.Sails.Where(static sail => sail.Price > 0).Select(sail => new LedgerCard(Econ + sail.Icon, sail.Name, Price(sail.Price, sail.Currency), sail.Description)
            { Acts = Amounts([1, 4], n => Order(ShopOp.BuySail, sail.Id, 0, n)) }),
        _ => LoadoutCatalog.All.Where(IsOnShelf).Select(Goods),
    };

    LedgerCard Cannon(CannonDef cannon) => new(Econ + cannon.Icon, cannon.Name, Price(cannon.Price, cannon.Currency),
        cannon.Repair ? cannon.Description : L10n.F("Damage {0}  ·  range {1} m  ·  reload {2} s  ·  hits {3} %", $"{cannon.BaseDamage:0}", $"{cannon.Range(0):0}", $"{cannon.Reload(0):0.#}", $"{100 * cannon.Hit:0}"))
    {
        Acts = Amounts([1, 10], n => Order(ShopOp.BuyCannon, cannon.Id, 0, n)),
    };

    bool IsOnShelf(LoadoutEntry entry)
    {
        var shelf = filter switch { 2 => LoadoutCategory.Ammo, 3 => LoadoutCategory.Harpoon, 4 => LoadoutCategory.Item, 5 => LoadoutCategory.Buff, _ => LoadoutCategory.Material };
        return entry.Category == shelf && entry is { Retired: false, Locked: false, Rare: false, AdminOnly: false, Unlimited: false } && entry.PricePer100 + entry.PriceEach > 0;
    }

    LedgerCard Goods(LoadoutEntry entry)
    {
        var isShot = entry.PricePer100 > 0;
        var held = ShipLoadout.Local.OrNull()?.Count(entry.Index) ?? 0;
        return new(Things + entry.Icon, entry.Name, isShot ? L10n.F("{0} for 100 shots", Price(entry.PricePer100, entry.PriceCurrency)) : Price(entry.PriceEach, entry.PriceCurrency), entry.Description)
        {
            Mark = held > 0 ? $"{held:N0}" : "",
            Acts = isShot ? Amounts([100, 1_000, 10_000], n => Order(ShopOp.BuyAmmoShots, entry.Id, 0, n)) : Amounts([1, 10], n => Order(ShopOp.BuyItem, entry.Id, 0, n)),
        };
    }

    static (string, UiStyle.Kind, Action)[] Amounts(int[] amounts, Action<int> buy) =>
        [.. amounts.Select(n => (L10n.F("Buy {0}", $"{n:N0}"), UiStyle.Kind.Primary, (Action)(() => buy(n))))];

    IEnumerable<LedgerCard> EquipmentCards(ProfileData p)
    {
        var (mounted, slots) = (EconomyCatalog.Equipped(p), EconomyCatalog.CannonSlots(p));
        yield return new(Econ + "cannon_pdr24", L10n.F("{0} of {1} cannons mounted", mounted, slots), L10n.F("Sails {0} / 4", EconomyCatalog.SailsMounted(p)), "Guns of one kind fire together; mixed ones wait for the slowest.", IsMarked: true)
        {
            Acts = [("Take all down", UiStyle.Kind.Normal, () => Order(ShopOp.UnequipAll, "all")), ("Decks", UiStyle.Kind.Normal, () => Open(Tab.Decks))],
        };
        foreach (var stack in p.cannons)
            if (EconomyCatalog.Cannon(stack.type) is { } cannon) yield return Stack(cannon, stack, slots - mounted);
        foreach (var stack in p.sails)
            if (EconomyCatalog.Sail(stack.type) is { } sail)
                yield return new(Econ + sail.Icon, sail.Name, L10n.F("{0} hoisted, {1} in storage", stack.equipped, stack.owned - stack.equipped), sail.Description, stack.equipped > 0)
                {
                    Acts = MoveActs(stack, ShopOp.EquipSail, ShopOp.UnequipSail, "Hoist", "Strike", 4 - EconomyCatalog.SailsMounted(p)),
                };
    }

    LedgerCard Stack(CannonDef cannon, CannonStack stack, int free)
    {
        var acts = MoveActs(stack, ShopOp.Equip, ShopOp.Unequip, "Mount", "Take down", free);
        if (stack.level < cannon.MaxLevel)
            acts = [.. acts, (L10n.F("Upgrade ({0})", $"{cannon.UpgradeCrystals(stack.level + 1):N0}"), UiStyle.Kind.Normal, () => Order(ShopOp.Upgrade, stack.type, stack.level))];
        return new(Econ + cannon.Icon, stack.level > 0 ? L10n.F("{0}  ·  level {1}", L10n.T(cannon.Name), stack.level) : cannon.Name,
            L10n.F("{0} mounted, {1} in storage", stack.equipped, stack.owned - stack.equipped),
            L10n.F("Damage {0}  ·  range {1} m  ·  reload {2} s  ·  hits {3} %", $"{cannon.BaseDamage:0}", $"{cannon.Range(stack.level):0}", $"{cannon.Reload(stack.level):0.#}", $"{100 * cannon.Hit:0}"), stack.equipped > 0) { Acts = acts };
    }

    (string, UiStyle.Kind, Action)[] MoveActs(CannonStack stack, ShopOp mount, ShopOp take, string up, string down, int free)
    {
        List<(string, UiStyle.Kind, Action)> acts = [];
        var stored = Math.Min(stack.owned - stack.equipped, free);
        if (stored > 0) acts.Add((L10n.F(up + " {0}", stored), UiStyle.Kind.Primary, () => Order(mount, stack.type, stack.level, stored)));
        if (stack.equipped > 0) acts.Add((L10n.F(down + " {0}", stack.equipped), UiStyle.Kind.Normal, () => Order(take, stack.type, stack.level, stack.equipped)));
        return [.. acts];
    }
}
