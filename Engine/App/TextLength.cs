namespace Harrowdeep.Engine;

public static class TextLength
{
    /// The text's beginning. A sign that takes two places goes whole or not at all.
    public static string Within(this string text, int longest)
    {
        if (text.Length <= longest)
            return text;
        return text[..(longest > 0 && char.IsHighSurrogate(text[longest - 1]) ? longest - 1 : longest)];
    }
}
