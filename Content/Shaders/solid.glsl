#piece solid
#include light
#include noise
// Paints everything that is neither cloth nor land, by the number of its material. uv is in metres.
// Tints and normals come "centroid": beyond a thin triangle's rim they would run on, and dot edges with far too bright and dark pixels.

void planks(inout vec3 c, vec2 u)
{
    float v = u.y * 2.2, row = floor(v), f = fract(v), w = fwidth(v);
    float fine = 1.0 - clamp(w * 1.4, 0.0, 1.0);
    float butt = u.x * 0.16 + chance(row) * 7.0, plank = chance(row * 7.3 + floor(butt));
    c *= 1.0 + (plank - 0.5) * 0.34 * fine;
    float seam = smoothstep(w * 1.2 + 0.06, 0.0, min(f, 1.0 - f));
    float end = smoothstep(fwidth(butt) + 0.012, 0.0, abs(fract(butt) - 0.5));
    c *= 1.0 - 0.42 * max(seam, end * 0.8) * fine;
    c *= 0.86 + 0.28 * texture(_Noise, vec2(u.x * 0.06, u.y * 0.5)).r;
}

void tiles(inout vec3 c, vec2 u)
{
    float v = u.y * 2.4, f = fract(v), fine = clamp(1.2 - fwidth(v), 0.0, 1.0);
    c *= 1.0 - 0.38 * fine * smoothstep(0.55, 1.0, f);
    c *= 1.0 + 0.30 * fine * (chance(floor(v) * 3.1 + floor(u.x * 1.8 + 0.5 * mod(floor(v), 2.0))) - 0.5);
}

void iron(inout vec3 c, vec2 metres)
{
    vec2 u = metres * vec2(0.42, 0.75), f = abs(fract(u) - 0.5), w = fwidth(u);
    float fine = 1.0 - clamp(max(w.x, w.y) * 1.6, 0.0, 1.0);
    float seam = max(smoothstep(0.5 - w.x * 1.2 - 0.02, 0.5, f.x), smoothstep(0.5 - w.y * 1.2 - 0.02, 0.5, f.y));
    c = mix(c, vec3(0.17, 0.065, 0.03), smoothstep(0.52, 0.78, texture(_Noise, metres * 0.07).r) * 0.65);
    c *= 1.0 - 0.5 * seam * fine;
    c *= 1.0 + 0.5 * fine * smoothstep(0.22, 0.1, length(fract(u * 4.0) - 0.5)) * step(0.36, max(f.x, f.y));
}

void stone(inout vec3 c, vec2 metres)
{
    vec2 u = metres * vec2(0.9, 1.6);
    u.x += 0.5 * mod(floor(u.y), 2.0);
    vec2 f = abs(fract(u) - 0.5), w = fwidth(u);
    float fine = 1.0 - clamp(max(w.x, w.y) * 1.5, 0.0, 1.0);
    c *= 1.0 + 0.25 * fine * (chance(floor(u.x) + floor(u.y) * 17.0) - 0.5);
    c *= 1.0 - 0.3 * fine * max(smoothstep(0.44 - w.x, 0.5, f.x), smoothstep(0.42 - w.y, 0.5, f.y));
}

// Rows of scales, each under the lip of the one before. uv counts them.
void scales(inout vec3 c, vec2 u)
{
    float fine = clamp(1.35 - max(fwidth(u.x), fwidth(u.y)) * 1.5, 0.0, 1.0), row = floor(u.y);
    float x = fract(u.x + 0.5 * mod(row, 2.0)) - 0.5, past = fract(u.y) - 1.0 + 2.0 * x * x;
    if (past > 0.0) row += 1.0;
    float own = chance(row * 3.7 + floor(u.x + 0.5 * mod(row, 2.0)) * 1.3);
    float lip = past > 0.0 ? -0.50 * smoothstep(0.42, 0.0, past) : 0.34 * smoothstep(-0.45, -0.04, past);
    c *= 1.0 + (lip + (own - 0.5) * 0.34) * fine;
}

// Armour and bare skin: speckled, with dents between the knobs.
void shell(inout vec3 c, vec4 knobs)
{
    c *= (0.78 + 0.44 * knobs.r) * (1.0 - 0.42 * smoothstep(0.25, 0.75, knobs.g));
    c = mix(c, c * 1.5 + 0.05, smoothstep(0.60, 0.74, knobs.r) * 0.6);
}

Surface painted(vec4 tint, vec3 normal, vec2 u, vec3 feel, vec3 place)
{
    int kind = int(feel.x + 0.5);
    Surface s = Surface(tint.rgb, normalize(normal), vec3(0.0), tint.a, feel.y, 0.0);
    if (dot(s.normal, view.eye.xyz - place) < 0.0) s.normal = -s.normal;
#ifdef PLAIN
    if (kind == 1 || kind == 7) s.colour *= 0.74 + 0.4 * texture(_Noise, u * vec2(0.02, 0.5)).r;
#else
    if (kind == 1) planks(s.colour, u);
    else if (kind == 4) tiles(s.colour, u);
    else if (kind == 5) s.colour *= 0.82 + 0.36 * texture(_Noise, place.xz * 0.12 + place.y * vec2(0.05, 0.09)).r;
    else if (kind == 7) iron(s.colour, u);
    else if (kind == 10) stone(s.colour, u);
    else if (kind > 15)
    {
        vec4 knobs = texture(_Noise, u * 0.055);
        if (kind == 16) scales(s.colour, u);
        else shell(s.colour, knobs);
        // Wet, and wettest where the waves still reach: what runs off catches the sun in beads.
        s.colour *= mix(0.66, 1.0, smoothstep(0.2, 2.4, place.y));
        s.normal = normalize(s.normal + vec3(knobs.z - 0.5, 0.0, knobs.w - 0.5) * 0.34);
    }
#endif
    if (kind == 6)
    {
        // Where the sky is dark, lamps and fires are bright enough for a halo; windows are not.
        float dark = smoothstep(0.45, 0.3, dot(view.skyLight.rgb, vec3(0.333)));
        s.glow = s.colour * feel.z * view.hazeRange.w * (1.0 + 3.5 * dark * smoothstep(0.92, 1.0, feel.z));
        s.colour = mix(vec3(0.035, 0.05, 0.07), s.colour, 0.25);
        s.gloss = max(s.gloss, 0.55);
    }
    return s;
}
