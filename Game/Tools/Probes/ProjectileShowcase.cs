/*
 * Fires one broadside effect for each kind at a bare aim point off the ship's right side, slows
 * the clock for the picture and lets the shots clear before the next kind. The aim point and the
 * camera are made once and moved in each pass. Without the effects it ends before anything is
 * touched.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools.Probes;

/// Photographs a broadside of every kind of shot in flight, seen from ahead of the ship. Nothing of it reaches the server.
public sealed class ProjectileShowcase : Probe
{
    const double Slow = 0.25;

    static readonly string[] kinds = ["round", "stone", "splinter", "heated", "hollow", "burning_ice", "confetti", "explosive", "flare"];

    protected override string NoShip => "no ship / fx";

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss_fff}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        if (!NavalFx.Available)
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.For(4);
        Motor.Stop();
        yield return Wait.For(2);
        var aim = new SceneObject("ShowcaseTarget");
        var camera = new PortraitCamera("ShowcaseCam", 34);
        foreach (var kind in kinds)
        {
            var (at, right, up) = (Ship.Position, Ship.Right, Vector3.UnitY);
            aim.Position = at + 60 * right + 1.5f * up;
            // The camera looks at a point 12 out of the 60 to the aim point, so the picture holds
            // the early part of the flight.
            var middle = at + 12 * right + 4 * up;
            camera.Look(middle + 26 * Ship.Forward + 6 * right + 4 * up, middle);
            yield return Wait.NextFrame;
            NavalFx.Ensure().FireBroadside(Ship, aim, 0, impactFx: true, -1, new VolleyStyle { Ammo = kind, HitFraction = 1 });
            Clock.Scale = Slow;
            yield return Wait.For(0.18);
            yield return Wait.For(Snap("proj_" + kind));
            // Full speed comes back before the pause, so the next kind is fired at normal scale.
            Clock.Scale = 1;
            yield return Wait.For(2.2);
        }
        camera.End();
        Finish();
    }
}
