/*
 * Runs clients that need no socket: JoinInside numbers one from the counter network clients share
 * and asks for approval, AdmitInside registers it, and HearInside feeds what it sent to TakeInside
 * each frame.
 */
namespace Harrowdeep.Engine;

/// Clients within the server's own process. They pass the same approval as all others.
public sealed partial class NetSession
{
    readonly Dictionary<ulong, InsideClient> inside = [];

    internal InsideClient JoinInside(byte[] payload)
    {
        var client = new InsideClient(this) { LocalClient = ++lastClient };
        // Without an Approve handler this admits at once, so Connected is raised before the caller
        // holds the client.
        Ask(new Approval(client.LocalClient, payload, "", () => AdmitInside(client), client.End));
        return client;
    }

    bool AdmitInside(InsideClient client)
    {
        if (!IsServer || client.DisconnectReason != null)
            return false;
        inside[client.LocalClient] = client;
        client.Welcome();
        AddClient(client.LocalClient);
        return true;
    }

    void EndInside(ulong client, string reason)
    {
        if (!inside.Remove(client, out var gone))
            return;
        RemoveClient(client);
        gone.End(reason);
    }

    void HearInside()
    {
        if (inside.Count == 0)
            return;
        Action<ulong, PacketKind, byte[]> take = TakeInside;
        // Handlers may end clients meanwhile: the loop keeps the old array, and the look-up skips
        // whoever has left inside.
        foreach (var client in clients)
            if (inside.TryGetValue(client, out var near))
                near.Deliver(take);
    }

    void TakeInside(ulong client, PacketKind kind, byte[] body)
    {
        if (kind == PacketKind.Message)
            Messages.Receive(client, body);
        else
            Received?.Invoke(client, Road.Ordered, body);
    }
}
