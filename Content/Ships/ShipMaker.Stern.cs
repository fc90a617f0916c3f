/*
 * Closes the hull at its after end and decorates it. BuildStern lays the flat transom, then hangs
 * rows of windows down from the rail, each with its galleries, and adds turrets, crest and
 * lanterns by the ship's splendour, length, material and detail. Shapes are placed by asking the
 * hull for points, so they follow its form. Nothing here selects a mesh part, so the hull's must
 * be current when BuildStern is called.
 */
namespace Harrowdeep.Content;

/// The stern with its windows, galleries and lanterns.
sealed partial class ShipMaker
{
    void BuildStern()
    {
        var top = hull.Rail(0);
        made.Sheet(
            8,
            6,
            (u, v) => hull.Transom(Noise.Lerp(0.12f * hull.Sheer(0), top, v), 2 * u - 1),
            (_, v) => (planking with { Rgb = v < 0.3f ? ship.Hull : ship.Top }).Shaded(Depth(v)),
            (u, v) => new Vector2(u * ship.Beam, v * 5)
        );
        // Rows are counted from the rail down. A ship 40 long with one poop and a scale of 1 gets
        // three, at 1.75, 3.9 and 6.05 below it.
        for (var row = 0; row < (ship.Length > 34 ? 2 : 1) + ship.Poops; row++)
            SternWindows(top - 1.75f - row * 2.15f * scale);
        if (ship.Splendour > 0.3f)
            foreach (var side in sides)
                Turret(side);
        // The plainest level ends here, after the turrets, and so gets no lantern places in the
        // model either.
        if (ship.Detail == 0)
            return;
        if (!ship.IsIron)
            Crest(top);
        foreach (var x in ship.Length > 34 ? [-0.8f, 0, 0.8f] : new[] { 0f })
            SternLantern(top, x);
    }

    void SternWindows(float y)
    {
        var count = ship.Length > 34 ? 6 : 4;
        // Half the width of one pane: the panes share 0.84 of the breadth, and each fills 0.74 of
        // its slot. With a half breadth of 5 and six windows the slots are 1.4 wide and half is
        // about 0.52.
        var half = hull.AtHeight(0, y, 1).X * 0.84f / count * 0.74f;
        // From afar one glowing strip stands for the row and one patch a side for the gallery.
        if (ship.Detail == 0)
        {
            made.Sheet(4, 1, (u, v) => hull.Transom(y + v * 1.2f - 0.6f, (2 * u - 1) * 0.8f, 0.06f), Lamp(ship.WindowGlow));
            foreach (var side in sides)
                Patch(hull.SpotAt(0.065f, y / hull.Sheer(0.065f), side), 0.045f * ship.Length, 0.6f, 0.1f, Lamp(ship.WindowGlow));
            return;
        }
        for (var i = 0; i < count; i++)
        {
            var middle = hull.Transom(y, ((i + 0.5f) / count * 2 - 1) * 0.84f, 0.06f);
            var pane = new HullShape.Spot(middle, Vector3.UnitX, Vector3.UnitY, -Vector3.UnitZ);
            if (ship.Detail == 1)
            {
                // Frame, glass and bars lie at growing distances from the transom. At equal
                // distances they would flicker through each other.
                Patch(pane, half + 0.1f, 0.78f, 0.05f, gold);
                Patch(pane, half, 0.64f, 0.09f, Lamp(ship.WindowGlow));
                continue;
            }
            made.Box(middle, new(half + 0.1f, 0.78f, 0.05f), gold);
            Patch(pane, half, 0.64f, 0.08f, Lamp(ship.WindowGlow));
            Patch(pane, 0.045f, 0.64f, 0.12f, gold.Tinted(0.7f));
            Patch(pane, half, 0.045f, 0.12f, gold.Tinted(0.7f));
        }
        foreach (var dy in new[] { -1.02f, 0.98f })
            if (ship.Detail > 1)
                made.Tube(q => hull.Transom(y + dy, (2 * q - 1) * 1.02f, 0.12f), _ => 0.13f, 6, 6, gold);
        foreach (var side in sides)
            QuarterGallery(y, side);
    }

