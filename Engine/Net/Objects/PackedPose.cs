using System.Numerics;

namespace Harrowdeep.Engine;

/// A pose as it travels: places in steps of 2 mm, rotations of about a tenth of a degree.
/// Of what floats only place and heading do.
readonly record struct PackedPose(int X, int Y, int Z, uint Turn, byte Jumps, bool Floats = false)
{
    const float Steps = 512,
        SpeedSteps = 16,
        HeadingSteps = 4096 / 360f;
    const int NearBits = 19,
        HeightBits = 15,
        HeadingBits = 12,
        SpeedBits = 11,
        JumpBits = 3; // half a kilometre around, 32 m up and down, 64 m/s; what lies farther takes more
    const float LargestPart = 0.70710678f;

    /// More than any pose takes.
    public const int MostBytes = 32;

    /// Less than any pose takes.
    public const int LeastBits = 54;

    public static PackedPose Of(Vector3 position, Quaternion rotation, byte jumps) =>
        new(Round(position.X * Steps), Round(position.Y * Steps), Round(position.Z * Steps), Pack(rotation), jumps);

    public static PackedPose Afloat(Vector3 position, float heading, byte jumps) =>
        new(Round(position.X * Steps), 0, Round(position.Z * Steps), Cut(Round(heading * HeadingSteps), HeadingBits), jumps, true);

    public Vector3 Position => new(X / Steps, Y / Steps, Z / Steps);
    public Quaternion Rotation => Floats ? Engine.Turn.Yaw(Turn / HeadingSteps) : Unpack(Turn);

    public static bool Fits(Vector3 speed) => Fits(Round(speed.X * SpeedSteps), SpeedBits) && Fits(Round(speed.Z * SpeedSteps), SpeedBits);

    /// Whole metres near a place, in steps: poses are written as distances from it.
    public static (int X, int Z) Centre(Vector3 near) => (Round(near.X) * (int)Steps, Round(near.Z) * (int)Steps);

    /// Of what keeps a straight course its speed travels too.
    public void Write(BitWriter to, (int X, int Z) centre, Vector3? speed = null)
    {
        var (east, north) = (X - centre.X, Z - centre.Z);
        var isFar = !Fits(east, NearBits) || !Fits(north, NearBits) || !Fits(Y, HeightBits);
        to.Write(isFar ? 1u : 0, 1);
        to.Write(Cut(east, isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        to.Write(Cut(north, isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        to.Write(Jumps & 7u, JumpBits);
        to.Write(Floats ? 1u : 0, 1);
        if (!Floats)
        {
            to.Write(Cut(Y, isFar ? 32 : HeightBits), isFar ? 32 : HeightBits);
            to.Write(Turn, 32);
            return;
        }
        to.Write(Turn, HeadingBits);
        to.Write(speed == null ? 0u : 1, 1);
        if (speed is not { } steady)
            return;
        to.Write(Cut(Round(steady.X * SpeedSteps), SpeedBits), SpeedBits);
        to.Write(Cut(Round(steady.Z * SpeedSteps), SpeedBits), SpeedBits);
    }

    public static PackedPose Read(ref BitReader from, (int X, int Z) centre, out Vector3? speed)
    {
        speed = null;
        var isFar = from.Read(1) == 1;
        var east = Signed(from.Read(isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        var north = Signed(from.Read(isFar ? 32 : NearBits), isFar ? 32 : NearBits);
        var jumps = (byte)from.Read(JumpBits);
        if (from.Read(1) == 0)
        {
            var height = Signed(from.Read(isFar ? 32 : HeightBits), isFar ? 32 : HeightBits);
            return new PackedPose(centre.X + east, height, centre.Z + north, from.Read(32), jumps);
        }
        var heading = from.Read(HeadingBits);
        if (from.Read(1) == 1)
            speed = new Vector3(Signed(from.Read(SpeedBits), SpeedBits), 0, Signed(from.Read(SpeedBits), SpeedBits)) / SpeedSteps;
        return new PackedPose(centre.X + east, 0, centre.Z + north, heading, jumps, true);
    }

    /// One pose of each kind as it travels. Peers compare it when they meet, so a change of the form can't go unnoticed.
    public static string Specimen()
    {
        var packet = new BitWriter(4 * MostBytes);
        var (near, far, centre) = (new Vector3(3, 2, 1), new Vector3(3000, 200, 1000), Centre(Vector3.Zero));
        Of(near, Quaternion.Identity, 5).Write(packet, centre);
        Of(far, Quaternion.Identity, 5).Write(packet, centre);
        Afloat(near, 90, 5).Write(packet, centre);
        Afloat(near, 90, 5).Write(packet, centre, near);
        return Convert.ToHexString(packet.Written);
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
