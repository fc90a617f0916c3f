/*
 * Draws the sea's regions as a grid with the ship's own cell marked, and serves the Teleport
 * Compass as a picker. Build lays out the fixed parts; Refresh rewrites what changes, on events,
 * on showing and when Step sees the ship in another region. The field pick holds whoever waits for
 * an answer: PickDestination sets it before Show, and ShowMode makes the cells pressable while it
 * is set. OnCell answers with the region's index, OnHide with -1, and both clear pick before
 * calling it.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Chart;

/// The joined sea on paper: a cell for each region, the captain's ship in hers, and the bonus maps he holds.
/// The Teleport Compass asks it where to.
public sealed partial class SeaChart : GameWindow
{
    /// <summary>
    /// The grid grows to the left from RightEdge. Its vertical place follows from LowestBottom and
    /// HighestTop, as worked out in BuildCells.
    /// </summary>
    const float CellWidth = 190,
        CellHeight = 120,
        RightEdge = 520,
        LowestBottom = -192,
        HighestTop = 198;
    const string Home = "1-1";

    // csharpier-ignore
    static readonly Colour
        ink       = new(0.24f, 0.15f, 0.08f),
        pveTint   = new(0.78f, 0.85f, 0.68f, 0.9f),
        pvpTint   = new(0.88f, 0.7f, 0.58f, 0.9f),
        hereTint  = new(0.98f, 0.74f, 0.32f, 0.95f),
        gold      = new(0.98f, 0.86f, 0.5f),
        paper     = new(1, 0.97f, 0.9f),
        barRed    = new(0.35f, 0.1f, 0.08f),
        homeBlue  = new(0.12f, 0.3f, 0.75f),
        pvpRed    = new(0.72f, 0.12f, 0.08f),
        nameInk   = new(0.3f, 0.2f, 0.12f),
        footerInk = new(0.3f, 0.2f, 0.1f),
        pickInk   = new(0.1f, 0.25f, 0.45f),
        islesInk  = new(0.55f, 0.18f, 0.08f);

    /// <summary>
    /// Cells are disabled whenever no destination is being picked. White keeps their colours
    /// unchanged then, so that the chart reads the same.
    /// </summary>
    static readonly Tints cellTints = Tints.Default with
    {
        Hovered = new(1.1f, 1.1f, 1.1f),
        Pressed = new(0.85f, 0.85f, 0.85f),
        Disabled = Colour.White,
    };

    /// <summary>
    /// The parts of a cell that are needed after building: Refresh recolours the paper and writes
    /// the isles, ShowMode switches the button.
    /// </summary>
    sealed record Cell(SeaWorld.Region Region, Image Paper, Button Button, Label Isles);

    static SeaChart? instance;

    readonly List<Cell> cells = [];
    readonly Pace requests = new(2);
    SceneObject sheet = null!;
    /// <summary>
    /// Both lie at the same spot, and ShowMode leaves just one of them active.
    /// </summary>
    Line footer = null!,
        pickHint = null!;
    Rect token = null!;
    /// <summary>
    /// The region at the last Refresh, against which Step compares. Null when the ship is in none,
    /// or when there is no ship.
    /// </summary>
    SeaWorld.Region? here;
    /// <summary>
    /// Set only while somebody waits for a destination; null means the chart is just being read.
    /// </summary>
    Action<int>? pick;

    public static bool IsOpen => instance.OrNull()?.IsShown == true;

    protected override Vector2 WindowSize => new(1186, 676);
    protected override int Layer => Layers.SeaChart;
    protected override Vector2 Place => new(0, 20);

    /// One sails on with the chart open.
    protected override bool DimsGame => false;

    /// <summary>
    /// Asked again, it gives the chart that is already there. Without a screen or an active sea
    /// there is none, so callers must expect null.
    /// </summary>
    public static SeaChart? Create() =>
        App.Headless || !SeaWorld.Active ? null
        : instance ? instance
        : new SceneObject("SeaChart").Add<SeaChart>();

    public static void ToggleChart() => instance.OrNull()?.Toggle();

    public void Toggle() => ShowOrHide();

    /// Asks for a region. Answers its number, or -1 when the chart is closed without a choice.
    public static void PickDestination(Action<int> onPick)
    {
        if (instance.OrNull() is not { } chart)
        {
            // Without a chart the answer comes at once, before this method returns, so that the
            // caller doesn't wait for ever.
            onPick(-1);
            return;
        }
        // Must be set before Show, because ShowMode, called from OnShow, reads it to choose the
        // hint and to enable the cells.
        chart.pick = onPick;
        chart.Show();
    }

    protected override void OnCreate()
    {
        instance = this;
        // These events outlive the window. Each handler added here must be taken off in OnDestroy,
        // or a destroyed chart would go on being called.
        L10n.Changed += Refresh;
        KeyBindings.Changed += Refresh;
        CaptainProfile.SnapshotReceived += OnSnapshot;
        GuildIslands.LiveChanged += Refresh;
        Prepare();
    }

    protected override void OnDestroy()
    {
        L10n.Changed -= Refresh;
        KeyBindings.Changed -= Refresh;
        CaptainProfile.SnapshotReceived -= OnSnapshot;
        GuildIslands.LiveChanged -= Refresh;
        base.OnDestroy();
        // A chart that has since taken its place stays registered.
        if (instance == this)
            instance = null;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (KeyBindings.Pressed(Bind.SeaChart))
            Toggle();
    }

    protected override void Step()
    {
        // Refresh rewrites every cell, so it runs only when the ship has changed regions and not
        // at each step.
        if (Here() != here)
            Refresh();
    }

    protected override void OnShow()
    {
        ShowMode();
        Refresh();
        // The chart has already been drawn from what is known. A fresh snapshot is asked for only
        // as often as requests allows, and its arrival redraws through OnSnapshot.
        if (requests.Allows())
            CaptainProfile.Local.OrNull()?.RequestSnapshotServerRpc();
    }

    /// <summary>
    /// The given profile isn't used: Refresh reads CaptainProfile.LastSnapshot, so that must be up
    /// to date when the event is raised.
    /// </summary>
    void OnSnapshot(ProfileData profile) => Refresh();

    protected override void OnHide()
    {
        // Cleared before the call, so that an answer which starts a new pick doesn't have it wiped
        // afterwards. After a choice in OnCell it is already null and nobody is called.
        var asked = pick;
        pick = null;
        asked?.Invoke(-1);
    }

    /// <summary>
    /// Takes the region's index in SeaWorld.Regions, which is also what the caller gets.
    /// </summary>
    void OnCell(int region)
    {
        if (pick == null)
            return;
        Click();
        // Taken out before Hide, because OnHide would otherwise answer -1 ahead of the real
        // choice. The caller is told only once the chart has been hidden.
        var chosen = pick;
        pick = null;
        Hide();
        chosen(region);
    }

    void ShowMode()
    {
        footer.Label.Object.Active = pick == null;
        pickHint.Label.Object.Active = pick != null;
        foreach (var cell in cells)
            cell.Button.IsInteractive = pick != null;
    }

    /// <summary>
    /// Null when there is no ship of one's own, and then no cell is marked.
    /// </summary>
    static SeaWorld.Region? Here() => MapRuntime.LocalShip().OrNull() is { } ship ? SeaWorld.ZoneAt(ship.Position) : null;

    void Refresh()
    {
        if (!IsShown)
            return;
        here = Here();
        token.Object.Active = false; // an arena has no cell
        foreach (var cell in cells)
        {
            var isHere = cell.Region == here;
            cell.Paper.Colour =
                isHere ? hereTint
                : cell.Region.pve ? pveTint
                : pvpTint;
            cell.Isles.Text = IslesIn(cell.Region.code);
            if (!isHere)
                continue;
            token.Object.Active = true;
            // The token lies on the sheet, so it needs the position of the frame around the paper,
            // not of the paper inside it. The offset puts it near the upper left corner, 20 in
            // from each edge of a 190 by 120 cell.
            token.Position = cell.Paper.Object.Parent!.Rect!.Position + new Vector2(-75, 40);
        }
        WriteHints();
        RefreshBonus(ShipLoadout.Local.OrNull(), CaptainProfile.LastSnapshot);
    }

    /// "Guild isle [SALT] unclaimed": whose the islands there are, each owner once.
    static string IslesIn(string region)
    {
        // Two isles of one guild and a free one give that guild's tag once and "unclaimed" once.
        // No isles there, or no live data at all, gives an empty text, which blanks the label.
        var owners = (GuildIslands.Live?.islands ?? [])
            .Where(island => island.map == region)
            .Select(static island => island.ownerTag.Length > 0 ? $"[{island.ownerTag}]" : L10n.T("unclaimed"))
            .Distinct()
            .ToArray();
        return owners.Length > 0 ? $"{L10n.T("Guild isle")} {string.Join(' ', owners)}" : "";
    }

    /// <summary>
    /// Writes both lines, whichever is active, so ShowMode can switch between them without writing.
    /// The key's name is read afresh each time, since KeyBindings.Changed leads here through
    /// Refresh.
    /// </summary>
    void WriteHints()
    {
        var key = KeyBindings.Label(Bind.SeaChart);
        if (MobileControls.Active)
        {
            footer.Write("Sail off any edge of a map into the next");
            pickHint.Write("Teleport Compass: tap the map to sail to");
        }
        else
        {
            footer.Write("Sail off any edge of a map into the next   ·   {0} to close", key);
            pickHint.Write("Teleport Compass: click the map to sail to   ·   {0} to cancel", key);
        }
    }

    protected override void Build()
    {
        // Everything is placed from the middle of the screen, not of the plate.
        sheet = Rect.Make("Sheet", Plate.Object, default, -Place).Object;
        Image.Make("Parchment", sheet, HudArt.Get("chart_parchment"), paper, new(1160, 580), new(0, -22));
        BuildTitle();
        // The legend hangs below the grid, whose corner depends on how many rows and columns the
        // regions span.
        var corner = BuildCells();
        // Made without a position; Refresh puts it on a cell or hides it.
        token = UiKit.Picture(sheet, "You", HudArt.Get("chart_ship"), new(34)).Rect;
        BuildLegend(corner);
        footer = new Line(Words("", 18, footerInk, new(140, -264), new(780, 26)));
        pickHint = new Line(Words("", 22, pickInk, new(140, -264), new(780, 30)));
        BuildBonusColumn();
    }

    void BuildTitle()
    {
        var art = HudArt.Get("menu_titlebar", 30);
        // White lets the picture show in its own colours; without the picture the bar is plain
        // dark red.
        var bar = Image.Make("TitleBar", sheet, art, art == null ? barRed : Colour.White, new(940, 56), new(0, 310));
        HudArt.FitSliced(bar, 56);
        var title = UiKit.Text(bar.Object, "SEA CHART", LoginChrome.Heading, 30, gold, new(600, 44), TextPlace.Middle);
        (title.IsBold, title.Shadow) = (true, new DropShadow(Colour.Black.Faded(0.8f), new Vector2(1.5f, -1.5f)));
    }

    Label Words(string text, float size, Colour colour, Vector2 at, Vector2 box, TextPlace place = TextPlace.Middle)
    {
        var words = UiKit.Text(sheet, text, LoginChrome.Heading, size, colour, box, place);
        words.Rect.Position = at;
        return words;
    }

    /// Answers the grid's lower left corner.
    Vector2 BuildCells()
    {
        // The grid spans the lowest to the highest coordinates, so a gap between regions stays
        // empty. At least one region is needed, since Min and Max throw on an empty list.
        var regions = SeaWorld.Regions;
        var (left, right) = (regions.Min(static one => one.coord.x), regions.Max(static one => one.coord.x));
        var (bottom, top) = (regions.Min(static one => one.coord.y), regions.Max(static one => one.coord.y));
        // Four columns start at 520 - 4 * 190 = -240. Three rows from the highest top would end at
        // 198 - 360 = -162, so the corner goes down to -192; four rows end at 198 - 480 = -282 and
        // keep their top at 198.
        var corner = new Vector2(
            RightEdge - CellWidth * (right - left + 1),
            Math.Min(HighestTop - CellHeight * (top - bottom + 1), LowestBottom)
        );
        for (var i = 0; i < regions.Count; i++)
        {
            var (x, y) = regions[i].coord;
            // Positions are centres, hence the half: the lowest cell at the left is centred 95
            // right of the corner and 60 above it. The index i goes along as the answer of this
            // cell.
            cells.Add(MakeCell(regions[i], i, corner + new Vector2((x - left + 0.5f) * CellWidth, (y - bottom + 0.5f) * CellHeight)));
        }
        return corner;
    }

    Cell MakeCell(SeaWorld.Region region, int index, Vector2 at)
    {
        var frame = Image.Make("Cell_" + region.code, sheet, null, ink, new(CellWidth, CellHeight), at);
        // The paper is 4 smaller each way than the ink frame beneath, which leaves a border of 2
        // all round.
        var ground = Image.Make("Paper", frame.Object, null, pveTint, new(CellWidth - 4, CellHeight - 4));
        ground.IsTarget = true;
        var button = ground.Object.Add<Button>();
        button.Tints = cellTints;
        // The index is this call's own parameter, so each cell's handler keeps its own number.
        button.Clicked += () => OnCell(index);
        // A region without such a texture keeps plain paper.
        if (GameContent.Load<Texture>(region.def.contentKey + " ink") is { } coasts)
            Image.Make("Coasts", frame.Object, null, Colour.White, new(CellWidth - 4, CellHeight - 4)).Texture = coasts;
        var code = UiKit.Words(frame.Object, region.code, LoginChrome.Heading, 38, ink, new(CellWidth, 44), TextPlace.Middle);
        (code.IsBold, code.Rect.Position, code.Outline) = (true, new(0, 14), new Outline(paper.Faded(0.55f), 2));
        var name = UiKit.Text(
            frame.Object,
            region.def.displayName,
            LoginChrome.Heading,
            17,
            nameInk,
            new(CellWidth - 8, 24),
            TextPlace.Middle
        );
        (name.Rect.Position, name.Outline) = (new(0, -28), new Outline(paper.Faded(0.55f), 2));
        var isles = UiKit.Words(frame.Object, "", LoginChrome.Strong, 17, islesInk, new(CellWidth - 8, 22), TextPlace.Middle);
        (isles.Rect.Position, isles.Outline) = (new(0, -48), new Outline(paper.Faded(0.55f), 2));
        // The home harbour's badge goes first, so that region shows H whether or not captains can
        // fight there. Other PvE regions get no badge.
        if (region.code == Home)
            Badge(frame.Object, "H", homeBlue, new(82, 49), new(22, 18), 13);
        else if (!region.pve)
            Badge(frame.Object, "PvP", pvpRed, new(75, 49), new(36, 18), 13);
        return new(region, ground, button, isles);
    }

    static void Badge(SceneObject parent, string text, Colour colour, Vector2 at, Vector2 size, float letters)
    {
        var badge = Image.Make("Badge", parent, null, colour, size, at);
        badge.Radius = 3;
        UiKit.Words(badge.Object, text, LoginChrome.Heading, letters, Colour.White, size, TextPlace.Middle);
    }

    void BuildLegend(Vector2 corner)
    {
        // csharpier-ignore
        (Colour Swatch, string Badge, Colour BadgeColour, string Label, float X, float Width)[] entries =
        [
            (pveTint,  "",    default,  "PvE waters",           0, 130),
            (pvpTint,  "PvP", pvpRed,   "Captains can fight", 168, 198),
            (pveTint,  "H",   homeBlue, "Home harbour",       404, 158),
            (hereTint, "",    default,  "You are here",       600, 140),
        ];
        foreach (var entry in entries)
        {
            var (swatch, badge, badgeColour, label, left, width) = entry;
            // Each entry's X counts from the grid's left edge, and the whole row is centred 26
            // below the grid.
            var (x, y, size) = (corner.X + left, corner.Y - 26, new Vector2(28, 20));
            Image.Make("Rim", sheet, null, ink, size + new Vector2(3), new(x + 13, y));
            // The cell tints are slightly see-through, and the dark rim beneath would dull them,
            // so the swatch is made opaque.
            var patch = Image.Make("Swatch", sheet, null, swatch with { A = 1 }, size, new(x + 13, y));
            if (badge.Length > 0)
                Badge(patch.Object, badge, badgeColour, default, size, 13);
            // The position is the box's centre, hence half the width: the first label is centred
            // at 36 + 65 = 101, so its box begins at 36, clear of the swatch that ends at 27.
            Words(label, 16, ink, new(x + 36 + width / 2, y), new(width, 22), TextPlace.MiddleLeft);
        }
    }
}
