/*
 * Queues announcements as actions and plays them from a single routine. QueueLevelUp and
 * QueueRankUp go through Enqueue, which starts PlayCelebrations if it is not running; the routine
 * waits for a free screen, then runs the next action, and that builds its banner through
 * Celebrate. The flag celebrating ties the two together and must stay true for as long as the
 * routine still reads the queue.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Ledger;

/// New levels and ranks are announced over the whole screen, one after the other, never over a sunk ship or other news.
public sealed partial class CaptainsLedgerWindow
{
    const double CelebrationDelay = 1.5,
        CelebrationGap = 3.8,
        LookEvery = 0.3;
    const float CelebY = -325; // from the top, below the notices

    readonly Queue<Action> celebrations = [];
    bool celebrating;

    internal void QueueLevelUp(bool isElite, int level) => Enqueue(() => OnLevelUp(isElite, level));

    void QueueRankUp(int rank) => Enqueue(() => OnRankUp(rank));

    void Enqueue(Action show)
    {
        // Queued before the routine starts; one that is already running finds the new entry when
        // it next looks at Count.
        celebrations.Enqueue(show);
        if (!celebrating)
            StartRoutine(PlayCelebrations());
    }

    IEnumerator<Wait> PlayCelebrations()
    {
        celebrating = true;
        yield return Wait.ForReal(CelebrationDelay);
        while (celebrations.Count > 0)
        {
            // Asked again before each announcement, since a ship can sink or news can come up
            // during the gap after the last one.
            while (OwnShipSunk() || EventHud.TellsNews || ZoneBanner.IsShown)
                yield return Wait.ForReal(LookEvery);
            Guard.Run(celebrations.Dequeue(), "Celebration");
            yield return Wait.ForReal(CelebrationGap);
        }
        // Reached only with an empty queue, so the next Enqueue starts a new routine.
        celebrating = false;
    }

    /// <summary>
    /// Without a ship, or with one that has no hull health, the pattern fails and the answer is
    /// false.
    /// </summary>
    internal static bool OwnShipSunk() => MapRuntime.LocalShip().OrNull()?.Get<ShipHullHealth>() is { IsSunk: true };

    void OnLevelUp(bool isElite, int level) =>
        Celebrate(
            "LevelToast",
            Econ(isElite ? "badge_elite" : "badge_level"),
            $"{level}",
            L10n.F(isElite ? "Elite level {0}" : "Level {0}", level),
            isElite ? Teal : GoldHi,
            isElite ? NextDesignLine(level) : L10n.T("Your crew grows bolder")
        );

    void OnRankUp(int rank) =>
        Celebrate(
            "RankToast",
            RankMedal.Get(rank),
            "",
            L10n.T(RankCatalog.Name(rank)),
            new(0.98f, 0.74f, 0.36f),
            L10n.F("Pirate rank {0}  ·  your name carries further across the sea", rank)
        );

    static string NextDesignLine(int level)
    {
        // A design won at exactly this level comes first. The text for mobile controls has no {1},
        // so the key label passed along goes unused there.
        if (Array.Find(DesignCatalog.All, design => design.Kind == DesignKind.Elite && design.EliteLevel == level) is { } won)
            return L10n.F(
                MobileControls.Active
                    ? "New design unlocked in the shipyard: {0}"
                    : "New design unlocked in the shipyard: {0}  (press {1})",
                L10n.T(won.Name),
                KeyBindings.Label(Bind.Shipyard)
            );
        // Takes the first match in catalogue order, which is the nearest design only while elite
        // designs are listed by rising EliteLevel.
        return Array.Find(DesignCatalog.All, design => design.Kind == DesignKind.Elite && design.EliteLevel > level) is { } next
            ? L10n.F("Next design: {0} at elite {1}", L10n.T(next.Name), next.EliteLevel)
            : L10n.T("Every elite design is open to you");
    }

    void Celebrate(string name, Sprite? badge, string number, string title, Colour colour, string told)
    {
        var holder = Rect.Make(name, effects.Object, new(1000, 190));
        holder.Pin(0.5f, 1, new(0, CelebY));
        var rays = Img(holder, Glow, colour.Faded(0.5f), 820, 190);
        rays.KeepsAspect = false;
        var text = Label(holder, title, Heading, 50, colour, 61, 14, 900, TextPlace.Middle);
        Shadow(text);
        // Puts the badge 70 left of the centred title's edge: a title 400 wide gives 61 - 200 - 70
        // = -209. Widths above 760 count as 760, which keeps the badge from going further left
        // than -389.
        var sign = Img(holder, badge, Colour.White, 104, 104, 61 - Math.Min(text.PreferredWidth, 760) / 2 - 70, 6);
        if (number.Length > 0)
            Shadow(Label(sign.Rect, number, Heading, 38, Foam, 0, 0, 104, TextPlace.Middle));
        Shadow(Label(holder, told, Italic, 24, new(0.97f, 0.92f, 0.8f), 0, -36, 1000, TextPlace.Middle));
        holder.Object.Add<Celebration>().Rays = rays.Rect;
        Burst(sign.Rect, colour, 26);
    }
}
