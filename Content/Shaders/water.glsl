#shader Harrowdeep/Stylized Water
// The sea from above: what lies below it, small waves, foam, the sky in it.
#queue 2450
#shadows off
#property _DeepColor 0.04 0.21 0.32 1
#property _ShallowColor 0.18 0.75 0.70 1
#property _HorizonColor 0.42 0.72 0.78 1
#property _SandColor 0.83 0.77 0.62 1
#property _GlintStrength 1
#property _FoamAmount 1
// The small waves: how steep, and the drifts of their two layers. How fast the ground fades, and how much it wavers.
#property _BumpScale 1
#property _BumpSpeed 0.011 0.007 -0.019 0.013
#property _Opacity 1
#property _RefractionStrength 0.035
#property _Smoothness 0.74
#property _FoamScale 0.055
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
#include mirror
uniform vec4 _DeepColor, _ShallowColor, _HorizonColor, _SandColor;
uniform vec4 _BumpSpeed;
uniform float _BumpScale, _Opacity, _RefractionStrength, _Smoothness, _FoamScale, _GlintStrength, _FoamAmount, _QV_WaterStill;
uniform sampler2D _SeaFloor;         // heights; no texture is needed where the sea is deep everywhere
uniform vec4 _SeaFloorST;
uniform float _SeaFloorOn;           // how much of the picture counts, from its middle
uniform float _SeaFloorOwn;          // and of that, how much has its islands standing on it; 0 is all
uniform vec4 _Border;                // middle, half a side, strength: a square of golden light on the water
uniform float _Exchanging;           // above 0 the shoals within that square still come, and those outside go
uniform sampler2D _Wake;             // r foam, gb slopes, a the dark line round what stands in the water
uniform vec4 _WakeST;
uniform float _WakeOn;
in vec3 where, facing;
in float crest;
out vec4 o;

float depthAt(vec2 p)
{
    if (_SeaFloorOn < 0.1) return 34.0;
    vec2 u = p * _SeaFloorST.xy + _SeaFloorST.zw, edge = abs(u - 0.5);
    float reach = 2.0 * max(edge.x, edge.y), depth = mix(max(-texture(_SeaFloor, u).r, 0.0), 34.0, smoothstep(0.97, 1.0, reach / _SeaFloorOn));
    if (_SeaFloorOwn <= 0.0) return depth;
    // Beyond the border the islands are not shown: what is left of them sinks into deep water within 40 m.
    float here = 1.0 - _Exchanging, sunk = smoothstep(0.0, 0.047, reach - _SeaFloorOwn) * here * here;
    return max(depth, 34.0 * max(sunk, reach < _SeaFloorOwn ? _Exchanging * _Exchanging : 0.0));
}

vec4 wakeAt(vec2 p)
{
    if (_WakeOn < 0.5) return vec4(0.0);
    vec2 u = p * _WakeST.xy + _WakeST.zw, edge = abs(u - 0.5);
    return texture(_Wake, u) * smoothstep(0.5, 0.46, max(edge.x, edge.y));
}

// Foam runs up the beach and back, and thin rollers come in behind it: each stretch of coast in its own time.
float surfAt(float depth, float t, float place, float lace)
{
    float breath = 0.5 + 0.5 * sin(swing(0.85) * (1.0 - _QV_WaterStill) + place * 14.0);
    float lip = smoothstep(0.10 + 0.34 * breath, 0.02, depth - (lace - 0.5) * 0.22);
    float roller = fract(depth * 0.62 + t * 0.085 + place * 2.6);
    float line = smoothstep(0.0, 0.10, roller) * smoothstep(0.34, 0.12, roller) * smoothstep(2.9, 0.5, depth);
    return max(lip, line * smoothstep(0.34, 0.72, lace + line * 0.14) * 0.72);
}

// A thin bright heart in a broad faint glow, broken up by the ripples.
vec3 borderAt(vec2 p, float ripple)
{
    vec2 side = abs(p - _Border.xy);
    float off = abs(max(side.x, side.y) - _Border.z);
    float glow = exp(-off * off * 0.03) * 0.10 + exp(-off * off * 0.9) * 0.26;
    return vec3(1.0, 0.60, 0.16) * glow * (0.7 + 0.6 * ripple) * _Border.w;
}

