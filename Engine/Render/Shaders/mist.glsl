#piece mist
// What lies in the air besides the haze. Content may bring some under the same name.
vec3 throughMist(vec3 colour, vec3 place) { return colour; }
