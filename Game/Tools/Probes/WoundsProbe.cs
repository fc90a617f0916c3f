/*
 * Sets the hull through developer calls and checks what the ship then shows, sounds like and
 * leaves behind. Play goes down the steps, mends, sets her alight again, sinks her and brings her
 * back. The three properties at the end look at the live scene anew each time they are read, so
 * each check needs its wait before it, to let the scene catch up with the hull.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain's ship is hurt in four steps, mended, sunk, and back before her old halves are down.
public sealed class WoundsProbe : Probe
{
    /// <summary>
    /// Shares of the full hull, which must go down: each step has to show more harm than the one
    /// before. The second one is used again below for the fire.
    /// </summary>
    static readonly (float Hull, string Name)[] steps = [(0.7f, "torn"), (0.45f, "burning"), (0.3f, "charred"), (0.2f, "broken")];

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return MapTravel.Patiently(() => Ship.Get<ShipDamageVisuals>(), 20);
        ShipCameraFollow.Instance!.SnapToShip();
        ShipCameraFollow.Instance.SetZoom(0); // fires are heard close by
        yield return Wait.For(2);
        var (hull, look) = (Ship.Get<ShipHullHealth>()!, Ship.Get<ShipDamageVisuals>()!);
        var before = 0f;
        foreach (var (left, name) in steps)
        {
            hull.DevSetHullServerRpc(left);
            yield return Wait.For(3);
            // The comparison with Harm.Broken binds first: she must look broken below that share
            // and whole above it.
            Check(look.Shown > before && look.IsBroken == left < Harm.Broken, $"{name}: shows {look.Shown:F2}, broken={look.IsBroken}");
            before = look.Shown;
            yield return Wait.For(Snap("wounds_" + name));
        }
        yield return Wait.For(Mend(hull));
        Check(look is { Shown: 0, IsBroken: false, IsMarked: false } && !IsHeardBurning, "mended: no trace is left");
        // Silence after mending and sound now prove together that the crackling can start a second
        // time.
        hull.DevSetHullServerRpc(steps[1].Hull);
        yield return Wait.For(3);
        Check(IsHeardBurning, "burning again: it crackles as before");

        hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => Live.First<WreckFounder>(), 10);
        yield return Wait.For(2.5);
        Check(Wrecks == 1 && !IsSeen, $"sunk: {Wrecks} wreck, ship seen={IsSeen}");
        yield return Wait.For(Snap("wounds_sinking"));
        yield return Wait.For(2.5);
        // Called while the wreck is still going down, because the next check wants the wreck and
        // the new ship at the same time.
        hull.RespawnAtSeaServerRpc();
        yield return MapTravel.Patiently(() => !hull.IsSunk, 10);
        // She comes back with little hull.
        yield return Wait.For(Mend(hull));
        Check(Wrecks == 1 && IsSeen && !look.IsBroken, $"back: {Wrecks} wreck, ship seen={IsSeen}, broken={look.IsBroken}");
        yield return Wait.For(Snap("wounds_back"));
        // By now the wreck must have removed itself.
        yield return Wait.For(10);
        Check(Wrecks == 0, $"later: {Wrecks} wrecks");
        Finish();
    }

    /// A busy server takes its time.
    static IEnumerator<Wait> Mend(ShipHullHealth hull)
    {
        // 1 is the whole hull. The wait accepts 0.99, and the second after it leaves the visuals
        // time to follow.
        hull.DevSetHullServerRpc(1);
        yield return MapTravel.Patiently(() => hull.Normalized > 0.99f, 15);
        yield return Wait.For(1);
    }

    static int Wrecks => Live.All<WreckFounder>().ToArray().Length;

    bool IsHeardBurning => Ship.AllBelow<Crackling>().Any(static fire => fire.Get<AudioSource>() is { IsPlaying: true });

    /// <summary>
    /// Goes by the name of the hull's mesh, so renaming that part makes the ship count as unseen.
    /// </summary>
    bool IsSeen => Ship.AllBelow<MeshRenderer>().Any(static part => part.Name == "Ship_Hull" && !part.IsForcedOff);
}
