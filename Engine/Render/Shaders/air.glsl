#piece air
#include view
#include mist
uniform float _QV_FogOn, _QV_FogNear, _QV_FogFar, _QV_FogMax;
uniform vec4 _QV_FogCentre, _QV_FogColor;

// Lays the fog of war over a colour: it begins where the look-outs' sight ends.
vec3 inFog(vec3 colour, vec3 place)
{
    float far = distance(place.xz, _QV_FogCentre.xz);
    if (_QV_FogOn < 0.5 || far < _QV_FogNear) return colour;
    float bank = mistAt(place.xz);
    float share = smoothstep(_QV_FogNear, _QV_FogFar, far - bank * 0.6 * (_QV_FogFar - _QV_FogNear)) * _QV_FogMax;
    // Thin fog is bluish; grey laid thinly over blue water would look purple.
    vec3 fog = lightOf(_QV_FogColor.rgb) * mix(vec3(0.30, 0.88, 1.0), vec3(0.93 + 0.14 * bank), share);
    return mix(colour, fog, share);
}

// The air between the eye and a place: haze of the distance, then the fog of war.
vec3 throughAir(vec3 colour, vec3 place)
{
    vec3 way = place - view.eye.xyz;
    float far = length(way), share = 0.0;
    if (view.haze.w > 1.5) share = clamp(1.0 - exp(-far * view.hazeRange.z * exp(-max(place.y, 0.0) * 0.004)) - 0.015, 0.0, 1.0);
    else if (view.haze.w > 0.5) share = clamp((far - view.hazeRange.x) / (view.hazeRange.y - view.hazeRange.x), 0.0, 1.0);
    if (view.haze.w > 0.5)
    {
#ifdef PLAIN
        vec3 air = view.haze.rgb;
#else
        vec3 air = view.haze.w > 1.5 ? skyTowards(vec3(way.x, abs(way.y) * 0.15 + far * 0.03, way.z) / far) : view.haze.rgb;
#endif
        colour = mix(colour, air, share);
    }
    return inFog(colour, place);
}
