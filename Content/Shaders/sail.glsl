#shader Harrowdeep/ShipSail
#edges soft
// Everything of cloth: sails with their emblems, flags, pennants.
#instance _BaseColor 1 1 1 1
#instance _Topple 0
#instance _Fill 0.7
#instance _Phase 0
#instance _Damage 0
#instance _Soot 0
#instance _Burn 0
#instance _Spirit 0
#instance _Gone 0
#property _HoleScale 2.5
#vertex
#include motion
out vec3 where, local;
centroid out vec3 facing;
centroid out vec4 tint;
out vec2 metres;
flat out vec4 feel;
flat out vec4 harm;
flat out vec3 ink;
flat out float gone;
void main()
{
    int kind = int(paint.x + 0.5);
    float flex = paint.w / 255.0, mast = floor(uv2.y / 32.0);
    vec3 p = place;
    if (kind == 2 || kind == 8 || kind == 15) p = sailInWind(p, flex, uv2.x, _Fill, _Phase + 1.7 * mast);
    else p = pennantInWind(p, flex, _Phase + 1.7 * mast);
    local = place;
    where = inWorld(toppled(p, _Topple));
    facing = turned(normal);
    tint = vec4(lightOf(colour.rgb) * (kind == 2 ? lightOf(_BaseColor.rgb) : vec3(1.0)), colour.a);
    metres = uv;
    feel = vec4(paint.x, paint.yzw / 255.0);
    harm = vec4(_Damage, _Soot, _Burn, _Spirit);
    gone = _Gone;
    // A flag's second colour stands whole in the place where sails have their ripple.
    ink = lightOf(mod(floor(uv2.x / vec3(65536.0, 256.0, 1.0)), 256.0) / 255.0);
    gl_Position = onScreen(where);
#ifdef SHADOW
    if (_Gone > 0.5) gl_Position = vec4(0.0, 0.0, 2.0, 1.0); // out of the picture
#endif
}
#fragment
#include noise
uniform float _HoleScale;
in vec2 metres;
in vec3 local;
flat in vec4 feel;
flat in vec4 harm;

// How far a point of the cloth is from the nearest tear; below 0 it is gone. Signs have the tears of the sail they lie on.
float cloth()
{
    float whole = 1.0;
    vec2 at = vec2(local.x - local.z, local.y);
    if (feel.x == 15.0 || feel.x == 2.0 && feel.z > 0.0) whole = texture(_Noise, at * 0.06 + 0.3).r + 0.35 * texture(_Noise, at * 0.21).r - 0.47;
    if (harm.x > 0.0)
    {
        float hole = texture(_Noise, at * 0.028 * _HoleScale).r + 0.3 * texture(_Noise, at * 0.19).r;
        whole = min(whole, hole - mix(0.25, 0.68, harm.x));
    }
    return whole;
}
#ifdef SHADOW
void main()
{
    int kind = int(feel.x + 0.5);
    if (kind == 8 || kind == 15 || kind == 2 && cloth() < 0.0) discard;
}
#else
#include light
#include grain
uniform sampler2D _Emblems;
in vec3 where;
centroid in vec3 facing;
centroid in vec4 tint;
flat in vec3 ink;
flat in float gone;
out vec4 o;

// One of the signs; the picture has rows of eight.
float signAt(vec2 at, float smoothness)
{
    if (any(lessThan(at, vec2(0.0))) || any(greaterThan(at, vec2(1.0)))) return 0.0;
    float cell = floor(feel.z * 255.0 + 0.5), rows = float(textureSize(_Emblems, 0).y / (textureSize(_Emblems, 0).x / 8));
    return textureLod(_Emblems, (vec2(mod(cell, 8.0), floor(cell / 8.0)) + clamp(at, 0.02, 0.98)) / vec2(8.0, rows), smoothness).r;
}

// How much of this pixel lies inside all edges; without several samples it is all or nothing.
float covered = 1.0;
void cut(float inside)
{
    float share = clamp(inside / max(fwidth(inside), 1e-5) + 0.5, 0.0, 1.0);
    if (share < (view.more.y > 1.5 ? 0.1 : 0.5)) covered = 0.0;
    else if (view.more.y > 1.5) covered = min(covered, share);
}

void sail(inout Surface s)
{
    float whole = cloth();
    cut(whole);
    float seam = metres.x * 0.55, w = fwidth(seam), f = fract(seam), fine = clamp(1.2 - w * 2.0, 0.0, 1.0);
    s.colour *= 1.0 - 0.16 * fine * smoothstep(w + 0.05, 0.0, min(f, 1.0 - f));
    float reef = metres.y * 0.28;
    s.colour *= 1.0 - 0.13 * fine * smoothstep(fwidth(reef) + 0.025, 0.0, abs(fract(reef) - 0.5));
    s.colour *= 0.86 + 0.26 * texture(_Noise, metres * 0.045).r;
    s.clear = 0.55;
    s.colour *= smoothstep(-0.02, 0.14, whole) * 0.45 + 0.55;
    if (harm.y > 0.0) s.colour *= 1.0 - 0.8 * harm.y * smoothstep(0.3, 0.7, texture(_Noise, metres * 0.04 + 0.6).r + 0.25 * harm.y);
    if (harm.z > 0.0) s.glow = vec3(5.5, 1.35, 0.16) * harm.z * smoothstep(0.06, 0.0, whole) * (0.6 + 0.8 * texture(_Noise, metres * 0.3 + view.eye.w * 0.1).r);
}

void emblem(inout Surface s)
{
    cut(cloth());
    float wide = max(fwidth(metres.x), fwidth(metres.y)) * 256.0;
    cut(signAt(metres, max(0.0, log2(wide) - 1.0)) - 0.45);
    s.colour *= 0.85 + 0.3 * texture(_Noise, local.xy * 0.05).r;
    s.clear = 0.4;
    s.glow = s.colour * feel.y * 0.9;
}

void flag(inout Surface s)
{
    float soft = fwidth(metres.y) + 0.004;
    float border = smoothstep(soft, -soft, abs(abs(metres.y - 0.5) - 0.42) - 0.035);
    float k = max(border, smoothstep(0.35, 0.65, signAt((metres - vec2(0.46, 0.5)) * vec2(1.62, 1.0) / 0.62 + 0.5, 1.0)));
    s.colour = mix(s.colour, ink, k);
    s.glow = ink * k * feel.y * 0.9;
}

void main()
{
    int kind = int(feel.x + 0.5);
    Surface s = Surface(tint.rgb, normalize(facing), vec3(0.0), tint.a, 0.05, 0.5);
    if (dot(s.normal, view.eye.xyz - where) < 0.0) s.normal = -s.normal;
    if (kind == 2) sail(s);
    else if (kind == 8 || kind == 15) emblem(s);
    else if (kind == 9) flag(s);
    s.glow += vec3(0.35, 0.85, 1.0) * harm.w;
    o = vec4(lit(s, where), covered);
    if (covered <= 0.0) discard;
    thin(gone);
}
#endif
