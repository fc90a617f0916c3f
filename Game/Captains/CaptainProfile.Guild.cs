using System.Globalization;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// What the captain pays into his guild's treasury, and what it pays him. The treasury is kept by the profile service.
///
/// Every sum travels as an order in the captain's document. It leaves only once that is stored, and is repeated until it is answered;
/// whoever has the captain then strikes it out. So neither a lost answer nor a server's end costs gold, or makes any.
public sealed partial class CaptainProfile
{
    /// More are not taken while the treasury is silent.
    const int MostDonationsUnderWay = 3;

    const string NothingDonated = "The guild treasury did not answer: nothing was donated.";

    /// A donation has not been answered yet.
    [NetValue(Owner)]
    public partial bool IsDonating { get; private set; }

    public void GuildDonate(long gold, long pearls)
    {
        if (IsSpawned && IsOwner)
            GuildDonateServerRpc(gold, pearls);
    }

    [ServerCall("GuildDonate", 1, 3)]
    public partial void GuildDonateServerRpc(long gold, long pearls);

    void OnGuildDonateServerRpc(in Caller caller, long gold, long pearls) => ServerGuildDonate(gold, pearls);

    public void ServerGuildDonate(long gold, long pearls)
    {
        if (!IsServer)
            return;
        if (Captain is not { Profile: { } p } captain || GuildId.Length == 0)
        {
            Notice("Join a guild first.", false);
            return;
        }
        var donation = new GuildOrder
        {
            order = Guid.NewGuid().ToString("N"),
            op = GuildOrder.Deposit,
            guild = GuildId,
            gold = Within(gold, p.gold),
            pearls = Within(pearls, p.pearls),
        };
        if (donation is { gold: 0, pearls: 0 })
        {
            Notice("Nothing to donate.", false);
            return;
        }
        if (p.guildOrders.Count >= MostDonationsUnderWay)
        {
            Notice(NothingDonated, false);
            return;
        }
        p.gold -= donation.gold;
        p.pearls -= donation.pearls;
        captain.Ledger("guild_donate", $"gold:-{donation.gold},pearls:-{donation.pearls},guild:{donation.guild}");
        Give(captain, donation);
    }

    static int Within(long wished, long held) => (int)Math.Clamp(wished, 0, Math.Clamp(held, 0, int.MaxValue));

    /// Guilds owe the captain gold: it is fetched.
    public void ServerGuildClaim()
    {
        if (!IsServer || Captain is not { } captain || captain.Profile.guildOrders.Exists(order => order.op == GuildOrder.Claim))
            return;
        Give(captain, new GuildOrder { order = Guid.NewGuid().ToString("N"), op = GuildOrder.Claim });
    }

    void Give(Captain captain, GuildOrder order)
    {
        captain.Profile.guildOrders.Add(order);
        ServerRefresh();
        CaptainRegistry.SendOrders(captain);
    }

    /// The order was answered: it ends together with what follows from it.
    internal void ServerSettle(GuildOrder order, ProfileResponse reply)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain || !p.guildOrders.Remove(order))
            return;
        captain.Dirty = true;
        if (order.op != GuildOrder.Claim)
            EndDonation(captain, order, reply.ok);
        else if (reply.ok && long.TryParse(reply.state, NumberStyles.None, CultureInfo.InvariantCulture, out var gold))
            ServerGuildPayout(gold);
        ServerRefresh();
    }

    void EndDonation(Captain captain, GuildOrder donation, bool isTaken)
    {
        var (gold, pearls) = (donation.gold, donation.pearls);
        if (!isTaken)
        {
            captain.Profile.gold += gold;
            captain.Profile.pearls += pearls;
            captain.Ledger("guild_donate_refund", $"gold:+{gold},pearls:+{pearls}");
            Notice(NothingDonated, false);
            return;
        }
        var sum =
            gold < 1 ? $"{pearls:N0} pearls"
            : pearls < 1 ? $"{gold:N0} gold"
            : $"{gold:N0} gold and {pearls:N0} pearls";
        ServerLog("guild", $"You paid {sum} into the guild treasury.");
        Notice($"Donated {sum} to the guild", true);
    }

    public void ServerGuildPayout(long gold)
    {
        if (!IsServer || gold < 1 || Captain is not { } captain)
            return;
        captain.Profile.gold += gold;
        captain.Ledger("guild_payout", $"gold:+{gold}");
        ServerLog("guild", $"Your guild paid you {gold:N0} gold.");
        ServerRefresh();
        Notice($"Your guild paid you {gold:N0} gold", true);
    }

    void OnIsDonatingChanged(bool old, bool now) => Changed();
}
