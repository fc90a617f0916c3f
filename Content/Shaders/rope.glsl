#shader Harrowdeep/Rope
// Ropes are never thinner than half a pixel; what they lack in width they lose in strength, so lines do not break up.
#queue 2950
#blend alpha
#depth test
#shadows off
#instance _BaseColor 1 1 1 1
#instance _Topple 0
#instance _Gone 0
#vertex
#include motion
out vec3 where;
out vec4 tint;
void main()
{
    const float thinnest = 0.55;
    where = inWorld(toppled(place, _Topple));
    vec4 here = onScreen(where);
    vec4 there = onScreen(inWorld(toppled(place + normal, _Topple)));
    vec2 along = there.xy / max(there.w, 0.1) - here.xy / max(here.w, 0.1);
    along = normalize(along * view.screen.xy + 1e-5);
    // uv: the side, and the radius in metres.
    float zoom = length(vec3(view.viewProjection[0].y, view.viewProjection[1].y, view.viewProjection[2].y));
    float pixels = uv.y * zoom * view.screen.y * 0.5 / max(here.w, 0.1);
    here.xy += vec2(-along.y, along.x) * uv.x * max(pixels, thinnest) * 2.0 / view.screen.xy * here.w;
    here.z -= 0.0002 * here.w;
    gl_Position = here;
    tint = vec4(lightOf(colour.rgb), clamp(pixels / thinnest, 0.0, 1.0) * 0.92 * (1.0 - _Gone));
}
#fragment
#include air
in vec3 where;
in vec4 tint;
out vec4 o;
void main()
{
    o = vec4(throughAir(tint.rgb * (view.sunLight.rgb * 0.55 + view.skyLight.rgb), where), tint.a);
}
