using Concentus;
using Concentus.Enums;

namespace Harrowdeep.Engine;

/// A sound as Opus packets of 20 ms each, one after the other, with its exact length: loops join without a gap.
public sealed class PackedSound
{
    public const int Rate = 48000;
    internal const int PacketFrames = Rate / 50;

    readonly byte[] data;
    readonly int[] places;

    /// Otherwise the codec looks for a native one in the current folder and on the library path, and loads what it finds.
    static PackedSound() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    internal PackedSound(byte[] data)
    {
        this.data = data;
        using var reader = new BinaryReader(new MemoryStream(data));
        Channels = reader.ReadByte();
        Frames = reader.ReadInt32();
        Skip = reader.ReadInt32();
        places = new int[reader.ReadInt32() + 1];
        places[0] = 13 + 2 * (places.Length - 1);
        for (var i = 1; i < places.Length; i++)
            places[i] = places[i - 1] + reader.ReadUInt16();
        if (Channels is not (1 or 2) || Frames < 0 || places[^1] != data.Length)
            throw new InvalidDataException("A damaged sound");
    }

    internal int Channels { get; }
    internal int Frames { get; }

    /// What the codec puts in front.
    internal int Skip { get; }
    internal int Packets => places.Length - 1;

    internal ReadOnlySpan<byte> Packet(int number) => data.AsSpan(places[number], places[number + 1] - places[number]);

    internal short[] Unpack()
    {
        var all = new short[Frames * Channels];
        new SoundStream(this).Read(all);
        return all;
    }

    /// Packs samples of 48,000 a second; the content build's side. A loop's codec hears the end before the beginning
    /// and the beginning after the end, or the joint would crackle.
    public static byte[] Pack(ReadOnlySpan<float> samples, int channels, int bitrate, bool isLoop = false)
    {
        const int run = 4 * PacketFrames;
        var encoder = OpusCodecFactory.CreateEncoder(Rate, channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        (encoder.Bitrate, encoder.Complexity, encoder.UseVBR) = (bitrate, 10, true);
        var frames = samples.Length / channels;
        var skip = encoder.Lookahead + (isLoop ? run : 0);
        var packets = new List<byte[]>();
        var (part, buffer) = (new float[PacketFrames * channels], new byte[4000]);
        for (var from = encoder.Lookahead - skip; from < frames + encoder.Lookahead; from += PacketFrames)
        {
            for (var i = 0; i < part.Length; i++)
            {
                var at = from * channels + i;
                if (isLoop)
                    at = (at % samples.Length + samples.Length) % samples.Length;
                part[i] = at < samples.Length ? samples[at] : 0;
            }
            packets.Add(buffer[..encoder.Encode(part, PacketFrames, buffer, buffer.Length)]);
        }
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory);
        writer.Write((byte)channels);
        writer.Write(frames);
        writer.Write(skip);
        writer.Write(packets.Count);
        foreach (var packet in packets)
            writer.Write((ushort)packet.Length);
        foreach (var packet in packets)
            writer.Write(packet);
        return memory.ToArray();
    }
}
