/*
 * Shows a plate for the ship the captain is attacking and, beside it, a column for ships that hit
 * him in the last ten seconds. ReportHit turns the place of a shot into a ship and stamps the time
 * in the static Attackers, which is shared by the whole class and outlives the component.
 * OnLateUpdate then works in a fixed order: the target, the list of attackers, the step aside from
 * event cards, the count of plates that fit, and the plates themselves. The later steps depend on
 * that order, because they read the shown and most left by the earlier ones.
 */
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Login;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// Whom the captain fights, and who has hit him lately: a plate for each, with portrait and hull.
[Order(533)]
public sealed class TargetPlates : Component
{
    const int MostAttackers = 3;
    const double Remembered = 10,
        SunkShown = 1.5;
    const float ShooterWithin = 30,
        Step = 72,
        Aside = 162;
    const float Gap = 12;
    const float StepsAsideBy = 1200; // units a second

    static readonly Vector2 home = new(34, -156);
    static readonly Colour more = new(1, 0.6f, 0.5f);

    /// When each of them last hit the captain's ship.
    internal static readonly Dictionary<ShipHullHealth, double> Attackers = [];

    static TargetPlates? instance;

    readonly List<TargetPlate> attackers = [];
    readonly List<ShipHullHealth> shown = [];
    TargetPlate target = null!;
    Rect attackersPlace = null!;
    Line others = null!;
    ShipHullHealth? lastTarget;
    double sunkUntil;
    /// <summary>
    /// Plates that fit at present, from 1 to MostAttackers. Room reckons it anew in each late
    /// update, and Mark and ShowAttacker count by it.
    /// </summary>
    int most = MostAttackers;

    public static TargetPlates Create(SceneObject hudRoot)
    {
        var panel = Rect.Make("TargetPlates", hudRoot, new(640, 300)).Tie(0, 1, home);
        // Comes after the panel has been placed, because Register takes the present position as
        // the default and then adds the player's stored offset. StepAsideOfEventCards relies on
        // this: a position equal to home means an unmoved panel.
        HudLayout.Register("plates_tl", "Target plates", panel, new(640, 66));
        return panel.Object.Add<TargetPlates>();
    }

    /// Finds out who stands where the shot came from.
    public static void ReportHit(Vector3 shooterPos)
    {
        var own = MapRuntime.LocalShip().OrNull()?.Get<ShipHullHealth>();
        // Starts at the squared limit, so a ship must stand nearer than 30 units to be picked, and
        // of several the nearest wins. With none that near, nothing is recorded.
        var (best, least) = ((ShipHullHealth?)null, ShooterWithin * ShooterWithin);
        foreach (var ship in Live.All<ShipHullHealth>())
        {
            if (ship == own || ship.IsSunk || own && ship.PvpBlockedFrom(own))
                continue;
            // Height is left out: distance is measured on the water, and stays squared to match
            // the limit.
            var far = new Vector2(ship.Position.X - shooterPos.X, ship.Position.Z - shooterPos.Z).LengthSquared();
            if (far < least)
                (best, least) = (ship, far);
        }
        if (best)
            Attackers[best] = Clock.Time;
    }

