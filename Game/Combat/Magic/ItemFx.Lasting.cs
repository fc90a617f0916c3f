/*
 * The lasting effects are routines of one shape. Begin makes a root on the ship, plays each
 * MagicLayers row of the key and adds a lamp if a colour is given; a loop then waits frame by
 * frame for its own end; End stops the particles, darkens the lamp and destroys the root after
 * FadesFor. The loops test the root as well as the clock, because it can be destroyed before the
 * time is up. Mark's stamp, the teleport burst and the haze that others see go through Play
 * instead, as effects of one moment.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI;

namespace Harrowdeep.Combat.Magic;

/// What stays on a ship for a while: smoke, curses, a turning compass, carpenters' work, a light that hides.
public sealed partial class ItemFx
{
    const float FadesFor = 4,
        LeastRepair = 0.5f,
        LeastLantern = 1;
    const float CountdownHeight = 18;

    static readonly Colour compassLight = new(0.55f, 0.7f, 1),
        repairLight = new(0.5f, 1, 0.55f),
        lanternLight = new(0.55f, 1, 0.5f);

    /// <summary>
    /// Loadouts whose repair is being shown. Add returns false for one already here, so repeated
    /// calls to Repair do not pile up routines.
    /// </summary>
    readonly HashSet<ShipLoadout> repairing = [];

    public void Fog(SceneObject ship, float seconds) => StartRoutine(Last(ship, "fog", seconds));

    public void Mark(SceneObject ship, float seconds)
    {
        Play("mark_stamp", ship.Position + Vector3.UnitY * 3, Quaternion.Identity, 1, ship);
        StartRoutine(Last(ship, "mark", seconds));
    }

    IEnumerator<Wait> Last(SceneObject ship, string key, float seconds)
    {
        var (root, _) = Begin(ship, key);
        for (var end = Clock.Time + seconds; root && Clock.Time < end; )
            yield return Wait.NextFrame;
        yield return Wait.For(End(root));
    }

    /// <summary>
    /// The light is null unless a colour is passed; callers that pass one rely on this when they
    /// write light! in their loops.
    /// </summary>
    static (SceneObject Root, Light? Light) Begin(SceneObject ship, string key, Colour? colour = null, float range = 0)
    {
        var root = new SceneObject("ItemFx_" + key, ship, Vector3.UnitY);
        foreach (var row in MagicLayers.Of(key))
            row.Build(root).Play();
        if (colour is not { } shines)
            return (root, null);
        var light = FxBuilder.FlashLight(root, shines, range);
        light.Object.LocalPosition = Vector3.UnitY * 5;
        light.Enabled = true;
        return (root, light);
    }

    /// Its particles live out first.
    static IEnumerator<Wait> End(SceneObject root)
    {
        // The root may have gone before the fade begins, and again while it lasts, so it is tested
        // on both sides of the wait.
        if (!root)
            yield break;
        ParticleSystem.StopAll(root);
        if (root.GetBelow<Light>() is { } light)
            light.Enabled = false;
        yield return Wait.For(FadesFor);
        if (root)
            root.Destroy();
    }

    /// Until she is carried off; the seconds are counted over her.
    public void TeleportAura(SceneObject ship, float seconds, ShipHullHealth? hull, string destination) =>
        StartRoutine(Turning(ship, seconds, hull, destination));

    IEnumerator<Wait> Turning(SceneObject ship, float seconds, ShipHullHealth? hull, string destination)
    {
        var (root, light) = Begin(ship, "teleport", compassLight, 28);
        var count = new Countdown(destination);
        // Ends early if she sinks; without a hull component the time alone decides.
        for (var end = Clock.Time + seconds; root && Clock.Time < end && hull is not { IsSunk: true }; )
        {
            var left = (float)(end - Clock.Time);
            // A pulse between 0.3 and 2.7, with up to 3 added as the time runs out; at half time
            // 1.5 is added. The clock is wrapped at 1000 before the cast, since a float loses fine
            // steps as its value grows.
            light!.Intensity = 1.5f + 1.2f * MathF.Sin(6 * (float)(Clock.Time % 1000)) + 3 * (1 - left / seconds);
            count.Show(ship, left);
            yield return Wait.NextFrame;
        }
        // Closed before the wait in End, or the last number would hang there through the fade.
        count.Close();
        yield return Wait.For(End(root));
    }

    public void TeleportBurst(Vector3 at, SceneObject? owner) =>
        Play("teleport_burst", at + Vector3.UnitY * AboveShip, Quaternion.Identity, 1, owner);

    /// As long as the carpenters work.
    public void Repair(SceneObject ship, ShipLoadout loadout)
    {
        if (repairing.Add(loadout))
            StartRoutine(Repairing(ship, loadout));
    }

    IEnumerator<Wait> Repairing(SceneObject ship, ShipLoadout loadout)
    {
        var (root, light) = Begin(ship, "repair", repairLight, 30);
        // The lower limit holds the show for half a second even if Repairing is false when the
        // routine starts.
        for (var since = Clock.Time; root && loadout && (loadout.Repairing || Clock.Time < since + LeastRepair); )
        {
            light!.Intensity = 2 + 0.6f * MathF.Sin(4 * (float)(Clock.Time % 1000));
            yield return Wait.NextFrame;
        }
        // Taken out before the fade, so that a new repair can start its own show while this one
        // dies away. This also runs when the root was lost, else the loadout would stay blocked.
        repairing.Remove(loadout);
        yield return Wait.For(End(root));
    }

    /// The captain sees his own light burn; all others see a haze where a ship was.
    public void TortugaLight(SceneObject ship, float seconds, bool own)
    {
        if (own)
            StartRoutine(Lantern(ship, seconds));
        else
            Play("tortuga_vanish", ship.Position + Vector3.UnitY * 3, Quaternion.Identity, 1);
    }

    IEnumerator<Wait> Lantern(SceneObject ship, float seconds)
    {
        var (root, light) = Begin(ship, "tortuga", lanternLight, 24);
        var loadout = ship.Get<ShipLoadout>();
        // Goes out as soon as stealth ends, but not within the first second, so a flag that is
        // still false at the start does not put it out at once. Without a loadout it burns for the
        // full time.
        for (
            var since = Clock.Time;
            root && Clock.Time < since + seconds && (loadout is not { Stealthed: false } || Clock.Time < since + LeastLantern);

        )
        {
            var time = (float)(Clock.Time % 1000);
            light!.Intensity = 1.6f + 0.5f * MathF.Sin(3.1f * time) + 0.25f * MathF.Sin(11 * time);
            yield return Wait.NextFrame;
        }
        yield return Wait.For(End(root));
    }

    /// "To Gull Reef  9", above the ship; each number starts large. It keeps the destination with which it began.
    sealed class Countdown
    {
        static readonly Colour ink = new(0.75f, 0.92f, 1);

        readonly Canvas canvas = Canvas.Make("TeleportCountdown", Layers.Teleport);
        readonly Label text;
        readonly string destination;
        /// <summary>
        /// No count is ever -1, so the first Show that finds a camera writes the text.
        /// </summary>
        int shown = -1;

        public Countdown(string destination)
        {
            this.destination = destination;
            text = Label.Make(canvas.Object, "", LoginChrome.Heading, 36, ink, TextPlace.Middle, new Vector2(620, 54));
            text.Shadow = new DropShadow(Colour.Black.Faded(0.6f), new Vector2(0, -3));
        }

        public void Show(SceneObject ship, float left)
        {
            if (Camera.Main is not { } camera)
                return;
            var seen = camera.ToScreen(ship.Position + Vector3.UnitY * CountdownHeight);
            // A point behind the camera can still project onto the screen, so the depth has to be
            // positive.
            text.Object.Active = seen.Z > 0 && !ship.IsHidden;
            text.Rect.Position = canvas.Rect.FromScreen(new Vector2(seen.X, seen.Y));
            var started = left - MathF.Floor(left);
            // Uses the part of the second that is left: at 3.9 the scale is about 1.28, at 3.1 it
            // is almost 1. The jump back up falls together with the change of number.
            text.Rect.Scale = new Vector2(1 + 0.35f * started * started);
            if (shown == (int)MathF.Ceiling(left))
                return;
            // Rounded up, so 3.9 seconds left shows 4 and the count ends on 1, not 0.
            shown = (int)MathF.Ceiling(left);
            text.Text = $"{destination}  {shown}";
        }

        public void Close()
        {
            if (canvas)
                canvas.Object.Destroy();
        }
    }
}
