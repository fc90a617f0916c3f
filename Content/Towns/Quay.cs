namespace Harrowdeep.Content;

/// A place in a harbour's own directions: x along the quay, z inland from it; the sea lies below zero.
readonly record struct Quay(float X, float Z, float SeaTowards = 180)
{
    public Matrix4x4 Frame => Matrix4x4.CreateRotationY((SeaTowards - 180) * MathF.PI / 180) * Matrix4x4.CreateTranslation(X, 0, Z);

    public Vector2 From(float x, float z)
    {
        var (sin, cos) = MathF.SinCos((SeaTowards - 180) * MathF.PI / 180);
        return new((x - X) * cos - (z - Z) * sin, (x - X) * sin + (z - Z) * cos);
    }
}