    protected override void OnCreate()
    {
        instance = this;
        target = new TargetPlate(Object, isAttacker: false);
        target.Rect.Position = new(-Aside, 0);
        attackersPlace = Rect.Make("Attackers", Object).Stretch();
        HudRoom.Take(HudPart.Target, target.Rect);
        HudRoom.Take(HudPart.Target, target.Badge.Label.Rect);
        // Room and StepAsideOfEventCards read attackers[0] before any attacker may have come, so
        // the first plate has to exist from the start.
        Attacker(0);
        others = new Line(Label.Make(attackersPlace.Object, "", LoginChrome.Heading, 17, more, TextPlace.Middle, new(300, 22)));
        HudArt.Outline(others.Label, 1.2f);
        SelectionRing.Ensure();
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    protected override void OnLateUpdate()
    {
        var ship = MapRuntime.LocalShip().OrNull();
        // A ship that is merely selected gives null here; the battery must be attacking as well.
        var current = ship?.Get<ShipCannonBattery>() is { Attacking: true } ? ship.Get<ShipTargeting>()?.Current.OrNull() : null;
        ShowTarget(current);
        ListAttackers(current);
        StepAsideOfEventCards();
        most = Room();
        // Runs over plates already made as well as those needed now, so that plates left over from
        // a longer list are faded out.
        for (var i = 0; i < Math.Max(attackers.Count, Math.Min(shown.Count, most)); i++)
            ShowAttacker(i, current);
        if (HudLayout.Editing && shown.Count == 0)
            Placeholder(Attacker(0), "Attacking you");
        // Hangs below the last plate that fits: with room for two, at -72 * 2 - 8 = -152.
        others.Label.Rect.Pin(0.5f, 1, new(Aside, -Step * most - 8));
        if (shown.Count > most)
            others.Write("+{0} more attacking", shown.Count - most);
        else
            others.Clear();
    }

    /// On a touch screen the cards of events stand where the second attacker would. Plates that the player has placed stay there.
    void StepAsideOfEventCards()
    {
        if (!MobileControls.Active || HudLayout.Editing)
            return;
        // Stays 0 when nothing is in the way, which brings the column back to its own place.
        var wanted = 0f;
        if (EventHud.CardsShown && shown.Count > 1 && Object.Rect!.Position == home)
        {
            var (near, far) = EventHud.CardsScreenRect;
            var (low, high) = HudRoom.BoxOf(attackers[0].Rect);
            // The present shift is taken off again, so left is where the column would stand
            // unshifted. Otherwise each step aside would change its own goal. The top is turned
            // from a height above the lower edge into a depth below the upper one.
            var (left, top) = (low.X - attackersPlace.Position.X, HudCanvas.Whole.Y - high.Y);
            var bottom = top + Step * Math.Min(shown.Count, MostAttackers);
            // The cards are measured in pixels, the plates in units of the HUD. If the cards end
            // at pixel 600 with 2 pixels to the unit, and left is 200, the column wants to move
            // 300 + 12 - 200 = 112 units.
            if (near.Y < bottom * HudCanvas.PixelsPerUnit && far.Y > top * HudCanvas.PixelsPerUnit)
                wanted = Math.Max(0, far.X / HudCanvas.PixelsPerUnit + Gap - left);
        }
        // The longest step of this frame, 20 units at 60 frames a second. It hides the field of
        // the same name within this method.
        var most = StepsAsideBy * Clock.UnscaledDelta;
        attackersPlace.Position += new Vector2(Math.Clamp(wanted - attackersPlace.Position.X, -most, most), 0);
    }

    /// How many plates of attackers find room below each other.
    int Room()
    {
        var (low, high) = HudRoom.BoxOf(attackers[0].Rect);
        var floor = HudRoom.Along(HudPart.Attackers, high.Y, low.X, high.X).Floor;
        // Whole plates count: 200 units from the top of the first plate to the floor give 200 /
        // 72, so 2. At least one remains, however little room there is.
        return Math.Clamp((int)((high.Y - floor) / Step), 1, MostAttackers);
    }

    void ShowTarget(ShipHullHealth? current)
    {
        // While there is a target, the end of the grace time moves along with the clock. Once the
        // target is gone, a sunk ship keeps its plate for up to 1.5 seconds; one that is still
        // afloat, or whose object is gone, loses it at once.
        if (current)
            (lastTarget, sunkUntil) = (current, Clock.Time + SunkShown);
        else if (lastTarget is not { IsSunk: true } || !lastTarget || Clock.Time > sunkUntil)
            lastTarget = null;
        if (lastTarget)
        {
            target.Fill(lastTarget, isSunk: !current, "");
            // The age is checked here too, since ListAttackers clears out old hits only after this
            // has run.
            target.Badge.Write(
                current && Attackers.TryGetValue(current, out var hit) && Clock.Time - hit < Remembered ? "⚔ fighting back" : ""
            );
            target.Fade(true);
        }
        else if (HudLayout.Editing)
            Placeholder(target, "Your target");
        else
            target.Fade(false);
    }

    static void Placeholder(TargetPlate plate, string name)
    {
        plate.FillWith(name);
        plate.Fade(true);
    }

    /// Newest first.
    void ListAttackers(ShipHullHealth? current)
    {
        shown.Clear();
        // Removing entries during the loop is allowed for a Dictionary in current .NET; adding
        // some would end it with an exception. The captain's target keeps its entry but is not
        // listed, so that it does not fill two plates.
        foreach (var (ship, hit) in Attackers)
        {
            if (!ship || ship.IsSunk || Clock.Time - hit > Remembered)
                Attackers.Remove(ship);
            else if (ship != current)
                shown.Add(ship);
        }
        if (shown.Count > 1)
            shown.Sort(static (a, b) => Attackers[b].CompareTo(Attackers[a]));
    }

    /// <summary>
    /// Makes plates on demand and keeps them. Ask for them in rising order: a new one is appended,
    /// so i may be at most attackers.Count, or place and index would no longer agree.
    /// </summary>
    TargetPlate Attacker(int i)
    {
        if (i < attackers.Count)
            return attackers[i];
        var plate = new TargetPlate(attackersPlace.Object, isAttacker: true);
        plate.Rect.Position = new(Aside, -Step * i);
        HudRoom.Take(HudPart.Attackers, plate.Rect);
        attackers.Add(plate);
        return plate;
    }

    void ShowAttacker(int i, ShipHullHealth? current)
    {
        var plate = Attacker(i);
        if (i >= Math.Min(shown.Count, most))
        {
            // The first plate is left alone while the layout is edited, as OnLateUpdate puts a
            // placeholder on it.
            if (!HudLayout.Editing || i > 0)
                plate.Fade(false);
            return;
        }
        plate.Fill(shown[i], isSunk: false, Mark(i, current));
        plate.Fade(true);
    }

    /// Ships of one name get letters; the captain's own target goes without.
    string Mark(int i, ShipHullHealth? current)
    {
        var name = CombatHud.PrettyName(shown[i]);
        // Counts the ships of this name that have a plate, and those of them above this one. As
        // the newest hit comes first, a letter can pass to another ship when the order changes.
        var (alike, before) = (0, 0);
        for (var j = 0; j < Math.Min(shown.Count, most); j++)
        {
            if (CombatHud.PrettyName(shown[j]) != name)
                continue;
            alike++;
            if (j < i)
                before++;
        }
        var isTargets = current && CombatHud.PrettyName(current) == name;
        // Three alike get A, B and C. If the target bears the name too, it stands for the
        // unwritten A: a single attacker is then marked B, and three get B, C and D.
        return alike < 2 && !isTargets ? "" : "  " + (char)('A' + before + (isTargets ? 1 : 0));
    }
}
