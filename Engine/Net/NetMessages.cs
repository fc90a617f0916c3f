using System.Text;

namespace Harrowdeep.Engine;

/// Named messages: one text each, as a rule JSON. A name has one handler on the server's side and one on the clients' side.
public sealed class NetMessages
{
    public const int LargestToClient = 4 * 1024 * 1024;
    public const int LargestToServer = 64 * 1024;
    internal const int LargestName = 255;

    const double KeepSeconds = 10;
    const int MostKept = 256;
    const int MostKeptOfOne = 16;

    readonly NetSession session;
    readonly Dictionary<string, Action<NetMessage>> onServer = [];
    readonly Dictionary<string, MessageRule> rules = [];
    readonly Dictionary<string, Action<NetMessage>> onClient = [];

    // Came before their handler.
    readonly List<(bool ForServer, NetMessage Message, double Until)> kept = [];

    internal NetMessages(NetSession session) => this.session = session;

    /// Asked with client, bytes, the most there may be, and the message's name; false drops the message.
    public static Func<ulong, int, int, string, bool>? SizeGuard { get; set; }

    /// Registering a name again replaces its handler. One that belongs to a destroyed object counts as none.
    public void HandleOnServer(string name, MessageRule rule, Action<NetMessage> handler) =>
        (rules[name], onServer[name]) = (rule, handler);

    public void HandleOnClient(string name, Action<NetMessage> handler) => onClient[name] = handler;

    public void ForgetOnServer(string name) => onServer.Remove(name);

    public void ForgetOnClient(string name) => onClient.Remove(name);

    /// From a client. False when there is no connection or the text is too long.
    public bool ToServer(string name, string text)
    {
        if (!session.IsConnected || !Fits(name, text, LargestToServer))
            return false;
        if (session.IsServer)
            Deliver(true, new NetMessage(0, name, text, Encoding.UTF8.GetByteCount(text)));
        else
            session.SendText(0, PacketKind.Message, LaneOf(name), Encode(name, text));
        return true;
    }

    /// From the server. False when the text is too long; who has left in the meantime is passed over.
    public bool ToClient(ulong client, string name, string text) => ToClients([client], name, text);

    public bool ToAll(string name, string text) => ToClients(session.Clients, name, text);

    public bool ToClients(IReadOnlyCollection<ulong> clients, string name, string text)
    {
        if (!session.IsServer || !Fits(name, text, LargestToClient))
            return false;
        byte[]? body = null;
        var kind = PacketKind.Message;
        foreach (var client in clients)
        {
            if (client == 0)
            {
                Deliver(false, new NetMessage(0, name, text, Encoding.UTF8.GetByteCount(text)));
                continue;
            }
            if (body == null)
                (kind, body) = MessagePacker.Pack(Encode(name, text));
            session.SendText(client, kind, LaneOf(name), body);
        }
        return true;
    }

    /// False when the packet is none.
    internal bool Receive(ulong from, ReadOnlySpan<byte> packet)
    {
        if (packet.IsEmpty || packet.Length <= packet[0])
            return false;
        var text = packet[(1 + packet[0])..];
        var name = Encoding.UTF8.GetString(packet.Slice(1, packet[0]));
        Deliver(session.IsServer, new NetMessage(from, name, Encoding.UTF8.GetString(text), text.Length));
        return true;
    }

    /// Every frame: hands out what waited for a handler, and drops what waited too long.
    internal void DeliverKept()
    {
        for (var i = 0; i < kept.Count; i++)
        {
            var (forServer, message, until) = kept[i];
            var handler = Handler(forServer, message.Name);
            if (handler == null && Clock.Real < until)
                continue;
            kept.RemoveAt(i--);
            if (handler != null)
                Call(forServer, handler, message);
        }
    }

    internal void DropKept() => kept.Clear();

    void Deliver(bool toServer, NetMessage message)
    {
        var handler = Handler(toServer, message.Name);
        var isBehindOthers = kept.Count > 0 && kept.Exists(k => k.ForServer == toServer && k.Message.Name == message.Name);
        if (handler != null && !isBehindOthers)
            Call(toServer, handler, message);
        else if (MayKeep(toServer, message.From))
            kept.Add((toServer, message, Clock.Real + KeepSeconds));
        else
            session.CountDropped();
    }

    bool MayKeep(bool forServer, ulong from)
    {
        if (kept.Count >= MostKept)
            return false;
        return !forServer || kept.Count(k => k.ForServer && k.Message.From == from) < MostKeptOfOne;
    }

    Action<NetMessage>? Handler(bool ofServer, string name)
    {
        var handler = (ofServer ? onServer : onClient).GetValueOrDefault(name);
        return handler?.Target is Thing { IsDestroyed: true } ? null : handler;
    }

    void Call(bool onServer, Action<NetMessage> handler, NetMessage message)
    {
        try
        {
            if (!onServer || IsWithin(rules[message.Name], message))
                handler(message);
            else
                session.CountDropped();
        }
        catch (Exception e)
        {
            NetFaults.Report($"Message {message.Name}", e);
        }
    }

    static bool IsWithin(MessageRule rule, NetMessage message)
    {
        var isShort = SizeGuard?.Invoke(message.From, message.Bytes, rule.MostBytes, message.Name) ?? message.Bytes <= rule.MostBytes;
        return isShort && NetWorld.FloodGuard?.Invoke(message.From, rule.Key, rule.Rate, rule.Burst) != false;
    }

    static bool Fits(string name, string text, int most)
    {
        if (Encoding.UTF8.GetByteCount(name) > LargestName)
            throw new ArgumentException($"The name of message {name} is too long.");
        var size = Encoding.UTF8.GetByteCount(text);
        if (size > most)
            Log.Error($"Message {name} not sent: {size} bytes, at most {most} go");
        return size <= most;
    }

    /// The name with its length in front, then the text.
    internal static byte[] Encode(string name, string text)
    {
        var nameSize = Encoding.UTF8.GetByteCount(name);
        var body = new byte[1 + nameSize + Encoding.UTF8.GetByteCount(text)];
        body[0] = (byte)nameSize;
        Encoding.UTF8.GetBytes(name, body.AsSpan(1));
        Encoding.UTF8.GetBytes(text, body.AsSpan(1 + nameSize));
        return body;
    }

    /// Messages of one name keep their order because they share a lane. Lane 0 belongs to networked objects.
    static int LaneOf(string name)
    {
        var sum = 0;
        foreach (var letter in name)
            sum = sum * 31 + letter;
        return 1 + (int)((uint)sum % (PacketMark.Lanes - 1));
    }
}
