/*
 * Seeks a hostile ship in open water, fires three broadsides at her and photographs the first two
 * in slow motion, then her damage, then the own ship's bow spray and wake. Play chooses the foe
 * and repeats Fire; Look, LookAtDamage and UnderWay place the one shared camera, which stays where
 * it was last put. The foe can vanish during any wait, so she is tested again after the waits
 * before she is used.
 */
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Photographs the own broadsides from two sides, the ship that they hurt, and the spray and wake of the own one. It passes no verdict.
public sealed class FxCaptureTour : DuelProbe
{
    const int Volleys = 3,
        Photographed = 2;
    const float Apart = 42,
        Open = 75;

    /// While effects play, so that a slow machine sees all of them.
    const double Slow = 0.1;

    readonly PortraitCamera camera = new("FxCaptureCam", 50);

    /// <summary>
    /// Milliseconds keep pictures apart that are taken within one second.
    /// </summary>
    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss_fff}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(5);
        ShipNavGrid.EnsureBuilt(720);
        yield return Wait.For(Seek(Foe));
        ShipHullHealth? foe = null;
        for (var volley = 0; volley < Volleys; volley++)
        {
            // The one already hurt, as long as she swims.
            if (!foe || foe.IsSunk)
                foe = Foe();
            if (!foe)
            {
                Log.Warning("FxCapture: no hostile");
                break;
            }
            yield return Wait.For(Fire(foe, volley));
        }
        // The last volley may have sunk her. The next foe can be unhurt, which the share in the
        // picture's name then shows.
        if (!foe || foe.IsSunk)
            foe = Foe();
        if (foe)
        {
            yield return Wait.For(2.5);
            if (foe)
                LookAtDamage(foe);
            // A foe who is gone counts as 0. Halves go to the even number: 62.5 becomes 62.
            var share = foe ? MathF.Round(100 * foe.Normalized, MidpointRounding.ToEven) : 0;
            yield return Wait.For(0.6);
            yield return Wait.For(Snap($"damage_hp{share:0}"));
        }
        yield return Wait.For(UnderWay());
        Finish();
    }

    /// In open water, or an island would stand before the camera.
    ShipHullHealth? Foe() =>
        Nearest(static npc => npc.Type is not ({ creature: true } or { structure: true }) && ShipNavGrid.OpenWater(npc.Position, Open));

    IEnumerator<Wait> Fire(ShipHullHealth foe, int volley)
    {
        // Near enough to hit even with short guns: a range of 40 gives 30, while a range of 56 or
        // more gives 42.
        SailBeside(foe.Get<NpcIdentity>()!, Math.Min(Apart, 0.75f * Battery.RangeMeters));
        Targeting.SetManual(foe);
        yield return MapTravel.Patiently(() => Battery.CooldownRemaining <= 0, 15);
        yield return Wait.For(0.5);
        if (!foe)
            yield break;
        // Once more, because she has sailed on while the guns were loading, which may take up to
        // 15 seconds.
        SailBeside(foe.Get<NpcIdentity>()!, Math.Min(Apart, 0.75f * Battery.RangeMeters));
        yield return Wait.For(0.5);
        // Waits until she is within 63, or gone. After 10 seconds the shot is tried all the same.
        yield return MapTravel.Patiently(() => !foe || Away(foe) < 1.5f * Apart, 10);
        if (!foe)
            yield break;
        // The camera stands ready before the shot, or the muzzle flash would be missed. Volley 0
        // is seen from astern, volley 1 from ahead.
        Look(foe, volley % 2 == 1);
        Battery.TryFire(foe);
        Log.Info($"FxCapture volley {volley} at {foe.Name} hp={foe.Hp:F0}");
        yield return MapTravel.Patiently(static () => NavalFx.Ensure().IsFiring, 3);
        if (volley >= Photographed)
        {
            yield return Wait.For(1.8);
            yield break;
        }
        // Slowed only once the guns are firing. Nothing between here and the reset leaves the
        // method; an exit added there must set the scale back to 1, or the rest of the tour would
        // crawl.
        Clock.Scale = Slow;
        foreach (var (phase, pause) in new[] { ("a_muzzle", 0.12), ("b_flight", 0.3), ("c_impact", 0.55), ("d_smoke", 1.2) })
        {
            yield return Wait.For(pause);
            if (foe)
                Look(foe, volley % 2 == 1); // the sea's time is not slowed: both have sailed on
            yield return Wait.For(Snap($"v{volley}_{phase}"));
        }
        Clock.Scale = 1;
        yield return Wait.For(0.4);
    }

    void LookAtDamage(ShipHullHealth foe) =>
        camera.Look(foe.Position + 26 * foe.Object.Right - 14 * foe.Object.Forward + 11 * Vector3.UnitY, foe.Position + 5 * Vector3.UnitY);

    /// <summary>
    /// Both views aim at a point 3 above the middle between the ships. From ahead the camera stands
    /// 62 before that middle; from astern it stands 40 behind the own ship and 6 to her left,
    /// looking past her at the foe.
    /// </summary>
    void Look(ShipHullHealth foe, bool fromAhead)
    {
        var (own, ahead, right, up) = (Ship.Position, Ship.Forward, Ship.Right, Vector3.UnitY);
        var middle = (own + foe.Position) / 2 + 3 * up;
        camera.Look(fromAhead ? middle + 62 * ahead + 9 * up : own - 40 * ahead - 6 * right + 13 * up, middle);
    }

    IEnumerator<Wait> UnderWay()
    {
        // Far enough that she is still sailing for the pictures: she would need more than 70 a
        // second to arrive within the 5.5 seconds.
        Motor.SailTo(Ship.Position + 400 * Ship.Forward);
        for (var began = Clock.Time; Clock.Time - began < 5.5; )
        {
            // Set anew each frame, or she would sail away from a camera that stands still.
            camera.Look(
                Ship.Position + 26 * Ship.Forward + 16 * Ship.Right + 6 * Vector3.UnitY,
                Ship.Position + 8 * Ship.Forward + 2 * Vector3.UnitY
            );
            yield return Wait.NextFrame;
        }
        yield return Wait.For(Snap("spray_bow"));
        camera.Look(Ship.Position - 34 * Ship.Forward + 10 * Ship.Right + 12 * Vector3.UnitY, Ship.Position);
        yield return Wait.For(0.5);
        yield return Wait.For(Snap("spray_wake"));
    }
}
