/*
 * Draws the plate beside the dock that sets the chosen hull against the one now sailed.
 * BuildDockPlate works out each figure for both hulls and passes the value and the difference to
 * Row, which moves y down for the next one. BuildLaunch then fills the foot of the plate with a
 * button, a note or the progress towards the hull, depending on who may sail it.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// What the chosen hull is worth, against the one that is sailed.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Changes are shown with one decimal at most, so anything smaller than 0.05 would read as a
    /// change of 0 and is left out.
    /// </summary>
    const float RowStep = 42,
        LeastDifference = 0.05f;

    static readonly Colour rowShade = Colour.Black.Faded(0.28f),
        rowKey = new(0.79f, 0.84f, 0.85f);

    /// <summary>
    /// Lifts slower designs to the common player speed. Both hulls go through it, so two designs
    /// below that speed show no difference.
    /// </summary>
    static float DesignKn(DesignDef design) => Math.Max(design.SpeedKn, DesignCatalog.PlayerSpeedKn);

    void BuildDockPlate(ProfileData p, DesignDef design, DesignDef now)
    {
        var plate = Fill(EnsureDock(), "Plate", Colour.White, PlateWide, PlateHigh);
        UiStyle.Window(plate, 16);
        (plate.IsTarget, shipPlate) = (true, plate.Rect);
        var box = plate.Rect;
        (box.Anchor, box.Pivot) = (new(1, 0), new(1, 0.5f));
        var (look, isNow) = (LookOf(design.Kind), design == now);
        Label(box, KindLine(design), Heading, 17, Gold, 0, 246, 440, TextPlace.Middle);
        Shadow(Label(box, design.Name, Heading, 38, look.Colour, 0, 210, 440, TextPlace.Middle));
        Note(box, PieceTranslator.Translate(design.Description), Body, 19, Foam, 0, 143, 430, 76, TextPlace.Middle).SmallestSize = 15;
        Img(box, S("Login/T_LoginDivider"), Colour.White.Faded(0.8f), 420, 15, 0, 94);
        var against = isNow ? L10n.T("The ship you sail now") : L10n.F("Against your {0}", L10n.T(now.Name));
        Label(box, against, Italic, 18, Muted, 0, 74, 430, TextPlace.Middle);

        // Five rows, 42 apart, run from 42 down to -126, which keeps them clear of the launch area
        // at -218.
        var y = 42f;
        // Both bonuses are taken at the captain's present elite level, so the difference comes
        // from the hulls alone.
        var (bonus, bonusNow) = (100 * design.DamageBonus(p.eliteLevel), 100 * now.DamageBonus(p.eliteLevel));
        Row(box, "Damage", Percent(bonus, "0.#"), bonus - bonusNow, "%", isNow, ref y);
        var (most, mostNow) = (EconomyCatalog.MaxHp(p, design), EconomyCatalog.MaxHp(p, now));
        Row(box, "Hull", Short((long)most), most - mostNow, "", isNow, ref y);
        // Fractions are turned into percentage points before they are compared: 0.25 against 0.10
        // shows as +25% with a change of +15%.
        Row(box, "Vs event ships", Percent(100 * design.VsEvent, "0"), 100 * (design.VsEvent - now.VsEvent), "%", isNow, ref y);
        Row(box, "Top speed", L10n.F("{0:0} kn", DesignKn(design)), DesignKn(design) - DesignKn(now), "kn", isNow, ref y);
        var ammo = LoadoutCatalog.IndexOf(design.AmmoAffinity);
        var affinity = ammo < 0 ? "-" : $"{Percent(100 * design.AmmoBonus, "0")} {L10n.T(LoadoutCatalog.All[ammo].Name)}";
        // Ammunition kinds cannot be subtracted, so the row is marked as standing alone and gets
        // the full width. A negative index shows a dash.
        Row(box, "Ammo affinity", affinity, 0, "", true, ref y);
        BuildLaunch(box, p, design, isNow);
    }

    static string KindLine(DesignDef design) =>
        design.Kind switch
        {
            DesignKind.Admin => "ADMIN FLAGSHIP  ·  KEEPERS ONLY",
            DesignKind.Event => "EVENT DESIGN  ·  WON, NEVER SOLD",
            _ => design.EliteLevel >= 1 ? L10n.F("ELITE DESIGN  ·  ELITE {0}", design.EliteLevel) : "ELITE DESIGN  ·  YOUR FIRST HULL",
        };

    /// <summary>
    /// Expects a value already multiplied by 100. Zero and below become a dash, so 12.5 reads
    /// "+12.5%" and 0 reads "-".
    /// </summary>
    static string Percent(float value, string format) => value > 0 ? $"+{value.ToString(format)}%" : "-";

    /// A fact, and by how much it would change.
    static void Row(Rect parent, string key, string value, float difference, string unit, bool isAlone, ref float y)
    {
        var strip = Fill(parent, "Row", rowShade, 432, 37, 0, y);
        strip.Radius = 6;
        // Moved before the early return below, so that rows without a change also leave room for
        // the next.
        y -= RowStep;
        var differs = !isAlone && Math.Abs(difference) >= LeastDifference;
        Label(strip.Rect, key, Body, 19, rowKey, -106, 0, 196);
        // A row with a change gives up 96 of its width to make room for it at the right edge.
        var room = differs ? 130 : 226;
        var told = Names(strip.Rect, value, Heading, 20, Foam, differs ? 36 : 98, 0, room, TextPlace.MiddleRight);
        (told.Wraps, told.Rect.Size) = (true, new(room, 37));
        if (!differs)
            return;
        var size = Math.Abs(difference);
        // The unit picks the format: none for shortened whole numbers, percent with one decimal,
        // anything else as knots. The size has no sign; that is added below.
        var change = unit switch
        {
            "" => Short((long)Math.Round(size)),
            "%" => $"{size:0.#}%",
            _ => L10n.F("{0:0} kn", size),
        };
        // Zero has already returned above, so what is not positive is a loss. Green for more holds
        // because a higher figure is better in each compared row.
        var (sign, colour) = difference > 0 ? ("+", Good) : ("-", Bad);
        Shadow(Names(strip.Rect, sign + change, Heading, 18, colour, 161, 0, 94, TextPlace.MiddleRight));
    }

    /// <summary>
    /// The cases are tested in order: the sailed hull, then any owned one, then unowned hulls that
    /// are not elite, and last the elite ones still to be reached. Ownership comes before kind, so
    /// an owned event or admin hull can be launched too.
    /// </summary>
    void BuildLaunch(Rect box, ProfileData p, DesignDef design, bool isNow)
    {
        const float y = -218;
        if (isNow)
            Shadow(Label(box, "You are sailing this hull", Heading, 24, Good, 0, y, 430, TextPlace.Middle));
        else if (DesignCatalog.Owned(p, design.Id))
            Btn(
                box,
                "Launch this hull",
                340,
                62,
                0,
                y,
                () =>
                {
                    Order(ShopOp.EquipDesign, design.Id);
                    Burst(box, GoldHi, 22);
                },
                size: 24,
                kind: UiStyle.Kind.Primary
            );
        else if (design.Kind != DesignKind.Elite)
        {
            var whose = design.Kind == DesignKind.Admin ? "For the realm's keepers only" : "Won in events and rankings";
            Label(box, whose, Italic, 21, LookOf(design.Kind).Colour, 0, y, 430, TextPlace.Middle);
        }
        else
        {
            var needed = EconomyCatalog.ElpFor(design.EliteLevel);
            Label(box, L10n.F("On the stocks  ·  reach elite {0}", design.EliteLevel), Heading, 21, Bad, 0, y + 28, 430, TextPlace.Middle);
            ThinBar(box, 0, y + 2, 380, Share(p.elitePoints, needed), Teal);
            Label(box, L10n.F("{0:N0} / {1:N0} elite points", p.elitePoints, needed), Body, 18, paper, 0, y - 22, 430, TextPlace.Middle);
        }
    }
}
