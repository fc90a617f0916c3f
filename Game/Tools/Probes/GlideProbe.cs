/*
 * Checks that interface marks do not lag behind the camera while it moves. Play puts the ship
 * where many others are, holds the right arrow key down, and at the end of each of 60 frames
 * compares the places of name plates and ruler ticks with where the camera projects their ships
 * and sea positions. MeasurePlates and MeasureRuler feed these differences to Compare, which keeps
 * their number and the worst of them for the verdict.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// While the camera glides over many ships, names and rulers lie in every frame where that frame shows what they belong to.
public sealed class GlideProbe : DuelProbe
{
    /// <summary>
    /// 60 frames and 12 pictures make one picture every fifth frame.
    /// </summary>
    const int Frames = 60,
        Filmed = 12;
    const float Pixel = 1;

    float worst;
    int measured;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Seek(() => Nearest(static _ => true)));
        var ships = Afloat();
        // The ship with the most others within 150, as 22,500 is 150 squared. Each ship also
        // counts herself, which adds one to all and changes nothing. At least one must be afloat,
        // hence the search before.
        var middle = ships.MaxBy(one => ships.Count(other => Vector3.DistanceSquared(one.Position, other.Position) < 22_500))!.Position;
        Motor.DevTeleport(middle with { Y = 0.3f }, Quaternion.Identity);
        yield return Wait.ForReal(2);
        if (ShipCameraFollow.Instance.OrNull() is not { } follow)
        {
            Finish(false, "no camera");
            yield break;
        }
        follow.SetZoom(4);
        yield return Wait.ForReal(1);
        var plates = Live.All<ShipNameplates>()[0];
        var (start, most) = (follow.Position, 0);
        Key(InputKind.KeyDown);
        for (var frame = 0; frame < Frames; frame++)
        {
            if (frame % (Frames / Filmed) == 0)
                Screenshot.Take(Path.Combine(Folder, $"glide_{frame:00}.png"), static _ => { });
            // Measured once the frame is finished, when camera and marks both have their places
            // for it; earlier, one might still hold those of the frame before.
            yield return Wait.EndOfFrame;
            most = Math.Max(most, MeasurePlates(plates));
            MeasureRuler();
            yield return Wait.NextFrame;
        }
        Key(InputKind.KeyUp);
        var way = Vector3.Distance(start, follow.Position);
        // An error of nothing would also come from a camera that stood still or from marks that
        // were not there, so the glide, the named ships and the number of comparisons have to be
        // large enough too.
        Check(
            way > 20 && most > 0 && measured > Frames && worst < Pixel,
            $"camera glided {way:0} m over up to {most} named ships: {measured} places, at worst {worst:0.00} px off"
        );
        follow.Recenter();
        Finish();
    }

    static void Key(InputKind kind) => Input.Inject(new InputEvent(kind, Key: Engine.Key.RightArrow));

    void Compare(float isAt, float belongs)
    {
        measured++;
        worst = Math.Max(worst, MathF.Abs(isAt - belongs));
    }

    /// Names stand below their ships, or a few whole steps above that place where they would cover each other.
    int MeasurePlates(ShipNameplates plates)
    {
        var (canvas, camera, count) = (plates.Get<Canvas>()!, Camera.Main!, 0);
        foreach (var ship in Live.All<ShipHullHealth>())
        {
            // Ships without a visible plate are passed over and not counted.
            var plate = plates.Object.Children.FirstOrDefault(plate => plate.Active && plate.Name == "Plate_" + ship.Name)?.Rect;
            if (plate == null)
                continue;
            var at = camera.ToScreen(ship.Position - new Vector3(0, ShipNameplates.Below, 0));
            var off = plate.ToScreen(default) - new Vector2(at.X, at.Y);
            // Turns the height above the projected point into steps of Lift, in canvas units. A
            // plate raised by two whole steps gives 2 and no error; 2.1 gives a tenth of Lift,
            // which the line below turns back into pixels.
            var steps = (ShipNameplates.DropBy - off.Y / canvas.ScaleFactor) / ShipNameplates.Lift;
            Compare(off.X, 0);
            Compare((steps - MathF.Round(steps)) * ShipNameplates.Lift * canvas.ScaleFactor, 0);
            count++;
        }
        return count;
    }

    void MeasureRuler()
    {
        var (camera, strip) = (Camera.Main!, Scenes.Find("TopRuler")!);
        // Outside a region the ruler is taken to span 600 to each side of the origin.
        var (centre, half) = SeaZoneTracker.Current is { } region ? (region.offset, region.half) : (Vector3.Zero, 600f);
        var (from, along) = camera.Ray(new Vector2(Screen.Width, Screen.Height) / 2);
        // Where the view's centre ray meets the sea at height 0. From a height of 50 with a slope
        // of -0.5 it goes 100 lengths along the ray; the camera must not look level.
        var middle = from - along * (from.Y / along.Y);
        SceneObject[] ticks = [.. strip.Children.Where(static child => child.Name == "Tick")];
        for (var i = 0; i < ticks.Length; i++)
        {
            // Hidden ticks are skipped here and not in the list, since a tick's index gives its
            // place.
            if (!ticks[i].Get<Image>()!.Enabled)
                continue;
            // Ticks spread evenly from edge to edge: with 13 of them and a half width of 600, tick
            // 0 belongs at -600, tick 6 at the centre and tick 12 at +600. There must be at least
            // two.
            var belongs = camera.ToScreen(new Vector3(centre.X - half + 2 * half * i / (ticks.Length - 1), 0, middle.Z));
            Compare(ticks[i].Rect!.ToScreen(default).X, belongs.X);
        }
    }
}
