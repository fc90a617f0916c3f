namespace Harrowdeep.Engine;

/// Keeps a stream one room ahead of the voice that plays it. The codec leaves much garbage and takes its time: another thread does
/// that, and the sound thread itself only when the other one is late.
sealed class StreamAhead(SoundStream stream, int channels) : IThreadPoolWorkItem
{
    const int Room = PackedSound.PacketFrames * 4;

    short[] next = new short[Room * channels],
        spare = new short[Room * channels];
    int frames;
    bool isLooping;
    volatile bool isReady;

    public bool IsReady => isReady;

    /// The next samples, good until it is asked again; answers how many frames they are. Nothing follows the end unless the sound loops.
    public int Take(out short[] samples, bool loops)
    {
        int taken;
        lock (stream)
        {
            isLooping = loops;
            if (!isReady)
                Fill();
            (samples, next, spare) = (next, spare, next);
            (taken, isReady) = (frames, false);
        }
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        return taken;
    }

    public void Execute()
    {
        lock (stream)
            if (!isReady)
                Fill();
    }

    void Fill()
    {
        frames = stream.Read(next);
        if (frames < Room && isLooping)
        {
            stream.Rewind();
            frames += stream.Read(next.AsSpan(frames * channels));
        }
        isReady = true;
    }
}
