#shader Harrowdeep/Lagoon Creature
// A swimming thing as a picture: its tail beats, its nose holds still.
#queue 2440
#blend alpha
#depth test
#instance _Phase 0
#property _Beat 0.05
#property _Pace 7
#vertex
#include mesh
out vec3 where, facing;
out vec2 at;
out float phase;
void main()
{
    where = inWorld(place);
    facing = turned(normal);
    at = uv;
    phase = _Phase;
    gl_Position = onScreen(where);
}
#fragment
#include light
uniform sampler2D _MainTex;
uniform float _Beat, _Pace;
in vec3 where, facing;
in vec2 at;
in float phase;
out vec4 o;
void main()
{
    float tail = 1.0 - at.y;
    vec4 c = texture(_MainTex, vec2(at.x + sin(swing(_Pace) + phase * 6.0 - tail * 4.5) * _Beat * (0.15 + tail * tail * 1.6), at.y));
#ifdef SHADOW
    if (c.a < 0.5) discard;
    o = vec4(1.0);
#else
    vec3 light = view.sunLight.rgb * (0.45 + 0.4 * abs(normalize(facing).y)) * mix(0.4, 1.0, inSunPlain(where + vec3(0.0, 0.3, 0.0))) + view.skyLight.rgb * 0.6;
    o = vec4(throughAir(underWater(c.rgb * light, where), where), c.a);
    if (c.a < 0.02) discard;
#endif
}
