/*
 * Places the camera each frame from two values: focus, the point on the sea it looks at, and
 * distance, which eases towards the chosen zoom step. OnLateUpdate finds a ship if there is none,
 * then reads zoom and pan input, follows the ship, bounds the focus and places the camera.
 * Following says who moves the focus: the ship while it is true, the player once he pans or
 * LookAtPoint is called. Outside callers change the same state through the public methods, and the
 * next late update shows it.
 */
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.CameraFx;

/// Looks down on the captain's ship from a fixed heading at one of five distances. The player may look elsewhere and come back.
[Order(500)]
public sealed class ShipCameraFollow : Component
{
    const float EdgePixels = 6,
        PinchStep = 1.18f,
        SeaMargin = 120,
        ZoomEase = 8;
    /// <summary>
    /// The opening frame is used only if the ship is within 30 of the map's spawn, and ends once
    /// she is more than 8 from where it began.
    /// </summary>
    const float FrameNear = 30,
        FrameLeave = 8;

    /// <summary>
    /// Keep these ascending: a lower index is nearer, and Place measures the distance between the
    /// first and the last.
    /// </summary>
    static readonly float[] zoomSteps = [55, 85, 115, 170, 260];

    public SceneObject? target;
    public float pitch = 55,
        yaw; // degrees
    public float fieldOfView = 40;
    public int zoomIndex = 2;
    public float panSpeed = 220; // metres a second at a distance of 210 m
    public float followLag = 6,
        mapHalfExtent = 720;
    public bool edgeScroll;

    Camera view = null!;
    Vector3 focus,
        frameOffset,
        frameFrom;
    float distance,
        turned, // of the wheel, since the last step
        pinch;
    /// <summary>
    /// While false, the next Follow jumps to the ship instead of gliding across the map.
    /// </summary>
    bool isSnapped;

    public static ShipCameraFollow? Instance { get; private set; }
    public bool Following { get; private set; } = true;
    public int ZoomSteps => zoomSteps.Length;

    protected override void OnCreate()
    {
        Instance = this;
        view = Object.GetOrAdd<Camera>();
        distance = zoomSteps[zoomIndex];
    }

    public void SetTarget(SceneObject? ship)
    {
        target = ship;
        Following = true;
        isSnapped = false;
        frameOffset = default;
        // Only a map without scene content can shift the first view off the ship by its own
        // offset; otherwise frameOffset stays zero, which means no frame.
        if (!ship || MapRuntime.Current.OrNull()?.Definition is not { useSceneContent: false } map)
            return;
        if (map.spawnCameraOffset.LengthSquared() <= 0.01f || (ship.Position - map.playerSpawn).Flat().Length() > FrameNear)
            return;
        (frameOffset, frameFrom) = (map.spawnCameraOffset, ship.Position);
    }

    public void LookAtPoint(Vector3 point) => (focus, Following) = (point with { Y = 0 }, false);

    public void Recenter() => Following = true;

    public void SnapToShip()
    {
        (Following, frameOffset) = (true, default);
        if (target)
            focus = target.Position with { Y = 0 };
    }

    /// <summary>
    /// Jumps to the distance at once; Step changes only the index and leaves the easing to Zoom.
    /// </summary>
    public void SetZoom(int index)
    {
        zoomIndex = Math.Clamp(index, 0, zoomSteps.Length - 1);
        distance = zoomSteps[zoomIndex];
    }

    protected override void OnLateUpdate()
    {
        var time = Clock.UnscaledDelta;
        if (!target && MapRuntime.LocalShip().OrNull() is { } ship)
            SetTarget(ship);
        view.FieldOfView = fieldOfView;
        var comesHome = KeyBindings.Pressed(Bind.ToTheShip);
        Following |= comesHome;
        // The order matters: Pan may clear Following before Follow reads it, so panning beats the
        // home key in the same frame. Bound must see the final focus, and Place the bounded one.
        Zoom(time);
        Pan(time);
        Follow(time, comesHome);
        Bound();
        Place();
    }

    void Zoom(float time)
    {
        // Touchpads scroll by small parts of a notch, many times a second. The other way begins anew.
        if (turned * Input.Scroll.Y < 0)
            turned = 0;
        // Four scrolls of 0.3 make 1.2 and so one step nearer; the rest is dropped. Over the
        // interface the sum is cleared, so nothing is saved up there.
        turned = Interface.IsOver() ? 0 : turned + Input.Scroll.Y;
        if (MathF.Abs(turned) >= 1)
        {
            Step(turned > 0 ? -1 : 1);
            turned = 0;
        }
        Pinch();
        // The exponential makes the easing independent of the frame rate: after 1/8 s about 63% of
        // the gap is closed, so from 115 to 85 it stands near 96.
        distance += (zoomSteps[zoomIndex] - distance) * (1 - MathF.Exp(-ZoomEase * time));
    }

