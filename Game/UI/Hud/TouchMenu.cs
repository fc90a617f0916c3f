/*
 * Shows a panel of tiles over a darkened screen, from which the captain's windows are opened.
 * Create builds everything once, hidden, from the entries it is given; Toggle lays the tiles out
 * afresh and shows them. A tap closes the menu before it runs the entry's action. OpenWindows is
 * told of each opening and closing and is handed Close, so that it can shut the menu as well.
 */
using Harrowdeep.Combat;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// A tile for each of the captain's windows.
public sealed class TouchMenu : Component
{
    /// `Show` decides, each time the menu opens, whether a tile is there.
    public sealed record Entry(string Icon, string Label, Action Click, Func<bool>? Show = null, bool Special = false);

    const int Order = Layers.TouchMenu,
        Columns = 4;
    const float BelowMiddle = -20,
        Around = 40;

    static readonly Vector2 tileSize = new(250, 190),
        step = new(272, 212);
    static readonly Colour titleInk = new(1, 0.88f, 0.58f);

    /// <summary>
    /// Runs parallel to entries: tile i belongs to entry i, hidden or not. Layout depends on that.
    /// </summary>
    readonly List<Rect> tiles = [];
    Entry[] entries = [];
    Canvas canvas = null!;
    Rect panel = null!;

    public static TouchMenu? Instance { get; private set; }
    public static bool IsOpen => Instance && Instance.canvas.Object.Active;

    public IReadOnlyList<Rect> Tiles => tiles;

    /// Takes the place of the one before.
    public static TouchMenu Create(Entry[] entries)
    {
        if (Instance)
            Instance.Object.Destroy();
        var menu = new SceneObject("TouchMenu").Add<TouchMenu>();
        // Must be set before Build, which makes one tile for each entry.
        menu.entries = entries;
        menu.Build();
        return Instance = menu;
    }

    protected override void OnDestroy()
    {
        OpenWindows.Closed(this);
        // The menu that was replaced may be destroyed after its successor has taken over Instance,
        // and must not wipe that out.
        if (Instance == this)
            Instance = null;
    }

    void Build()
    {
        canvas = HudCanvas.Make("TouchMenuCanvas", Order, Object);
        var back = Image.Make("Backdrop", canvas.Object, null, Colour.Black.Faded(0.55f));
        back.Rect.Stretch();
        back.IsTarget = true;
        back.Object.Add<HudPointer>().Click = Close;
        var plate = Image.Make("Panel", canvas.Object, null, Colour.White, new(1060, 600), new(0, BelowMiddle));
        // Catches clicks between the tiles, which would otherwise fall through to the backdrop and
        // close the menu.
        plate.IsTarget = true;
        UiStyle.Window(plate, 26);
        panel = plate.Rect;
        Label.Make(plate.Object, "Menu", LoginChrome.Heading, 40, titleInk, TextPlace.Middle, new(400, 50)).Rect.Pin(0.5f, 1, new(0, -40));
        var cross = Image.Make("Close", plate.Object, HudArt.Get("menu_close"), Colour.White, new(64));
        (cross.IsTarget, cross.KeepsAspect) = (true, true);
        cross.Rect.Tie(1, 1, new(-16, -12));
        cross.Object.Add<HudPointer>().Click = Close;
        TouchPad.Add(cross.Rect, new(100));
        foreach (var entry in entries)
            tiles.Add(Tile(entry));
        canvas.Object.Active = false;
    }

    /// <summary>
    /// Makes the tile without a place; Layout gives it one at every opening. Where there is no
    /// picture, the label is larger and moves to the middle.
    /// </summary>
    Rect Tile(Entry entry)
    {
        var face = Image.Make("Tile_" + entry.Icon, panel.Object, null, Colour.White, tileSize);
        face.IsTarget = true;
        face.Rect.Anchor = new(0.5f, 1);
        face.Object.Add<Button>().Clicked += () => Tap(entry);
        UiStyle.Button(face, entry.Special ? UiStyle.Kind.Danger : UiStyle.Kind.Normal, 18);
        var picture = HudArt.Get(entry.Icon);
        if (picture != null)
            Image.Make("Icon", face.Object, picture, Colour.White, new(104), new(0, 24)).KeepsAspect = true;
        var label = Label.Make(
            face.Object,
            entry.Label,
            LoginChrome.Heading,
            picture != null ? 22 : 28,
            UiStyle.ButtonText,
            TextPlace.Middle,
            new(234, 40),
            new(0, picture != null ? -62 : 0)
        );
        label.SmallestSize = 15;
        return face.Rect;
    }

    void Layout()
    {
        List<Rect> shown = [];
        for (var i = 0; i < tiles.Count; i++)
        {
            // A missing Show gives null, which is not false, so the tile is there.
            tiles[i].Object.Active = entries[i].Show?.Invoke() != false;
            if (tiles[i].Object.Active)
                shown.Add(tiles[i]);
        }
        // Rounded up to whole rows: 12 tiles make 3, and 13 make 4. With none, the panel keeps the
        // height of one row.
        var rows = Math.Max(1, (shown.Count + Columns - 1) / Columns);
        // Four rows need 4 * 190 + 3 * 22 + 120 = 946. The width holds four tiles, 3 * 272 + 250 =
        // 1066, and 30 on either side.
        panel.Size = new(1126, rows * tileSize.Y + (rows - 1) * (step.Y - tileSize.Y) + 120);
        // A fourth row is more than small screens have room for.
        var room = canvas.Extent;
        // Shrinks the panel where needed but never enlarges it: 946 on a canvas 720 high gives 680
        // / 946, about 0.72. A shrunk panel is centred, as it has no height to spare for sitting
        // lower.
        panel.Scale = new(Math.Min(1, Math.Min((room.Y - Around) / panel.Size.Y, (room.X - Around) / panel.Size.X)));
        panel.Position = new(0, panel.Scale.Y < 1 ? 0 : BelowMiddle);
        for (var k = 0; k < shown.Count; k++)
        {
            var (row, column) = Math.DivRem(k, Columns);
            // A last row that is not full is centred by its own count: a full row stands at -408,
            // -136, 136 and 408, while a 13th tile stands alone at 0.
            var inRow = Math.Min(Columns, shown.Count - Columns * row);
            shown[k].Position = new((column - (inRow - 1) / 2f) * step.X, -191 - step.Y * row);
        }
    }

    public void Toggle()
    {
        if (canvas.Object.Active)
        {
            Close();
            return;
        }
        // Laid out before it is shown. Show is asked only now, so a right gained while the menu is
        // open appears at the next opening.
        Layout();
        canvas.Object.Active = true;
        OpenWindows.Opened(this, Close, Order);
    }

    public void Close()
    {
        canvas.Object.Active = false;
        OpenWindows.Closed(this);
    }

    /// Closed first, so that it covers nothing of what opens.
    void Tap(Entry entry)
    {
        Close();
        entry.Click();
        CombatAudio.Ensure().PlayImpact(2.4f, 0.1f);
    }

    public void DebugTap(int i)
    {
        // The index counts entries, hidden ones included, and not the tiles on screen. One out of
        // range does nothing.
        if (i >= 0 && i < entries.Length)
            Tap(entries[i]);
    }
}
