#shader Hidden/Skelmire/ShoreCalmBake
// Marks where foam lies: black on a white ground.
#depth off
#shadows off
#vertex
#include mesh
void main() { gl_Position = onScreen(inWorld(place)); }
#fragment
out vec4 o;
void main() { o = vec4(0.0, 0.0, 0.0, 1.0); }
