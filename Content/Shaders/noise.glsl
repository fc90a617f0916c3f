#piece noise
// One picture serves everything: r clouds, g web of foam, ba slopes of small waves.
uniform sampler2D _Noise;

float chance(float n) { return fract(sin(n * 12.9898) * 43758.547); }
