/*
 * Fills one card with the quest that Show is given, and sends the order to accept or abandon it to
 * the local captain's profile. The constructor makes the labels and both buttons once; Show
 * rewrites them from the quest and the captain's state and remembers the quest's id for the next
 * press. A press puts both buttons to rest until readyAt, and Step wakes them again.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Quests;

/// The chosen quest: its story, what is to be done, what it pays, and the order that can be given now.
sealed class QuestDetail
{
    /// Long enough for the sea's answer, so that a second press of "Accept" doesn't land on "Abandon".
    const double Rest = 0.5;

    readonly SceneObject card;
    readonly Label title,
        from,
        story,
        heading,
        reward,
        note;
    readonly List<Label> objectives = [];
    readonly Button accept,
        abandon;
    string quest = "";
    double readyAt;

    public QuestDetail(SceneObject card)
    {
        this.card = card;
        title = Line(LoginChrome.Heading, 30, QuestUi.Gold, 44, -12);
        from = Line(LoginChrome.Italic, 18, QuestUi.Muted, 26, -53);
        story = Line(LoginChrome.Italic, 19, QuestUi.Body, 136, -86);
        (story.Wraps, story.Place) = (true, TextPlace.UpperLeft);
        heading = Line(LoginChrome.Heading, 17, QuestUi.Gold, 26, -224);
        reward = Line(LoginChrome.Body, 20, QuestUi.Gold, 28, -512);
        // Shares its corner with both buttons. Show keeps the three apart: a button appears only
        // while the note is empty, and Accept and Abandon never together.
        note = UiKit.Words(card, "", LoginChrome.Italic, 17, QuestUi.Muted, new(580, 40), TextPlace.MiddleRight);
        note.Rect.Tie(1, 0, new(-20, 10));
        accept = Order("Accept", UiStyle.Kind.Primary, QuestOp.Accept);
        abandon = Order("Abandon", UiStyle.Kind.Danger, QuestOp.Abandon);
    }

    Label Line(Font font, float size, Colour colour, float height, float y)
    {
        var line = UiKit.Words(card, "", font, size, colour, new(580, height));
        line.Rect.Tie(0, 1, new(20, y));
        return line;
    }

    Button Order(string caption, UiStyle.Kind kind, QuestOp order)
    {
        var button = UiKit.Button(
            card,
            "Btn_" + caption,
            caption,
            kind,
            new(160, 44),
            () =>
            {
                // The rest begins before the order goes out, so both buttons are already off when
                // an answer calls Show.
                readyAt = Clock.Unscaled + Rest;
                Step();
                // The id is read at the press, not when the button was made, so the order concerns
                // the quest now on the card.
                CaptainProfile.Local.OrNull()?.Quest(order, quest);
            },
            18
        );
        button.Rect.Tie(1, 0, new(-20, 10));
        TouchPad.Add(button.Rect, new(200, 84));
        return button;
    }

    /// <summary>
    /// Has to be called again and again by the owner: a press only switches the buttons off, and
    /// they come back at the first call after the rest.
    /// </summary>
    public void Step() => accept.IsInteractive = abandon.IsInteractive = Clock.Unscaled >= readyAt;

    /// <summary>
    /// Null hides the card and leaves the rest as it was.
    /// </summary>
    public void Show(QuestDef? shown, QuestState state, Func<QuestDef, bool> isLocked)
    {
        card.Active = shown != null;
        if (shown == null)
            return;
        quest = shown.id;
        var (isDone, active) = (state.done.Contains(quest), state.active.Find(one => one.id == quest));
        title.Text = L10n.T(shown.title);
        from.Text = L10n.F("From {0}", L10n.T(shown.giver));
        story.Text = L10n.T(isDone ? shown.done : shown.brief);
        heading.Text = L10n.T("Objectives");
        // Rows are made when first needed and used again. The loop runs to the larger of both
        // counts, so that after a quest with four objectives one with two hides the last two rows.
        for (var i = 0; i < Math.Max(shown.objectives.Length, objectives.Count); i++)
        {
            if (i == objectives.Count)
                objectives.Add(Line(LoginChrome.Body, 19, QuestUi.Body, 28, -252 - 28 * i));
            objectives[i].Object.Active = i < shown.objectives.Length;
            // A finished quest shows full counts. One that isn't taken, or whose progress list is
            // too short, shows 0.
            if (i < shown.objectives.Length)
                Write(
                    objectives[i],
                    shown.objectives[i],
                    isDone ? shown.objectives[i].count
                        : active != null && i < active.progress.Length ? active.progress[i]
                        : 0
                );
        }
        reward.Text =
            L10n.F("Reward: {0} gold  ·  {1} XP  ·  {2} pearls", $"{shown.gold:N0}", $"{shown.xp:N0}", $"{shown.pearls:N0}")
            + (shown.test ? "  ·  " + L10n.T("Level up!") : "");

        // The first case that fits wins, so a quest already taken is never called locked, nor held
        // back by the limit.
        note.Text =
            isDone ? L10n.T("Done.")
            : active != null ? ""
            : isLocked(shown) ? L10n.F("Finish all {0} quests of this level to take the Pirate Test.", QuestCatalog.PerLevel)
            : state.active.Count >= QuestCatalog.MaxActive
                ? L10n.F("You already have {0} quests: finish or abandon one.", QuestCatalog.MaxActive)
            : "";
        abandon.Object.Active = !isDone && active != null;
        // An empty note is the sign that nothing stands in the way. A new reason in the note above
        // therefore hides Accept as well.
        accept.Object.Active = active == null && note.Text.Length == 0;
    }

    static void Write(Label line, QuestObjective objective, int progress)
    {
        var isMet = progress >= objective.count;
        line.IsRich = false;
        line.Colour = isMet ? QuestUi.Good : QuestUi.Body;
        line.Text = (isMet ? "✓ " : "• ") + QuestCatalog.Describe(objective, progress);
    }
}
