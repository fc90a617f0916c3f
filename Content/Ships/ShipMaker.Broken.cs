/*
 * Supplies the look of a wrecked hull: Charred darkens its recipe, and Breach scatters holes and
 * loose spars over it. A hole is not cut out but laid on as a dark fan by Hole, a little off the
 * surface so that the planks do not cover it.
 */
namespace Harrowdeep.Content;

/// What fire and shot leave of a hull.
sealed partial class ShipMaker
{
    static ShipRecipe Charred(ShipRecipe ship)
    {
        uint Burnt(uint rgb) => Skin.Mix(rgb, 0x1a1512, 0.62f);
        // A copy is returned and the given recipe stays as it was; sails, masts and flags keep
        // their colours.
        return ship with
        {
            Hull = Burnt(ship.Hull),
            Band = Burnt(ship.Band),
            Top = Burnt(ship.Top),
            Trim = Burnt(ship.Trim),
            Deck = Burnt(ship.Deck),
            Inside = Burnt(ship.Inside),
            WindowGlow = 0.1f,
        };
    }

    /// Holes in both sides and in the decks, and wreckage between them.
    void Breach()
    {
        for (var i = 0; i < 5; i++)
            foreach (var side in sides)
            {
                // Sides -1 and 1 give seeds 0 to 9 without repeats, and the deck holes use 20 to
                // 25, so each hole draws its own shape.
                var seed = i * 2 + (side + 1) / 2;
                var spot = hull.SpotAt(0.14f + i * 0.16f + 0.05f * Noise.Chance(seed, 81), 0.35f + 0.45f * Noise.Chance(seed, 82), side);
                Hole(spot.At + spot.Out * 0.24f, spot.Along * 1.3f, spot.Up * 0.8f, spot.Out, seed);
            }
        for (var i = 0; i < 6; i++)
        {
            var t = 0.1f + i * 0.14f;
            var at = new Vector3((Noise.Chance(i, 88) - 0.5f) * ship.Beam * 0.5f, hull.Deck(t) + 0.32f, hull.Z(t));
            Hole(at, Vector3.UnitZ * 1.5f, Vector3.UnitX * 0.9f, Vector3.UnitY, i + 20);
            var way = new Vector3(Noise.Chance(i, 86) - 0.5f, 0.15f, Noise.Chance(i, 87) - 0.5f) * 8 * scale;
            made.Bar(at + way * 0.3f, at + way * 1.3f, 0.24f * scale, 0.14f * scale, 5, i % 2 == 0 ? Spar : wale);
        }
    }

    /// Dark, with splinters round its edge.
    void Hole(Vector3 middle, Vector3 along, Vector3 across, Vector3 @out, int seed)
    {
        const int corners = 9;
        var (dark, torn, size) = (new Skin(0x0d0908), new Skin(0xa8794a, Surface.Planks), (1.3f + Noise.Chance(seed, 83)) * scale);
        Vector3 Edge(int i)
        {
            // The remainder makes Edge(9) the same point as Edge(0), which closes the ring.
            var (sin, cos) = MathF.SinCos(i % corners * MathF.Tau / corners);
            return middle + (along * cos + across * sin) * (size * (0.65f + 0.5f * Noise.Chance(i % corners, seed, 84)));
        }
        for (var i = 0; i < corners; i++)
        {
            made.Triangle(middle, Edge(i), Edge(i + 1), dark);
            // Corners 0, 2, 4, 6 and 8 get a splinter, five in all, leaning inwards and out of the
            // hole.
            if (i % 2 == 0)
                made.Bar(
                    Edge(i),
                    Vector3.Lerp(Edge(i), middle, 0.45f) + @out * 0.5f * scale,
                    0.16f * scale,
                    0.02f,
                    4,
                    torn,
                    hasEnds: false
                );
        }
    }
}
