namespace Harrowdeep.Content;

/// The bow: stem, bowsprit, the head that bears the figure, and anchors.
sealed partial class ShipMaker
{
    Vector3 BowspritFoot => new(0, hull.Rail(0.95f) + 0.1f, ship.Length / 2 - 3 * scale);
    Vector3 BowspritTip => new(0, hull.Rail(0.95f) + (ship.IsIron ? 1.4f : 3.4f) * scale, ship.Length / 2 + (ship.IsIron ? 5 : 5.5f) * scale);

    void BuildBow()
    {
        var stem = hull.At(1, 1, 1) with { X = 0 };
        made.Tube(q => (hull.At(1, Noise.Lerp(-0.4f, 1.05f, q), 1) with { X = 0 }) + new Vector3(0, 0, 0.05f), _ => 0.3f * scale, 8, 6, wale);
        made.Part("Rig");
        var bearsBowsprit = ship.Figurehead is not (Figurehead.Dragon or Figurehead.Sword or Figurehead.Pumpkin or Figurehead.Ice);
        if (bearsBowsprit) made.Bar(BowspritFoot, BowspritTip, 0.4f * scale, 0.18f * scale, 8, new Skin(ship.Mast));
        if (ship.IsIron)
        {
            made.Tube(q => new(0, Noise.Lerp(0.4f, 0.15f, q) + 0.5f * MathF.Sin(q * MathF.PI), Noise.Lerp(ship.Length / 2 - 2, ship.Length / 2 + 5.5f * scale, q)),
                q => Noise.Lerp(1.1f, 0.08f, MathF.Pow(q, 0.8f)) * scale, 8, 8, new Skin(ship.Trim, Surface.Iron, 0.6f).Tinted(0.8f));
            CarveFigure(stem + new Vector3(0, 0.6f, 0.6f) * scale);
        }
        else
        {
            var figure = stem + new Vector3(0, 0.25f * scale, 3.1f * scale);
            BuildHead(figure);
            CarveFigure(figure);
        }
        made.Part("Hull");
        if (ship.Detail > 1) HangAnchors();
    }

    /// The knee under the figure and the rails that lead to it.
    void BuildHead(Vector3 figure)
    {
        made.Sheet(ship.Detail > 0 ? 10 : 4, ship.Detail > 0 ? 4 : 1, (u, v) =>
        {
            var from = hull.At(1, Noise.Lerp(0.25f, 0.95f, v), 1) with { X = 0 };
            var to = figure + new Vector3(0, Noise.Lerp(-1.1f, 0, v) * scale, -0.2f);
            return Vector3.Lerp(from, to, u) + new Vector3(0, Noise.Lerp(-0.9f, -0.3f, v) * MathF.Sin(u * MathF.PI) * 0.8f * scale, 0);
        }, new Skin(ship.Hull));
        if (ship.Detail == 0) return;
        foreach (var side in sides)
            foreach (var h in new[] { 0.98f, 0.70f })
            {
                var from = hull.At(0.93f, h, side, 0.1f);
                made.Tube(q => Vector3.Lerp(from, figure + new Vector3(0, (h - 0.98f) * 2.2f, -0.3f), q)
                    + new Vector3(side * 0.35f, -0.75f * scale, 0) * MathF.Sin(q * MathF.PI), _ => 0.13f * scale, 8, 5, gold);
            }
    }

    void HangAnchors()
    {
        var iron = new Skin(0x24262c, Gloss: 0.5f);
        foreach (var side in sides)
        {
            var spot = hull.SpotAt(0.905f, 0.72f, side);
            var (at, up, along) = (spot.At + spot.Out * 0.35f, spot.Up * scale, spot.Along * scale);
            made.Bar(at + up * 1.1f, at - up * 1.2f, 0.12f * scale, 0.12f * scale, 6, iron);
            made.Tube(q => at - up * 1.2f + along * (MathF.Sin((q - 0.5f) * 2.6f) * 1.05f) + up * ((1 - MathF.Cos((q - 0.5f) * 2.6f)) * 0.9f), _ => 0.13f * scale, 6, 5, iron);
            made.Bar(at + up * 0.95f - along * 0.6f, at + up * 0.95f + along * 0.6f, 0.13f * scale, 0.13f * scale, 5, wood);
        }
    }
}
