/*
 * Follows one world event from its notice to its reward, taking pictures on the way. Play waits
 * for a notice, sails to the fleet, fires gold shot to provoke a warning, sinks ships by dev
 * command until the event is gone, and compares the captain's gold and experience with what he had
 * before. EventHud supplies the state of the event throughout. The warning is kept in a field that
 * Hear sets and FireGoldShot waits on.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// One world event, from its notice to its reward: the server must have it running, or begin it soon.
public sealed class EventProbe : DuelProbe
{
    const string Usual = "raider_armada";
    const double AnyAfter = 30;
    const double GivesUpAfter = 90;
    const double FightsFor = 150;
    const double SinksEvery = 0.6;
    const double Reload = 12;
    const double Answer = 3;
    const float Short = 70; // of the fleet, bow towards it
    const float Beside = 40;
    const float Near = 220;
    const int Chain = 0; // shot for gold
    const int Victims = 3;

    /// <summary>
    /// SinkFleet goes round this list, one kind at each step.
    /// </summary>
    static readonly string[] order = [NpcCatalog.RaiderId, "crimson_frigate", "mist_wraith", NpcCatalog.CommodoreId, NpcCatalog.BossId];

    /// <summary>
    /// Null until a notice about shrugging off the shot is heard. After that no further target is
    /// fired at.
    /// </summary>
    string? warning;

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        var since = Clock.Unscaled;
        yield return MapTravel.Patiently(() => Pick(Clock.Unscaled - since) != null, GivesUpAfter);
        // Asked again because the wait keeps no result. Passing the full 90 s lets any active
        // event do.
        if (Pick(GivesUpAfter) is not { } wanted)
        {
            // The 90 is written out here, so it has to change together with GivesUpAfter.
            Finish(false, "no active event notice within 90 s");
            yield break;
        }
        Note($"event {wanted.eventId} active, objective {wanted.objective} {wanted.progress}/{wanted.total}");
        yield return Wait.For(Snap("event_01_banner", 1));
        Motor.DevTeleport(new(wanted.x, 0.3f, wanted.z - Short), Quaternion.Identity);
        yield return Wait.For(Snap("event_02_fleet", 3));

        // Taken before the first shot, so that everything earned in the fight counts towards the
        // reward.
        var (gold, xp) = (Captain.Gold, Captain.Xp);
        yield return Wait.For(FireGoldShot());
        yield return Wait.For(SinkFleet(wanted.eventId));
        var last = EventHud.LastNotice;
        Note($"last notice {last?.kind} {last?.state} {last?.progress}/{last?.total}: {last?.text}");
        yield return Wait.For(Snap("event_04_end", 3));
        Note($"reward gold+{Captain.Gold - gold} xp+{Captain.Xp - xp}");
        // The event must have left the live list and experience must have grown. Gold is only
        // noted.
        Require(!EventHud.Live.ContainsKey(wanted.instanceId) && Captain.Xp > xp);
        Finish();
    }

    /// The event that was asked for; after a while any other will do.
    static EventNotice? Pick(double waited)
    {
        var active = EventHud.Live.Values.Where(static notice => notice.state == "Active");
        // Each argument is paired with the one after it, and the last pair that starts with the
        // option wins: "--event-pick a --event-pick b" gives b. Without such a pair the default
        // tuple holds null, and the usual event is taken.
        var id = CommandLine.All.Zip(CommandLine.All.Skip(1)).LastOrDefault(static pair => pair.First == "--event-pick").Second ?? Usual;
        // For the first 30 s only the wanted event is accepted, so that another one already
        // running doesn't take its place.
        return active.FirstOrDefault(notice => notice.eventId == id) ?? (waited > AnyAfter ? active.FirstOrDefault() : null);
    }

    /// At the nearest ships, until one of them shrugs it off and the captain is told so.
    IEnumerator<Wait> FireGoldShot()
    {
        // The event is static and would keep calling this object, so the handler is taken off
        // again once the shots are done.
        ShipLoadout.LocalNotice += Hear;
        Loadout.SelectAmmo(Chain);
        var targets = Live.All<ShipHullHealth>()
            .ToArray()
            .Where(ship => ship is { IsSunk: false, IsPlayerShip: false } && Vector3.Distance(ship.Position, Ship.Position) < Near)
            .OrderBy(ship => Vector3.Distance(ship.Position, Ship.Position))
            .Take(Victims);
        var engaged = "no target";
        // The query measures from our own ship, which moves at each target. ToArray fixes the
        // three nearest before the first teleport.
        foreach (var target in targets.ToArray())
        {
            // A ship picked earlier may have gone or sunk while the others were being tried.
            if (warning != null || !target || target.IsSunk)
                continue;
            engaged = target.Name;
            // To her right and on the same heading, so that the target lies abeam.
            Motor.DevTeleport(target.Position + Beside * target.Object.Right, target.Rotation);
            yield return Wait.ForReal(1);
            // The guns may still be loading after the previous target, so up to 12 s are allowed
            // for them to be ready.
            yield return MapTravel.Patiently(() => Battery.CooldownRemaining <= 0, Reload);
            Targeting.SetManual(target);
            Battery.Fire();
            yield return MapTravel.Patiently(() => warning != null, Answer);
        }
        ShipLoadout.LocalNotice -= Hear;
        Note($"gold shot at {engaged}: {(warning != null ? "warned" : "no warning")}");
    }

    void Hear(string text, bool good)
    {
        // Other notices come through the same event, so only this phrase counts. It must stay in
        // step with the game's text.
        if (text.Contains("shrug off", StringComparison.Ordinal))
            warning = text;
    }

    IEnumerator<Wait> SinkFleet(string eventId)
    {
        var isPhotographed = false;
        var until = Clock.Unscaled + FightsFor;
        // Ends as soon as no notice of this event is live, or after 150 s, which at 0.6 s a step
        // is about 250 tries at most.
        for (var i = 0; Clock.Unscaled < until && EventHud.Live.Values.Any(notice => notice.eventId == eventId); i++)
        {
            // Looked for before the step's sinking, which might take the flagship away before her
            // picture. One picture is enough.
            if (
                !isPhotographed
                && Live.All<NpcIdentity>().ToArray().Any(static npc => npc.Type?.id is NpcCatalog.CommodoreId or NpcCatalog.BossId)
            )
            {
                isPhotographed = true;
                yield return Wait.For(Snap("event_03_flagship", 1.5));
            }
            // The remainder leads round the five kinds: step 7 gives index 2, "mist_wraith". A
            // kind that isn't there costs one step and doesn't hold up the rest.
            Captain.DevSinkNearest(order[i % order.Length]);
            yield return Wait.ForReal(SinksEvery);
        }
    }
}
