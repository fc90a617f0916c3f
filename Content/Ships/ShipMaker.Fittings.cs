/*
 * Adds the extras a ship may carry, from spikes and ice to a pagoda and cargo. MountFittings runs
 * through a table that pairs a flag with the method that builds it, with `made` switched to the
 * "Rig" part meanwhile. Most methods walk along both sides with RailAt, which gives a point on the
 * rail and a level direction outwards, and scale their offsets from there. DressMasthead stands
 * apart: its caller passes in the mast. Lower ship.Detail thins out many of the rows and drops
 * small pieces.
 */
namespace Harrowdeep.Content;

/// What is mounted along the hull beyond guns and carvings.
sealed partial class ShipMaker
{
    void MountFittings()
    {
        // What follows goes into this part until the next call of Part. A mounting method that
        // changes the part must set it back, as PaintDeck does.
        made.Part("Rig");
        // csharpier-ignore
        (Fittings Fitting, Action Mount)[] all =
        [
            (Fittings.Spikes,    MountSpikes),    (Fittings.Funnels, RaiseFunnels), (Fittings.Ice,    GrowIce),   (Fittings.Tentacles, CoilTentacles),
            (Fittings.Bones,     ArchRibs),       (Fittings.Pumpkins, SetPumpkins), (Fittings.Gems,   SetGems),   (Fittings.Wings,     SpreadWings),
            (Fittings.Tail,      CurlTail),       (Fittings.Pagoda,  RaisePagoda),  (Fittings.Awning, SpreadAwning), (Fittings.Lanterns, HangLanterns),
            (Fittings.Shields,   HangShields),    (Fittings.DeckSign, PaintDeck),   (Fittings.Cargo, StowCargo),
        ];
        // Flags are tested one by one, so a ship may carry several fittings; they are built in the
        // table's order.
        foreach (var (fitting, mount) in all)
            if (ship.Has(fitting))
                mount();
        // Leaves `made` on the hull's part for whatever is built next.
        made.Part("Hull");
    }

    /// The rail at a station, and the way out of the ship there.
    (Vector3 At, Vector3 Out) RailAt(float t, int side)
    {
        // SpotAt wants height as a share of the sheer, so the rail's height is divided by the
        // sheer at the same station.
        var spot = hull.SpotAt(t, hull.Rail(t) / hull.Sheer(t), side);
        // Dropping Y makes the direction level even where the side leans. It must keep some length
        // sideways, since a zero vector cannot be normalized.
        return (spot.At, Vector3.Normalize(spot.Out with { Y = 0 }));
    }

    void MountSpikes()
    {
        var iron = new Skin(Skin.Mix(ship.Trim, 0xc9d2da, 0.7f), Gloss: 0.6f);
        var count = ship.Detail > 0 ? 14 : 9;
        for (var i = 0; i < count; i++)
            foreach (var side in sides)
            {
                // Dividing by count - 1 puts the first spike at 0.05 and the last at 0.92. The f
                // matters: in whole numbers the share would be 0 for all but the last.
                var (at, @out) = RailAt(Noise.Lerp(0.05f, 0.92f, i / (count - 1f)), side);
                made.Bar(
                    at - new Vector3(0, 0.5f * scale, 0),
                    at + (@out * 3.5f + new Vector3(0, 2, 0.4f)) * scale,
                    0.55f * scale,
                    0.03f,
                    5,
                    iron
                );
            }
    }

