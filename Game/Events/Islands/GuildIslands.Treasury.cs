using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// How towers are paid for. The treasuries are kept by the profile service, which carries out each order once, however often it comes.
///
/// So an order is stored before it leaves, and repeated until it is answered, by this server or by the next that has these islands.
/// What is paid and can't be used any more goes back the same way.
public sealed partial class GuildIslands
{
    const int TreasuryMs = 6000;
    const double AskAgainAfter = 1.5;

    readonly HashSet<string> atTreasury = []; // the uids of captains whose orders are on their way

    List<IsleOrder> Orders => archive!.State.orders;

    void PayThenBuild(ulong sender, IsleState island, IsleTowerState tower, string type, int toLevel, IsleTowerLevel level)
    {
        tower.buildingLevel = IsleTowerState.AtTreasury;
        var order = new IsleOrder
        {
            order = Guid.NewGuid().ToString("N"),
            uid = CaptainRegistry.UidOf(sender),
            guild = GuildOf(sender, out var tag),
            tag = tag,
            isle = island.id,
            slot = tower.slot,
            type = type,
            level = toLevel,
            gold = Price(level.cost.gold),
            pearls = Price(level.cost.pearls),
            line = $"{Cap(type)} tower level {toLevel} on {island.name} ({tower.slot})",
        };
        Orders.Add(order);
        archive!.Save(); // it may have to wait for others, and the captain has been told
        Broadcast();
        SendOrdersOf(order.uid);
    }

    static int Price(long amount) => (int)Math.Clamp(amount, 0, int.MaxValue);

    /// Goes on where this sea's last server has stopped.
    void SendOrders()
    {
        foreach (var uid in Orders.Select(static order => order.uid).Distinct().ToArray())
            SendOrdersOf(uid);
    }

    void SendOrdersOf(string uid)
    {
        if (atTreasury.Add(uid))
            Guard.Watch(CarryOrders(uid), $"Guild towers that {uid} has ordered");
    }

    /// One at a time: of each captain's orders the service remembers only the latest. The end of one is stored before the next leaves.
    async Task CarryOrders(string uid)
    {
        try
        {
            while (this && Orders.Find(order => order.uid == uid) is { } order)
            {
                if (!await archive!.KeepAtBoth())
                {
                    await Task.Delay(TimeSpan.FromSeconds(AskAgainAfter));
                    continue;
                }
                // The office may have known better how the islands stand: then nobody waits for this tower any more.
                if (!this || !Orders.Contains(order))
                    continue;
                var reply = await AskTreasury(order);
                if (!this)
                    return;
                if (order.undone)
                    EndUndone(order, reply);
                else
                    Settle(order, reply);
            }
        }
        finally
        {
            atTreasury.Remove(uid);
        }
    }

    async Task<ProfileResponse> AskTreasury(IsleOrder order)
    {
        while (true)
        {
            var reply = await ProfileClient.Send(
                new ProfileRequest
                {
                    op = order.undone ? "guild_unspend" : "guild_spend",
                    order = order.order,
                    instance = OpsReporter.ProcessInstance,
                    claim = Claim,
                    secret = CaptainRegistry.Secret,
                    server = MapSession.CurrentMapId,
                    realm = EventManager.Realm,
                    uid = order.uid,
                    Gold = order.gold,
                    Pearls = order.pearls,
                    line = order.line,
                    item = order.guild,
                },
                TreasuryMs
            );
            if (!this || !reply.IsUnanswered && !reply.retry)
                return reply;
            await Task.Delay(TimeSpan.FromSeconds(AskAgainAfter));
        }
    }

    void Settle(IsleOrder order, ProfileResponse reply)
    {
        var island = Islands.Find(island => island.id == order.isle);
        var tower = order.lapsed ? null : island?.towers.Find(tower => tower.slot == order.slot);
        if (reply.ok && tower != null && !island!.siege && TType(order.type) != null)
        {
            Orders.Remove(order);
            Begin(order, island, tower);
            return;
        }
        if (tower != null)
            tower.buildingLevel = 0;
        order.lapsed = true;
        if (reply.ok)
            order.undone = true;
        else
        {
            Orders.Remove(order);
            Notice(order.uid, Answer.No(reply.error));
        }
        archive!.Change();
        Broadcast();
    }

    void Begin(IsleOrder order, IsleState island, IsleTowerState tower)
    {
        var minutes = Lvl(order.type, order.level)?.buildMinutes ?? 0;
        var (type, isNew) = (Cap(order.type), order.level == 1);
        if (isNew)
        {
            Stand(Def(island)!, tower, order.type);
            tower.hp = Math.Max(1, tower.maxHp * LeastBuilt);
        }
        tower.buildingLevel = order.level;
        tower.buildEndsAt = Now + (long)(minutes * 60);
        AddHistory(
            island,
            isNew ? "building" : "upgrading",
            order.guild,
            order.tag,
            isNew
                ? $"{type} tower ordered at {tower.slot} (ready in {minutes:0} min)."
                : $"{type} tower upgrading to level {order.level} at {tower.slot} (ready in {minutes:0} min)."
        );
        Notice(
            order.uid,
            Answer.Done(
                isNew
                    ? $"{type} tower under construction: ready in {minutes:0} minutes."
                    : $"{type} tower upgrading to level {order.level}: ready in {minutes:0} minutes."
            )
        );
        archive!.Save();
        Broadcast();
    }

    void EndUndone(IsleOrder order, ProfileResponse reply)
    {
        Orders.Remove(order);
        archive!.Change();
        if (reply.ok)
            Notice(order.uid, Answer.No("Your tower can't be built any more: the guild treasury has its price back."));
        else
            Log.Warning($"Guild islands: {order.line} ({order.order}) was not paid back: {reply.error}");
    }

    /// Whatever was ordered for a stand can't be used there any more.
    void Lapse(IsleState island, IsleTowerState tower)
    {
        if (tower.buildingLevel != IsleTowerState.AtTreasury)
            return;
        foreach (var order in Orders)
            order.lapsed |= order.isle == island.id && order.slot == tower.slot;
    }
}
