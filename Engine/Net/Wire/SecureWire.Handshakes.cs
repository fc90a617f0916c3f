using System.Net;
using Org.BouncyCastle.Tls;

namespace Harrowdeep.Engine;

/// How a line becomes secure: each handshake runs on a thread of its own.
sealed partial class SecureWire
{
    const int MostHandshakes = 128;
    /// Once half of the places are taken, one machine gets no more than these.
    const int MostFromOneMachine = 32;
    const int MostLingering = 128;
    const int LingerMs = 5000;
    const int StackSize = 256 * 1024;

    int handshakes;
    int lingering;

    /// Null when the line to the server is secure, else the reason why not.
    public Task<string?> Reach(IPEndPoint server, TrustedServer trusted)
    {
        var line = new SecureLine(server, this);
        var done = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        TryOpen(line);
        Run(() => done.SetResult(Shake(line, trusted)));
        return done.Task;
    }

    string? Shake(SecureLine line, TrustedServer trusted)
    {
        var agreed = new HandshakeCrypto(crypto.SecureRandom);
        var client = new HandshakeClient(agreed, trusted);
        try
        {
            new DtlsClientProtocol().Connect(client, line);
            line.Secure(agreed.Cipher!);
            line.EndHandshakeInput();
            return null;
        }
        catch (Exception e)
        {
            Close(line);
            return client.Refusal ?? (e is TlsTimeoutException or EndOfStreamException
                ? NetSession.NoAnswer
                : $"No secure connection to the server: {e.Message}");
        }
    }

    /// Answers a hello with a cookie and forgets it. Only who sends the cookie back from the same address gets a line.
    void GreetStranger(IPEndPoint from, byte[] data, int size, SecureLine? silent = null)
    {
        var request = Verify(from, data, size);
        if (request == null || IsCrowded(RemoteAddress.Of(from))) return;
        if (silent != null) Close(silent);
        var line = new SecureLine(from, this);
        line.Count(size * 2);       // the hello without a cookie as well
        if (!TryOpen(line)) return;
        Interlocked.Increment(ref handshakes);
        Run(() => Answer(line, request));
    }

    DtlsRequest? Verify(IPEndPoint from, byte[] data, int size)
    {
        if (Environment.TickCount64 - verifierSince > ReplaceSecretMs)
        {
            verifierSince = Environment.TickCount64;
            previousVerifier = verifier;
            verifier = new DtlsVerifier(crypto);
        }
        Span<byte> address = stackalloc byte[18];
        from.Address.TryWriteBytes(address, out var length);
        address[length++] = (byte)from.Port;
        address[length++] = (byte)(from.Port >> 8);
        var client = address[..length].ToArray();
        try
        {
            return previousVerifier?.VerifyRequest(client, data, 0, size, Silence.Instance)
                ?? verifier!.VerifyRequest(client, data, 0, size, new CookieSender(this, from));
        }
        catch (Exception) { return null; }      // not a hello after all
    }

    bool IsCrowded(RemoteAddress from)
    {
        var running = Volatile.Read(ref handshakes);
        if (running < MostHandshakes / 2) return false;
        if (running >= MostHandshakes) return true;
        var same = 0;
        foreach (var (address, line) in Lines)
            if (address.IsSameMachine(from) && line is SecureLine { IsSecure: false }) same++;
        return same >= MostFromOneMachine;
    }

    void Answer(SecureLine line, DtlsRequest request)
    {
        DtlsTransport? transport = null;
        try
        {
            var agreed = new HandshakeCrypto(crypto.SecureRandom);
            transport = new DtlsServerProtocol { VerifyRequests = true }.Accept(new HandshakeServer(agreed, identity!), line, request);
            line.Secure(agreed.Cipher!);
        }
        catch (Exception) { Close(line); }      // whoever it was reads the reason in an alert, or sent nonsense
        finally { Interlocked.Decrement(ref handshakes); }
        if (transport != null) RepeatLastFlight(transport);
    }

    /// The client may have missed the end of the handshake. Listening on repeats it, until its first data shows that all is well.
    void RepeatLastFlight(DtlsTransport transport)
    {
        if (Interlocked.Increment(ref lingering) <= MostLingering)
        {
            var until = Environment.TickCount64 + LingerMs;
            var ignored = new byte[1500];
            try
            {
                while (until - Environment.TickCount64 is var left and > 0) transport.Receive(ignored, 0, ignored.Length, (int)left);
            }
            catch (IOException) { }     // the input has ended
        }
        Interlocked.Decrement(ref lingering);
    }

    static void Run(Action work) =>
        new Thread(() => Guard.Run(work, "handshake"), StackSize) { IsBackground = true, Name = "Handshake" }.Start();

    sealed class CookieSender(SecureWire wire, IPEndPoint to) : DatagramSender
    {
        public int GetSendLimit() => 1200;
        public void Send(byte[] buffer, int offset, int length) => Send(buffer.AsSpan(offset, length));
        public void Send(ReadOnlySpan<byte> record) => wire.SendRecord(to, record);
    }

    sealed class Silence : DatagramSender
    {
        public static readonly Silence Instance = new();
        public int GetSendLimit() => 1200;
        public void Send(byte[] buffer, int offset, int length) { }
        public void Send(ReadOnlySpan<byte> record) { }
    }
}
