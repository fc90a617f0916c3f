/*
 * Builds the ship's body, from planking and bulwarks to decks, guns and oars, by sampling one hull
 * shape and adding surfaces to the shared mesh maker. Points are asked of the hull by share of
 * length, near 0 at the stern and 1 at the bow, with a height and a side. GunDecks gives the port
 * heights to both planking and guns, which keeps painted bands and ports in line. A higher Detail
 * adds finer sheets and more fittings, and muzzle positions go to the model as guns are made.
 */
namespace Harrowdeep.Content;

/// Planking, bulwarks, decks and guns.
sealed partial class ShipMaker
{
    int Stations =>
        ship.Detail switch
        {
            2 => 34,
            1 => 16,
            _ => 10,
        };

    /// Strips of one colour each, so that colour edges are sharp without textures.
    void BuildPlanking()
    {
        Strake(-1, -0.12f, planking with { Rgb = ship.Bottom });
        Strake(-0.12f, 0.13f, planking with { Rgb = ship.Bottom });
        Strake(0.13f, 0.30f, planking with { Rgb = ship.Wale });
        var from = 0.30f;
        // Rows must come from the lowest up, because from carries the top of one band to the start
        // of the next strake. With one gun deck the row is at 0.57 and half is 0.19: plain from
        // 0.30 to 0.38, band colour to 0.76, plain to 1.
        foreach (var ports in GunDecks())
        {
            var half = ship.GunDecks == 1 ? 0.19f : 0.135f;
            Strake(from, ports - half, planking);
            Strake(ports - half, ports + half, planking with { Rgb = ship.Band });
            from = ports + half;
            if (ship.Detail == 0)
                continue;
            if (ship.Detail > 1)
                Moulding(ports - half - 0.05f, ports - half + 0.015f, wale, 0.20f);
            Moulding(ports + half - 0.012f, ports + half + 0.022f, gold, 0.12f);
        }
        Strake(from, 1, planking);
        if (ship.Detail > 0)
            Moulding(0.965f, 1.012f, gold, 0.16f);
    }

    /// Heights of the rows of gun ports.
    IEnumerable<float> GunDecks() =>
        Enumerable.Range(0, Math.Max(1, ship.GunDecks)).Select(deck => ship.GunDecks <= 1 ? 0.57f : 0.385f + deck * 0.36f);

    /// <summary>
    /// In the lambdas u runs along the ship and v from the lower to the upper edge, both 0 to 1.
    /// Texture coordinates are multiplied by Length and Freeboard, so planks keep their size on a
    /// strake of any height.
    /// </summary>
    void Strake(float from, float to, Skin skin)
    {
        foreach (var side in sides)
            made.Sheet(
                Stations,
                Math.Max(1, ship.Detail),
                (u, v) => hull.At(u, Noise.Lerp(from, to, v), side),
                (_, v) => skin.Shaded(Depth(Noise.Lerp(from, to, v))),
                (u, v) => new Vector2(u * ship.Length, Noise.Lerp(from, to, v) * ship.Freeboard)
            );
    }

    /// A raised strip: it catches the light and casts a line that makes a hull read as a ship from afar.
    void Moulding(float from, float to, Skin skin, float thick)
    {
        ReadOnlyMemory<(float Up, float Out)> profile = new[] { (0, 0f), (0.12f, thick), (0.88f, thick), (1, 0) };
        foreach (var side in sides)
            made.Sheet(
                Stations,
                ship.Detail > 1 ? 3 : 1,
                (u, v) =>
                {
                    // Three rows put v at 0, 1/3, 2/3 and 1, right on the profile's four points,
                    // which forms the bevels. With a single row the strip is one flat face
                    // standing off by thick.
                    var (up, @out) = ship.Detail > 1 ? Along(profile.Span, v) : (v, thick);
                    return hull.At(u, Noise.Lerp(from, to, up), side, @out);
                },
                (_, v) => skin.Shaded(Depth(Noise.Lerp(from, to, v))),
                (u, v) => new Vector2(u * ship.Length, v * 0.3f)
            );
    }

    /// The hull lies in its own shade near the water.
    static float Depth(float h) => Noise.Lerp(0.62f, 1, Noise.Step(-0.1f, 0.55f, h));

