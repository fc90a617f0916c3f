#piece sight
#include grain
// A soft hole in what stands between the player's eye and the ship: an egg round her stays free.
uniform float _SightOn;
uniform vec4 _SightCentre, _SightAcross, _SightAlong;     // w: one by half its height

// When a ship comes into a region (its middle and half a side), its land comes while that outside goes: 1 at first, then less.
uniform vec4 _Border;
uniform float _Exchanging;

vec3 inEgg(vec3 way) { return vec3(dot(way, _SightAcross.xyz), way.y * _SightCentre.w, dot(way, _SightAlong.xyz)); }

float beforeShip(vec3 place)
{
    vec3 eye = inEgg(view.eye.xyz - _SightCentre.xyz), way = inEgg(place - view.eye.xyz);
    // Where the line of sight passes her most closely; at 1 lies this place itself.
    float nearest = -dot(eye, way) / dot(way, way);
    vec3 miss = eye + way * nearest;
    // What rises above her masts goes with its foot, or the tip would hang in the air.
    if (miss.y > 0.0) miss.y *= 0.55;
    return max(smoothstep(0.75, 1.45, length(miss)), smoothstep(1.09, 1.03, nearest));
}

// How much is left of a solid thing at a place. Its pixels go one by one, so that whatever lies behind needs no order.
float inSight(vec3 place)
{
    if (_SightOn < 0.5 && _Exchanging <= 0.0) return 1.0;
    float left = _SightOn < 0.5 ? 1.0 : beforeShip(place);
    if (_Exchanging > 0.0)
    {
        vec2 away = abs(place.xz - _Border.xy);
        left *= max(away.x, away.y) < _Border.z ? 1.0 - _Exchanging : _Exchanging;
    }
    // Several samples a pixel show more shades than there and gone.
    float samples = max(view.more.y, 1.0);
    left = floor(left * samples + grain()) / samples;
    if (left <= 0.0) discard;
    return left;
}
