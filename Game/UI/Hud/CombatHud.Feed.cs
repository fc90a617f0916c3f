/*
 * Lists ships that went down, newest on top, each line sliding in from the right and fading out
 * again. UpdateFeed looks for sinkings nearby four times a second and hands them to Report, which
 * WatchTarget also calls for the ship last aimed at, whatever her distance. The ids in `reported`
 * keep the two from telling one sinking twice. BuildFeed has to run before either, since the lines
 * hang from feedRoot.
 */
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// Who went down, at the right edge.
public sealed partial class CombatHud
{
    const float SeenWithin = 160,
        LineStep = 40,
        LineHeight = 36;
    const double FeedLife = 6,
        FadeFrom = 5,
        LookEvery = 0.25;

    sealed record FeedLine(Rect Plate, CanvasGroup Group)
    {
        public double Since { get; } = Clock.Time;
    }

    static readonly Vector2 feedHome = new(-26, -460);

    readonly List<FeedLine> feed = []; // newest first
    readonly HashSet<uint> reported = []; // by the ship's life: who comes back may sink again
    SceneObject feedRoot = null!;
    double nextLook;

    void BuildFeed() => feedRoot = Rect.Make("Feed", root, new(340, 200)).Tie(1, 1, feedHome).Object;

    /// Below the chart and its name, and where three lines end above all that the thumbs or the orders need. Answers how many find room.
    int PlaceFeed()
    {
        var (low, high) = HudRoom.BoxOf(feedRoot.Rect!);
        var (floor, ceiling) = HudRoom.Along(HudPart.Feed, HudRoom.BoxOf(zoneName.Label.Rect).Low.Y, low.X, high.X);
        var whole = HudCanvas.Whole.Y;
        // The home height is raised until three lines fit above the floor, but the ceiling has the
        // last word. With a canvas 1080 high, home is 620; a floor of 540 asks for 540 + 120 =
        // 660, and (660 - 540) / 40 then gives three lines.
        var top = Math.Min(Math.Max(whole + feedHome.Y, floor + 3 * LineStep), ceiling);
        feedRoot.Rect!.Position = feedHome with { Y = top - whole };
        return Math.Max(1, (int)((top - floor) / LineStep));
    }

    void UpdateFeed()
    {
        if (Clock.Unscaled >= nextLook)
        {
            nextLook = Clock.Unscaled + LookEvery;
            // Needs a bound hull: OnLateUpdate returns before this when there is none.
            foreach (var other in Live.All<ShipHullHealth>())
                if (IsSeenSunk(other) && other != hull && Vector3.DistanceSquared(other.Position, hull!.Position) < SeenWithin * SeenWithin)
                    Report(other);
        }
        var room = feed.Count > 0 ? PlaceFeed() : 0;
        // Runs backwards so that a removal doesn't shift the lines still to come. The index is
        // also the row, so whatever lies past the room goes at once, however young.
        for (var i = feed.Count - 1; i >= 0; i--)
        {
            var (line, age) = (feed[i], Clock.Time - feed[i].Since);
            if (age > FeedLife || i >= room)
            {
                line.Plate.Object.Destroy();
                feed.RemoveAt(i);
                continue;
            }
            var arrived = Tween.EaseOut((float)age / 0.35f);
            line.Plate.Position = new Vector2(120 * (1 - arrived), -LineStep * i);
            // The last second is the fade itself: at age 5.5 the alpha is 6 - 5.5 = 0.5.
            line.Group.Alpha = age < FadeFrom ? arrived : (float)(FeedLife - age);
        }
    }

    /// A ship that nobody has seen hit yet isn't spoken of.
    static bool IsSeenSunk(ShipHullHealth ship) => ship.IsSunk && SeenHull.Of(ship).IsSunk;

    public void Report(ShipHullHealth? sunk)
    {
        // Add answers false for a life already told, so calling again for the same wreck does
        // nothing.
        if (!sunk || !reported.Add(sunk.LifeId))
            return;
        var plate = HudPlate.Make("FeedLine", feedRoot, HudPlate.Kind.Quiet, default);
        var group = plate.Object.Add<CanvasGroup>();
        (group.Alpha, group.CatchesPointer) = (0, false);
        var text = Label.Make(plate.Object, "", LoginChrome.Heading, 22, GoldHi);
        new Line(text).Write("⚓  {0} sunk", PrettyName(sunk));
        HudArt.Outline(text, 1.5f);
        plate.Rect.Size = text.Rect.Size = new Vector2(Math.Clamp(text.PreferredWidth + 46, 160, 360), LineHeight);
        (plate.Rect.Anchor, plate.Rect.Pivot, text.SmallestSize) = (Vector2.One, Vector2.One, 14);
        feed.Insert(0, new(plate.Rect, group));
        FloatingCombatText.Ensure().ShowLabel(sunk.Position + new Vector3(0, 12, 0), "Sunk!", GoldHi, null);
    }
}
