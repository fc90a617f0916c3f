namespace Harrowdeep.UI.Events;

/// A time that runs down in a sentence: "12:31 left". It is written once a second and makes no garbage.
sealed class TimeLeft
{
    readonly Label label;
    string? sentence;
    string? language;
    string before = "";
    string after = "";
    string unit = "";
    string hours = "";
    string minutes = "";
    (int Seconds, bool IsShort) shown;

    public TimeLeft(Label label)
    {
        this.label = label;
        label.IsAsIs = true;
    }

    public void Clear() => Say("");

    /// A sentence without a time.
    public void Say(string text)
    {
        if (sentence == text && language == L10n.Code)
            return;
        sentence = text;
        language = L10n.Code;
        label.Text = L10n.T(text);
    }

    /// The sentence has "{0}" where the time goes.
    public void Write(string text, float seconds)
    {
        // The last minute runs down to 0 s when it is over, not before.
        var isShort = seconds < 60;
        var now = ((int)(isShort ? MathF.Ceiling(seconds) : seconds), isShort);
        if (sentence == text && language == L10n.Code && now == shown)
            return;
        if (sentence != text || language != L10n.Code)
            Learn(text);
        shown = now;
        var (whole, _) = now;
        if (isShort)
            label.Write($"{before}{whole}{unit}{after}");
        else if (whole < 3600)
            label.Write($"{before}{whole / 60}:{whole % 60:00}{after}");
        else
            label.Write($"{before}{whole / 3600}{hours}{whole / 60 % 60:00}{minutes}{after}");
    }

    void Learn(string text)
    {
        sentence = text;
        language = L10n.Code;
        var parts = L10n.Format(text).Split("{0}");
        before = parts[0];
        after = parts.Length > 1 ? parts[1] : "";
        unit = L10n.Format("{0} s").Replace("{0}", "");
        var units = L10n.Format("{0:N0}h {1:00}m").Split(["{0:N0}", "{1:00}"], StringSplitOptions.None);
        hours = units[1];
        minutes = units[2];
    }
}