    /// Five flat sides and a point.
    void Crystal(Vector3 foot, Vector3 towards, float length, int seed)
    {
        // Only the direction of `towards` counts, and it must not be zero; the size comes from
        // `length`.
        var along = Vector3.Normalize(towards);
        // Longer crystals are thicker: before the random part, length 2.2 gives 0.67 and length 8
        // gives 1.66.
        var thick = (0.3f + 0.17f * length) * scale * (0.75f + 0.4f * Noise.Chance(seed, 72));
        // The cross product needs an axis that is not close to `along`. For a crystal that points
        // ahead, the z axis would give a zero vector, so x is used instead.
        var side = Vector3.Normalize(Vector3.Cross(along, MathF.Abs(along.Z) > 0.8f ? Vector3.UnitX : Vector3.UnitZ)) * thick;
        // `along` has length 1 and is square to `side`, so this has the same length as `side` and
        // the ring comes out round.
        var other = Vector3.Cross(along, side);
        var (neck, tip) = (foot + along * (length * 0.62f * scale), foot + along * (length * scale));
        // The seed, taken as radians, turns the five corners so that neighbours look different.
        // Corner 5 falls on corner 0 again and closes the ring.
        Vector3 Round(int i) => side * MathF.Cos(i * MathF.Tau / 5 + seed) + other * MathF.Sin(i * MathF.Tau / 5 + seed);
        for (var i = 0; i < 5; i++)
        {
            var ice =
                (i + seed) % 3 == 0
                    ? new Skin(0x86e0ff, Surface.Glass, 0.6f, 0.5f)
                    : new Skin((i + seed) % 2 == 0 ? 0xe4f6ffu : 0x9fd2ecu, Gloss: 0.6f);
            // The corners go once round the face, and the triangle above starts along the same
            // edge in the same direction. Keep both orders alike, or the sides would face
            // differently.
            made.Quad(foot + Round(i) * 0.8f, foot + Round(i + 1) * 0.8f, neck + Round(i + 1), neck + Round(i), ice);
            made.Triangle(neck + Round(i), neck + Round(i + 1), tip, ice);
        }
    }

    void GrowIce()
    {
        var count = ship.Detail > 0 ? 13 : 7;
        for (var i = 0; i < count; i++)
            foreach (var side in sides)
            {
                var (at, @out) = RailAt(Noise.Lerp(0.03f, 0.93f, i / (count - 1f)), side);
                // The foot sits 0.9 below the rail, which hides the open end of the crystal.
                Crystal(
                    at - new Vector3(0, 0.9f * scale, 0),
                    @out * (0.6f + Noise.Chance(i, 73)) + new Vector3(0, 1, (Noise.Chance(i, 74) - 0.5f) * 0.9f),
                    i % 3 == 0 ? 5.2f : 2.2f + 2 * Noise.Chance(i, side + 75),
                    i
                );
            }
        // A fan across the stern: the middle crystal is 6.2 long, the outermost 2.9, and they lean
        // outwards with their distance from the middle.
        for (var i = 0; i < 7; i++)
            Crystal(
                hull.Transom(hull.Rail(0) - 0.4f, (i - 3) / 3.5f),
                new Vector3((i - 3) * 0.25f, 1, -0.3f),
                6.2f - MathF.Abs(i - 3) * 1.1f,
                i * 2
            );
    }

    /// Arms that reach out of the sea and over the rail.
    void CoilTentacles()
    {
        var (skin, sucker) = (new Skin(ship.Carving ?? 0x7a3d6e, Gloss: 0.55f), new Skin(0xe2a7b6, Gloss: 0.3f));
        float[] places = [0.10f, 0.30f, 0.50f, 0.70f, 0.88f];
        for (var i = 0; i < places.Length; i++)
            foreach (var side in sides)
            {
                var (rail, @out) = RailAt(places[i], side);
                // Gives the arms separate numbers: place 0 has 0 and 1, place 1 has 2 and 3. `way`
                // turns neighbouring arms in opposite directions along the ship.
                var (seed, way) = (i * 2 + (side + 1) / 2, i % 2 == 0 ? 1 : -1);
                var foot = rail + @out * 2.6f * scale;
                Vector3 Arm(float q)
                {
                    // The arm holds 2.6 outside the rail for the first 0.15 of its length, then
                    // crosses to 2.6 inside.
                    var reach = @out * Noise.Lerp(2.6f, -2.6f, Noise.Step(0.15f, 1, q));
                    var curl = new Vector3(0, MathF.Sin(q * 2.9f) * 4.2f, way * (MathF.Sin(q * 5 + seed) * 0.9f + q * 1.6f));
                    // The rise to the rail is done at q = 0.55, just where the curl is near its
                    // top of 4.2. The arm therefore clears the rail before it bends down on the
                    // deck.
                    return new Vector3(rail.X, Noise.Lerp(-0.6f, rail.Y, Noise.Step(0, 0.55f, q)), rail.Z) + (reach + curl) * scale;
                }
                made.Tube(Arm, q => Noise.Lerp(0.95f, 0.12f, q) * scale, 12, 7, skin.Tinted(0.85f + 0.3f * Noise.Chance(seed, 76)));
                if (ship.Detail > 1)
                    for (var q = 0.3f; q < 0.9f; q += 0.1f)
                        Ball(Arm(q) - @out * Noise.Lerp(0.5f, 0.15f, q) * scale, 0.22f, 0.22f, 0.22f, sucker);
            }
        foreach (var side in sides)
            made.Tube(
                q =>
                    hull.Transom(1, side * 0.5f)
                    + new Vector3(side * MathF.Sin(q * 3.4f) * 2.4f, q * 12 - q * q * 2, -1.6f - MathF.Sin(q * 4.4f) * 2) * scale,
                q => Noise.Lerp(1.2f, 0.12f, q) * scale,
                12,
                7,
                skin
            );
    }

