using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// Brings the captains' orders to the guilds' treasuries.
public sealed partial class CaptainRegistry
{
    const double AskTreasuryAgainAfter = 1.5;

    readonly HashSet<Captain> atTreasury = [];

    /// Goes on where this server, or the captain's last one, has stopped.
    internal static void SendOrders(Captain captain)
    {
        if (!Instance || captain.Profile.guildOrders.Count == 0 || !Instance.atTreasury.Add(captain))
            return;
        Guard.Watch(Instance.CarryOrders(captain), $"Gold between {captain.Profile.uid} and a guild");
    }

    /// One at a time. Each leaves only when it is stored, and with it the end of the one before: the service remembers just the latest.
    async Task CarryOrders(Captain captain)
    {
        try
        {
            while (captain.Profile.guildOrders is [var order, ..] && await Keep(captain))
            {
                var reply = await AskTreasury(captain.Profile.uid, order);
                if (!this || !captain.Ship || Find(captain.Profile.uid) != captain)
                    return;
                captain.Ship!.ServerSettle(order, reply);
            }
        }
        finally
        {
            atTreasury.Remove(captain);
        }
    }

    /// Repeated until it is answered, even when the captain has left: his next server asks again and learns the answer.
    async Task<ProfileResponse> AskTreasury(string uid, GuildOrder order)
    {
        while (true)
        {
            var reply = await ProfileClient.Send(
                new ProfileRequest
                {
                    op = order.op,
                    order = order.order,
                    secret = secret,
                    server = MapSession.CurrentMapId,
                    uid = uid,
                    Gold = order.gold,
                    Pearls = order.pearls,
                    line = order.guild,
                },
                TimeoutMs
            );
            if (!this || !reply.IsUnanswered && !reply.retry)
                return reply;
            await Task.Delay(TimeSpan.FromSeconds(AskTreasuryAgainAfter));
        }
    }
}
