/*
 * Shapes the front of the ship. BuildBow lays the stem along the hull's foremost edge, then
 * switches to the "Rig" part for the bowsprit and for either an iron ram or a wooden head with its
 * figure, and switches back to "Hull" before the anchors. The pieces start from points asked of
 * `hull`, so they follow its shape, and most sizes are multiplied by `scale`.
 */
namespace Harrowdeep.Content;

/// The bow: stem, bowsprit, the head that bears the figure, and anchors.
sealed partial class ShipMaker
{
    Vector3 BowspritFoot => new(0, hull.Rail(0.95f) + 0.1f, ship.Length / 2 - 3 * scale);
    /// <summary>
    /// At scale 1 the spar climbs 3.3 over a run of 8.5, but on an iron ship just 1.3 over 8, so it
    /// lies much flatter.
    /// </summary>
    Vector3 BowspritTip =>
        new(0, hull.Rail(0.95f) + (ship.IsIron ? 1.4f : 3.4f) * scale, ship.Length / 2 + (ship.IsIron ? 5 : 5.5f) * scale);

    void BuildBow()
    {
        var stem = hull.At(1, 1, 1) with { X = 0 };
        made.Tube(
            q => (hull.At(1, Noise.Lerp(-0.4f, 1.05f, q), 1) with { X = 0 }) + new Vector3(0, 0, 0.05f),
            _ => 0.3f * scale,
            8,
            6,
            wale
        );
        made.Part("Rig");
        var bearsBowsprit = ship.Figurehead is not (Figurehead.Dragon or Figurehead.Sword or Figurehead.Pumpkin or Figurehead.Ice);
        if (bearsBowsprit)
            made.Bar(BowspritFoot, BowspritTip, 0.4f * scale, 0.18f * scale, 8, new Skin(ship.Mast));
        if (ship.IsIron)
        {
            made.Tube(
                q =>
                    new(
                        0,
                        Noise.Lerp(0.4f, 0.15f, q) + 0.5f * MathF.Sin(q * MathF.PI),
                        Noise.Lerp(ship.Length / 2 - 2, ship.Length / 2 + 5.5f * scale, q)
                    ),
                q => Noise.Lerp(1.1f, 0.08f, MathF.Pow(q, 0.8f)) * scale,
                8,
                8,
                new Skin(ship.Trim, Surface.Iron, 0.6f).Tinted(0.8f)
            );
            CarveFigure(stem + new Vector3(0, 0.6f, 0.6f) * scale);
        }
        else
        {
            var figure = stem + new Vector3(0, 0.25f * scale, 2.7f * scale);
            BuildHead(figure);
            // Scaled about the figure's own point, so it grows without leaving its seat; a
            // Splendour of 0.6 makes it 1.21 times as large.
            made.In(Matrix4x4.CreateScale(1 + 0.35f * ship.Splendour, figure), () => CarveFigure(figure));
        }
        made.Part("Hull");
        if (ship.Detail > 1)
            HangAnchors();
    }

    /// The knee that carries the figure, the grating above it and the rails that lead to it.
    void BuildHead(Vector3 figure)
    {
        made.Sheet(
            ship.Detail > 0 ? 6 : 3,
            3,
            (u, v) =>
            {
                // Down one side, across the keel, up the other.
                var (side, low) = (v * 2 - 1, MathF.Min(1, 3 * MathF.Min(v, 1 - v)));
                // `low` is 0 at both upper edges, 0.5 at v = 1/6 and 1 throughout the middle
                // third, which forms the bottom.
                var from = hull.At(1, Noise.Lerp(0.95f, 0.2f, low), 1) with { X = 0 };
                var to = figure + new Vector3(0, Noise.Lerp(-0.1f, -1.3f, low), Noise.Lerp(0.4f, -0.3f, low)) * scale;
                return Vector3.Lerp(from, to, u)
                    + new Vector3(side * 0.55f, Noise.Lerp(-0.25f, -0.7f, low) * MathF.Sin(u * MathF.PI), 0) * scale;
            },
            new Skin(ship.Hull)
        );

        Vector3 Rail(int side, float h, float q)
        {
            // The upper rail, h = 0.98, ends level with the figure, and the lower, h = 0.70, ends
            // about 0.62 beneath it.
            var end = figure + new Vector3(side * 0.45f * scale, (h - 0.98f) * 2.2f, 0);
            // The sine is 0 at both ends, so the rail sags between them and still meets hull and
            // figure.
            return Vector3.Lerp(hull.At(0.93f, h, side, 0.1f), end, q)
                + new Vector3(side * 0.35f, -0.75f * scale, 0) * MathF.Sin(q * MathF.PI);
        }
        var grating = new Skin(ship.Wood, Surface.Planks, 0.18f, Shade: 0.7f);
        made.Sheet(ship.Detail > 0 ? 5 : 2, 1, (u, v) => Vector3.Lerp(Rail(-1, 0.92f, u), Rail(1, 0.92f, u), v), grating);
        if (ship.Detail == 0)
            return;
        foreach (var side in sides)
        foreach (var h in new[] { 0.98f, 0.70f })
            made.Tube(q => Rail(side, h, q), _ => 0.15f * scale, 8, 5, gold);
    }

    void HangAnchors()
    {
        var iron = new Skin(0x24262c, Gloss: 0.5f);
        foreach (var side in sides)
        {
            var spot = hull.SpotAt(0.905f, 0.72f, side);
            var (at, up, along) = (spot.At + spot.Out * 0.35f, spot.Up * scale, spot.Along * scale);
            made.Bar(at + up * 1.1f, at - up * 1.2f, 0.12f * scale, 0.12f * scale, 6, iron);
            // The angle runs from -1.3 to 1.3, so each arm reaches about 1.01 sideways and curls
            // up 0.66, before scaling.
            made.Tube(
                q => at - up * 1.2f + along * (MathF.Sin((q - 0.5f) * 2.6f) * 1.05f) + up * ((1 - MathF.Cos((q - 0.5f) * 2.6f)) * 0.9f),
                _ => 0.13f * scale,
                6,
                5,
                iron
            );
            made.Bar(at + up * 0.95f - along * 0.6f, at + up * 0.95f + along * 0.6f, 0.13f * scale, 0.13f * scale, 5, wood);
        }
    }
}
