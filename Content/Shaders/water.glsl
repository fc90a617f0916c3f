#shader Harrowdeep/Stylized Water
// The sea from above: what lies below it, small waves, foam, the sky in it.
#queue 2450
#shadows off
#property _DeepColor 0.04 0.21 0.32 1
#property _ShallowColor 0.18 0.75 0.70 1
#property _HorizonColor 0.42 0.72 0.78 1
#property _GlintStrength 1
#property _FoamAmount 1
#property _WaveHeight 0.42
#property _WaveFrequency 0.11
#property _WaveSpeed 1.05
#property _WaveSteepness 0.4
#vertex
#include mesh
#include waves
out vec3 where, facing;
out float crest;
void main()
{
    where = inWorld(place);
    vec3 sea = seaAt(where.xz);
    float near = exp(-max(0.0, distance(where, view.eye.xyz) - 260.0) * 0.0022);
    where.y += sea.x * near;
    facing = normalize(vec3(-sea.y * near, 1.0, -sea.z * near));
    crest = sea.x / max(_QV_OceanWave.x, 0.01) * near;
    gl_Position = onScreen(where);
}
#fragment
#include light
#include noise
uniform vec4 _DeepColor, _ShallowColor, _HorizonColor;
uniform float _GlintStrength, _FoamAmount, _QV_WaterStill, _QV_NoFoam;
uniform sampler2D _SeaFloor;         // heights; no texture is needed where the sea is deep everywhere
uniform vec4 _SeaFloorST;
uniform float _SeaFloorOn;
uniform sampler2D _Wake;             // r foam, gb slopes
uniform vec4 _WakeST;
uniform float _WakeOn;
uniform sampler2D _PlanarReflectionTex;
uniform float _PlanarReflectionOn, _PlanarReflectionStrength;
in vec3 where, facing;
in float crest;
out vec4 o;

float depthAt(vec2 p)
{
    if (_SeaFloorOn < 0.5) return 34.0;
    vec2 u = p * _SeaFloorST.xy + _SeaFloorST.zw, edge = abs(u - 0.5);
    return mix(max(-texture(_SeaFloor, u).r, 0.0), 34.0, smoothstep(0.485, 0.5, max(edge.x, edge.y)));
}

vec3 wakeAt(vec2 p)
{
    if (_WakeOn < 0.5) return vec3(0.0);
    vec2 u = p * _WakeST.xy + _WakeST.zw, edge = abs(u - 0.5);
    return texture(_Wake, u).rgb * smoothstep(0.5, 0.46, max(edge.x, edge.y));
}

