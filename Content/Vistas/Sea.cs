/*
 * Works out the colour of the water that one pixel sees. Paint follows the eye's ray to the plane
 * Y = 0, adds up the slopes of the waves there, and mixes the water's own colour with the mirrored
 * picture, the sun's glitter and foam before haze is laid over it. What the waves lose in the
 * distance goes on as roughness, which widens both mirror and glitter. The mirrored arrays are
 * read row by row at the eye's size, so they must be filled before the first call.
 */
namespace Harrowdeep.Content;

/// The water of a picture: it mirrors the sky and what stands in it, glitters under the sun, and foams.
sealed class Sea(Weather weather, Eye eye, Surfaces surfaces, Vector3[] mirrored, float[] mirrorCover, Wake[] wakes)
{
    /// Length in metres and steepness.
    static readonly (float Length, float Slope)[] waves = [(23, 0.55f), (11, 0.75f), (5.2f, 0.9f), (2.4f, 1), (1.1f, 0.9f), (0.5f, 0.7f)];

    /// Metres of water; over sand it takes the colour of the weather's shoals.
    public Func<Vector3, float> DepthAt { get; init; } = static _ => float.MaxValue;

    /// <summary>
    /// The way must point below the horizon: a level one divides by zero. An eye at 10 m and way.Y
    /// = -0.1 meet the water after 100 m.
    /// </summary>
    public Vector3 Paint(int x, int y, Vector3 way)
    {
        var far = -eye.Place.Y / way.Y;
        var at = eye.Place + way * far;
        // A pixel covers a long strip of the distant sea.
        var strip = eye.PixelAt(far) / MathF.Max(0.02f, -way.Y);
        var (slope, rough) = (Vector2.Zero, 0.0012f);
        foreach (var (length, steep) in waves)
        {
            // The wave fades out as the strip grows from a fifth to nine tenths of its length;
            // drawn any further it would flicker.
            var shown = Noise.Step(0.9f, 0.2f, strip / length);
            if (shown > 0)
                slope += SlopeOf(at, length) * (steep * shown * weather.Roughness);
            // The lost part of a wave returns as squared slope, so that distant water doesn't turn
            // into a flat mirror.
            rough += (1 - shown) * steep * steep * weather.Roughness * weather.Roughness * 0.16f;
        }
        var normal = Vector3.Normalize(new(-slope.X, 1, -slope.Y));
        var spread = MathF.Sqrt(rough);
        var facing = MathF.Max(Vector3.Dot(normal, -way), 0.05f + spread * 0.8f);
        // Water seen from straight above mirrors 2 %, at a grazing look far more; the floor under
        // facing keeps it from becoming a full mirror.
        var mirror = 0.02f + 0.98f * MathF.Pow(1 - facing, 5);
        var up = Vector3.Reflect(way, normal);
        // A tilted facet can throw the look below the horizon, where there is no sky; Abs turns it
        // up again.
        up = Vector3.Normalize(up with { Y = MathF.Abs(up.Y) + spread * 0.9f });
        var seen = InMirror(x, y, slope, spread, weather.Sky(up, isSharp: false));

        var free = surfaces.Free(at);
        var crest = 0.5f + 6 * (slope.Y * weather.TowardsSun.Z + slope.X * weather.TowardsSun.X);
        var body = weather.Deep + weather.Shallow * Math.Clamp(0.25f + 0.35f * crest, 0, 1.2f) * (0.4f + 0.6f * free);
        // At 30 m the shoal's share is down to about 1.5 %, so deeper water skips it. Negative
        // depth counts as zero and gives the full shoal colour.
        if (DepthAt(at) is var depth and < 30)
            body = Vector3.Lerp(body, weather.Shoal * (0.35f + 0.65f * free), MathF.Exp(-MathF.Max(0, depth) * 0.14f));
        var colour = Vector3.Lerp(body, seen, mirror) + weather.Sun * (Glitter(way, slope, rough) * (0.15f + 0.85f * free));
        colour = Vector3.Lerp(colour, (weather.Sun * (0.42f * free + 0.06f) + weather.SkyLight * 0.9f) * 0.86f, FoamAt(at, slope, far));
        return weather.Through(colour, way, far);
    }

