/*
 * Plays one of three parts, chosen by the command line, so that three clients together make a
 * crossfire. The two shooters lie on either side of a fixed place and open fire on a shared beat
 * of the clock. The third lies in the middle and checks the hit arcs, the hull bar with its trail,
 * and the plates that name the attackers. The parts find each other by distance alone, so Aside
 * has to be the same for all of them.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Three clients where captains may fight: two shoot from the sides that `--crossfire-from` names, the third must see from where
/// and by whom she is hit.
public sealed class CrossfireProbe : DuelProbe
{
    const float Aside = 45;
    const double Patience = 90;
    /// <summary>
    /// In seconds. Shooters who are ready at Unix times 1003 and 1015 both begin at 1020, without a
    /// message between them; their clocks have to agree.
    /// </summary>
    const int Beat = 20;

    static readonly Vector3 place = new(200, 0, 120);

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(
            CommandLine.Get("--crossfire-from") switch
            {
                "west" => Shoot(-Aside),
                "east" => Shoot(Aside),
                _ => Suffer(),
            }
        );
    }

    /// At whoever lies in the middle, until she has gone.
    IEnumerator<Wait> Shoot(float aside)
    {
        // From here the middle is 45 away and the other shooter 90. Victim takes a player's ship
        // between 35 and 55, so the two never pick each other.
        GoTo("emerald", place + new Vector3(aside, 0, 0));
        ShipHullHealth? Victim() =>
            Live.All<ShipHullHealth>()
                .ToArray()
                .FirstOrDefault(hull =>
                    hull.IsPlayerShip && hull.Object != Ship && MathF.Abs(Flat(hull.Position - Ship.Position).Length() - Aside) < 10
                );
        yield return MapTravel.Patiently(() => Victim(), Patience);
        // Asked again, as the wait gives back no ship, just the end of waiting.
        var victim = Victim();
        Check(victim != null, "somebody lies in the middle");
        Targeting.SetManual(victim);
        // An arc is gone before the next volley: both begin on the same beat.
        yield return Wait.Until(static () => Clock.Unix % Beat == 0);
        Battery.AutoAttack = true;
        yield return MapTravel.Patiently(() => !victim, Patience);
        Finish();
    }

    IEnumerator<Wait> Suffer()
    {
        GoTo("emerald", place);
        yield return Wait.ForReal(1);
        Motor.Stop();
        var arcs = false;
        // Exactly two arcs count, and their product is negative only when they lie on opposite
        // sides: -120 and 130 pass, 120 and 130 don't. The result is stored at that moment,
        // because the arcs fade.
        yield return MapTravel.Patiently(() => arcs = Arcs() is [var one, var other] && one * other < 0, Patience);
        Check(arcs, $"two arcs at once, at {string.Join(" and ", Arcs().Select(static x => $"{x:0}"))} px from the ship");
        // Taken by position: the second child must be the hull's bar, for its fill is compared
        // with the hull below.
        var bar = Scenes.Find("Bars")!.Children[1];
        var (fill, trail) = (bar.FindBelow("Fill")!.Get<Image>()!, bar.FindBelow("Trail")!.Get<Image>()!);
        yield return Wait.For(Snap("01_hit_from_two_sides"));
        // Right after a hit the fill is already down while the trail still lags behind, which is
        // the state the picture needs.
        yield return MapTravel.Patiently(() => fill.Amount < trail.Amount, 30);
        Check(
            fill.Amount < trail.Amount && MathF.Abs(fill.Amount - Hull.Normalized) < 0.01f,
            $"hull {Hull.Normalized:0.000}, bar {fill.Amount:0.000}, trail {trail.Amount:0.000}"
        );
        yield return Wait.For(Snap("02_trail"));
        string[] named =
        [
            .. Scenes
                .Find("Attackers")!
                .Children.Where(static plate => plate.Name == "AttackerPlate" && plate.Get<CanvasGroup>()!.Alpha > 0.5f)
                .Select(Interface.TextOf),
        ];
        // All other captains this client knows of. A third one among them would fail the check,
        // which wants exactly two, each named on some plate.
        var shooters = Live.All<CaptainProfile>()
            .ToArray()
            .Where(captain => captain != Captain)
            .Select(static captain => captain.CaptainName)
            .ToArray();
        Check(
            named.Length == 2
                && shooters.Length == 2
                && shooters.All(name => named.Any(text => text.Contains(name, StringComparison.Ordinal))),
            $"plates '{string.Join("', '", named).Replace('\n', ' ')}' for {string.Join(" and ", shooters)}"
        );
        Finish();
    }

    /// How far to the right of the ship the arcs lie that are on show.
    float[] Arcs()
    {
        // The arcs are measured from the ship's own place on the screen, so negative means left.
        // Without an indicator the list is empty.
        var middle = Camera.Main!.ToScreen(Ship.Position).X;
        return
        [
            .. Scenes
                .Find("HitIndicator")
                ?.Children.Where(static arc => arc.Get<Image>() is { Enabled: true })
                .Select(arc => arc.Rect!.ToScreen(default).X - middle)
                ?? [],
        ];
    }
}
