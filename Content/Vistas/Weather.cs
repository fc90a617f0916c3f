/*
 * Computes the colour seen in any direction of the sky from a set of adjustable fields. Sky paints
 * from back to front: the clear gradient with its halo, stars and disc, northern lights, three
 * banks of clouds, then land on the horizon. Through fades distant things towards the clear sky
 * low in their direction, so haze and horizon agree. Directions have to be of unit length with Y
 * up, because their parts and dot products serve as heights and cosines.
 */
namespace Harrowdeep.Content;

/// The light and the air of a picture, and what the sky shows. Colours are amounts of light.
sealed class Weather
{
    public Vector3 TowardsSun = Vector3.Normalize(new(-0.4f, 0.5f, 0.6f)),
        Sun = new(2.1f, 1.75f, 1.3f);
    public Vector3 Zenith,
        Horizon,
        Ground = new(0.03f, 0.06f, 0.09f);

    /// Round the sun, low over the horizon.
    public Vector3 Halo;
    /// <summary>
    /// An exponent, so a greater value makes a narrower halo. At 3, the wide part keeps 0.42 of its
    /// strength 30 degrees from the sun, before it fades with height.
    /// </summary>
    public float HaloWidth = 3;

    /// Share of the light lost per metre.
    public float Haze = 0.0006f;

    public Vector3 CloudLight = Vector3.One,
        CloudShade = new(0.4f);
    public float Cloudiness = 0.5f,
        CloudSize = 1,
        CloudTurn;

    /// What the air mixes into them: the light over the horizon, unless the sun stands there and they would all burn.
    public Vector3? CloudAir;

    /// Half the sun's or the moon's width in radians.
    public float DiscSize = 0.02f;
    /// <summary>
    /// The disc then takes a colour of its own instead of Sun, but still stands at TowardsSun.
    /// </summary>
    public bool IsMoon;
    public float Stars;

    /// Northern lights: curtains of this light, violet at their upper hem.
    public Vector3 Aurora;

    /// Land on the horizon: how high, and in which light.
    public float FarLand;
    public Vector3 FarLandColour;

    public Vector3 Deep = new(0.004f, 0.035f, 0.055f),
        Shallow = new(0.02f, 0.20f, 0.20f);

    /// Water over sand, near the islands of the game's maps.
    public Vector3 Shoal = new(0.05f, 0.30f, 0.28f);

    /// Slopes of the waves; foam on their crests.
    public float Roughness = 0.10f,
        Horses;

    /// A direction by its heading and its height, in degrees.
    public static Vector3 Toward(float heading, float height) => Vector3.Transform(Vector3.UnitZ, Turn.Euler(-height, heading));

    public Vector3 SkyLight => (Zenith + Horizon) * 0.5f;

    /// What the air puts in front of distant things.
    public Vector3 Through(Vector3 colour, Vector3 direction, float far) =>
        Vector3.Lerp(colour, Clear(direction with { Y = MathF.Abs(direction.Y) * 0.2f }), 1 - MathF.Exp(-far * Haze));

    /// The sky without clouds.
    public Vector3 Clear(Vector3 direction)
    {
        var up = Math.Clamp(direction.Y, 0, 1);
        // The fourth power keeps the horizon's colour low: at a height of 0.16, about 9 degrees,
        // the mix is already half Zenith.
        var colour = Vector3.Lerp(Horizon, Zenith, 1 - MathF.Pow(1 - up, 4));
        // Cut at 0 because Pow answers NaN for a negative base with a fractional exponent; the
        // half of the sky away from the sun gets no halo.
        var near = MathF.Max(Vector3.Dot(direction, TowardsSun), 0);
        return colour + Halo * (MathF.Pow(near, HaloWidth * 2) * MathF.Exp(-up * 5) * 0.75f + MathF.Pow(near, HaloWidth * 12) * 0.6f);
    }