    /// A cage of ribs over the deck's edges.
    void ArchRibs()
    {
        // Eight pairs, from 0.12 to 0.855 of the length. A rib starts at 0.35 of the rail's height
        // and 0.6 out, bulges to about 1.2 halfway up, and ends 1.3 inside the rail, where the
        // squared term has won.
        for (var i = 0; i < 8; i++)
            foreach (var side in sides)
            {
                var (at, @out) = RailAt(0.12f + i * 0.105f, side);
                made.Tube(
                    q =>
                        new Vector3(at.X, Noise.Lerp(at.Y * 0.35f, at.Y + 3.6f * scale, q), at.Z)
                        + @out * (0.6f + 1.3f * MathF.Sin(q * 2.6f) - 2.6f * q * q) * scale,
                    q => (0.42f - 0.28f * q) * scale,
                    7,
                    6,
                    Bone
                );
            }
    }

    void SetPumpkins()
    {
        // These sit slightly inboard of the rail and, like the big one behind them, face astern
        // (-1). A larger one is lifted more, so that it does not sink into the rail.
        foreach (var (t, size) in new[] { (0.07f, 1.35f), (0.42f, 1), (0.70f, 1.1f) })
        foreach (var side in sides)
            Pumpkin(RailAt(t, side).At + new Vector3(-side * 0.6f, 0.6f * size, 0) * scale, size, -1);
        Pumpkin(new Vector3(0, hull.Deck(0.15f) + 1.7f * scale, hull.Z(0.16f)), 2.9f, -1);
        var vine = new Skin(0x46702c);
        // The vine makes over six waves along the ship, so its 22 pieces leave only three or four
        // to a wave; with fewer it would turn jagged.
        foreach (var side in sides)
            made.Tube(
                q => RailAt(Noise.Lerp(0.03f, 0.95f, q), side).At + new Vector3(0, 0.25f + 0.4f * MathF.Sin(q * 40), 0) * scale,
                _ => 0.2f * scale,
                22,
                4,
                vine
            );
    }

    void SetGems()
    {
        for (var i = 0; i < 9; i++)
            foreach (var side in sides)
            {
                // Nine stations, 0.105 apart, reach from 0.07 to 0.91.
                var (at, @out) = RailAt(0.07f + i * 0.105f, side);
                made.Bar(
                    at - new Vector3(0, 0.2f * scale, 0),
                    at + (@out * 0.9f + new Vector3(0, 0.5f, 0)) * scale,
                    0.8f * scale,
                    0.03f,
                    6,
                    Lamp(0.9f),
                    hasEnds: false
                );
            }
    }

