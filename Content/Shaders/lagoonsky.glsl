#shader Harrowdeep/Lagoon Sky
// A trade wind day: deep blue above, banks of cumulus over the horizon, far islands in the haze.
#depth test
#shadows off
#vertex
#include screen
#fragment
#include view
#include noise
in vec2 at;
out vec4 o;

// Clouds stand on one level and tower up where the air rises.
float heap(vec2 u)
{
    float tower = texture(_Noise, vec2(u.x * 0.052 + 0.41, 0.31)).r, form = texture(_Noise, u * 0.17).r;
    float puffs = 1.0 - abs(2.0 * texture(_Noise, u * 0.41 + 0.4).r - 1.0), fine = texture(_Noise, u * 1.15 + 0.7).r;
    float bulk = tower * 1.9 - 0.74 - max(u.y, 0.0) * 0.62;
    // Torn at the rim, whole within.
    return bulk + ((form - 0.5) * 0.80 + (puffs - 0.7) * 0.42 + (fine - 0.5) * 0.22) * (1.0 - 0.75 * smoothstep(0.0, 0.40, bulk));
}

float ridge(float way, float seed) { return texture(_Noise, vec2(way * 0.16 + seed, seed * 0.37)).r; }

void main()
{
    vec4 far = inverse(view.fromEye) * vec4(at * 2.0 - 1.0, 1.0, 1.0);
    vec3 d = normalize(far.xyz / far.w);
    float up = max(d.y, 0.0), way = atan(d.x, d.z), s = max(dot(d, view.sun.xyz), 0.0);
    vec3 c = skyTowards(vec3(d.x, up + 0.01, d.z));
    c = mix(c, view.zenith.rgb * vec3(0.50, 0.92, 1.22), smoothstep(0.0, 0.34, up) * 0.80);
    vec3 white = view.sunLight.rgb * vec3(0.62, 0.62, 0.64) + view.horizon.rgb * 0.42, shade = mix(view.horizon.rgb, view.zenith.rgb, 0.36) * 0.92;

    // High, thin streaks.
    vec2 high = d.xz / (up + 0.12);
    float veil = smoothstep(0.56, 0.86, texture(_Noise, high * vec2(0.05, 0.11) + view.eye.w * 0.0005).r) * smoothstep(0.10, 0.35, up);
    c = mix(c, white * 0.95, veil * 0.45);

    // Small ones far out, great ones nearer.
#ifdef PLAIN
    const int first = 1;
#else
    const int first = 0;
#endif
    for (int layer = first; layer < 2; layer++)
    {
        float size = layer == 0 ? 0.42 : 1.0, foot = layer == 0 ? 0.010 : 0.030;
        vec2 u = vec2(way + view.eye.w * 0.0004 * size + float(layer) * 2.3, up - foot) * (5.5 / size), sunward = vec2(-0.16, 0.20);
        float body = heap(u), cover = smoothstep(0.0, 0.13, body) * smoothstep(-0.12, 0.10, u.y);
        float lit = clamp(0.40 + (body - heap(u + sunward)) * 1.15 + u.y * 0.16 - body * 0.28, 0.0, 1.0);
        vec3 cloud = mix(shade, white, lit);
        c = mix(c, mix(view.horizon.rgb, cloud, layer == 0 ? 0.70 : 0.94), cover * (layer == 0 ? 0.90 : 0.98));
    }
#ifndef PLAIN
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
