using Harrowdeep.Combat;

namespace Harrowdeep.Events;

/// A tower of a guild island: everybody's to fight, and nobody is paid for her.
sealed class GuildTower(GuildIslands islands, IsleState island, IsleTowerState state) : Commission
{
    public IsleState Island => island;
    public IsleTowerState State => state;

    // While she is built: what she has lost to shots, and the hull that the works left her last.
    public float Lost,
        Left = -1;

    public override bool IsEverybodys => true;

    public override void Hurt(ShipHullHealth ship, ulong attacker, float done) => islands.Besiege(this, ship, attacker, done);

    public override void Pay(ShipHullHealth sunk) => islands.Fell(this);
}
