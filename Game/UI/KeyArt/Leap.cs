/*
 * Carries one dolphin picture along an arc of 11 metres in 1.45 seconds, its place, turn and
 * mirroring worked out from the time since its start. LoginLagoon makes a pod of these with
 * staggered starts and calls Move until it answers false, when the dolphin has been destroyed.
 * Both splashes go back through the lagoon as spray and a ring.
 */
namespace Harrowdeep.UI.KeyArt;

/// One dolphin's jump over the water, in a picture that always faces the view.
sealed class Leap(SceneObject dolphin, Vector3 from, Vector3 along, double start, float size)
{
    const float Seconds = 1.45f,
        Length = 11,
        Height = 4.2f;

    bool hasRisen,
        hasFallen;

    /// False when it is over.
    public bool Move(LoginLagoon lagoon, Vector3 eye, double now)
    {
        var share = (float)((now - start) / Seconds);
        if (share < 0)
            return true;
        // A frame may pass by the whole jump: it still splashes twice.
        Splash(lagoon, ref hasRisen, from, 0.45f, 0.6f);
        if (share > 1)
        {
            Splash(lagoon, ref hasFallen, from + along * Length, 0.6f, 0.8f);
            dolphin.Destroy();
            return false;
        }
        dolphin.Active = true;
        dolphin.Position = from + along * (Length * share) + new Vector3(0, 4 * Height * share * (1 - share) - 0.25f * size, 0);
        var way = (dolphin.Position - eye) with { Y = 0 };
        var facing = way.Length() > 1e-5f ? Turn.Along(way) : Quaternion.Identity;
        var side = Vector3.Dot(along, Vector3.Transform(Vector3.UnitX, facing)) >= 0 ? 1 : -1;
        // The arc's slope in degrees: about 57 at the start, 0 at the top, -57 at the end. The
        // next line softens it to about 36, -12 and -60.
        var pitch = MathF.Atan2(4 * Height * (1 - 2 * share) / Seconds, Length / Seconds) * 180 / MathF.PI;
        dolphin.Rotation = facing * Turn.Euler(0, 0, side * (0.85f * pitch - 12));
        dolphin.LocalScale = new Vector3(side * size, size, 1);
        return true;
    }

    static void Splash(LoginLagoon lagoon, ref bool isDone, Vector3 at, float scale, float strength)
    {
        if (isDone)
            return;
        isDone = true;
        lagoon.Splash(at, scale);
        lagoon.AddRipple(at, strength);
    }
}
