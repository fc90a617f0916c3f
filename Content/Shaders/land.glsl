#shader Harrowdeep/Land
// Ground, rocks and all that grows; scattered things bring a tint of their own.
#edges soft
#instance _BaseColor 1 1 1 1
#vertex
#include mesh
out vec3 where;
centroid out vec3 facing;
centroid out vec4 tint;
flat out vec2 feel;
out float rocky;
out vec2 leaf;
flat out vec3 paleRock, darkRock, moss;
vec3 named(float colour) { return lightOf(mod(floor(colour / vec3(65536.0, 256.0, 1.0)), 256.0) / 255.0); }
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
    paleRock = named(uv2.x); darkRock = named(uv.x); moss = named(uv.y);
    gl_Position = onScreen(where);
}
#fragment
#ifdef SHADOW
void main() { }
#else
#include light
#include noise
#include sight
in vec3 where;
centroid in vec3 facing;
centroid in vec4 tint;
flat in vec2 feel;
in float rocky;
in vec2 leaf;
flat in vec3 paleRock, darkRock, moss;
out vec4 o;

// Rock breaks through where the ground is steep. Its picture lies on the wall itself: seen from above it would be drawn out into streaks.
// All of it is broad, as ships see cliffs from a hundred metres: finer things would be grain there.
void cliff(inout Surface s, vec3 place, float rocky, float patches, float specks)
{
    bool ownRock = paleRock == vec3(0.0);
    vec2 facing = s.normal.xz * s.normal.xz;
    float east = smoothstep(0.3, 0.7, facing.x / (facing.x + facing.y + 0.001));
    vec4 wall = mix(texture(_Noise, place.xy * vec2(0.017, 0.024)), texture(_Noise, place.zy * vec2(0.017, 0.024) + 0.37), east);
    float much = rocky + smoothstep(0.14, 0.42, rocky) * ((wall.r - 0.5) * 0.36 + (specks - 0.5) * 0.28);
    float rock = smoothstep(0.51, 0.63, much);
    // Beds of stone lie one over the other, none quite level: each has a lip that catches the light, and shades the next below.
    float steep = smoothstep(0.93, 0.72, s.normal.y), at = place.y * 0.21 + patches * 1.5 + wall.r * 0.7, bed = fract(at);
    float lip = smoothstep(0.55, 0.92, bed) * steep, under = smoothstep(0.30, 0.0, bed) * smoothstep(0.0, 0.05, bed) * steep;
    float tone = texture(_Noise, vec2(floor(at) * 0.173 + patches * 0.1, 0.2)).r;
    float pale = smoothstep(0.22, 0.78, 0.45 * tone + 0.55 * wall.r);
    // What is all of rock has its colours from its maker.
    vec3 stone = ownRock ? s.colour * mix(0.82, 1.16, pale) : mix(darkRock, paleRock, 0.22 + 0.78 * pale);
    stone *= (0.94 + 0.22 * (specks - 0.5)) * (1.0 - 0.16 * smoothstep(0.40, 0.80, wall.g)) * (1.0 + 0.14 * lip - 0.26 * under);
    // Moss holds on where it finds a footing.
    float footing = patches * 0.75 + specks * 0.15 + 0.20 * lip + 0.35 * (s.normal.y - 0.55);
    if (!ownRock) stone = mix(stone, moss * (0.75 + 0.4 * specks), 0.5 * smoothstep(0.54, 0.74, footing));
    stone *= mix(0.55, 1.0, smoothstep(0.15, 1.3, place.y + (wall.r - 0.5) * 1.2));
    // What lies at its foot and what hangs over its edge keep the sun off.
    s.colour *= 1.0 - 0.20 * smoothstep(0.32, 0.54, much);
    s.colour = mix(s.colour, stone, rock);
#ifndef PLAIN
    s.normal = normalize(s.normal + rock * vec3((wall.b - 0.5) * 0.6, 0.5 * lip - 0.25 * under, (wall.a - 0.5) * 0.6));
#endif
}

void main()
{
    Surface s = Surface(tint.rgb, normalize(facing), vec3(0.0), tint.a, feel.y, 0.0);
    if (!gl_FrontFacing) s.normal = -s.normal;
    int kind = int(feel.x + 0.5);
    if (kind == 3)
    {
        rimShare = 0.15;
        float a = texture(_Noise, where.xz * 0.021).r, b = texture(_Noise, where.xz * 0.11 + where.y * 0.05).r;
        s.colour *= 0.62 + 0.42 * a + 0.36 * b;
        cliff(s, where, rocky, a, b);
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
    o.rgb = lit(s, where);
    o.a = inSight(where);
}
#endif
