using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Ledger;

/// Lays the cards of a page out in three columns that scroll.
public sealed partial class CaptainsLedgerWindow
{
    const int Columns = 3;
    const float CardW = 400, CardH = 152, CardGap = 10, FilterH = 54, TopRoom = 10;

    static readonly Colour marked = new(0.42f, 0.29f, 0.08f, 0.7f);

    void Lay(LedgerCard[] cards)
    {
        var top = page.Filters == null ? 0 : FilterH;
        if (page.Filters is { } shown)
            for (var i = 0; i < shown.Length; i++) FilterFace(shown[i], i, shown.Length);
        var view = Image.Make("Viewport", body, null, Colour.Clear, new(BodyW, BodyH - top));
        view.IsTarget = true;
        view.Rect.Tie(0.5f, 0, default);
        view.Object.Add<SoftClip>().Softness = new(0, 16);
        var rows = (cards.Length + Columns - 1) / Columns;
        var content = Rect.Make("Content", view.Object, new(BodyW, Math.Max(1, TopRoom + rows * (CardH + CardGap)))).Tie(0.5f, 1, default);
        var bar = Image.Make("Scrollbar", body, null, Colour.Black.Faded(0.35f), new(10, BodyH - top - 8));
        (bar.IsTarget, bar.Radius) = (true, RoundedBar.Pill);
        bar.Rect.Tie(1, 0, new(10, 4));
        var thumb = Image.Make("Thumb", Rect.Make("Sliding", bar.Object).Stretch().Object, null, new(1, 0.82f, 0.42f, 0.95f));
        thumb.Rect.Stretch();
        thumb.Radius = RoundedBar.Pill;
        var scrollBar = bar.Object.Add<ScrollBar>();
        (scrollBar.Handle, scrollBar.Face) = (thumb.Rect, thumb);
        scroll = view.Object.Add<ScrollView>();
        (scroll.Content, scroll.View, scroll.Bar) = (content, view.Rect, scrollBar);
        for (var i = 0; i < cards.Length; i++) Draw(content.Object, cards[i], i);
    }

    void FilterFace(Filter one, int number, int count)
    {
        var width = (BodyW - (count - 1) * 8) / count;
        var face = Image.Make("Filter_" + one.Name, body, null, Colour.White, new(width, 44));
        face.Rect.Tie(0, 1, new(number * (width + 8), 0));
        face.Object.Add<Button>().Clicked += () =>
        {
            filter = number;
            scrolled.Remove(page.Tab);
            scroll = null;
            Rebuild();
            Click();
        };
        UiStyle.Button(face, number == filter ? UiStyle.Kind.Selected : UiStyle.Kind.Normal, 10);
        Image.Make("Icon", face.Object, HudArt.Legacy(one.Icon), Colour.White, new(30)).Rect.Pin(0, 0.5f, new(24, 0));
        var name = Text(face.Object, UiFonts.SemiBold, 18, UiStyle.ButtonText, new(width - 52, 40), TextPlace.MiddleLeft);
        name.Rect.Tie(0, 0.5f, new(46, 0));
        name.Text = one.Name;
    }

    static void Draw(SceneObject list, LedgerCard card, int number)
    {
        var face = Image.Make("Card", list, null, Colour.White, new(CardW, CardH));
        UiStyle.Card(face, 12);
        if (card.IsMarked) face.Colour = marked;
        face.Rect.Tie(0, 1, new(number % Columns * (CardW + CardGap), -TopRoom - number / Columns * (CardH + CardGap)));
        if (card.IsDim) face.Object.Add<CanvasGroup>().Alpha = 0.55f;
        var picture = Image.Make("Icon", face.Object, HudArt.Legacy(card.Icon), Colour.White, new(76));
        (picture.KeepsAspect, picture.Enabled) = (true, picture.Sprite);
        picture.Rect.Tie(0, 1, new(12, -12));
        Write(LoginChrome.Heading, 19, UiStyle.Title, 26, -10, card.Title);
        Write(UiFonts.SemiBold, 16, foam, 22, -38, card.Line);
        var detail = Write(UiFonts.Regular, 15, muted, 42, -60, card.Detail);
        (detail.Wraps, detail.Place, detail.Truncates) = (true, TextPlace.UpperLeft, true);
        if (card.Mark.Length > 0)
        {
            var mark = Text(face.Object, LoginChrome.Heading, 14, good, new(90, 20), TextPlace.Middle);
            mark.Rect.Tie(0, 1, new(5, -90));
            mark.Text = card.Mark;
        }
        var width = card.Acts.Length == 0 ? 0 : Math.Min(136, (CardW - 24 - 6 * (card.Acts.Length - 1)) / card.Acts.Length);
        for (var i = 0; i < card.Acts.Length; i++)
        {
            var (caption, kind, act) = card.Acts[i];
            var button = Image.Make("Btn_" + caption, face.Object, null, Colour.White, new(width, 34));
            button.Rect.Tie(1, 0, new(-12 - (card.Acts.Length - 1 - i) * (width + 6), 8));
            button.Object.Add<Button>().Clicked += act;
            UiStyle.Button(button, kind, 9);
            Text(button.Object, UiFonts.SemiBold, 17, UiStyle.ButtonText, new(width - 8, 32), TextPlace.Middle).Text = caption;
        }

        Label Write(Font font, float size, Colour colour, float height, float y, string text)
        {
            var label = Text(face.Object, font, size, colour, new(CardW - 112, height), TextPlace.MiddleLeft);
            label.Rect.Tie(0, 1, new(100, y));
            label.Text = text;
            return label;
        }
    }
}
