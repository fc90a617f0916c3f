/*
 * Draws one reusable entry of the quest list. The constructor builds the parts once;
 * QuestUi.Refresh then calls Show to fill, place and reveal the entry, or Hide when the list has
 * become shorter, so the same row can stand for different quests over its life.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Quests;

/// A line of the quest window's list: how a quest stands, and its title. A press chooses it.
sealed class QuestRow
{
    static readonly Colour chosen = new(1, 0.86f, 0.42f, 0.18f),
        test = new(0.35f, 0.12f, 0.1f, 0.45f),
        plain = Colour.Black.Faded(0.28f);

    readonly Image row;
    readonly Label sign,
        title;
    string quest = "";

    public QuestRow(SceneObject list, Action<string> pressed)
    {
        row = Image.Make("Quest", list, null, Colour.White, new(440, 44));
        UiStyle.Card(row, 9);
        row.IsTarget = true;
        // Reads the field at the moment of the press, so the single handler reports whichever
        // quest Show wrote last.
        row.Object.Add<HudPointer>().Click = () => pressed(quest);
        sign = UiKit.Words(row.Object, "", LoginChrome.Body, 18, QuestUi.Muted, new(30), TextPlace.Middle);
        sign.Rect.Pin(0, 0.5f, new(24, 0));
        title = UiKit.Text(row.Object, "", LoginChrome.Heading, 17, QuestUi.Body, new(380, 30));
        title.Rect.Tie(0, 0.5f, new(46, 0));
    }

    public void Show(QuestDef shown, float y, bool isChosen, bool isDone, bool isActive, bool isLocked)
    {
        quest = shown.id;
        row.Object.Name = "Quest_" + quest;
        row.Object.Active = true;
        // QuestUi.Refresh steps 58 or 50 units per row, which leaves gaps of 8 and 6 below these
        // heights; change both together.
        row.Rect.Size = new(440, shown.test ? 50 : 44);
        row.Rect.Tie(0.5f, 1, new(0, y));
        // Being chosen outranks being a test, and below a finished quest outranks an active or
        // locked one.
        row.Colour =
            isChosen ? chosen
            : shown.test ? test
            : plain;
        (sign.Text, sign.Colour) =
            isDone ? ("✓", QuestUi.Good)
            : isActive ? ("●", QuestUi.Gold)
            : isLocked ? ("🔒", QuestUi.Locked)
            : ("○", QuestUi.Muted);
        title.FontSize = shown.test ? 19 : 17;
        title.Colour =
            isDone ? QuestUi.Muted
            : isLocked ? QuestUi.Locked
            : QuestUi.Body;
        title.Text = shown.title;
    }

    public void Hide() => row.Object.Active = false;
}
