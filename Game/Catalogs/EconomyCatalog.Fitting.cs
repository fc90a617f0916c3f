using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// What a captain's ship can bear and does bear.
public static partial class EconomyCatalog
{
    public static int CannonSlots(ProfileData p) =>
        ShipBaseSlots
        + Decks(p.goldDecks) * GoldDeck.Slots
        + Decks(p.eliteDecks) * EliteDeck.Slots
        + CrewEffects.Compute(p, CrewEffects.NowUnix).CannonSlots;

    public static int Equipped(ProfileData p) => p.cannons.Sum(stack => Math.Max(stack.equipped, 0));

    /// Unmounts cannons that no longer find a slot, the last stacks first; answers how many.
    public static int TrimEquipped(ProfileData p)
    {
        var over = Equipped(p) - CannonSlots(p);
        var unmounted = 0;
        for (var i = p.cannons.Count - 1; i >= 0 && over > unmounted; i--)
        {
            var take = Math.Min(Math.Max(p.cannons[i].equipped, 0), over - unmounted);
            p.cannons[i].equipped -= take;
            unmounted += take;
        }
        return unmounted;
    }

    public static float MaxHp(ProfileData p) => MaxHp(p, DesignCatalog.Get(p.activeDesign));

    /// What the captain's ship would have in another design.
    public static float MaxHp(ProfileData p, DesignDef design)
    {
        if (design.HullTotal > 0)
            return design.HullTotal;
        return ShipBaseHp
            + EliteHpPerLevel * Math.Max(p.eliteLevel, 0)
            + GoldDeck.Hp * Decks(p.goldDecks)
            + EliteDeck.Hp * Decks(p.eliteDecks)
            + design.Hp;
    }

    public static int SailsMounted(ProfileData? p) => p?.sails.Sum(stack => stack.equipped) ?? 0;

    public static int SailPoints(ProfileData? p) => p?.sails.Sum(stack => (Sail(stack.type)?.Speed ?? 0) * stack.equipped) ?? 0;

    /// Why the captain can't build another deck, or null. An elite deck may take the berth of a gold one.
    public static string? DeckBuyCheck(ProfileData p, bool elite, out bool replacesGold)
    {
        replacesGold = false;
        var eliteDecks = Math.Max(p.eliteDecks, 0);
        var isFree = Math.Max(p.goldDecks, 0) + eliteDecks < MaxDecks;
        if (!elite)
            return isFree ? null : $"All {MaxDecks} deck berths are taken (an elite deck can replace a gold one).";
        if (eliteDecks >= MaxDecks)
            return $"All {MaxDecks} deck berths hold elite decks.";
        if (isFree)
            return null;
        if (p.goldDecks < 1)
            return $"All {MaxDecks} deck berths are taken.";
        replacesGold = true;
        return null;
    }

    static int Decks(int count) => Math.Clamp(count, 0, MaxDecks);
}
