#piece mist
#include noise
// Mist lies on the sea in banks that drift: all round beyond the look-outs' sight, and in one place for good.
uniform float _QV_FogOn, _QV_FogNear, _QV_FogFar;
uniform vec4 _QV_FogColor;
uniform vec4 _QV_FogCentre;     // x and z; between y and w metres from there a bank closes in
uniform vec4 _QV_FogBank;       // middle, how far it reaches, over how much of that it thickens; 0 is none

// Metres above the sea.
const float MistTop = 13.0;

// How far the banks have grown at a place, how thick they are, and how much they lean towards the sun. All drifts end where
// time begins anew.
vec3 banksAt(vec2 p)
{
    float t = view.eye.w;
    float broad = texture(_Noise, p * 0.0023 + t * vec2(0.0024, 0.0011)).r;
    vec2 bent = p * 0.0067 + broad * vec2(0.13, -0.09) + t * vec2(0.0064, 0.0045);
    float fine = texture(_Noise, bent).r;
    float grown = smoothstep(0.22, 0.78, broad * 0.55 + fine * 0.45);
#ifdef PLAIN
    // A processor pays for every look, in mist or not.
    return vec3(grown, fine, (fine - 0.45) * 1.3);
#else
    return vec3(grown, fine, (fine - texture(_Noise, bent + view.sun.xz * 0.034).r) * 1.5 + (grown - 0.5) * 0.5);
#endif
}

// How deep a place lies in the mist: 0 at its edge, 1 where hardly anything shows through, more beyond.
float inMist(vec2 p)
{
    float far = distance(p, _QV_FogCentre.xz), deep = -1.0;
    if (_QV_FogBank.w > 0.0) deep = min((_QV_FogBank.z - distance(p, _QV_FogBank.xy)) / _QV_FogBank.w, 1.7);
    if (_QV_FogOn < 0.5) return deep;
    // A ship in the bank keeps a little clear water round her.
    return max(min(deep, (far - _QV_FogCentre.y) / (_QV_FogCentre.w - _QV_FogCentre.y)), (far - _QV_FogNear) / (_QV_FogFar - _QV_FogNear));
}

vec3 throughMist(vec3 colour, vec3 place)
{
    float deep = inMist(place.xz);
    if (deep <= 0.0) return colour;
    // The banks are seen where the eye's way enters them, so they float over water, land and ships alike.
    vec3 toEye = view.eye.xyz - place;
    vec3 banks = banksAt(place.xz + toEye.xz * clamp((MistTop - place.y) / max(toEye.y, MistTop * 2.0), 0.0, 1.0));
    // Their edge frays. What stands high looks out of them.
    deep = max(min(deep, 2.4) - 0.75 * (1.0 - banks.x), 0.0);
    float over = 0.35 + 0.65 * exp(-max(place.y - 4.0, 0.0) / MistTop);
    float share = (1.0 - exp(-deep * deep / (deep + 0.45) * over * mix(2.2, 5.5, banks.y))) * 0.96;
    // Warm on the side of the sun, blue in the hollows. Thin mist is bluish too: grey laid thinly over blue water would look purple.
    vec3 mist = lightOf(_QV_FogColor.rgb) * mix(vec3(0.58, 0.82, 0.91), vec3(1.62, 1.46, 1.36), clamp(0.40 + banks.z, 0.0, 1.0));
    return mix(colour, mist * mix(vec3(0.42, 0.95, 1.0), vec3(1.0), share), share);
}
