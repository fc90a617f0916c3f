namespace Harrowdeep.UI.Ledger;

/// One thing on a page of the ledger: what it is, what there is to know of it, and what can be done with it.
sealed record LedgerCard(string Icon, string Title, string Line, string Detail = "", bool IsMarked = false, bool IsDim = false)
{
    /// Buttons from left to right.
    public (string Caption, UiStyle.Kind Kind, Action Do)[] Acts { get; init; } = [];
    public string Mark { get; init; } = "";         // a short word in the corner
}
