#piece air
#include view
#include mist

// The air between the eye and a place: haze of the distance, then mist.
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
    return throughMist(colour, place);
}
