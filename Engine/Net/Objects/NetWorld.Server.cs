/*
 * Decides which clients know which objects and sends them the differences, tick by tick. Between
 * ticks, changes of sight, of values and calls only pile up in lists; EndServerFrame works them
 * off as spawns, values, calls and despawns, in that order, so that a client has an object before
 * it hears more of it and loses it last. An object's KnownBy holds the clients that were told of
 * it, and decides who gets values, calls and the despawn. Descriptions are built in the shared
 * scratch writer and copied into each client's outbox by Post.
 */
namespace Harrowdeep.Engine;

/// The server's half: who sees what, and what goes out at the end of a tick.
public sealed partial class NetWorld
{
    const double TickSeconds = 1.0 / NetConfig.TickRate;

    readonly Dictionary<ulong, NetClient> clients = [];
    /// <summary>
    /// Only hints at what to look at again: the sends judge by the state at the tick, so an object
    /// shown and hidden between two ticks costs nothing. SendDespawns clears them, as SendSpawns
    /// reads them first.
    /// </summary>
    readonly List<(NetObject Thing, ulong Client)> sightChanges = [];
    readonly List<NetObject> changed = [];
    readonly HashSet<ulong> leavers = []; // objects remember them until the end of the frame
    ulong lastId;
    long tick;
    /// <summary>
    /// In unscaled time. Watch keeps it at 0 until this peer serves, so the first tick comes at
    /// once.
    /// </summary>
    double nextTick;

    /// A host: one of the clients is this process.
    internal bool HasOwnClient { get; private set; }

    internal bool IsConnected(ulong client) => clients.ContainsKey(client);

    internal void SightChanged(NetObject thing, ulong client) => sightChanges.Add((thing, client));

    internal void Spawn(NetObject thing, ulong owner, bool isPlayer)
    {
        if (thing.IsSpawned)
            throw new InvalidOperationException($"{thing.Name} is spawned already");
        // Clients build the object from the template's number, so it can't travel without one.
        if (thing.Template == null)
            throw new InvalidOperationException($"{thing.Name} was not made from a template");
        // The id must be set before Enter, which files the object under it. Ids count from 1 and
        // are not used again.
        thing.World = this;
        (thing.Id, thing.OwnerId, thing.IsPlayer) = (++lastId, owner, isPlayer);
        thing.Gather();
        Enter(thing);
        foreach (var client in clients.Keys)
            Consider(thing, client);
    }

    /// <summary>
    /// Ends the object here at once, while KnownBy stays filled until SendDespawns has told each
    /// client in it.
    /// </summary>
    internal void Despawn(NetObject thing)
    {
        Leave(thing);
        foreach (var sight in thing.KnownBy)
            SightChanged(thing, sight.Client.Id);
    }

    internal void ValueChanged(NetComponent part, int value)
    {
        if (!IsServer)
        {
            if (!isReading)
                throw new InvalidOperationException($"The server alone writes the values of {part.GetType().Name}");
            return;
        }
        // One bit for each value, so several writes within a tick travel once, with the latest
        // value.
        part.Changed |= 1UL << value;
        if (part.Net.IsChanged)
            return;
        part.Net.IsChanged = true;
        changed.Add(part.Net);
    }

    internal NetWriter BeginClientCall(NetComponent part, int call, ulong to)
    {
        if (!IsServer)
            throw new InvalidOperationException($"The server alone calls the clients of {part.GetType().Name}");
        Log(part, call, to);
        return callLog;
    }

    void Joined(ulong client)
    {
        if (!IsServer)
            return;
        // The host's own client gets no NetClient, and so nothing is ever posted to it.
        if (client == 0)
        {
            HasOwnClient = true;
            return;
        }
        if (!clients.TryAdd(client, new NetClient(client)))
            return;
        foreach (var thing in objects.Values)
            Consider(thing, client);
    }

