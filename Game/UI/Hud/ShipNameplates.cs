/*
 * Keeps a Nameplate for each ship hull and lays them out on a canvas of their own. Every half
 * second Scan adds plates for new ships and removes those of destroyed ones. Each late frame then
 * projects the shown ships through the screen's camera, updates their plates and hands them to
 * Declutter, which settles their final places and hides those without room. The lists of visible
 * plates and taken places are reused and hold good for one frame only.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// A plate under every ship that the captain can see. His own and the six nearest keep clear of each other and of the HUD.
[Order(534)]
public sealed class ShipNameplates : Component
{
    const int Order = Layers.Plates,
        MostOthers = 6,
        MostLifts = 4;
    const double ScanEvery = 0.5;
    /// <summary>
    /// Below is in world units under the ship's position; the other two are canvas units.
    /// </summary>
    internal const float Below = 1.5f,
        DropBy = 34,
        Lift = 30;
    /// <summary>
    /// Least distance between two plates' places. High is more than one Lift, so a plate on the
    /// very spot of another needs two lifts: 30 is still taken, 60 is free.
    /// </summary>
    const float Wide = 120,
        High = 34;

    const float UnderHudLow = 20,
        UnderHudHigh = 10; // of a plate, what must not be covered

    /// That a ship is back is known before her new place.
    const double ComesBackIn = 0.5;

    readonly Dictionary<ShipHullHealth, Nameplate> plates = [];
    readonly List<Nameplate> visible = [];
    readonly List<(float X, float Y)> taken = [];
    Canvas canvas = null!;
    double nextScan;

    public static ShipNameplates? Create() => App.Headless ? null : HudCanvas.Make("ShipNameplates", Order).Object.Add<ShipNameplates>();

    protected override void OnCreate()
    {
        canvas = Get<Canvas>()!;
        canvas.CatchesPointer = false;
    }

    protected override void OnLateUpdate()
    {
        if (Clock.Unscaled >= nextScan)
        {
            nextScan = Clock.Unscaled + ScanEvery;
            Scan();
        }
        if (ScreenCamera() is not { } camera)
            return;
        visible.Clear();
        var own = MapRuntime.LocalShip().OrNull();
        foreach (var (ship, plate) in plates)
        {
            // A destroyed ship stays in the dictionary until the next Scan, so it is tested before
            // anything on it is read.
            var isSeen = ship && IsShown(ship, plate, own);
            var at = isSeen ? camera.ToScreen(ship.Position - new Vector3(0, Below, 0)) : default;
            if (!isSeen || at.Z <= 0)
            {
                plate.Root.Object.Active = false;
                continue;
            }
            plate.Root.Position = canvas.FromScreen(new Vector2(at.X, at.Y)) - new Vector2(0, DropBy);
            plate.IsOwn = ship.Object == own;
            // Squared, as it only serves for sorting. Without an own ship the depth before the
            // camera takes its place.
            plate.Far = own != null ? Vector3.DistanceSquared(ship.Position, own.Position) : at.Z * at.Z;
            // Must come before Declutter, which needs the HalfWidth set by it.
            plate.Update();
            visible.Add(plate);
        }
        if (visible.Count > 0)
            Declutter();
    }

    void Scan()
    {
        foreach (var ship in Live.All<ShipHullHealth>())
            if (!plates.ContainsKey(ship))
                plates[ship] = new Nameplate(ship, canvas.Object);
        foreach (var (ship, plate) in plates)
        {
            if (ship)
                continue;
            plate.Root.Object.Destroy();
            // Dictionary allows removal during its own enumeration; adding here would break the
            // loop.
            plates.Remove(ship);
        }
    }

    static bool IsShown(ShipHullHealth ship, Nameplate plate, SceneObject? own)
    {
        // Pushed on in each frame in which she is sunk, so the half second starts when she is
        // back.
        if (ship.IsSunk)
            plate.IsBackAt = Clock.Unscaled + ComesBackIn;
        if (Clock.Unscaled < plate.IsBackAt || plate.IsAdmirals || FogOfWar.Suspended || !FogOfWar.CanSee(ship))
            return false;
        // The settings hide the own plate and those of other players; neither hides an NPC's.
        return ship.Object == own ? !GameSettings.HideOwnPlate : !ship.IsPlayerShip || !GameSettings.HideOtherPlates;
    }

    /// Whichever camera the player looks through.
    internal static Camera? ScreenCamera()
    {
        var best = Camera.Main.OrNull();
        // The highest order wins, and on a tie the one found first, beginning with the main
        // camera.
        foreach (var camera in Live.All<Camera>())
            if (camera is { IsLive: true, IsAutomatic: true, Target: null } && (best == null || camera.Order > best.Order))
                best = camera;
        return best;
    }

    /// The own plate stays where it is and on top; others rise until they are free, and those in the HUD's way go.
    void Declutter()
    {
        // Places are given out in this order: the own plate first, then the nearest, so farther
        // ones have to give way.
        visible.Sort(static (a, b) => a.IsOwn != b.IsOwn ? (a.IsOwn ? -1 : 1) : a.Far.CompareTo(b.Far));
        taken.Clear();
        var (size, scale, others) = (canvas.Extent, MobileControls.Active ? 1.5f : 1, 0);
        foreach (var plate in visible)
        {
            var at = plate.Root.Position;
            // After four lifts the plate stays where it has got to, even if that place is taken.
            if (!plate.IsOwn && others < MostOthers)
                for (var i = 0; i < MostLifts && IsTaken(at, scale); i++)
                    at.Y += Lift * scale;
            plate.Root.Position = at;
            var isShown = plate.IsOwn || others < MostOthers && !IsUnderHud(at, size, scale, plate.HalfWidth);
            // Counted even when the HUD hides it, so a farther ship does not move up into its
            // share of the six.
            if (!plate.IsOwn)
                others++;
            plate.Root.Object.Active = isShown;
            if (!isShown)
                continue;
            // Only shown plates take room; a hidden one pushes nobody up.
            taken.Add((at.X, at.Y));
            if (plate.IsOwn)
                plate.Root.BringToFront();
        }
    }

    bool IsTaken(Vector2 at, float scale)
    {
        foreach (var (x, y) in taken)
            if (MathF.Abs(x - at.X) < Wide * scale && MathF.Abs(y - at.Y) < High * scale)
                return true;
        return false;
    }

    /// Wherever the player has put it.
    static bool IsUnderHud(Vector2 at, Vector2 size, float scale, float halfWidth) =>
        at.Y + 30 > size.Y - 100
        || at.X < 20
        || at.X > size.X - 20
        || !HudRoom.IsFree(
            HudPart.ShipNames,
            at - scale * new Vector2(halfWidth, UnderHudLow),
            at + scale * new Vector2(halfWidth, UnderHudHigh)
        );

    /// "Npc_PirateLight_reef_raider_2-1_5" is a Reef Raider.
    public static string NpcName(string objectName)
    {
        // The catalogue goes first; the prefixes serve names it does not know. The result is
        // untranslated, and Nameplate passes it through L10n.
        if (NpcCatalog.FromName(objectName) is { } kind)
            return kind.name;
        return objectName.StartsWith("Npc_PirateLight", StringComparison.Ordinal) ? "Pirate Raider"
            : objectName.StartsWith("Npc_PirateHeavy", StringComparison.Ordinal) ? "Pirate Man-o'-War"
            : objectName.StartsWith("Npc_Merchant", StringComparison.Ordinal) ? "Merchant Galleon"
            : "Unknown vessel";
    }
}
