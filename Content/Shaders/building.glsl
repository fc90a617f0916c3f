#shader Harrowdeep/Building
// Houses, quays, piers and other work of hands on land.
#edges soft
#instance _BaseColor 1 1 1 1
#vertex
#include mesh
out vec3 where;
centroid out vec3 facing;
centroid out vec4 tint;
out vec2 metres;
flat out vec3 feel;
void main()
{
    where = inWorld(place);
    facing = turned(normal);
    tint = vec4(lightOf(colour.rgb) * lightOf(_BaseColor.rgb), colour.a);
    metres = uv;
    feel = vec3(paint.x, paint.yz / 255.0);
    gl_Position = onScreen(where);
}
#fragment
#ifdef SHADOW
void main() { }
#else
#include solid
#include sight
in vec3 where;
centroid in vec3 facing;
centroid in vec4 tint;
in vec2 metres;
flat in vec3 feel;
out vec4 o;
void main()
{
    Surface s = painted(tint, facing, metres, feel, where);
    sunShare = underClouds(where.xz);
    o.rgb = lit(s, where);
    o.a = inSight(where);
}
#endif
