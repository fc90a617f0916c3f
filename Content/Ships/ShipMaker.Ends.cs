/*
 * Closes the hull at both ends and dresses it. BuildStern lays the transom, hangs rows of windows
 * down from the rail, and adds the crest and lanterns above. BuildBow runs the stem and bowsprit,
 * then gives an iron ship a ram, or a wooden one a head and anchors, and passes the figure's place
 * to CarveFigure. Shapes are found by asking `hull` for points, so they follow its curves. Later
 * steps fall away as ship.Detail drops.
 */
namespace Harrowdeep.Content;

/// Stern with its windows, galleries and lanterns; bow with stem, head and figure.
sealed partial class ShipMaker
{
    void BuildStern()
    {
        // The rail at the stern is the measure for what follows: windows hang below it, the crest
        // and lanterns stand on it.
        var top = hull.Rail(0);
        made.Sheet(8, 6, (u, v) => hull.Transom(Noise.Lerp(0.12f * hull.Sheer(0), top, v), 2 * u - 1),
            (_, v) => (planking with { Rgb = v < 0.3f ? ship.Hull : ship.Top }).Shaded(Depth(v)), (u, v) => new Vector2(u * ship.Beam, v * 5));
        for (var row = 0; row < (ship.Length > 34 ? 2 : 1); row++) SternWindows(top - 1.75f - row * 2.15f * scale);
        if (ship.Detail == 0) return;
        if (!ship.IsIron) Crest(top);
        foreach (var x in ship.Length > 34 ? [-0.8f, 0, 0.8f] : new[] { 0f }) SternLantern(top, x);
    }

    void SternWindows(float y)
    {
        var count = ship.Length > 34 ? 6 : 4;
        // Half a window's width: half the spacing times 0.74. With a half breadth of 4 and six
        // windows, half the spacing is 0.56 and this is 0.41. The frame adds 0.1 a side and so
        // still clears the next one by a little.
        var half = hull.AtHeight(0, y, 1).X * 0.84f / count * 0.74f;
        if (ship.Detail == 0)
        {
            // At the lowest detail one glowing strip stands in for the row, and mouldings and
            // corner galleries are left out too.
            made.Sheet(4, 1, (u, v) => hull.Transom(y + v * 1.2f - 0.6f, (2 * u - 1) * 0.8f, 0.06f), Lamp(ship.WindowGlow));
            return;
        }
        for (var i = 0; i < count; i++)
        {
            var middle = hull.Transom(y, ((i + 0.5f) / count * 2 - 1) * 0.84f, 0.06f);
            made.Box(middle, new(half + 0.1f, 0.78f, 0.05f), gold);
            // Astern is the negative z direction, so pane (0.05) and bars (0.09) are stepped back
            // in turn. At equal depth they would lie inside the frame.
            made.Box(middle - new Vector3(0, 0, 0.05f), new(half, 0.64f, 0.04f), Lamp(ship.WindowGlow));
            if (ship.Detail == 1) continue;
            made.Box(middle - new Vector3(0, 0, 0.09f), new(0.035f, 0.64f, 0.03f), gold.Tinted(0.7f));
            made.Box(middle - new Vector3(0, 0.1f, 0.09f), new(half, 0.035f, 0.03f), gold.Tinted(0.7f));
        }
        foreach (var dy in new[] { -1.02f, 0.98f })
            made.Tube(q => hull.Transom(y + dy, (2 * q - 1) * 1.02f, 0.12f), _ => 0.13f, 8, 6, gold);
        foreach (var side in sides) QuarterGallery(y, side);
    }

    /// The bulging balcony at the stern's corner.
    void QuarterGallery(float y, int side)
    {
        made.Sheet(8, 6, (u, v) =>
        {
            // The Lerp keeps v off the ends of the arch, so the top and bottom still stand out
            // about half as far as the middle. Along u the arch falls to zero, which brings the
            // gallery back to the hull. Arch's own Max matters here: the sine of MathF.PI comes
            // out slightly below zero, and Pow would turn that into NaN.
            var bulge = Arch(u, 0.35f) * Arch(Noise.Lerp(0.06f, 0.94f, v), 0.4f);
            return hull.AtHeight(Noise.Lerp(0.005f, 0.125f, u), y + Noise.Lerp(-1.15f, 1.1f, v), side, 0.75f * bulge);
        }, new Skin(ship.Top));
        foreach (var dy in new[] { -1.05f, 1.02f })
            made.Tube(q => hull.AtHeight(Noise.Lerp(0.006f, 0.124f, q), y + dy, side, 0.15f + 0.62f * Arch(q, 0.35f)), _ => 0.13f, 6, 5, gold);
        for (var i = 0; i < 3; i++)
        {
            var t = 0.035f + i * 0.03f;
            // SpotAt takes height as a share of the sheer, so the fixed y is divided by the sheer
            // at this very station to keep the windows level.
            var spot = hull.SpotAt(t, y / hull.Sheer(t), side);
            Patch(spot, 0.36f * scale + 0.1f, 0.66f, 0.74f, gold);
            Patch(spot, 0.36f * scale, 0.54f, 0.78f, Lamp(ship.WindowGlow));
        }
    }

