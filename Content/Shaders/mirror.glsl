#piece mirror
// What stands over the water, drawn upside down where a camera looks flatly over it.
uniform sampler2D _PlanarReflectionTex;
uniform float _PlanarReflectionOn, _PlanarReflectionStrength;

// A wave mirrors a stretch of the picture, not a point: with one look alone it would break into hard flakes.
vec4 mirroredBy(vec3 normal)
{
    const int looks = 6;
    vec2 at = gl_FragCoord.xy / view.screen.xy, bend = normal.xz * vec2(0.050, 0.085);
    vec4 image = vec4(0.0);
    for (int i = 0; i < looks; i++)
    {
        float share = (float(i) + 0.5) / float(looks) - 0.5;
        image += texture(_PlanarReflectionTex, at + bend * (1.0 + 0.7 * share) + vec2(0.0, 0.020 * share));
    }
    return image * (_PlanarReflectionStrength / float(looks));
}