    void Step(int by) => zoomIndex = Math.Clamp(zoomIndex + by, 0, zoomSteps.Length - 1);

    /// <summary>
    /// Keeps in pinch the finger spread at the last step, 0 when fewer than two fingers are held.
    /// From 100, more than 118 steps nearer and less than about 85 steps away, and that spread is
    /// the new base.
    /// </summary>
    void Pinch()
    {
        Vector2? first = null,
            second = null;
        foreach (ref readonly var touch in Input.Touches)
            if (touch.IsHeld && first == null)
                first = touch.Position;
            else if (touch.IsHeld)
                second ??= touch.Position;
        if (second == null)
        {
            pinch = 0;
            return;
        }
        var spread = Vector2.Distance(first!.Value, second.Value);
        if (pinch <= 0)
            pinch = spread;
        else if (spread > pinch * PinchStep)
        {
            Step(-1);
            pinch = spread;
        }
        else if (spread < pinch / PinchStep)
        {
            Step(1);
            pinch = spread;
        }
    }

    void Pan(float time)
    {
        if (Camera.IsCovered)
            return; // the arrow keys belong to the page that hides the sea
        var way = Vector2.Zero;
        if (!KeyBindings.Typing)
        {
            way.Y += Held(Bind.PanUp, Key.UpArrow) - Held(Bind.PanDown, Key.DownArrow);
            way.X += Held(Bind.PanRight, Key.RightArrow) - Held(Bind.PanLeft, Key.LeftArrow);
        }
        if ((edgeScroll || GameSettings.EdgeScroll) && Window.IsFocused)
            way += AtEdge(Input.MousePosition);
        if (way.LengthSquared() <= 0.01f)
            return;
        Following = false;
        // Keys and edge may add up, so the sum is cut to length 1: diagonals are no faster.
        way = Vector2.Normalize(way);
        // Speed grows with distance, so the sea crosses the screen at a like pace: about 120 a
        // second at 115, 272 at 260.
        focus += Vector3.Transform(new Vector3(way.X, 0, way.Y), Turn.Euler(0, yaw)) * (time * panSpeed * distance / 210);
    }

    static int Held(Bind action, Key arrow) => KeyBindings.Held(action) || Input.IsHeld(arrow) ? 1 : 0;

    /// The mouse at the rim of the window pulls the view along; outside it does not.
    static Vector2 AtEdge(Vector2 mouse)
    {
        if (mouse.X < 0 || mouse.Y < 0 || mouse.X > Screen.Width || mouse.Y > Screen.Height)
            return default;
        return new(
            mouse.X < EdgePixels ? -1
                : mouse.X > Screen.Width - EdgePixels ? 1
                : 0,
            mouse.Y < EdgePixels ? 1
                : mouse.Y > Screen.Height - EdgePixels ? -1
                : 0
        );
    }

    void Follow(float time, bool comesHome)
    {
        // Once dropped, the frame returns only through SetTarget.
        if (frameOffset != default && (!target || !Following || comesHome || Vector3.Distance(target.Position, frameFrom) > FrameLeave))
            frameOffset = default;
        if (!Following || !target)
            return;
        var wanted = target.Position with { Y = 0 } + frameOffset;
        focus = isSnapped && GameSettings.SmoothCamera ? Vector3.Lerp(focus, wanted, 1 - MathF.Exp(-followLag * time)) : wanted;
        isSnapped = true;
    }

    void Bound()
    {
        // Without a sea world the margins cancel out: 720 gives a start of -600 and a width of
        // 1200, and the clamp below runs from -720 to 720. A sea world may be left by 120 on each
        // side.
        var (x, z, width, height) = SeaWorld.Active
            ? SeaWorld.Bounds
            : (SeaMargin - mapHalfExtent, SeaMargin - mapHalfExtent, 2 * (mapHalfExtent - SeaMargin), 2 * (mapHalfExtent - SeaMargin));
        focus.X = Math.Clamp(focus.X, x - SeaMargin, x + width + SeaMargin);
        focus.Z = Math.Clamp(focus.Z, z - SeaMargin, z + height + SeaMargin);
    }

    void Place()
    {
        // From nearest to farthest the camera tilts from pitch - 9 to pitch + 3: with 55, from 46
        // to 58 degrees.
        var far = Math.Clamp((distance - zoomSteps[0]) / (zoomSteps[^1] - zoomSteps[0]), 0, 1);
        Rotation = Turn.Euler(pitch - 9 + far * 12, yaw);
        // Forward comes from the rotation just set, so the rotation has to be first.
        Position = focus - Object.Forward * distance;
    }
}
