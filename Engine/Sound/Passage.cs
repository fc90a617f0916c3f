namespace Harrowdeep.Engine;

/// What a stroke meets on its way to the ear.
/// Pan: -1 left to 1 right. Late: seconds after it was seen. Top: hertz above which the air has swallowed it.
/// Echo: how much of it the shores answer.
public readonly record struct Passage(float Pan, float Late, float Top, float Echo)
{
    /// From right here.
    public static readonly Passage None = new(0, 0, float.PositiveInfinity, 0);
}
