/*
 * Draws a harbour's quay, piers, boats, moles and lighthouse in the town's own coordinates. Two
 * meshes are filled side by side: `made` is what is seen, `hull` is what ships run into, kept as
 * plain boxes from -3 to 3 in height. `Put` and `made.In` move only `made`, so hull boxes,
 * clearings and lamps need town coordinates even where the thing itself is drawn inside `Put`. The
 * calls belong in the plan that the constructor runs, because it then carries the lamps into the
 * world and finishes both meshes.
 */
namespace Harrowdeep.Content;

/// What stands in the water or lies on it.
sealed partial class HarbourTown
{
    /// <summary>
    /// `Boat` takes the remainder by this array's length, so a paint of 22 gives entry 2, but a
    /// negative paint would index out of range.
    /// </summary>
    static readonly uint[] paints = [0x3f6f8f, 0xb8452f, 0x2f7f6f, 0xd8a24a, 0x6a4a7a];

    public void Quay(float half = 33)
    {
        // Boxes take a centre and half sizes: this one reaches from -2.4 to 2.6 in height and from
        // -5.9 to -3.3 in z.
        made.Box(new(0, 0.1f, -4.6f), new(half, 2.5f, 1.3f), masonry);
        made.Box(new(0, 2.62f, -4.4f), new(half + 0.4f, 0.16f, 1.7f), masonry.Tinted(1.2f));
        // Steps of 6 under a radius of 8 make the circles overlap into one strip without gaps; a
        // step above 16 would leave holes between them.
        for (var x = -half; x <= half; x += 6)
            Clear(x, 0, 8);
        for (var x = 3 - half; x < half; x += 5.5f)
            made.Bar(new(x, 2.7f, -5.3f), new(x, 3.4f, -5.3f), 0.26f, 0.32f, 7, new Skin(0x2c2c33, Gloss: 0.5f));
    }

    /// Straight out from the quay, with goods on it and a lamp at its end.
    public void Pier(float x, float length, float half)
    {
        // The walk also brings the pier's hull box, so nothing is added to `hull` here.
        Walk(new(x, -5.5f), new(x, -5.5f - length), half);
        // Even numbers put crates on the low x side, odd ones barrels on the other, since `Goods`
        // chooses by the same number. The last lot stands at -9 - 2/3 of the length, which lies on
        // the boards only from a length of 10.5 upwards.
        for (var i = 0; i < 5; i++)
            Goods(x + (i % 2 == 0 ? -1 : 1) * half * 0.5f, -9 - i * length / 6, i);
        LampPost(new(x, Deck, -4.7f - length), isLight: true);
    }

    /// Boards on piles between two places over the water.
    public void Walk(Vector2 from, Vector2 to, float half)
    {
        // The Y of these vectors is the town's z. Taking Atan2 of x over z gives the turn that
        // lays a box's z axis along the walk: straight out to sea it is half a turn.
        var (middle, length, yaw) = ((from + to) / 2, Vector2.Distance(from, to), MathF.Atan2(to.X - from.X, to.Y - from.Y));
        made.Box(
            new(middle.X, Deck, middle.Y),
            new(half, 0.16f, length / 2),
            boards.Tinted(0.94f + 0.12f * Noise.Chance((int)from.X, (int)from.Y)),
            yaw
        );
        hull.Box(new(middle.X, 0, middle.Y), new(half, 3, length / 2), default, yaw);
        // The box's x axis after the turn, shortened by 0.1 so that the piles stand just inside
        // the edges.
        var side = new Vector2(MathF.Cos(yaw), -MathF.Sin(yaw)) * (half - 0.1f);
        // A length of 24 gives pairs at 1, 5.5, 10, 14.5, 19 and 23.5. Below a length of 1 the
        // loop doesn't run, so two equal places never lead to a division by zero.
        for (var far = 1f; far <= length; far += 4.5f)
            foreach (var at in new[] { Vector2.Lerp(from, to, far / length) + side, Vector2.Lerp(from, to, far / length) - side })
                Post(at.X, at.Y);
    }

    /// <summary>
    /// Draws through the field `made`, so a call inside `Put` takes its x and z from that place,
    /// while a call outside takes the town's.
    /// </summary>
    public void Post(float x, float z, float top = 3.4f) =>
        made.Bar(new(x, -4.5f, z), new(x, top, z), 0.28f, 0.26f, 6, plain with { Rgb = 0x5a4028 }, false);

    /// A house on a platform over the water.
    public void OnPiles(Plot plot)
    {
        var (width, depth) = (plot.Width + 1.2f, plot.Depth + 1.2f);
        var yaw = plot.Turn * MathF.PI / 180;
        Put(new(plot.X, 0, plot.Z), plot.Turn, made =>
        {
            foreach (var x in new[] { -width, width })
            foreach (var z in new[] { -depth, depth })
                Post(x * 0.9f, z * 0.9f, 3);
            made.Box(new(0, Deck, 0), new(width, 0.16f, depth), boards.Tinted(0.85f));
            made.Box(new(-width * 0.9f, 4.6f, -depth * 0.9f), new(0.28f, 0.4f, 0.28f), lamp);
        });
        // Outside `Put`, because `hull` doesn't follow the turn set there; hence the plot's own
        // place and a yaw in radians, where `Put` takes degrees.
        hull.Box(new(plot.X, 0, plot.Z), new(width, 3, depth), default, yaw);
        // `House` places and turns itself by the plot, so calling it inside `Put` would move it
        // twice. It also turns the walls a little at random, for which the platform's 1.2 of
        // margin leaves room.
        House(plot, Deck + 0.1f);
    }

