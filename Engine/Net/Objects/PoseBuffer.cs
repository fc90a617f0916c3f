using System.Numerics;

namespace Harrowdeep.Engine;

/// Where something was at a moment of server time. Poses with different jump counts are never joined by a path.
/// A steady speed is known of what kept a straight course.
readonly record struct PoseSample(
    double Time,
    Vector3 Position,
    Quaternion Rotation,
    int Jumps,
    bool Floats = false,
    Vector3? Speed = null
);

/// The latest poses of one object, and the path through them.
sealed class PoseBuffer
{
    const int Size = 16;

    /// A missing pose is guessed from the last ones for so long; a straight course, of which few poses come, for longer.
    const double LongestGuess = 0.4,
        LongestCourse = 1.5;

    /// Poses closer together tell more of their rounding than of the way, those farther apart lie before a rest.
    const double LeastApart = 0.1,
        JustBefore = 0.12,
        MostApart = 0.5;
    const float ForgetErrorIn = 0.1f;

    readonly PoseSample[] samples = new PoseSample[Size];
    int count;
    double shownAt;
    int shownJumps;

    /// What a wrong guess was off by; fades, so that the truth arrives without a jerk.
    Vector3 error;
    Quaternion turnError = Quaternion.Identity;

    public void Restart(PoseSample first)
    {
        (samples[0], count, shownAt) = (first, 1, 0);
        ForgetError();
    }

    public void Add(PoseSample next)
    {
        if (count > 0 && next.Time <= samples[count - 1].Time)
            return;
        var guessed = count > 0 && shownAt > samples[count - 1].Time && next.Jumps == samples[count - 1].Jumps;
        var before = guessed ? PathAt(shownAt) : default;
        // It left its course just before, or its pose would have come sooner.
        if (
            count > 0
            && samples[count - 1] is { Speed: not null } last
            && next.Jumps == last.Jumps
            && next.Time - last.Time > 2 * JustBefore
        )
            Store(OnCourse(last, next.Time - JustBefore));
        Store(next);
        if (!guessed)
            return;
        var after = PathAt(shownAt);
        error += before.Position - after.Position;
        turnError = Quaternion.Normalize(turnError * before.Rotation * Quaternion.Inverse(after.Rotation));
    }

    void Store(PoseSample sample)
    {
        if (count == Size)
            Array.Copy(samples, 1, samples, 0, --count);
        samples[count++] = sample;
    }

    /// The place to show at a moment that never runs backwards.
    public (Vector3 Position, Quaternion Rotation, bool Floats) At(double time, float delta)
    {
        shownAt = time;
        var place = PathAt(time);
        if (place.Jumps != shownJumps)
            ForgetError();
        shownJumps = place.Jumps;
        var keep = MathF.Exp(-delta / ForgetErrorIn);
        error *= keep;
        if (!turnError.IsIdentity)
            turnError = Quaternion.Slerp(Quaternion.Identity, turnError, keep);
        return (place.Position + error, Quaternion.Normalize(turnError * place.Rotation), place.Floats);
    }

    PoseSample PathAt(double time)
    {
        var next = count;
        while (next > 0 && samples[next - 1].Time > time)
            next--;
        if (next == 0)
            return samples[0];
        var last = samples[next - 1];
        if (next == count)
            return Guess(last, time);
        var to = samples[next];
        if (to.Jumps != last.Jumps)
            return last.Speed == null ? last : OnCourse(last, time);
        var share = (float)((time - last.Time) / (to.Time - last.Time));
        return last with
        {
            Position = Vector3.Lerp(last.Position, to.Position, share),
            Rotation = Quaternion.Slerp(last.Rotation, to.Rotation, share),
        };
    }

    static PoseSample OnCourse(PoseSample last, double time) =>
        last with
        {
            Time = time,
            Position = last.Position + last.Speed!.Value * (float)Math.Min(time - last.Time, LongestCourse),
        };

    /// Goes on along the curve through the last three poses: far ships, of which few come in, rock on with the waves under them.
    PoseSample Guess(PoseSample last, double time)
    {
        if (last.Speed != null)
            return OnCourse(last, time);
        var isAtRest = count > 1 && samples[count - 2] with { Time = last.Time } == last;
        if (isAtRest || Before(last) is not { } second)
            return last;
        var first = Before(second) ?? second;
        var ahead = (float)Math.Min(time - last.Time, LongestGuess);
        var (gap, gapBefore) = ((float)(last.Time - second.Time), (float)(second.Time - first.Time));
        return last with
        {
            Position = GoOn(last.Position.AsVector4(), second.Position.AsVector4(), first.Position.AsVector4()).AsVector3(),
            Rotation = Quaternion.Normalize(GoOn(last.Rotation.AsVector4(), Near(second.Rotation), Near(first.Rotation)).AsQuaternion()),
        };

        Vector4 GoOn(Vector4 now, Vector4 before, Vector4 earlier)
        {
            var speed = (now - before) / gap;
            var bend = gapBefore > 0 ? (speed - (before - earlier) / gapBefore) / (gap + gapBefore) : default;
            return now + (speed + bend * (ahead + gap)) * ahead;
        }

        // A rotation and its negative are the same; the one on this side counts.
        Vector4 Near(Quaternion turn) => (Quaternion.Dot(turn, last.Rotation) < 0 ? -turn : turn).AsVector4();
    }

    /// The pose before another that is far enough from it to show where things go.
    PoseSample? Before(PoseSample later)
    {
        for (var i = count - 1; i >= 0; i--)
        {
            var apart = later.Time - samples[i].Time;
            if (samples[i].Jumps != later.Jumps || apart > MostApart)
                return null;
            if (apart >= LeastApart)
                return samples[i];
        }
        return null;
    }

    /// What no longer floats goes down from where it was seen.
    public void Lift(float by) => error.Y += by;

    void ForgetError() => (error, turnError) = (default, Quaternion.Identity);
}
