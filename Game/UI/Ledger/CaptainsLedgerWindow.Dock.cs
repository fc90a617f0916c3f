using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;
using LabelText = Harrowdeep.Engine.Label;

namespace Harrowdeep.UI.Ledger;

/// Shipyard and shop fill the whole screen: they lie on a layer of their own instead of in the book.
public sealed partial class CaptainsLedgerWindow
{
    static readonly Colour night = new(0.02f, 0.03f, 0.04f);

    Rect? dock;
    Image? backdrop;
    string backdropName = "";
    Task backdropComes = Task.CompletedTask;
    CanvasGroup? dockNotice;
    LabelText? dockNoticeText,
        underNotice; // makes room for it

    /// Nothing is being read that the page still lacks.
    internal bool IsPainted => !backdrop;

    /// One of the pages that fill the screen.
    bool Dock => tab is Tab.Ships or Tab.Foundry;

    Rect EnsureDock() => dock = dock.OrNull() ?? Rect.Make("Drydock", windowLayer.Object).Stretch();

    void ClearDock()
    {
        if (!dock)
            return;
        KeepRail();
        foreach (var old in dock.Object.Children.ToArray())
            old.Destroy();
        (dockNotice, dockNoticeText, underNotice) = (null, null, null);
    }

    void TickDock()
    {
        var layer = EnsureDock();
        if (layer.Object.Active != Dock)
            layer.Object.Active = Dock;
        if (plate.Object.Active == Dock)
            plate.Object.Active = !Dock;
        if (!DockOpen)
            return;
        if (backdrop)
            ShowBackdrop();
        FitShopBody();
        if (dockNotice)
            dockNotice.Alpha = resultGroup.Alpha;
        if (underNotice)
            underNotice.Alpha = 1 - resultGroup.Alpha;
        if (dockNoticeText)
            (dockNoticeText.Text, dockNoticeText.Colour) = (resultText.Text, resultText.Colour);
        if (tab == Tab.Ships)
            TickShips();
    }

    /// An opaque picture over the whole layer: nothing behind it is pressed. Such a large one is read while frames go on.
    Rect Backdrop(string picture, Colour tint)
    {
        var back = Image.Make("Backdrop", EnsureDock().Object, null, night);
        back.Rect.Stretch();
        back.IsTarget = true;
        var painting = Image.Make("Painting", back.Object, null, tint);
        painting.Rect.Stretch();
        (painting.Covers, painting.Enabled) = (true, false);
        (backdrop, backdropName, backdropComes) = (painting, picture, GameRes.Prepare("HudV3/" + picture));
        ShowBackdrop();
        return painting.Rect;
    }

    void ShowBackdrop()
    {
        if (!backdrop || !backdropComes.IsCompleted)
            return;
        backdrop.Sprite = HudArt.Get(backdropName);
        backdrop.Enabled = backdrop.Sprite;
        if (backdrop.Enabled)
            backdrop.Object.Parent!.Get<Image>()!.Alpha = 0; // still met by the pointer
        backdrop = null;
    }

    /// A dark edge behind titles or tiles.
    void DockBand(bool isTop, float height, Colour colour)
    {
        var (edge, layer) = (isTop ? 1f : 0f, EnsureDock());
        var strip = Image.Make("Band", layer.Object, null, colour);
        (strip.Rect.AnchorMin, strip.Rect.AnchorMax, strip.Rect.Pivot) = (new(0, edge), new(1, edge), new(0.5f, edge));
        (strip.Rect.Size, strip.Rect.Position) = (new(0, height), default);
        if (isTop)
            strip.LowerColour = colour with { A = 0.01f };
        else
            (strip.Colour, strip.LowerColour) = (colour with { A = 0.01f }, colour);
    }

    /// The answers of the server, where the book's own plate is hidden.
    void DockNotice(float anchorY, Vector2 at, float width)
    {
        var back = Image.Make("Notice", EnsureDock().Object, null, new(0.07f, 0.045f, 0.03f, 0.92f), new(width, 48));
        back.Rect.Tie(0.5f, anchorY, at);
        Framed(back);
        dockNotice = back.Object.Add<CanvasGroup>();
        (dockNotice.Alpha, dockNotice.CatchesPointer) = (0, false);
        dockNoticeText = Note(back.Rect, "", Heading, 19, Good, 0, 0, width - 20, 44);
        dockNoticeText.SmallestSize = 13;
    }

    void DockClose(string tip)
    {
        var close = UiKit.Sign(EnsureDock().Object, "Close", HudArt.Get("menu_close"), new(56), Close);
        close.Rect.Tie(1, 1, new(-48, -44));
        Hover(close.Rect, 1.08f);
        Tip(close.Face!, KeyHint.Escape(tip));
        TouchPad.Add(close.Rect, new(100));
    }

    /// Crest, name and a line below it, in the layer's upper left corner.
    LabelText DockTitle(string name, string told)
    {
        var corner = Corner(Rect.Make("Title", EnsureDock().Object, new(720, 110)), 56, -34);
        Corner(Img(corner, LoginChrome.Sprite("T_LoginCrest"), Colour.White, 92, 92).Rect, 0, 0);
        var heading = Label(corner, name, Heading, 54, GoldHi, 0, 0, 600);
        Corner(heading.Rect, 108, -2);
        Shadow(heading);
        var below = Label(corner, told, Italic, 21, paper, 0, 0, 620);
        Corner(below.Rect, 110, -66);
        Shadow(below);
        return below;
    }
}
