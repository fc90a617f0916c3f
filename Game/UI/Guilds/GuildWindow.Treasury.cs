/*
 * Shows the guild's funds, takes donations and lets ranks with the right pay out gold. A donation
 * goes from Donate to the captain and is answered later through OnNotice, which forgets the typed
 * amounts and polls for the new funds. RestDonation, called in each Step, keeps the button at rest
 * meanwhile. A payout goes through Call to the member held in payee, which, like the typed
 * amounts, outlasts a redraw.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// The guild's gold and pearls. Donations go through the sea server, which holds the captain's purse; payouts through the profile service.
public sealed partial class GuildWindow
{
    const string GiveGold = "GiveGold",
        GivePearls = "GivePearls",
        PayGold = "PayGold";
    const double DonationRest = 1.5; // until the sea says that it is under way

    /// Until it is answered, a second press is the same order.
    sealed record Payout(string Order, string Uid, int Gold);

    Payout? payout;
    string payee = "";
    Button? donate;
    /// <summary>
    /// Far enough back that the first donation need not wait, even with the clock at 0.
    /// </summary>
    double donatedAt = -100;
    bool awaitsDonation;

    void BuildTreasury()
    {
        var funds = Card(body, "Chest", 0, 0, 0.29f, 1);
        UiKit.Picture(funds, "Picture", HudArt.Get("guild_treasury"), new(232)).Rect.Pin(0.5f, 1, new(0, -144));
        Money(funds, "cur_gold", Guild.gold, -330, Gold);
        Money(funds, "cur_pearl", Guild.pearls, -376, Body);
        UiKit
            .Text(funds, "Guild tax: coming later", LoginChrome.Italic, 18, Muted, new(280, 26), TextPlace.Middle)
            .Rect.Pin(0.5f, 0, new(0, 26));
        BuildDonation(Card(body, "Donation", 0.3f, 0.42f, 0.645f, 1));
        BuildPayout(Card(body, "Payout", 0.655f, 0.42f, 1, 1));
        var history = Card(body, "History", 0.3f, 0, 1, 0.41f);
        Head(history, "History");
        LogList(history, "History", static entry => entry.kind is "donation" or "payout", "No donations or payouts yet.");
    }

    void BuildDonation(SceneObject card)
    {
        Head(card, "Donate");
        if (CaptainProfile.Local.OrNull() is { } captain)
            UiKit
                .Text(card, $"You have {captain.Gold:N0} gold · {captain.Pearls:N0} pearls", LoginChrome.Body, 18, Muted, new(270, 26))
                .Rect.Tie(0, 1, new(18, -50));
        AmountField(card, GiveGold, "Gold").Rect.Pin(0.5f, 1, new(0, -118));
        AmountField(card, GivePearls, "Pearls").Rect.Pin(0.5f, 1, new(0, -174));
        var button = Button(card, "Donate", UiStyle.Kind.Primary, new(200, 40), Donate);
        button.Tie(0.5f, 0, new(0, 16));
        // Each redraw makes a new button, so the reference is renewed and its rest applied at
        // once, without waiting for the next Step.
        donate = button.Object.Get<Button>();
        RestDonation();
    }

    void Donate()
    {
        var (gold, pearls) = (GuildWords.Num(Draft(GiveGold)), GuildWords.Num(Draft(GivePearls)));
        // One of the two may be zero: 0 gold and 5 pearls is a donation.
        if (gold < 1 && pearls < 1)
            Status("Choose an amount.", false);
        else if (CaptainProfile.Local.OrNull() is not { } captain)
            Status("Not connected.", false);
        else
        {
            captain.GuildDonate(gold, pearls);
            (donatedAt, awaitsDonation) = (Clock.Unscaled, true);
            Status("Donation sent to the treasury…");
            RestDonation();
        }
    }

    /// The sea takes one donation after the other.
    void RestDonation()
    {
        // The time bridges the gap until IsDonating turns true. With no captain the button counts
        // as free, and Donate then answers "Not connected."
        var isFree = Clock.Unscaled - donatedAt > DonationRest && CaptainProfile.Local.OrNull()?.IsDonating != true;
        if (donate && donate.IsInteractive != isFree)
            donate.IsInteractive = isFree;
    }

    /// The sea's answer to a donation, which it gives as it gives all its notices.
    void OnNotice(string text, bool isGood)
    {
        // The window lies over the sea's own notices.
        if (tab.Number == IslandsTab)
            Status(text, isGood);
        // The answer is known only by its wording, so a change to the sea's notices must be
        // matched here. && binds before ||: a notice is passed over if nothing is awaited, or if
        // it neither contains "donate" nor is the one about joining.
        if (!awaitsDonation || !text.Contains("donate", StringComparison.OrdinalIgnoreCase) && text != "Join a guild first.")
            return;
        awaitsDonation = false;
        Status(text, isGood);
        // After a refusal the typed amounts stay, ready for another try.
        if (!isGood)
            return;
        Forget(GiveGold, GivePearls);
        Poll();
    }

    void BuildPayout(SceneObject card)
    {
        Head(card, "Pay out");
        if (!Can(GuildRight.Payout))
        {
            Quiet(card, "Your rank cannot pay out gold.", -10);
            return;
        }
        var members = GuildWords.Sorted(Guild.members);
        // Covers the first draw and a payee who has left: the first of the sorted members is
        // taken, or "" if there are none.
        if (Guild.Find(payee) == null)
            payee = members.FirstOrDefault()?.uid ?? "";
        var rowHeight = MobileControls.Active ? 42 : 28;
        // Ends 126 above the foot, as the amount field, 42 tall around 100, reaches up to 121.
        var list = List(card, "Payees", 126);
        foreach (var member in members)
        {
            var isChosen = member.uid == payee;
            var row = Row(list, "Payee_" + member.uid, rowHeight, () => Choose(member.uid), isChosen);
            Cell(row, (isChosen ? "› " : "") + member.name, 10, 230, isChosen ? Gold : Body, LoginChrome.Heading, 16);
        }
        var field = AmountField(card, PayGold, "Gold to pay out");
        field.Rect.Pin(0.5f, 0, new(0, 100));
        var fee = UiKit.Text(card, "", LoginChrome.Italic, 17, Muted, new(284, 22), TextPlace.Middle);
        fee.Rect.Pin(0.5f, 0, new(0, 67));
        field.Changed += ShowFee;
        // Field filled in the draft before ShowFee was listening, so the first line is written by
        // hand.
        ShowFee(field.Text);
        Button(card, "Pay out", UiStyle.Kind.Primary, new(200, 40), PayOut).Tie(0.5f, 0, new(0, 12));

        void ShowFee(string typed)
        {
            var amount = GuildWords.Num(typed);
            var net = Guild.PayoutNet(amount);
            fee.Text = amount < 1 ? "A 10% fee is kept back." : $"Fee 10%: {amount - net:N0} · they receive {net:N0}";
        }
    }

    void Choose(string uid)
    {
        payee = uid;
        Rebuild();
    }

    void PayOut()
    {
        // Capped before the cast: the field takes 12 characters, and 3,000,000,000 would otherwise
        // wrap to a negative int.
        var gold = (int)Math.Min(GuildWords.Num(Draft(PayGold)), int.MaxValue);
        if (gold < 1 || Guild.Find(payee) is not { } member)
        {
            Status("Choose a member and an amount.", false);
            return;
        }
        if (payout?.Uid != member.uid || payout.Gold != gold)
            payout = new(Guid.NewGuid().ToString("N"), member.uid, gold);
        Call(
            "guild_payout",
            request => (request.order, request.uid, request.Gold) = (payout.Order, member.uid, gold),
            $"Paid out to {AsIs.Wrap(member.name)}: it reaches them at sea.",
            () =>
            {
                // Forgotten before the redraw, or the new field would show the paid amount again.
                Forget(PayGold);
                Rebuild();
            }
        );
    }
}
