#shader Harrowdeep/Ship
// Hull, masts, guns: all that is of wood and iron.
#instance _BaseColor 1 1 1 1
#instance _Topple 0
#instance _Recoil 0
#instance _OarStroke 0
#instance _Soot 0
#instance _Spirit 0
#instance _Gone 0
#vertex
#include motion
out vec3 where;
centroid out vec3 facing;
centroid out vec4 tint;
out vec2 metres;
flat out vec3 feel;
flat out float soot, spirit, gone;
void main()
{
    int kind = int(paint.x + 0.5);
    vec3 p = place;
    if (kind == 11) p = recoiled(p, _Recoil);
    if (kind == 12) p = oarStroke(p, paint.w / 255.0, _OarStroke);
    where = inWorld(toppled(p, _Topple));
    facing = turned(normal);
    tint = vec4(lightOf(colour.rgb) * lightOf(_BaseColor.rgb), colour.a);
    metres = uv;
    feel = vec3(paint.x, paint.yz / 255.0);
    soot = _Soot;
    spirit = _Spirit;
    gone = _Gone;
    gl_Position = onScreen(where);
#ifdef SHADOW
    if (_Gone > 0.5) gl_Position = vec4(0.0, 0.0, 2.0, 1.0); // out of the picture
#endif
}
#fragment
#ifdef SHADOW
void main() { }
#else
#include solid
#include grain
in vec3 where;
centroid in vec3 facing;
centroid in vec4 tint;
in vec2 metres;
flat in vec3 feel;
flat in float soot, spirit, gone;
out vec4 o;
void main()
{
    Surface s = painted(tint, facing, metres, feel, where);
    if (soot > 0.0)
    {
        // Charred patches that grow together, on planks that are grey with smoke.
        float charred = texture(_Noise, metres * 0.035).r + 0.25 * texture(_Noise, metres * 0.15).r - mix(0.78, 0.2, min(soot * 1.25, 1.0));
        s.colour *= (1.0 - 0.35 * soot) * (1.0 - 0.86 * smoothstep(0.0, 0.12, charred));
    }
    // A light that is not of this world.
    s.glow += vec3(0.35, 0.85, 1.0) * spirit;
    o = vec4(lit(s, where), 1.0);
    thin(gone);
}
#endif
