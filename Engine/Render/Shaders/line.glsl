#shader Line
#queue 3000
#blend alpha
#depth test
#shadows off
#instance _BaseColor 1 1 1 1
#vertex
#include mesh
out vec4 tint;
out vec2 at;
out vec3 where;
void main()
{
    // uv2: half the width with its side, and whether the band lies flat.
    vec3 p = inWorld(place), along = turned(normal);
    vec3 facing = uv2.y > 0.5 ? vec3(0.0, 1.0, 0.0) : view.eye.xyz - p;
    where = p + normalize(cross(facing, along) + vec3(1e-6, 0.0, 0.0)) * uv2.x;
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
