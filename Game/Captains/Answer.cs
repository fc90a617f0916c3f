namespace Harrowdeep.Captains;

/// What a captain hears of an order: that it was carried out, or why not. A refused order has changed nothing.
public readonly record struct Answer(string Text, bool IsDone)
{
    /// Ends when what was done outlives a kill of this server; false: it never will. Null where there is nothing to wait for.
    public Task<bool>? Kept { get; private init; }

    public static Answer Done(string text) => new(text, true);

    /// The captain's document has changed: he is saved at once, but for who plays on a sea of his own.
    public static Answer Done(string text, Captain captain) =>
        Done(text) with
        {
            Kept = captain.Profile.uid == CaptainRegistry.HostUid ? null : CaptainRegistry.Keep(captain),
        };

    public static Answer No(string text) => new(text, false);
}
