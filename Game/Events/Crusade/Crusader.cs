using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Crusade;

/// A ship of the Crusade: everybody's, and paid by shares.
sealed class Crusader(CrimsonCrusade crusade, SeaWorld.Region waters, string ship) : Commission
{
    readonly DamageTally tally = new();

    public SeaWorld.Region Waters => waters;

    /// What the settings' fleet calls her.
    public string Ship => ship;

    public override bool IsEvent => true;

    public override void Hurt(ShipHullHealth hull, ulong attacker, float done) => tally.Add(attacker, done);

    public override void Pay(ShipHullHealth sunk) => crusade.Lose(sunk, this, tally);
}
