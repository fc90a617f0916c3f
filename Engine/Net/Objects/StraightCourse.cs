using System.Numerics;

namespace Harrowdeep.Engine;

/// The straight line along which something moves evenly, as long as it does: from one pose on it the next ones follow.
struct StraightCourse
{
    /// Metres and degrees by which nobody sees it stray.
    const float MostOff = 0.04f,
        MostTurn = 0.7f;

    /// Ticks in which its speed is found out. An average over a longer way would hide that the speed changes.
    const int MeasuredFor = 15;

    Vector3 start,
        last;
    float heading;
    double startedAt,
        lastAt;

    /// Metres a second.
    public Vector3 Speed { get; private set; }

    /// Ticks since it began.
    public int Kept { get; private set; }

    /// For how many ticks the one was kept that was left in this tick.
    public int Left { get; private set; }

    /// Every tick. A new course begins where the old one was left.
    public void Follow(double time, Vector3 place, float towards)
    {
        if (lastAt == 0)
            (last, lastAt) = (place, time);
        var foretold = start + Speed * (float)(time - startedAt);
        var turned = MathF.Abs(MathF.IEEERemainder(towards - heading, 360));
        Kept++;
        Left = 0;
        if (turned > MostTurn || Vector3.DistanceSquared(place, foretold) > MostOff * MostOff)
        {
            (start, startedAt, heading) = (last, lastAt, towards);
            (Left, Kept) = (Kept, 0);
        }
        if (time > startedAt && Kept < MeasuredFor)
            Speed = (place - start) / (float)(time - startedAt);
        (last, lastAt) = (place, time);
    }
}