    /// Walks along the points of a profile, 0 to 1.
    static (float, float) Along(ReadOnlySpan<(float, float)> profile, float share)
    {
        // Points share the walk evenly, however far apart they lie: with four of them, a share of
        // 0.5 gives 1.5, halfway from the second to the third.
        var at = share * (profile.Length - 1);
        // At a share of 1 the index would be the last point, with none after it. Held one back,
        // the blend reaches 1 and still returns that point; a profile therefore needs two points
        // or more.
        var i = Math.Min(profile.Length - 2, (int)at);
        var ((a, b), (c, d)) = (profile[i], profile[i + 1]);
        return (Noise.Lerp(a, c, at - i), Noise.Lerp(b, d, at - i));
    }

    void BuildBulwarks()
    {
        var stations = ship.Detail switch
        {
            2 => 72,
            1 => 32,
            _ => 20,
        };
        var rail = gold with { Rgb = ship.IsIron ? ship.Trim : Skin.Mix(ship.Wood, ship.Trim, 0.35f + 0.6f * ship.Splendour) };
        // Negative is inboard, so the rail grows broader across the deck with Splendour.
        var inner = -0.34f - 0.6f * ship.Splendour * scale;
        ReadOnlyMemory<(float Out, float Up)> profile = new[] { (0.10f, -0.16f), (0.16f, 0.07f), (inner, 0.07f), (inner, -0.16f) };
        foreach (var side in sides)
        {
            made.Sheet(
                stations,
                1,
                (u, v) => hull.AtHeight(u, Noise.Lerp(hull.Sheer(u), hull.Rail(u), v), side),
                (_, _) => planking with { Rgb = ship.Top },
                (u, v) => new Vector2(u * ship.Length, v * 2)
            );
            made.Sheet(
                stations,
                1,
                (u, v) => hull.AtHeight(u, Noise.Lerp(hull.Sheer(u) - 1.1f, hull.Rail(u), v), side, -0.28f),
                (_, v) => new Skin(ship.Inside).Shaded(0.55f + 0.45f * v),
                (u, v) => new Vector2(u * ship.Length, v * 2)
            );
            // The rail is a cap folded over both faces: outside, top and inside take one row each,
            // and it is open underneath.
            made.Sheet(
                stations,
                3,
                (u, v) =>
                {
                    var (@out, up) = Along(profile.Span, v);
                    return hull.AtHeight(u, hull.Rail(u), side, @out) + new Vector3(0, up, 0);
                },
                rail
            );
        }
    }

    void BuildDecks()
    {
        var planks = new Skin(ship.Deck, Surface.Planks, 0.18f);
        // Deck 0 is the quarterdeck and higher numbers lie further aft. With one poop the passes
        // cover PoopFrom(1) to QuarterdeckTo, then 0.004 to PoopFrom(1).
        for (var i = 0; i <= ship.Poops; i++)
        {
            // Stopping 0.0005 short on both sides of a break keeps samples off the break itself,
            // where the deck changes height.
            var from = i < ship.Poops ? hull.PoopFrom(i + 1) + 0.0005f : 0.004f;
            var to = (i == 0 ? ship.QuarterdeckTo : hull.PoopFrom(i)) - 0.0005f;
            Deck(from, to, false);
            if (ship.Splendour > 0.5f && !ship.Has(Fittings.DeckSign))
                Carpet(from, to - 0.01f);
            if (i > 0)
                Bulkhead(hull.PoopFrom(i), -1);
        }
        Deck(ship.QuarterdeckTo + 0.0005f, ship.ForecastleFrom - 0.0005f, true);
        Deck(ship.ForecastleFrom + 0.0005f, 0.985f, false);
        Bulkhead(ship.QuarterdeckTo, -1);
        Bulkhead(ship.ForecastleFrom, 1);

        // Sections follow the deck's share of the length: at Detail 2 a deck of 0.4 gets 11, and a
        // very short one still gets 2. Shading darkens the planks towards the bulwarks and, in the
        // waist, at both ends below the higher decks.
        void Deck(float from, float to, bool isWaist) =>
            made.Sheet(
                Math.Max(
                    2,
                    (int)(
                        ship.Detail switch
                        {
                            2 => 28,
                            1 => 16,
                            _ => 8,
                        } * (to - from)
                    )
                ),
                ship.Detail switch
                {
                    2 => 6,
                    1 => 4,
                    _ => 2,
                },
                (u, v) =>
                {
                    var (t, across) = (Noise.Lerp(from, to, u), 2 * v - 1);
                    // One edge is enough, since across mirrors it. The inset of 0.26 can push X
                    // below zero where the hull is narrow, and without the floor at 0 the two
                    // sides would cross.
                    var edge = hull.AtHeight(t, hull.Deck(t), 1, -0.26f);
                    return new Vector3(across * MathF.Max(0, edge.X), edge.Y + 0.18f * (1 - across * across), edge.Z);
                },
                (u, v) =>
                    planks.Shaded(
                        (0.62f + 0.38f * Noise.Step(1, 0.72f, MathF.Abs(2 * v - 1)))
                            * (isWaist ? 0.6f + 0.4f * Noise.Step(0, 0.10f, u) * Noise.Step(1, 0.94f, u) : 1)
                    ),
                (u, v) => new Vector2(Noise.Lerp(from, to, u) * ship.Length, (2 * v - 1) * ship.Beam / 2)
            );
    }

