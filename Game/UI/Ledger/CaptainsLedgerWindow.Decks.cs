/*
 * Draws the berths as a row of icons and, below, one card for gold decks and one for elite decks.
 * Both read the counts in the profile, and DeckCard asks EconomyCatalog.DeckBuyCheck whether
 * another deck may be built. Its button sends a BuyDeck order and leaves the counts as they are.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The eight decks of a ship: what stands, and what the next one costs.
public sealed partial class CaptainsLedgerWindow
{
    const int Berths = 8;

    void BuildDecks(ProfileData p)
    {
        var panel = Panel(content, 1180, 150, 0, 236);
        Label(panel, "Deck berths", Heading, 26, GoldHi, -360, 44, 400);
        var sum = L10n.F(
            "{0} / {1} built  ·  +{2} cannon slots  ·  {3:N0} hull",
            p.goldDecks + p.eliteDecks,
            Berths,
            EconomyCatalog.CannonSlots(p),
            EconomyCatalog.MaxHp(p)
        );
        Label(panel, sum, Body, 19, paper, 90, 44, 500);
        for (var i = 0; i < Berths; i++)
        {
            // Gold decks fill the row from the left, elite ones follow and the rest is free: with
            // 3 gold and 2 elite, berths 0 to 2 are gold, 3 and 4 elite, 5 to 7 free.
            var (isGold, isElite) = (i < p.goldDecks, i >= p.goldDecks && i < p.goldDecks + p.eliteDecks);
            var berth = Img(
                panel,
                Econ((isGold ? EconomyCatalog.GoldDeck : EconomyCatalog.EliteDeck).Icon),
                isGold || isElite ? Colour.White : new(0.75f, 0.75f, 0.75f, 0.6f),
                58,
                58,
                -530 + 66 * i,
                -22
            );
            Tip(
                berth,
                isGold || isElite
                    ? $"<b>{L10n.T(isGold ? "Gold deck" : "Elite deck")}</b>"
                    : L10n.T("<b>Free berth</b>\nBuild a deck to fill it.")
            );
        }
        Note(
            panel,
            "A new elite deck replaces a gold one when every berth is taken.",
            Italic,
            17,
            Muted,
            280,
            -22,
            520,
            50,
            TextPlace.MiddleLeft
        );
        DeckCard(p, EconomyCatalog.GoldDeck, p.goldDecks, -300);
        DeckCard(p, EconomyCatalog.EliteDeck, p.eliteDecks, 300);
    }

    void DeckCard(ProfileData p, DeckDef deck, int built, float x)
    {
        // Any currency but gold makes the deck an elite one, for its look as well as for the check
        // below.
        var isElite = deck.Currency != Currency.Gold;
        var card = Panel(content, 580, 440, x, -88);
        Halo(card, isElite ? new(0.4f, 0.9f, 1, 0.3f) : new(1, 0.8f, 0.4f, 0.3f), 300, 260, -150, 70);
        Img(card, Econ(deck.Icon), Colour.White, 190, 190, -150, 70);
        Label(card, deck.Name, Heading, 32, isElite ? Teal : GoldHi, 130, 148, 270);
        Label(card, L10n.F("{0} built", built), Heading, 22, Foam, 130, 104, 270);
        Label(card, L10n.F("Each deck:  +{0} cannon slots", deck.Slots), Body, 19, paper, 130, 58, 270);
        Label(card, L10n.F("+{0:N0} hull", deck.Hp), Body, 19, paper, 130, 28, 270);
        Note(card, deck.Description, Italic, 17, Muted, 0, -74, 520, 66);
        var refusal = EconomyCatalog.DeckBuyCheck(p, isElite, out var replacesGold);
        // built serves as the index into Costs, so this test has to come before the price is read.
        // Without a refusal text, the end of the price list reads as "All decks built".
        if (refusal != null || built >= deck.Costs.Length)
        {
            Note(card, refusal ?? "All decks built", Heading, 20, isElite ? Good : Muted, 0, -160, 520, 60);
            return;
        }
        // The next deck's price stands at the number already built: with 3 built, Costs[3] is the
        // price of the fourth.
        var (cost, money) = (deck.Costs[built], Cur(deck.Currency));
        Btn(
            card,
            replacesGold
                ? L10n.F("Replace a gold deck  ·  {0:N0} {1}", cost, money)
                : L10n.F("Build deck {0}  ·  {1:N0} {2}", built + 1, cost, money),
            460,
            58,
            0,
            -160,
            () => Order(ShopOp.BuyDeck, deck.Id),
            size: 20,
            kind: UiStyle.Kind.Primary
        );
    }
}