    /// Waves run across the wind: longer from side to side than from crest to crest.
    static Vector2 SlopeOf(Vector3 at, float length)
    {
        const float step = 0.12f;
        var turn = length * 1.7f;
        var (sin, cos) = MathF.SinCos(0.35f * MathF.Sin(turn));
        var (u, v) = ((at.X * cos - at.Z * sin) / length * 0.55f + 500 + turn, (at.X * sin + at.Z * cos) / length + 500 + turn);
        // The fold gives sharp crests: noise of 0.5 becomes 1, while 0 and 1 both become 0.
        float Height(float a, float b) => 1 - MathF.Abs(2 * Noise.At(a, b, (int)(length * 10)) - 1);
        var here = Height(u, v);
        return new Vector2(Height(u + step, v) - here, Height(u, v + step) - here) / step * 0.5f;
    }

    /// Many small facets: how many of them throw the sun into the eye.
    float Glitter(Vector3 way, Vector2 slope, float rough)
    {
        var half = Vector3.Normalize(weather.TowardsSun - way);
        if (half.Y < 0.05f)
            return 0;
        // The slope a facet needs to throw the sun into the eye, less the slope that the drawn
        // waves already have.
        var missing = new Vector2(-half.X / half.Y, -half.Z / half.Y) - slope;
        rough += weather.DiscSize * weather.DiscSize;
        return MathF.Min(
            14,
            0.010f
                / rough
                * MathF.Exp(-missing.LengthSquared() / (2 * rough))
                * (0.3f + 1.2f * MathF.Pow(1 - MathF.Max(0, Vector3.Dot(half, -way)), 3))
        );
    }

    /// What stands in the water, drawn long and broken by the waves.
    Vector3 InMirror(int x, int y, Vector2 slope, float spread, Vector3 sky)
    {
        const int looks = 5;
        var sum = Vector3.Zero;
        for (var i = 0; i < looks; i++)
        {
            // The looks lie from two steps above to two below; rougher water sets them further
            // apart and so smears the picture.
            var (u, v) = (x + slope.X * eye.Height * 0.16f, y + (slope.Y * 0.42f + spread * (i - looks / 2) * 0.34f) * eye.Height);
            var at = Math.Clamp((int)v, 0, eye.Height - 1) * eye.Width + Math.Clamp((int)u, 0, eye.Width - 1);
            sum += Vector3.Lerp(sky, mirrored[at], mirrorCover[at]);
        }
        return sum / looks;
    }

    float FoamAt(Vector3 at, Vector2 slope, float far)
    {
        var foam = 0f;
        // The strongest source of foam wins; added up, crossing wakes would grow too white.
        foreach (var wake in wakes)
            foam = MathF.Max(foam, wake.FoamAt(at.X, at.Z));
        if (weather.Horses > 0)
            foam = MathF.Max(
                foam,
                weather.Horses
                    * Noise.Step(0.60f, 0.80f, Noise.Layers(at.X * 0.045f + 300, at.Z * 0.11f + 300, 4, 12))
                    * Noise.Step(-0.1f, 0.08f, slope.Y)
            );
        if (foam < 0.02f)
            return 0;
        var web = 1 - MathF.Abs(2 * Noise.Layers(at.X * 0.75f + 300, at.Z * 0.75f + 300, 4, 11) - 1);
        // From 300 m on, six tenths of the web give way to even foam.
        var fine = Math.Clamp(far / 500, 0, 0.6f);
        return Math.Clamp(Noise.Lerp(Noise.Step(1.02f - foam, 1.35f - foam * 0.85f, web + 0.1f * foam), foam * 0.6f, fine), 0, 1) * 0.92f;
    }
}
