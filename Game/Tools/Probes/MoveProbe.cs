/*
 * Measures how the ship obeys an order to sail: how soon she has her speed, how near the point she
 * stops, and how long a short hop astern takes. Play first puts on the asked design, if any, then
 * runs SailAhead and HopAstern, and last compares top speed and hull with the design. The top
 * speed is gathered in SailAhead, so that run must come before the comparison. Both runs set off
 * through GetUnderWay, which fixes the moment from which the start is judged.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// How the ship answers its helm: full speed at once, a stop on the point, a short hop astern. With `--move-design ID`
/// also whether it has that design's speed and hull.
public sealed class MoveProbe : Probe
{
    const float Ahead = 90,
        Knots = DesignCatalog.KnotsPerMs;
    const double LogEvery = 0.5;

    float fastest;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        var id = CommandLine.Get("--move-design") ?? "";
        var design = id.Length > 0 ? DesignCatalog.Get(id) : null;
        if (design != null)
        {
            Captain.Shop(ShopOp.EquipDesign, id);
            // The change is asked for and then awaited for up to eight seconds; the note shows
            // both names, should it not have come.
            yield return MapTravel.Patiently(() => Captain.Design == id, 8);
            Note($"design {Captain.Design} (want {id}, {design.SpeedKn:0} kn), base {Motor.BaseSpeed * Knots:0.0} kn");
            yield return Wait.ForReal(1);
        }
        yield return Wait.For(SailAhead());
        yield return Wait.For(HopAstern());
        // A design that states no speed, or below no hull, is not judged on it.
        if (design is { SpeedKn: > 0 })
        {
            Note($"top speed {fastest * Knots:0.0} kn");
            // Speeds are kept in metres per second and compared in knots, with less than 2 kn of
            // difference allowed.
            Require(MathF.Abs(fastest * Knots - design.SpeedKn) < 2);
        }
        if (design is { HullTotal: > 0 })
        {
            Note($"hull max {Hull.MaxHp:0} (want {design.HullTotal:0}), now {Hull.Hp:0}");
            Require(MathF.Abs(Hull.MaxHp - design.HullTotal) < 1);
        }
        Finish();
    }

    IEnumerator<Wait> SailAhead()
    {
        var target = Flat(Ship.Position) + Vector3.Normalize(Flat(Ship.Forward)) * Ahead;
        yield return Wait.For(GetUnderWay(target));
        var early = Motor.CurrentSpeed;
        var began = Clock.Unscaled;
        var nextLine = began;
        while (Motor.Sailing && Clock.Unscaled - began < 20)
        {
            fastest = Math.Max(fastest, Motor.CurrentSpeed);
            if (Clock.Unscaled >= nextLine)
            {
                // Counted on from the last due time and not from now, so the lines keep to their
                // half seconds; after a stall they catch up, one a frame.
                nextLine += LogEvery;
                Log.Info(
                    $"MoveProbe t={Clock.Unscaled - began:0.0} pos={Ship.Position.InMetres()} dest={Motor.Destination.InMetres()} v={Motor.CurrentSpeed:0.0}"
                );
            }
            yield return Wait.NextFrame;
        }
        yield return Wait.ForReal(0.6);
        var missed = Vector3.Distance(Flat(Ship.Position), target);
        Note(
            $"ahead {Ahead} m: speed 0.35 s after the order {early:0.0} (max {fastest:0.0}), took {Clock.Unscaled - began:0.0} s, "
                + $"stop error {missed:0.00} m, speed after stop {Motor.CurrentSpeed:0.0}"
        );
        // Full speed at once means 95 % of the highest speed seen, 0.35 s after setting off: with
        // a highest of 10 that is at least 9.5. The stop must be within 1 m and leave her
        // practically still.
        Require(fastest > 5 && early >= 0.95f * fastest && missed < 1 && Motor.CurrentSpeed < 0.1f);
    }

    IEnumerator<Wait> HopAstern()
    {
        // Ten metres back and four to the right, which is the root of 116, or about 11 m. The
        // point lies off her track, so she has to turn as well as go back.
        var target = Flat(Ship.Position) - 10 * Vector3.Normalize(Flat(Ship.Forward)) + 4 * Vector3.Normalize(Flat(Ship.Right));
        // Taken before the order, so the 8 seconds allowed include the wait for the order and the
        // 0.95 s of fixed pauses.
        var began = Clock.Unscaled;
        yield return Wait.For(GetUnderWay(target));
        yield return MapTravel.Patiently(() => !Motor.Sailing, 12);
        yield return Wait.ForReal(0.6);
        var (missed, took) = (Vector3.Distance(Flat(Ship.Position), target), Clock.Unscaled - began);
        Note($"hop 11 m behind: took {took:0.0} s, stop error {missed:0.00} m");
        Require(missed < 1 && took < 8);
    }

    /// A busy machine may take its time to carry the order to the server; the ship may not.
    IEnumerator<Wait> GetUnderWay(Vector3 target)
    {
        Motor.SailTo(target);
        // Waits until she is seen sailing, for at most 3 seconds, and counts the 0.35 s from
        // there, so that a slow order is not held against her speed.
        yield return MapTravel.Patiently(() => Motor.Sailing, 3);
        yield return Wait.ForReal(0.35);
    }
}
