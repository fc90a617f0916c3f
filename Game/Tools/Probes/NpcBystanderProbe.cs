/*
 * Tests whom a damaged NPC ship holds to account, in two halves that must run in this order. Play
 * first hurts a lugger with nameless blows and lies within her reach for 10 s, where the captain's
 * hull must stay whole. Then he hits her himself, and his hull must suffer. Hull points before and
 * after are the evidence, and a loss up to Blow does not count.
 */
using Harrowdeep.Balance;
using Harrowdeep.Combat;

namespace Harrowdeep.Tools.Probes;

/// A ship that somebody else has hurt leaves a captain beside her alone, until he shoots too.
public sealed class NpcBystanderProbe : DuelProbe
{
    const string Kind = "barnacle_lugger";
    const int MostVolleys = 6,
        MostBlows = 6;
    /// <summary>
    /// Share of full hull above which she still counts as unhurt.
    /// </summary>
    const float Sound = 0.9f,
        Beside = 12; // metres

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Arrive("emerald", new(200, 0, 120)));
        if (Nearest(static npc => npc.Type?.id == Kind) is not { } lugger)
        {
            Finish(false, "no Lugger");
            yield break;
        }
        // 60% of the shorter of the two gun ranges, so that either could hit the other: ranges of
        // 50 and 40 give 24.
        var reach = 0.6f * Math.Min(GameBalanceManager.Settings.npcFireRange, Battery.RangeMeters);
        // The blow hits whoever is nearest.
        for (var i = 0; i < MostBlows && lugger && lugger.Normalized > Sound; i++)
        {
            Park(lugger, Beside);
            yield return Wait.ForReal(0.4);
            Captain.DevHurtNearestAnonymous(Kind, 0.3f * lugger.MaxHp);
            yield return Wait.ForReal(0.8);
        }
        if (lugger)
            Park(lugger, reach);
        Motor.Stop();
        Hull.DevSetHullServerRpc(1);
        yield return Wait.ForReal(0.8);

        var own = Hull.Hp;
        for (var t = 0.0; t < 10; t += 0.5)
        {
            yield return Wait.ForReal(0.5);
            // If she drifts more than 15 m past the distance, he goes back to her. Otherwise her
            // silence could come from being too far off.
            if (!lugger || Vector3.Distance(lugger.Position, Ship.Position) <= reach + 15)
                continue;
            Park(lugger, reach);
            Motor.Stop();
        }
        var isCalm = Hull.Hp >= own - Blow;
        // She must also be hurt and still there, or the calm would prove nothing.
        Check(
            isCalm && lugger && lugger.Normalized <= Sound,
            $"Lugger hurt by nobody ({(lugger ? 100 * lugger.Normalized : 0):0} % hull), captain {reach:0} m away for 10 s: shot at {!isCalm}"
        );

        Targeting.SetManual(lugger);
        var sound = lugger ? lugger.Hp : 0;
        // Stops at the first real hit, so that she is left afloat to answer.
        for (var i = 0; i < MostVolleys && lugger is { IsSunk: false } && lugger.Hp >= sound - Blow; i++)
        {
            Battery.Fire();
            yield return Wait.ForReal(2.5);
        }
        own = Hull.Hp;
        // Counts from the hull as it is now, and ends at the first loss or after about 10 s.
        for (var t = 0.0; t < 10 && Hull.Hp >= own - Blow; t += 0.5)
            yield return Wait.ForReal(0.5);
        var hasAnswered = lugger && lugger.Hp < sound - Blow && Hull.Hp < own - Blow;
        Note($"after our hit: it fired back {hasAnswered}");
        Require(hasAnswered);
        Finish();
    }
}
