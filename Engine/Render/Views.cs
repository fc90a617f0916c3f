/*
 * Of fills one block from the camera, target, sun and ambient settings, lets the camera's own
 * light overwrite parts of it, then has RankLights add the point lights. SunShadow.Draw has to run
 * first for the same camera, because the shadow matrix is read from its static View. RankLights
 * sorts in a shared static array, so two calls must not overlap.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Puts together what shaders are told of a camera, the light and the air.
static class Views
{
    /// Scenes state lights in a range in which 1 is a common day; surfaces need this much to appear in their own colours.
    const float SunPower = 1.55f,
        LightPower = 1;

    static readonly (float Weight, Light Light)[] ranked = new (float, Light)[ViewBlock.MostLights];

    public static ViewBlock Of(Camera camera, RenderTarget target, Light? sun, bool hasShadows)
    {
        var (view, projection) = (camera.View, camera.Projection);
        var turn = camera.Object;
        // FromEye takes points relative to the eye: its translation cancels the one in the view.
        // Without a sun, the direction is straight up and its light zero.
        var block = new ViewBlock
        {
            View = view,
            ViewProjection = view * projection,
            SunView = SunShadow.View,
            FromEye = Matrix4x4.CreateTranslation(turn.Position) * view * projection,
            Eye = new Vector4(turn.Position, ShaderTime.Now),
            Size = new Vector4(target.Width, target.Height, camera.Near, camera.Far),
            Sun = sun ? new Vector4(-sun.Object.Forward, hasShadows ? sun.ShadowStrength : 0) : new Vector4(0, 1, 0, 0),
            SunLight = sun ? new Vector4(sun.Strength * SunPower, 1f / Math.Max(1, Quality.ShadowSize)) : Vector4.Zero,
            Sky = Ambient.Sky.Linear,
            Equator = Ambient.Equator.Linear,
            Ground = Ambient.Ground.Linear,
            Zenith = Ambient.Zenith.Linear,
            Horizon = Ambient.Horizon.Linear,
            Haze = Ambient.FogColour.Linear with
            {
                W =
                    !camera.ShowsFog || !Ambient.IsFogOn ? 0
                    : Ambient.FogMode == FogMode.Linear ? 1
                    : 2,
            },
            HazeRange = new Vector4(Ambient.FogStart, Ambient.FogEnd, Ambient.FogDensity, Ambient.Glow),
            Right = new Vector4(turn.Right, 0),
            Up = new Vector4(turn.Up, 0),
        };
        // Must follow the filling above: it replaces sun, sky and glow, and zeroes shadow strength
        // and haze, but keeps SunLight.W.
        camera.OwnLight?.Replace(ref block);
        block.More.X = RankLights(ref block, turn.Position + turn.Forward * 60);
        block.More.Y = target.Samples;
        return block;
    }

    /// The lights that matter most for the middle of the picture, strongest first.
    static int RankLights(ref ViewBlock block, Vector3 middle)
    {
        var most = Math.Min(Quality.Lights, ViewBlock.MostLights);
        var count = 0;
        foreach (var light in Live.All<Light>())
        {
            // With most at 0, the next test would read ranked[-1].
            if (light.IsSun || !light.IsLive || light.Intensity <= 0 || most == 0 || light.Object.IsHidden)
                continue;
            // Intensity 2 and range 20 weigh 40 / 40 = 1 at 10 metres, and 0.5 at 50.
            var weight = light.Intensity * light.Range / (30 + Vector3.Distance(light.Position, middle));
            if (count == most && weight <= ranked[count - 1].Weight)
                continue;
            // When full, the weakest entry's slot is given up.
            var at = count < most ? count++ : count - 1;
            // Weaker lights move down one; equal ones keep their earlier place.
            for (; at > 0 && ranked[at - 1].Weight < weight; at--)
                ranked[at] = ranked[at - 1];
            ranked[at] = (weight, light);
        }
        for (var i = 0; i < count; i++)
        {
            var light = ranked[i].Light;
            block.LightPlaces[i] = new Vector4(light.Position, light.Range);
            block.LightColours[i] = new Vector4(light.Strength * LightPower, light.Spill);
        }
        // Otherwise the static array would keep destroyed lights in memory.
        Array.Clear(ranked);
        return count;
    }
}
