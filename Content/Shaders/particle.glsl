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
#include view
layout(location = 0) in vec4 place;     // and size
layout(location = 1) in vec4 colour;
layout(location = 2) in vec4 axis;
layout(location = 3) in vec4 tile;
layout(location = 4) in vec4 look;      // layer, glow, softness, how much light shapes it
out vec3 uv;
out vec2 across;
out vec4 ink;
out vec3 where;
flat out vec4 manner;
flat out vec3 rightSide, upSide;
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
    where = place.xyz + (right * corner.x + up * corner.y) * half_;
    uv = vec3(tile.xy + (corner * vec2(0.5, -0.5) + 0.5) * tile.zw, look.x);
    across = corner;
    ink = colour;
    manner = look;
    rightSide = normalize(right);
    upSide = normalize(up);
    gl_Position = onScreen(where);
}
#fragment
#include light
uniform sampler2DArray _Sheets;
uniform sampler2D _SceneDepth;
in vec3 uv;
in vec2 across;
in vec4 ink;
in vec3 where;
flat in vec4 manner;
flat in vec3 rightSide, upSide;
out vec4 o;

float metres(float depth)
{
    float n = view.screen.z, f = view.screen.w;
    return 2.0 * n * f / (f + n - (depth * 2.0 - 1.0) * (f - n));
}

void main()
{
    vec4 c = texture(_Sheets, uv) * ink;
    if (c.a < 0.004) discard;
#ifndef PLAIN
    if (manner.z > 0.0)
    {
        float behind = metres(texelFetch(_SceneDepth, ivec2(gl_FragCoord.xy), 0).r);
        c.a *= clamp((behind - metres(gl_FragCoord.z)) / manner.z, 0.0, 1.0);
    }
#endif
    if (manner.w > 0.0)
    {
        // Each puff is a ball in the light, bent by its own thickness.
        float r2 = min(dot(across, across), 1.0);
        vec3 n = normalize(rightSide * across.x + upSide * across.y + cross(rightSide, upSide) * -sqrt(1.0 - r2) + vec3(0.0, c.a * 0.3, 0.0));
        float facing = dot(n, view.sun.xyz) * 0.5 + 0.5;
        vec3 light = view.sunLight.rgb * (0.18 + 0.62 * facing * facing) + lightAround(n) * 0.9;
#ifndef PLAIN
        light += pointLights(where, n);
#endif
        c.rgb *= mix(vec3(1.0), light, manner.w);
    }
    c.rgb = throughAir(c.rgb, where);
    o = vec4(c.rgb * c.a, c.a * (1.0 - manner.y));
}
