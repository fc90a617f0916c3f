#shader Harrowdeep/HorizonHaze
// A band round the eye, seen from within, that hides where the sea ends: thick at the water, gone above.
#queue 2990
#blend alpha
#depth test
#shadows off
#instance _Color 1 1 1 1
#vertex
#include mesh
out vec4 haze;
void main()
{
    haze = vec4(lightOf(_Color.rgb), colour.a * _Color.a);
    gl_Position = onScreen(inWorld(place));
}
#fragment
in vec4 haze;
out vec4 o;
void main() { o = haze; }
