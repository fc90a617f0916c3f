/*
 * Gives the colour of a point on a solid triangle. Paint blends the triangle's three corners at
 * the pixel, lays pattern, cliff or sign over the colour, then adds sunlight, sky light, lamps and
 * shine, and sends the sum through the weather. Shadows come from a second raster, seen from the
 * sun and made once in the constructor, which Free reads for solids here and for the sea as well.
 * The corners' spare numbers change their meaning with the surface, so a new kind of surface has
 * to be checked in Pattern, Light and Shine.
 */
namespace Harrowdeep.Content;

/// Paints what stands in a picture: planks, cloth, tiles and leaves in sun, shade and lamplight.
sealed class Surfaces
{
    /// <summary>
    /// Painted on first use and then kept; Lazy lets the parallel rows ask for it at the same time.
    /// </summary>
    static readonly Lazy<Texture> signs = new(Emblems.Paint);

    readonly Weather weather;
    readonly Things things;
    readonly Eye sun;
    readonly Raster shade;
    readonly int shadowPixels;

    /// <summary>
    /// The things must be finished before this, as their arrays are empty until then.
    /// </summary>
    public Surfaces(Weather weather, Things things, Vector3 middle, float reach, int shadowPixels)
    {
        (this.weather, this.things, this.shadowPixels) = (weather, things, shadowPixels);
        sun = Eye.OfSun(weather.TowardsSun, middle, reach, shadowPixels);
        shade = new Raster(sun, things, static (_, _) => true);
    }

    /// Signs are cut out of their squares.
    public static bool IsHole(Things.Corner corner, Vector2 uv) => SignAt(corner.Glow, uv) < 0.42f;

    /// The light that comes from a pixel's triangle, or null when the water hides it.
    public Vector3? Paint(Raster raster, int triangle, float x, float y, Eye eye)
    {
        var shares = raster.Shares(triangle, x, y, out _);
        // Triangles are numbered from 1, because 0 marks a pixel without a hit: number 5 has its
        // corners at 12, 13 and 14.
        var t = (triangle - 1) * 3;
        ref readonly var a = ref things.Corners[things.Triangles[t]];
        ref readonly var b = ref things.Corners[things.Triangles[t + 1]];
        ref readonly var c = ref things.Corners[things.Triangles[t + 2]];
        var at = a.At * shares.X + b.At * shares.Y + c.At * shares.Z;
        // The caller lets the sea fill the share of a sample that gets null.
        if (at.Y < 0)
            return null;
        var way = at - eye.Place;
        var far = way.Length();
        var normal = Vector3.Normalize(a.Normal * shares.X + b.Normal * shares.Y + c.Normal * shares.Z);
        // Cloth is seen from both sides, so the normal is turned towards the eye.
        if (Vector3.Dot(normal, way) > 0)
            normal = -normal;
        var colour = a.Colour * shares.X + b.Colour * shares.Y + c.Colour * shares.Z;
        var uv = a.Uv * shares.X + b.Uv * shares.Y + c.Uv * shares.Z;
        var open = a.Shade * shares.X + b.Shade * shares.Y + c.Shade * shares.Z;
        // On land with an ink, Glow tells how rocky the ground is, and Uv.X and Ink hold the two
        // colours of the stone.
        if (a.Surface == Surface.Land && a.Ink > 0)
            colour = Cliff(colour, a, a.Glow * shares.X + b.Glow * shares.Y + c.Glow * shares.Z, at);
        colour *= Pattern(a, uv, at, eye.PixelAt(far));
        // The sign fills 0.62 of the flag's height: uv.Y from 0.19 to 0.81 is stretched to 0 to 1,
        // and beyond that SignAt gives 0.
        if (
            a.Surface == Surface.Flag
            && SignAt(a.Glow, (uv - new Vector2(0.46f, 0.5f)) * new Vector2(1.62f, 1) / 0.62f + new Vector2(0.5f)) > 0.5f
        )
            colour = Tone.Light(a.Ink);
        var light = Light(at, normal, open, a.Surface);
        var shown = colour * light + Shine(a, colour, normal, way / far);
        // Added after the light, so that windows shine in full shade too.
        if (a.Surface == Surface.Glass)
            shown += colour * a.Glow * LampStrength;
        return weather.Through(shown, way / far, far);
    }