    /// A runner with gilded edges along the middle of a deck: decks are what a captain sees most of.
    void Carpet(float from, float to)
    {
        var cloth = new Skin(ship.Flag, Gloss: 0.05f);
        foreach (var (left, right, skin) in new[] { (-1, -0.72f, gold), (-0.72f, 0.72f, cloth), (0.72f, 1, gold) })
            made.Sheet(
                2,
                1,
                (u, v) =>
                {
                    // The cloth lies 0.27 above the deck line, which clears the planks' camber of
                    // 0.18 in the middle.
                    var t = Noise.Lerp(from, to, u);
                    return new Vector3(
                        Noise.Lerp(left, right, v) * ship.Beam * 0.15f,
                        hull.Deck(t) + 0.27f,
                        hull.AtHeight(t, hull.Deck(t), 1).Z
                    );
                },
                skin
            );
    }

    /// The wall between a deck and a higher one, with doors, windows and ladders. Towards is -1 for the one aft.
    void Bulkhead(float t, int towards)
    {
        // The two samples fall on either side of the step. With -1, low is read 0.001 ahead of t
        // and high 0.001 aft of it.
        var (low, high) = (hull.Deck(t - towards * 0.001f), hull.Deck(t + towards * 0.001f) + 0.1f);
        var (half, z) = (hull.AtHeight(t, high, 1, -0.2f).X, hull.At(t, 1, 1).Z - towards * 0.02f);
        made.Quad(
            new(-half, low, z),
            new(half, low, z),
            new(half, high, z),
            new(-half, high, z),
            new Skin(ship.Wood, Surface.Planks, 0.18f).Shaded(0.85f)
        );
        if (ship.Detail == 0)
            return;
        made.Box(new(0, high, z), new(half, 0.1f, 0.12f), gold);
        foreach (var x in new[] { -0.5f, 0, 0.5f })
        {
            var door = new HullShape.Spot(new(x * half, low + 0.85f, z), Vector3.UnitX, Vector3.UnitY, new(0, 0, -towards));
            Patch(door, 0.5f, 0.8f, 0.08f, gold.Shaded(0.8f));
            // Smaller than the gold plate and further out, so 0.12 of gold shows round it as a
            // frame. The middle one is a dark doorway, the outer two are lit.
            Patch(door, 0.38f, 0.68f, 0.14f, x == 0 ? new Skin(ship.Inside) : Lamp(0.45f));
        }
        if (ship.Detail < 2)
            return;
        // The steps descend away from the wall over the lower deck, from about 0.11 of the drop at
        // the first to 0.88 at the sixth.
        foreach (var side in sides)
            for (var step = 0; step < 6; step++)
                made.Box(
                    new(side * half * 0.78f, Noise.Lerp(high, low, (step + 0.7f) / 6.5f), z - towards * (0.2f + step * 0.28f)),
                    new(0.6f, 0.07f, 0.16f),
                    wood.Tinted(1.15f)
                );
    }

