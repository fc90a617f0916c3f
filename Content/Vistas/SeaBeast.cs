namespace Harrowdeep.Content;

/// The arms of something that lives below: they rise from the water and curl over what they want.
static class SeaBeast
{
    const int Pieces = 44;

    /// One arm from a point of the water, leaning towards a heading (degrees); curl turns its tip in.
    public static Mesh Arm(Vector3 from, float heading, float length, float lean, float curl, int seed)
    {
        var (sin, cos) = MathF.SinCos(heading * MathF.PI / 180);
        var (towards, side) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin));
        var path = new Vector3[Pieces + 1];
        path[0] = from - new Vector3(0, 2.5f, 0);
        for (var i = 1; i <= Pieces; i++)
        {
            var t = i / (float)Pieces;
            var angle = lean + curl * MathF.Pow(t, 2.4f);
            var sway = 0.35f * MathF.Sin(t * 5 + seed);
            path[i] = path[i - 1] + (towards * MathF.Sin(angle) + Vector3.UnitY * MathF.Cos(angle) + side * sway) * (length / Pieces);
        }
        var thick = length * 0.062f;
        float Radius(float t) => thick * MathF.Pow(1 - t, 0.75f) + 0.05f;
        var made = new MeshMaker();
        made.Tube(t => path[(int)MathF.Round(t * Pieces)], Radius, Pieces, 14, new Skin(0x4a2738, Gloss: 0.62f));
        for (var i = 5; i < Pieces - 2; i++)
        {
            var (along, t) = (Vector3.Normalize(path[i + 1] - path[i - 1]), i / (float)Pieces);
            // Suckers sit on the inside of the curl, in two rows.
            var inside = Vector3.Normalize(Vector3.Cross(side, along));
            for (var row = -1; row <= 1; row += 2)
            {
                var out3 = Vector3.Normalize(inside + along * 0.1f + Vector3.Cross(along, inside) * (row * 0.45f));
                var at = path[i] + along * (row * length / Pieces * 0.25f) + out3 * Radius(t) * 0.93f;
                made.Bar(at, at + out3 * Radius(t) * 0.16f, Radius(t) * 0.30f, Radius(t) * 0.24f, 8, new Skin(0xd69a8c, Gloss: 0.4f));
            }
        }
        return made.Finish("Arm");
    }
}
