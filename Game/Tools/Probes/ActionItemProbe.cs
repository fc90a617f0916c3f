/*
 * Finds an ordinary hostile ship in the zone's planned waters and measures two items against her,
 * each by comparing a sample without the item to one with it. Provoke makes her fight, Suffer
 * collects her hits in blows, and Chase leaves her pursuit speed in speed. Both fields are
 * overwritten by the next sample, so a test must copy the first result before it takes the second.
 * The plates come first, and the frost test fails if she has sunk by then.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Armour plates take a tenth off every hit and are used up by them; a Frostbolt slows whoever chases.
public sealed class ActionItemProbe : DuelProbe
{
    const int Plates = 32,
        Frostbolt = 46,
        Hits = 4;
    /// <summary>
    /// Metres from the NPC: beside her to trade fire, beside her to launch the rocket, and ahead of
    /// her to be chased. Measured must stay above the 58 m within which nobody is chased.
    /// </summary>
    const float Near = 40,
        Fired = 55,
        Measured = 75;

    readonly List<float> blows = [];
    float speed;

    protected override string NoShip => "no local ship";

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // Leaves firing to Provoke alone; a stray volley would keep her from chasing later.
        Battery.AutoAttack = false;
        var npc = (ShipHullHealth?)null;
        if (SeaWorld.ZoneAt(Ship.Position) is { } region)
            foreach (var line in NpcCatalog.Sea1.GetValueOrDefault(region.code) ?? [])
            {
                Motor.DevTeleport(region.offset + line.center + new Vector3(0, 0.3f, -0.6f * line.radius), Quaternion.Identity);
                // The condition also stores what it finds, so npc is set as soon as the wait ends
                // well.
                yield return MapTravel.Patiently(
                    () => npc = Nearest(static one => one.Type is { creature: false, structure: false, boss: false }),
                    4
                );
                if (npc)
                    break;
            }
        if (!npc)
        {
            Finish(false, "no hostile NPC in view");
            yield break;
        }
        Note($"target {npc.Name} hp={npc.Hp:F0}/{npc.MaxHp:F0}");
        Motor.Stop();
        Place(npc, Near);
        yield return Wait.ForReal(0.5);
        yield return Wait.For(PlatesHold(npc));
        yield return Wait.For(FrostSlows(npc));
        Finish();
    }

    IEnumerator<Wait> PlatesHold(ShipHullHealth npc)
    {
        // Use works as a switch here: plates still on from earlier must go off, or the first
        // sample wouldn't be bare.
        if (Loadout.ToggleOn(Plates))
            Loadout.Use(Plates);
        yield return Wait.For(Provoke(npc));
        yield return Wait.For(Suffer(npc));
        // Taken now because the second Suffer clears blows.
        var bare = Average;
        var (isKnown, held) = (blows.Count >= 2, Loadout.Count(Plates));
        Loadout.Use(Plates);
        yield return MapTravel.Patiently(() => Loadout.ToggleOn(Plates), 3);
        yield return Wait.ForReal(0.2);
        yield return Wait.For(Snap("action_plates_on"));
        yield return Wait.For(Suffer(npc));
        yield return Wait.ForReal(0.5);
        // With no bare hits the ratio is 0, which fails the check instead of dividing by zero.
        // Hits of 200 that become 180 give 0.9, and four of them must have used up four plates.
        var (spent, ratio) = (held - Loadout.Count(Plates), bare > 0 ? Average / bare : 0);
        if (Loadout.ToggleOn(Plates))
            Loadout.Use(Plates);
        Check(
            isKnown && blows.Count >= 2 && MathF.Abs(ratio - 0.9f) < 0.03f && spent == blows.Count,
            $"plates: avg {bare:F1} -> {Average:F1}, ratio={ratio:F3} (want 0.900), plates spent={spent} (want {blows.Count})"
        );
    }

    /// Nobody is chased within 58 m, and nobody who was hit a moment ago chases.
    IEnumerator<Wait> FrostSlows(ShipHullHealth npc)
    {
        if (npc is not { IsSunk: false })
        {
            Check(false, "frostbolt: NPC gone before the test");
            yield break;
        }
        yield return Wait.For(Provoke(npc));
        // Lets the hits from Provoke lie far enough back for her to give chase.
        yield return Wait.ForReal(16);
        yield return Wait.For(Chase(npc));
        var before = speed;
        Place(npc, Fired);
        yield return Wait.ForReal(0.6);
        Targeting.SetManual(npc);
        var held = Loadout.Count(Frostbolt);
        Loadout.Use(Frostbolt);
        yield return Wait.ForReal(0.5);
        yield return Wait.For(Snap("action_frostbolt"));
        yield return Wait.ForReal(0.6);
        yield return Wait.For(Snap("action_frostbolt_hit"));
        yield return Wait.For(Chase(npc));
        // A ship that hardly moved before gives 0 and fails. From 10 m/s to 7 m/s gives 0.70;
        // anything between 0.62 and 0.78 passes.
        var ratio = before > 0.1f ? speed / before : 0;
        Check(
            MathF.Abs(ratio - 0.7f) < 0.08f && held - Loadout.Count(Frostbolt) == 1,
            $"frostbolt: chase speed {before:F2} -> {speed:F2} m/s, ratio={ratio:F2} (want 0.70), rockets {held}->{Loadout.Count(Frostbolt)}"
        );
    }

    /// A volley can miss a ship under way, and whom nobody hits doesn't fight.
    IEnumerator<Wait> Provoke(ShipHullHealth npc)
    {
        Targeting.SetManual(npc);
        // Ends with the first loss of hull, when she sinks, or after ten volleys of about two
        // seconds each.
        for (var (hull, tries) = (npc.Hp, 0); tries < 10 && npc is { IsSunk: false } && npc.Hp >= hull; tries++)
        {
            Place(npc, Near);
            yield return Wait.ForReal(0.5);
            Battery.Fire();
            yield return Wait.ForReal(1.5);
        }
    }

    float Average => blows.Count == 0 ? 0 : blows.Average();

    void Place(ShipHullHealth npc, float gap) =>
        Motor.DevTeleport((npc.Position + npc.Object.Right * gap) with { Y = Ship.Position.Y }, Turn.Along(Flat(npc.Object.Forward)));

    /// Takes hits until there are enough to compare.
    IEnumerator<Wait> Suffer(ShipHullHealth npc)
    {
        blows.Clear();
        var (hull, began, placed) = (Hull.Hp, Clock.Unscaled, Clock.Unscaled);
        // Can end with fewer than four hits, by time or by her sinking, so the caller has to look
        // at the count.
        while (blows.Count < Hits && Clock.Unscaled - began < 60 && npc is { IsSunk: false })
        {
            if (Clock.Unscaled - placed > 3)
            {
                placed = Clock.Unscaled;
                Place(npc, Near);
            }
            // A fall of more than Blow since the last frame counts as one hit, and two hits within
            // a frame as a single larger one.
            if (Hull.Hp < hull - Blow)
                blows.Add(hull - Hull.Hp);
            // Follows the hull upwards too, so that repairs between hits don't make the next one
            // look smaller.
            hull = Hull.Hp;
            yield return Wait.NextFrame;
        }
    }

    /// From ahead of her, so that she need not turn.
    IEnumerator<Wait> Chase(ShipHullHealth npc)
    {
        Motor.DevTeleport((npc.Position + npc.Object.Forward * Measured) with { Y = Ship.Position.Y }, npc.Rotation);
        yield return Wait.ForReal(0.6);
        var (from, began) = (Flat(npc.Position), Clock.Unscaled);
        yield return Wait.ForReal(2);
        // Divides by the time that really passed, since a wait can overrun: 14 m in 2 s is 7 m/s.
        speed = Vector3.Distance(Flat(npc.Position), from) / (float)(Clock.Unscaled - began);
    }
}
