using System.Net;
using Org.BouncyCastle.Tls;
using Org.BouncyCastle.Tls.Crypto.Impl.BC;

namespace Harrowdeep.Engine;

/// DTLS 1.2 between the packet library and its socket, for servers (with an identity) and clients (without).
sealed partial class SecureWire : Wire
{
    /// A silent client's address may start anew; a copied hello must not throw out a live one.
    const int SilentBeforeAnewMs = 3000;
    const int ReplaceSecretMs = 5 * 60_000;
    const int SmallestHello = 25;
    const byte ClientHello = 1;

    [ThreadStatic]
    static bool sendsRecord;

    readonly BcTlsCrypto crypto = new();
    readonly ServerIdentity? identity;

    // The secret behind the cookies. The previous one stays valid, else handshakes under way would die with it.
    DtlsVerifier? verifier;
    DtlsVerifier? previousVerifier;
    long verifierSince = Environment.TickCount64;

    public SecureWire(ServerIdentity? identity)
        : base(SecureLine.Overhead)
    {
        this.identity = identity;
        if (identity != null)
            verifier = new DtlsVerifier(crypto);
    }

    /// A finished record goes out as it is: by way of the packet library, which owns the socket.
    public void SendRecord(IPEndPoint to, ReadOnlySpan<byte> record)
    {
        sendsRecord = true;
        try
        {
            Net.SendUnconnectedMessage(record, to);
        }
        finally
        {
            sendsRecord = false;
        }
    }

    // Another array must never be assigned to `data`: the library would put it into its pool.
    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if (sendsRecord)
        {
            offset += 1; // the library's mark of an unconnected message
            length -= 1;
            return;
        }
        length = TryFind(endPoint, out var line) && line is SecureLine { IsSecure: true } secure ? secure.Encrypt(data, offset, length) : 0;
        offset = 0;
    }

    // Length 0 makes the library ignore a datagram.
    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        var size = length;
        length = 0;
        if (size < SecureLine.HeaderSize)
        {
            Refuse();
            return;
        }
        if (!TryFind(endPoint, out var line))
        {
            if (identity == null || !IsHello(data, size))
                Refuse();
            else
                GreetStranger(endPoint, data, size);
            return;
        }
        if (line.IsCut)
            return;
        var secure = (SecureLine)line;
        if (secure.IsSecure)
            length = secure.Decrypt(data, size);
        if (length > 0)
        {
            line.Count(size); // only now is it certain who sent it
            return;
        }
        if (identity != null && secure.IsSecure && secure.SilentMs > SilentBeforeAnewMs && IsHello(data, size))
            GreetStranger(endPoint, data, size, secure);
        else if (!secure.Post(data.AsSpan(0, size)) && !(identity != null && secure.RepeatFlight(data[0])))
            Refuse();
    }

    // A client's only line is the one it has just made.
    protected override bool EndsIdle => identity != null;

    protected override void Close(WireLine line)
    {
        base.Close(line);
        ((SecureLine)line).EndHandshakeInput();
    }

    static bool IsHello(byte[] data, int size) =>
        size > SmallestHello && data[0] == SecureLine.HandshakeRecord && data[SecureLine.HeaderSize] == ClientHello;
}
