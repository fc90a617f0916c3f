using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Quests;

/// What the captain has still to do, at the left edge. A press opens the quests.
[Order(535)]
public sealed class QuestTracker : Component
{
    const int Order = Layers.QuestTracker;
    const float Width = 380, Text = 350;

    static readonly Vector2 home = new(38, -400);

    Image card = null!;
    SceneObject layer = null!;
    Rect place = null!;

    protected override void OnCreate()
    {
        layer = HudCanvas.Make("QuestTrackerLayer", Order, Object).Object;
        place = Rect.Make("Place", layer, new(Width, 90)).Tie(0, 1, home);
        card = Image.Make("QuestTracker", place.Object, null, Colour.White, new(Width, 90));
        UiStyle.Card(card, 12);
        (card.Colour, card.IsTarget) = (Colour.Black.Faded(0.45f), true);
        card.Rect.Tie(0, 1, default);
        card.Object.Add<HudPointer>().Click = static () => QuestUi.Instance.OrNull()?.Open();
        HudLayout.Register("quests", "Quest tracker", place, new(Width, 90));
        CaptainProfile.LocalQuestChanged += Refresh;
        L10n.Changed += Refresh;
        Refresh();
    }

    protected override void OnDestroy()
    {
        CaptainProfile.LocalQuestChanged -= Refresh;
        L10n.Changed -= Refresh;
    }

    /// On a touch screen the chat opens in its place.
    protected override void OnUpdate()
    {
        if (MobileControls.Active) layer.Active = ChatHud.Instance is not { IsCollapsed: false };
    }

    /// A long list moves up between the plates and the chat or the thumb's buttons. Only what finds no room there gets smaller.
    protected override void OnLateUpdate()
    {
        var (left, top, size) = (place.Position.X, place.Parent!.Height + place.Position.Y, card.Rect.Size);
        var (floor, ceiling) = HudRoom.Along(HudPart.Quests, top, left, left + size.X / 2);
        var scale = Math.Min(1, (ceiling - floor) / size.Y);
        var highest = Math.Min(Math.Max(top, floor + size.Y * scale), ceiling);
        var right = HudRoom.Across(HudPart.Quests, left, highest - size.Y * scale, highest).Right;
        card.Rect.Scale = new(Math.Min(scale, (right - left) / size.X));
        card.Rect.Position = new(0, highest - top);
    }

    void Refresh()
    {
        foreach (var line in card.Object.Children.ToArray()) line.Destroy();
        var y = -10f;
        foreach (var active in CaptainProfile.Local.OrNull()?.QuestStateNow.active ?? [])
        {
            if (QuestCatalog.Get(active.id) is not { } quest) continue;
            y -= Line(quest.title, LoginChrome.Heading, 19, QuestUi.Gold, 14, y, 26);
            for (var i = 0; i < quest.objectives.Length; i++)
                if (i >= active.progress.Length || active.progress[i] < quest.objectives[i].count)
                    y -= Line(QuestCatalog.Describe(quest.objectives[i], i < active.progress.Length ? active.progress[i] : 0), UiFonts.Regular, 16, QuestUi.Body, 22, y, 22) - 1;
            y -= 6;
        }
        card.Object.Active = y < -10;
        card.Rect.Size = new(Width, 4 - y);
    }

    /// Answers how high it is.
    float Line(string text, Font font, float size, Colour colour, float x, float y, float least)
    {
        var line = Label.Make(card.Object, text, font, size, colour, TextPlace.MiddleLeft, new(Text, least));
        (line.Wraps, line.IsRich) = (true, false);
        HudArt.Outline(line, 1);
        var height = Math.Max(least, MathF.Ceiling(line.PreferredHeight) + 3);
        line.Rect.Size = new(Text, height);
        line.Rect.Tie(0, 1, new(x, y));
        return height;
    }
}
