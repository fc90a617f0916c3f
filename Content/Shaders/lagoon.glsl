#piece lagoon
// The lagoon's surface: three sines, the same that its ships ride, and rings where something touched the water.
uniform vec4 _LagoonPhases;          // of the three sines
uniform vec4 _LagoonRipples[8];      // centre x and z, start, strength
uniform float _WaveHeight;

vec2 ringsAt(vec2 p)
{
    vec2 sum = vec2(0.0);
    for (int i = 0; i < 8; i++)
    {
        vec4 ring = _LagoonRipples[i];
        float age = view.eye.w - ring.z;
        if (ring.w <= 0.0 || age < 0.0 || age > 4.5) continue;
        vec2 way = p - ring.xy;
        float far = length(way) + 0.001, front = 0.4 + age * 2.6, width = 0.7 + age * 0.5;
        float inside = (far - front) / width;
        if (inside > 2.5) continue;
        sum += way / far * (cos((far - front) * 3.1) * exp(-inside * inside) * ring.w * exp(-age * 0.7) * 1.0);
    }
    return sum;
}

// How the water slopes towards x and z.
vec2 lagoonSlope(vec2 p)
{
    float a = cos(0.11 * p.x + 0.07 * p.y + _LagoonPhases.x), b = cos(0.13 * p.y - 0.06 * p.x + _LagoonPhases.y);
    float c = cos(0.21 * p.x - 0.17 * p.y + _LagoonPhases.z);
    return _WaveHeight * vec2(0.55 * 0.11 * a - 0.3 * 0.06 * b + 0.15 * 0.21 * c, 0.55 * 0.07 * a + 0.3 * 0.13 * b - 0.15 * 0.17 * c);
}
