#shader Skelmire/IslandFoam
// Breakers round an island, on a strip that follows its shore: uv.y runs from the beach (0) out to sea (1), uv.x along it in
// metres. Waves grow calm wherever such strips lie.
#queue 2985
#blend alpha
#depth test
#shadows off
#property _Strength 0.5
#vertex
#include mesh
#include waves
out vec3 where;
out vec2 at;
void main()
{
    where = inWorld(place);
    where.y += seaAt(where.xz).x + 0.05;
    at = uv;
    gl_Position = onScreen(where);
}
#fragment
#include air
#include noise
uniform float _Strength, _QV_NoFoam;
in vec3 where;
in vec2 at;
out vec4 o;
void main()
{
    float t = view.eye.w, web = texture(_Noise, where.xz * 0.06 + vec2(t * 0.006, 0.0)).g;
    // Three lines roll in, each fainter the further out it is.
    float roll = fract(at.y * 3.0 + t * 0.11 + texture(_Noise, where.xz * 0.013).r * 0.6);
    float line = smoothstep(0.0, 0.12, roll) * smoothstep(0.5, 0.12, roll) * max(1.0 - at.y, 0.0);
    float foam = smoothstep(0.95 - line * 0.8, 1.15 - line * 0.6, web + 0.25) * smoothstep(0.0, 0.05, at.y);
    vec3 white = vec3(0.86, 0.95, 0.97) * (view.sunLight.rgb * 0.6 + view.skyLight.rgb);
    // Turquoise water round the white, or it would look like paper.
    vec3 wet = vec3(0.03, 0.42, 0.40) * (view.sunLight.rgb * 0.8 + view.skyLight.rgb);
    float halo = 0.55 * sqrt(line) * smoothstep(0.0, 0.25, at.y) * smoothstep(1.0, 0.6, at.y);
    o = vec4(throughAir(mix(wet, white, foam), where), max(foam, halo) * _Strength * (1.0 - _QV_NoFoam));
}
