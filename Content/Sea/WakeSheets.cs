namespace Harrowdeep.Content;

/// Foam for the sea round a hull, laid out for a ship of length 1: its stern lies at z = -0.5. The game stretches it over every
/// ship's own way. Across, ripples count in ship lengths too, foam at the hull in half beams.
static class WakeSheets
{
    const float Bow = 0.47f,
        Longest = 3.2f;

    [Step("wake sheets")]
    static void Make(Output output) =>
        output.Add("Wake/ShipWakeSet", "model", new Model(Sheet("Kelvin", Ripples), Sheet("Bow", AtHull)).Write());

    static Model.Node Sheet(string name, Action<Ribbons> fill)
    {
        var ribbons = new Ribbons();
        fill(ribbons);
        return new Model.Node(name)
        {
            Levels = [(0, ribbons.Finish(name))],
            Materials = ["Harrowdeep/Wake"],
            CastsShadows = false,
        };
    }

    /// Between the two waves of the bow, three fainter ones on each side.
    static void Ripples(Ribbons to)
    {
        foreach (var side in new[] { 1, -1 })
            for (var arm = 1; arm < 4; arm++)
            {
                var inner = arm;
                to.Add(
                    28,
                    u => new(side * (0.06f + u * Longest * (0.185f - 0.03f * inner)), Bow - inner * 0.3f - u * Longest),
                    u => 0.06f + u * 0.13f,
                    u => 0.16f * MathF.Exp(-u * 3),
                    u => 0.42f * MathF.Exp(-u * 1.5f) * Math.Min(1, u * 12) * (1 - u) * side
                );
            }
    }

    static void AtHull(Ribbons to)
    {
        to.Add(
            8,
            static u => new((u * 2 - 1) * 0.62f, 0.49f - MathF.Abs(u * 2 - 1) * 0.16f),
            static _ => 0.05f,
            static _ => 0.9f,
            static _ => 0
        );
        foreach (var side in new[] { 1, -1 })
            to.Add(
                20,
                u => new(side * (u < 0.35f ? MathF.Sqrt(u / 0.35f) : 1) * 1.05f, 0.49f - u * 0.96f),
                static u => 0.28f + 0.12f * u,
                static u => 1.05f - 0.6f * u,
                static _ => 0
            );
    }

    /// Bands along a path: each has a width, foam, and the slope that it gives the water.
    sealed class Ribbons
    {
        readonly List<Vertex> vertices = [];
        readonly List<int> triangles = [];

        public void Add(int steps, Func<float, Vector2> path, Func<float, float> half, Func<float, float> foam, Func<float, float> slope)
        {
            for (var i = 0; i <= steps; i++)
            {
                var u = i / (float)steps;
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
                var last = vertices.Count - 1;
                if (i > 0)
                    triangles.AddRange([last - 3, last - 2, last - 1, last - 2, last, last - 1]);
            }
        }

        public Mesh Finish(string name) => new(name, [.. vertices], [.. triangles]);
    }
}
