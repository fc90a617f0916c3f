namespace Harrowdeep.Combat;

/// What a ship that holds still is waiting for.
public enum BonusCountdown : byte
{
    None,
    Entering,
    Leaving,
}
