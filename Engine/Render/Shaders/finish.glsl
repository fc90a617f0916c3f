#shader Finish
#shadows off
#vertex
#include screen
#fragment
uniform sampler2D _Source, _Glow, _WideGlow;
uniform float _Exposure, _Vignette, _Glowing, _Contrast, _Saturation;
in vec2 at;
out vec4 o;
void main()
{
    vec4 light = texture(_Source, at);
    // What covers a part of its pixel is toned as if it filled it: edges over a clear ground would shine.
    float cover = clamp(light.a, 0.0, 1.0);
    vec3 c = light.rgb / max(cover, 0.01);
    if (_Glowing > 0.0) c += (texture(_Glow, at).rgb * 0.30 + texture(_WideGlow, at).rgb * 0.22) * _Glowing;
    c *= _Exposure;
    // Straight up to a point, then a soft shoulder: half for each colour, half for the strongest, which keeps the hue.
    const float knee = 0.45, rest = 1.0 - knee;
    float most = max(max(c.r, c.g), c.b) + 1e-4;
    float kept = most < knee ? most : knee + rest * (1.0 - exp(-(most - knee) / rest));
    vec3 each = mix(c, vec3(knee) + rest * (1.0 - exp(-(c - knee) / rest)), step(knee, c));
    vec3 x = mix(each, c * (kept / most), 0.5);
    float grey = dot(x, vec3(0.2126, 0.7152, 0.0722));
    x = pow(clamp(mix(vec3(grey), x, 1.08 * _Saturation), 0.0, 1.0), vec3(1.0 / 2.2));
    // Shadows lean to navy, lights to gold.
    x = mix(x, x * vec3(0.93, 0.98, 1.10) + vec3(0.0, 0.004, 0.016), (1.0 - smoothstep(0.0, 0.45, grey)) * 0.55);
    x = mix(x, x * vec3(1.03, 1.0, 0.95), smoothstep(0.4, 1.0, grey));
    x = (x - 0.5) * _Contrast + 0.5;
    vec2 away = at - 0.5;
    x *= 1.0 - dot(away, away) * _Vignette;
    // Less than one step of a byte, against bands in the sky.
    x += (fract(sin(dot(gl_FragCoord.xy, vec2(12.9, 78.2))) * 43758.5) - 0.5) / 255.0;
    o = vec4(x * cover, cover);
}
