using System.Numerics;

namespace Harrowdeep.Engine;

/// Where something was at a moment of server time. Poses with different jump counts are never joined by a path.
readonly record struct PoseSample(double Time, Vector3 Position, Quaternion Rotation, int Jumps);

/// The latest poses of one object, and the path through them.
sealed class PoseBuffer
{
    const int Size = 16;

    /// A missing pose is guessed from the last two for so long.
    const double LongestGuess = 0.2;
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
        if (count > 0 && next.Time <= samples[count - 1].Time) return;
        var guessed = count > 0 && shownAt > samples[count - 1].Time && next.Jumps == samples[count - 1].Jumps;
        var before = guessed ? PathAt(shownAt) : default;
        if (count == Size) Array.Copy(samples, 1, samples, 0, --count);
        samples[count++] = next;
        if (!guessed) return;
        var after = PathAt(shownAt);
        error += before.Position - after.Position;
        turnError = Quaternion.Normalize(turnError * before.Rotation * Quaternion.Inverse(after.Rotation));
    }

    /// The place to show at a moment that never runs backwards.
    public (Vector3 Position, Quaternion Rotation) At(double time, float delta)
    {
        shownAt = time;
        var place = PathAt(time);
        if (place.Jumps != shownJumps) ForgetError();
        shownJumps = place.Jumps;
        var keep = MathF.Exp(-delta / ForgetErrorIn);
        error *= keep;
        if (!turnError.IsIdentity) turnError = Quaternion.Slerp(Quaternion.Identity, turnError, keep);
        return (place.Position + error, Quaternion.Normalize(turnError * place.Rotation));
    }

    PoseSample PathAt(double time)
    {
        var next = count;
        while (next > 0 && samples[next - 1].Time > time) next--;
        if (next == 0) return samples[0];
        var last = samples[next - 1];
        if (next == count) return Guess(last, time);
        var to = samples[next];
        if (to.Jumps != last.Jumps) return last;
        var share = (float)((time - last.Time) / (to.Time - last.Time));
        return last with
        {
            Position = Vector3.Lerp(last.Position, to.Position, share),
            Rotation = Quaternion.Slerp(last.Rotation, to.Rotation, share),
        };
    }

    PoseSample Guess(PoseSample last, double time)
    {
        if (count < 2 || samples[count - 2].Jumps != last.Jumps) return last;
        var step = (last.Position - samples[count - 2].Position) / (float)(last.Time - samples[count - 2].Time);
        return last with { Position = last.Position + step * (float)Math.Min(time - last.Time, LongestGuess) };
    }

    void ForgetError() => (error, turnError) = (default, Quaternion.Identity);
}
