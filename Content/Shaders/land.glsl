#shader Harrowdeep/Land
// Ground, rocks and all that grows; scattered things bring a tint of their own.
#edges soft
#instance _BaseColor 1 1 1 1
#vertex
#include mesh
out vec3 where, facing;
out vec4 tint;
flat out vec2 feel;
out float rocky;
out vec2 leaf;
void main()
{
    where = inWorld(place);
    float flex = paint.w / 255.0, phase = _BaseColor.a * 6.28;
    where += vec3(sin(swing(1.3) + phase + where.x * 0.05), 0.0, cos(swing(1.1) + phase)) * flex * 0.5;
    facing = turned(normal);
    tint = vec4(lightOf(colour.rgb) * _BaseColor.rgb, colour.a);
    feel = vec2(paint.x, paint.y / 255.0);
    rocky = paint.z / 255.0;
    leaf = uv + _BaseColor.a * 37.0;
    gl_Position = onScreen(where);
}
#fragment
#ifdef SHADOW
void main() { }
#else
#include light
#include noise
#include sight
in vec3 where, facing;
in vec4 tint;
flat in vec2 feel;
in float rocky;
in vec2 leaf;
out vec4 o;
void main()
{
    float left = inSight(where);
    Surface s = Surface(tint.rgb, normalize(facing), vec3(0.0), tint.a, feel.y, 0.0);
    if (!gl_FrontFacing) s.normal = -s.normal;
    int kind = int(feel.x + 0.5);
    if (kind == 3)
    {
        rimShare = 0.15;
        float a = texture(_Noise, where.xz * 0.021).r, b = texture(_Noise, where.xz * 0.11 + where.y * 0.05).r;
        s.colour *= 0.62 + 0.42 * a + 0.36 * b;
        // Rock has streaks and cracks; its edge is broken up, as grass and sand reach into it.
        float rock = smoothstep(0.25, 0.75, rocky + (b - 0.5) * 0.5);
        float streaks = 0.66 + 0.62 * texture(_Noise, vec2(a * 0.25 + where.x * 0.004, where.y * 0.055)).r;
        float cracks = 1.0 - 0.35 * smoothstep(0.50, 0.40, texture(_Noise, vec2((where.x + where.z) * 0.035, where.y * 0.012)).r);
        s.colour *= mix(1.0, streaks * cracks, rock);
    }
    else if (kind == 5)
    {
        // Calm: clumps of leaves are just to be told apart, each a little rounder than the crown.
        s.clear = 0.35;
        vec4 clumps = texture(_Noise, leaf * 0.085);
        s.colour *= 0.86 + 0.28 * clumps.r;
#ifndef PLAIN
        s.normal = normalize(s.normal + vec3(clumps.z - 0.5, 0.0, clumps.w - 0.5) * 0.55);
#endif
    }
    else if (kind == 6) s.glow = s.colour * view.hazeRange.w;
    sunShare = underClouds(where.xz);
    o = vec4(lit(s, where), left);
}
#endif
