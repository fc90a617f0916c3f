namespace Harrowdeep.UI.Settings;

/// Texts name a key at the end of brackets, as it is at first: "the shipyard (H)", "(Guild window, G)". A player reads his own key there,
/// and with the touch layout none.
public static class KeyHint
{
    /// Those that notices of the sea server name, which doesn't know its captains' keys.
    static readonly Bind[] inNotices = [Bind.Equipment, Bind.Crew, Bind.HarpoonMenu];

    /// The text in the player's language. Several keys stand in one pair of brackets.
    public static string Own(string english, params Bind[] actions) =>
        Put(PieceTranslator.Translate(english), First(actions), string.Join(", ", actions.Select(KeyBindings.Label)));

    /// For Escape, which nobody can change.
    public static string Escape(string english) => Put(PieceTranslator.Translate(english), "Esc", "Esc");

    public static string InNotice(string notice)
    {
        foreach (var action in inNotices)
            if (IsNamed(notice, First(action)))
                return Own(notice, action);
        return notice;
    }

    static bool IsNamed(string notice, string key) =>
        notice.Contains($"({key})") || notice.Contains($", {key})") || notice.Contains($"menu {key})");

    static string First(params Bind[] actions) =>
        string.Join(", ", actions.Select(static action => KeyBindings.UsualLabel(KeyBindings.Default(action))));

    static string Put(string text, string first, string own) =>
        HudCanvas.IsForThumbs
            ? text.Replace($" ({first})", "").Replace($", {first})", ")").Replace($" {first})", ")").TrimEnd()
            : text.Replace($"({first})", $"({own})").Replace($" {first})", $" {own})");
}