    /// A rowing boat, or at a greater size the hull of a ship: five metres long at 1.
    public void Boat(Vector3 at, float turn, float size = 1, int paint = 0, float heel = 0) =>
        Put(at, turn, made => made.In(Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationZ(heel), () =>
            {
                // Is 1 amidships and 0 at both ends. The Max keeps a rounding error at the ends
                // from giving Pow a negative base, which would answer NaN.
                static float Width(float along) => MathF.Pow(MathF.Max(0, 1 - along * along), 0.55f);
                // The colour test compares two conditions: a small boat has the fixed colour on
                // its rims and paint below, a ship has paint on its rims and the fixed colour
                // below.
                made.Sheet(
                    10,
                    6,
                    (u, v) =>
                    {
                        // u runs from end to end, v from one rim under the keel to the other.
                        float along = 2 * u - 1,
                            round = (v - 0.5f) * MathF.PI;
                        // Amidships the rims are at x ±0.95 and y 0.25, and the keel at y -0.4; at
                        // the ends all points of v meet at y 0.55, z ±2.6.
                        return new(
                            0.95f * MathF.Sin(round) * Width(along),
                            0.25f - 0.65f * MathF.Cos(round) * Width(along) + 0.3f * along * along,
                            along * 2.6f
                        );
                    },
                    (_, v) => boards with { Rgb = MathF.Abs(v - 0.5f) > 0.34f == size < 1.5f ? 0xd8a94f : paints[paint % paints.Length] }
                );
                // `Sloop` passes 1.9 times its size, so one below about 0.79 would get the rowing
                // boat's bench instead of a deck.
                if (size < 1.5f)
                {
                    made.Box(new(0, 0.15f, 0), new(0.8f, 0.05f, 0.18f), new Skin(0xb98a4e));
                    return;
                }
                made.Sheet(
                    8,
                    2,
                    (u, v) => new((2 * v - 1) * 0.76f * Width(2 * u - 1), 0.04f + 0.25f * (2 * u - 1) * (2 * u - 1), (2 * u - 1) * 2.25f),
                    boards.Tinted(0.95f)
                );
                foreach (var z in new[] { -1.3f, 0.1f, 1.4f })
                    made.Box(new(0, 0.13f, z), new(0.8f, 0.05f, 0.1f), boards.Tinted(0.6f));
            }));

    /// A fishing boat under a sail of its own colour.
    public void Sloop(float x, float z, float turn, int paint, float size = 1)
    {
        Boat(new(x, 0.5f * size, z), turn, 1.9f * size, paint);
        // The rig has the hull's place and turn but not its factor of 1.9, so its measures are
        // metres at size 1.
        Put(new(x, 0.5f * size, z), turn, made => made.In(Matrix4x4.CreateScale(size), () =>
            {
                var cloth = new Skin(Style.Awnings[paint % Style.Awnings.Length], Surface.Sail);
                made.Bar(new(0, 0, 0.8f), new(0, 9.4f, 0.8f), 0.14f, 0.07f, 5, boards.Tinted(0.7f), false);
                made.Bar(new(0, 1.9f, 0.8f), new(0.9f, 2.1f, -3.9f), 0.09f, 0.07f, 5, boards.Tinted(0.7f), false);
                // v = 0 lies along the boom and v = 1 draws all of u together at the mast, at
                // height 9. The sine is zero at the mast and almost zero at the boom's end, so the
                // cloth bellies only between them.
                made.Sheet(
                    4,
                    4,
                    (u, v) =>
                        new(0.9f * u * (1 - v) + 0.7f * MathF.Sin(u * 3.1f) * (1 - v), Noise.Lerp(2.1f, 9, v), 0.7f - 4.5f * u * (1 - v)),
                    (_, v) => v is > 0.3f and < 0.6f ? cloth with { Rgb = 0xf4ecd8 } : cloth
                );
                made.Sheet(
                    3,
                    3,
                    (u, v) => new(0.4f * MathF.Sin(u * 3.1f) * (1 - v), Noise.Lerp(1.4f, 7.6f, v), 1 + 3.4f * u * (1 - v)),
                    new Skin(0xf4ecd8, Surface.Sail)
                );
                made.Box(new(0, 1, -2.2f), new(0.6f, 0.4f, 0.6f), boards);
            }));
    }

