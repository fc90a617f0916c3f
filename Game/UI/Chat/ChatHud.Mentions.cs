/*
 * Suggests captains' names while one is typed after "@". OnTyping finds the begun name, asks for
 * the roster and lets Suggest fill the box from the names known so far. The answer comes later as
 * a roster line through Take to SetRoster, which suggests again. Pick, by click or by Tab, writes
 * the chosen name into the input.
 */
using System.Text.RegularExpressions;
using Harrowdeep.UI.Login;
using static Harrowdeep.Chat.ChatService;

namespace Harrowdeep.UI.Chat;

/// "@" and the first letters of a name bring up the captains at sea.
public sealed partial class ChatHud
{
    const int MostNames = 6;
    const double AskAgain = 4; // seconds

    readonly List<string> roster = [],
        shown = [];
    Rect suggestions = null!;
    string? begun; // of the name; null while none is typed
    /// <summary>
    /// Far enough back that the first request goes out even at time zero: 0 + 99 is more than 4.
    /// </summary>
    double rosterAt = -99;

    [GeneratedRegex(@"(?:^|\s)@([\w\-]*)$")]
    private static partial Regex Mention { get; }

    public IReadOnlyList<string> Suggestions => shown;

    /// The captains at sea, as of a few seconds ago.
    public IReadOnlyList<string> Roster
    {
        get
        {
            RequestRoster();
            return roster;
        }
    }

    void BuildMentions()
    {
        var box = Image.Make("Mentions", panel.Object, null, Colour.White, new(220, 8));
        UiStyle.Window(box, 10);
        box.IsTarget = true;
        suggestions = box.Rect.Tie(0, 0, new(10, 50));
        box.Object.Active = false;
    }

    void OnTyping(string typed)
    {
        begun = Mention.Match(typed) is { Success: true } found ? found.Groups[1].Value : null;
        if (begun != null)
            RequestRoster();
        Suggest();
    }

    void RequestRoster()
    {
        if (Clock.Unscaled - rosterAt <= AskAgain)
            return;
        // Counted from the asking, so a request without an answer also waits its 4 seconds.
        rosterAt = Clock.Unscaled;
        Ask(Ch.General, "/roster");
    }

    void SetRoster(string names)
    {
        roster.Clear();
        // Splitting an empty text would give one empty name.
        if (names.Length > 0)
            roster.AddRange(names.Split(','));
        if (input.IsFocused && begun != null)
            Suggest();
    }

    void Suggest()
    {
        // Nothing is begun and nothing is shown, so ordinary typing rebuilds no buttons.
        if (begun == null && shown.Count == 0)
            return;
        // Walks over a copy, since destroying a child may change the list.
        foreach (var old in suggestions.Object.Children.ToArray())
            old.Destroy();
        shown.Clear();
        if (begun != null)
            shown.AddRange(
                roster
                    .Where(name =>
                        name.StartsWith(begun, StringComparison.OrdinalIgnoreCase)
                        && !string.Equals(name, MyName, StringComparison.OrdinalIgnoreCase)
                    )
                    .Take(MostNames)
            );
        // 28 for each row and 8 for the edges: three names make 92.
        suggestions.Size = new(220, 28 * shown.Count + 8);
        for (var i = 0; i < shown.Count; i++)
            Suggestion(shown[i], i);
        suggestions.Object.Active = shown.Count > 0;
    }

    void Suggestion(string name, int place)
    {
        var kind = place == 0 ? UiStyle.Kind.Selected : UiStyle.Kind.Normal;
        var button = UiKit.Button(suggestions.Object, "Mention_" + name, "", kind, new(212, 26), () => Pick(name));
        button.Get<Image>()!.Radius = 8;
        button.Rect.Tie(0, 1, new(4, -4 - 28 * place));
        var caption = UiKit.Words(
            button.Object,
            "@" + name + (place == 0 && !MobileControls.Active ? "   (Tab)" : ""),
            LoginChrome.Body,
            17,
            UiStyle.ButtonText,
            default
        );
        caption.Rect.Stretch(12, 0, 12, 0);
    }

    void Pick(string name)
    {
        if (input.Text.LastIndexOf('@') is >= 0 and var at)
            Write($"{input.Text[..at]}@{name} ");
    }
}
