namespace Harrowdeep.Combat;

/// Who sent a ship: it decides who may hit her and who is paid for her. Her hull remembers it until she is gone; common ships have none.
public abstract class Commission
{
    /// Gold shot does little to her, and no admiral counts her.
    public virtual bool IsEvent => false;

    /// No captain can claim her.
    public virtual bool IsEverybodys => IsEvent;

    /// What she pays whoever sinks or boards her; null for as much as her kind does.
    public virtual (long Xp, long Gold)? Worth => null;

    /// Operators may take her away.
    public virtual bool IsRemovable => true;

    /// Why this captain may not hit her; null when he may.
    public virtual string? Refuses(ulong attacker) => null;

    /// She was hurt: the damage that was done, while a ship that this sinks still counts as afloat.
    public virtual void Hurt(ShipHullHealth ship, ulong attacker, float done) { }

    /// An operator takes her away: she isn't sunk, and nobody is paid.
    public virtual void Recall(ShipHullHealth ship) { }

    /// Once, when everybody may know that she is sunk.
    public abstract void Pay(ShipHullHealth sunk);
}
