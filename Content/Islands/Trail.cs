namespace Harrowdeep.Content;

/// A path that people trod from one place to another; it never runs quite straight.
readonly record struct Trail(Vector2 From, Vector2 To)
{
    const float Wander = 3.5f;

    /// How far a place lies beside it.
    public float Away(float x, float z)
    {
        var (way, at) = (To - From, new Vector2(x, z));
        var length = way.Length();
        if (length < 1 || Vector2.Distance(at, From + way / 2) > length / 2 + 12)
            return float.MaxValue;
        var along = Vector2.Dot(at - From, way) / length;
        var across = (way.X * (at.Y - From.Y) - way.Y * (at.X - From.X)) / length;
        var bend =
            Wander
            * (MathF.Sin(along * 0.13f + From.X) + 0.5f * MathF.Sin(along * 0.31f + From.Y))
            * MathF.Sin(Math.Clamp(along / length, 0, 1) * MathF.PI);
        return new Vector2(MathF.Max(0, MathF.Abs(along - length / 2) - length / 2), across - bend).Length();
    }
}
