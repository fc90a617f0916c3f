/*
 * Draws one row of an admin list: a plate, a text and perhaps buttons at the right end. The look
 * is fixed at construction and decides style and height, while text, choice and buttons may change
 * on each telling. Offer matches the buttons to the given orders, a press hands its order to the
 * callback, and ShowArmed turns captions into a question and back. The row's user places it
 * through Top and removes its plate with Destroy.
 */
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Admin;

/// One row: a text, and perhaps buttons at its end.
sealed class AdminRow
{
    public enum Look
    {
        Heading,
        Line,
        WithOrders,
    }

    const float Indent = 14,
        ButtonWidth = 142,
        ButtonGap = 6;

    static readonly Colour fill = Colour.Black.Faded(0.24f),
        chosenFill = new(1, 0.88f, 0.58f, 0.17f),
        ruled = new(0.847f, 0.682f, 0.369f, 0.3f);

    readonly Image plate;
    readonly Label text;
    readonly List<(AdminOrder Order, Button Button, Label Caption)> buttons = [];

    public AdminRow(SceneObject list, string name, Look look)
    {
        // Must come first, because Height on the next line depends on it.
        Kind = look;
        plate = Image.Make(name, list, null, Colour.White, new(list.Rect!.Width, Height));
        if (look == Look.Heading)
        {
            plate.Colour = Colour.Clear;
            text = UiKit.Words(plate.Object, "", LoginChrome.Heading, 22, AdminPanel.Gold, default);
            Image.Make("Line", plate.Object, null, ruled, new(list.Rect.Width - 12, 1.5f)).Rect.Tie(0.5f, 0, default);
        }
        else
        {
            UiStyle.Card(plate, 8);
            plate.Colour = fill;
            text = UiKit.Words(plate.Object, "", LoginChrome.Body, 20, AdminPanel.Cream, default);
        }
        text.Rect.Stretch(Indent, 0, Indent, 0);
    }

    public Look Kind { get; }

    /// When it was told last.
    public int Told { get; set; }

    /// <summary>
    /// Only rows with orders grow under the mobile controls. Their buttons are 10 lower than the
    /// row, so 44 or 34 high.
    /// </summary>
    public float Height =>
        Kind == Look.Heading ? 44
        : Kind == Look.Line ? 34
        : MobileControls.Active ? 54
        : 44;

    /// Down from the list's upper edge.
    public float Top
    {
        get;
        set
        {
            // Counted downwards from the upper edge, hence the minus sign where it becomes a
            // position.
            field = value;
            plate.Rect.Tie(0, 1, new(0, -value));
        }
    }

    public void Say(string said, Colour ink) => (text.Text, text.Colour) = (said, ink);

    /// Like a button of its own.
    public void Choose(bool isChosen, Action chosen)
    {
        plate.Colour = isChosen ? chosenFill : fill;
        plate.IsTarget = true;
        // Assigned rather than added, so telling the same row again replaces the old action and
        // one press runs only the latest.
        plate.Object.GetOrAdd<HudPointer>().Click = chosen;
    }

    /// Other orders get other buttons: who has pressed the old one down gives none of the new.
    public void Offer(ReadOnlySpan<AdminOrder> orders, Action<AdminOrder> ordered)
    {
        // Same orders in the same sequence keep their buttons, so a redraw in the middle of a
        // press doesn't lose it. Kept buttons also keep the callback they were made with.
        var isSame = orders.Length == buttons.Count;
        for (var i = 0; isSame && i < orders.Length; i++)
            isSame = buttons[i].Order == orders[i];
        if (isSame)
            return;
        foreach (var (_, button, _) in buttons)
            button.Object.Destroy();
        buttons.Clear();
        // The text gives way to the buttons: two orders take 14 + 2 * 148 = 310 from its right
        // side.
        text.Rect.Stretch(Indent, 0, Indent + orders.Length * (ButtonWidth + ButtonGap), 0);
        // Laid out from the right, yet read from the left: of two orders the first sits 154 from
        // the edge and the last 6.
        for (var i = 0; i < orders.Length; i++)
            buttons.Add(Make(orders[i], ordered, (orders.Length - 1 - i) * (ButtonWidth + ButtonGap) + ButtonGap));
    }

    (AdminOrder, Button, Label) Make(AdminOrder order, Action<AdminOrder> ordered, float fromRight)
    {
        var size = new Vector2(ButtonWidth, Height - 10);
        var button = UiKit.Button(plate.Object, "Btn_" + order.Caption, order.Caption, KindOf(order), size, () => ordered(order), 17);
        button.Rect.Tie(1, 0.5f, new(-fromRight, 0));
        // Keeps hold of the button's own label, so that ShowArmed can change the words without
        // making a new button.
        return (order, button, button.Object.AllBelow<Label>().First());
    }

    public void ShowArmed(string? line)
    {
        foreach (var (order, button, caption) in buttons)
        {
            // Only an order that asks can turn into the question. With no armed line the captions
            // go back to their own words.
            var words = order.Asks && order.Command == line ? "Sure?" : order.Caption;
            if (caption.Text == words)
                continue;
            caption.Text = words;
            // The style follows the words, so it is only set again when they have changed.
            UiStyle.Button(button.Object.Get<Image>(), words == order.Caption ? KindOf(order) : UiStyle.Kind.Selected, 8);
        }
    }

    public void Destroy() => plate.Object.Destroy();

    static UiStyle.Kind KindOf(AdminOrder order) => order.Ends ? UiStyle.Kind.Danger : UiStyle.Kind.Normal;
}
