/*
 * Queues calls to the server and turns the server's notes into local objects. Calls gather in the
 * log that both halves share and leave when EndFrame runs SendServerCalls. Receive hands each note
 * to one of the Take methods, where false makes it count as malformed; values and calls for an
 * object that is gone are passed over instead.
 */
namespace Harrowdeep.Engine;

/// A client's half: builds what the server shows and applies what it says.
public sealed partial class NetWorld
{
    readonly NetWriter toServer = new();

    /// The server's values are being stored: nobody else may write them.
    bool isReading;

    /// <summary>
    /// Logs object, type and call number; what is appended to the returned log before the next call
    /// begins travels as the arguments.
    /// </summary>
    internal NetWriter BeginServerCall(NetComponent part, int call)
    {
        Log(part, call, 0);
        return callLog;
    }

    void SendServerCalls()
    {
        for (var i = 0; i < calls.Count; i++)
            Post(0, toServer, Note.Call, Logged(i));
        ForgetCalls();
        Send(0, toServer);
    }

    bool TakeSpawn(ref NetReader body)
    {
        // Read in the order in which DescribeWhole writes.
        var (id, template, owner, isPlayer) = (body.UInt64(), body.UInt32(), body.UInt64(), body.Bool());
        var name = body.Text();
        var (position, rotation) = (body.Vector3(), body.Quaternion());
        if (body.IsBroken || name == null || NetConfig.Template(template) is not { } known || objects.ContainsKey(id))
            return false;
        var made = known.Create(position, rotation);
        made.Name = name;
        var thing = made.GetOrAdd<NetObject>();
        thing.World = this;
        (thing.Id, thing.OwnerId, thing.IsPlayer) = (id, owner, isPlayer);
        thing.Gather();
        while (!body.IsAtEnd)
            if (!ReadPart(thing, ref body))
            {
                made.Destroy();
                return false;
            }
        Enter(thing);
        return true;
    }

    bool TakeDespawn(ref NetReader body)
    {
        if (objects.TryGetValue(body.UInt64(), out var thing))
            Leave(thing);
        return body.IsWhole;
    }

    bool TakeValues(ref NetReader body)
    {
        var id = body.UInt64();
        // An object may have ended here with its scene while the server still speaks of it.
        return !body.IsBroken && (Find(id) is not { } thing || ReadPart(thing, ref body) && body.IsWhole);
    }

    bool ReadPart(NetObject thing, ref NetReader body)
    {
        var (type, values) = (body.UInt32(), body.UInt64());
        if (body.IsBroken || Part(thing, type) is not { } part)
            return false;
        // A type with three values allows the bits of 7; a mask of 8 names a value it lacks.
        if ((values & ~(part.NetType!.Public | part.NetType.OwnerOnly)) != 0)
            return false;
        // Lets ValueChanged pass; the finally ends this even when a value throws.
        isReading = true;
        try
        {
            // A shift by 64 shifts by nothing, so only the bound on i ends the loop when bit 63 is
            // set.
            for (var i = 0; i < 64 && values >> i != 0; i++)
                if ((values >> i & 1) != 0)
                    part.NetReadValue(i, ref body);
        }
        finally
        {
            isReading = false;
        }
        return !body.IsBroken;
    }

    bool TakeClientCall(ref NetReader body)
    {
        var (id, type, number) = (body.UInt64(), body.UInt32(), body.Int32());
        if (body.IsBroken)
            return false;
        if (Find(id) is not { } thing)
            return true;
        // The cast makes a negative number huge, so one comparison checks both ends.
        if (Part(thing, type) is not { } part || (uint)number >= part.NetType!.ClientCalls.Length)
            return false;
        return part.NetClientCall(number, ref body);
    }
}
