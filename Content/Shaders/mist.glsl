#piece mist
#include noise
// Banks that drift along the edge of the fog.
float mistAt(vec2 place)
{
    float t = view.eye.w;
    return texture(_Noise, place * 0.0052 + t * vec2(0.0016, 0.0009)).r * 0.7 + texture(_Noise, place * 0.017 - t * vec2(0.0023, 0.0)).r * 0.3;
}