    /// Brightness of lit windows.
    public float LampStrength = 2;

    /// 1 in the sun, 0 in shadow.
    public float Free(Vector3 at)
    {
        var seen = sun.See(at);
        var (x, y) = ((int)seen.X, (int)seen.Y);
        // Outside the sun's raster all counts as sunlit. The border of one pixel leaves room for
        // the neighbours read below.
        if (x < 1 || y < 1 || x >= shadowPixels - 1 || y >= shadowPixels - 1)
            return 1;
        var free = 0f;
        // Looks at the pixel and its eight neighbours, which softens the edge: six free out of
        // nine give 0.67. The slack of 0.25 keeps a surface from shading itself.
        for (var i = 0; i < 9; i++)
            if (shade.Nearness[(y + i / 3 - 1) * shadowPixels + x + i % 3 - 1] < seen.Z + 0.25f)
                free++;
        return free / 9;
    }

    Vector3 Light(Vector3 at, Vector3 normal, float open, Surface surface)
    {
        var isThin = surface is Surface.Sail or Surface.Emblem or Surface.TornEmblem or Surface.Flag or Surface.Pennant or Surface.Leaves;
        var facing = Vector3.Dot(normal, weather.TowardsSun);
        // The point is moved off its surface before the shadow is looked up. Thin things move to
        // the side where the sun stands, or their own cloth would cut off the light that should
        // glow through.
        var free = Free(at + normal * (isThin ? MathF.Sign(facing) * 0.4f : 0.15f) + weather.TowardsSun * 0.2f);
        var direct = MathF.Max(facing, 0) * free;
        // Cloth glows when the sun stands behind it.
        if (isThin)
            direct = direct * 0.9f + 0.14f * (facing * 0.5f + 0.5f) * (0.6f + 0.4f * free) + 0.62f * MathF.Max(-facing, 0) * free;
        // Both branches give the same horizon light at normal.Y = 0, so no edge shows where a
        // surface turns from up to down.
        var around =
            normal.Y > 0
                ? Vector3.Lerp(weather.Horizon * 0.75f, weather.SkyLight, normal.Y)
                : Vector3.Lerp(weather.Horizon * 0.75f, weather.Ground, -normal.Y);
        // A hidden corner loses all of the light around it but at most 45 % of the sun, which Free
        // has judged already.
        var light = weather.Sun * direct * (0.55f + 0.45f * open) + around * open;
        foreach (var (lamp, colour, range) in things.Lamps)
        {
            var way = lamp - at;
            // Falls to exactly 0 at the lamp's range: at half the range near is 0.75, and its
            // square 0.56.
            var near = 1 - way.LengthSquared() / (range * range);
            if (near > 0)
                light += colour * (near * near * (0.35f + 0.65f * MathF.Max(0, Vector3.Dot(normal, Vector3.Normalize(way)))));
        }
        return light;
    }

    /// <summary>
    /// Gloss below 0.3 gives nothing. Above 0.7 the surface behaves like metal: its highlight takes
    /// its own colour and it mirrors the sky.
    /// </summary>
    Vector3 Shine(in Things.Corner corner, Vector3 colour, Vector3 normal, Vector3 way)
    {
        if (corner.Gloss < 0.3f || corner.Surface is Surface.Emblem or Surface.TornEmblem or Surface.Flag)
            return Vector3.Zero;
        var mirrored = Vector3.Reflect(way, normal);
        var sunny = MathF.Pow(MathF.Max(0, Vector3.Dot(mirrored, weather.TowardsSun)), 20 + 60 * corner.Gloss) * corner.Gloss * 1.4f;
        return weather.Sun * sunny * (corner.Gloss > 0.7f ? colour * 2.2f : Vector3.One)
            + (corner.Gloss > 0.7f ? colour * weather.Clear(mirrored) * 0.6f : Vector3.Zero);
    }

