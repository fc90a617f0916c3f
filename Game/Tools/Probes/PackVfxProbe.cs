/*
 * Checks three effects by looking for their objects in the scene: fires on the own hull, bursts of
 * cannon hits and the blast of a rocket. Fires sets the hull to falling levels and counts what is
 * lit. Then Engage and Volley take turns until enough hits are seen, sharing the foe and the hit
 * count, and Skyfire needs the foe that the last Engage chose. Failed checks only spoil the
 * verdict; a missing lugger ends the run.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Fires on a hurt deck, gone when she is mended; then the blows of balls and of a rocket on another ship.
public sealed class PackVfxProbe : DuelProbe
{
    const string Rocket = "thunder_rocket";
    const double SlowServer = 3;
    const int MostVolleys = 4,
        EnoughHits = 2;

    ShipHullHealth? foe;
    int hits;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        ShipCameraFollow.Instance.OrNull()?.SetZoom(0);
        yield return Wait.ForReal(1);
        yield return Wait.For(Fires());
        if (!Lugger())
        {
            GoTo("emerald", new Vector3(200, 0, 120));
            yield return Wait.ForReal(4);
            if (!Lugger())
            {
                Finish(false, Notes + "no Lugger");
                yield break;
            }
        }
        for (var volley = 0; volley < MostVolleys && hits < EnoughHits; volley++)
        {
            yield return Wait.For(Engage());
            yield return Wait.For(Volley());
        }
        Require(hits > 0);
        Note($"cannon hits with the pack's burst: {hits} frames");
        yield return Wait.For(Engage());
        yield return Wait.For(Skyfire());
        Finish();
    }

    IEnumerator<Wait> Fires()
    {
        int some = 0,
            many = 0;
        yield return Wait.For(Hurt(0.4f));
        some = Lit();
        yield return Wait.For(Snap("01_fire_40pct"));
        yield return Wait.For(Hurt(0.15f));
        many = Lit();
        yield return Wait.For(Snap("02_fire_15pct"));
        // 2 fires and then 5 pass; 3 and 3 fail, and so do 0 and 4, since the lighter damage must
        // already show a fire.
        Check(some >= 1 && some < many, $"pack fires lit at 40 %: {some}, at 15 %: {many}");
        yield return Wait.For(Set(1));
        yield return Wait.ForReal(1.5);
        // The fires go out some time after the hull is full. With the 1.5 s above, they get up to
        // 4.5 s.
        for (var late = 0.0; Lit() > 0 && late < SlowServer; late += 0.25)
            yield return Wait.ForReal(0.25);
        Require(Lit() == 0);
        Note($"repaired to full: {Lit()} lit");
    }

    IEnumerator<Wait> Hurt(float hull)
    {
        yield return Wait.For(Set(hull));
        yield return Wait.ForReal(2.5);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.ForReal(1);
    }

    IEnumerator<Wait> Set(float hull)
    {
        // The order goes to the server, so the new value is awaited: for 0.4 anything between 0.38
        // and 0.42 will do.
        Hull.DevSetHullServerRpc(hull);
        yield return MapTravel.Patiently(() => MathF.Abs(Hull.Normalized - hull) < 0.02f, 15);
    }

    /// Beside a lugger that is afloat: the volleys may have sunk the last one.
    IEnumerator<Wait> Engage()
    {
        // Both tests are needed: the pattern rules out null and a sunk ship, the second asks the
        // object's own conversion to bool.
        if (foe is { IsSunk: false } && foe)
            yield break;
        foe = Lugger();
        if (!foe)
            yield break;
        Park(foe, 26);
        yield return Wait.ForReal(1.2);
        Motor.Stop();
        Targeting.SetManual(foe);
    }

    IEnumerator<Wait> Volley()
    {
        Battery.Fire();
        // Only the 0.1 s steps count towards the 3.5 s; the pauses and the picture after a hit
        // come on top.
        for (var poll = 0f; poll < 3.5f && hits < EnoughHits; poll += 0.1f)
        {
            yield return Wait.ForReal(0.1);
            if (Playing("Explosion_Burst") == 0)
                continue;
            // Counts polls that find a burst active, not balls: one volley can bring both hits.
            hits++;
            yield return Wait.ForReal(0.35);
            yield return Wait.For(Snap($"03_cannon_hit_{hits}"));
            yield return Wait.ForReal(0.3);
        }
    }

    IEnumerator<Wait> Skyfire()
    {
        Captain.DevGiveItem(Rocket, 5);
        yield return Wait.ForReal(2.6);
        // The rocket can be used only once the gift shows in the loadout's count.
        yield return MapTravel.Patiently(() => Loadout.Count(LoadoutCatalog.IndexOf(Rocket)) > 0, 15);
        if (foe)
            Targeting.SetManual(foe);
        Loadout.Use(LoadoutCatalog.IndexOf(Rocket));
        var isSeen = false;
        // Polls twice as often as for the cannon and stops at the first sight, so that the picture
        // follows soon after.
        for (var poll = 0f; poll < 4 && !isSeen; poll += 0.05f)
        {
            yield return Wait.ForReal(0.05);
            isSeen = Playing("Explosion_Blast") > 0;
        }
        if (isSeen)
            yield return Wait.For(Snap("04_rocket_blast", 0.3));
        Require(isSeen);
        Note($"Skyfire rocket blast seen: {isSeen}");
    }

    ShipHullHealth? Lugger() => Nearest(static npc => npc.Type?.id == "barnacle_lugger");

    int Lit() => Ship.Tree().Count(static part => part.Name.StartsWith("PackFire_", StringComparison.Ordinal));

    /// <summary>
    /// Without a live ExplosionFx the count is 0, the same as when nothing plays.
    /// </summary>
    static int Playing(string explosion) =>
        Live.First<ExplosionFx>()?.Object.Children.Count(child => child.Active && child.Name == explosion) ?? 0;
}
