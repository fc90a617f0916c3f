namespace Harrowdeep.Captains;

/// What a captain hears of an order: that it was carried out, or why not. A refused order has changed nothing.
public readonly record struct Answer(string Text, bool IsDone)
{
    public static Answer Done(string text) => new(text, true);

    public static Answer No(string text) => new(text, false);
}
