namespace Harrowdeep.UI.Ledger;

/// How many guns of a kind are to be moved.
sealed class MoveDialog
{
    public required string Type,
        Name;
    public required int Level,
        Max;
    public required bool IsMounting;
    public required Sprite? Icon;
    public int Amount;
}
