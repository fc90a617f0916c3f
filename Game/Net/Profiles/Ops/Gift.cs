namespace Harrowdeep.Net.Profiles;

/// What an operator has given to a captain or taken from him, in the words of his logbook, the ledger, the operator and the log; or why not.
public readonly record struct Gift(string? Refusal, string Message = "", string Delta = "", string Answer = "", string Logged = "")
{
    public static Gift No(string refusal) => new(refusal);

    public static Gift Counted(string id, long amount, long before, long after, string message) =>
        new(
            null,
            message,
            $"{id}:{amount:+0;-0},before:{before},after:{after}",
            $"{id} {before:N0} -> {after:N0}",
            $"{id} {before} -> {after}"
        );
}