    void BuildGuns()
    {
        var size = Math.Clamp(ship.Length / 40, 0.75f, 1.15f);
        var iron = new Skin(ship.IsIron ? 0x2b3336u : 0x2c2c30, Surface.Gun, 0.35f);
        var dark = new Skin(0x120b0a, Shade: 0.5f);
        var deck = 0;
        foreach (var height in GunDecks())
        {
            for (var gun = 0; gun < ship.Guns; gun++)
                foreach (var side in sides)
                {
                    // Odd decks shift by half a gap, so ports don't stand right above each other.
                    // With 5 guns the shares run from 0 to 0.89 on an even deck and from 0.11 to 1
                    // on an odd one, hence the divisor of Guns - 0.5.
                    var spot = hull.SpotAt(Noise.Lerp(0.17f, 0.80f, (gun + deck % 2 * 0.5f) / (ship.Guns - 0.5f)), height, side);
                    if (ship.Detail > 0)
                        Patch(spot, 0.62f * size, 0.56f * size, 0.05f, ship.IsIron ? new Skin(ship.Trim) : wale);
                    Patch(spot, 0.48f * size, 0.43f * size, 0.09f, dark);
                    // At Detail 0 a port ends as its dark square, with no lid, no barrel and no
                    // entry in the muzzle lists.
                    if (ship.Detail > 0)
                        Lid(spot, size);
                    else
                        continue;
                    // Out follows the slope of the hull's side; flattened, it lets the barrel lie
                    // level.
                    var level = Vector3.Normalize(spot.Out with { Y = 0 });
                    var muzzle = spot.At + level * 1.35f * size;
                    made.Bar(spot.At - level * 0.1f, muzzle, 0.21f * size, 0.16f * size, ship.Detail > 1 ? 7 : 5, iron);
                    if (ship.Detail > 1)
                        made.Bar(muzzle - level * 0.14f, muzzle + level * 0.02f, 0.22f * size, 0.22f * size, 6, iron);
                    (side > 0 ? model.StarboardMuzzles : model.PortMuzzles).Add(muzzle);
                }
            deck++;
        }
    }

    /// They dip just below the water; the shader rows them.
    void BuildOars()
    {
        var skin = new Skin(ship.Wood, Surface.Oar).Mixed(0xffe8c0, 0.45f);
        made.Part("Rig");
        for (var i = 0; i < ship.Oars; i++)
            foreach (var side in sides)
            {
                // The floor of 1 keeps a single oar from dividing by zero; it sits at 0.26.
                var spot = hull.SpotAt(Noise.Lerp(0.26f, 0.76f, i / MathF.Max(1, ship.Oars - 1)), 0.62f, side);
                var (inner, length) = (spot.At - spot.Out * 0.2f, spot.At.Y * 2.1f + 2);
                // The drop cancels inner.Y, so the blade ends at -0.35 however high the oar leaves
                // the hull.
                var blade = inner + new Vector3(side * length, -inner.Y - 0.35f, 0);
                // Flex stays set on the mesh maker, rising from 0 inboard to 1 at the blade's tip.
                // It has to be set before the oar's pieces and cleared after them, or later
                // geometry would be measured against this oar.
                made.Flex = at => Math.Clamp((at - inner).Length() / (blade - inner).Length(), 0, 1);
                made.Bar(inner, Vector3.Lerp(inner, blade, 0.8f), 0.30f * scale, 0.24f * scale, 5, skin);
                var (neck, half) = (Vector3.Lerp(inner, blade, 0.72f), new Vector3(0, 0, 0.62f * scale));
                made.Quad(neck - half * 0.4f, blade - half, blade + half, neck + half * 0.4f, skin with { Rgb = ship.Sail });
                made.Flex = null;
            }
        made.Part("Hull");
    }

    /// The port's lid stands open above it and shows its red inside.
    void Lid(HullShape.Spot spot, float size)
    {
        var hinge = spot.At + spot.Up * 0.5f * size + spot.Out * 0.1f;
        var open = Vector3.Normalize(spot.Out * 0.9f + Vector3.UnitY * 0.55f) * 0.85f * size;
        var half = spot.Along * 0.5f * size;
        made.Quad(hinge - half, hinge + half, hinge + half + open, hinge - half + open, new Skin(ship.Inside).Tinted(1.15f));
    }

    /// A flat plate on the planking.
    void Patch(HullShape.Spot spot, float halfWidth, float halfHeight, float @out, Skin skin)
    {
        // Lifted off the surface so that stacked plates don't fight for the same depth: a port's
        // frame stands at 0.05 and its dark square at 0.09.
        var (middle, along, up) = (spot.At + spot.Out * @out, spot.Along * halfWidth, spot.Up * halfHeight);
        made.Quad(middle - along - up, middle + along - up, middle + along + up, middle - along + up, skin, wholeUv: true);
    }
}
