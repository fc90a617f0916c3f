using System.Numerics;

namespace Harrowdeep.Engine;

/// Makes rotations. Left-handed: a positive yaw turns the bow to starboard, a positive pitch tips it down.
public static class Turn
{
    const float Degree = MathF.PI / 180;

    /// Degrees about x, y and z, as scenes state them: first z, then x, then y.
    public static Quaternion Euler(float pitch, float yaw, float roll = 0) =>
        Quaternion.CreateFromYawPitchRoll(yaw * Degree, pitch * Degree, roll * Degree);

    public static Quaternion Yaw(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * Degree);

    /// Where a rotation looks, in degrees: 0 along z, 90 along x.
    public static float HeadingOf(Quaternion rotation)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, rotation);
        return MathF.Atan2(ahead.X, ahead.Z) / Degree;
    }

    /// Looks along a direction, upright.
    public static Quaternion Along(Vector3 direction) => Along(direction, Vector3.UnitY);

    public static Quaternion Along(Vector3 direction, Vector3 up)
    {
        var z = Vector3.Normalize(direction);
        var x = Vector3.Cross(up, z);
        x = x.LengthSquared() < 1e-10f ? Vector3.UnitX : Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }
}
