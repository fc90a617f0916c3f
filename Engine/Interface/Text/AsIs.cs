namespace Harrowdeep.Engine;

/// Names and texts that players made, inside a text of our own: neither translated nor read as tags.
public static class AsIs
{
    // Of the private range: no keyboard gives them, no font has them.
    public const char Begin = '\uE000',
        End = '\uE001';

    public static string Wrap(string text) => $"{Begin}{Unwrap(text)}{End}";

    /// For who reads the text as it is: logs and operators.
    public static string Unwrap(string text) => text.Replace($"{Begin}", "").Replace($"{End}", "");
}