    void Left(ulong client)
    {
        // A client that loses its link loses all objects with it.
        if (!IsServer)
        {
            Clear();
            poseClock.Forget();
            return;
        }
        if (client == 0)
            HasOwnClient = false;
        // Gone before the despawns below, so that SendDespawns finds the client unconnected and
        // posts nothing to it.
        clients.Remove(client);
        players.Remove(client);
        leavers.Add(client);
        // Copied first, because Despawn takes objects out of the dictionary. What belongs to
        // client 0 stays.
        foreach (var thing in objects.Values.Where(thing => thing.OwnerId == client && client != 0 && !thing.OutlivesOwner).ToArray())
            Despawn(thing);
    }

    /// Once for all who leave in one frame: a whole fleet's captains may lose their line together.
    void ForgetLeavers()
    {
        if (leavers.Count == 0)
            return;
        Predicate<ulong> hasLeft = leavers.Contains;
        foreach (var thing in objects.Values)
            thing.Forget(hasLeft);
        leavers.Clear();
    }

    /// <summary>
    /// Owners are shown their objects whatever VisibleTo says.
    /// </summary>
    void Consider(NetObject thing, ulong client)
    {
        if (thing.OwnerId == client || MaySee(thing, client))
            thing.Show(client);
    }

    /// <summary>
    /// No rule means visible to all. A rule that throws is reported and hides the object, so that
    /// the tick goes on.
    /// </summary>
    static bool MaySee(NetObject thing, ulong client)
    {
        try
        {
            return thing.VisibleTo?.Invoke(client, thing) ?? true;
        }
        catch (Exception e)
        {
            Guard.Report($"{thing.Name}.VisibleTo", e);
            return false;
        }
    }

    void EndServerFrame()
    {
        // A frame that is early by a hair counts, so that ticks keep an even distance at 60 frames a second.
        if (Clock.Unscaled < nextTick - 0.002)
            return;
        nextTick += TickSeconds;
        // After a long frame the missed ticks are dropped, not made up for: the next is due a full
        // step from now.
        if (nextTick < Clock.Unscaled)
            nextTick = Clock.Unscaled + TickSeconds;
        // Counted before the sends: SendSpawns stamps new sights with this number, and SendValues
        // compares it.
        tick++;
        ForgetLeavers();
        SendSpawns();
        SendValues();
        SendClientCalls();
        SendDespawns();
        foreach (var client in clients.Values)
            if (!client.CanWait || IsTurnOf(client))
            {
                Send(client.Id, client.Outbox);
                client.HasCalls = false;
            }
        SendPoses();
    }

    /// Every second tick, which is another for each half of the clients: so packets are fewer, and spread over the ticks.
    bool IsTurnOf(NetClient client) => (tick + (long)client.Id) % 2 == 0;

    void SendSpawns()
    {
        foreach (var (thing, id) in sightChanges)
        {
            if (!thing.IsSpawned || !thing.IsShownTo(id))
                continue;
            // Several hints may name the same pair; once the client is in KnownBy, the others are
            // passed over.
            if (clients.GetValueOrDefault(id) is not { } client || Find(id, thing.KnownBy) >= 0)
                continue;
            DescribeWhole(thing, client.Id);
            Post(client.Id, client.Outbox, Note.Spawn, scratch.Written);
            thing.KnownBy.Add(new Sight(client, tick));
            client.See(thing);
        }
    }

    /// Everything a client needs to build it; owners get their own values too.
    void DescribeWhole(NetObject thing, ulong client)
    {
        // Whatever scratch held is lost here, so it must be posted before the next description
        // begins.
        scratch.Clear();
        scratch.Write(thing.Id);
        scratch.Write(NetConfig.NumberOf(thing.Template!));
        scratch.Write(thing.OwnerId);
        scratch.Write(thing.IsPlayer);
        scratch.Write(thing.Object.Name);
        scratch.Write(thing.Position);
        scratch.Write(thing.Rotation);
        foreach (var part in thing.Parts)
            if (part.NetType is { } type)
                DescribeValues(part, thing.OwnerId == client ? type.Public | type.OwnerOnly : type.Public, true);
    }

