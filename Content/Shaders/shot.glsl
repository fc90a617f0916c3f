#shader Harrowdeep/Shot
// What guns throw: one colour for all of it, as smooth and as hot as its material says.
#shadows off
#property _BaseColor 1 1 1 1
#property _Metallic 0
#property _Smoothness 0.5
#property _EmissionColor 0 0 0 0
#vertex
#include mesh
out vec3 where;
centroid out vec3 facing;
centroid out vec4 tint;
void main()
{
    where = inWorld(place);
    facing = turned(normal);
    tint = colour;
    gl_Position = onScreen(where);
}
#fragment
#include light
uniform vec4 _BaseColor, _EmissionColor;
uniform float _Metallic, _Smoothness;
in vec3 where;
centroid in vec3 facing;
centroid in vec4 tint;
out vec4 o;
void main()
{
    // Above 0.7 a surface mirrors the sky like metal.
    float gloss = _Metallic > 0.5 ? 0.72 + 0.25 * _Smoothness : 0.65 * _Smoothness;
    Surface s = Surface(lightOf(tint.rgb) * lightOf(_BaseColor.rgb), normalize(facing), _EmissionColor.rgb * tint.a, tint.a, gloss, 0.0);
    o = vec4(lit(s, where), 1.0);
}
