namespace Harrowdeep.Ships;

/// Sails, foam and all else that makes a ship worth looking at takes long to set up. Where a whole fleet comes into sight, its ships
/// take turns: a few pieces of work a frame.
static class FittingOut
{
    const int EachFrame = 3;

    static long frame;
    static int taken;

    /// False when this frame has done enough: ask again in the next one.
    public static bool TakeTurn()
    {
        if (frame != Clock.Frame)
            (frame, taken) = (Clock.Frame, 0);
        return taken++ < EachFrame;
    }
}
