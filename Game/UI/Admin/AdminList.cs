namespace Harrowdeep.UI.Admin;

/// Rows that are told anew with each picture of the sea. One that is about the same ship, event or date stays the same row: nobody
/// presses another one's button, and what hasn't changed costs nothing.
sealed class AdminList
{
    const float Side = 8,
        Gap = 4;

    readonly Dictionary<string, AdminRow> rows = [];
    readonly ScrollView view;
    readonly Action<AdminOrder> ordered;
    int telling;
    float end;

    public AdminList(SceneObject card, Action<AdminOrder> ordered)
    {
        this.ordered = ordered;
        view = UiKit.List(card, "List", card.Rect!.Extent - new Vector2(2 * Side));
    }

    public void Begin()
    {
        telling++;
        end = Gap;
    }

    public void Headline(string name, string text) => Place(name, AdminRow.Look.Heading).Say(text, AdminPanel.Gold);

    public AdminRow Row(string name, string text, Colour ink, params ReadOnlySpan<AdminOrder> orders)
    {
        var row = Place(name, orders.Length > 0 ? AdminRow.Look.WithOrders : AdminRow.Look.Line);
        row.Say(text, ink);
        row.Offer(orders, ordered);
        return row;
    }

    /// Rows that weren't told this time are gone.
    public void End(string? armed)
    {
        foreach (var (name, row) in rows)
            if (row.Told != telling)
            {
                row.Destroy();
                rows.Remove(name);
            }
        view.Content.Size = view.Content.Size with { Y = end };
        ShowArmed(armed);
    }

    /// The button that waits for its second press asks for it.
    public void ShowArmed(string? line)
    {
        foreach (var row in rows.Values)
            row.ShowArmed(line);
    }

    /// So far down that this row stands at the top.
    public void ScrollTo(string name)
    {
        if (rows.TryGetValue(name, out var row))
            view.Content.Position = new(0, row.Top);
    }

    AdminRow Place(string name, AdminRow.Look look)
    {
        // Rows without a button need no name of their own.
        while (rows.TryGetValue(name, out var same) && same.Told == telling)
            name += "'";
        if (rows.TryGetValue(name, out var row) && row.Kind != look)
        {
            row.Destroy();
            row = null;
        }
        row ??= rows[name] = new AdminRow(view.Content.Object, name, look);
        row.Told = telling;
        row.Top = end;
        end += row.Height + Gap;
        return row;
    }
}
