/*
 * Builds one flat mesh of foam in the ship's own space, with the bow towards +Z. Make derives
 * length and beam from the bounds, then lays ribbons for the water astern, the bow, and on each
 * side an arm, three ripples and a strip along the hull. Ribbon turns each into a strip of
 * triangles in vertex and index lists that they share.
 */
namespace Harrowdeep.Tools;

/// The foam of a ship that sails straight on: churned water astern, two arms from the bow, ripples between them.
static class Wake
{
    const float Seconds = 26;

    /// <summary>
    /// Speed must be above 0, or the ribbon astern has no length and its direction cannot be
    /// normalized. Strength is 1 at speed 6 and stops growing at 7.5.
    /// </summary>
    public static Mesh Make(Bounds hull, float speed)
    {
        // Yards and bowsprit reach beyond the hull itself.
        float length = hull.Size.Z * 0.78f,
            beam = length * 0.26f,
            strength = MathF.Min(1.25f, speed / 6);
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        float Sailed(float u) => u * Seconds * speed;

        Ribbon(
            40,
            u => new(0, -length * 0.47f + 2 - Sailed(u)),
            u => beam * 0.36f + u * Seconds * 0.24f,
            u => 0.95f * strength * MathF.Exp(-u * 3) * Fade(u, 0.7f),
            _ => 0
        );
        Ribbon(
            8,
            u => new((u * 2 - 1) * beam * 0.30f, length * 0.485f - MathF.Abs(u * 2 - 1) * 4),
            _ => 1.5f,
            _ => 0.9f * strength,
            _ => 0
        );
        foreach (var side in new[] { 1, -1 })
        {
            // The arm opens faster at first: both terms grow until 0.35 of the length is sailed,
            // then only the 0.185 slope does.
            Ribbon(
                44,
                u =>
                    new(
                        side * (beam * 0.20f + MathF.Min(Sailed(u), length * 0.35f) * 0.16f + Sailed(u) * 0.185f),
                        length * 0.47f - Sailed(u)
                    ),
                u => 0.9f + u * 3.6f,
                u => 1.05f * strength * MathF.Exp(-u * 4.2f) * Fade(u, 0.6f),
                u => 0.55f * MathF.Exp(-u * 1.6f) * side
            );
            // Each ripple starts 7.5 further aft than the last and spreads less: 0.155, 0.125,
            // then 0.095 sideways per unit sailed.
            for (var arm = 1; arm < 4; arm++)
                Ribbon(
                    30,
                    u => new(side * (beam * 0.22f + Sailed(u) * (0.185f - 0.030f * arm)), length * 0.47f - arm * 7.5f - Sailed(u)),
                    u => 1.4f + u * 3,
                    u => 0.16f * strength * MathF.Exp(-u * 3),
                    u => 0.42f * MathF.Exp(-u * 1.5f) * Math.Min(1, u * 12) * side
                );
            Ribbon(
                20,
                u => new(side * beam * 0.5f * (u < 0.35f ? MathF.Sqrt(u / 0.35f) * 0.95f : 1), length * (0.49f - u * 0.96f)),
                u => 0.9f + 0.5f * u,
                u => (1.15f - 0.6f * u) * strength,
                _ => 0
            );
        }
        return new Mesh("Wake", [.. vertices], [.. triangles]);

        void Ribbon(int steps, Func<float, Vector2> path, Func<float, float> half, Func<float, float> foam, Func<float, float> slope)
        {
            for (var i = 0; i <= steps; i++)
            {
                var u = i / (float)steps;
                // Direction comes from points 0.01 to either side, held within 0 and 1, so the two
                // ends use a one-sided difference.
                var along = Vector2.Normalize(path(MathF.Min(1, u + 0.01f)) - path(MathF.Max(0, u - 0.01f)));
                var side = new Vector2(along.Y, -along.X);
                for (var edge = -1; edge <= 1; edge += 2)
                {
                    var at = path(u) + side * half(u) * edge;
                    vertices.Add(
                        new Vertex
                        {
                            Position = new(at.X, 0, at.Y),
                            Normal = new(side.X, 0, side.Y),
                            Uv = new(u, (edge + 1) / 2f),
                            Uv2 = new(slope(u), 0),
                            Colour = new Rgba(255, 255, 255, (byte)(Math.Clamp(foam(u), 0, 1) * 255)),
                        }
                    );
                }
                // The first pair has no pair before it in this ribbon; joining it would tie it to
                // the previous ribbon.
                if (i == 0)
                    continue;
                var last = vertices.Count - 1;
                // Two triangles span the last two pairs; for i = 1 in the first ribbon they are 0,
                // 1, 2 and 1, 3, 2.
                triangles.AddRange([last - 3, last - 2, last - 1, last - 2, last, last - 1]);
            }
        }
    }

    /// Runs out towards its old end.
    static float Fade(float u, float from) => u < from ? 1 : (1 - u) / (1 - from);
}
