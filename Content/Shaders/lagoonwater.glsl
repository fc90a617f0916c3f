#shader Harrowdeep/Lagoon Water
// Only the skin of the water: what lies below is drawn before, and shows through.
#queue 2450
#blend premultiplied
#shadows off
#property _WaveHeight 0.3
#vertex
#include mesh
out vec3 where;
void main()
{
    where = inWorld(place);
    gl_Position = onScreen(where);
}
#fragment
#include light
#include noise
#include lagoon
uniform sampler2D _PlanarReflectionTex, _Shore;
uniform float _PlanarReflectionOn, _PlanarReflectionStrength;
uniform vec4 _BedRange, _ShorePlace;     // middle and half size of the ground; place, 1 / size and turn of the beach
in vec3 where;
out vec4 o;

// How high the island's ground stands, or far below where there is none.
float shoreAt(vec2 p)
{
    vec2 way = p - _ShorePlace.xy;
    float s = sin(_ShorePlace.w), c = cos(_ShorePlace.w);
    vec2 u = vec2(c * way.x - s * way.y, s * way.x + c * way.y) * _ShorePlace.z + 0.5, edge = abs(u - 0.5);
    return max(edge.x, edge.y) > 0.49 ? -9.0 : texture(_Shore, u).r;
}

void main()
{
    vec3 toEye = view.eye.xyz - where;
    float far = length(toEye), t = _LagoonTime;
    toEye /= far;
    vec2 p = where.xz;
    vec4 a = texture(_Noise, p * 0.047 + vec2(t * 0.012, t * 0.008));
#ifdef PLAIN
    vec2 slope = (a.zw - 0.5) * 0.34;
#else
    vec4 b = texture(_Noise, p.yx * 0.113 + vec2(-t * 0.021, t * 0.015)), c = texture(_Noise, p * 0.0083 + vec2(t * 0.002, -t * 0.003));
    vec2 slope = (a.zw - 0.5) * 0.26 + (b.zw - 0.5) * 0.20 + (c.zw - 0.5) * 0.24;
    // Cat's paws: a light breeze roughens the water in patches.
    slope *= 0.45 + 1.1 * smoothstep(0.35, 0.7, texture(_Noise, p * 0.0031 + vec2(t * 0.0016, 0.0)).r);
    slope += ringsAt(p);
#endif
    slope = slope / (1.0 + far * 0.004) + lagoonSlope(p) * 1.6;
    vec3 n = normalize(vec3(-slope.x, 1.0, -slope.y));

    float grazing = min(0.02 + 0.98 * pow(1.0 - max(dot(n, toEye), 0.0), 5.0), 0.56);
    vec3 mirrored = reflect(-toEye, n);
    mirrored.y = abs(mirrored.y);
#ifdef PLAIN
    vec3 seen = mix(view.horizon.rgb, view.zenith.rgb, 0.45);
#else
    vec3 seen = skyTowards(mirrored);
    if (_PlanarReflectionOn > 0.5)
    {
        vec4 image = texture(_PlanarReflectionTex, gl_FragCoord.xy / view.screen.xy + n.xz * vec2(0.05, 0.085)) * _PlanarReflectionStrength;
        seen = seen * (1.0 - image.a) + image.rgb;
        grazing = mix(grazing, min(grazing * 1.4 + 0.03, 0.6), image.a);
    }
#endif
    // Beyond the ground that was drawn the water is deep.
    vec2 out2 = abs(p - _BedRange.xy) / _BedRange.zw;
    float open = smoothstep(0.86, 0.985, max(out2.x, out2.y));
    vec3 colour = underWater(vec3(0.0), vec3(p.x, -30.0, p.y)) * open;
    float cover = open;
    colour = colour * (1.0 - grazing) + seen * grazing;
    cover = cover * (1.0 - grazing) + grazing;

    float free = inSunPlain(where);
#ifndef PLAIN
    float glint = max(dot(mirrored, view.sun.xyz), 0.0);
    colour += view.sunLight.rgb * (pow(glint, 420.0) * 7.0 + pow(glint, 60.0) * 0.10) * free;
#endif
    float ground = shoreAt(p), web = a.r * 0.5 + texture(_Noise, p * 0.14 - vec2(0.0, t * 0.01)).g * 0.5;
    float breath = 0.5 + 0.5 * sin(t * 0.8 + a.r * 9.0);
    float foam = smoothstep(-0.50 - 0.35 * breath, -0.05, ground) * smoothstep(0.25, 0.55, web + ground * 0.5 + 0.25);
    vec3 white = vec3(0.90, 0.97, 0.98) * (view.sunLight.rgb * 0.62 * mix(0.4, 1.0, free) + view.skyLight.rgb * 0.5);
    colour = mix(colour, white, foam * 0.85);
    cover = mix(cover, 1.0, foam * 0.85);

    // Only the share that the water itself gives goes through the air here; the ground brought its own.
    vec3 air = throughAir(cover > 0.001 ? colour / cover : vec3(0.0), where);
    o = vec4(air * cover, cover);
}
