#shader Harrowdeep/Sky
#depth test
#shadows off
#vertex
#include screen
#fragment
#include view
#include noise
in vec2 at;
out vec4 o;

float clouds(vec2 u) { return texture(_Noise, u * 0.045 + view.eye.w * 0.0004).r * 0.62 + texture(_Noise, u * 0.13 + 0.3).r * 0.28; }

void main()
{
    vec4 far = inverse(view.fromEye) * vec4(at * 2.0 - 1.0, 1.0, 1.0);
    vec3 d = normalize(far.xyz / far.w);
    vec3 c = skyTowards(vec3(d.x, max(d.y, 0.0) + 0.03, d.z));
    float s = max(dot(d, view.sun.xyz), 0.0);
    if (d.y > 0.005)
    {
        vec2 u = d.xz / (d.y + 0.10);
        float f = clouds(u) + texture(_Noise, u * 0.37).r * 0.13, lower = clouds(u + view.sun.xz * 0.35) + 0.06;
        float cover = smoothstep(0.49, 0.63, f) * smoothstep(0.0, 0.09, d.y);
        vec3 cloud = mix(mix(view.horizon.rgb, view.zenith.rgb, 0.35) * 1.05, view.sunLight.rgb * 0.42 + view.horizon.rgb * 0.80, clamp(0.72 + (f - lower) * 3.0, 0.0, 1.0));
        cloud += view.sunLight.rgb * pow(s, 12.0) * 0.3 * (1.0 - cover);
        c = mix(c, cloud, cover * 0.85);
    }
    c += view.sunLight.rgb * (smoothstep(0.9994, 0.9998, s) * 6.0 + pow(s, 900.0) * 1.6);
    o = vec4(c, 1.0);
}
