/*
 * Shows a small read-out of the local captain's progress and purse over the sea, apart from the
 * book's pages. TickStrip runs each frame: it makes the strip when it is first wanted, fades it in
 * or out and passes the captain to refreshStrip. MakeStrip builds the controls once and leaves
 * that delegate behind, which holds on to them and writes the current values. From then on the
 * strip is kept and only faded, never built again by this code.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Ledger;

/// Levels, rank and purse in a corner of the screen while the captain is at sea, for whoever switches that on.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Both are per second: a full fade takes a third of a second, a bar from empty to full about
    /// 1.7 seconds.
    /// </summary>
    const float StripFadesIn = 3,
        StripGrows = 0.6f; // a second

    CanvasGroup? strip;
    /// <summary>
    /// Null until MakeStrip has run.
    /// </summary>
    Action<CaptainProfile>? refreshStrip;

    public static bool StripVisible { get; set; }

    void TickStrip()
    {
        var captain = CaptainProfile.Local.OrNull();
        var isWanted = StripVisible && captain;
        // Nothing is created for somebody who never switches the strip on.
        if (!strip)
        {
            if (!isWanted)
                return;
            strip = MakeStrip();
        }
        // Unscaled time keeps the fade going when game time is slowed or halted. At 60 frames a
        // second a step is 0.05.
        strip.Alpha = Math.Clamp(strip.Alpha + (isWanted ? StripFadesIn : -StripFadesIn) * Clock.UnscaledDelta, 0, 1);
        // Lets go of the pointer as soon as it isn't wanted, not only when it has faded.
        strip.CatchesPointer = isWanted;
        // Also runs while the strip fades or is hidden, so the values are current when it returns.
        // Without a captain the last ones stay.
        if (captain)
            refreshStrip?.Invoke(captain);
    }

    CanvasGroup MakeStrip()
    {
        var corner = Rect.Make("CaptainStrip", HudCanvas.Make("LedgerStrip", Layers.CaptainStrip, Object).Object, new(470, 150));
        Corner(corner, 18, -14);
        Board(corner, 470, 196, 0, -23, 1.2f).Colour = new(0.55f, 0.62f, 0.68f, 0.95f);
        var (level, xp) = StripRow(
            corner,
            "badge_level",
            30,
            40,
            XpGreen,
            "<b>Captain level</b>\nXP comes from ships you sink and from quests; firing does not give XP."
        );
        var (elite, points) = StripRow(
            corner,
            "badge_elite",
            -34,
            -24,
            Teal,
            KeyHint.Own(
                "<b>Elite level</b>\nElite points come from every elite ball that hits. Elite levels unlock elite ship designs in the shipyard (H).",
                Bind.Shipyard
            )
        );
        var medal = Img(corner, RankMedal.Get(1), Colour.White, 40, 40, -190, -88);
        Tip(
            medal,
            L10n.T(
                "<b>Pirate rank</b>\nRenown comes from ships you sink (heavies 3, others 1; boarding doubles it). Every 5th rank pays a purse of gold and pearls."
            )
        );
        var renown = new StripBar(Trough(corner, 256, 26, -12, -88, new(0.86f, 0.62f, 0.28f), 15));
        var gold = StripPurse(corner, "cur_gold", GoldHi, -130);
        var pearls = StripPurse(corner, "cur_pearl", Foam, 10);
        foreach (var (key, to, y) in new[] { ("P", Tab.Captain, 46f), ("H", Tab.Ships, 2f), ("B", Tab.Foundry, -42f) })
            Btn(corner, key, 46, 38, 200, y, () => Toggle(to));

        // Called each frame with a captain, so it only writes into controls that exist and makes
        // none.
        refreshStrip = captain =>
        {
            level.Write($"{captain.Level}");
            elite.Write($"{captain.EliteLevel}");
            var (next, nextElite) = (EconomyCatalog.XpFor(captain.Level + 1), EconomyCatalog.ElpFor(captain.EliteLevel + 1));
            // The bar is given the present level's threshold as well as the next one's, while the
            // text sets the total against the next alone.
            xp.Show(Share(captain.Xp, EconomyCatalog.XpFor(captain.Level), next));
            xp.Text.Write("XP  {0:N0} / {1:N0}", captain.Xp, next);
            points.Show(Share(captain.ElitePoints, EconomyCatalog.ElpFor(captain.EliteLevel), nextElite));
            points.Text.Write("Elite  {0:N0} / {1:N0}", captain.ElitePoints, nextElite);
            medal.Sprite = RankMedal.Get(captain.Rank);
            var (grade, name) = (captain.RenownGrade, L10n.T(RankCatalog.Name(captain.Rank)));
            // Asked for even at the highest grade, so Threshold has to accept one grade above
            // MaxRank.
            var nextGrade = RankCatalog.Threshold(grade + 1);
            // At the highest grade there is nothing to reach: the bar is full and the text leaves
            // out the goal. Medal and name go by Rank, the progress by RenownGrade.
            renown.Show(grade < RankCatalog.MaxRank ? Share(captain.Renown, RankCatalog.Threshold(grade), nextGrade) : 1);
            if (grade < RankCatalog.MaxRank)
                renown.Text.Write("{0}  {1:N0} / {2:N0}", name, captain.Renown, nextGrade);
            else
                renown.Text.Write("{0}  ·  {1:N0}", name, captain.Renown);
            gold.Write($"{captain.Gold:N0}");
            pearls.Write($"{captain.Pearls:N0}");
        };
        var group = corner.Object.Add<CanvasGroup>();
        // Starts invisible, so TickStrip fades it in.
        group.Alpha = 0;
        return group;
    }

    static (Label Number, StripBar Bar) StripRow(Rect corner, string badge, float badgeY, float barY, Colour colour, string told)
    {
        var sign = Img(corner, Econ(badge), Colour.White, 70, 70, -190, badgeY);
        Tip(sign, L10n.T(told));
        var number = Label(sign.Rect, "", Heading, 26, Foam, 0, 0, 70, TextPlace.Middle);
        Shadow(number);
        return (number, new StripBar(Trough(corner, 256, 26, -12, barY, colour, 15)));
    }

    static Label StripPurse(Rect corner, string coin, Colour colour, float x)
    {
        Img(corner, Econ(coin), Colour.White, 30, 30, x, 4);
        return Label(corner, "", Heading, 18, colour, x + 72, 4, 106);
    }

    /// Fills up slowly, and begins anew at once after a new level.
    sealed class StripBar((HudBar Bar, Line Text) trough)
    {
        /// <summary>
        /// Below zero means nothing has been shown yet; the first value then appears at once
        /// instead of growing from empty.
        /// </summary>
        float shown = -1;

        public Line Text => trough.Text;

        public void Show(float share)
        {
            // A drop is taken at once, 0.9 to 0.1 after a new level. A rise is limited by time:
            // from 0.2 towards 0.8 it reaches 0.21 after a sixtieth of a second.
            shown = shown < 0 || share < shown - 0.001f ? share : Math.Min(share, shown + StripGrows * Clock.UnscaledDelta);
            trough.Bar.Amount = shown;
        }
    }
}
