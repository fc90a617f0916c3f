/*
 * Blends soft balls into a picture's light, pixel by pixel. Paint sorts them by nearness, since a
 * nearer ball has to lie over a farther one, and each then goes through the pixels around its
 * middle, where Shown gives the colour. The eye must have perspective: only there is 1 / nearness
 * a distance.
 */
namespace Harrowdeep.Content;

/// A ball of smoke, spray or fire. With glow it shines by itself; stretched it is so many times as high as it is wide.
readonly record struct Puff(Vector3 At, float Radius, Vector3 Colour, float Density, float Glow = 0, int Seed = 0, float Stretch = 1)
{
    /// Lays balls over a picture from back to front; `far` tells how far each pixel's thing is.
    public static void Paint(IEnumerable<Puff> puffs, Weather weather, Eye eye, Vector3[] light, float[]? cover, Func<int, float> far)
    {
        foreach (var puff in puffs.OrderBy(p => eye.See(p.At).Z))
            puff.Paint(weather, eye, light, cover, far);
    }

    void Paint(Weather weather, Eye eye, Vector3[] light, float[]? cover, Func<int, float> far)
    {
        var centre = eye.See(At);
        if (centre.Z <= 0)
            return;
        // A lambda in a struct can't reach the struct's own fields, so it reads them from a copy.
        var (distance, self) = (1 / centre.Z, this);
        var radius = Radius / eye.PixelAt(distance);
        var (top, bottom) = (
            Math.Max(0, (int)(centre.Y - radius * Stretch)),
            Math.Min(eye.Height - 1, (int)(centre.Y + radius * Stretch) + 1)
        );
        if (top > bottom)
            return;
        // No two rows share a pixel, so light and cover need no lock; far gets called from several
        // threads at once.
        Parallel.For(top, bottom + 1, y =>
        {
            for (var x = Math.Max(0, (int)(centre.X - radius)); x <= Math.Min(eye.Width - 1, centre.X + radius + 1); x++)
            {
                var (u, v) = ((x - centre.X) / radius, (centre.Y - y) / (radius * self.Stretch));
                var rim = u * u + v * v;
                if (rim >= 1)
                    continue;
                var bend = Noise.Layers(u * 2.1f + 20 + self.Seed * 3.1f, v * 2.1f * self.Stretch + 20, 5, self.Seed) - 0.5f;
                var body = Noise.Step(0.95f, 0.42f, MathF.Sqrt(rim) + bend * 1.3f) * Noise.Step(1, 0.8f, rim);
                var at = y * eye.Width + x;
                // Fades the ball where a thing cuts through it. With a radius of 2, nothing shows
                // if the thing is 1.2 or more before the ball's middle, and the full density from
                // 0.8 behind it.
                var alpha = Math.Clamp(self.Density * body * Math.Clamp((far(at) - distance) / self.Radius + 0.6f, 0, 1), 0, 1);
                if (alpha < 0.003f)
                    continue;
                // Fire takes away only 0.35 of its share from what lies behind, so it adds light
                // where smoke would hide.
                light[at] = light[at] * (1 - alpha * (self.Glow > 0 ? 0.35f : 1)) + self.Shown(weather, u, v, rim, bend, body) * alpha;
                if (cover != null)
                    cover[at] = MathF.Max(cover[at], alpha);
            }
        });
    }

    Vector3 Shown(Weather weather, float u, float v, float rim, float bend, float body)
    {
        // White in its heart, red at its edge.
        if (Glow > 0)
            return Colour * Glow * Vector3.Lerp(new(1, 0.25f, 0.06f), new(1, 0.88f, 0.62f), body * body);
        var facing =
            0.5f + 0.5f * Vector3.Dot(Vector3.Normalize(new(u + bend * 2, v + bend * 2, -MathF.Sqrt(1 - rim))), weather.TowardsSun);
        return Colour * (weather.Sun * (0.12f + 0.50f * facing * facing) + weather.SkyLight * (0.75f + 0.35f * v));
    }
}
