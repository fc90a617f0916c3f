/*
 * Sails a fixed course and takes three pictures: the wake from a camera of its own, the same ship
 * through the captain's view after another sharp turn, and the nearest NPC ship under way. Nothing
 * is measured: both endings report success, and the pictures are there to be looked at.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Photographs a ship's wake after a long turn, from above and as the captain sees it, and that of a ship of the sea's own.
public sealed class WakeTurnProbe : Probe
{
    /// <summary>
    /// A point counts as reached from 22 away, so the ship bends into the next leg before she gets
    /// there.
    /// </summary>
    const float Reached = 22,
        UnderWay = 0.2f;
    const double Patience = 25;

    /// <summary>
    /// She starts facing along X, straight at the first point; from there each leg turns the same
    /// way, a little over 200 degrees in all.
    /// </summary>
    static readonly Vector3 start = new(0, 0.3f, -120);
    static readonly Vector3[] loop = [new(90, 0, -120), new(150, 0, -60), new(150, 0, 30), new(100, 0, 90), new(40, 0, 60)];

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        Motor.DevTeleport(start, Turn.Along(Vector3.UnitX));
        yield return Wait.ForReal(2);
        var view = ShipCameraFollow.Instance.OrNull();
        foreach (var point in loop)
        {
            Motor.SailTo(point);
            view?.Recenter();
            yield return MapTravel.Patiently(() => Vector3.Distance(Flat(Ship.Position), point) <= Reached, Patience);
        }

        var above = new SceneObject("WakeProbeCam").Add<Camera>();
        (above.Order, above.FieldOfView, above.Far) = (50, 50, 2000);
        var at = Ship.Position;
        // The camera stands 150 up and 50 to the side of what it looks at, so it sees the water
        // about 18 degrees off the vertical.
        above.Position = at + new Vector3(-20, 150, -60);
        above.Rotation = Turn.Along(at + new Vector3(10, 0, -20) - above.Position);
        yield return Wait.ForReal(0.3);
        yield return Wait.For(Snap("wake_turn_overhead"));
        // Switched off so that the next picture is the captain's; it serves again for the NPC.
        above.Enabled = false;

        Motor.SailTo(at + 120 * Vector3.Transform(Ship.Forward, Turn.Yaw(100)));
        yield return Wait.ForReal(6);
        if (view != null)
        {
            view.Recenter();
            view.SetZoom(2);
            yield return Wait.ForReal(1.5);
        }
        yield return Wait.For(Snap("wake_turn_captain"));

        var npc = Live.All<NpcIdentity>()
            .ToArray()
            .Where(static npc => npc.Get<ShipWakeFX>() is { Intensity: >= UnderWay })
            .MinBy(npc => Vector3.DistanceSquared(npc.Position, Ship.Position));
        // Also true when the search found nobody, which is no failure.
        if (!npc)
        {
            Finish(true, "no NPC under way nearby");
            yield break;
        }
        var (from, ahead) = (npc.Position, npc.Object.Forward);
        // Behind, above and a little to the right, aimed 12 astern of the ship so that the wake
        // fills the middle.
        above.Position = from - 45 * ahead + 15 * npc.Object.Right + 40 * Vector3.UnitY;
        above.Rotation = Turn.Along(from - 12 * ahead - above.Position);
        above.Enabled = true;
        yield return Wait.ForReal(0.3);
        yield return Wait.For(Snap("wake_npc_" + npc.Name));
        Finish(true, $"NPC {npc.Name}");
    }
}
