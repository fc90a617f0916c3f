/*
 * Makes DTLS lines at both ends. A client's Reach opens the line at once and runs Shake on a
 * thread; a server's GreetStranger is called for incoming hellos, and only once Verify accepts a
 * cookie does it open a line and run Answer on a thread. Those threads block inside the library
 * while ProcessInboundPacket feeds their line. Either way ends in handing the agreed cipher to the
 * line or in closing it.
 */
using System.Net;
using Org.BouncyCastle.Tls;

namespace Harrowdeep.Engine;

/// How a line becomes secure: each handshake runs on a thread of its own.
sealed partial class SecureWire
{
    const int StackSize = 256 * 1024;

    static readonly Places handshakePlaces = new(128);

    /// <summary>
    /// Counts only the server's handshakes under way. It goes up where the hello arrives and down
    /// on the handshake's own thread, hence Interlocked.
    /// </summary>
    int handshakes;

    /// Null when the line to the server is secure, else the reason why not.
    public Task<string?> Reach(IPEndPoint server, TrustedServer trusted)
    {
        var line = new SecureLine(server, this);
        // Without this option, code awaiting the task could go on inside SetResult, on the
        // handshake thread with its small stack.
        var done = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        // The line must be known before the first record goes out, else ProcessInboundPacket would
        // find no line for the server's answer and refuse it.
        TryOpen(line);
        Run(() =>
        {
            // Stays the result if Shake itself throws, so that the task completes in any case.
            var failure = "No secure connection to the server.";
            try
            {
                failure = Shake(line, trusted);
            }
            finally
            {
                done.SetResult(failure);
            }
        });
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
            return null;
        }
        catch (Exception e)
        {
            Close(line);
            // The client's own refusal tells more than the exception that follows from it, so it
            // goes first.
            return client.Refusal
                ?? (
                    e is TlsTimeoutException or EndOfStreamException
                        ? NetSession.NoAnswer
                        : $"No secure connection to the server: {e.Message}"
                );
        }
    }

    /// Answers a hello with a cookie and forgets it. Only who sends the cookie back from the same address gets a line.
    void GreetStranger(IPEndPoint from, byte[] data, int size, SecureLine? silent = null)
    {
        var request = Verify(from, data, size);
        if (request == null || !HasRoomFor(RemoteAddress.Of(from)))
            return;
        // The old line has to go first: TryOpen fails while its address is still a key in Lines.
        if (silent != null)
            Close(silent);
        var line = new SecureLine(from, this);
        if (!TryOpen(line))
            return;
        Interlocked.Increment(ref handshakes);
        Run(() => Answer(line, request));
    }

    DtlsRequest? Verify(IPEndPoint from, byte[] data, int size)
    {
        // Looked at only when a hello comes. A secret made at minute 0 and replaced by a hello at
        // minute 6 is still accepted until the first hello after minute 11.
        if (Environment.TickCount64 - verifierSince > ReplaceSecretMs)
        {
            verifierSince = Environment.TickCount64;
            previousVerifier = verifier;
            verifier = new DtlsVerifier(crypto);
        }
        // Room for 16 bytes of an IPv6 address and 2 of the port; IPv4 fills 6. With the port in
        // it, a cookie is no good from another port of the same machine.
        Span<byte> address = stackalloc byte[18];
        from.Address.TryWriteBytes(address, out var length);
        address[length++] = (byte)from.Port;
        address[length++] = (byte)(from.Port >> 8);
        var client = address[..length].ToArray();
        try
        {
            // The older secret is tried first and in silence. A hello that fails there may be
            // right for the current one, and only that one answers with a new cookie.
            return previousVerifier?.VerifyRequest(client, data, 0, size, Silence.Instance)
                ?? verifier!.VerifyRequest(client, data, 0, size, new CookieSender(this, from));
        }
        catch (Exception)
        {
            return null;
        } // not a hello after all
    }

    /// <summary>
    /// Both limits must leave room: one for running handshakes, weighed against this machine's
    /// unfinished ones, and one for all lines, weighed against those of its lines that are not
    /// members.
    /// </summary>
    bool HasRoomFor(RemoteAddress from) =>
        handshakePlaces.HasRoom(Volatile.Read(ref handshakes), () => CountFrom(from, static line => !((SecureLine)line).IsSecure))
        && Places.HasRoom(Lines.Count, () => CountFrom(from, static line => line.Use != LineUse.Member));

    int CountFrom(RemoteAddress machine, Predicate<WireLine> isMeant)
    {
        var count = 0;
        foreach (var (address, line) in Lines)
            if (address.IsSameMachine(machine) && isMeant(line))
                count++;
        return count;
    }

    // What the library hands back is left alone: it would go on using the cipher, which belongs to the line from now on.
    void Answer(SecureLine line, DtlsRequest request)
    {
        try
        {
            var agreed = new HandshakeCrypto(crypto.SecureRandom);
            new DtlsServerProtocol { VerifyRequests = true }.Accept(new HandshakeServer(agreed, identity!), line, request);
            line.Secure(agreed.Cipher!);
        }
        catch (Exception)
        {
            Close(line);
        } // whoever it was reads the reason in an alert, or sent nonsense
        finally
        {
            // Runs after success and failure alike, else each failed handshake would take up a
            // place for good.
            Interlocked.Decrement(ref handshakes);
        }
    }

    static void Run(Action work) =>
        new Thread(() => Guard.Run(work, "handshake"), StackSize) { IsBackground = true, Name = "Handshake" }.Start();

    sealed class CookieSender(SecureWire wire, IPEndPoint to) : DatagramSender
    {
        public int GetSendLimit() => 1200;

        public void Send(byte[] buffer, int offset, int length) => Send(buffer.AsSpan(offset, length));

        public void Send(ReadOnlySpan<byte> record) => wire.SendRecord(to, record);
    }

    /// <summary>
    /// Swallows the cookie that the previous verifier would send. It holds no state, so one
    /// instance serves all calls.
    /// </summary>
    sealed class Silence : DatagramSender
    {
        public static readonly Silence Instance = new();

        public int GetSendLimit() => 1200;

        public void Send(byte[] buffer, int offset, int length) { }

        public void Send(ReadOnlySpan<byte> record) { }
    }
}
