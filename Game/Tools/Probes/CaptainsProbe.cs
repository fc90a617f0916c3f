/*
 * Tests hiding and being seen between two captains on two clients. Values[0] says which one this
 * is: Shoot hides with a light, fires until a hit reveals him and is then sunk and reborn, while
 * Stay watches him vanish and come back. Nothing but the game itself passes between them, so the
 * pauses and the long waits keep the two in step. IsPeaceful decides in both what to expect, since
 * captains cannot hurt each other in such waters.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Two captains meet. One hides with a light, and comes out of it with his first broadside that hits: the other captain where they may
/// fight, which takes level 6, a ship of the sea where they may not. `--captains-test shoot FOLDER` and `--captains-test stay FOLDER`
public sealed class CaptainsProbe : DuelProbe
{
    const float Apart = 30,
        Reborn = 1000,
        Clearance = 20;
    const double Patience = 90,
        Hidden = 6;
    const int Fighters = 6; // the level that opens the region where captains fight

    static readonly Vector3 meeting = new(200, 0, 120);

    /// <summary>
    /// The last notice heard; AskToTrade empties it first, so that an old one is not taken for the
    /// answer.
    /// </summary>
    string notice = "";

    /// <summary>
    /// Asked anew at each use, so the answer follows the ship when she changes waters.
    /// </summary>
    static bool IsPeaceful => SeaWorld.IsPve(MapRuntime.LocalShip()!.Position);

    protected override IEnumerator<Wait> Play()
    {
        ShipLoadout.LocalNotice += Hear;
        // Level 5 goes to emerald, level 6 to amaranth. Both captains must fall on the same side
        // of the limit, or they wait in different regions.
        var region = Captain.Level < Fighters ? "emerald" : "amaranth";
        // The one who shoots lies at the meeting point and the other 30 beside it, so that they do
        // not share a spot.
        yield return Wait.For(Meet(meeting + (Values[0] == "shoot" ? Vector3.Zero : new(Apart, 0, 0)), region));
        if (Mate() is not { } mate)
        {
            Finish(false, "nobody came");
            yield break;
        }
        yield return Wait.ForReal(4);
        Motor.Stop();
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        Note(IsPeaceful ? "peaceful waters" : "captains may fight here");
        yield return Wait.For(Values[0] == "shoot" ? Shoot(mate) : Stay(mate));
        Finish();
    }

    /// <summary>
    /// The event is static: without this it would go on calling a probe that is gone.
    /// </summary>
    protected override void OnDestroy() => ShipLoadout.LocalNotice -= Hear;

    void Hear(string text, bool good) => notice = text;

    IEnumerator<Wait> Shoot(ShipHullHealth mate)
    {
        yield return Wait.ForReal(4); // the other one looks first
        var hull = mate.Hp;
        if (IsPeaceful)
        {
            var shots = Loadout.Count(Loadout.SelectedAmmo);
            // The choice must not stick, and the volleys are then asked for directly, without a
            // chosen target. Ammunition and hull have to come out unharmed; the hull is tested
            // with >= because it may have mended meanwhile.
            Targeting.SetManual(mate);
            for (var i = 0; i < 5; i++)
            {
                Battery.FireServerRpc(mate.Net.Id, mate.LifeId);
                yield return Wait.ForReal(0.3);
            }
            Check(
                !Targeting.Selected && mate.Hp >= hull && Loadout.Count(Loadout.SelectedAmmo) == shots,
                "a captain is no target, and volleys at him cost and do nothing"
            );
        }
        Loadout.Use(LoadoutCatalog.TortugaLight);
        // Time for the light to take effect before it is judged.
        yield return Wait.ForReal(Hidden);
        Check(Loadout.Stealthed, "hidden by a light");
        yield return Wait.For(Snap("01_hidden"));

        // In peaceful waters the victim is the nearest npc that is neither creature nor structure;
        // elsewhere it is the other captain.
        var prey = IsPeaceful ? Nearest(static npc => npc.Type is { creature: false, structure: false }) : mate;
        if (!prey)
        {
            Check(false, "something to shoot at");
            yield break;
        }
        if (IsPeaceful)
            Park(prey, Apart);
        // Read again just before the attack, as the value from above may be old or belong to the
        // mate.
        hull = prey.Hp;
        Targeting.SetManual(prey);
        Battery.AutoAttack = true;
        yield return MapTravel.Patiently(() => prey.Hp < hull, Patience);
        yield return Wait.ForReal(0.5);
        Check(prey.Hp < hull && !Loadout.Stealthed, $"a broadside hits ({hull:0} -> {prey.Hp:0}): hidden {Loadout.Stealthed}");
        // Parking beside the npc took him away from the meeting point, and the other captain is
        // waiting to see him again. Where captains fight he has stayed, and tries the shop
        // instead.
        if (IsPeaceful)
            GoTo("emerald", meeting);
        else
            yield return Wait.For(AskToTrade());
        yield return Wait.ForReal(6);
        Battery.AutoAttack = false;
        yield return Wait.For(ComeBack());
    }

    IEnumerator<Wait> Stay(ShipHullHealth mate)
    {
        Targeting.SetManual(mate);
        // Where fighting is forbidden a chosen captain stands under Friend, elsewhere under
        // Current.
        var chosen = IsPeaceful ? Targeting.Friend : Targeting.Current;
        Check(World.FogOfWar.CanSee(mate) && chosen == mate, "another captain is seen and chosen");
        yield return Wait.For(Snap("01_seen"));
        yield return MapTravel.Patiently(() => !World.FogOfWar.CanSee(mate), Patience);
        yield return Wait.ForReal(0.5);
        // With the choice by hand emptied, the check shows whether Current or Nearest would still
        // bring up the hidden captain.
        Targeting.SetManual(null);
        Check(
            !World.FogOfWar.CanSee(mate) && !Targeting.Current && Targeting.Nearest != mate,
            "he lights a light: gone from sea and target"
        );
        yield return Wait.For(Snap("02_gone"));
        // Taken while the other is hidden, before his broadside: afterwards the hull must be lower
        // where captains fight, and no lower in peaceful waters.
        var hull = Hull.Hp;
        yield return MapTravel.Patiently(() => World.FogOfWar.CanSee(mate), Patience);
        yield return Wait.ForReal(0.5);
        Check(World.FogOfWar.CanSee(mate), "he is back after his broadside");
        Check(IsPeaceful ? Hull.Hp >= hull : Hull.Hp < hull, $"own hull {hull:0} -> {Hull.Hp:0}");
        if (!IsPeaceful)
            yield return Wait.For(AskToTrade());
        yield return Wait.For(Snap("03_back"));
    }

    /// Nobody trades in a fight: so the captain hears that he is in one.
    IEnumerator<Wait> AskToTrade()
    {
        notice = "";
        // The purchase is made for its answer: the shop should refuse it with a notice that begins
        // "In combat".
        Captain.Shop(Captains.ShopOp.BuyAmmoShots, "stone", 0, 100);
        yield return MapTravel.Patiently(() => notice.Length > 0, 3);
        Check(notice.StartsWith("In combat", StringComparison.Ordinal), $"trading: \"{notice}\"");
    }

    /// Sunk, and back in open water with a thousand of hull.
    IEnumerator<Wait> ComeBack()
    {
        var place = Ship.Position;
        Hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => Hull.IsSunk, 5);
        yield return Wait.ForReal(5);
        Hull.RespawnAtSeaServerRpc();
        yield return MapTravel.Patiently(() => !Hull.IsSunk, 8);
        yield return Wait.ForReal(2);
        // The grid has to stand before OpenWater is asked below.
        ShipNavGrid.EnsureBuilt(720);
        // Hull and shield must be exactly 1000 and 0. The height above -3 shows that she is no
        // longer going down, and the other tests that she lies elsewhere with 20 of clear water
        // around her.
        Check(
            !Hull.IsSunk
                && Hull.Hp == Reborn
                && Hull.Vp == 0
                && Ship.Position.Y > -3
                && Ship.Position != place
                && ShipNavGrid.OpenWater(Ship.Position, Clearance),
            $"sunk at {place.InMetres()}, back at {Ship.Position.InMetres()}: hull {Hull.Hp:0}, shield {Hull.Vp:0}"
        );
        yield return Wait.For(Snap("04_reborn", 1));
    }
}
