using Harrowdeep.Captains;
using Harrowdeep.Combat;

namespace Harrowdeep.Events;

/// A ship of a world event: everybody's, and paid in full.
sealed class EventShip(EventRun run, EventSpawnDef row) : Commission
{
    /// The captain whose sinking she will be, by uid.
    string lastHit = "";

    public override bool IsEvent => true;

    public override void Hurt(ShipHullHealth ship, ulong attacker, float done)
    {
        if (CaptainRegistry.Get(attacker)?.Profile is { } captain && run.Count(captain, done) != null)
            lastHit = captain.uid;
    }

    public override void Recall(ShipHullHealth ship) => run.DoWithout(ship, row);

    public override void Pay(ShipHullHealth sunk)
    {
        run.Lose(sunk, row, lastHit);
        ShipLoadout.PaySinker(sunk, isSpecial: true);
    }
}
