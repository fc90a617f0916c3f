namespace Harrowdeep.UI;

/// The texts of one language that have something filled in. "{0} is already aboard." finds the translation for whoever is aboard,
/// also when another machine put the text together.
sealed class Phrases
{
    // The one that says most itself comes first: "{0} cannon slots free" before "{0} free"; then "{0:N0} sunk" before "{0} sunk".
    readonly Phrase[] all;

    public Phrases(Dictionary<string, string> texts) =>
        all = [
            .. texts
                .Where(t => t.Value.Length > 0 && t.Key.Contains('{'))
                .Select(t => new Phrase(t.Key, t.Value))
                .Where(p => p.HasWords)
                .OrderByDescending(static p => p.Length)
                .ThenByDescending(static p => p.Numbers),
        ];

    /// The translation that leaves the least of a text in English, or null. What was filled in goes through the given translator;
    /// null from it says that this can't be what the hole is for.
    public Translated? Translate(string text, Func<string, Translated?> translate)
    {
        Translated? best = null;
        foreach (var phrase in all)
            if (
                phrase.Read(text) is { } filled
                && Translate(filled, translate) is { } left
                && left < (best?.Left ?? int.MaxValue)
                && phrase.Fill(filled) is { } told
            )
            {
                best = new(told, left);
                if (left == 0)
                    break;
            }
        return best;
    }

    static int? Translate(string[] filled, Func<string, Translated?> translate)
    {
        var left = 0;
        for (var i = 0; i < filled.Length; i++)
        {
            if (translate(filled[i]) is not { } part)
                return null;
            filled[i] = part.Text;
            left += part.Left;
        }
        return left;
    }
}
