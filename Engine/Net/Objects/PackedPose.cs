using System.Numerics;

namespace Harrowdeep.Engine;

/// A pose as it travels: places in steps of 2 mm, heights of 8 mm, rotations of about a tenth of a degree.
readonly record struct PackedPose(int X, int Y, int Z, uint Turn, byte Jumps)
{
    const float Steps = 512,
        HeightSteps = 128;
    const int NearBits = 19,
        HeightBits = 13,
        JumpBits = 3; // half a kilometre around, 32 m up and down; what lies farther takes more
    const float LargestPart = 0.70710678f;

    /// More than any pose takes.
    public const int MostBytes = 32;

    /// Less than any pose takes.
    public const int LeastBits = 64;

    public static PackedPose Of(Vector3 position, Quaternion rotation, byte jumps) =>
        new(Round(position.X * Steps), Round(position.Y * HeightSteps), Round(position.Z * Steps), Pack(rotation), jumps);

    public Vector3 Position => new(X / Steps, Y / HeightSteps, Z / Steps);
    public Quaternion Rotation => Unpack(Turn);

    /// Whole metres near a place, in steps: poses are written as distances from it.
    public static (int X, int Z) Centre(Vector3 near) => (Round(near.X) * (int)Steps, Round(near.Z) * (int)Steps);

    public void Write(BitWriter to, (int X, int Z) centre)
    {
        var (east, north) = (X - centre.X, Z - centre.Z);
        var isFar = !Fits(east, NearBits) || !Fits(north, NearBits) || !Fits(Y, HeightBits);
        to.Write(isFar ? 1u : 0, 1);
        to.Write(Cut(east, isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        to.Write(Cut(north, isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        to.Write(Cut(Y, isFar ? 32 : HeightBits), isFar ? 32 : HeightBits);
        to.Write(Turn, 32);
        to.Write(Jumps & 7u, JumpBits);
    }

    public static PackedPose Read(ref BitReader from, (int X, int Z) centre)
    {
        var isFar = from.Read(1) == 1;
        var east = Signed(from.Read(isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        var north = Signed(from.Read(isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        var height = Signed(from.Read(isFar ? 32 : HeightBits), isFar ? 32 : HeightBits);
        return new PackedPose(centre.X + east, height, centre.Z + north, from.Read(32), (byte)from.Read(JumpBits));
    }

    /// The largest of the four parts follows from the others: its number, then ten bits for each of those.
    static uint Pack(Quaternion q)
    {
        var left = 0;
        for (var i = 1; i < 4; i++)
            if (MathF.Abs(q[i]) > MathF.Abs(q[left]))
                left = i;
        var sign = q[left] < 0 ? -1 : 1;
        var packed = (uint)left;
        for (var i = 0; i < 4; i++)
            if (i != left)
                packed = packed << 10 | (uint)Math.Clamp(Round((q[i] * sign / LargestPart + 1) * 511.5f), 0, 1023);
        return packed;
    }

    static Quaternion Unpack(uint packed)
    {
        var q = default(Quaternion);
        var left = (int)(packed >> 30);
        var squares = 0f;
        for (var i = 3; i >= 0; i--)
        {
            if (i == left)
                continue;
            q[i] = ((packed & 1023) / 511.5f - 1) * LargestPart;
            squares += q[i] * q[i];
            packed >>= 10;
        }
        q[left] = MathF.Sqrt(MathF.Max(0, 1 - squares));
        return Quaternion.Normalize(q);
    }

    static int Round(float value) => (int)MathF.Round(value);

    static bool Fits(int value, int bits) => value >> bits - 1 is 0 or -1;

    static uint Cut(int value, int bits) => (uint)value & uint.MaxValue >> 32 - bits;

    static int Signed(uint value, int bits) => (int)(value << 32 - bits) >> 32 - bits;
}
