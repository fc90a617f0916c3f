namespace Harrowdeep.Engine;

/// Pictures that were drawn and still lie unpacked in memory, though they could be unpacked again. After a while without use they are packed.
static class Unpacked
{
    const double LongEnough = 10;

    static readonly List<Texture> drawn = [];
    static double next;

    public static void Add(Texture picture) => drawn.Add(picture);

    /// Every frame.
    public static void Sweep()
    {
        if (Clock.Real < next)
            return;
        next = Clock.Real + 1;
        for (var i = drawn.Count - 1; i >= 0; i--)
            if (drawn[i].Pack(Clock.Real - LongEnough))
                drawn.RemoveAt(i);
    }
}