    /// A wall of rocks and hewn stone through the places given.
    public void Mole(float half, float top, params ReadOnlySpan<Vector2> places)
    {
        // Each pair of neighbours makes one stretch; fewer than two places make nothing.
        for (var i = 1; i < places.Length; i++)
        {
            var (from, to) = (places[i - 1], places[i]);
            var (middle, length, yaw) = ((from + to) / 2, Vector2.Distance(from, to), MathF.Atan2(to.X - from.X, to.Y - from.Y));
            // Reaches from -4 up to `top`, whatever its value: at 3 the centre is -0.5 and the
            // half height 3.5. The extra 0.4 of `half` at each end lets stretches overlap where
            // the wall bends.
            made.Box(new(middle.X, top / 2 - 2, middle.Y), new(half, top / 2 + 2, length / 2 + half * 0.4f), masonry, yaw);
            made.Box(new(middle.X, top + 0.1f, middle.Y), new(half + 0.2f, 0.14f, length / 2 + half * 0.4f), masonry.Tinted(1.2f), yaw);
            // One wider on each side than the wall, to take in part of the boulders along it.
            hull.Box(new(middle.X, 0, middle.Y), new(half + 1, 3, length / 2), default, yaw);
            var side = new Vector2(MathF.Cos(yaw), -MathF.Sin(yaw)) * (half + 0.7f);
            for (var far = 0f; far < length; far += 2.7f)
                foreach (var way in new[] { -1, 1 })
                    Boulder(
                        Vector2.Lerp(from, to, far / length) + side * way,
                        1.2f + 0.9f * Noise.Chance((int)far, i, way + 1),
                        (int)far + i * 31 + way
                    );
        }
    }

    /// What ships run into where a plan puts something of its own.
    public void Solidify(float x, float z, float halfWidth, float halfLength) =>
        hull.Box(new(x, 0, z), new(halfWidth, 3, halfLength), default);

    void Boulder(Vector2 at, float size, int seed) =>
        made.Blob(
            new(at.X, 0.2f, at.Y),
            new(size, size * 0.8f, size),
            6,
            4,
            v => new Skin(Skin.Mix(land.Biome.DarkStone, land.Biome.Stone, v), Gloss: 0.1f),
            0.45f,
            seed
        );

    /// Rocks with a round platform of stone, for what stands at a mole's end. Answers its foot; the platform is `Platform` higher.
    public Vector3 Head(float x, float z)
    {
        var at = new Vector3(x, MathF.Max(Ground(x, z), 1.5f), z);
        // Seven steps of 0.9 radians end at 5.4, which leaves a last gap of 0.88, so the ring
        // looks even.
        for (var i = 0; i < 7; i++)
            made.Blob(
                at + new Vector3(6 * MathF.Cos(i * 0.9f), -1.5f, -6 * MathF.Sin(i * 0.9f)),
                new(4.5f, 3.2f, 4.5f),
                8,
                6,
                v => new Skin(Skin.Mix(land.Biome.DarkStone, land.Biome.Stone, v), Gloss: 0.1f),
                0.5f,
                i
            );
        made.Bar(at - new Vector3(0, 2, 0), at + new Vector3(0, Platform, 0), 6.2f, 5.4f, 12, masonry);
        // The foot is at 1.5 or higher, so Y is set back to 0 to keep this box at the height of
        // the others.
        hull.Box(at with { Y = 0 }, new(8, 3, 8), default);
        // Needs `Content.` because `House` alone means this class's method. Built directly, it
        // takes no number from `houses` and so leaves the other houses' looks alone.
        Content.House.Build(made, Style, at + new Vector3(6, 1.2f, 4.2f), 0.5f, new(2.6f, 2.1f, 3.2f), 5);
        return at;
    }

    public void Lighthouse(float x, float z)
    {
        var at = Head(x, z);
        Vector3 Up(float y) => at + new Vector3(0, y, 0);
        // Each piece starts where the last one ended, with the same radius, so the taper has no
        // steps. The first starts 0.2 below the platform's top, the last ends at 21.4, inside the
        // gallery.
        for (var i = 0; i < 6; i++)
            made.Bar(
                Up(2.2f + i * 3.2f),
                Up(5.4f + i * 3.2f),
                Noise.Lerp(3, 1.9f, i / 6f),
                Noise.Lerp(3, 1.9f, (i + 1) / 6f),
                14,
                new Skin(i % 2 == 0 ? 0xf6efe2u : Style.Stripe, Gloss: 0.2f),
                false
            );
        var iron = new Skin(0x2c3a4c);
        made.Bar(Up(21.3f), Up(21.7f), 3, 3, 14, iron);
        made.Bar(Up(21.7f), Up(24.3f), 1.45f, 1.45f, 8, lamp);
        for (var i = 0; i < 8; i++)
        {
            var away = new Vector3(MathF.Cos(i * MathF.PI / 4), 0, MathF.Sin(i * MathF.PI / 4));
            made.Bar(Up(21.7f) + away * 1.55f, Up(24.3f) + away * 1.55f, 0.1f, 0.1f, 4, iron, false);
            made.Bar(Up(21.7f) + away * 2.8f, Up(22.6f) + away * 2.8f, 0.06f, 0.06f, 4, iron, false);
        }
        made.Bar(Up(24.3f), Up(26.6f), 2.1f, 0.1f, 12, new Skin(Style.Stripe, Gloss: 0.4f));
        // The middle of the glass, which spans 21.7 to 24.3.
        Lamps.Add(Up(23));
    }
}
