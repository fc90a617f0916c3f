using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// Brings the captains' orders to the guilds' treasuries.
public sealed partial class CaptainRegistry
{
    const double AskTreasuryAgainAfter = 1.5;

    readonly HashSet<Captain> atTreasury = [];

    /// The orders have changed: the first of them leaves when the profile service has stored this.
    internal static void SaveOrders(Captain captain)
    {
        if (!Instance)
            return;
        captain.OrdersSave = captain.LastSave + 1;
        Instance.Save(captain, release: false);
    }

    /// Goes on where this server, or the captain's last one, has stopped.
    internal static void SendOrders(Captain captain)
    {
        if (!Instance || captain.Profile.guildOrders.Count == 0 || !Instance.atTreasury.Add(captain))
            return;
        Guard.Watch(Instance.CarryOrder(captain), $"Gold between {captain.Profile.uid} and a guild");
    }

    /// One at a time, and each only when the end of the one before is stored: the service remembers just the latest.
    /// It is repeated until it is answered, even when the captain has left: his next server asks again and learns the answer.
    async Task CarryOrder(Captain captain)
    {
        try
        {
            while (this && captain.Profile.guildOrders is [var order, ..] && captain.OrdersSave <= captain.StoredSave)
            {
                var reply = await ProfileClient.Send(
                    new ProfileRequest
                    {
                        op = order.op,
                        order = order.order,
                        secret = secret,
                        server = MapSession.CurrentMapId,
                        uid = captain.Profile.uid,
                        port = order.gold,
                        hallPage = order.pearls,
                        line = order.guild,
                    },
                    TimeoutMs
                );
                if (reply.IsUnanswered || reply.retry)
                    await Task.Delay(TimeSpan.FromSeconds(AskTreasuryAgainAfter));
                else if (captain.Ship && Find(captain.Profile.uid) == captain)
                    Settle(captain, order, reply);
                else
                    return;
            }
        }
        finally
        {
            atTreasury.Remove(captain);
        }
    }

    static void Settle(Captain captain, GuildOrder order, ProfileResponse reply)
    {
        captain.Ship!.ServerSettle(order, reply);
        if (captain.Profile.guildOrders.Count > 0)
            SaveOrders(captain);
    }
}
