namespace Harrowdeep.UI.Ledger;

/// Draws a page anew and keeps every list where it was.
public sealed partial class CaptainsLedgerWindow
{
    readonly List<(string Key, ScrollView View)> scrolls = [];
    readonly Dictionary<string, float> savedScroll = [];
    ScrollView? mainScroll;
    Tab? builtTab;
    float scrollTo = 1;
    bool isStale;

    /// Once a frame is enough, and not while the captain presses something: a press that ends his typing still meets its button.
    void Rebuild() => isStale = true;

    void RebuildNow()
    {
        isStale = false;
        rebuildAt = double.MaxValue;
        var isSame = builtTab == tab;
        if (isSame)
        {
            foreach (var (key, view) in scrolls)
                if (view)
                    savedScroll[key] = view.Vertical;
            if (mainScroll && scrollTo < 0)
                scrollTo = mainScroll.Vertical;
        }
        scrolls.Clear();
        (mainScroll, fillShelves) = (null, null);
        DropTip();
        if (!isSame)
        {
            arrived = 0;
            builtTab = tab;
            resultUntil = 0;
        }
        title.Text = L10n.T(SinglePages ? pages[(int)tab].Title : "Captain's Ledger");
        MarkTab();
        line.Text = L10n.T(tab == Tab.Equipment ? EquipmentLine : pages[(int)tab].Line);
        for (var i = 0; i < purses.Length; i++)
            purseTips[i].Text = L10n.T(purses[i].Tip);
        ClearDock();
        foreach (var old in content.Object.Children.ToArray())
            old.Destroy();
        if (snap is not { } profile)
        {
            Label(Dock ? EnsureDock() : content, "Opening the ledger...", Italic, 26, Muted, 0, 0, 800, TextPlace.Middle);
            return;
        }
        pages[(int)tab].Build(this, profile);
        foreach (var (key, view) in scrolls)
            if (savedScroll.TryGetValue(key, out var place))
                view.Vertical = place;
        if (mainScroll && scrollTo >= 0)
            mainScroll.Vertical = scrollTo;
        scrollTo = -1;
    }

    /// A list that scrolls; what is laid into it is placed from its upper left corner. The first one of a page follows `scrollTo`.
    Rect Scroll(Rect parent, float w, float h, float x, float y, bool isMain = true)
    {
        var scroll = UiKit.List(parent.Object, "List", new(w, h));
        scroll.Rect.Position = new(x, y);
        scrolls.Add(($"{tab}:{scrolls.Count}", scroll));
        if (isMain && !mainScroll)
            mainScroll = scroll;
        return scroll.Content;
    }

    /// 1 is the top of every list, 0 its end.
    public void DebugScrollAll(float to)
    {
        foreach (var (_, view) in scrolls)
            if (view)
                view.Vertical = to;
    }

    public string DebugScrollPositions() =>
        string.Concat(scrolls.Where(static one => one.View).Select(static one => $"{one.Key}={one.View.Vertical:0.00} "));
}