    /// Leather between long fingers, swept back.
    void SpreadWings()
    {
        var (leather, finger) = (new Skin(ship.Sail, Gloss: 0.25f), new Skin(ship.Carving ?? ship.Trim, Gloss: 0.6f));
        foreach (var side in sides)
        {
            var (root, _) = RailAt(0.66f, side);
            // At reach 0 the whole of u falls on one point near the root. At reach 1 the edge runs
            // from 8.4 out and 10.5 up to 5.8 out and 4 up, ending 11.5 astern. The root of
            // `reach` makes the backward sweep strongest close to the body.
            Vector3 Tip(float u, float reach) =>
                root + new Vector3(side * reach * (8.4f - 2.6f * u), reach * (10.5f - 6.5f * u), 1.5f - u * 13 * MathF.Sqrt(reach)) * scale;
            // The edge is at full reach where the sine is zero, at u = 0, 0.25, 0.5, 0.75 and 1,
            // and cut in by a fifth between. The fingers below run along these same five lines, so
            // the factor 4 and the loop belong together.
            made.Sheet(
                ship.Detail > 0 ? 16 : 8,
                3,
                (u, v) => Tip(u, v * (1 - 0.2f * MathF.Abs(MathF.Sin(u * 4 * MathF.PI)))),
                (u, _) => leather.Tinted(0.8f + 0.25f * MathF.Abs(MathF.Cos(u * 4 * MathF.PI)))
            );
            for (var i = 0; i <= 4; i++)
                made.Tube(q => Tip(i / 4f, q) + new Vector3(0, 0.15f, 0), q => (0.42f - 0.3f * q) * scale, 5, 5, finger);
        }
    }

    void CurlTail()
    {
        var (skin, fin) = (Carved, new Skin(ship.Trim, Gloss: 0.7f));
        // The tail swings 3.6 astern at about 0.63 of its length and then comes back to 2.2, which
        // makes the curl. The sway is multiplied by q, so the root stays in the middle of the
        // transom.
        Vector3 Path(float q) =>
            hull.Transom(hull.Sheer(0) * 0.7f, 0)
            + new Vector3(MathF.Sin(q * 4.5f) * 1.3f * q, q * 7.5f - 2.5f * q * q, -MathF.Sin(q * 2.5f) * 3.6f) * scale;
        made.Tube(Path, q => Noise.Lerp(1.3f, 0.25f, q) * scale, 12, 8, skin);
        // The fins reach back less and less towards the tip, from about 1.8 to 0.5.
        for (var q = 0.12f; q < 0.95f; q += 0.11f)
            made.Bar(Path(q), Path(q) + new Vector3(0, 0.6f, -1.7f * (1.2f - q)) * scale, 0.34f * scale, 0.02f, 4, fin);
        foreach (var side in sides)
            made.Triangle(
                Path(1) + new Vector3(side * 1.5f, 0.4f, 0) * scale,
                Path(1) + new Vector3(0, 2.4f, 0.5f) * scale,
                Path(0.93f),
                fin
            );
    }

    /// Two roofs with raised corners over the quarterdeck.
    void RaisePagoda()
    {
        var (t, roof) = (ship.QuarterdeckTo * 0.52f, new Skin(ship.Trim, Surface.Tiles, 0.1f));
        // `half` rests on the beam and sets the plan, while heights use `scale`; a broad ship gets
        // a broader pagoda, not a taller one.
        var (deck, half) = (new Vector3(0, hull.Deck(t) + 0.1f, hull.Z(t)), ship.Beam * 0.36f);
        made.Box(deck + new Vector3(0, 1.5f, 0) * scale, new Vector3(half * 0.72f, 1.5f * scale, half * 0.72f), new Skin(ship.Inside));
        foreach (var (y, size) in new[] { (3f, 1.25f), (4.7f, 0.85f) })
        {
            made.Sheet(
                8,
                3,
                (u, v) =>
                {
                    var (x, z) = Square(u);
                    // Is 1 at the corners and 0 at the middles of the sides, so only corners are
                    // lifted, by 0.7 at the eaves and nothing at the top.
                    var corner = MathF.Abs(x * z);
                    var share = Noise.Lerp(1, 0.3f, v);
                    return deck
                        + new Vector3(
                            x * half * size * share,
                            (y + (1 - MathF.Pow(1 - v, 1.7f)) * 1.3f + corner * (1 - v) * 0.7f) * scale,
                            z * half * size * share
                        );
                },
                (_, v) => roof.Tinted(0.85f + 0.3f * v)
            );
            // The roof ends 1.3 above its eaves with a hole 0.3 of its size; this block, at 0.34,
            // plugs it.
            made.Box(deck + new Vector3(0, y + 1.3f, 0) * scale, new Vector3(half * size * 0.34f, 0.5f * scale, half * size * 0.34f), gold);
        }
        made.Bar(deck + new Vector3(0, 6, 0) * scale, deck + new Vector3(0, 8, 0) * scale, 0.4f * scale, 0.04f, 6, gold);

        // Round a square: its corners and the middles of its sides.
        static (float, float) Square(float u)
        {
            // The path has eight points, which is why the roofs use eight columns. At u = 1 the
            // remainder turns 8 into 0 and closes the square.
            var i = (int)MathF.Round(u * 8) % 8;
            ReadOnlySpan<float> x = [1, 1, 0, -1, -1, -1, 0, 1],
                z = [0, 1, 1, 1, 0, -1, -1, -1];
            return (x[i], z[i]);
        }
    }

