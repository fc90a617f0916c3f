#shader Harrowdeep/Lagoon Sky
// A trade wind day: deep blue above, banks of cumulus over the horizon, far islands in the haze.
#depth test
#vertex
#include screen
#fragment
#include view
#include noise
in vec2 at;
out vec4 o;

// Clouds stand on one level and bulge upwards.
float heap(vec2 u, float lift)
{
    float bulk = texture(_Noise, vec2(u.x * 0.11 + 0.2, 0.31)).r, form = texture(_Noise, u * vec2(0.34, 0.62)).r;
    float fine = texture(_Noise, u * vec2(0.93, 1.5) + 0.4).r;
    return bulk * 1.35 + (form - 0.5) * 0.85 + (fine - 0.5) * 0.42 - lift * 1.15 - 0.42;
}

float ridge(float way, float seed) { return texture(_Noise, vec2(way * 0.16 + seed, seed * 0.37)).r; }

void main()
{
    vec4 far = inverse(view.fromEye) * vec4(at * 2.0 - 1.0, 1.0, 1.0);
    vec3 d = normalize(far.xyz / far.w);
    float up = max(d.y, 0.0), way = atan(d.x, d.z), s = max(dot(d, view.sun.xyz), 0.0);
    vec3 c = skyTowards(vec3(d.x, up + 0.01, d.z));
    c = mix(c, view.zenith.rgb * vec3(0.86, 1.02, 1.12), smoothstep(0.02, 0.42, up) * 0.62);
    vec3 white = view.sunLight.rgb * vec3(0.42, 0.47, 0.56) + view.horizon.rgb * 0.46, shade = mix(view.horizon.rgb, view.zenith.rgb, 0.42) * 0.95;

    // High, thin streaks.
    vec2 high = d.xz / (up + 0.12);
    float veil = smoothstep(0.56, 0.86, texture(_Noise, high * vec2(0.05, 0.11) + view.eye.w * 0.0005).r) * smoothstep(0.10, 0.35, up);
    c = mix(c, white * 0.95, veil * 0.45);

#ifndef PLAIN
    for (int layer = 0; layer < 2; layer++)
    {
        float size = layer == 0 ? 0.62 : 1.0, foot = layer == 0 ? 0.012 : 0.035;
        vec2 u = vec2(way * 2.6 / size + view.eye.w * 0.0006 / size + float(layer) * 3.7, (up - foot) * 7.0 / size);
        float lift = max(u.y, 0.0), body = heap(u, lift), cover = smoothstep(0.0, 0.24, body) * smoothstep(-0.10, 0.10, u.y);
        float lit = clamp(0.46 + (body - heap(u + vec2(-0.05, 0.20), lift + 0.20)) * 1.5 + lift * 0.26, 0.0, 1.0);
        vec3 cloud = mix(shade, white, lit);
        c = mix(c, mix(view.horizon.rgb, cloud, layer == 0 ? 0.62 : 0.88), cover * (layer == 0 ? 0.85 : 0.96));
    }
    for (int row = 0; row < 2; row++)
    {
        float seed = row == 0 ? 0.13 : 0.57, height = (ridge(way, seed) - 0.50) * 0.10 + (texture(_Noise, vec2(way * 1.9, seed)).r - 0.5) * 0.010;
        float land = smoothstep(0.0, 0.0016, height - up);
        c = mix(c, mix(view.horizon.rgb, vec3(0.10, 0.26, 0.27), row == 0 ? 0.28 : 0.46) * (0.95 + up * 3.0), land);
    }
#endif
    c = mix(view.haze.rgb, c, smoothstep(0.0, 0.012, up) * 0.85 + 0.15);
    c += view.sunLight.rgb * (smoothstep(0.9994, 0.9998, s) * 6.0 + pow(s, 900.0) * 1.6);
    o = vec4(c, 1.0);
}
