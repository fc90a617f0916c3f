#shader Harrowdeep/Wake
#only wake
// Ribbons for the map that the sea reads: colour alpha is foam, uv2.x the strength of the slopes it raises,
// uv2.y how dark the water is where something stands in it.
#queue 2960
#blend additive
#depth off
#shadows off
#instance _Intensity 1
#instance _Gone 0
#vertex
#include mesh
out vec2 at;
out vec4 strength;
void main()
{
    at = uv;
    strength = vec4(colour.a, normal.xz * uv2.x, uv2.y) * _Intensity * (1.0 - _Gone);
    gl_Position = onScreen(inWorld(place));
}
#fragment
in vec2 at;
in vec4 strength;
out vec4 o;
void main()
{
    float across = at.y * 2.0 - 1.0, wave = sin(across * 3.14159);
    o = vec4(smoothstep(0.0, 0.55, 1.0 - abs(across)) * strength.xw, wave * strength.yz).xzwy;
}
