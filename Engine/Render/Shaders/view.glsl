#piece view
// What every shader knows of the camera, the light and the air.
layout(std140) uniform View
{
    mat4 viewProjection, viewMatrix, sunMatrix, fromEye;
    vec4 eye;          // place, seconds that begin anew every 10,000
    vec4 screen;       // width, height, near, far
    vec4 sun;          // direction towards it, strength of its shadows
    vec4 sunLight;     // light, one pixel of the shadow map
    vec4 skyLight, sideLight, groundLight;
    vec4 zenith, horizon;
    vec4 haze;         // colour, 0 none 1 linear 2 exponential
    vec4 hazeRange;    // start, end, density, glow of lamps and windows
    vec4 rightOfView, upOfView;
    vec4 more;         // point lights, samples a pixel
    vec4 lightPlaces[16];
    vec4 lightColours[16];     // and the share that reaches what is turned away
} view;

// Measured from the eye, so that places far from the middle of the world keep their depths apart.
vec4 onScreen(vec3 p) { return view.fromEye * vec4(p - view.eye.xyz, 1.0); }

// The angle of what swings by so many radians a second, in a pace at which it meets itself when time begins anew.
float swing(float pace) { return fract(view.eye.w * (floor(pace * 1591.5494 + 0.5) * 0.0001)) * 6.2831853; }

// From colours as people name them to amounts of light.
vec3 lightOf(vec3 c) { return c * (c * (c * 0.305306 + 0.682171) + 0.012523); }

vec3 skyTowards(vec3 direction)
{
    float height = clamp(direction.y, 0.0, 1.0);
    vec3 c = mix(view.horizon.rgb, view.zenith.rgb, 1.0 - pow(1.0 - height, 3.2));
    float s = max(dot(direction, view.sun.xyz), 0.0);
    float s8 = s * s; s8 *= s8; s8 *= s8;
    return c + view.sunLight.rgb * (s8 * 0.07 + s8 * s8 * s8 * 0.16);
}
