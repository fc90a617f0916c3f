/*
 * Keeps a captain busy for a set time so that a sea has traffic, and reports what he did. OnStart
 * caps the frame rate and notes the time, and Play then runs frame by frame: it adds up the way
 * sailed and the sinkings, and every few seconds decides anew between respawning, Engage and
 * SailSomewhere. The counters are fields because Result reads them when Finish is called, also
 * after a lost connection.
 */
using System.Globalization;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain who cruises in his region for a time and attacks what he meets, to fill a sea. `--bot-probe SECONDS FOLDER`
public sealed class BotCaptainProbe : Probe
{
    const int Fps = 20;
    /// <summary>
    /// Half the side of the square around the region's offset from which goals are drawn.
    /// </summary>
    const float Cruise = 450,
        Jump = 60; // a longer way in one frame was no sailing
    const double UsualSeconds = 120,
        DecideEvery = 6;

    const float Sight = 260,
        KeepWithin = 0.85f; // metres; of the guns' range

    /// <summary>
    /// Network ids in a set, so a ship engaged at ten decisions is still one target.
    /// </summary>
    readonly HashSet<ulong> engaged = [];
    double madeAt,
        joinSeconds;
    float sailed;
    int attacks,
        ownSinks;

    protected override string NoShip => "no ship after 90 s";

    /// <summary>
    /// Text that is no number gives 120 s. The invariant culture makes "1.5" mean the same on every
    /// machine.
    /// </summary>
    double Seconds =>
        double.TryParse(Values[0], NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) ? seconds : UsualSeconds;

    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine()
            .ExactTime()
            .Flag("ok", ok)
            .Text("error", log)
            .Number("seconds", Seconds)
            .Number("joinSeconds", joinSeconds, "0.0")
            .Number("sailedMetres", sailed)
            .Number("attacks", attacks)
            .Number("targets", engaged.Count)
            .Number("ownSinks", ownSinks);

    protected override void OnStart()
    {
        App.FrameCap = Fps; // after the settings have put theirs
        madeAt = Clock.Unscaled;
        base.OnStart();
    }

    protected override IEnumerator<Wait> Play()
    {
        joinSeconds = Clock.Unscaled - madeAt;
        yield return Wait.For(2);
        // nextDecision starts at 0, so the first decision falls in the first frame with a ship.
        var (last, until, nextDecision, wasSunk) = (Ship.Position, Clock.Unscaled + Seconds, 0.0, false);
        while (Clock.Unscaled < until)
        {
            yield return Wait.NextFrame;
            if (!NetSession.Current.IsConnected)
            {
                Finish(false, "connection lost");
                yield break;
            }
            if (!FindShip())
                continue;
            var step = Vector3.Distance(Flat(last), Flat(Ship.Position));
            // A respawn 300 m off adds nothing, but last still moves there, so the next step is
            // measured from the new place.
            if (step < Jump)
                sailed += step;
            last = Ship.Position;
            // Counts the change from afloat to sunk; the frames he spends sunk add nothing.
            if (Hull.IsSunk && !wasSunk)
                ownSinks++;
            wasSunk = Hull.IsSunk;
            if (Clock.Unscaled < nextDecision)
                continue;
            nextDecision = Clock.Unscaled + DecideEvery;
            // Asked again at each decision while he is still sunk, so one request without effect
            // does not end his cruise.
            if (wasSunk)
                Hull.RespawnAtSeaServerRpc();
            else if (!Engage())
                SailSomewhere();
        }
        Finish(true, "");
    }

    bool Engage()
    {
        var (targeting, battery) = (Ship.Get<ShipTargeting>()!, Ship.Get<ShipCannonBattery>()!);
        // Stays with the ship he has, and looks for another when there is none or she is too much
        // for him. If the next is too much as well, he gives up until the next decision.
        var target = targeting.Current.OrNull() ?? targeting.CycleHostile();
        if (IsTooMuch(target))
            target = targeting.CycleHostile();
        if (!target || IsTooMuch(target) || Vector3.Distance(target.Position, Ship.Position) >= Sight)
            return false;
        // Counts how often the guns go from idle to firing. Changing from one target to another
        // with AutoAttack on is no new attack; SailSomewhere turns it off again.
        if (!battery.AutoAttack)
        {
            battery.AutoAttack = true;
            attacks++;
        }
        Motor.Follow(target.Net, KeepWithin * battery.RangeMeters);
        engaged.Add(target.Net.Id);
        return true;
    }

    /// Only harpoons hurt a monster, and he hasn't enough of them.
    bool IsTooMuch(ShipHullHealth? target)
    {
        if (!ShipCannonBattery.IsMonster(target))
            return false;
        var hold = Ship.Get<ShipLoadout>()!;
        // Sums number times damage over the whole catalogue. Ten harpoons of 50 make 500, too
        // little for a monster of 600 but enough for one of 500.
        return LoadoutCatalog.All.Sum(harpoon => (float)hold.Count(harpoon.Index) * harpoon.HarpoonDamage) < target!.Hp;
    }

    void SailSomewhere()
    {
        Ship.Get<ShipCannonBattery>()!.AutoAttack = false;
        // Outside all zones the square lies around the origin of the world; Clamp has the last
        // word on the goal.
        var centre = SeaWorld.ZoneAt(Ship.Position)?.offset ?? Vector3.Zero;
        Motor.SailTo(SeaWorld.Clamp(centre + new Vector3(Dice.Shared.Range(-Cruise, Cruise), 0, Dice.Shared.Range(-Cruise, Cruise))));
    }
}
