using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Two captains film the same volleys: one that hits, one that misses, and one that hits with minimal effects.
/// `--volley-test fire FOLDER` and `--volley-test watch FOLDER`
public sealed class VolleyProbe : DuelProbe
{
    const float Apart = 34;
    const int MostVolleys = 16;
    const double Patience = 60,
        Clears = 8;

    /// The guns speak one after the other within this time, which passes so slowly that each flash gets into a picture.
    const double Ripple = 0.5,
        SlowRipple = 0.05,
        SlowFlight = 0.2;

    static readonly Vector3 meeting = new(200, 0, 120);

    /// The most that was seen at once.
    record struct Sight(int Flashes, int Balls, int Blows, int Voices);

    SceneObject firer = null!;
    Sight seen;
    int quiet = int.MaxValue; // voices that sound without a battle, while her timbers rest

    static int Numbers => FloatingCombatText.DebugDealt + FloatingCombatText.DebugRed + FloatingCombatText.DebugPlated;

    protected override IEnumerator<Wait> Play()
    {
        var isGunner = Values[0] == "fire";
        yield return Wait.For(Meet(meeting + (isGunner ? Vector3.Zero : new(Apart, 0, 0))));
        if (Mate() is not { } mate)
        {
            Finish(false, "nobody came");
            yield break;
        }
        yield return Wait.ForReal(8); // until the other one looks
        Motor.Stop();
        ShipCameraFollow.Instance.OrNull()?.SetZoom(1);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        firer = isGunner ? Ship : mate.Object;
        var target = isGunner ? mate : Hull;
        var (hasHit, hasMissed, hull) = (false, false, target.Hp);
        for (var volley = 0; volley < MostVolleys; volley++)
        {
            var isLast = GameSettings.MinimalEffects = hasHit && hasMissed;
            if (isGunner)
                yield return Wait.For(Fire(mate));
            quiet = Math.Min(quiet, Mixer.Playing);
            Clock.Scale = SlowRipple; // or a slow machine has missed the first flash
            yield return MapTravel.Patiently(static () => NavalFx.Ensure().IsFiring, Patience);
            var numbers = Numbers;
            var seenBefore = SeenHull.Of(target).Hp;
            yield return Wait.For(Film($"{volley:00}_{(isLast ? "minimal" : "full")}"));
            numbers = Numbers - numbers;
            var isHit = target.Hp < hull;
            Check(
                seenBefore == hull && SeenHull.Of(target).Hp == target.Hp,
                $"hull {hull:0} -> {target.Hp:0}, seen {seenBefore:0} while the balls flew, {SeenHull.Of(target).Hp:0} after"
            );
            hull = target.Hp;
            Judge(isHit, isLast, numbers);
            if (isLast && isHit)
            {
                Finish();
                yield break;
            }
            (hasHit, hasMissed) = (hasHit | isHit, hasMissed | !isHit);
            yield return Wait.For(Clears);
        }
        Finish(false, Notes + "no volley of each kind");
    }

    IEnumerator<Wait> Fire(ShipHullHealth mate)
    {
        Targeting.SetManual(mate);
        yield return MapTravel.Patiently(() => Battery.CooldownRemaining <= 0, Patience);
        yield return Wait.ForReal(Clears); // the other one's film may take longer
        Battery.Fire();
    }

    void Judge(bool isHit, bool isMinimal, int numbers)
    {
        var ports = GunPorts.Resolve(firer, Mate()?.Position ?? Ship.Position, out _).Count;
        var (flashes, balls) = isMinimal ? (0, 1) : (ports, ports);
        Check(
            seen.Flashes == flashes
                && seen.Balls == balls
                && seen.Voices > quiet
                && numbers == (isHit ? 1 : 0)
                && seen.Blows > 0 == (isHit && !isMinimal),
            $"{ports} ports, hit {isHit}, minimal {isMinimal}: {numbers} numbers, {seen}"
        );
    }

    IEnumerator<Wait> Film(string name)
    {
        seen = default;
        var began = Clock.Time;
        for (var picture = 0; NavalFx.Ensure().IsFiring; picture++)
        {
            Clock.Scale = Clock.Time - began < Ripple ? SlowRipple : SlowFlight;
            Look();
            yield return Wait.For(Snap($"{name}_{picture:00}"));
        }
        Look();
        yield return Wait.NextFrame; // in which the number finds its place
        yield return Wait.For(Snap($"{name}_end"));
        Clock.Scale = 1;
    }

    void Look()
    {
        int Shown(string name, SceneObject? of = null) =>
            NavalFx.Ensure().Object.Children.Count(one => one.Active && one.Name == name && (of == null || one.BelongsTo == of));
        seen = new Sight(
            Math.Max(seen.Flashes, Shown("Fx_Muzzle", firer)),
            Math.Max(seen.Balls, Shown("Cannonball")),
            Math.Max(seen.Blows, Shown("Fx_HullImpact")),
            Math.Max(seen.Voices, Mixer.Playing)
        );
    }
}
