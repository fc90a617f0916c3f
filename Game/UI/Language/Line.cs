namespace Harrowdeep.UI;

/// A label that shows values in a sentence. It is translated and put together anew only when a value has changed, or the language.
public sealed class Line
{
    sealed class Kept<T>
    {
        public T Values = default!;
    }

    object? kept;
    string? format,
        language;

    public Line(Label label) => (Label = label).IsAsIs = true;

    public Label Label { get; }

    public void Clear() => Write("");

    public void Write(string english) => Put(english, 0, static (text, _) => text);

    public void Write<A>(string english, A a) => Put(english, (a, 0), static (text, v) => string.Format(text, v.a));

    public void Write<A, B>(string english, A a, B b) => Put(english, (a, b), static (text, v) => string.Format(text, v.a, v.b));

    public void Write<A, B, C>(string english, A a, B b, C c) =>
        Put(english, (a, b, c), static (text, v) => string.Format(text, v.a, v.b, v.c));

    public void Write<A, B, C, D>(string english, A a, B b, C c, D d) =>
        Put(english, (a, b, c, d), static (text, v) => string.Format(text, v.a, v.b, v.c, v.d));

    /// What was put together elsewhere, with its numbers in it.
    public void Tell(string text)
    {
        if (text == format && language == L10n.Code)
            return;
        (kept, format, language) = (null, text, L10n.Code);
        Label.Text = PieceTranslator.Translate(text);
    }

    /// Numbers and names that are the same in every language.
    public void Plain(string text)
    {
        (kept, format) = (null, null);
        Label.Text = text;
    }

    void Put<T>(string to, in T values, Func<string, T, string> compose)
    {
        if (to == format && language == L10n.Code && kept is Kept<T> known && EqualityComparer<T>.Default.Equals(known.Values, values))
            return;
        (format, language) = (to, L10n.Code);
        if (kept is not Kept<T> now)
            kept = now = new Kept<T>();
        now.Values = values;
        Label.Text = compose(L10n.Format(to), values);
    }
}
