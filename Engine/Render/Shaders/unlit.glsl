#shader Unlit
#instance _BaseColor 1 1 1 1
#shadows off
#vertex
#include mesh
out vec4 tint;
out vec2 at;
out vec3 where;
void main()
{
    where = inWorld(place);
    tint = vec4(lightOf(colour.rgb * _BaseColor.rgb), colour.a * _BaseColor.a);
    at = uv;
    gl_Position = onScreen(where);
}
#fragment
#include air
uniform sampler2D _MainTex;
in vec4 tint;
in vec2 at;
in vec3 where;
out vec4 o;
void main()
{
    vec4 c = tint * texture(_MainTex, at);
    o = vec4(throughAir(c.rgb, where), c.a);
}
