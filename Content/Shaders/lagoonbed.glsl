#shader Harrowdeep/Lagoon Bed
// Sand and coral gardens under clear water, with the net of light that small waves throw on them.
#property _WaveHeight 0.3
#vertex
#include mesh
out vec3 where, facing;
centroid out float reef;
void main()
{
    where = inWorld(place);
    facing = turned(normal);
    reef = colour.r;
    gl_Position = onScreen(where);
}
#fragment
#include light
#include noise
#include lagoon
uniform sampler2D _CausticsTex;
in vec3 where, facing;
centroid in float reef;
out vec4 o;

float net(vec2 p, float t)
{
    float a = texture(_CausticsTex, p * 0.071 + vec2(t * 0.013, t * 0.009)).r;
#ifdef PLAIN
    return a * 0.8;
#else
    float b = texture(_CausticsTex, vec2(p.y, -p.x) * 0.053 + vec2(-t * 0.011, t * 0.014)).r;
    return min(a, b) * 1.35 + a * b * 0.6;
#endif
}

void main()
{
    float depth = -where.y, t = view.eye.w;
    // The surface above bends the view: the ground wavers.
    vec3 toEye = view.eye.xyz - where;
    vec2 above = where.xz + toEye.xz * (depth / max(toEye.y, 0.1));
    vec4 small = texture(_Noise, above * 0.06 + vec2(t * 0.011, t * 0.007));
    vec2 p = where.xz + (lagoonSlope(above) * 2.0 + (small.zw - 0.5) * 0.22
#ifndef PLAIN
        + ringsAt(above) * 0.7
#endif
        ) * min(depth, 6.0);

    float broad = texture(_Noise, p * 0.0091 + 0.37).r, fine = texture(_Noise, p * 0.083).r;
    vec3 c = mix(vec3(0.80, 0.66, 0.42), vec3(0.95, 0.86, 0.64), broad * 0.7 + fine * 0.5);
#ifndef PLAIN
    // Ripple marks lie across the swell, bent by the ground.
    float marks = sin(p.x * 1.3 + p.y * 3.1 + broad * 26.0 + fine * 5.0);
    c *= 1.0 + 0.055 * marks * smoothstep(160.0, 30.0, length(toEye));
#endif
#ifdef PLAIN
    // Two looks at the noise serve everything.
    float grassy = broad, heads = fine, kind = broad, lumps = fine, patches = broad;
#else
    float grassy = texture(_Noise, p * 0.0062 + 0.71).r, heads = texture(_Noise, p * 0.115 + 0.13).r, kind = texture(_Noise, p * 0.031 + 0.5).r;
    float lumps = texture(_Noise, p * 0.31).r, patches = texture(_Noise, p * 0.045 + 0.9).r;
#endif
    // Meadows of sea grass between the reefs.
    float grass = smoothstep(0.60, 0.72, grassy + (fine - 0.5) * 0.22) * (1.0 - reef);
    c = mix(c, vec3(0.10, 0.24, 0.13) * (0.7 + fine), grass * 0.75);

    float coral = smoothstep(0.26, 0.46, reef * 0.85 + ((heads - 0.5) * 1.1 + (patches - 0.5) * 0.5) * (0.25 + 0.75 * smoothstep(0.0, 0.25, reef)));
    vec3 coat = mix(vec3(0.30, 0.17, 0.10), vec3(0.42, 0.33, 0.12), smoothstep(0.35, 0.5, kind));
    coat = mix(coat, vec3(0.44, 0.15, 0.22), smoothstep(0.52, 0.60, kind));
    coat = mix(coat, vec3(0.15, 0.26, 0.30), smoothstep(0.62, 0.70, kind));
    c = mix(c, coat * (0.35 + 1.5 * lumps * heads), coral * 0.94);

    // Deep water scatters the light, and shadows with it.
    float free = mix(1.0, inSun(where), exp(-depth * 0.13)), sharp = exp(-depth * 0.075);
    float light = 0.50 + net(p, t) * 3.4 * sharp;
    vec3 n = normalize(facing + vec3(lumps - 0.5, 0.0, heads - 0.5) * coral * 1.2);
    vec3 day = view.sunLight.rgb * light * (0.35 + 0.65 * max(dot(n, view.sun.xyz), 0.0)) * mix(0.22, 1.0, free) + view.skyLight.rgb * 0.45;
    o = vec4(throughAir(underWater(c * day, where), where), 1.0);
}
