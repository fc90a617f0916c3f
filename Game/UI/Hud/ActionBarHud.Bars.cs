/*
 * Builds the hull, voodoo, XP and elite bars with the level badge, the medal and the status line,
 * then refreshes them from the captain and the ship. BuildBars has to run first, since UpdateBars
 * writes to the widgets it makes. UpdateBars hands the captain to ShowLevel and ShowElite and the
 * hull to ShowHull and ShowStatus, and last moves the whole panel by the shake that ShowHull may
 * have started. Values kept between calls, such as lastHp and repairRate, turn hull readings into
 * hits and a repair speed.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// Hull and shield, the captain's level and elite level, and a line about the ship.
public sealed partial class ActionBarHud
{
    /// <summary>
    /// QuestsForTest finished quests fill the XP bar. Above LastLevel the quests no longer count
    /// for it, and from LastElite on the elite bar stays full.
    /// </summary>
    const int QuestsForTest = 10,
        LastLevel = 5,
        LastElite = 30;
    /// <summary>
    /// Both the length of a shake and the divisor that fades it, so a longer shake still starts at
    /// full strength.
    /// </summary>
    const float ShakeSeconds = 0.35f;

    // The hull stands in the higher row: in a fight it is looked for first.
    const float BarWidth = 309,
        Low = 18,
        High = 23,
        LowY = 13,
        HighY = -10.5f;

    static readonly Colour voodooInk = Colour.Hex(0x9a66e8),
        eliteInk = Colour.Hex(0x3f7fd0),
        xpInk = Colour.Hex(0x8a5fc8);
    static readonly Colour alarm = new(1, 0.5f, 0.34f);

    StatBar xpBar = null!,
        hullBar = null!,
        voodooBar = null!,
        eliteBar = null!;
    Line level = null!,
        status = null!;
    Image medal = null!;
    Rect bars = null!;
    (SeaWorld.Region? Region, string Cell, string Language) seenAt;
    /// <summary>
    /// The middle of the status line, kept until region, cell or language changes.
    /// </summary>
    string where = "",
        shipName = "";
    /// <summary>
    /// lastHp is -1 until a hull has been read, which keeps the first reading from passing for a
    /// hit. repairRate is a smoothed gain in hull points per second.
    /// </summary>
    float shake,
        lastHp = -1,
        repairRate;

    void BuildBars()
    {
        bars = Rect.Make("Bars", panel.Object).Pin(0.5f, 0, new(0, 174));
        xpBar = new StatBar(bars.Object, xpInk, new(-199.5f, LowY), new(BarWidth, Low), 14);
        hullBar = new StatBar(bars.Object, HudBar.OfHull(1), new(-199.5f, HighY), new(BarWidth, High), 17);
        voodooBar = new StatBar(bars.Object, voodooInk, new(199.5f, LowY), new(BarWidth, Low), 14);
        eliteBar = new StatBar(bars.Object, eliteInk, new(199.5f, HighY), new(BarWidth, High), 15);
        var badge = Image.Make("LevelBadge", xpBar.Rect.Object, null, UiStyle.WindowFill, new(50, Low - 3));
        badge.Rect.Tie(0, 0.5f, new(1.5f, 0));
        badge.Radius = 2;
        level = new Line(Label.Make(badge.Object, "", LoginChrome.Heading, 14, CombatHud.GoldHi, TextPlace.Middle, new(46, Low)));
        level.Label.SmallestSize = 10;
        HudArt.Outline(level.Label, 1.2f);
        xpBar.Text.Label.Rect.Stretch(54, 0, 4, 0);
        medal = Image.Make("RankMedal", bars.Object, RankMedal.Get(1), Colour.White, new(64), new(0, 2));
        HudPlate.Make("StatusPlate", panel.Object, HudPlate.Kind.Quiet, new(708, 26)).Rect.Pin(0.5f, 1, new(0, 14));
        status = new Line(Label.Make(panel.Object, "", LoginChrome.Body, 19, CombatHud.Foam, TextPlace.Middle, new(PanelW, 24)));
        status.Label.Rect.Pin(0.5f, 1, new(0, 14));
        status.Label.SmallestSize = 13;
        HudRoom.Take(HudPart.Orders, status.Label.Rect);
        HudArt.Outline(status.Label, 1.5f);
    }

    void UpdateBars(float dt)
    {
        // Without a captain, or below without a hull, the widgets concerned keep what they last
        // showed.
        if (CaptainProfile.Local.OrNull() is { } captain)
        {
            ShowLevel(captain, dt);
            ShowElite(captain, dt);
            medal.Sprite = RankMedal.Get(captain.Rank);
        }
        if (hull)
        {
            ShowHull(hull, dt);
            ShowStatus();
        }
        // The radius shrinks with the time left: 0.35 s gives up to 5 units, 0.175 s up to 2.5.
        // The place is set anew from PanelX and 4, so the offsets don't add up and the panel comes
        // to rest where it began.
        shake = Math.Max(0, shake - dt);
        var off = shake > 0 ? Dice.Shared.InCircle() * (5 * shake / ShakeSeconds) : Vector2.Zero;
        panel.Position = new Vector2(PanelX, 4) + off;
        if (MobileControls.Active)
            FitBars();
    }

    void ShowLevel(CaptainProfile captain, float dt)
    {
        level.Write("Lv {0}", captain.Level);
        // Counts finished quests of the captain's own level, without the tests. Above LastLevel
        // the level is held at 5, though the text and the bar then ignore the count.
        var done = 0;
        foreach (var id in captain.QuestStateNow.done)
            if (QuestCatalog.Get(id) is { test: false } quest && quest.level == Math.Min(captain.Level, LastLevel))
                done++;
        if (captain.Level > LastLevel)
            xpBar.Text.Write("XP {0:N0}  ·  every sea open", captain.Xp);
        else if (done >= QuestsForTest)
            xpBar.Text.Write("Pirate Test ready  ·  XP {0:N0}", captain.Xp);
        else
            xpBar.Text.Write("Quests {0}/{1}  ·  XP {2:N0}", done, QuestsForTest, captain.Xp);
        // The cast keeps the fraction: 7 of 10 gives 0.7, where whole numbers would give 0. More
        // than ten finished quests still give 1.
        xpBar.Set(captain.Level > LastLevel ? 1 : Math.Min(1, done / (float)QuestsForTest), dt);
    }

    void ShowElite(CaptainProfile captain, float dt)
    {
        // The points at which this elite level and the next begin. The bar shows the way between
        // the two: from 1000 to 1500, a captain with 1200 stands at 0.4.
        var (from, to) = (EconomyCatalog.ElpFor(captain.EliteLevel), EconomyCatalog.ElpFor(captain.EliteLevel + 1));
        if (captain.EliteLevel >= LastElite)
        {
            eliteBar.Text.Write("Elite {0}  (max)   {1:N0}", captain.EliteLevel, captain.ElitePoints);
            eliteBar.Set(1, dt);
            return;
        }
        eliteBar.Text.Write("Elite {0}   {1:N0} / {2:N0}", captain.EliteLevel, captain.ElitePoints, to);
        // Two equal thresholds would divide by zero, so the bar is then empty.
        eliteBar.Set(to > from ? Math.Clamp((captain.ElitePoints - from) / (float)(to - from), 0, 1) : 0, dt);
    }

    void ShowHull(ShipHullHealth own, float dt)
    {
        var seen = SeenHull.Of(own);
        // A loss of 0.01 or less is taken for rounding and doesn't shake the panel.
        if (lastHp >= 0 && seen.Hp < lastHp - 0.01f)
            shake = ShakeSeconds;
        // The rate moves towards the latest gain by a share that depends on dt, so it settles
        // alike at any frame rate. A gain of 5 points in 0.1 s is 50/s; with a share of about 0.14
        // a rate of 0 rises to about 7. Readings where the hull fell are left out, and the end of
        // the repair sets the rate back to 0.
        var isRepairing = loadout is { Repairing: true };
        if (!isRepairing)
            repairRate = 0;
        else if (dt > 0 && lastHp >= 0 && seen.Hp >= lastHp)
            repairRate += ((seen.Hp - lastHp) / dt - repairRate) * Math.Clamp(1 - MathF.Exp(-1.5f * dt), 0, 1);
        // Stored after the hit and repair checks, which both need the earlier reading.
        lastHp = seen.Hp;
        // Rounded up, so a ship with 0.2 points left shows 1 and not 0.
        var (hp, most) = (MathF.Ceiling(seen.Hp), MathF.Ceiling(own.MaxHp));
        if (isRepairing && repairRate >= 1)
            hullBar.Text.Write("Repairing +{0:N0}/s   {1:N0} / {2:N0}", MathF.Round(repairRate), hp, most);
        else
            hullBar.Text.Write(isRepairing ? "Repairing   {0:N0} / {1:N0}" : "Hull  {0:N0} / {1:N0}", hp, most);
        hullBar.Set(seen.Normalized, dt);
        // Below 30% hull the colour swings towards alarm by a share between 0 and 0.7; above that
        // the share is 0.
        var pulse = seen.Normalized < 0.3f ? 0.35f + 0.35f * (float)Math.Sin(7 * Clock.Time) : 0;
        hullBar.Colour = Colour.Lerp(HudBar.OfHull(seen.Normalized), alarm, pulse);
        if (own.VpMax > 0)
            voodooBar.Text.Write("Voodoo  {0:N0} / {1:N0}", MathF.Ceiling(seen.Vp), MathF.Ceiling(own.VpMax));
        else
            voodooBar.Text.Write("No voodoo shield");
        voodooBar.Text.Label.Alpha = own.VpMax > 0 ? 1 : 0.45f;
        // A ship without a shield has a VpMax of 0, which must not become the divisor.
        voodooBar.Set(own.VpMax > 0 ? Math.Clamp(seen.Vp / own.VpMax, 0, 1) : 0, dt);
    }

    /// Name and class, region and cell, speed and heading.
    void ShowStatus()
    {
        // Translating and joining the text is done only when one of these three has changed. A new
        // value that goes into where must join this key, or the line would keep its old text.
        if (seenAt != (SeaZoneTracker.Current, MapRulers.Coords, L10n.Code))
        {
            seenAt = (SeaZoneTracker.Current, MapRulers.Coords, L10n.Code);
            var waters = seenAt.Region is { } region
                ? $"{PieceTranslator.Translate(region.Label)}{(region.pve ? "  ·  PvE" : "")}  ·  "
                : "";
            where = $"{L10n.T("The Elite")}  ·  {waters}{seenAt.Cell}";
        }
        // Speed is shown without its sign, and as 0 without a motor. Adding 360 lifts a negative
        // heading, so -90 reads 270; rounding before the remainder turns 359.6 into 000 instead of
        // 360.
        var (knots, heading) = (
            !motor ? 0 : MathF.Round(MathF.Abs(motor.CurrentSpeed) * DesignCatalog.KnotsPerMs),
            MathF.Round(Turn.HeadingOf(hull!.Rotation) + 360) % 360
        );
        status.Write("{0}  ·  {1}  ·  {2:0} kn  ·  {3:000}°", shipName, where, knots, heading);
    }
}
