namespace Harrowdeep.Engine;

/// What a peer has yet to confirm. All of it stays in memory until then, so nobody may leave it waiting for ever.
sealed class Receipts
{
    const double LongestSilence = 30;
    const long MostWaiting = 16 * 1024 * 1024;

    int packets;
    long texts; // bytes that wait for their turn
    double lastAt;

    /// It has confirmed nothing for too long, or has too much waiting.
    public bool IsOverdue =>
        IsWaiting && Clock.Real - lastAt > LongestSilence || texts + (long)packets * Connection.LargestPacket > MostWaiting;

    bool IsWaiting => packets > 0 || texts > 0;

    public void Queue(int bytes)
    {
        Begin();
        texts += bytes;
    }

    public void Unqueue(int bytes) => texts -= bytes;

    public void Send()
    {
        Begin();
        packets++;
    }

    public void Confirm()
    {
        packets--;
        lastAt = Clock.Real;
    }

    void Begin()
    {
        if (!IsWaiting)
            lastAt = Clock.Real;
    }
}
