#piece motion
#include mesh
// How a ship's parts move: from a few values per ship, a number per part in uv2, and how freely each point may move.

vec3 aroundFoot(vec3 p, float angle, float foot)
{
    float s = sin(angle), c = cos(angle);
    p.y -= foot;
    return vec3(p.x * c - p.y * s, p.x * s + p.y * c + foot, p.z);
}

// The masts fall to one side when the ship sinks, each a little further than the one before it.
vec3 toppled(vec3 p, float fall)
{
    if (fall == 0.0 || uv2.y < 32.0) return p;
    float mast = floor(uv2.y / 32.0);
    return aroundFoot(p, fall * radians(24.0 + 5.0 * (mast - 1.0)), uv2.y - mast * 32.0);
}

vec3 sailInWind(vec3 p, float flex, float ripple, float fill, float phase)
{
    float gust = sin(swing(0.23) + 1.3);
    float breathing = 0.35 * (0.5 + 0.5 * gust * sin(swing(0.37) + phase));
    float wave = sin(swing(2.6) + 0.9 * p.x + 5.0 * ripple + phase);
    return p + vec3(0.0, 0.0, flex * 0.9 * (breathing + fill - 0.85) + (ripple + 0.4) * flex * 0.15 * wave);
}

vec3 pennantInWind(vec3 p, float flex, float phase)
{
    float a = sin(phase + swing(4.1) - 4.0 * flex), b = sin(phase + swing(6.5) - 5.5 * flex);
    return p + vec3(flex * 0.45 * b, flex * 0.45 * a * 0.25, 0.0);
}

vec3 oarStroke(vec3 p, float flex, float stroke)
{
    float sweep = 0.5 + 0.5 * sin(stroke), lift = clamp(cos(stroke), 0.0, 1.0);
    return p + vec3(0.0, lift * 1.1, (sweep - 0.5) * 2.4) * flex;
}

// Guns run back along their barrels.
vec3 recoiled(vec3 p, float recoil) { return p - vec3(sign(p.x) * 0.6 * recoil, 0.0, 0.0); }
