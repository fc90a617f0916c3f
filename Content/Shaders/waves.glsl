#piece waves
// The sea's height: five sines, the same as everything that floats is told. Their phases come in as numbers, so that
// they stay exact however long the game runs.
uniform vec4 _QV_OceanWave;      // height, frequency, speed
uniform vec4 _OceanPhases;       // of the first four
uniform float _OceanPhase5, _QV_ShoreCalmOn;
uniform vec4 _QV_ShoreCalmST;
uniform sampler2D _QV_ShoreCalm;

void wave(vec2 p, vec2 direction, float pace, float weight, float phase, inout vec3 sum)
{
    float angle = dot(direction, p) * _QV_OceanWave.y * pace + phase;
    sum += weight * vec3(sin(angle), direction * (_QV_OceanWave.y * pace * cos(angle)));
}

// Height, and its slopes towards x and z.
vec3 seaAt(vec2 p)
{
    vec3 sum = vec3(0.0);
    wave(p, vec2(0.9438583, 0.3303504), 1.0, 0.5, _OceanPhases.x, sum);
    wave(p, vec2(-0.3713907, 0.9284767), 1.7, 0.3, _OceanPhases.y, sum);
    wave(p, vec2(0.1961161, -0.9805807), 0.55, 0.2, _OceanPhases.z, sum);
    wave(p, vec2(0.8, 0.6), 3.1, 0.07, _OceanPhases.w, sum);
    wave(p, vec2(-0.8137335, 0.5812382), 4.7, 0.05, _OceanPhase5, sum);
    float calm = _QV_ShoreCalmOn > 0.5 ? textureLod(_QV_ShoreCalm, p * _QV_ShoreCalmST.xy + _QV_ShoreCalmST.zw, 0.0).r : 1.0;
    return sum * _QV_OceanWave.x * calm;
}
