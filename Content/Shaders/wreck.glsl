#shader Harrowdeep/ShipWreck
// One half of a broken ship: all beyond the break is cut away along a splintered, glowing edge. Ropes are gone.
#property _BaseColor 1 1 1 1
#property _Damage 0
#property _Soot 0.4
#property _Side 1
#property _Jag 0.9
#property _Glow 1
#property _Topple 0
#property _HoleScale 2.5
#vertex
#include motion
uniform mat4 _WorldToHalf;      // its z runs along the keel from the break
uniform float _Topple;
out vec3 where, inHalf, local;
centroid out vec3 facing;
centroid out vec4 tint;
out vec2 metres;
flat out vec3 feel;
void main()
{
    int kind = int(paint.x + 0.5);
    // The cloth hangs as slack as on a ship that has lost her way.
    vec3 p = kind == 2 || kind == 15 ? sailInWind(place, paint.w / 255.0, uv2.x, 0.55, floor(uv2.y / 32.0)) : place;
    local = place;
    // What falls with a mast still belongs to the half in which it stood.
    inHalf = (_WorldToHalf * vec4(inWorld(p), 1.0)).xyz;
    where = inWorld(toppled(p, _Topple));
    facing = turned(normal);
    tint = vec4(lightOf(colour.rgb), colour.a);
    metres = uv;
    feel = vec3(paint.x, paint.yz / 255.0);
    gl_Position = onScreen(where);
}
#fragment
#include noise
uniform float _Side, _Jag, _Damage, _HoleScale;
in vec3 inHalf, local;
in vec2 metres;
flat in vec3 feel;

// Metres from the break; below 0 it belongs to the other half.
float fromBreak()
{
    float splinters = texture(_Noise, inHalf.xy * vec2(0.11, 0.035)).r * 2.0 + texture(_Noise, inHalf.xy * 0.31).g - 1.5;
    return inHalf.z * _Side + splinters * _Jag;
}

bool isHole()
{
    int kind = int(feel.x + 0.5);
    if (kind != 2 && kind != 15) return kind == 8 || kind == 9 && texture(_Noise, metres * 0.07).r < mix(0.22, 0.62, _Damage);
    // The tears that the ship's own cloth had.
    vec2 at = vec2(local.x - local.z, local.y);
    return texture(_Noise, at * 0.028 * _HoleScale).r + 0.3 * texture(_Noise, at * 0.19).r < mix(0.25, 0.68, _Damage);
}
#ifdef SHADOW
void main() { if (fromBreak() < 0.0 || isHole()) discard; }
#else
#include solid
uniform vec4 _BaseColor;
uniform float _Soot, _Glow;
in vec3 where;
centroid in vec3 facing;
centroid in vec4 tint;
out vec4 o;
void main()
{
    bool isGone = isHole();
    float away = fromBreak();
    Surface s = painted(tint * vec4(lightOf(_BaseColor.rgb), 1.0), facing, metres, feel, where);
    if (int(feel.x + 0.5) == 2) s.clear = 0.4;
    float burnt = clamp(_Soot + 0.5 * smoothstep(5.0, 0.0, away), 0.0, 1.0);
    s.colour *= 1.0 - 0.85 * burnt * smoothstep(0.25, 0.7, texture(_Noise, metres * 0.05).r + burnt * 0.35);
    s.glow += vec3(5.0, 1.2, 0.14) * _Glow * smoothstep(0.55, 0.0, away) * (0.5 + texture(_Noise, metres * 0.3 + view.eye.w * 0.08).r);
    o = vec4(lit(s, where), 1.0);
    if (isGone || away < 0.0) discard;
}
#endif
