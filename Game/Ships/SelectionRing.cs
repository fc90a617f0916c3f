using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// Four red arcs on the water round the ship that the captain has chosen as his target.
[Order(700)]
public sealed class SelectionRing : Component
{
    const int Points = 64,
        Arcs = 4;
    const float Height = 0.45f,
        Thickness = 0.75f,
        Pulse = 0.03f,
        MostOfScreen = 0.28f;
    const float Margin = 2.5f,
        Usual = 12.5f,
        Smallest = 6,
        Largest = 26;

    static readonly Colour red = new(1, 0.30f, 0.20f);

    /// Along one of them: open water, then an arc that runs out to points.
    static readonly (float At, float Share)[] arc = [(0, 0), (0.19f, 0), (0.25f, 0.45f), (0.5f, 1), (0.75f, 0.45f), (0.81f, 0), (1, 0)];

    static SelectionRing? instance;

    readonly Vector3[] ring = new Vector3[Points];
    Lines line = null!;
    ShipHullHealth? shown;
    float radius = 12;

    /// Whom the captain of this process aims at; whoever knows says so.
    public static Func<ShipHullHealth?> Target { get; set; } = static () => null;

    public static void Ensure()
    {
        if (instance || App.Headless)
            return;
        instance = Scenes.Keep<SelectionRing>();
    }

    protected override void OnCreate()
    {
        line = Object.Add<Lines>();
        line.IsLoop = true;
        line.IsFlat = true;
        line.Colours = red;
        line.IsForcedOff = true;
        var widths = from i in Enumerable.Range(0, Arcs) from point in arc select ((i + point.At) / Arcs, Thickness * point.Share);
        line.Width = new Curve([.. widths]);
    }

    protected override void OnLateUpdate()
    {
        var target = MapRuntime.LocalShip() ? Target().OrNull() : null;
        if (target is not { IsSunk: false, Object.IsActive: true })
            target = null;
        line.IsForcedOff = target == null;
        if (target != shown && target)
            radius = Measure(target.Object);
        shown = target;
        if (target)
            Draw(target.Position with { Y = Height + Ground(target) }, 1 + Pulse * MathF.Sin((float)(3 * Clock.Time % Math.Tau)));
    }

    /// Round a tower it lies on the stand, which would hide it on the water.
    static float Ground(ShipHullHealth target) => target.Get<NpcIdentity>()?.Type is { structure: true } ? target.Position.Y : 0;

    static float Measure(SceneObject ship)
    {
        var half = 0f;
        foreach (var solid in ship.AllBelow<Collider>())
            if (!solid.IsTrigger)
                half = Math.Max(half, HalfWidth(solid.Bounds));
        if (half < 1)
            foreach (var part in ship.AllBelow<Renderer>())
                if (part.Name.Contains("hull", StringComparison.OrdinalIgnoreCase))
                    half = Math.Max(half, HalfWidth(part.Bounds));
        return Math.Clamp(half < 1 ? Usual : half + Margin, Smallest, Largest);
    }

    static float HalfWidth(in Bounds bounds) => Math.Max(bounds.Size.X, bounds.Size.Z) / 2;

    void Draw(Vector3 centre, float pulse)
    {
        // Its widest moment has to fit: so it goes on pulsing from close by, too.
        var wide = radius * pulse * Fitting(centre, radius * (1 + Pulse));
        for (var i = 0; i < Points; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Points);
            ring[i] = centre + new Vector3(wide * cos, 0, wide * sin);
        }
        line.Set(ring);
    }

    /// From close by, the ring must not fill the screen.
    static float Fitting(Vector3 centre, float wide)
    {
        if (Camera.Main is not { } view)
            return 1;
        var (middle, rim) = (view.ToScreen(centre), view.ToScreen(centre + view.Object.Right * wide));
        var (seen, most) = (new Vector2(rim.X - middle.X, rim.Y - middle.Y).Length(), MostOfScreen * Screen.Height);
        return middle.Z > 0 && seen > most ? most / seen : 1;
    }
}