    /// The bulging balcony at the stern's corner.
    void QuarterGallery(float y, int side)
    {
        made.Sheet(
            ship.Detail > 1 ? 8 : 4,
            ship.Detail > 1 ? 4 : 3,
            (u, v) =>
            {
                // The bulge is zero at the fore and after ends, which closes the balcony against
                // the hull. Since v is narrowed to 0.06..0.94, about half of it remains at the
                // upper and lower edges.
                var bulge = Arch(u, 0.35f) * Arch(Noise.Lerp(0.06f, 0.94f, v), 0.4f);
                return hull.AtHeight(Noise.Lerp(0.005f, 0.125f, u), y + Noise.Lerp(-1.15f, 1.1f, v), side, 0.75f * bulge);
            },
            new Skin(ship.Top)
        );
        foreach (var dy in new[] { -1.05f, 1.02f })
            if (ship.Detail > 1)
                made.Tube(
                    q => hull.AtHeight(Noise.Lerp(0.006f, 0.124f, q), y + dy, side, 0.15f + 0.62f * Arch(q, 0.35f)),
                    _ => 0.13f,
                    4,
                    5,
                    gold
                );
        // The shell stands out by 0.75 at most, so frames at 0.76 and glass at 0.82 stay in front
        // of it. SpotAt wants the height as a share of the sheer, which differs at each of the
        // three stations.
        for (var i = 0; i < 3; i++)
        {
            var t = 0.035f + i * 0.03f;
            var spot = hull.SpotAt(t, y / hull.Sheer(t), side);
            Patch(spot, 0.36f * scale + 0.1f, 0.66f, 0.76f, gold);
            Patch(spot, 0.36f * scale, 0.54f, 0.82f, Lamp(ship.WindowGlow));
        }
    }

    /// A round tower with a pointed roof on the stern's corner, lit below its eaves. Two of them tell a great ship from above.
    void Turret(int side)
    {
        const float station = 0.07f;
        var radius = (0.5f + 0.9f * ship.Splendour) * scale;
        var eaves = hull.Rail(station) + (0.5f + 1.1f * ship.Splendour) * scale;
        // The axis lies a quarter of the radius inside the hull's side, so that the tower grows
        // out of it. Up keeps this axis and changes only the height.
        var foot = hull.AtHeight(station, hull.Rail(station) - 2.4f * scale, side, -0.25f * radius);
        Vector3 Up(float y) => foot with { Y = y };
        made.Bar(foot, Up(eaves - 0.8f * radius), radius * 0.85f, radius, 11, new Skin(ship.Top), hasEnds: false);
        if (ship.Detail > 0)
        {
            made.Bar(foot - new Vector3(side * radius, 1.2f * radius, 0), foot, 0.1f, radius * 0.85f, 11, gold, hasEnds: false);
            made.Bar(Up(eaves - 0.8f * radius), Up(eaves), radius * 0.94f, radius * 0.94f, 11, Lamp(ship.WindowGlow), hasEnds: false);
        }
        made.Sheet(
            ship.Detail switch
            {
                2 => 10,
                1 => 8,
                _ => 6,
            },
            ship.Detail > 1 ? 3 : 2,
            (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                // v = 0 is the tip and v = 1 the rim, 0.3 of the radius beyond the wall. Halfway
                // down the reach is 0.52 of the radius, where a straight cone would have 0.65, so
                // the roof curves inwards.
                var reach = 1.3f * radius * v * (0.6f + 0.4f * v);
                return Up(eaves + 2.1f * radius * (1 - v)) + new Vector3(sin * reach, 0, cos * reach);
            },
            gold
        );
    }

    /// 0 at both ends, 1 in the middle; lower powers make it boxier.
    static float Arch(float share, float power) => MathF.Pow(MathF.Max(0, MathF.Sin(share * MathF.PI)), power);

    /// The carved board on top of the stern.
    void Crest(float top) =>
        made.Sheet(
            16,
            2,
            (u, v) =>
            {
                var across = 2 * u - 1;
                // Max is needed because the cosine at the very ends can round to just below zero,
                // and a negative number to the power 0.7 is NaN. The ends are 0.17 high, the
                // middle 1.48 plus 1.2 times the splendour, all times the scale.
                var height =
                    (
                        0.35f
                        + (0.95f + 1.2f * ship.Splendour) * MathF.Pow(MathF.Max(0, MathF.Cos(across * MathF.PI / 2)), 0.7f)
                        + 0.18f * MathF.Cos(across * MathF.PI * 5)
                    ) * scale;
                return hull.Transom(top, across, 0.1f) + new Vector3(0, height * v - 0.1f, 0);
            },
            (_, v) => gold with { Rgb = v < 0.5f ? ship.Top : ship.Trim }
        );

    void SternLantern(float top, float across)
    {
        var edge = hull.AtHeight(0, top, 1);
        // The middle lantern stands higher than those at the sides, and all hang 0.9 astern of the
        // rail.
        var foot = new Vector3(across * edge.X, top + (across == 0 ? 1.9f : 1.3f) * scale, edge.Z - 0.9f);
        var size = 1 + ship.Splendour;
        made.Bar(new(foot.X, top - 0.3f, foot.Z + 0.3f), foot, 0.08f * size, 0.08f * size, 5, gold, hasEnds: false);
        made.Bar(foot, foot + new Vector3(0, 0.75f * size, 0), 0.24f * size, 0.36f * size, 6, Lamp(1), hasEnds: false);
        made.Bar(
            foot + new Vector3(0, 0.75f * size, 0),
            foot + new Vector3(0, 1.15f * size, 0),
            0.42f * size,
            0.05f,
            6,
            gold,
            hasEnds: false
        );
        // The place lies inside the glass. ShipPacker numbers the lamps in the order of this list.
        model.Lamps.Add(foot + new Vector3(0, 0.4f, 0));
    }
}
