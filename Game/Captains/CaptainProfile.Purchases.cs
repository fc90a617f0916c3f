using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net.Profiles;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Captains;

/// What can be bought.
public sealed partial class CaptainProfile
{
    Answer BuyCannon(ProfileData p, string id, int amount)
    {
        if (EconomyCatalog.Cannon(id) is not { } gun)
            return No("Unknown cannon.");
        if (gun.NotSold)
            return No($"{gun.Name} is not sold: it comes from {(gun.Source.Length > 0 ? gun.Source.ToLowerInvariant() : "elsewhere")}.");
        var cost = amount * gun.Price;
        if (!Pay(p, gun.Currency, cost, out var refusal))
            return refusal;
        StackOf(p.cannons, id, 0).owned += amount;
        Captain!.Ledger("shop_cannon", $"{id}:+{amount},{Cur(gun.Currency)}:-{cost}");
        LogPaid(amount, gun.Name, cost, gun.Currency);
        return Done($"Bought {amount} × {gun.Name}: in storage, mount them in Ship Equipment (E)");
    }

    /// The stack of a type and level; a new one when there is none.
    static CannonStack StackOf(List<CannonStack> stacks, string type, int level)
    {
        var stack = stacks.Find(one => one.type == type && one.level == level);
        if (stack == null)
            stacks.Add(stack = new CannonStack { type = type, level = level });
        return stack;
    }

    /// Rounded up to whole coins.
    public static long AmmoPrice(LoadoutEntry? entry, long shots) =>
        entry == null || shots <= 0 ? 0 : (shots * entry.PricePer100 + 99) / 100;

    public static long MaxAffordableShots(LoadoutEntry? entry, ProfileData? p) =>
        entry is not { PricePer100: > 0 } || p == null
            ? 0
            : Math.Min(MostShots, Math.Min(long.MaxValue / 100, Purse(p, entry.PriceCurrency)) * 100 / entry.PricePer100);

    static bool IsForSale(string id, out int index, out Answer refusal)
    {
        index = LoadoutCatalog.IndexOf(id);
        refusal = No("Unknown ammunition.");
        if (!LoadoutCatalog.IsAmmo(index))
            return false;
        var entry = LoadoutCatalog.All[index];
        refusal = No($"{entry.Name} is not sold here.");
        return entry.PricePer100 > 0 && entry.PriceCurrency != Currency.Event;
    }

    Answer BuyAmmo(ProfileData p, string id, int hundreds)
    {
        if (!IsForSale(id, out var i, out var refusal))
            return refusal;
        return BuyGoods(p, i, hundreds * 100, LoadoutCatalog.All[i].PricePer100 * hundreds, "shop_ammo", static (entry, shots, cost) =>
            $"Bought {shots:N0} {entry.Name}"
        );
    }

    Answer BuyAmmoShots(ProfileData p, string id, int shots)
    {
        if (!IsForSale(id, out var i, out var refusal))
            return refusal;
        var entry = LoadoutCatalog.All[i];
        var (most, money) = (MaxAffordableShots(entry, p), Cur(entry.PriceCurrency));
        if (most < 1)
            return No($"Not enough {money} for any {entry.Name}.");
        if (most < shots)
            return No($"You can afford at most {most:N0} {entry.Name} ({AmmoPrice(entry, most):N0} {money}).");
        return BuyGoods(p, i, shots, AmmoPrice(entry, shots), "shop_ammo", static (entry, shots, cost) =>
            $"Bought {shots:N0} {entry.Name} for {cost:N0} {Cur(entry.PriceCurrency)}"
        );
    }

    Answer BuyItem(ProfileData p, string id, int amount)
    {
        var i = LoadoutCatalog.IndexOf(id);
        if (i < 0)
            return No("Unknown item.");
        var entry = LoadoutCatalog.All[i];
        if (entry is not { PriceEach: > 0, Retired: false, Locked: false })
            return No($"{entry.Name} is not sold here.");
        if (id == LionChests.KeyId && LionKeys.Refusal(p, amount) is { } refusal)
            return No(refusal);
        var answer = BuyGoods(p, i, amount, entry.PriceEach * amount, "shop_item", static (entry, count, cost) =>
            $"Bought {count} {entry.Name}"
        );
        if (id == LionChests.KeyId && answer.IsDone)
            LionKeys.Count(p, amount);
        return answer;
    }