    /// Rock breaks through where the ground is steep, in beds that lie one over the other. Its colours lie beside the ground's own.
    static Vector3 Cliff(Vector3 ground, in Things.Corner corner, float rocky, Vector3 at)
    {
        var rough = Noise.Layers(at.X * 0.22f + 400, at.Z * 0.22f + at.Y * 0.3f + 400, 4, 8);
        var share = Noise.Step(0.43f, 0.55f, rocky + (rough - 0.5f) * 0.8f);
        if (share <= 0)
            return ground;
        // A bed is 1 / 0.36, about 2.8 m high; the same noise that picks the rock bends the beds.
        var beds = at.Y * 0.36f + rough * 1.1f;
        var bed = beds - MathF.Floor(beds);
        var stone = Vector3.Lerp(Tone.Light((uint)corner.Uv.X), Tone.Light(corner.Ink), Noise.Step(0.3f, 0.7f, rough));
        return Vector3.Lerp(ground, stone * (0.66f + 0.34f * Noise.Step(0, 0.25f, bed) + 0.14f * Noise.Step(0.6f, 0.9f, bed)), share);
    }

    /// Seams and grain; they fade where a pixel holds several.
    static float Pattern(in Things.Corner corner, Vector2 uv, Vector3 at, float pixel)
    {
        // Measures how near v lies to a seam, in spacings. The line is gone once a pixel covers
        // half a spacing: for planks at 2.2 per metre, from about 0.23 m on.
        float Line(float v, float perMetre, float width) =>
            Math.Clamp(1 - pixel * perMetre * 2, 0, 1)
            * Noise.Step(width, 0, MathF.Min(v * perMetre - MathF.Floor(v * perMetre), 1 - v * perMetre + MathF.Floor(v * perMetre)));
        switch (corner.Surface)
        {
            case Surface.Planks:
                var row = MathF.Floor(uv.Y * 2.2f);
                // Boards are 6.25 m long, and each row is shifted by its own chance so that their
                // ends don't line up.
                return (
                        1
                        + (Noise.Chance((int)row, (int)MathF.Floor(uv.X * 0.16f + Noise.Chance((int)row) * 7)) - 0.5f)
                            * 0.34f
                            * Math.Clamp(1 - pixel * 3, 0, 1)
                    )
                    * (1 - 0.42f * Line(uv.Y, 2.2f, 0.08f))
                    * (0.86f + 0.28f * Noise.Layers(uv.X * 0.5f + 50, uv.Y * 4 + 50, 3, 3));
            case Surface.Sail:
                return (1 - 0.16f * Line(uv.X, 0.55f, 0.06f))
                    * (1 - 0.13f * Line(uv.Y + 1.8f, 0.28f, 0.03f))
                    * (0.84f + 0.30f * Noise.Layers(uv.X * 0.4f + 50, uv.Y * 0.4f + 50, 4, 4));
            case Surface.Tiles:
                return 1 - 0.3f * Line(uv.Y, 2.4f, 0.2f);
            case Surface.Stone:
                return (1 - 0.25f * Line(uv.Y, 1.6f, 0.08f)) * (0.85f + 0.3f * Noise.Layers(uv.X + 50, uv.Y + 50, 3, 5));
            case Surface.Land or Surface.Leaves:
                // Goes by the place in the world, since Uv.X of land can hold a colour.
                return 0.66f + 0.68f * Noise.Layers(at.X * 0.35f + 400, at.Z * 0.35f + at.Y * 0.4f + 400, 4, 6);
            default:
                return 1;
        }
    }

    /// <summary>
    /// Gives how much of a sign covers a place of its square. Outside the square it is 0, which
    /// IsHole takes as a hole and a flag as bare cloth.
    /// </summary>
    static float SignAt(float glow, Vector2 uv)
    {
        if (uv.X < 0 || uv.Y < 0 || uv.X > 1 || uv.Y > 1)
            return 0;
        var picture = signs.Value;
        // Glow was a byte divided by 255 and is turned back into the number of a cell, eight to a
        // row: cell 10 lies in column 2 of row 1.
        var (cell, size) = ((int)MathF.Round(glow * 255), picture.Width / 8);
        var (x, y) = (cell % 8 * size + Math.Min(size - 1, (int)(uv.X * size)), cell / 8 * size + Math.Min(size - 1, (int)(uv.Y * size)));
        return y < picture.Height ? picture.Pixels[y * picture.Width + x] / 255f : 0;
    }
}