    /// <summary>
    /// Writes the type's number, the mask, then the values from the lowest bit up, as ReadPart
    /// expects: a mask of 5 is followed by values 0 and 2.
    /// </summary>
    void DescribeValues(NetComponent part, ulong values, bool isWhole)
    {
        if (values == 0)
            return;
        scratch.Write(NetConfig.NumberOf(part.NetType!));
        scratch.Write(values);
        for (var i = 0; values >> i != 0 && i < 64; i++)
            if ((values >> i & 1) != 0)
                part.NetWriteValue(i, scratch, isWhole);
    }

    void SendValues()
    {
        foreach (var thing in changed)
        {
            thing.IsChanged = false;
            foreach (var part in thing.Parts)
            {
                if (part.Changed == 0)
                    continue;
                // If values 1 and 2 changed and 2 is for the owner only, the mask 6 splits into 2
                // for everyone and 4 for the owner.
                SendValues(thing, part, part.Changed & part.NetType!.Public, AllClients);
                SendValues(thing, part, part.Changed & part.NetType.OwnerOnly, thing.OwnerId);
                part.Changed = 0;
            }
        }
        changed.Clear();
    }

    void SendValues(NetObject thing, NetComponent part, ulong values, ulong to)
    {
        if (values == 0)
            return;
        scratch.Clear();
        foreach (var (client, since) in thing.KnownBy)
        {
            // Who got the object in this tick has the values from the spawn.
            if (since == tick || to != AllClients && to != client.Id)
                continue;
            // Described once, for the first client that needs it; the others get the same bytes.
            if (scratch.Length == 0)
            {
                scratch.Write(thing.Id);
                DescribeValues(part, values, false);
            }
            Post(client.Id, client.Outbox, Note.Value, scratch.Written);
        }
    }

    /// <summary>
    /// Calls reach clients that got the object in this very tick, and those about to lose it, since
    /// KnownBy shrinks only in SendDespawns.
    /// </summary>
    void SendClientCalls()
    {
        for (var i = 0; i < calls.Count; i++)
            foreach (var (client, _) in calls[i].Thing.KnownBy)
                if (calls[i].To == AllClients || calls[i].To == client.Id)
                {
                    Post(client.Id, client.Outbox, Note.Call, Logged(i));
                    client.HasCalls = true;
                }
        ForgetCalls();
    }

    void SendDespawns()
    {
        foreach (var (thing, id) in sightChanges)
        {
            if (!IsConnected(id) || thing.IsSpawned && thing.IsShownTo(id))
                continue;
            var at = Find(id, thing.KnownBy);
            // The client was never told of the object, or an earlier hint has dealt with it.
            if (at < 0)
                continue;
            var client = thing.KnownBy[at].Client;
            thing.KnownBy.RemoveAt(at);
            client.Lose(thing);
            scratch.Clear();
            scratch.Write(thing.Id);
            Post(client.Id, client.Outbox, Note.Despawn, scratch.Written);
        }
        sightChanges.Clear();
    }

    /// Its place in the list, or -1.
    static int Find(ulong client, List<Sight> among)
    {
        for (var i = 0; i < among.Count; i++)
            if (among[i].Client.Id == client)
                return i;
        return -1;
    }

    /// <summary>
    /// False means unreadable. Calls that are refused or dropped return true, so that they don't
    /// count as malformed.
    /// </summary>
    bool TakeServerCall(ulong from, ref NetReader body)
    {
        var (id, type, number) = (body.UInt64(), body.UInt32(), body.Int32());
        if (body.IsBroken)
            return false;
        if (Find(id) is not { } thing)
            return true; // ended while the call was on its way
        if (thing.OwnerId != from || !IsConnected(from))
        {
            Refused++;
            return true;
        }
        if (Part(thing, type) is not { } part || (uint)number >= part.NetType!.ServerCalls.Length)
            return false;
        var call = part.NetType.ServerCalls[number];
        // Without a key or a guard the call passes; only a plain false from the guard drops it.
        if (call.Key != null && FloodGuard?.Invoke(from, call.Key, call.Rate, call.Burst) == false)
            return true;
        // Here a missing guard refuses, unlike above.
        if (call.IsDeveloperOnly && !AllowsDeveloper(from, call))
            return true;
        return part.NetServerCall(number, ref body, new Caller(from));
    }
}
