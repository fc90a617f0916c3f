/*
 * Draws arcs on a circle round the captain's ship, each turned towards where a shot came from.
 * Report lets through only blows taken with a known origin and makes the canvas when there is
 * none; Show then restarts a fitting arc or adds one, and OnLateUpdate places those still within
 * their life. Arcs are switched off rather than destroyed, so Show can use them again.
 */
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// Arcs round the captain's ship that point at whoever has just hit her.
[Order(532)]
public sealed class HitIndicator : Component
{
    const int Order = Layers.HitArcs;
    const double Life = 1.2,
        SameShooterFor = 0.3,
        MeasuredFor = 2;
    const float Radius = 150,
        SameShooterWithin = 15;
    const float Flares = 0.06f,
        Holds = 0.5f; // shares of its life

    static HitIndicator? instance;

    sealed record Arc(Image Img)
    {
        public Vector3 From;
        public double Since = -Life;
        public double Age => Clock.Unscaled - Since;
    }

    readonly List<Arc> arcs = [];
    Canvas canvas = null!;
    SceneObject? measured;
    Vector3 hullCentre;
    double measureAt;

    /// For a shot that hit the captain's own ship.
    public static void Report(SeenBlow blow)
    {
        if (blow is not { IsTaken: true, From: { } fromWorld })
            return;
        // Comes before the headless check, so the plates hear of the hit even where no arc can be
        // drawn.
        TargetPlates.ReportHit(fromWorld);
        if (App.Headless)
            return;
        if (!instance)
            instance = HudCanvas.Make("HitIndicator", Order).Object.Add<HitIndicator>();
        instance.Show(fromWorld);
    }

    protected override void OnCreate() => canvas = Get<Canvas>()!;

    void Show(Vector3 from)
    {
        // A shot within 0.3 s and 15 metres of an earlier one restarts that arc, so a broadside
        // doesn't stack several on one spot. Failing that, one that has run out is taken.
        var arc = arcs.Find(arc => arc.Age < SameShooterFor && Vector3.Distance(arc.From, from) < SameShooterWithin)
            ?? arcs.Find(static arc => arc.Age >= Life);
        if (arc == null)
        {
            var image = Image.Make("Arc", canvas.Object, HudArt.Get("hud3_hit_arc"), Colour.White, new(250, 120));
            image.Rect.Anchor = Vector2.Zero;
            arcs.Add(arc = new Arc(image));
        }
        (arc.From, arc.Since) = (from, Clock.Unscaled);
    }

    protected override void OnLateUpdate()
    {
        var (ship, camera) = (MapRuntime.LocalShip().OrNull(), Camera.Main.OrNull());
        // Read each frame, so switching the setting off hides running arcs at once; they age on
        // meanwhile.
        var isOn = ship != null && camera != null && GameSettings.ShowHitDirection;
        foreach (var arc in arcs)
        {
            arc.Img.Enabled = isOn && arc.Age < Life;
            if (arc.Img.Enabled)
                Place(arc, camera!, canvas.FromScreen(Flat(camera!.ToScreen(HullCentre(ship!)))));
        }
    }

    void Place(Arc arc, Camera camera, Vector2 hull)
    {
        var from = camera.ToScreen(arc.From);
        var way = canvas.FromScreen(Flat(from)) - hull;
        // A point behind the camera is projected mirrored, so its direction is turned round.
        if (from.Z < 0)
            way = -way;
        // A shooter almost on top of the hull has no usable direction, and normalizing zero would
        // give NaN; the arc then points up.
        way = way.Length() < 1 ? Vector2.UnitY : Vector2.Normalize(way);
        var age = (float)(arc.Age / Life);
        arc.Img.Rect.Position = hull + Radius * way;
        // The arc stands unturned for a shooter straight above, hence the 90 taken off: one to the
        // right has a direction of 0 and gets -90.
        arc.Img.Rect.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI - 90;
        arc.Img.Rect.Scale = new Vector2(1 + 0.08f * (1 - Math.Clamp(4 * age, 0, 1)));
        // Full after 0.072 s, held until 0.6 s, then down evenly to nothing at 1.2 s.
        arc.Img.Alpha = age < Holds ? Math.Min(1, age / Flares) : (1 - age) / (1 - Holds);
    }

    static Vector2 Flat(Vector3 at) => new(at.X, at.Y);

    /// Of the ship that she is now; her model is measured anew from time to time.
    Vector3 HullCentre(SceneObject ship)
    {
        // Walking through all meshes is kept to once in two seconds, or at once for another ship.
        if (ship != measured || Clock.Unscaled >= measureAt)
        {
            (measured, measureAt) = (ship, Clock.Unscaled + MeasuredFor);
            var box = Bounds.None;
            Matrix4x4.Invert(ship.World, out var toShip);
            foreach (var part in ship.AllBelow<MeshRenderer>())
                if (part is { Enabled: true, Mesh: { } mesh })
                    box = box.With(mesh.Bounds.Transform(part.Object.World * toShip));
            // Height is left at the ship's own origin, so tall masts don't lift the centre.
            hullCentre = box.IsNone ? default : box.Centre with { Y = 0 };
        }
        return ship.ToWorld(hullCentre);
    }
}
