/*
 * Builds the cards that show a profile: deeds, rank, ship designs, decks and crew, read from the
 * profile and the catalogs. Nothing here changes the profile; a card's buttons are its Acts, and
 * each one calls Order, which queues the wish for the server. A card shows the state it was built
 * from, so a purchase or a change of ship appears only when the cards are built again.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The captain himself, his ships, his crew and his rank.
public sealed partial class CaptainsLedgerWindow
{
    const string Econ = "HudV2/Econ/", Things = "HudV2/Bar/";

    /// <summary>
    /// The amount is formatted before it goes into the translated phrase. Every currency besides
    /// gold and pearls is worded as event tokens.
    /// </summary>
    static string Price(long amount, Currency currency) =>
        L10n.F(currency switch { Currency.Gold => "{0} gold", Currency.Pearls => "{0} pearls", _ => "{0} event tokens" }, $"{amount:N0}");

    static IEnumerable<LedgerCard> CaptainCards(ProfileData p)
    {
        yield return new(Econ + "badge_level", L10n.F("Level {0}", p.level), L10n.F("{0} XP", $"{p.xp:N0}"), "Levels come from the Pirate Tests of your quest givers.");
        yield return new(Econ + "badge_elite", L10n.F("Elite level {0}", p.eliteLevel), L10n.F("{0} elite points", $"{p.elitePoints:N0}"), "Elite points come from every elite ball that hits.");
        yield return new(Econ + "cur_gold", L10n.F("{0} ships sunk", $"{p.sinksNpc:N0}"), L10n.F("{0} captains sunk", $"{p.sinksPvp:N0}"), L10n.F("{0} monsters, {1} admirals and bosses", $"{p.monsterSinks:N0}", $"{p.bossSinks:N0}"));
        yield return new(Things + "bar_board", L10n.F("{0} boardings won", $"{p.boardings:N0}"), L10n.F("{0} treasures found", $"{p.treasures:N0}"), L10n.F("{0} quests completed", $"{p.questsCompleted:N0}"));
        yield return new(Things + "bar_attack", L10n.F("Best hit {0}", $"{p.bestHit:N0}"), L10n.F("{0} damage dealt", $"{p.damageDealt:N0}"), L10n.F("{0} hours at sea", $"{p.playSeconds / 3600:N0}"));
    }

    static IEnumerable<LedgerCard> RankCards(ProfileData p)
    {
        var (rank, grade) = (RankCatalog.RankOf(p), RankCatalog.RenownGrade(p.renown));
        yield return new("", L10n.T(RankCatalog.Name(rank)), L10n.F("Pirate rank {0} of {1}", rank, RankCatalog.MaxRank), "Every day all captains are ranked anew by what they did.", IsMarked: true);
        yield return new(Econ + "badge_elite", L10n.F("Renown grade {0}", grade), L10n.F("{0} renown", $"{p.renown:N0}"), "Renown comes from ships you sink, treasures and quests. Every 5th grade pays gold and pearls.");
    }

    IEnumerable<LedgerCard> ShipCards(ProfileData p)
    {
        foreach (var design in DesignCatalog.All)
        {
            var isOwned = DesignCatalog.Owned(p, design.Id);
            // Elite designs are listed before they are owned, dimmed and with the level that
            // brings them; other kinds stay hidden until owned.
            if (!isOwned && design.Kind != DesignKind.Elite) continue;
            var isSailed = p.activeDesign == design.Id;
            yield return new("HudV2/Portraits/design_" + design.Id, design.Name,
                isSailed ? "You sail her now" : isOwned ? "Yours" : L10n.F("Comes with elite level {0}", design.EliteLevel), design.Description, isSailed, !isOwned)
            {
                Acts = isOwned && !isSailed ? [("Sail this design", UiStyle.Kind.Primary, () => Order(ShopOp.EquipDesign, design.Id))] : [],
            };
        }
    }

    IEnumerable<LedgerCard> DeckCards(ProfileData p)
    {
        yield return Deck(p, EconomyCatalog.GoldDeck, p.goldDecks, isElite: false);
        yield return Deck(p, EconomyCatalog.EliteDeck, p.eliteDecks, isElite: true);
    }

    LedgerCard Deck(ProfileData p, DeckDef deck, int owned, bool isElite)
    {
        // Null means that the deck can be bought. Otherwise the reason takes the place of the
        // description, the card is dimmed and the buy button is left out.
        var refusal = EconomyCatalog.DeckBuyCheck(p, isElite, out _);
        // The next deck's price stands at the index of the decks already owned, and the last price
        // holds from there on: with three prices, owning 0 reads the first, and owning 2 or 5
        // reads the third. Costs needs at least one entry, or the index would be -1.
        var cost = deck.Costs[Math.Min(owned, deck.Costs.Length - 1)];
        return new(Econ + deck.Icon, deck.Name, L10n.F("{0} built  ·  +{1} cannon slots, +{2} hull each", owned, deck.Slots, $"{deck.Hp:N0}"), refusal ?? deck.Description, IsDim: refusal != null)
        {
            Acts = refusal != null ? [] : [(Price(cost, deck.Currency), UiStyle.Kind.Primary, () => Order(ShopOp.BuyDeck, deck.Id))],
        };
    }

    IEnumerable<LedgerCard> CrewCards(ProfileData p)
    {
        // Taken once, so that all contracts are measured against the same moment.
        var now = CrewEffects.NowUnix;
        foreach (var member in CrewCatalog.All)
        {
            // A contract that has run out counts as not owned, so the member can be offered for
            // sale again.
            var owned = p.crew.Find(one => one.id == member.id && CrewEffects.Active(one, now));
            // Members without an active contract are shown only if they are available and have a
            // price; those who serve stay listed even when no longer sold.
            if (owned == null && (!member.available || member.priceGold + member.pricePearls == 0)) continue;
            List<(string, UiStyle.Kind, Action)> acts = [];
            if (owned != null && CrewCatalog.Movable(member))
                acts.Add(owned.equipped ? ("Send ashore", UiStyle.Kind.Normal, () => Order(ShopOp.CrewAshore, member.id)) : ("Bring aboard", UiStyle.Kind.Primary, () => Order(ShopOp.CrewAboard, member.id)));
            // Timed members can be bought again while they serve, others only while not owned. If
            // both prices are set, the button shows pearls.
            if (member.available && (member.Timed || owned == null) && member.priceGold + member.pricePearls > 0)
                acts.Add((member.pricePearls > 0 ? Price(member.pricePearls, Currency.Pearls) : Price(member.priceGold, Currency.Gold), UiStyle.Kind.Primary, () => Order(ShopOp.BuyCrew, member.id)));
            // Unowned members show the length of a contract, owned ones the time left: 129,600
            // seconds read as 1.5 days. An expiry of 0 means that there is no end to count down
            // to.
            var serves = owned == null ? member.Timed ? member.daysPerUnit < 2 ? L10n.T("1 day a contract") : L10n.F("{0} days a contract", member.daysPerUnit) : L10n.T("Stays for good")
                : owned.expiresUnix > 0 ? L10n.F("{0:0.#} more days", (owned.expiresUnix - now) / 86400.0) : L10n.T("Serves you");
            // The level is named only where several catalog entries share a key; those entries
            // share a portrait too.
            var hasLevels = CrewCatalog.All.Count(other => other.key == member.key) > 1;
            yield return new("HudV2/Crew/crew_" + member.key, hasLevels ? L10n.F("{0}  ·  level {1}", L10n.T(member.name), member.level) : member.name, serves,
                CrewWords.Of(member) is { Length: > 0 } words ? words : member.description, owned is { equipped: true }) { Acts = [.. acts] };
        }
    }
}
