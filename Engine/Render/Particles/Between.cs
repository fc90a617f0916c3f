namespace Harrowdeep.Engine;

/// A value drawn anew each time between two bounds.
public readonly record struct Between(float Min, float Max)
{
    public float Draw(ref Seed seed) => Min == Max ? Min : Min + (Max - Min) * seed.Unit();

    public static implicit operator Between(float value) => new(value, value);

    public static implicit operator Between((float Min, float Max) bounds) => new(bounds.Min, bounds.Max);
}

/// Quick random numbers for things nobody will ever repeat.
public struct Seed(uint start)
{
    uint state = start | 1;

    public float Unit()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) * (1f / (1 << 24));
    }

    public float Signed() => Unit() * 2 - 1;
}
