#shader Glow/Bright
#shadows off
#vertex
#include screen
#fragment
uniform sampler2D _Source;
uniform vec2 _Step;
in vec2 at;
out vec4 o;
void main()
{
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; i++)
    {
        vec3 c = min(texture(_Source, at + _Step * (vec2(i & 1, i >> 1) * 2.0 - 1.0)).rgb, vec3(12.0));
        sum += c * smoothstep(1.9, 4.0, max(c.r, max(c.g, c.b)));
    }
    o = vec4(sum * 0.25, 1.0);
}
