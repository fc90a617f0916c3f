using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Events;

/// A ship of a world event: everybody's, and paid in full.
sealed class EventShip(EventRun run, EventSpawnDef row) : Commission
{
    /// The captain whose sinking she will be, by uid.
    string lastHit = "";

    public override bool IsEvent => true;

    /// Her kind may be at home where other rules pay.
    public override (long Xp, long Gold)? Worth => ShipLoadout.UsualPay(row.zone, NpcCatalog.Get(row.npcType)!.hull);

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
