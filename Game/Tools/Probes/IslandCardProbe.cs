/*
 * Drives the ship to the island objects named with the `Card` prefix, photographs them and tests
 * that their colliders keep her off. `Play` first lists the cards, then photographs those of the
 * home map from the south, then tries the lie behind one and the crossing of another, and last
 * calls `Visit` for the other regions. `BoxOf` is the common measure: the places south, behind and
 * beyond an island are worked out from it. A failed `Require` does not stop the run, so the later
 * steps still leave pictures and notes.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// What keeps ships off the islands: boxes within each shore, a ship that is sent straight across one, and every region's islands in turn.
public sealed class IslandCardProbe : Probe
{
    /// <summary>
    /// `Card` is both what the searches look for and the prefix that `Visit` cuts off for its note,
    /// so "IslandCard_ts10" is noted as "ts10".
    /// </summary>
    const string Card = "IslandCard_",
        Home = "1-1",
        Stormy = "5-2";
    /// <summary>
    /// Distances in metres. `Raised` and `Touch` together make a sphere from 0.5 m below the ship's
    /// position to 3.5 m above it.
    /// </summary>
    const float KeelRoom = 14,
        Charted = 720,
        Shore = 100, // at most, round the boxes
        Touch = 2,
        Raised = 1.5f;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        yield return Wait.For(LightLantern());
        // Inactive cards are asked for here so that the dump also shows those that are switched
        // off. The later search leaves the flag out and may find fewer, which is why its count is
        // required separately.
        var all = Named(Card, withInactive: true);
        if (all.Length == 0)
        {
            Finish(false, "no island cards in the map");
            yield break;
        }
        foreach (var card in all)
        {
            var parent = card.Parent.OrNull();
            var above = parent?.Parent.OrNull();
            Log.Info(
                $"IslandCard dump {card.Name} at {card.Position.InMetres()} active {card.IsActive} parent {parent?.Name ?? "-"}/{above?.Name ?? "-"}"
            );
        }
        var cards = Named(Card);
        Note($"{cards.Length} cards in {Home}");
        Require(cards.Length > 0);
        foreach (var card in cards)
        {
            var (box, boxes) = (BoxOf(card), card.AllBelow<BoxCollider>().Count());
            yield return Wait.For(FromSouth(card, 70, card.Name + "_south", 1.6));
            Note($"{card.Name}: {box.Size.X:0} x {box.Size.Z:0} m, {boxes} land boxes");
            Require(boxes > 0);
        }
        // `Called` falls back to the first card when no name has the wanted ending, so it needs at
        // least one card.
        if (cards.Length > 0)
        {
            yield return Wait.For(LieBehind(Called("tr2")));
            yield return Wait.For(Cross(Called("ts10")));
        }
        // The home region is left out because its cards have been dealt with above.
        if (SeaWorld.Active)
            foreach (var region in SeaWorld.Regions.Where(static region => region.code != Home))
                yield return Wait.For(Visit(region));
        Finish();

        // Some are laid out for what they are asked here.
        SceneObject Called(string end) => Array.Find(cards, card => card.Name.EndsWith(end, StringComparison.Ordinal)) ?? cards[0];
    }

    /// <summary>
    /// Joins the boxes of the colliders below the card, starting from a box of no size at the
    /// card's position. A card without colliders therefore yields that single point, and the card's
    /// own position is inside the result even where its land lies to one side.
    /// </summary>
    static Bounds BoxOf(SceneObject card) =>
        card.AllBelow<BoxCollider>().Aggregate(new Bounds(card.Position, card.Position), static (all, box) => all.With(box.Bounds));

    IEnumerator<Wait> FromSouth(SceneObject card, float away, string picture, double pause)
    {
        // `away` counts from the southern edge of the box, not from the card's middle, so wide and
        // narrow islands leave the same water between.
        Motor.DevTeleport(new(card.Position.X, 0, BoxOf(card).Min.Z - away), Quaternion.Identity);
        yield return Wait.For(View(picture, pause));
    }

    IEnumerator<Wait> View(string picture, double pause)
    {
        yield return Wait.ForReal(pause);
        // The camera is set on the ship after the pause, so the picture shows where she is then,
        // not where she was before the teleport.
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap(picture));
    }

    /// Water on the far side, as near to the island as a ship fits: land must not hide her.
    IEnumerator<Wait> LieBehind(SceneObject card)
    {
        if (WaterBehind(card) is not { } water)
        {
            Note($"no water spot behind {card.Name}");
            yield break;
        }
        Motor.DevTeleport(water, Turn.Yaw(90));
        yield return Wait.For(View(card.Name + "_ship_behind", 1.6));
        Note($"behind {card.Name} at {water.InMetres()}");
    }

    /// <summary>
    /// Searches northward from the card in rows 4 m apart, each from 30 m west to 30 m east, and
    /// returns the first place with enough room, or null. The nearest row wins, and within a row
    /// the westernmost place.
    /// </summary>
    static Vector3? WaterBehind(SceneObject card)
    {
        ShipNavGrid.EnsureBuilt(Charted);
        // Half the depth plus the shore bounds the search: a box 60 m deep gives 130, so the last
        // row tried is at 128.
        var end = BoxOf(card).Size.Z / 2 + Shore;
        for (var z = 12; z < end; z += 4)
        for (var x = -30; x <= 30; x += 10)
        {
            var at = card.Position with { Y = 0 } + new Vector3(x, 0, z);
            if (ShipNavGrid.OpenWater(at, KeelRoom))
                return at;
        }
        return null;
    }

    /// Ordered to the far side, she goes round or stops, but never over land.
    IEnumerator<Wait> Cross(SceneObject card)
    {
        var box = BoxOf(card);
        // Start and goal share one X and lie 40 m off opposite edges, so the direct course leads
        // over the card: 140 m for a box 60 m deep.
        var goal = new Vector3(card.Position.X, 0, box.Max.Z + 40);
        Motor.DevTeleport(goal with { Z = box.Min.Z - 40 }, Quaternion.Identity);
        yield return Wait.ForReal(1.5);
        Motor.SailTo(goal);
        var (samples, inside, touched) = (0, 0, new Collider[16]);
        // Takes about 125 samples at most. Standing still ends the loop only after 2 seconds,
        // since she may not be under way right after the order.
        for (var clock = 0f; clock < 25; clock += 0.2f)
        {
            yield return Wait.ForReal(0.2);
            samples++;
            var count = Physics.OverlapSphere(Ship.Position + Raised * Vector3.UnitY, Touch, touched);
            // Only the first `count` entries belong to this sample; the array is reused and later
            // ones may be left from before. A hit counts if it is on the card or on a direct
            // child, so other colliders nearby do not matter.
            if (touched.AsSpan(0, count).ToArray().Any(hit => hit.Object == card || hit.Object.Parent == card))
                inside++;
            if (clock > 2 && !Motor.Sailing)
                break;
        }
        yield return Wait.For(View(card.Name + "_after_crossing", 0.2));
        var left = Flat(goal - Ship.Position).Length();
        Note($"crossing {card.Name}: {inside}/{samples} samples inside land, {left:0} m from the far side");
        // The distance left is only noted. Stopping short passes, touching land in a single sample
        // does not.
        Require(inside == 0);
    }

    IEnumerator<Wait> Visit(SeaWorld.Region region)
    {
        Motor.DevTeleport(region.offset + new Vector3(0, 0, -560), Quaternion.Identity);
        yield return MapTravel.Patiently(() => SeaZoneTracker.Current == region, 10);
        yield return Wait.ForReal(2);
        // The wait above also ends at its limit, so a zone that has not changed is noted and the
        // visit goes on.
        if (SeaZoneTracker.Current != region)
            Note($"(zone still {SeaZoneTracker.Current?.code})");
        var cards = Named(Card);
        foreach (var card in cards)
            yield return Wait.For(FromSouth(card, 25, $"{region.code}_{card.Name}", 2.2));
        Note($"{region.code}: {cards.Length} islands {string.Join(' ', cards.Select(static card => card.Name[Card.Length..]))}");
        Require(cards.Length > 0);
        if (region.code == Stormy)
            yield return Wait.For(WatchStorm());
    }

    IEnumerator<Wait> WatchStorm()
    {
        var storm = Live.All<StormLightning>().ToArray().FirstOrDefault();
        Check(storm, "storm");
        // Without a storm there is nothing to strike, so the pictures are left out after the check
        // has recorded it.
        if (!storm)
            yield break;
        yield return Wait.For(View(Stormy + "_storm_rain", 0.5));
        storm.DebugStrike();
        // Two pictures follow one strike, the second wait starting only when the first picture is
        // done, to show the flash at two moments.
        yield return Wait.For(View(Stormy + "_storm_strike_a", 0.03));
        yield return Wait.For(View(Stormy + "_storm_strike_b", 0.1));
    }
}
