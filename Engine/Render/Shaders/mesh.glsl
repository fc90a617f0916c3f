#piece mesh
#include view
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 colour;    // as people name it, with ambient occlusion
layout(location = 3) in vec4 paint;     // material, gloss, glow, flex; 0 to 255
layout(location = 4) in vec2 uv;
layout(location = 5) in vec2 uv2;
layout(location = 6) in vec4 iX;        // three rows that place a point in the world
layout(location = 7) in vec4 iY;
layout(location = 8) in vec4 iZ;
layout(location = 9) in vec4 iMore0;    // what the shader asks for per instance
layout(location = 10) in vec4 iMore1;
layout(location = 11) in vec4 iMore2;

vec3 inWorld(vec3 p) { vec4 q = vec4(p, 1.0); return vec3(dot(iX, q), dot(iY, q), dot(iZ, q)); }
vec3 turned(vec3 d) { return vec3(dot(iX.xyz, d), dot(iY.xyz, d), dot(iZ.xyz, d)); }
