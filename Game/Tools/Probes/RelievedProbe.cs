using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools.Probes;

/// A captain signs in elsewhere while his guns speak: nothing of the battle follows this client to the front end.
public sealed class RelievedProbe : DuelProbe
{
    const double Patience = 120,
        Pause = 0.3,
        FadesIn = 1;
    const float Dealt = 77;
    const int Pictures = 4;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Seek(() => Nearest(IsHostile)));
        if (Nearest(IsHostile) is not { } foe)
        {
            Finish(false, "nobody to shoot at");
            yield break;
        }
        Park(foe, 30);
        yield return Wait.ForReal(2);
        Log.Info("The guns speak");
        var isSnapped = false;
        // Only shown, but without a pause: whenever the other client comes, shots are in the air.
        for (var began = Clock.Unscaled; Scenes.Current == GameScenes.Ocean && Clock.Unscaled - began < Patience; )
        {
            if (FindShip() && foe)
                NavalFx.Ensure().FireBroadside(Ship, foe.Object, Dealt, impactFx: true, 0, null);
            yield return Wait.For(Pause);
            if (!isSnapped && Numbers > 0)
                yield return Wait.For(Snap("00_battle"));
            isSnapped |= Numbers > 0;
        }
        Check(isSnapped && Scenes.Current == GameScenes.FrontEnd, $"from the battle to {Scenes.Current}");
        for (var picture = 1; picture <= Pictures; picture++)
        {
            var isFiring = Live.First<NavalFx>() is { IsFiring: true };
            Check(!isFiring && Numbers == 0, $"shots in the air {isFiring}, {Numbers} numbers");
            yield return Wait.For(Snap($"{picture:00}_front_end", FadesIn));
        }
        Finish();
    }

    static int Numbers => Live.First<FloatingCombatText>()?.Object.Children.Count(static number => number.Active) ?? 0;
}
