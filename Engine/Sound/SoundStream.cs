/*
 * Decodes a PackedSound packet by packet into one buffer, from which Read copies the frames asked
 * for. Rewind resets the decoder and decodes past the codec's lead-in. Read ends at the sound's
 * exact length, so to loop, the caller must call Rewind.
 */
using Concentus;

namespace Harrowdeep.Engine;

/// Unpacks a sound piece by piece, from its start, round and round.
sealed class SoundStream
{
    readonly PackedSound sound;
    readonly IOpusDecoder decoder;
    readonly short[] unpacked;
    /// <summary>
    /// In frames, not samples: at is the read position within the length frames held in unpacked.
    /// </summary>
    int packet,
        at,
        length,
        left;

    public SoundStream(PackedSound sound)
    {
        this.sound = sound;
        decoder = OpusCodecFactory.CreateDecoder(PackedSound.Rate, sound.Channels);
        unpacked = new short[PackedSound.PacketFrames * sound.Channels];
        Rewind();
    }

    public void Rewind()
    {
        decoder.ResetState();
        packet = 0;
        at = 0;
        length = 0;
        left = sound.Frames;
        // A skip of 1272 with packets of 960 drops the first whole and starts the second at 312.
        for (var skip = sound.Skip; skip > 0; )
        {
            Next();
            at = Math.Min(length, skip);
            skip -= at;
        }
    }

    /// Fills the room with samples; answers how many frames there were until the end.
    public int Read(Span<short> room)
    {
        var (channels, done) = (sound.Channels, 0);
        while (done < room.Length / channels && left > 0)
        {
            if (at == length && !Next())
                break;
            // Counting left keeps the last packet's padding out.
            var count = Math.Min(Math.Min(length - at, left), room.Length / channels - done);
            unpacked.AsSpan(at * channels, count * channels).CopyTo(room[(done * channels)..]);
            at += count;
            left -= count;
            done += count;
        }
        return done;
    }

    bool Next()
    {
        if (packet == sound.Packets)
            return false;
        (at, length) = (0, decoder.Decode(sound.Packet(packet++), unpacked, PackedSound.PacketFrames));
        return true;
    }
}
