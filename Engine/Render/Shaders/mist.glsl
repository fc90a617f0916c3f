#piece mist
// 0 to 1: how far the fog's edge has crept back at a place. Content may bring a livelier one under the same name.
float mistAt(vec2 place) { return 0.0; }
