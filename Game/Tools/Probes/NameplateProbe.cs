/*
 * Sails the captain round the nearest NPC ship and then over the most crowded water, noting which
 * plates the HUD shows and taking a picture with each note. Play runs both halves in order: four
 * viewpoints at UI scales 1 and 1.35, then a sweep through zoom steps 0 to 5. Go moves the ship,
 * View turns world places into shares of the screen, and Describe spells out a plate's label.
 * Nothing is checked here, so the notes and pictures are the result. The UI scale is a shared
 * setting and goes back to 1 before the sweep.
 */
using System.Globalization;
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Writes down which ships' plates are shown, from all sides, at two scales and all zooms. People judge it.
public sealed class NameplateProbe : DuelProbe
{
    /// <summary>
    /// Plates are matched to ships by name: this prefix, then the name of the ship's object.
    /// </summary>
    const string Plate = "Plate_";
    const int Described = 4,
        LongestName = 24;

    /// <summary>
    /// The offset is where the captain goes, the name where the NPC then lies as he sees her: from
    /// X +45 she is on his left.
    /// </summary>
    static readonly (string Name, Vector3 Offset)[] places =
    [
        ("above", new(0, 0, -40)),
        ("below", new(0, 0, 40)),
        ("left", new(45, 0, 0)),
        ("right", new(-45, 0, 0)),
    ];

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        var npc = Nearest(static _ => true);
        if (npc != null)
            yield return Wait.For(Go(npc.Position + new Vector3(0, 0, -45), 3));
        var plates = Live.All<ShipNameplates>().ToArray().FirstOrDefault();
        foreach (var scale in new[] { 1, 1.35f })
        {
            GameSettings.UiScale = scale;
            GameSettings.ApplyUiScale();
            // Without an NPC the viewpoints are skipped, but the zoom sweep below still runs.
            if (npc == null)
                continue;
            foreach (var (name, offset) in places)
            {
                yield return Wait.For(Go(npc.Position + offset, 1.6));
                yield return Wait.ForReal(0.6);
                var at = Camera.Main is { } camera ? View(camera, npc.Position) : default;
                // Hidden covers three cases: no plate layer, no plate of that name, or an inactive
                // one. If several children share the name, the last decides.
                var isShown = plates?.Object.Children.LastOrDefault(plate => plate.Name == Plate + npc.Object.Name) is { Active: true };
                Note(
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"scale {scale} NPC {name} (screen {at.X:0.00},{at.Y:0.00}): plate {(isShown ? "shown" : "HIDDEN")}"
                    )
                );
                yield return Wait.For(Snap($"scale_{scale:0.00}_{name}"));
            }
        }
        GameSettings.UiScale = 1;
        GameSettings.ApplyUiScale();

        var ships = Afloat();
        // 22,500 is 150 squared, so each ship scores the ships within 150 m, herself included. One
        // with two neighbours scores 3 and beats a loner's 1. With no ships the captain's own
        // place serves.
        var middle =
            ships.Length == 0
                ? Ship.Position
                : ships.MaxBy(one => ships.Count(other => Vector3.DistanceSquared(one.Position, other.Position) < 22_500))!.Position;
        yield return Wait.For(Go(middle + new Vector3(0, 0, -30), 2));
        // The camera is looked up again at each step, and the sweep ends early if it is gone.
        for (var zoom = 0; zoom < 6 && ShipCameraFollow.Instance.OrNull() is { } follow; zoom++)
        {
            follow.SetZoom(zoom);
            yield return Wait.ForReal(1.2);
            // A ship counts when the fog of war lets her be seen, she is in front of the camera (Z
            // above 0) and at least 3% inside the screen's edges. At X 0.02 she is left out, since
            // her plate could be cut off there.
            var inSight = Camera.Main is { } camera
                ? Afloat()
                    .Count(one =>
                        World.FogOfWar.CanSee(one.Get<ShipHullHealth>()!)
                        && View(camera, one.Position) is { Z: > 0, X: > 0.03f and < 0.97f, Y: > 0.03f and < 0.97f }
                    )
                : 0;
            // The longer prefix keeps other ships' plates out, so that this number can be held
            // against the NPCs on screen.
            var named = plates?.Object.Children.Count(static plate =>
                plate.Active && plate.Name.StartsWith(Plate + "Npc", StringComparison.Ordinal)
            )
                ?? 0;
            Note($"zoom {zoom}: {inSight} NPCs on screen, {named} named");
            if (zoom == Described && plates)
                Note(
                    string.Concat(
                        plates
                            .Object.Children.Where(static plate => plate.Active && plate.Name.StartsWith(Plate, StringComparison.Ordinal))
                            .Select(Describe)
                    )
                );
            yield return Wait.For(Snap($"zoom_{zoom}"));
        }
        Finish();
    }

    IEnumerator<Wait> Go(Vector3 to, double pause)
    {
        // The height is overwritten, so callers need not care about Y in their offsets.
        Motor.DevTeleport(to with { Y = 0.3f }, Quaternion.Identity);
        yield return Wait.ForReal(pause);
        Motor.Stop();
    }

    /// How a plate's name is drawn, for when it is there but can't be read.
    static string Describe(SceneObject plate)
    {
        if (plate.Find("Name")?.Get<Label>() is not { } name)
            return $"[{plate.Name}: no Name] ";
        // Callers pass plates that start with the prefix, so cutting it off leaves the ship's
        // name. Min keeps the later cut in range for names under 24 characters.
        var (ship, ink, at) = (plate.Name[Plate.Length..], name.Colour, plate.Rect!.Position);
        return string.Create(
                CultureInfo.InvariantCulture,
                $"[{ship[..Math.Min(ship.Length, LongestName)]}: text='{name.Text}' col={ink.A:0.00}/{ink.R:0.0},{ink.G:0.0},{ink.B:0.0} "
            )
            + string.Create(
                CultureInfo.InvariantCulture,
                $"en={name.Enabled} act={name.Object.IsActive} font={name.Font.Name} fs={name.FontSize} wide={name.PreferredWidth:0} scale={plate.Rect.Scale.X:0.00} pos=({at.X:0.00}, {at.Y:0.00})] "
            );
    }

    /// From the lower left (0, 0) to the upper right (1, 1).
    static Vector3 View(Camera camera, Vector3 place)
    {
        var at = camera.ToScreen(place);
        // Screen Y is counted from the top, so it is turned over: 270 of 1080 becomes 0.75. Z
        // stays as it came, for the test of what lies in front.
        return new Vector3(at.X / Screen.Width, 1 - at.Y / Screen.Height, at.Z);
    }
}