void main()
{
    vec3 toEye = view.eye.xyz - where;
    float far = length(toEye), t = view.eye.w * (1.0 - _QV_WaterStill);
    toEye /= far;
    vec2 p = where.xz;

    // Gusts roughen the water in patches. They also bend and fade the small waves, so that no pattern is seen to repeat.
    vec4 broad = texture(_Noise, vec2(p.x * 0.77 - p.y * 0.64, p.x * 0.64 + p.y * 0.77) * 0.00173 + vec2(t * 0.0011, t * 0.0004));
    float gust = smoothstep(0.30, 0.72, broad.r);
#ifdef PLAIN
    vec4 a = texture(_Noise, p * 0.031 + t * _BumpSpeed.xy), b = a, c = broad;
#else
    vec2 bent = p + vec2(sin(p.y * 0.0310 + 1.0) + sin(p.y * 0.0117), sin(p.x * 0.0270) + sin(p.x * 0.0094 + 2.0)) * 7.0;
    vec4 a = texture(_Noise, vec2(bent.x * 0.91 + bent.y * 0.41, bent.y * 0.91 - bent.x * 0.41) * 0.0283 + t * _BumpSpeed.xy);
    vec4 b = texture(_Noise, vec2(bent.x * 0.54 - bent.y * 0.84, bent.y * 0.54 + bent.x * 0.84) * 0.0790 + t * _BumpSpeed.zw);
    vec4 c = texture(_Noise, bent.yx * 0.0067 + vec2(t * 0.002, -t * 0.003));
#endif
    vec4 wake = wakeAt(p);
    vec2 ripples = (a.zw - 0.5) * 0.74 + (b.zw - 0.5) * 0.66;
    vec2 slope = (ripples * mix(0.45, 1.1, gust) + (c.zw - 0.5) * 0.52) * _BumpScale + wake.yz * 1.3;
    float nearness = 1.0 / (1.0 + far * 0.0035);
    vec3 n = normalize(facing + vec3(slope.x, 0.0, slope.y) * mix(0.45, 1.0, nearness));

    // What one sees below: deep blue, turquoise shelves, sand.
    float depth = depthAt(p), open = smoothstep(5.0, 16.0, depth);
    vec3 deep = lightOf(_DeepColor.rgb), shallow = lightOf(_ShallowColor.rgb), sand = lightOf(_SandColor.rgb);
    vec3 middle = mix(deep, shallow, 0.20);
    vec3 body = mix(middle, deep, smoothstep(4.0, 26.0, depth + (c.r - 0.5) * 9.0));
    body = mix(shallow, body, 1.0 - exp(-depth * 0.24 * _Opacity));
#ifndef PLAIN
    // Currents and plankton: the open sea is never of one blue.
    body = mix(body, mix(deep, shallow, 0.26), smoothstep(0.30, 0.95, broad.r * 0.6 + c.r * 0.5) * 0.40 * open * smoothstep(1100.0, 400.0, far));
    float reef = texture(_Noise, p * 0.0135 + 0.2).r;
    body = mix(body, mix(middle, shallow, 0.22) * 0.72, smoothstep(0.49, 0.62, reef + (a.r - 0.5) * 0.07) * smoothstep(14.0, 4.0, depth) * smoothstep(1.4, 3.4, depth) * 0.62);
#endif
    body = mix(sand * 0.92, body, 1.0 - exp(-depth * 0.92 * _Opacity));
#ifndef PLAIN
    float caustics = texture(_Noise, p * 0.045 + slope * _RefractionStrength + vec2(t * 0.012, -t * 0.009)).g * texture(_Noise, p * 0.061 - slope * _RefractionStrength * 0.86 - vec2(t * 0.010, 0.0)).g;
    body *= 1.0 + smoothstep(0.12, 0.6, caustics) * 0.40 * smoothstep(7.0, 1.0, depth) * smoothstep(0.0, 0.6, depth);
#endif

    float free = inSunPlain(where + vec3(0.0, 0.3, 0.0)) * underClouds(p), facingSun = clamp(dot(n, view.sun.xyz), 0.0, 1.0);
    vec3 sky = mix(view.horizon.rgb, view.zenith.rgb, 0.6) * 0.62, lamps = pointLights(where, n);
    vec3 light = view.sunLight.rgb * (0.42 + 0.62 * facingSun) * mix(0.45, 1.0, free) + sky + lamps * 0.8;
    // Long waves carry soft light on the side that looks to the sun.
    vec2 sunward = view.sun.xz * inversesqrt(max(dot(view.sun.xz, view.sun.xz), 0.001));
    float swell = dot(facing.xz, sunward) * (4.0 + 6.0 * c.r);
    vec3 colour = body * light * (1.0 + clamp(swell, -0.24, 0.40) * open) + lamps * 0.035 * (0.5 + a.g);
    float up = clamp(crest * 0.5 + 0.5, 0.0, 1.3);
    colour += shallow * view.sunLight.rgb * (0.050 * up * up + 0.18 * (1.0 - n.y * n.y) * (dot(toEye.xz, -view.sun.xz) * 0.5 + 0.5)) * mix(0.5, 1.0, free) * smoothstep(0.0, 6.0, depth);

    // The sky in it, and ships where somebody drew them.
    // Ripples count for less: each one that leans away would be a pale scratch, where the eye sees the whole wave shimmer.
    float grazing = min(0.02 + 0.98 * pow(clamp(1.0 - dot(normalize(facing * 0.55 + n), toEye), 0.0, 1.0), 5.0), 0.62);
#ifdef PLAIN
    colour = mix(colour, mix(view.horizon.rgb, view.zenith.rgb, 0.6), grazing);
#else
    vec3 mirrored = reflect(-toEye, n);
    mirrored.y = abs(mirrored.y);
    vec3 seen = mix(skyTowards(mirrored), lightOf(_HorizonColor.rgb) * 1.2, 0.35);
    if (_PlanarReflectionOn > 0.5)
    {
        vec4 image = mirroredBy(n);
        seen = seen * (1.0 - image.a) + image.rgb;
        grazing = mix(grazing, min(grazing * 1.8 + 0.07, 0.62), image.a);
    }
    colour = mix(colour, seen, grazing);
    float glint = max(dot(mirrored, view.sun.xyz), 0.0);
    colour += view.sunLight.rgb * (pow(glint, exp2(10.84 * _Smoothness)) * 5.0 + pow(glint, 40.0) * 0.16) * _GlintStrength * free * mix(1.0, 0.5, nearness);
    // From above the mirrored sun is rarely in sight: where two layers of ripples lean towards it at once, on the crests of
    // the swell, the water sparkles instead. Far away the picture's smaller copies level them before they could flicker; close by they
    // would be flakes, not sparks.
    float sparkle = max(dot(a.zw - 0.5, sunward), 0.0) * max(dot(b.zw - 0.5, sunward), 0.0) * smoothstep(-0.1, 0.8, crest) * smoothstep(0.35, 0.80, c.r);
    colour += view.sunLight.rgb * min(sparkle * sparkle * 120.0, 1.0) * (0.25 + 0.75 * open) * 0.20 * _GlintStrength * free * smoothstep(330.0, 90.0, far) * smoothstep(40.0, 95.0, far);
#endif

    // Foam: surf at the beach, and what ships churn up.
    float web = texture(_Noise, p * _FoamScale + slope * 0.02 + vec2(t * 0.006, 0.0)).g;
    vec3 white = vec3(0.86, 0.95, 0.97) * (lamps * 0.5 + view.sunLight.rgb * (0.34 + 0.46 * facingSun) * mix(0.35, 1.0, free) + sky);
    float surf = surfAt(depth, t, c.r, web) * min(_FoamAmount, 1.1) * smoothstep(1100.0, 260.0, far);
#ifndef PLAIN
    web = web * 0.62 + texture(_Noise, p * _FoamScale * 3.1 - vec2(0.0, t * 0.01)).g * 0.38;
#endif
    float churned = (1.0 - exp(-wake.x * 1.15)) * (0.80 + 0.30 * c.x), amount = clamp(churned, 0.0, 1.12);
    float foam = smoothstep(1.02 - amount, 1.40 - amount * 0.95, web + 0.12 * amount);
    foam = clamp(foam + smoothstep(0.80, 1.15, amount) * 0.35, 0.0, 1.0) * mix(0.72, 1.0, web);
    colour *= 1.0 - min(wake.a, 0.7);
    // Turquoise first, white on top: the halo makes it look wet.
    colour = mix(colour, mix(colour, shallow * light * 1.1, 0.55), clamp(max(churned, surf * 0.6) * (0.35 + 0.8 * c.x), 0.0, 0.75));
    colour = mix(colour, white, max(foam * 0.93, surf * 0.90));
    colour += borderAt(p, a.g) * smoothstep(0.2, 2.5, depth);
    o = vec4(throughAir(colour, where), 1.0);
}