    /// <summary>
    /// Without isSharp, stars, disc and far land are left out and the clouds get half their layers
    /// of noise; northern lights stay.
    /// </summary>
    public Vector3 Sky(Vector3 direction, bool isSharp = true)
    {
        var colour = Clear(direction);
        var (up, near) = (MathF.Max(direction.Y, 0), Vector3.Dot(direction, TowardsSun));
        var turn = MathF.Atan2(direction.X, direction.Z);
        if (isSharp)
            colour += StarsAt(direction) + Disc(direction, near);
        if (Aurora != default)
            colour += Curtains(turn, up);
        colour = Clouds(colour, turn, up, near, isSharp);
        if (FarLand <= 0 || !isSharp)
            return colour;
        // The second row covers the first and looks nearer, with 0.85 of its own colour against
        // 0.45. Where the noise is under 0.40 the ridge is below 0 and the horizon stays open.
        for (var row = 0; row < 2; row++)
        {
            var ridge =
                FarLand * (Noise.Layers(turn * 5 + 40 + row * 13, row * 3.7f, 6, 70 + row) - 0.40f - row * 0.06f) * (1 + row * 0.3f);
            colour = Vector3.Lerp(
                colour,
                Vector3.Lerp(Clear(direction with { Y = 0 }), FarLandColour, 0.45f + 0.4f * row),
                Noise.Step(0, 0.0012f, ridge - up)
            );
        }
        return colour;
    }

