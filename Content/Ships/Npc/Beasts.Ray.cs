/*
 * Builds the model of a broad ray from six pieces: a hull, a tail, and for each side an inner wing
 * with a tip that hangs on it. Duskwing only collects Piece records, each with a joint and a
 * delegate that draws round that joint; Pack then turns them into nodes and runs the delegates
 * once for each level of detail. A tip names its parent by its index in the list, so the order of
 * adding matters. Both halves of a wing are cut from the one surface that Top describes, which
 * keeps them in line at the bend.
 */
namespace Harrowdeep.Content;

/// The Duskwing.
static partial class Beasts
{
    /// A ray as wide as a ship is long, at the top of the water; its spots glow.
    public static Model Duskwing()
    {
        var (back, edge, light) = (new Skin(0x24386b, Surface.Shell, Wet), 0x3f6fb8u, new Skin(0x5ff0ff, Surface.Glass, 0.6f, 1));
        var hide = Hide(0x22356a, 0xb8c9dc, 2.5f, Surface.Shell);
        List<Piece> pieces = [new("Duskwing_Hull", new(0, 0.35f, 0), made =>
            {
                made.Limb(
                    q => new(0, 0.3f * MathF.Sin(q * MathF.PI), Noise.Lerp(-8, 7.6f, q)),
                    q => 0.25f + 1.9f * Arc(0.06f + q * 2.9f, 0.8f),
                    Vector3.UnitX,
                    20,
                    14,
                    hide
                );
                foreach (var side in sides)
                {
                    // The horns that roll its prey into its mouth.
                    made.Limb(
                        q => new(side * (1.7f - 0.9f * q * q), -0.1f - 0.5f * q, 6 + q * 3.4f),
                        q => 0.7f * MathF.Pow(1.02f - q, 0.5f),
                        Vector3.UnitX,
                        8,
                        8,
                        hide
                    );
                    Eye(made, new(side * 1.75f, 1.05f, 5.4f), 0.42f, 0x7ff4ff);
                    for (var i = 0; i < 6; i++)
                        made.Blob(
                            new(side * (0.75f - i * 0.06f), 1.95f - 0.09f * (i - 1.6f) * (i - 1.6f), 4 - i * 1.7f),
                            new(0.3f - i * 0.02f, 0.14f, 0.55f),
                            7,
                            4,
                            _ => light
                        );
                }
            }), new("Duskwing_Tail", new(0, 0.3f, -7.4f), made =>
            {
                // Runs from the tip at q 0, 10.7 behind the joint, to the root at q 1. The
                // sideways swing is scaled by 1 - q, so it dies out where the tail meets the hull.
                static Vector3 Path(float q) => new(MathF.Sin((1 - q) * 4.5f) * (1 - q), 0.35f * MathF.Sin(q * 5), -11 * (1 - q) + 0.3f);
                made.Limb(Path, q => 0.06f + 0.6f * q * q, Vector3.UnitX, 18, 8, hide);
                made.Sheet(
                    5,
                    3,
                    (u, v) => Path(0.88f - 0.15f * u) + new Vector3(0, 0.2f + v * (1.7f - u * 1.2f), -v * 1.4f),
                    (_, v) => back.Mixed(edge, v)
                );
            })];
        foreach (var side in sides)
        {
            // Thick at the root, thin and swept at the tip; the hind edge waves. It bends half way out, where the tip follows late.
            const float bend = 0.48f;
            Vector3 Top(float u, float v, float face)
            {
                // u goes from root to tip, v from front to hind edge; the wing is 12 long at the
                // root and 0.5 at the tip.
                var length = 11.5f * MathF.Pow(1 - u, 0.72f) + 0.5f;
                // Arc is 0 at both edges, so the upper and lower faces close there. A face of 1 is
                // the top, -0.5 a flatter belly, 0 the plane between.
                var thick = face * 0.95f * MathF.Pow(1 - u, 1.4f) * Arc(v * MathF.PI, 0.7f);
                return new(
                    side * u * 10.5f,
                    0.7f * MathF.Sin(u * 2.3f) + thick + 0.16f * u * MathF.Sin(u * 14) * v,
                    (0.5f - v) * length - u * u * 5.8f + 1
                );
            }
            Skin Paint(float u, float v, float dim) =>
                back.Mixed(edge, 0.85f * MathF.Pow(MathF.Abs(v * 2 - 1), 3) + 0.25f * u)
                    .Tinted(dim * (0.8f + 0.3f * Noise.At(u * 8, v * 7, 6)));
            void Half(MeshMaker made, float from, float to, Vector3 joint)
            {
                float Out(float u) => Noise.Lerp(from, to, u);
                made.Sheet(
                    9,
                    9,
                    (u, v) => Top(Out(u), v, 1) - joint,
                    (u, v) => Paint(Out(u), v, 1),
                    (u, v) => new(Out(u) * 17, v * 18 * (1 - 0.6f * Out(u)))
                );
                // The extra 0.03 keeps the two sheets from lying in one plane where the thickness
                // runs out.
                made.Sheet(
                    7,
                    5,
                    (u, v) => Top(Out(u), v, -0.5f) - joint - new Vector3(0, 0.03f, 0),
                    (u, v) => Paint(Out(u), v, 1.5f),
                    (u, v) => new(Out(u) * 17, v * 18)
                );
                // Spots sit at 0.13 steps of u: the first three (to 0.39) fall to the inner half,
                // the others (from 0.52) to the tip, and none into the overlap from 0.48 to 0.495.
                for (var i = 1; i < 7; i++)
                for (var row = 0; row < 2 && i * 0.13f > from && i * 0.13f < to; row++)
                    made.Blob(
                        Top(i * 0.13f, 0.34f + row * 0.24f, 1) - joint + new Vector3(0, 0.05f, 0),
                        new(0.4f - i * 0.04f, 0.1f, 0.62f - i * 0.07f),
                        7,
                        4,
                        _ => light
                    );
            }
            var (name, fold) = ($"Duskwing_Wing_{(side > 0 ? "R" : "L")}", Top(bend, 0.5f, 0));
            pieces.Add(new(name, new(side * 1.5f, 0.45f, 0), made => Half(made, 0, bend + 0.015f, default)));
            // The wing was added just before, so Count - 1 is its index. The tip's joint is given
            // in the wing's space, and Half takes the same fold off each point, so the halves meet
            // while at rest.
            pieces.Add(new(name + "_Tip", fold, made => Half(made, bend, 1, fold), On: pieces.Count - 1));
        }
        return Pack(pieces);
    }
}
