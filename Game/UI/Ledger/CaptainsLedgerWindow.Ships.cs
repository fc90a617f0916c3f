/*
 * Builds the page on which hull designs are looked at. BuildShips creates the parts in one pass
 * from a profile and the chosen design, and FitShips then places those that depend on the screen's
 * size. TickShips refits them when that size changes and lets the arrow keys step along the rail,
 * which rebuilds the page. selectedDesign is the hull looked at and may differ from the profile's
 * activeDesign, the one sailed. Rects from the last build are kept in fields, so a build has to
 * set or clear them before FitShips reads them.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;
using LabelText = Harrowdeep.Engine.Label;

namespace Harrowdeep.UI.Ledger;

/// The drydock: the hull one chose turns on her blocks, her values beside her, all others on a rail below.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Units are those of the dock's extent. PlateHigh and PlateWide are sizes before FitShips
    /// scales the plate.
    /// </summary>
    const float RailHigh = 236,
        RailY = 12,
        PlateWide = 480,
        PlateHigh = 548,
        PlateEdge = 44,
        BelowClose = 110,
        HullLeft = 70;
    const float PaintedShape = 16f / 9,
        PaintedHigh = 1.44f; // its height for a unit of the hull's picture

    /// Where the blocks are in the painting, from its upper left.
    static readonly Vector2 blocks = new(0.338f, 0.68f);
    static readonly Colour topShade = new(0.02f, 0.02f, 0.03f, 0.5f),
        lowShade = new(0.02f, 0.02f, 0.03f, 0.82f);

    /// <summary>
    /// Stays as it is until a hull is picked or ChooseSailedDesign replaces it with the one sailed.
    /// </summary>
    string selectedDesign = "elite_1";
    /// <summary>
    /// False from SelectDesign until the page has next been built, so that opening the page doesn't
    /// overwrite the hull asked for.
    /// </summary>
    bool sailedNextTime = true;
    /// <summary>
    /// Set by the builders, read by FitShips. hullHint stays null when the ship is a flat picture.
    /// </summary>
    Rect? shipPlate,
        slip,
        hull,
        hullShade,
        hullHint;
    /// <summary>
    /// The extent FitShips last worked for; zero forces it to work again.
    /// </summary>
    Vector2 shipsFit;

    /// Opening the page shows the ship one sails, unless somebody has just asked for another one.
    void ChooseSailedDesign()
    {
        // Open calls this before it assigns tab, so tab is still the page seen last. If that was
        // this page already, the hull looked at is kept.
        if (tab != Tab.Ships && sailedNextTime && snap is { activeDesign.Length: > 0 } profile)
            selectedDesign = profile.activeDesign;
        railFollows = true;
    }

    public void SelectDesign(string id)
    {
        selectedDesign = id;
        sailedNextTime = false;
        railFollows = true;
        if (IsOpen)
            Rebuild();
    }

    void BuildShips(ProfileData p)
    {
        sailedNextTime = true;
        // The first is the hull on show, the second the one sailed; the plate gets both.
        var (design, now) = (DesignCatalog.Get(selectedDesign), DesignCatalog.Get(p.activeDesign));
        slip = Backdrop("shipyard_drydock", Colour.White);
        DockBand(true, 190, topShade);
        DockBand(false, 330, lowShade);
        BuildDockShip(design);
        var shade = Img(EnsureDock(), Glow, Colour.Black.Faded(0.75f), 900, 330);
        shade.KeepsAspect = false;
        shade.Rect.Pin(0, 1, new(330, -90));
        DockTitle("Shipyard", "The drydock  ·  choose the hull you sail");
        BuildProgress(p, now);
        BuildDockPlate(p, design, now);
        BuildDockRail(p);
        DockNotice(0, new(-PlateWide / 2, RailY + RailHigh + 14), 560);
        DockClose("Leave the drydock  (Esc)");
        // The rects are new but the screen may be as large as before. Without this reset FitShips
        // would take them for placed and return.
        shipsFit = default;
        FitShips();
    }

    /// What she is called now, and how far the next hull is.
    void BuildProgress(ProfileData p, DesignDef now)
    {
        var plate = Card(EnsureDock(), "Progress", 480, 92);
        plate.Colour = plate.Colour with { A = 0.7f };
        var box = Corner(plate.Rect, 56, -150);
        var sailing = L10n.F("Sailing  <color=#9DE8F0>{0}</color>   ·   elite {1}", L10n.T(now.Name), p.eliteLevel);
        Shadow(Label(box, sailing, Heading, 20, Foam, 0, 24, 440));
        // The lowest elite level above the captain's own: at level 4, with hulls for 3, 6 and 9,
        // the one for 6. It is null once none is left.
        var next = DesignCatalog
            .All.Where(design => design.Kind == DesignKind.Elite && design.EliteLevel > p.eliteLevel)
            .MinBy(static design => design.EliteLevel);
        if (next == null)
        {
            Label(box, "Every elite hull is open to you", Italic, 19, Good, 0, -14, 440);
            return;
        }
        var needed = EconomyCatalog.ElpFor(next.EliteLevel);
        // Measured from zero points, not from the start of the present level: 300 of 1200 gives
        // 25%.
        var share = Share(p.elitePoints, needed);
        var ahead = L10n.F("Next hull: {0}  ·  {1:0}% of elite {2}", L10n.T(next.Name), 100 * share, next.EliteLevel);
        Label(box, ahead, Body, 18, paper, 0, -3, 440);
        ThinBar(box, 0, -28, 440, share, Teal);
        Tip(plate, L10n.F("{0:N0} / {1:N0} elite points to elite {2}", p.elitePoints, needed, next.EliteLevel));
    }

    /// She turns in three dimensions, or is a flat picture where her model is missing.
    void BuildDockShip(DesignDef design)
    {
        hullShade = Img(EnsureDock(), Glow, Colour.Black.Faded(0.6f), 820, 150).Rect;
        hullShade.Object.Get<Image>()!.KeepsAspect = false;
        hull = Rect.Make("Slip", EnsureDock().Object);
        hull.Object.Add<SoftClip>().Softness = new(60, 30); // brought close, she reaches beyond
        var picture = Image.Make("Hull", hull.Object, null, Colour.White);
        picture.Rect.Stretch();
        picture.IsTarget = true;
        // The hint of the last build must not reach FitShips if this design has no model and the
        // method returns early.
        hullHint = null;
        // False means no model can be shown. The picture then takes the flat sprite at its own
        // proportions, and gets neither the spin nor the hint.
        if (!DesignTurntable.Show(picture, design.Id))
        {
            (picture.Sprite, picture.KeepsAspect) = (DesignSprite(design.Id), true);
            return;
        }
        picture.Object.Add<DockSpin>();
        var told = MobileControls.Active ? "drag to turn" : "drag to turn  ·  wheel to zoom  ·  ← → next hull";
        var hint = Label(EnsureDock(), told, Italic, 18, paper, 0, 0, 640, TextPlace.Middle);
        Shadow(hint);
        (hullHint, underNotice) = (hint.Rect, hint);
    }

    /// A thin bar whose middle lies there.
    static void ThinBar(Rect parent, float x, float y, float width, float share, Colour colour) =>
        new HudBar("Fill", parent.Object, colour, new(width, 12), new(x, y)) { Rim = goldLine }.Amount = share;

    /// <summary>
    /// At least 1 is divided by, so a need of zero gives no division by zero, and the result stays
    /// between 0 and 1: 50 of 200 is 0.25, 300 of 200 is 1.
    /// </summary>
    static float Share(long held, long needed) => Math.Clamp(held / (float)Math.Max(1, needed), 0, 1);

    void TickShips()
    {
        FitShips();
        // Has to follow FitShips, which sets X without Aside whenever it refits.
        if (shipPlate)
            shipPlate.Position = shipPlate.Position with { X = Aside - PlateEdge };
        // While somebody types, the arrow keys belong to the text.
        if (snap is not { } profile || KeyBindings.Typing)
            return;
        // Both keys in one frame cancel each other out.
        var step = (Input.WasPressed(Key.RightArrow) ? 1 : 0) - (Input.WasPressed(Key.LeftArrow) ? 1 : 0);
        if (step == 0)
            return;
        var order = RailOrder(profile).ToArray();
        var at = Array.FindIndex(order, design => design.Id == selectedDesign);
        // The ends hold instead of wrapping: of five hulls, right at index 4 stays at 4. A
        // selected hull that isn't in the order gives -1, and either key then leads to the first.
        selectedDesign = order[Math.Clamp(at + step, 0, order.Length - 1)].Id;
        railFollows = true;
        Click();
        Rebuild();
    }

    /// The plate takes the room between the cross and the rail, the hull what is left beside it.
    void FitShips()
    {
        if (!shipPlate || !hull)
            return;
        var room = EnsureDock().Extent;
        if (room == shipsFit)
            return;
        shipsFit = room;
        // The plate's lower and upper limit, counted from the bottom: 256 and 970 on a screen 1080
        // high.
        var (low, high) = (RailY + RailHigh + 8, room.Y - BelowClose);
        // There 714 / 548 would be 1.30 and is held at 1.25. Under 0.7 the plate shrinks no
        // further, even if the room is smaller.
        var scale = Math.Clamp((high - low) / PlateHigh, 0.7f, 1.25f);
        shipPlate.Scale = new(scale);
        shipPlate.Position = new(-PlateEdge, (low + high) / 2);
        // What is left of the scaled plate and above the rail: on 1920 by 1080 with scale 1.25
        // that is 1206 by 798.
        var free = new Vector2(room.X - PlateWide * scale - PlateEdge - HullLeft, room.Y - low - 26);
        hull.Tie(0, 0, new(HullLeft, low + 26)).Size = free;
        var middle = HullLeft + free.X / 2;
        if (hullHint)
            hullHint.Pin(0, 0, new(middle, low + 14));
        // The turntable tells where in this room the ship's floor lies and how large she is; dock
        // and shadow follow from it.
        var (floor, size) = DesignTurntable.FloorIn(free);
        FitSlip(room, new(middle, low + 26 + floor), size);
    }

    /// The painted dock grows with the hull and lies so that she stands on its blocks.
    void FitSlip(Vector2 room, Vector2 floor, float size)
    {
        var high = PaintedHigh * size;
        // The painting must reach every edge of the screen from the blocks outward. 32% of its
        // height lies below them and 68% above, so a floor at 400 of 1080 needs max(400 / 0.32,
        // 680 / 0.68) = 1250.
        high = Math.Max(high, Math.Max(floor.Y / (1 - blocks.Y), (room.Y - floor.Y) / blocks.Y));
        // The same to the left and right, as a width turned into a height by the painting's shape.
        high = Math.Max(high, Math.Max(floor.X / blocks.X, (room.X - floor.X) / (1 - blocks.X)) / PaintedShape);
        var painted = new Vector2(high * PaintedShape, high);
        // blocks counts from the top but the screen from the bottom, hence 1 - blocks.Y. The lower
        // left corner is moved so that the blocks meet the floor point.
        if (slip)
            slip.Tie(0, 0, floor - painted * new Vector2(blocks.X, 1 - blocks.Y)).Size = painted;
        if (!hullShade)
            return;
        hullShade.Size = new(1.05f * size, 0.2f * size);
        hullShade.Pin(0, 0, floor);
    }
}
