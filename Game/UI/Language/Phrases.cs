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

    /// The translation of a whole text, or null. What was filled in goes through the given translator.
    public string? Translate(string text, Func<string, string> translate)
    {
        foreach (var phrase in all)
            if (phrase.Read(text) is { } filled)
                return phrase.Fill(Array.ConvertAll(filled, f => translate(f)));
        return null;
    }
}