    /// 0 at both ends, 1 in the middle; lower powers make it boxier.
    static float Arch(float share, float power) => MathF.Pow(MathF.Max(0, MathF.Sin(share * MathF.PI)), power);

    /// The carved board on top of the stern.
    void Crest(float top) =>
        made.Sheet(16, 2, (u, v) =>
        {
            var across = 2 * u - 1;
            // The height is 1.48 in the middle and 0.17 at the edges, with the last cosine adding
            // five ripples. Without Max the edges would be NaN, since the cosine of half MathF.PI
            // lands just below zero.
            var height = (0.35f + 0.95f * MathF.Pow(MathF.Max(0, MathF.Cos(across * MathF.PI / 2)), 0.7f) + 0.18f * MathF.Cos(across * MathF.PI * 5)) * scale;
            // The foot starts 0.1 below the rail, so no slit shows between crest and transom.
            return hull.Transom(top, across, 0.1f) + new Vector3(0, height * v - 0.1f, 0);
        }, (_, v) => gold with { Rgb = v < 0.5f ? ship.Top : ship.Trim });

    void SternLantern(float top, float across)
    {
        var edge = hull.AtHeight(0, top, 1);
        // The middle lantern stands higher than those at the sides (1.9 against 1.3).
        var foot = new Vector3(across * edge.X, top + (across == 0 ? 1.9f : 1.3f) * scale, edge.Z - 0.9f);
        made.Bar(new(foot.X, top - 0.3f, foot.Z + 0.3f), foot, 0.08f, 0.08f, 5, gold);
        made.Bar(foot, foot + new Vector3(0, 0.75f, 0), 0.24f, 0.36f, 6, Lamp(1));
        made.Bar(foot + new Vector3(0, 0.75f, 0), foot + new Vector3(0, 1.15f, 0), 0.42f, 0.05f, 6, gold);
        // Records the light's place, in the body of the glass, which runs from 0 to 0.75 above the
        // foot.
        model.Lamps.Add(foot + new Vector3(0, 0.4f, 0));
    }

    /// <summary>
    /// Foot and tip are worked out anew from `hull` and `ship` on each read, so both must be set
    /// beforehand.
    /// </summary>
    Vector3 BowspritFoot => new(0, hull.Rail(0.95f) + 0.1f, ship.Length / 2 - 3 * scale);
    Vector3 BowspritTip => new(0, hull.Rail(0.95f) + (ship.IsIron ? 1.4f : 4.3f) * scale, ship.Length / 2 + (ship.IsIron ? 5 : 10.5f) * scale);

    void BuildBow()
    {
        // Setting X to 0 brings a point of one side onto the middle line; the stem and the knee
        // use the same trick.
        var stem = hull.At(1, 1, 1) with { X = 0 };
        made.Tube(q => (hull.At(1, Noise.Lerp(-0.4f, 1.05f, q), 1) with { X = 0 }) + new Vector3(0, 0, 0.05f), _ => 0.3f * scale, 8, 6, wale);
        made.Bar(BowspritFoot, BowspritTip, 0.36f * scale, 0.15f * scale, 8, new Skin(ship.Mast));
        if (ship.IsIron)
        {
            // The ram thins from 1.1 to 0.08 and reaches 5.5 ahead of the bow. Its measures are
            // not multiplied by `scale`.
            made.Tube(q => new(0, Noise.Lerp(0.4f, 0.15f, q) + 0.5f * MathF.Sin(q * MathF.PI), Noise.Lerp(ship.Length / 2 - 2, ship.Length / 2 + 5.5f, q)),
                q => Noise.Lerp(1.1f, 0.08f, MathF.Pow(q, 0.8f)), 8, 8, new Skin(ship.Trim, Surface.Iron, 0.6f).Tinted(0.8f));
            CarveFigure(stem + new Vector3(0, 0.6f, 0.6f));
            return;
        }
        // Head and figure share this point, so the knee ends where the figure stands.
        var figure = stem + new Vector3(0, 0.25f * scale, 3.1f * scale);
        BuildHead(figure);
        CarveFigure(figure);
        if (ship.Detail > 0) HangAnchors();
    }

