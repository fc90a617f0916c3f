namespace Harrowdeep.Content;

/// What fire and shot leave of a hull.
sealed partial class ShipMaker
{
    static ShipRecipe Charred(ShipRecipe ship)
    {
        uint Burnt(uint rgb) => Skin.Mix(rgb, 0x1a1512, 0.5f);
        return ship with
        {
            Hull = Burnt(ship.Hull), Band = Burnt(ship.Band), Top = Burnt(ship.Top), Trim = Burnt(ship.Trim), Deck = Burnt(ship.Deck), Inside = Burnt(ship.Inside), WindowGlow = 0.1f,
        };
    }

    /// Holes with splintered edges in both sides, and wreckage on deck.
    void Breach()
    {
        var (dark, torn) = (new Skin(0x0d0908), new Skin(0xa8794a, Surface.Planks));
        for (var i = 0; i < 5; i++)
            foreach (var side in sides)
            {
                var seed = i * 2 + (side + 1) / 2;
                var spot = hull.SpotAt(0.14f + i * 0.16f + 0.05f * Noise.Chance(seed, 81), 0.35f + 0.45f * Noise.Chance(seed, 82), side);
                var (size, middle) = ((1.3f + Noise.Chance(seed, 83)) * scale, spot.At + spot.Out * 0.24f);
                Vector3 Edge(int k)
                {
                    var (sin, cos) = MathF.SinCos(k % 9 * MathF.Tau / 9);
                    return middle + (spot.Along * cos * 1.3f + spot.Up * sin * 0.8f) * size * (0.65f + 0.5f * Noise.Chance(k % 9, seed, 84));
                }
                for (var k = 0; k < 9; k++)
                {
                    made.Triangle(middle, Edge(k), Edge(k + 1), dark);
                    if (k % 2 == 0) made.Bar(Edge(k), Vector3.Lerp(Edge(k), middle, 0.45f) + spot.Out * 0.5f * scale, 0.16f * scale, 0.02f, 4, torn, hasEnds: false);
                }
            }
        for (var i = 0; i < 9; i++)
        {
            var t = 0.1f + i * 0.085f;
            var at = new Vector3((Noise.Chance(i, 85) - 0.5f) * ship.Beam * 0.6f, hull.Deck(t) + 0.35f, hull.Z(t));
            var way = new Vector3(Noise.Chance(i, 86) - 0.5f, 0.1f, Noise.Chance(i, 87) - 0.5f) * 7 * scale;
            made.Bar(at, at + way, 0.2f * scale, 0.12f * scale, 5, i % 2 == 0 ? torn : wale);
        }
    }
}