    /// The ship's sign on a round field in the middle of the quarterdeck. It follows the deck's slope.
    void PaintDeck()
    {
        // Ahead of the poop, where there is one.
        var (from, to) = (ship.Poops > 0 ? hull.PoopFrom(1) : 0, ship.QuarterdeckTo);
        // The circle must fit both ways, so the smaller limit wins. With beam 8, length 30 and a
        // stretch from 0 to 0.3, it is 2.48 from the beam, not 3.96 from the length.
        var (middle, radius) = (Noise.Lerp(from, to, 0.56f), MathF.Min(ship.Beam * 0.31f, (to - from) * 0.44f * ship.Length));
        Vector3 OnDeck(float across, float along, float above)
        {
            // Stations are shares of the ship's length, so the distance along the deck is divided
            // by it.
            var t = middle + along * radius / ship.Length;
            return new(across * radius, hull.Deck(t) + 0.28f + above, hull.AtHeight(t, hull.Deck(t), 1).Z);
        }
        made.Sheet(20, 3, (u, v) => OnDeck(v * MathF.Sin(u * MathF.Tau), v * MathF.Cos(u * MathF.Tau), 0), new Skin(ship.Flag));
        // The sign is drawn into another part, 0.05 above the field so that the two do not
        // coincide.
        made.Part("Sails");
        made.Sheet(
            4,
            4,
            (u, v) => OnDeck((u - 0.5f) * 1.5f, (0.5f - v) * 1.5f, 0.05f),
            (_, _) => new Skin(ship.FlagInk, Surface.Emblem, ship.InkGlow, CellOf(ship.Emblem)),
            (u, v) => new Vector2(u, v)
        );
        made.Part("Rig");
    }

    /// Striped cloth over the quarterdeck.
    void SpreadAwning()
    {
        const int stripes = 8;
        var (from, to) = (hull.Z(0.02f), hull.Z(ship.QuarterdeckTo - 0.05f));
        for (var i = 0; i < stripes; i++)
        {
            // A stripe's high edge is worked out as the next one's low edge, so the stripes meet
            // without gaps.
            float low = Noise.Lerp(from, to, i / (float)stripes),
                high = Noise.Lerp(from, to, (i + 1f) / stripes);
            var skin = new Skin(i % 2 == 0 ? ship.Flag : ship.Sail, Gloss: 0.05f);
            // The height is read once, at the stripe's middle, so the cloth stays level within a
            // stripe and follows the rail in steps.
            var cover = hull.Rail(Noise.Lerp(0.02f, ship.QuarterdeckTo - 0.05f, (i + 0.5f) / stripes));
            made.Sheet(
                ship.Detail > 0 ? 4 : 2,
                1,
                (u, v) =>
                    new Vector3(
                        (2 * u - 1) * ship.Beam * 0.40f,
                        cover + (1.5f + 1.2f * MathF.Cos((2 * u - 1) * 1.4f)) * scale,
                        Noise.Lerp(low, high, v)
                    ),
                skin
            );
        }
    }

    /// A line of lights from the bowsprit over the mastheads to the stern, and one along each rail.
    void HangLanterns()
    {
        // Nine lanterns a side between 0.05 and 0.93; the lowest detail takes every third and
        // keeps them spread over the same rail.
        for (var i = 0; i < 9; i += ship.Detail > 0 ? 1 : 3)
            foreach (var side in sides)
            {
                var (at, @out) = RailAt(0.05f + i * 0.11f, side);
                var lamp = at + (@out * 0.35f + new Vector3(0, 0.9f, 0)) * scale;
                if (ship.Detail > 1)
                    made.Bar(at, lamp, 0.08f * scale, 0.08f * scale, 4, gold, hasEnds: false);
                made.Bar(lamp, lamp + new Vector3(0, 0.9f * scale, 0), 0.3f * scale, 0.5f * scale, 6, Lamp(1), hasEnds: false);
            }
    }

