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
#include mirror
uniform sampler2D _Shore, _Ground;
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
    float far = length(toEye), t = view.eye.w;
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

    float grazing = min(0.02 + 0.98 * pow(clamp(1.0 - dot(n, toEye), 0.0, 1.0), 5.0), 0.56);
    vec3 mirrored = reflect(-toEye, n);
    // The farther, the more waves in one look, and they lean towards the eye: they mirror the sky higher up.
    mirrored = normalize(vec3(mirrored.x, abs(mirrored.y) + 0.30 * smoothstep(40.0, 320.0, far), mirrored.z));
#ifdef PLAIN
    vec3 seen = mix(view.horizon.rgb, view.zenith.rgb, 0.45);
#else
    vec3 seen = skyTowards(mirrored);
    if (_PlanarReflectionOn > 0.5)
    {
        vec4 image = mirroredBy(n);
        seen = seen * (1.0 - image.a) + image.rgb;
        grazing = mix(grazing, min(grazing * 2.0 + 0.14, 0.6), image.a);
    }
#endif
    // Looking far over the water one sees straight down into it, bent as the view is: there its colour follows from the
    // depth alone. Near by, the ground itself shows.
    vec2 u = (p - _BedRange.xy) / _BedRange.zw, edge = abs(u);
    float depth = mix(-texture(_Ground, u * 0.5 + 0.5).r, 30.0, smoothstep(0.8, 0.98, max(edge.x, edge.y))), open = smoothstep(45.0, 190.0, far);
    vec3 day = view.sunLight.rgb * 0.8 + view.skyLight.rgb * 0.45, sand = vec3(0.80, 0.70, 0.48) * (0.75 + 0.5 * a.r);
    vec3 colour = underWater(sand * day, vec3(p.x, -depth, p.y)) * open;
    float cover = open;
    colour = colour * (1.0 - grazing) + seen * grazing;
    cover = cover * (1.0 - grazing) + grazing;

    float free = inSunPlain(where);
#ifndef PLAIN
    vec4 spark = texture(_Noise, p * 0.31 + vec2(t * 0.03, -t * 0.022));
    vec3 facet = normalize(n + vec3(spark.z - 0.5, 0.0, spark.w - 0.5) * 0.34);
    float glint = max(dot(reflect(-toEye, facet), view.sun.xyz), 0.0);
    colour += view.sunLight.rgb * (pow(glint, 700.0) * 9.0 + pow(glint, 60.0) * 0.10) * free;
#endif
    float ground = shoreAt(p), web = a.r * 0.5 + texture(_Noise, p * 0.14 - vec2(0.0, t * 0.01)).g * 0.5;
    float breath = 0.5 + 0.5 * sin(swing(0.8) + a.r * 9.0);
    float foam = smoothstep(-0.50 - 0.35 * breath, -0.05, ground) * smoothstep(0.25, 0.55, web + ground * 0.5 + 0.25);
    vec3 white = vec3(0.90, 0.97, 0.98) * (view.sunLight.rgb * 0.62 * mix(0.4, 1.0, free) + view.skyLight.rgb * 0.5);
    colour = mix(colour, white, foam * 0.85);
    cover = mix(cover, 1.0, foam * 0.85);

    // Only the share that the water itself gives goes through the air here; the ground brought its own.
    vec3 air = throughAir(cover > 0.001 ? colour / cover : vec3(0.0), where);
    o = vec4(air * cover, cover);
}