    Vector3 Curtains(float turn, float up)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < 3; i++)
        {
            var fold = turn + 0.10f * MathF.Sin(turn * 9 + i * 2) + 0.05f * MathF.Sin(up * 30 + i);
            var hem = 0.055f + 0.045f * i + 0.05f * MathF.Sin(turn * (4.2f + i) + i * 1.9f);
            // Height above the hem in units of this curtain's own depth, so the fades below fit
            // all three.
            var rise = (up - hem) / (0.10f + 0.05f * i);
            if (rise <= 0)
                continue;
            // The noise runs fast along the fold and slowly with height, which draws it out into
            // upright rays.
            var rays = 0.35f + 0.65f * Noise.Layers(fold * 34 + 90, i * 7.3f + up * 1.5f, 3, 51 + i);
            var patches = Noise.Step(0.36f, 0.62f, Noise.Layers(fold * 3.1f + 40, i * 5.1f, 2, 61 + i));
            var light = Vector3.Lerp(Aurora, new(Aurora.Y * 0.55f, Aurora.X, Aurora.Y * 0.9f), Noise.Step(0.5f, 2.2f, rise));
            sum += light * (Noise.Step(0, 0.18f, rise) * MathF.Exp(-rise * 1.3f) * rays * patches);
        }
        return sum;
    }

    Vector3 Clouds(Vector3 behind, float turn, float up, float near, bool isSharp)
    {
        var layers = isSharp ? 6 : 3;
        var towardsSun = MathF.Atan2(TowardsSun.X, TowardsSun.Z) - turn;
        // One fixed direction just over the horizon serves all headings, so the halo tints the
        // clouds' air only if the sun stands there.
        var air = CloudAir ?? Clear(new(0, 0.02f, 1));
        for (var bank = 0; bank < 3; bank++)
        {
            // From small ones far out to great ones overhead.
            var (size, foot) = (CloudSize * (0.32f + 0.42f * bank), 0.006f + 0.022f * bank);
            var (x, y) = ((turn + CloudTurn + bank * 1.7f) / size + 60, (up - foot) / size);
            var body = Heap(x, y, bank, layers);
            if (body <= 0 || y < -0.1f)
                continue;
            // The second step cuts each bank off close above its foot, which gives the clouds flat
            // bases.
            var cover = Noise.Step(0, 0.10f, body) * Noise.Step(-0.03f, 0.04f, y);
            // Compares the density with that a little higher and towards the sun: thinner there
            // means lit. A body of 0.3 beside 0.2 gives 0.42 + 0.22 - 0.105 = 0.535.
            var lit = Math.Clamp(
                0.42f
                    + (body - Heap(x + 0.06f * Math.Clamp(towardsSun * 5, -1, 1), y + 0.07f, bank, Math.Min(layers, 4))) * 2.2f
                    - body * 0.35f,
                0,
                1
            );
            // Only thin edges near the sun glow; from a body of 0.22 on there is no rim.
            var rim = MathF.Pow(MathF.Max(near, 0), 10) * Noise.Step(0.22f, 0, body);
            var cloud = Vector3.Lerp(CloudShade, CloudLight, lit) + (Halo + Sun * 0.25f) * rim;
            // The farthest bank is 0.35 air, the nearest none. Cover stays below 1, so a bright
            // disc still shines through a little.
            behind = Vector3.Lerp(
                behind,
                Vector3.Lerp(air * 0.5f + cloud * 0.5f, cloud, 0.3f + 0.35f * bank),
                cover * (0.75f + 0.1f * bank)
            );
        }
        return behind;
    }

    /// <summary>
    /// Density of a bank at a point, with cloud where it is above 0. With Cloudiness 0.5 and all
    /// noise at 0.5, the foot comes to -0.01, just short of cloud.
    /// </summary>
    float Heap(float x, float y, int bank, int layers)
    {
        var tower = Noise.Layers(x * 1.1f, bank * 9.1f, 2, 31 + bank);
        // Folding the noise about its middle gives 1 at 0.5 and 0 at either end, which makes round
        // billows.
        var puffs = 1 - MathF.Abs(2 * Noise.Layers(x * 5.2f, y * 6.4f + 20, layers, 37 + bank) - 1);
        return tower * 1.5f
            - 1.16f
            + Cloudiness * 0.6f
            - MathF.Max(y, 0) * 0.95f
            + (Noise.Layers(x * 2.4f, y * 3.4f + 20, layers - 1, 41 + bank) - 0.5f) * 1.15f
            + (puffs - 0.75f) * 0.40f;
    }

    Vector3 StarsAt(Vector3 direction)
    {
        if (Stars <= 0 || direction.Y <= 0.02f)
            return Vector3.Zero;
        var (u, v) = (MathF.Atan2(direction.X, direction.Z) * 130, direction.Y * 130);
        var (i, j) = ((int)MathF.Floor(u), (int)MathF.Floor(v));
        if (Noise.Chance(i, j, 3) > 0.09f)
            return Vector3.Zero;
        // The centre keeps 0.2 away from the cell's borders, since neighbouring cells are not
        // asked. At that distance the glow is down to about 0.001, so no star looks cut off.
        var away = new Vector2(u - i - 0.2f - 0.6f * Noise.Chance(i, j, 4), v - j - 0.2f - 0.6f * Noise.Chance(i, j, 5)).Length();
        // The seventh power leaves few bright stars: a draw of 0.5 gives 0.19, a draw of 1 gives
        // 4.16.
        var bright = MathF.Pow(Noise.Chance(i, j, 6), 7) * 4 + 0.16f;
        return Vector3.Lerp(new(0.7f, 0.85f, 1), new(1, 0.85f, 0.7f), Noise.Chance(i, j, 7))
            * (Stars * bright * MathF.Exp(-away * away * 170) * Noise.Step(0.02f, 0.25f, direction.Y));
    }

    Vector3 Disc(Vector3 direction, float near)
    {
        // Distance from the centre in radii of the disc. Rounding can carry the dot product past
        // 1, where Acos would answer NaN.
        var away = MathF.Acos(Math.Clamp(near, -1, 1)) / DiscSize;
        var disc = Noise.Step(1.02f, 0.97f, away);
        if (disc <= 0)
            return Vector3.Zero;
        if (!IsMoon)
            return Sun * 9 * disc;
        var side = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, TowardsSun));
        // Places on the disc, from about -1 to 1 across it, so that the pattern moves and grows
        // with the moon.
        var (x, y) = (Vector3.Dot(direction, side) / DiscSize, Vector3.Dot(direction, Vector3.Cross(TowardsSun, side)) / DiscSize);
        var seas = Noise.Step(0.42f, 0.62f, Noise.Layers(x * 1.3f + 8, y * 1.3f + 8, 5, 17));
        var craters = Noise.Layers(x * 5 + 20, y * 5 + 20, 3, 19);
        // The root darkens the moon towards its edge, to 0.75 of the centre; Max covers the soft
        // rim, where away exceeds 1.
        return new Vector3(1.0f, 0.97f, 0.88f)
            * (0.66f * disc * (1 - 0.62f * seas) * (0.85f + 0.3f * craters) * (0.75f + 0.25f * MathF.Sqrt(MathF.Max(0, 1 - away * away))));
    }
}
