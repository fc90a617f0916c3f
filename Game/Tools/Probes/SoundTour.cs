/*
 * Plays through a fixed course of scenes with pauses long enough to hear each: login, enlistment,
 * a sail, a fight, another sail. Tell writes a line to the log at each turn, by which a recording
 * can be matched to the moment. There are no checks of the sound; the run fails if no ship or no
 * foe turns up.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// From the opening through a new captain's enlistment to sea, into a battle and out of it, for whoever records it.
public sealed class SoundTour : DuelProbe
{
    /// <summary>
    /// Seconds. Patience is the longest wait for a scene, and Fight is half the battle, which runs
    /// for twice as long.
    /// </summary>
    const double Patience = 90,
        Theme = 20,
        Minute = 60,
        Fight = 20,
        Settles = 6;
    const float Leg = 90,
        Beside = 30,
        Dealt = 77;

    static readonly Vector3 waters = new(200, 0, 120);

    protected override IEnumerator<Wait> Play()
    {
        yield return MapTravel.Patiently(static () => Interface.Find("LoginCanvas"), Patience);
        Tell("At the login");
        yield return Wait.ForReal(Theme);
        yield return Wait.For(LoginTour.Enlist());
        // The wait may run out without a ship, so she is looked for once more before the tour goes
        // on.
        yield return MapTravel.Patiently(() => Scenes.Current == GameScenes.Ocean && FindShip(), Patience);
        if (!FindShip())
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.ForReal(Settles); // while the theme stays behind
        Tell("At sea");
        yield return Wait.For(Sail());
        Tell("To a fight");
        yield return Wait.For(BuyGuns());
        yield return Wait.For(Seek(() => Nearest(IsHostile)));
        if (Nearest(IsHostile) is not { } foe)
        {
            Finish(false, "nobody to shoot at");
            yield break;
        }
        Park(foe, Beside);
        yield return Wait.ForReal(Settles);
        Tell("The guns speak");
        Targeting.SetManual(foe);
        // Her own volleys, then as many as a fleet's, which are only shown.
        for (var began = Clock.Unscaled; Clock.Unscaled - began < 2 * Fight && foe; )
        {
            // For the first 20 seconds the battery fires alone; for the next 20 a broadside effect
            // is added four times a second. The loop ends early if the foe is gone.
            Battery.Fire();
            if (Clock.Unscaled - began > Fight)
                NavalFx.Ensure().FireBroadside(Ship, foe.Object, Dealt, impactFx: true, 0, null);
            yield return Wait.ForReal(0.25);
        }
        GoTo("emerald", waters);
        yield return Wait.ForReal(Settles);
        Tell("After the fight");
        yield return Wait.For(Sail());
        Tell("It is over");
        Finish();
    }

    /// To and fro.
    IEnumerator<Wait> Sail()
    {
        // Start and heading are taken once. The factor flips between 1 and 0 every 15 seconds, so
        // she makes for a point 90 metres ahead, then for the start again, about four legs in the
        // minute.
        var (from, way, until) = (Flat(Ship.Position), Flat(Ship.Forward) * Leg, Clock.Unscaled + Minute);
        for (var towards = 1; Clock.Unscaled < until; towards = 1 - towards)
        {
            Motor.SailTo(from + towards * way);
            yield return Wait.ForReal(15);
        }
    }

    static void Tell(string moment) => Log.Info($"Sound tour: {moment}");
}
