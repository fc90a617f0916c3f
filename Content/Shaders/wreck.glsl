#shader Harrowdeep/ShipWreck
// One half of a broken ship: all beyond the break is cut away along a splintered, glowing edge. Ropes are gone.
#property _BaseColor 1 1 1 1
#property _Damage 0
#property _Soot 0.4
#property _Side 1
#property _Jag 0.9
#property _Glow 1
#vertex
#include mesh
uniform mat4 _WorldToHalf;      // its z runs along the keel from the break
out vec3 where, facing, inHalf;
out vec4 tint;
out vec2 metres;
flat out vec3 feel;
void main()
{
    where = inWorld(place);
    inHalf = (_WorldToHalf * vec4(where, 1.0)).xyz;
    facing = turned(normal);
    tint = vec4(lightOf(colour.rgb), colour.a);
    metres = uv;
    feel = vec3(paint.x, paint.yz / 255.0);
    gl_Position = onScreen(where);
}
#fragment
#include noise
uniform float _Side, _Jag, _Damage;
in vec3 inHalf;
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
    return kind == 8 || (kind == 2 || kind == 9) && texture(_Noise, metres * 0.07).r < mix(0.22, 0.62, _Damage);
}
#ifdef SHADOW
void main() { if (fromBreak() < 0.0 || isHole()) discard; }
#else
#include solid
uniform vec4 _BaseColor;
uniform float _Soot, _Glow;
in vec3 where, facing;
in vec4 tint;
out vec4 o;
void main()
{
    float away = fromBreak();
    if (away < 0.0 || isHole()) discard;
    Surface s = painted(tint * vec4(lightOf(_BaseColor.rgb), 1.0), facing, metres, feel, where);
    if (int(feel.x + 0.5) == 2) s.clear = 0.4;
    float burnt = clamp(_Soot + 0.5 * smoothstep(5.0, 0.0, away), 0.0, 1.0);
    s.colour *= 1.0 - 0.85 * burnt * smoothstep(0.25, 0.7, texture(_Noise, metres * 0.05).r + burnt * 0.35);
    s.glow += vec3(5.0, 1.2, 0.14) * _Glow * smoothstep(0.55, 0.0, away) * (0.5 + texture(_Noise, metres * 0.3 + view.eye.w * 0.08).r);
    o = vec4(lit(s, where), 1.0);
}
#endif
