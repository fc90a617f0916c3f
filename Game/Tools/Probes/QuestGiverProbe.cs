/*
 * Checks both sides of the Talk range around the level-1 quest giver: from 300 m off he must be
 * marked without Talk being offered, and from water close by Talk must be offered and open the
 * quest window. Play runs these steps in order and turns the camera to four sides for pictures in
 * between. Approach picks the landing place for the second half from the navigation grid.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Ships;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The first quest giver is marked at sea, and only somebody beside him can talk to him.
public sealed class QuestGiverProbe : Probe
{
    /// <summary>
    /// Away is added to the giver's place, not to the ship's. The ship waits at (0, 0, 300) from
    /// him, so the first point lies 50 m from the ship and the third about 452 m.
    /// </summary>
    static readonly (string Side, Vector3 Away)[] lookouts =
    [
        ("north", new(30, 0, 260)),
        ("east", new(260, 0, 60)),
        ("south", new(-40, 0, -150)),
        ("west", new(-260, 0, -60)),
    ];

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // A missing giver and a place that has no world position end the probe alike; past this
        // line both giver and home are set.
        if (QuestCatalog.GiverFor(1) is not { } giver || !SeaWorld.WorldPos(giver.map, giver.x, giver.z, out var home))
        {
            Finish(false, "no level-1 giver");
            yield break;
        }
        Motor.DevTeleport(home + new Vector3(0, 0, 300), Quaternion.Identity);
        yield return Wait.ForReal(2.5);
        var isMarked = Scenes.Find("QuestGiver") != null;
        Note(
            $"giver {giver.name} at {giver.map} ({giver.x:0}, {giver.z:0}): marker shown {isMarked}, Talk offered 300 m away {QuestMarkers.TalkHere}"
        );
        Require(isMarked && !QuestMarkers.TalkHere);

        // Wherever a new captain looks, the sign at the picture's edge leads the view to his first quest.
        foreach (var (side, away) in lookouts)
        {
            ShipCameraFollow.Instance.OrNull()?.LookAtPoint(home + away);
            yield return Wait.ForReal(2);
            yield return Wait.For(Snap("00_looking_" + side));
        }
        ShipCameraFollow.Instance.OrNull()?.Recenter();

        var spot = Approach(home);
        // On the giver's own place the direction to him would be zero and give no heading, so the
        // ship keeps the identity turn there.
        Motor.DevTeleport(spot, spot == home ? Quaternion.Identity : Turn.Along(Flat(home - spot)));
        yield return Wait.ForReal(2.5);
        if (ShipCameraFollow.Instance.OrNull() is { } follow)
            follow.SnapToShip();
        yield return Wait.ForReal(1);
        yield return MapTravel.Patiently(static () => QuestMarkers.TalkHere, 8);
        // Read again after the wait, which can also end because its 8 seconds are over.
        var isNear = QuestMarkers.TalkHere;
        yield return Wait.For(Snap("01_giver_near"));
        KeyBindings.TapTalk();
        yield return Wait.ForReal(1);
        var isOpen = QuestUi.DialogOpen;
        yield return Wait.For(Snap("02_talk_opens_quests"));
        if (QuestUi.Instance.OrNull() is { } window)
            window.Close();
        Note($"{Vector3.Distance(spot, home):0} m from the giver: Talk offered {isNear}, Talk opens the quest window {isOpen}");
        Require(isNear && isOpen);
        Finish();
    }

    /// The nearest water around him, or his own place.
    static Vector3 Approach(Vector3 home)
    {
        ShipNavGrid.EnsureBuilt(720); // only a sea has it by itself
        // Four rings of twelve headings, 30 degrees apart, from the inside out; the whole-number
        // division i / 12 picks the ring. So i = 0 to 11 search at 20 m, and i = 13 gives 20 + 12
        // * 1 = 32 m at -390 degrees, the same heading as i = 1. The last ring lies at 56 m.
        for (var i = 0; i < 48; i++)
        {
            var spot = home + Vector3.Transform(new Vector3(20 + 12 * (i / 12), 0, 0), Turn.Yaw(-30 * i));
            if (!ShipNavGrid.Blocked(spot))
                return spot;
        }
        return home;
    }
}
