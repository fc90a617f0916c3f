#piece underwater
// What clear water does to things below its surface: it takes the red first and gives its own colour back.
uniform vec4 _LagoonTint;            // no alpha where nothing is seen through the water

vec3 underWater(vec3 colour, vec3 place)
{
    if (_LagoonTint.a < 0.5 || place.y >= 0.0) return colour;
    float way = -place.y * 1.5;
    vec3 clear = lightOf(_LagoonTint.rgb), own = mix(clear * vec3(1.0, 1.12, 1.05), clear * vec3(0.12, 0.50, 0.78), 1.0 - exp(-way * 0.055));
    vec3 day = view.sunLight.rgb * 0.42 + view.skyLight.rgb * 0.5;
    return colour * exp(-way * vec3(0.150, 0.030, 0.024)) + own * day * (1.0 - exp(-way * 0.050));
}
