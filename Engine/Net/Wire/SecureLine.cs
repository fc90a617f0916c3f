using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using Org.BouncyCastle.Tls;
using Org.BouncyCastle.Tls.Crypto;

namespace Harrowdeep.Engine;

/// One remote address that speaks DTLS: first the handshake's datagrams, then one encrypted record a datagram.
sealed class SecureLine(IPEndPoint remote, SecureWire wire) : WireLine(remote), DatagramTransport
{
    public const int HeaderSize = 13;
    public const int Overhead = HeaderSize + NonceSize + TagSize;
    public const byte HandshakeRecord = 22;

    const byte CipherChange = 20;
    const byte DataRecord = 23;
    const int NonceSize = 8;
    const int TagSize = 16;
    const int ReplayWindow = 64;
    const long Epoch = 1; // 0 is the handshake itself
    const int MostHandshakeInput = 64;
    const int MostRepeats = 12;
    const int RepeatPauseMs = 200;

    readonly BlockingCollection<byte[]> handshakeInput = new(MostHandshakeInput);

    /// What this side sent since it last heard the other: at the end of the handshake, the words that close it.
    readonly List<byte[]> flight = [];
    int repeats;
    long repeatedAt;

    // One owner: the handshake's thread lets go of it before anybody else gets it.
    readonly Lock sending = new();
    volatile TlsCipher? cipher;
    long nextOut = 1 << 16; // the handshake uses the low numbers, and none may serve twice
    long highestIn = -1;
    ulong seenBelow; // one bit for each of the ReplayWindow numbers up to highestIn

    public bool IsSecure => cipher != null;

    /// The handshake is done: from now on records are data.
    public void Secure(TlsCipher agreed)
    {
        Rest();
        cipher = agreed;
        EndHandshakeInput();
    }

    public void EndHandshakeInput()
    {
        if (!handshakeInput.IsAddingCompleted)
            handshakeInput.CompleteAdding();
    }

    /// Part of the handshake, if that still goes on.
    public bool Post(ReadOnlySpan<byte> datagram)
    {
        if (handshakeInput.IsAddingCompleted || handshakeInput.Count >= MostHandshakeInput)
            return false;
        try
        {
            return handshakeInput.TryAdd(datagram.ToArray());
        }
        catch (InvalidOperationException)
        {
            return false;
        } // completed by the other thread since the line above
    }

    /// The other side may have missed the end of the handshake: it repeats itself until it hears that again. The same
    /// datagrams serve, so that nobody but this line's owner needs its cipher.
    public bool RepeatFlight(byte kind)
    {
        if (!IsSecure || highestIn >= 0 || kind is not (HandshakeRecord or CipherChange))
            return false;
        var now = Environment.TickCount64;
        if (repeats >= MostRepeats || now - repeatedAt < RepeatPauseMs)
            return true;
        repeats++;
        repeatedAt = now;
        foreach (var datagram in flight)
            wire.SendRecord(Remote, datagram);
        return true;
    }

    /// Encrypts a packet in its own buffer, which has room for the overhead; answers the datagram's length.
    public int Encrypt(byte[] buffer, int offset, int length)
    {
        lock (sending)
        {
            var number = Epoch << 48 | nextOut++;
            var packet = buffer.AsSpan(offset, length);
            var result = cipher!.EncodePlaintext(number, DataRecord, ProtocolVersion.DTLSv12, HeaderSize, packet);
            var record = result.buf.AsSpan(result.off, result.len);
            record[0] = DataRecord;
            record[1] = 0xfe; // version 1.2
            record[2] = 0xfd;
            BinaryPrimitives.WriteInt64BigEndian(record[3..], number);
            BinaryPrimitives.WriteUInt16BigEndian(record[11..], (ushort)(result.len - HeaderSize));
            record.CopyTo(buffer);
            return result.len;
        }
    }

    /// Decrypts a datagram in place; answers the packet's length, or 0 for one that is forged, damaged or repeated.
    public int Decrypt(byte[] buffer, int length)
    {
        if (cipher is not { } agreed || length <= Overhead || buffer[0] != DataRecord || buffer[1] != 0xfe || buffer[2] != 0xfd)
            return 0;
        var number = BinaryPrimitives.ReadInt64BigEndian(buffer.AsSpan(3));
        if (number >> 48 != Epoch || BinaryPrimitives.ReadUInt16BigEndian(buffer.AsSpan(11)) != length - HeaderSize)
            return 0;
        var sequence = number & 0xffff_ffff_ffff;
        if (WasSeen(sequence))
            return 0;
        TlsDecodeResult result;
        try
        {
            result = agreed.DecodeCiphertext(number, DataRecord, ProtocolVersion.DTLSv12, buffer, HeaderSize, length - HeaderSize);
        }
        catch (Exception e) when (e is TlsFatalAlert or CryptographicException)
        {
            return 0;
        }
        MarkSeen(sequence);
        Heard();
        Buffer.BlockCopy(result.buf, result.off, buffer, 0, result.len);
        return result.len;
    }

    bool WasSeen(long sequence)
    {
        var behind = highestIn - sequence;
        return behind >= 0 && (behind >= ReplayWindow || (seenBelow >> (int)behind & 1) != 0);
    }

    void MarkSeen(long sequence)
    {
        var ahead = sequence - highestIn;
        if (ahead <= 0)
        {
            seenBelow |= 1UL << (int)-ahead;
            return;
        }
        seenBelow = ahead >= ReplayWindow ? 1 : seenBelow << (int)ahead | 1;
        highestIn = sequence;
    }

    // The handshake's thread reads and writes through these.

    public int GetReceiveLimit() => 1432;

    public int GetSendLimit() => 1200;

    public int Receive(byte[] buffer, int offset, int length, int waitMs) => Receive(buffer.AsSpan(offset, length), waitMs);

    public int Receive(Span<byte> buffer, int waitMs)
    {
        if (!handshakeInput.TryTake(out var datagram, waitMs <= 0 ? Timeout.Infinite : waitMs))
            return handshakeInput.IsCompleted ? throw new EndOfStreamException("The handshake's input has ended.") : -1;
        var length = Math.Min(datagram.Length, buffer.Length);
        datagram.AsSpan(0, length).CopyTo(buffer);
        flight.Clear();
        return length;
    }

    public void Send(byte[] buffer, int offset, int length) => Send(buffer.AsSpan(offset, length));

    public void Send(ReadOnlySpan<byte> record)
    {
        flight.Add(record.ToArray());
        wire.SendRecord(Remote, record);
    }

    public void Close() { }
}