    /// Straight into the hold.
    Answer BuyGoods(ProfileData p, int i, int count, long cost, string reason, Func<LoadoutEntry, int, long, string> told)
    {
        if (Get<ShipLoadout>() is not { } hold)
            return No("No ship.");
        var entry = LoadoutCatalog.All[i];
        if (!Pay(p, entry.PriceCurrency, cost, out var refusal))
            return refusal;
        hold.ServerAdd(i, count);
        Captain!.Ledger(reason, $"{entry.Id}:+{count},{Cur(entry.PriceCurrency)}:-{cost}");
        LogPaid(count, entry.Name, cost, entry.PriceCurrency);
        return Done(told(entry, count, cost));
    }

    Answer BuyDeck(ProfileData p, string id)
    {
        var isElite = id == EconomyCatalog.EliteDeck.Id;
        if (!isElite && id != EconomyCatalog.GoldDeck.Id)
            return No("Unknown deck.");
        if (EconomyCatalog.DeckBuyCheck(p, isElite, out var replacesGold) is { } refused)
            return No(refused);
        var deck = isElite ? EconomyCatalog.EliteDeck : EconomyCatalog.GoldDeck;
        var before = isElite ? p.eliteDecks : p.goldDecks;
        var cost = deck.Costs[Math.Clamp(before, 0, deck.Costs.Length - 1)];
        if (!Pay(p, deck.Currency, cost, out var refusal))
            return refusal;
        if (isElite)
            p.eliteDecks++;
        else
            p.goldDecks++;
        if (replacesGold)
            p.goldDecks--;
        Captain!.Ledger(
            "shop_deck",
            $"{id}:{before}->{before + 1}{(replacesGold ? ",replaced:gold_deck" : "")},{Cur(deck.Currency)}:-{cost}"
        );
        ServerLog("paid", $"{deck.Name} {before + 1} built for {cost:N0} {Cur(deck.Currency)}.");
        var gold = EconomyCatalog.GoldDeck;
        return Done(
            replacesGold
                ? $"{deck.Name} {before + 1} built in place of a Gold Deck: +{deck.Slots - gold.Slots} cannon slots, +{deck.Hp - gold.Hp:N0} hull"
                : $"{deck.Name} {before + 1} built: +{deck.Slots} cannon slots, +{deck.Hp:N0} hull"
        );
    }

    static Answer BuyDesign(ProfileData p, string id)
    {
        if (DesignCatalog.Find(id) is not { } design)
            return No("Unknown design.");
        return No(
            design.Kind switch
            {
                DesignKind.Admin => $"{design.Name} belongs to the admin fleet.",
                DesignKind.Event => $"{design.Name} is an event design: it is won in events, never sold.",
                _ when DesignCatalog.Unlocked(p, design) => $"{design.Name} is already yours: choose Sail this design.",
                _ => $"{design.Name} comes with elite level {design.EliteLevel}.",
            }
        );
    }

    Answer BuySail(ProfileData p, string id, int amount)
    {
        if (EconomyCatalog.Sail(id) is not { } sail)
            return No("Unknown sail.");
        var cost = amount * sail.Price;
        if (!Pay(p, sail.Currency, cost, out var refusal))
            return refusal;
        StackOf(p.sails, id, 0).owned += amount;
        Captain!.Ledger("shop_sail", $"{id}:+{amount},{Cur(sail.Currency)}:-{cost}");
        LogPaid(amount, sail.Name, cost, sail.Currency);
        return Done($"Bought {amount} × {sail.Name}: in storage, hoist them in Ship Equipment › Sails");
    }

    /// So many of every cannon, from the operator. Answers "ok:" and the number of types.
    public string ServerGrantCannons(int amount, string source)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return "no captain";
        foreach (var gun in EconomyCatalog.Cannons)
            StackOf(p.cannons, gun.Id, 0).owned += amount;
        var types = EconomyCatalog.Cannons.Length;
        captain.Ledger("cannon_grant", $"all:+{amount},types:{types},source:{source}");
        Log.Info($"Cannon grant {amount} x {types} types ({source}) -> {p.uid} {p.name}");
        Notice($"{amount} of every cannon type added to your storage (Ship Equipment, E)", true);
        ServerRefit();
        return $"ok:{types}";
    }
}
