#shader Harrowdeep/FxParticle
// Smoke, fire, spray and sparks, all in one call. Colours are premultiplied: glow adds light and covers nothing.
#queue 3050
#shadows off
#scene-depth
#property _MainTex 0 0 0 0
#property _Glow 0 0 0 0
#property _Softness 1 0 0 0
#property _Lit 0 0 0 0
#vertex
#include light
layout(location = 0) in vec4 place;     // and size
layout(location = 1) in vec4 colour;
layout(location = 2) in vec4 axis;
layout(location = 3) in vec4 tile;
layout(location = 4) in vec4 look;      // layer, glow, softness, how much light shapes it
out vec3 uv;
out vec4 ink;
out vec3 sunny, around;                 // light on it: the sun's, which billows keep off one another, and all other
out vec3 clear, air;                    // what the air leaves of it, and its own colour
flat out vec3 manner;
flat out vec2 sunwards;                 // on the sheet
void main()
{
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    vec3 right = view.rightOfView.xyz, up = view.upOfView.xyz;
    float half_ = place.w * 0.5;
    if (axis.w > 0.5 && axis.w < 1.5)
    {
        // Drawn out along its way, as broad as it can be seen from here.
        vec3 toEye = normalize(view.eye.xyz - place.xyz);
        vec3 side = cross(toEye, axis.xyz);
        float broad = length(side);
        right = broad > 1e-4 ? side / broad : right;
        up = axis.xyz * 0.5 / max(half_, 1e-4);
    }
    else
    {
        if (axis.w > 1.5) { right = vec3(1.0, 0.0, 0.0); up = vec3(0.0, 0.0, 1.0); }
        float s = sin(axis.x), c = cos(axis.x);
        vec3 turned = right * c + up * s;
        up = (up * c - right * s) * axis.z;
        right = turned * axis.y;
    }
    vec3 where = place.xyz + (right * corner.x + up * corner.y) * half_;
    uv = vec3(tile.xy + (corner * vec2(0.5, -0.5) + 0.5) * tile.zw, look.x);
    ink = colour;
    manner = look.yzw;
    right = normalize(right);
    up = normalize(up);
    sunwards = vec2(dot(view.sun.xyz, right), -dot(view.sun.xyz, up)) * tile.zw * 0.07;
    // Each is a low dome in the light: as balls they would show dark rims, and a bank of them would look like a heap of pebbles.
    vec3 n = normalize((right * corner.x + up * corner.y) * 0.6 - cross(right, up) + vec3(0.0, 0.3, 0.0));
    float facing = dot(n, view.sun.xyz) * 0.5 + 0.5;
    sunny = view.sunLight.rgb * (0.18 + 0.62 * facing * facing) * look.w;
    around = lightAround(n) * 0.9;
#ifndef PLAIN
    around += pointLights(where, n);
#endif
    around = mix(vec3(1.0), around, look.w);
    air = throughAir(vec3(0.0), where);
    clear = throughAir(vec3(1.0), where) - air;
    gl_Position = onScreen(where);
}
#fragment
#include view
uniform sampler2DArray _Sheets;
uniform sampler2D _SceneDepth;
in vec3 uv;
in vec4 ink;
in vec3 sunny, around, clear, air;
flat in vec3 manner;                    // glow, softness, how much light shapes it
flat in vec2 sunwards;
out vec4 o;

float metres(float depth)
{
    float n = view.screen.z, f = view.screen.w;
    return 2.0 * n * f / (f + n - (depth * 2.0 - 1.0) * (f - n));
}

void main()
{
    vec4 c = texture(_Sheets, uv);
    float relief = 1.0;
#ifndef PLAIN
    // Billows that stand between this place and the sun shade it.
    if (manner.z > 0.0) relief += 1.2 * (c.a - texture(_Sheets, uv + vec3(sunwards, 0.0)).a);
#endif
    c *= ink;
    if (c.a < 0.004) discard;
#ifdef PLAIN
    // Only where an edge would be seen from afar: banks of mist.
    if (manner.y > 3.0)
#else
    if (manner.y > 0.0)
#endif
    {
        float behind = metres(texelFetch(_SceneDepth, ivec2(gl_FragCoord.xy), 0).r);
        c.a *= clamp((behind - metres(gl_FragCoord.z)) / manner.y, 0.0, 1.0);
    }
    c.rgb = c.rgb * (sunny * relief + around) * clear + air;
    o = vec4(c.rgb * c.a, c.a * (1.0 - manner.x));
}
