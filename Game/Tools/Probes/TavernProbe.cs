/*
 * Moors the ship at the tavern's berth, enters by the Talk key, clicks into the room and orders a
 * grog, judging the order by gold and hull before and after. OnHpChanged keeps the time of the
 * last hit, and Drink waits on it until the combat lock has run out. What counts as right depends
 * on the hull: a hurt ship must pay and be mended, a sound one must keep her gold. So the run
 * passes from either state.
 */
using Harrowdeep.Balance;
using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Ties up at The Salty Lantern, goes ashore and drinks a grog: it mends a hurt ship for 50 gold, and is refused to a sound one.
public sealed class TavernProbe : Probe
{
    const long Price = 50;
    /// <summary>
    /// Smaller changes count as none, both for a hit and for a repair.
    /// </summary>
    const float Felt = 0.5f; // hull points

    TavernUi tavern = null!;
    /// <summary>
    /// Far enough in the past that a ship not hit so far needn't wait for the combat lock.
    /// </summary>
    double hitAt = -999;
    float lastHull;

    protected override string NoShip => "no ship / profile / tavern UI";

    protected override IEnumerator<Wait> Play()
    {
        if (TavernUi.Instance.OrNull() is not { } found || !CaptainProfile.Local)
        {
            Finish(false, NoShip);
            yield break;
        }
        tavern = found;
        yield return Wait.ForReal(3);
        // Set before subscribing, so the first change is measured against the real hull and not
        // against zero.
        lastHull = Hull.Hp;
        Hull.HpChanged += OnHpChanged;
        yield return Wait.For(TieUp());
        yield return Wait.For(LookFromTheSea());
        var isAtBerth = TavernCatalog.AtBerth(Ship.Position);
        KeyBindings.TapTalk();
        yield return Wait.For(Snap("tavern_03_interior", 0.8));
        Check(TavernUi.Inside, "Talk leads ashore");
        // Called after the check on Talk, so that the click and the order have a room to work on
        // even if the key did nothing.
        tavern.Enter();
        if (Interface.Find("TavernUiCanvas//Room") is { } room)
            Interface.Click(room);
        yield return Wait.ForReal(1);
        Check(!Motor.Sailing, "a click into the room sends no ship anywhere");
        yield return Wait.For(Drink(isAtBerth));
        yield return Wait.For(Snap("tavern_04_after_grog"));
        tavern.Leave();
        yield return Wait.ForReal(0.5);
        Note($"cast off={!TavernUi.Inside}");
        Require(isAtBerth && !TavernUi.Inside);
        Finish();
    }

    void OnHpChanged(float now, float most)
    {
        // A drop from 100 to 99.6 is no hit, one from 100 to 99 is. Repairs raise the mark too, so
        // the next drop is measured from the mended hull.
        if (now < lastHull - Felt)
            hitAt = Clock.Unscaled;
        lastHull = now;
    }

    IEnumerator<Wait> TieUp()
    {
        Motor.DevTeleport(TavernCatalog.BerthPos + new Vector3(4, 0.3f, 6), Quaternion.Identity);
        yield return Wait.ForReal(1);
        yield return MapTravel.Patiently(() => TavernCatalog.AtBerth(Ship.Position), 5);
        Motor.Stop();
        yield return Wait.ForReal(3);
        if (ShipCameraFollow.Instance.OrNull() is { } follow)
        {
            follow.Recenter();
            follow.SetZoom(1);
        }
        yield return Wait.For(Snap("tavern_01_berth_prompt", 1));
    }

    IEnumerator<Wait> LookFromTheSea()
    {
        var camera = new PortraitCamera("ProbeTavernCam", 42);
        camera.Look(TavernCatalog.PierPos + new Vector3(70, 22, -55), TavernCatalog.PierPos + new Vector3(22, 6, 0));
        yield return Wait.For(Snap("tavern_02_pier_exterior", 0.4));
        camera.End();
    }

    /// Nobody is served in a fight. A hurt ship gets three tries: the first order may be lost.
    IEnumerator<Wait> Drink(bool isAtBerth)
    {
        // Half a second longer than the combat lock: a lock of 5 seconds asks for 5.5 without a
        // hit.
        var quiet = GameBalanceManager.Settings.combatLockSeconds + 0.5;
        yield return MapTravel.Patiently(() => Clock.Unscaled - hitAt >= quiet, 20);
        var (hull, gold, isSound) = (Hull.Hp, Captain.Gold, Hull.Hp >= Hull.MaxHp - Felt);
        // Orders again only while the gold is unchanged, so that a grog already paid for isn't
        // bought twice. A sound ship orders once, since a refusal is what is expected.
        for (var order = 0; order < (isSound ? 1 : 3) && Captain.Gold == gold; order++)
        {
            if (order > 0)
                yield return Wait.ForReal(3);
            tavern.OrderGrog();
            yield return MapTravel.Patiently(() => Captain.Gold != gold, isSound ? 2 : 5);
        }
        yield return Wait.ForReal(0.5);
        var isPaid = gold - Captain.Gold == Price;
        // Hurt, with 400 gold: 350 must be left and the hull must be up by more than half a point.
        // Sound: 400 must still be there.
        var isServed = isSound ? Captain.Gold == gold : isPaid && Hull.Hp > hull + Felt;
        Note(
            $"atBerth={isAtBerth} hullSound={isSound} paid={isPaid} (gold {gold}->{Captain.Gold}) hull {hull:0}->{Hull.Hp:0}/{Hull.MaxHp:0} grogOk={isServed}"
        );
        Require(isServed);
    }
}