void main()
{
    vec3 toEye = view.eye.xyz - where;
    float far = length(toEye), t = view.eye.w * (1.0 - _QV_WaterStill);
    toEye /= far;
    vec2 p = where.xz;

    // Three layers of small waves over the big ones.
    vec4 a = texture(_Noise, p * 0.031 + vec2(t * 0.011, t * 0.007));
#ifdef PLAIN
    vec4 b = a, c = a;
#else
    vec4 b = texture(_Noise, p * 0.083 + vec2(-t * 0.019, t * 0.013)), c = texture(_Noise, p.yx * 0.0071 + vec2(t * 0.002, -t * 0.003));
#endif
    vec3 wake = wakeAt(p);
    vec2 slope = (a.zw - 0.5) * 0.40 + (b.zw - 0.5) * 0.40 + (c.zw - 0.5) * 0.34 + wake.yz * 1.3;
    float nearness = 1.0 / (1.0 + far * 0.0035);
    vec3 n = normalize(facing + vec3(slope.x, 0.0, slope.y) * mix(0.45, 1.0, nearness));

    // What one sees below: deep blue, turquoise shelves, sand.
    float depth = depthAt(p);
    vec3 deep = lightOf(_DeepColor.rgb), shallow = lightOf(_ShallowColor.rgb), sand = vec3(0.62, 0.50, 0.30);
    vec3 middle = mix(deep, shallow, 0.18);
    vec3 body = mix(middle, deep, smoothstep(5.0, 24.0, depth));
    body = mix(shallow, body, 1.0 - exp(-depth * 0.26));
#ifndef PLAIN
    float reef = texture(_Noise, p * 0.0135 + 0.2).r;
    body = mix(body, mix(middle, shallow, 0.18) * 0.8, smoothstep(0.50, 0.62, reef) * smoothstep(14.0, 2.0, depth) * smoothstep(0.8, 2.2, depth) * 0.62);
#endif
    body = mix(sand * 0.85, body, 1.0 - exp(-depth * 1.05));
#ifndef PLAIN
    float caustics = texture(_Noise, p * 0.045 + slope * 0.035 + vec2(t * 0.012, -t * 0.009)).g * texture(_Noise, p * 0.061 - slope * 0.03 - vec2(t * 0.010, 0.0)).g;
    body *= 1.0 + smoothstep(0.12, 0.6, caustics) * 0.75 * smoothstep(7.0, 1.0, depth);
#endif

    float free = inSunPlain(where + vec3(0.0, 0.3, 0.0)), facingSun = clamp(dot(n, view.sun.xyz), 0.0, 1.0);
    vec3 sky = mix(view.horizon.rgb, view.zenith.rgb, 0.6) * 0.62, lamps = pointLights(where, n);
    vec3 light = view.sunLight.rgb * (0.42 + 0.62 * facingSun) * mix(0.45, 1.0, free) + sky + lamps * 0.8;
    vec3 colour = body * light;
    // Light carried through the crests.
    float up = clamp(where.y * 0.5 + 0.5, 0.0, 1.6);
    colour += shallow * view.sunLight.rgb * (0.055 * up * up + 0.18 * (1.0 - n.y * n.y) * (dot(toEye.xz, -view.sun.xz) * 0.5 + 0.5)) * mix(0.5, 1.0, free) * smoothstep(0.0, 6.0, depth);

    // The sky in it, and ships where somebody drew them.
    float grazing = min(0.02 + 0.98 * pow(1.0 - max(dot(n, toEye), 0.0), 5.0), 0.62);
#ifdef PLAIN
    colour = mix(colour, mix(view.horizon.rgb, view.zenith.rgb, 0.6), grazing);
#else
    vec3 mirrored = reflect(-toEye, n);
    mirrored.y = abs(mirrored.y);
    vec3 seen = skyTowards(mirrored);
    if (_PlanarReflectionOn > 0.5)
    {
        vec4 image = texture(_PlanarReflectionTex, gl_FragCoord.xy / view.screen.xy + n.xz * vec2(0.050, 0.085));
        image *= _PlanarReflectionStrength;
        seen = seen * (1.0 - image.a) + image.rgb;
        grazing = mix(grazing, min(grazing * 1.5 + 0.035, 0.62), image.a);
    }
    colour = mix(colour, seen, grazing);
    float glint = max(dot(mirrored, view.sun.xyz), 0.0);
    colour += view.sunLight.rgb * (pow(glint, 260.0) * 5.0 + pow(glint, 40.0) * 0.16) * _GlintStrength * free * mix(1.0, 0.5, nearness);
#endif

    // Foam: one pattern, cut at one height by how much foam there is.
    float web = texture(_Noise, p * 0.055 + slope * 0.02 + vec2(t * 0.006, 0.0)).g;
#ifndef PLAIN
    web = web * 0.62 + texture(_Noise, p * 0.17 - vec2(0.0, t * 0.01)).g * 0.38;
#endif
    float onCrests = 0.0;
#ifndef PLAIN
    // White horses where gusts pass: thin lace on the crests, never in harbours.
    vec2 streak = vec2(dot(p, vec2(0.94, 0.33)), dot(p, vec2(-0.33, 0.94)));
    float horses = texture(_Noise, streak * vec2(0.105, 0.034) - vec2(t * 0.03, 0.0)).r + crest * 0.12 + (c.x - 0.5) * 0.6;
    onCrests = smoothstep(0.86, 1.15, horses) * 0.40 * smoothstep(8.0, 16.0, depth) * _FoamAmount * (1.0 - _QV_NoFoam);
#endif
    float swash = 0.5 + 0.5 * sin(depth * 2.4 + t * 1.1 + a.x * 5.0);
    float atShore = (smoothstep(2.3, 0.15, depth) * (0.34 + 0.5 * swash) + smoothstep(0.55, 0.0, depth) * 0.8) * smoothstep(1100.0, 260.0, far);
    float churned = atShore + (1.0 - exp(-wake.x * 1.15)) * (0.80 + 0.30 * c.x);
    float amount = clamp(max(onCrests, churned), 0.0, 1.12);
    float foam = smoothstep(1.02 - amount, 1.40 - amount * 0.95, web + 0.12 * amount);
    foam = clamp(foam + smoothstep(0.80, 1.15, amount) * 0.35, 0.0, 1.0) * mix(0.72, 1.0, web);
    vec3 white = vec3(0.86, 0.95, 0.97) * (lamps * 0.5 + view.sunLight.rgb * (0.34 + 0.46 * facingSun) * mix(0.35, 1.0, free) + sky);
    // Turquoise first, white on top: the halo makes it look wet.
    colour = mix(colour, mix(colour, shallow * light * 1.1, 0.55), clamp(churned * (0.35 + 0.8 * c.x), 0.0, 0.75));
    colour = mix(colour, white, foam * 0.93);
    o = vec4(throughAir(colour, where), 1.0);
}
