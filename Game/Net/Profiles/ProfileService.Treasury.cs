using System.Globalization;

namespace Harrowdeep.Net.Profiles;

/// What sea servers ask of guilds: whose captains are whose, and the gold that goes between purses and treasuries.
///
/// Whoever moves money gives the order a name and repeats it until it is answered. The name is written together with what was moved,
/// so that however often the order comes, it is carried out once.
public sealed partial class ProfileService
{
    const int LongestOrder = 64;
    const string BadOrder = "bad order",
        UnknownOrder = "unknown order";

    /// Of the latest orders that moved nothing, and have no receipt. A copy of one may still come when its sea server has been told
    /// and counts on it.
    const int AnswersKept = 1000;

    readonly OrderedDictionary<(string Uid, string Order), ProfileResponse> answers = [];

    ProfileResponse GuildsFor(ProfileRequest request)
    {
        var reply = new GuildReply();
        lock (service)
        {
            foreach (var uid in Listed(request.line))
                if (TagOf(uid) is { } tag)
                    reply.tags.Add(tag);
            foreach (var id in Listed(request.item))
                if (!unreadableGuilds.Contains(id) && !Array.Exists(guilds.Living, guild => guild.id == id))
                    reply.gone.Add(id);
        }
        return Ok(reply);
    }

    static string[] Listed(string text) => text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// Under the service lock. Null for a captain in no guild whom none owes anything.
    GuildTag? TagOf(string uid)
    {
        var own = guilds.Of(uid);
        var due = guilds.Debtors(uid).Sum(guild => guild.DueTo(uid)?.pendingGold ?? 0);
        return own == null && due == 0
            ? null
            : new GuildTag
            {
                uid = uid,
                id = own?.id ?? "",
                name = own?.name ?? "",
                tag = own?.tag ?? "",
                pendingGold = due,
            };
    }

    /// Into the guild that the order names, if it does: the captain may have changed sides since.
    ProfileResponse Deposit(ProfileRequest request) =>
        OnceForPurse(
            request,
            static _ => new ProfileResponse { ok = true },
            guild =>
            {
                if (guild?.Find(request.uid) is not { } member || request.line.Length > 0 && request.line != guild.id)
                    return unreadableGuilds.Contains(request.line) ? NotNow() : Err("not in a guild");
                long gold = Math.Max(request.Gold, 0),
                    pearls = Math.Max(request.Pearls, 0);
                guild.gold += gold;
                guild.pearls += pearls;
                member.donatedGold += gold;
                member.donatedPearls += pearls;
                guild.Note(
                    "donation",
                    member.name,
                    gold < 1 ? $"Donated {pearls:N0} pearls"
                        : pearls < 1 ? $"Donated {gold:N0} gold"
                        : $"Donated {gold:N0} gold and {pearls:N0} pearls",
                    UnixNow
                );
                return Settle(guild, ReceiptFor(request, request.uid, gold, pearls), new ProfileResponse { ok = true });
            }
        );

    /// Hands over what one guild owes the captain; where several do, the next order fetches from the next.
    ProfileResponse Claim(ProfileRequest request) =>
        OnceForPurse(
            request,
            static receipt => Gold(receipt.gold),
            _ =>
            {
                if (guilds.Debtors(request.uid).FirstOrDefault(guild => guild.DueTo(request.uid) != null) is not { } debtor)
                    return unreadableGuilds.Count > 0 ? NotNow() : Gold(0);
                var guild = debtor.Copy();
                var gold = guild.PayDue(request.uid);
                return Settle(guild, ReceiptFor(request, request.uid, gold), Gold(gold));
            }
        );

    /// For the towers of a guild's island. The order names that guild: the captain may have changed sides since.
    ProfileResponse Spend(ProfileRequest request) =>
        Once(request, static _ => new ProfileResponse { ok = true }, guild => FirstAnswer(request, () => Pay(request, guild)));

