#shader Glow/Blur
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
    vec3 c = texture(_Source, at).rgb * 0.227;
    c += (texture(_Source, at + _Step * 1.385).rgb + texture(_Source, at - _Step * 1.385).rgb) * 0.316;
    c += (texture(_Source, at + _Step * 3.231).rgb + texture(_Source, at - _Step * 3.231).rgb) * 0.0703;
    o = vec4(c, 1.0);
}
