#piece light
#include air
#include underwater
uniform sampler2DShadow _SunShadow;

#ifdef PLAIN
// Nothing casts a shadow, and processors would look one up for every pixel all the same.
float inSun(vec3 place) { return 1.0; }
float inSunPlain(vec3 place) { return 1.0; }
#else
// 1 in the sun, 0 in shadow; soft at the map's rim.
float inSun(vec3 place)
{
    if (view.sun.w <= 0.0) return 1.0;
    vec3 s = (view.sunMatrix * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    vec2 edge = abs(s.xy - 0.5);
    float rim = max(edge.x, edge.y);
    if (rim > 0.49 || s.z > 1.0) return 1.0;
    float o = view.sunLight.w;
    float lit = 0.25 * (texture(_SunShadow, vec3(s.xy + vec2(-o, -0.4 * o), s.z)) + texture(_SunShadow, vec3(s.xy + vec2(0.4 * o, -o), s.z))
        + texture(_SunShadow, vec3(s.xy + vec2(o, 0.4 * o), s.z)) + texture(_SunShadow, vec3(s.xy + vec2(-0.4 * o, o), s.z)));
    return mix(1.0, mix(lit, 1.0, smoothstep(0.42, 0.49, rim)), view.sun.w);
}

// One look at the map is enough on water.
float inSunPlain(vec3 place)
{
    if (view.sun.w <= 0.0) return 1.0;
    vec3 s = (view.sunMatrix * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    vec2 edge = abs(s.xy - 0.5);
    float rim = max(edge.x, edge.y);
    if (rim > 0.49 || s.z > 1.0) return 1.0;
    return mix(1.0, mix(texture(_SunShadow, s), 1.0, smoothstep(0.42, 0.49, rim)), view.sun.w);
}
#endif

// Shadows of clouds that drift over the sea and its islands.
float underClouds(vec2 place)
{
#ifdef PLAIN
    return 1.0;
#else
    return 1.0 - 0.34 * smoothstep(0.50, 0.76, texture(_Noise, place * 0.00131 + view.eye.w * vec2(0.0021, 0.0008)).r);
#endif
}

// Muzzle flashes, lanterns, fires.
vec3 pointLights(vec3 place, vec3 normal)
{
    vec3 sum = vec3(0.0);
    int count = int(view.more.x);
    for (int i = 0; i < count; i++)
    {
        vec3 way = view.lightPlaces[i].xyz - place;
        float far = dot(way, way), range = view.lightPlaces[i].w;
        float near = clamp(1.0 - far / (range * range), 0.0, 1.0);
        float facing = max(dot(normal, way) * inversesqrt(far + 0.01), 0.0);
        sum += view.lightColours[i].rgb * near * near * mix(facing, 1.0, view.lightColours[i].w);
    }
    return sum;
}

vec3 lightAround(vec3 normal)
{
    return normal.y > 0.0 ? mix(view.sideLight.rgb, view.skyLight.rgb, normal.y) : mix(view.sideLight.rgb, view.groundLight.rgb, -normal.y);
}

// What clouds leave of the sun; surfaces out at sea ask for it.
float sunShare = 1.0;

// How much of the sky's light lies along their rims. It lifts dark hulls off dark water, but ridges would look like streams.
float rimShare = 1.0;

struct Surface
{
    vec3 colour, normal, glow;
    float open;      // how much of the sky it sees
    float gloss;
    float clear;     // light that comes through from behind, for thin things
};

vec3 lit(Surface s, vec3 place)
{
    vec3 toEye = normalize(view.eye.xyz - place), n = s.normal, sun = view.sun.xyz;
    float facing = dot(n, sun);
    // Thin things look for their shadow on the sunny side, or they would shade themselves in feathered edges.
    float free = inSun(place + n * (s.clear > 0.0 ? sign(facing) * 0.5 : 0.22) + sun * 0.3);
    free *= sunShare;
    float direct = max(facing, 0.0) * free;
    if (s.clear > 0.0) direct = direct * 0.92 + 0.16 * (facing * 0.5 + 0.5) * (0.6 + 0.4 * free) + s.clear * 0.75 * max(-facing, 0.0) * free;
    vec3 light = view.sunLight.rgb * direct * (0.55 + 0.45 * s.open) + lightAround(n) * s.open + pointLights(place, n);
    vec3 c = s.colour * light;
#ifndef PLAIN
    float grazing = 1.0 - max(dot(n, toEye), 0.0);
    vec3 mirrored = skyTowards(reflect(-toEye, n));
    float shine = pow(max(dot(n, normalize(toEye + sun)), 0.0), mix(12.0, 90.0, s.gloss)) * s.gloss * s.gloss * 2.6 * free;
    c += view.sunLight.rgb * shine * mix(vec3(1.0), s.colour * 2.2, step(0.7, s.gloss));
    c += mirrored * (grazing * grazing * grazing * grazing * s.gloss * 0.6 * s.open);
    if (s.gloss > 0.7) c += s.colour * mirrored * 0.55 * s.open;
    c += view.horizon.rgb * (0.22 * rimShare * grazing * grazing * grazing * s.open * (1.0 - s.gloss) * max(n.y + 0.4, 0.0));
#endif
    return throughAir(underWater(c + s.glow, place), place);
}
