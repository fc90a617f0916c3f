using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Films the shot that sinks a ship from far away, and what the captain is told of it. `--last-shot-test KIND MAP FOLDER`: one of a kind
/// that is on that map.
[Order(200)]
public sealed class LastShotProbe : DuelProbe
{
    const float FarShot = 80,
        Apart = 360,
        LeastHull = 10,
        HardestBlow = 100_000;
    const double Films = 6, // seconds
        FireWithin = 30;
    const int MostBlows = 40;

    const string Shot = "crystal_rounds"; // event ships shrug off gold shot, and the captain is told so

    readonly Dictionary<string, double> seen = []; // when, in the order in which they came
    SeenHull? watched;
    float whole;
    string announced = "";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(5);
        var kind = Values[0];
        foreach (var place in GridOf(default, Apart))
            if (!NearestOf(kind))
                yield return Wait.For(Arrive(Values[1], place));
        if (NearestOf(kind)?.Get<ShipHullHealth>() is not { } prey)
        {
            Finish(false, $"no {kind}");
            yield break;
        }
        Park(prey, FarShot);
        yield return Wait.ForReal(2);
        for (var i = 0; i < MostBlows && prey && prey.Hp > 2 * LeastHull; i++)
        {
            Captain.DevHitNearest(kind, Math.Min(prey.Hp - LeastHull, HardestBlow));
            yield return Wait.ForReal(0.6);
        }
        Loadout.SelectAmmo(LoadoutCatalog.IndexOf(Shot));
        Hull.DevSetHullServerRpc(1);
        Park(prey, FarShot);
        Motor.Stop();
        ViewFight(Ship, prey.Object, zoom: 2);
        Targeting.SetManual(prey);
        yield return Wait.ForReal(3);
        Note($"{prey.Name} {ShipReach.Gap(Ship, prey.Object):0} m away with a hull of {prey.Hp:0}");

        announced = EventHud.LastAnnouncement;
        watched = SeenHull.Of(prey);
        whole = watched.Hp;
        ShipLoadout.LocalNotice += Hear;
        Battery.AutoAttack = true;
        yield return MapTravel.Patiently(static () => NavalFx.Ensure().IsFiring, FireWithin);
        var shotAt = Clock.Unscaled;
        while (Clock.Unscaled < shotAt + Films)
            yield return Wait.For(Snap($"{1000 * (Clock.Unscaled - shotAt):0000}"));
        ShipLoadout.LocalNotice -= Hear;
        Note(string.Join(", ", seen.Select(one => $"{one.Key} after {one.Value - shotAt:0.00} s")));
        Check(seen.TryGetValue("hit", out var hit) && seen.All(one => one.Value >= hit), "hit first, then told");
        Check(seen.ContainsKey("sunk") && seen.Count > 2, "sunk and told");
        Finish();
    }

    void Hear(string text, bool isGood) => See($"\"{text}\"");

    void See(string what) => seen.TryAdd(what, Clock.Unscaled);

    /// After the hull has been looked at, so that nothing seems to come a picture too late.
    protected override void OnLateUpdate()
    {
        if (!watched)
            return;
        if (watched.Hp < whole)
            See("hit");
        if (watched.IsSunk)
            See("sunk");
        if (EventHud.LastAnnouncement != announced)
            See("announced");
    }
}
