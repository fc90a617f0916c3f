using Harrowdeep.Captains;

namespace Harrowdeep.Events;

/// What the server tells of the islands: to everybody how they stand, and what has happened at each.
public sealed partial class GuildIslands
{
    const int LongestHistory = 20;
    const double SiegeNewsEvery = 5,
        NewsEvery = 30,
        LeastBetweenNews = 1; // however much happens, or a captain orders

    double lastNews = double.NegativeInfinity,
        nextNews;

    IsleMessage Message => new() { now = Now, islands = Islands };

    /// The newest line comes first.
    static void AddHistory(IsleState island, string kind, string guildId, string tag, string text)
    {
        island.history.Insert(
            0,
            new IsleHistory
            {
                t = Now,
                kind = kind,
                guildId = guildId,
                tag = tag,
                text = text,
            }
        );
        if (island.history.Count > LongestHistory)
            island.history.RemoveRange(LongestHistory, island.history.Count - LongestHistory);
    }

    static void TellOfReset(IsleState island, string by) => AddHistory(island, "reset", "", "", $"Reset by an admin ({AsIs.Wrap(by)}).");

    static void TellOfGift(IsleState island, string by) =>
        AddHistory(
            island,
            "captured",
            island.ownerGuildId,
            island.ownerTag,
            $"[{AsIs.Wrap(island.ownerTag)}] was given the island by an admin ({AsIs.Wrap(by)})."
        );

    static void Announce(string text) =>
        EventManager.Send(
            new EventNotice
            {
                kind = "announce",
                eventId = "guild_islands",
                name = "Guild Islands",
                text = text,
            }
        );

    /// Everybody hears of it soon; what happens together is told together.
    void Broadcast() => nextNews = Math.Min(nextNews, lastNews + LeastBetweenNews);

    /// In a siege again soon, else now and then.
    void BroadcastIfDue()
    {
        if (Clock.Unscaled < nextNews)
            return;
        lastNews = Clock.Unscaled;
        nextNews = lastNews + (Islands.Exists(static island => island.siege) ? SiegeNewsEvery : NewsEvery);
        if (Session.Clients.Count > 0)
            Session.Messages.ToAll(Channel, Json.Write(Message));
    }

    void SendTo(ulong client) => Session.Messages.ToClient(client, Channel, Json.Write(Message));

    static void Notice(string uid, Answer answer) =>
        CaptainRegistry.AtSea(uid)?.Ship.OrNull()?.Get<Combat.ShipLoadout>()?.ServerNotice(answer.Text, answer.IsDone);
}