    /// The knee under the figure and the rails that lead to it.
    void BuildHead(Vector3 figure)
    {
        made.Sheet(10, 4, (u, v) =>
        {
            var from = hull.At(1, Noise.Lerp(0.25f, 0.95f, v), 1) with { X = 0 };
            var to = figure + new Vector3(0, Noise.Lerp(-1.1f, 0, v) * scale, -0.2f);
            // The sag is multiplied by a sine that is zero at both ends, so the knee stays joined
            // to hull and figure however deep it hangs.
            return Vector3.Lerp(from, to, u) + new Vector3(0, Noise.Lerp(-0.9f, -0.3f, v) * MathF.Sin(u * MathF.PI) * 0.8f * scale, 0);
        }, new Skin(ship.Hull));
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
            // The spot's own directions are used in place of the ship's axes, so the anchor lies
            // along the flare of the bow.
            var (at, up, along) = (spot.At + spot.Out * 0.35f, spot.Up * scale, spot.Along * scale);
            made.Bar(at + up * 1.1f, at - up * 1.2f, 0.12f * scale, 0.12f * scale, 6, iron);
            // The arms swing 1.3 radians to either side of the shank's foot; their tips end about
            // 1.0 along and 0.66 up from it.
            made.Tube(q => at - up * 1.2f + along * (MathF.Sin((q - 0.5f) * 2.6f) * 1.05f) + up * ((1 - MathF.Cos((q - 0.5f) * 2.6f)) * 0.9f), _ => 0.13f * scale, 6, 5, iron);
            made.Bar(at + up * 0.95f - along * 0.6f, at + up * 0.95f + along * 0.6f, 0.13f * scale, 0.13f * scale, 5, wood);
        }
    }

    void CarveFigure(Vector3 at)
    {
        // Returns a scaled offset without `at`, because it serves for sizes as well as for places.
        Vector3 By(float x, float y, float z) => new Vector3(x, y, z) * scale;
        switch (ship.Figurehead)
        {
            case Figurehead.Eagle:
                made.Blob(at + By(0, 0.2f, 0.1f), By(0.42f, 0.5f, 0.75f), 8, 6, _ => gold);
                made.Blob(at + By(0, 0.95f, 0.75f), By(0.36f, 0.6f, 0.42f), 8, 6, _ => gold);
                made.Blob(at + By(0, 1.6f, 0.95f), By(0.3f, 0.36f, 0.32f), 8, 6, _ => gold);
                foreach (var side in sides)
                    made.Sheet(6, 3, (u, v) => at + By(side * (0.35f + 0.55f * MathF.Sin(u * 2.2f)), 1 + u * 0.7f - v * 0.8f * (1 - u * 0.5f), 0.5f - u * 2.2f), gold);
                break;
            case Figurehead.Serpent:
                made.Tube(q => at + By(0, MathF.Sin(q * 3) * 0.9f, 0.2f + q * 1.1f), q => 0.34f * scale * (1 - q * 0.5f), 6, 7, gold);
                made.Blob(at + By(0, 0.35f, 1.5f), By(0.26f, 0.28f, 0.5f), 7, 5, _ => gold);
                break;
            case Figurehead.Skull:
                var bone = new Skin(0xd9d6c2, Gloss: 0.3f);
                made.Blob(at + By(0, 0.5f, 0.4f), By(0.8f, 0.9f, 0.95f), 10, 8, _ => bone);
                made.Box(at + By(0, -0.35f, 0.75f), By(0.45f, 0.28f, 0.5f), bone.Tinted(0.92f));
                foreach (var side in sides)
                {
                    made.Blob(at + By(side * 0.36f, 0.55f, 1.1f), By(0.24f, 0.28f, 0.3f), 6, 5, _ => Lamp(1));
                    made.Bar(at + By(side * 0.6f, 1, 0), at + By(side * 1.3f, 2.1f, -0.5f), 0.2f * scale, 0.02f, 6, bone.Tinted(0.85f));
                }
                break;
        }
    }
}
