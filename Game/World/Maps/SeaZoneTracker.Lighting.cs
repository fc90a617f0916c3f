/*
 * Reads, chooses, mixes and applies a scene's light as one value: sun, ambient colours, linear fog
 * and sky. The tracker's OnCreate keeps the first reading in `baseline`, and Of falls back on it
 * wherever a map sets nothing of its own. During a change of region the tracker's Blend takes Of
 * for both maps each frame, mixes them by the share reached and applies the result.
 */
namespace Harrowdeep.World.Maps;

public sealed partial class SeaZoneTracker
{
    /// <summary>
    /// Filled once through ??= and static, so a tracker made later still falls back on the first
    /// reading, not on light that a region has coloured since.
    /// </summary>
    static Lighting? baseline;

    /// The light of a scene.
    public sealed record Lighting(
        Colour Sun,
        float Intensity,
        Quaternion Rot,
        Colour Sky,
        Colour Equator,
        Colour Ground,
        Colour Fog,
        float FogStart,
        float FogEnd,
        Material? Skybox
    )
    {
        /// What the scene has now.
        public static Lighting Now()
        {
            var sun = Light.Sun.OrNull();
            return new(
                sun?.Colour ?? default,
                sun?.Intensity ?? 0,
                sun?.Rotation ?? Quaternion.Identity,
                Ambient.Sky,
                Ambient.Equator,
                Ambient.Ground,
                Ambient.FogColour,
                Ambient.FogStart,
                Ambient.FogEnd,
                Ambient.SkyMaterial
            );
        }

        /// What a map asks for; where it says nothing, the scene's own.
        public static Lighting Of(MapDefinition? map)
        {
            var usual = baseline ?? Now();
            // The sky is chosen apart from overrideLighting: a map that names only a skybox gets
            // it together with the usual colours and fog.
            var sky = map is { skybox.Length: > 0 } ? Model.MaterialOf(map.skybox) : usual.Skybox;
            if (map is not { overrideLighting: true })
                return usual with { Skybox = sky };
            return new(
                map.sunColor,
                map.sunIntensity,
                Turn.Euler(map.sunAngles.X, map.sunAngles.Y),
                map.ambientSky,
                map.ambientEquator,
                map.ambientGround,
                map.fogColor,
                map.fogStart,
                map.fogEnd,
                sky
            );
        }

        /// <summary>
        /// A material can't be mixed, so the sky changes at once at the half: a share of 0.49 still
        /// shows a's, 0.5 shows b's.
        /// </summary>
        public static Lighting Mix(Lighting a, Lighting b, float share) =>
            new(
                Colour.Lerp(a.Sun, b.Sun, share),
                float.Lerp(a.Intensity, b.Intensity, share),
                Quaternion.Slerp(a.Rot, b.Rot, share),
                Colour.Lerp(a.Sky, b.Sky, share),
                Colour.Lerp(a.Equator, b.Equator, share),
                Colour.Lerp(a.Ground, b.Ground, share),
                Colour.Lerp(a.Fog, b.Fog, share),
                float.Lerp(a.FogStart, b.FogStart, share),
                float.Lerp(a.FogEnd, b.FogEnd, share),
                share >= 0.5f ? b.Skybox : a.Skybox
            );

        public void Apply()
        {
            // Without a sun its three values are dropped, while ambient colours, fog and sky are
            // still set.
            if (Light.Sun.OrNull() is { } sun)
                (sun.Colour, sun.Intensity, sun.Rotation) = (Sun, Intensity, Rot);
            (Ambient.Sky, Ambient.Equator, Ambient.Ground) = (Sky, Equator, Ground);
            (Ambient.IsFogOn, Ambient.FogMode, Ambient.FogColour) = (true, FogMode.Linear, Fog);
            (Ambient.FogStart, Ambient.FogEnd, Ambient.SkyMaterial) = (FogStart, FogEnd, Skybox);
        }
    }
}
