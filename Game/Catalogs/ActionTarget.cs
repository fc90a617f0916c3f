namespace Harrowdeep.Catalogs;

/// What an item must be aimed at: nothing (the user's own ship), a hostile ship, or a fellow captain's.
public enum ActionTarget
{
    None,
    Enemy,
    Ally,
}