    void HangShields()
    {
        uint[] colours = [ship.Flag, ship.FlagInk, ship.Trim];
        for (var i = 0; i < 12; i++)
            foreach (var side in sides)
            {
                var (at, @out) = RailAt(0.14f + i * 0.062f, side);
                var middle = at + (@out * 0.3f - new Vector3(0, 0.2f, 0)) * scale;
                made.Bar(middle, middle + @out * 0.22f * scale, 1.1f * scale, 1 * scale, 10, new Skin(colours[i % 3], Gloss: 0.4f));
                // The boss starts in the same plane as the shield but reaches 0.5 out against
                // 0.22, so it shows in front.
                if (ship.Detail > 1)
                    made.Bar(middle, middle + @out * 0.5f * scale, 0.36f * scale, 0.2f * scale, 6, gold);
            }
    }

    /// Crates, bales and barrels wherever there is room in the waist.
    void StowCargo()
    {
        uint[] bales = [0xc9a05a, 0xb5532f, 0x4f7a6a, 0xe6d3a4, 0x8a5f3a];
        for (var i = 0; i < 16; i++)
        {
            // i / 2 is a whole number, so two pieces share a station, one to each side: 16 pieces
            // fill eight stations from 0.37 to 0.685. `half` also enters the height below, which
            // makes larger pieces sit higher.
            var (t, half) = (0.37f + i / 2 * 0.045f, (0.75f + 0.35f * Noise.Chance(i, 91)) * scale);
            var at = new Vector3(
                (i % 2 * 2 - 1) * ship.Beam * (0.20f + 0.08f * Noise.Chance(i, 92)),
                hull.Deck(t) + half + 0.1f,
                hull.Z(t)
            );
            var skin = new Skin(bales[i % bales.Length], i % 3 == 0 ? Surface.Plain : Surface.Planks);
            // Pieces 4, 9 and 14 become barrels and the others boxes.
            if (i % 5 == 4)
                made.Bar(at - new Vector3(0, half, 0), at + new Vector3(0, half * 1.2f, 0), half * 0.8f, half * 0.8f, 8, skin);
            else
                made.Box(at, new Vector3(half, half * (i % 4 == 1 ? 1.6f : 1), half * 1.1f), skin, 0.2f * Noise.Chance(i, 93));
        }
    }

    /// What sits on top of the tallest mast.
    void DressMasthead(in Mast mast)
    {
        var top = mast.At(1.03f);
        if (ship.Has(Fittings.MastSkull))
        {
            Skull(top, 1.7f, -1);
            // Moves the base up, so that a crown worn together with the skull sits on it and not
            // inside it.
            top += new Vector3(0, 2 * scale, 0);
        }
        if (!ship.Has(Fittings.Crown))
            return;
        var crown = new Skin(0xf0c04a, Gloss: 0.85f);
        made.Bar(top, top + new Vector3(0, 0.8f * scale, 0), 1.35f * scale, 1.5f * scale, 12, crown);
        // At the lowest detail every second point is left out. The angle still uses eighths, so
        // the remaining four stay evenly spaced.
        for (var i = 0; i < 8; i += ship.Detail > 0 ? 1 : 2)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            // The points start at 0.7, inside the band that ends at 0.8, so that they grow out of
            // it.
            var foot = top + new Vector3(sin * 1.4f, 0.7f, cos * 1.4f) * scale;
            made.Bar(foot, foot + new Vector3(sin * 0.35f, 1.5f, cos * 0.35f) * scale, 0.45f * scale, 0.04f, 4, crown);
        }
        Ball(top + new Vector3(0, 1.2f * scale, 0), 0.7f, 0.8f, 0.7f, new Skin(ship.Flag, Gloss: 0.6f));
    }
}
