/*
 * Gives captains gold, items and designs or takes them away, by changing the profile document it
 * is handed. TellOffice hangs the three entry points into GiftRules at start-up, so it must run
 * before anyone gives through those rules. Goods and Design each check the order first, then
 * change the document and return a Gift with the outcome, or a refusal that leaves the document as
 * it was. The amount's sign decides the direction: above zero gives, anything else takes.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Operations;

/// What operators can give to captains and take from them. The same holds at sea and in harbour, where the office asks here.
public static class Gifts
{
    const string Gold = "gold";

    [StartUp(LoadType.Registration)]
    public static void TellOffice()
    {
        GiftRules.Goods = Goods;
        GiftRules.Design = Design;
        GiftRules.Catalog = Catalog;
    }

    /// Gold, or so many of an item, into a captain's document.
    public static Gift Goods(ProfileData captain, string id, long amount, string reason)
    {
        // An empty id means gold as well.
        if (id is "" or Gold)
        {
            var purse = captain.gold;
            // Gold stops at zero, and the message tells the real change: taking 80 from a purse of
            // 50 leaves 0 and reports 50 removed.
            captain.gold = Math.Max(0, purse + amount);
            return Gift.Counted(Gold, amount, purse, captain.gold, OfGold(captain.gold - purse, amount > 0, reason));
        }
        if (ItemRefusal(id, out var item) is { } refusal)
            return Gift.No(refusal);
        var before = captain.Count(id);
        captain.SetCount(id, before + amount);
        // Read back instead of reckoned, so that the answer and the logbook show what the document
        // now holds, whatever was asked.
        var after = captain.Count(id);
        return Gift.Counted(id, amount, before, after, OfItem(item!, after - before, amount > 0, reason));
    }

    public static string? ItemRefusal(string id, out LoadoutEntry? item)
    {
        // A negative index means that the id is unknown. For an unlimited item the entry is still
        // set beside the refusal; only a null result promises an item that can be counted, which
        // is why Goods may use it without a check.
        var index = LoadoutCatalog.IndexOf(id);
        item = index >= 0 ? LoadoutCatalog.All[index] : null;
        return item == null ? $"unknown item '{id}'"
            : item.Unlimited ? $"{item.Name} never runs out"
            : null;
    }

    /// For the captain's logbook: what has really come or gone.
    public static string OfGold(long change, bool isGiven, string reason) =>
        isGiven
            ? $"You received {change:N0} x Gold. Reason: Admin ({AsIs.Wrap(reason)})."
            : $"{-change:N0} x Gold was removed. Reason: Admin ({AsIs.Wrap(reason)}).";

    public static string OfItem(LoadoutEntry item, long change, bool isGiven, string reason) =>
        isGiven
            ? $"You received {change:N0} x {item.Name}. Reason: Admin ({AsIs.Wrap(reason)})."
            : $"{-change:N0} x {item.Name} was removed. Reason: Admin ({AsIs.Wrap(reason)}).";

    /// A design for good, or never again.
    static Gift Design(ProfileData captain, string id, long amount, string reason)
    {
        // The size of the amount doesn't matter for a design: 1 and 5 both give it once, 0 and -1
        // both take it.
        var isGiven = amount > 0;
        if (ApplyDesign(captain, id, isGiven, reason, out var message, out _) is { } refusal)
            return Gift.No(refusal);
        var sign = isGiven ? '+' : '-';
        return new Gift(null, message, $"{id}:{sign},active:{captain.activeDesign}", AsIs.Unwrap(message), $"design {id} {sign}");
    }

    /// Null, or why not. `wasActive` tells that his ship has lost her look.
    public static string? ApplyDesign(ProfileData captain, string id, bool isGiven, string reason, out string message, out bool wasActive)
    {
        message = "";
        wasActive = false;
        if (DesignCatalog.Find(id) is not { } design)
            return $"unknown design '{id}'";
        // Stands before the split into giving and taking, so admin designs are refused both ways.
        if (design.Kind == DesignKind.Admin)
            return $"{design.Name} belongs to the admin fleet: it is never granted";
        if (!isGiven)
            return TakeDesign(captain, design, reason, out message, out wasActive);
        // Only the captain's own list counts here, not what his elite level brings him.
        if (captain.designs.Contains(id))
            return $"already owns the {design.Name} design";
        captain.designs.Add(id);
        message = $"You received the {design.Name} design. Reason: Admin ({AsIs.Wrap(reason)}).";
        return null;
    }

    /// <summary>
    /// Leaves captain and message untouched until the design has really gone from his list. The
    /// default design is refused first, because it is what a ship falls back to below.
    /// </summary>
    static string? TakeDesign(ProfileData captain, DesignDef design, string reason, out string message, out bool wasActive)
    {
        message = "";
        wasActive = false;
        if (design.Id == DesignCatalog.Default)
            return $"{design.Name} is the default design: it cannot be taken";
        // Remove is test and deed in one. When it finds nothing, the captain may still have the
        // design through his level: with elite level 7 and a design of level 5 the refusal says
        // so, with level 3 it says that he doesn't own it.
        if (!captain.designs.Remove(design.Id))
            return design.Kind == DesignKind.Elite && captain.eliteLevel >= design.EliteLevel
                ? $"the {design.Name} comes with elite level {design.EliteLevel}: it cannot be taken"
                : $"does not own the {design.Name} design";
        // Asked after the removal, because he may still own the design another way; then his ship
        // keeps her look and wasActive stays false.
        if (captain.activeDesign == design.Id && !DesignCatalog.Owned(captain, design.Id))
        {
            captain.activeDesign = DesignCatalog.Default;
            wasActive = true;
        }
        message = $"The {design.Name} design was removed. Reason: Admin ({AsIs.Wrap(reason)}).";
        return null;
    }

    /// <summary>
    /// Offers operators only what can be ordered: unlimited items and admin designs are left out,
    /// since ItemRefusal and ApplyDesign turn them down.
    /// </summary>
    static AdminItemList Catalog() =>
        new()
        {
            items =
            [
                .. LoadoutCatalog
                    .All.Where(static item => !item.Unlimited)
                    .Select(static item => new AdminItem
                    {
                        id = item.Id,
                        name = item.Name,
                        category = item.Category.ToString(),
                        locked = item.Locked,
                        retired = item.Retired,
                    }),
            ],
            designs =
            [
                .. DesignCatalog
                    .All.Where(static design => design.Kind != DesignKind.Admin)
                    .Select(static design => new AdminDesign
                    {
                        id = design.Id,
                        name = design.Name,
                        kind = design.Kind.ToString(),
                        eliteLevel = design.EliteLevel,
                    }),
            ],
        };
}