    ProfileResponse Pay(ProfileRequest request, Guild? guild)
    {
        if (guild?.Find(request.uid) is not { } member || request.item.Length > 0 && request.item != guild.id)
            return unreadableGuilds.Contains(request.item) ? NotNow() : Err("You are not in a guild.");
        if (!guild.Can(request.uid, GuildRight.BuildTowers))
            return Err("Your guild rank cannot build guild towers.");
        long gold = Math.Max(request.Gold, 0),
            pearls = Math.Max(request.Pearls, 0);
        if (guild.gold < gold)
            return Err($"The guild treasury needs {gold:N0} gold (it holds {guild.gold:N0}).");
        if (guild.pearls < pearls)
            return Err($"The guild treasury needs {pearls:N0} pearls (it holds {guild.pearls:N0}).");
        guild.gold -= gold;
        guild.pearls -= pearls;
        var label = request.line.Length > 0 ? request.line : "Guild tower";
        guild.Note("info", member.name, $"{label}: {gold:N0} gold, {pearls:N0} pearls from the treasury", UnixNow);
        return Settle(guild, ReceiptFor(request, request.uid, gold, pearls), new ProfileResponse { ok = true });
    }

    /// Under the lock of what changes guilds.
    ProfileResponse FirstAnswer(ProfileRequest request, Func<ProfileResponse> carryOut)
    {
        if (answers.TryGetValue((request.uid, request.order), out var first))
            return first;
        var reply = carryOut();
        if (reply.retry || guilds.ReceiptOf(request.op, request.uid, request.order) != null)
            return reply;
        if (answers.Count >= AnswersKept)
            answers.RemoveAt(0);
        return answers[(request.uid, request.order)] = reply;
    }

    /// A tower that was paid can't be built any more: the order is undone in the treasury that has carried it out, whoever is in that guild by now.
    ProfileResponse Unspend(ProfileRequest request) =>
        Once(
            request,
            static _ => new ProfileResponse { ok = true },
            _ =>
            {
                if (guilds.ReceiptOf("guild_spend", request.uid, request.order) is not { } receipt)
                    return unreadableGuilds.Count > 0 ? NotNow() : Err(UnknownOrder);
                var guild = guilds.SignerOf(receipt).Copy();
                guild.gold += receipt.gold;
                guild.pearls += receipt.pearls;
                var label = request.line.Length > 0 ? request.line : "Guild tower";
                guild.Note(
                    "info",
                    guild.Find(request.uid)?.name ?? "",
                    $"{label}: {receipt.gold:N0} gold, {receipt.pearls:N0} pearls back in the treasury",
                    UnixNow
                );
                return Settle(guild, ReceiptFor(request, request.uid, receipt.gold, receipt.pearls), new ProfileResponse { ok = true });
            }
        );

    /// `carryOut` gets a copy of the captain's guild to change.
    ProfileResponse Once(ProfileRequest request, Func<GuildReceipt, ProfileResponse> again, Func<Guild?, ProfileResponse> carryOut) =>
        !IsOrder(request)
            ? Err(BadOrder)
            : ChangeGuilds(request, () =>
                guilds.ReceiptOf(request.op, request.uid, request.order) is { } receipt
                    ? again(receipt)
                    : carryOut(guilds.Of(request.uid)?.Copy())
            );

    /// Between a purse and a treasury. Such an order stands in the captain's document until it is settled. A server that lost her may still
    /// repeat what she has settled elsewhere, so long ago that its receipt is gone.
    ProfileResponse OnceForPurse(
        ProfileRequest request,
        Func<GuildReceipt, ProfileResponse> again,
        Func<Guild?, ProfileResponse> carryOut
    ) => Once(request, again, guild => StandsInDocument(request) ? FirstAnswer(request, () => carryOut(guild)) : Err(UnknownOrder));

    bool StandsInDocument(ProfileRequest request) =>
        store.LoadProfile(request.uid)?.guildOrders.Exists(order => order.order == request.order) == true;

    ProfileResponse Settle(Guild guild, GuildReceipt receipt, ProfileResponse reply)
    {
        guild.Sign(receipt);
        Keep(guild);
        return reply;
    }

    static bool IsOrder(ProfileRequest request) => request.order.Length is > 0 and <= LongestOrder;

    static GuildReceipt ReceiptFor(ProfileRequest request, string uid, long gold, long pearls = 0) =>
        new()
        {
            order = request.order,
            kind = request.op,
            uid = uid,
            realm = request.realm,
            gold = gold,
            pearls = pearls,
            t = UnixNow,
        };

    static ProfileResponse Gold(long amount) => new() { ok = true, state = amount.ToString(CultureInfo.InvariantCulture) };

    /// The answer may lie in a document that can't be read.
    static ProfileResponse NotNow() => new() { retry = true, error = "server error" };
}
