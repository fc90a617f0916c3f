using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Crusade;
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Several captains hunt the one Crusader of their waters with pearl shot. `--crusader-hunt SHARE FOLDER`: fights until so much of her hull is
/// left and loses the connection then; at 0 until she is sunk; with "wait" he only comes back for his pay.
public sealed class CrusaderHuntProbe : DuelProbe
{
    const string Shot = "crystal_rounds";
    const int Shots = 8000;
    const float Spread = 360,
        KeepWithin = 0.7f;
    const double Patience = 400;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        if (Values[0] != "wait")
            yield return Wait.For(Hunt(float.Parse(Values[0], System.Globalization.CultureInfo.InvariantCulture)));
        yield return MapTravel.Patiently(static () => EventHud.LastAnnouncement.Contains("is sunk!"), Patience);
        Check(EventHud.LastAnnouncement.Contains("is sunk!"), EventHud.LastAnnouncement);
        Finish();
    }

    IEnumerator<Wait> Hunt(float leavesAt)
    {
        yield return Wait.For(Order(ShopOp.BuyAmmoShots, Shot, Shots));
        Loadout.SelectAmmo(LoadoutCatalog.IndexOf(Shot));
        for (var place = 0; place < 9 && !Crusader(); place++)
        {
            GoTo("emerald", Spread * new Vector3(place / 3 - 1, 0, place % 3 - 1));
            yield return Wait.ForReal(3);
        }
        if (Crusader() is not { } prey)
        {
            Finish(false, "no Crusader");
            yield break;
        }
        Park(prey, KeepWithin * Battery.RangeMeters);
        Targeting.SetManual(prey);
        Battery.AutoAttack = true;
        Motor.Follow(prey.Net, KeepWithin * Battery.RangeMeters);
        yield return MapTravel.Patiently(() => !prey || prey.IsSunk || prey.Normalized < leavesAt, Patience);
        Note($"her hull is {(prey ? prey.Hp : 0):0} of {(prey ? prey.MaxHp : 0):0}");
        if (leavesAt > 0)
            FinishAndDie();
    }

    ShipHullHealth? Crusader() => Nearest(static npc => npc.Type?.id == CrimsonCrusade.ShipId);
}
