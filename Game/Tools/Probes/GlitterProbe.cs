/*
 * Checks with two clients that a treasure taken by one vanishes for both, pays only the taker, and
 * is followed by a new one in the same region. Both run the same Play and differ by IsTaker: each
 * picks the same gold glitter, lies near it and waits for the other, then one sails across while
 * the other watches. Each notes when it vanished and how far off the next one rose, so that the
 * two reports can be compared.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// One captain sails over a treasure while another lies beside it. Both write down when it was gone, and where the next one rose.
/// `--glitter-test take FOLDER` and `--glitter-test watch FOLDER`
public sealed class GlitterProbe : DuelProbe
{
    const float Room = 60,
        Beside = 45,
        RunUp = 55;
    const double Company = 90,
        NextWithin = 20;

    bool IsTaker => Values[0] == "take";

    protected override IEnumerator<Wait> Play()
    {
        ShipNavGrid.EnsureBuilt(720);
        yield return MapTravel.Patiently(static () => SeaGlitters.Live.Count > 0, 20);
        // Both know the same treasures and choose alike.
        var region = SeaWorld.Get("emerald")!;
        // The lowest id wins, so both clients choose the same one without talking to each other.
        // The cast to a nullable makes "none found" null instead of an empty spot at the origin.
        var wanted = SeaGlitters
            .Live.Values.Where(spot =>
                spot.kind == GlitterKind.Gold && SeaWorld.ZoneAt(At(spot)) == region && ShipNavGrid.OpenWater(At(spot), Room)
            )
            .OrderBy(static spot => spot.id)
            .Select(static spot => (GlitterSpot?)spot)
            .FirstOrDefault();
        if (wanted is not { } glitter)
        {
            Finish(false, "no treasure in open water");
            yield break;
        }
        // The highest id so far; a spot with a higher one has risen since.
        var (place, known) = (At(glitter), SeaGlitters.Live.Keys.Max());
        // The taker starts 55 before the treasure on the Z axis and later sails to 55 beyond it,
        // so the course leads right over it. The watcher lies 45 to the side.
        var start = place + (IsTaker ? new Vector3(0, 0, -RunUp) : new Vector3(Beside, 0, 0));
        Motor.DevTeleport(start with { Y = 0.3f }, Turn.Along(place - start));
        if (ShipCameraFollow.Instance.OrNull() is { } view)
            view.SetZoom(2);
        yield return MapTravel.Patiently(() => Mate(), Company);
        if (!Mate())
        {
            Finish(false, "nobody came by");
            yield break;
        }
        yield return Wait.For(Snap("1_before", 4));

        var (told, gold) = ("", Captain.Gold);
        void Hear(string text, bool _)
        {
            if (text.StartsWith("Glitter: ", StringComparison.Ordinal))
                told = text;
        }
        // Listens before the taker sets off, so that the notice cannot come too early, and for a
        // second after the treasure has gone, as the notice may come later than its vanishing.
        ShipLoadout.LocalNotice += Hear;
        if (IsTaker)
            Motor.SailTo(place + new Vector3(0, 0, RunUp));
        yield return MapTravel.Patiently(() => !SeaGlitters.Live.ContainsKey(glitter.id), 60);
        // Noted before the picture, whose delay would otherwise count.
        var goneAt = Clock.Utc;
        yield return Wait.For(Snap("2_taken", 0.3));
        yield return Wait.ForReal(1);
        ShipLoadout.LocalNotice -= Hear;
        Check(!SeaGlitters.Live.ContainsKey(glitter.id), $"gone at {goneAt:HH:mm:ss.fff}");
        // The taker must have both the notice and more gold, the watcher neither: for him both
        // comparisons are false == false, and so true.
        Check(
            IsTaker == told.EndsWith(" gold", StringComparison.Ordinal) && IsTaker == Captain.Gold > gold,
            $"told \"{told}\", gold +{Captain.Gold - gold}"
        );

        GlitterSpot? next = null;
        // The condition stores what it finds in next, which stays null if nothing rises within 20
        // seconds; the check then fails and gives the distance as 0.
        yield return MapTravel.Patiently(
            () =>
                (next = SeaGlitters.Live.Values.Where(spot => spot.id > known).Select(static spot => (GlitterSpot?)spot).FirstOrDefault())
                != null,
            NextWithin
        );
        Check(
            next is { } risen && SeaWorld.ZoneAt(At(risen)) == region,
            $"{(Clock.Utc - goneAt).TotalSeconds:0.0} s later one rose {(next is { } at ? Vector3.Distance(At(at), place) : 0):0} m away"
        );
        yield return Wait.For(Snap("3_after", 0.5));
        Finish();
    }

    static Vector3 At(GlitterSpot spot) => new(spot.x, 0, spot.z);
}
