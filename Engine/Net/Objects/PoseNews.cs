using System.Numerics;

namespace Harrowdeep.Engine;

/// What the server notes of a moving object in every tick, and who must hear of it. Clients hear of near things in every tick, of all
/// others in every second one, which is another for each half of them: so packets are fewer, and spread over the ticks.
struct PoseNews
{
    /// From near to far: from one ring to the next poses go out half as often.
    const int Rings = 3;

    /// How often a pose that no longer changes is repeated, against loss; then it is told once a second.
    const int Repeats = 8;

    /// Ticks in which everybody hears of a jump.
    const int JumpTicks = 4;

    /// Who keeps a straight course is heard of so many times more seldom, once clients were told of it a few times, against loss.
    const int SteadyPause = 4,
        SteadyAfter = 2,
        SteadyTold = 4;

    StraightCourse course;
    int still,
        sinceJump,
        justLeft;

    public PackedPose Pose { get; private set; }

    /// One bit for each ring whose clients hear of it when it is their turn.
    public int Due { get; private set; }

    /// Near clients hear of it even when it isn't.
    public bool IsRestless { get; private set; }

    /// Where it will stay as it is.
    public readonly Vector3? SteadySpeed =>
        !Pose.Floats || course.Kept < SteadyAfter ? null
        : still > 0 ? Vector3.Zero
        : PackedPose.Fits(course.Speed) ? course.Speed
        : null;

    public void Note(PackedPose now, Vector3 place, float heading, long turn)
    {
        still = now == Pose ? still + 1 : 0;
        sinceJump = now.Jumps == Pose.Jumps ? sinceJump + 1 : 0;
        Pose = now;
        var leftBefore = course.Left;
        if (now.Floats)
            course.Follow(Clock.Time, place with { Y = 0 }, heading);
        else
            course = default;
        justLeft = Math.Max(course.Left, leftBefore);
        IsRestless = sinceJump < JumpTicks || Pause(1) == 1;
        Due = 0;
        for (var ring = 0; ring < Rings; ring++)
            if (IsDue(1 << ring, turn))
                Due |= 1 << ring;
    }

    readonly bool IsDue(int every, long turn) =>
        sinceJump < JumpTicks || justLeft >= TicksToSettle(every) || turn % Math.Max(1, Pause(every) / 2) == 0;

    /// In ticks, for those who hear of it every so many ticks while it turns.
    readonly int Pause(int every) =>
        still >= Repeats * every ? NetConfig.TickRate
        : course.Kept >= TicksToSettle(every) ? SteadyPause * every
        : every;

    /// Until somebody was told often enough of a new course.
    static int TicksToSettle(int every) => SteadyTold * (every + 1);
}
