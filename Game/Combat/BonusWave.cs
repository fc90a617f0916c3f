namespace Harrowdeep.Combat;

/// A ship of a bonus map: she fights only the captain whose map it is, and the map pays him by the wave.
public sealed class BonusWave(ulong owner) : Commission
{
    public ulong Owner => owner;

    /// The map would count her as beaten.
    public override bool IsRemovable => false;

    public override string? Refuses(ulong attacker) => attacker == owner ? null : "That ship belongs to another captain's bonus map";

    public override void Pay(ShipHullHealth sunk) { }
}
