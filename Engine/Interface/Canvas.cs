using System.Numerics;

namespace Harrowdeep.Engine;

/// How a canvas's units follow the size of the screen.
public enum CanvasFit
{
    /// The whole reference area stays visible; what is left over makes the canvas larger.
    Expand,

    /// ScaleFactor pixels a unit, whatever the size.
    Fixed,
}

/// A sheet on which interface elements are drawn: over the screen, or in the world. A canvas below another one
/// belongs to it, unless it has an order of its own: then it may lie above or below everything else.
public sealed partial class Canvas : Component
{
    static float interfaceScale = 1;

    Rect rect = null!;
    Vector2 reference = new(1920, 1080);
    CanvasFit fit;
    float scaleFactor = 1;
    int order;
    bool hasOwnOrder,
        followsInterfaceScale = true,
        isInWorld;

    /// The player's choice: 1.25 makes everything a quarter larger, on all canvases that follow it.
    public static float InterfaceScale
    {
        get => interfaceScale;
        set
        {
            if (interfaceScale == value)
                return;
            interfaceScale = value;
            foreach (var canvas in Live.All<Canvas>())
                canvas.rect.Touch();
        }
    }

    /// Higher ones lie on top; among equals the younger one.
    public int Order
    {
        get => order;
        set
        {
            (order, hasOwnOrder) = (value, true);
            rect.Parent?.Touch();
            rect.Touch();
        }
    }

    /// The size for which the elements were designed.
    public Vector2 Reference
    {
        get => reference;
        set
        {
            reference = value;
            rect.Touch();
        }
    }

    public CanvasFit Fit
    {
        get => fit;
        set
        {
            fit = value;
            rect.Touch();
        }
    }

    /// Pixels a unit. Setting it makes the canvas a fixed one.
    public float ScaleFactor
    {
        get => fit == CanvasFit.Fixed ? scaleFactor : MathF.Min(Screen.Width / ReferenceNow.X, Screen.Height / ReferenceNow.Y);
        set
        {
            (scaleFactor, fit) = (value, CanvasFit.Fixed);
            rect.Touch();
        }
    }

    /// Off for screens that keep their size whatever the player chose.
    public bool FollowsInterfaceScale
    {
        get => followsInterfaceScale;
        set
        {
            followsInterfaceScale = value;
            rect.Touch();
        }
    }

    /// The reference size with the player's scale in it.
    public Vector2 ReferenceNow => followsInterfaceScale && !isInWorld ? reference / interfaceScale : reference;

    /// Lies in the scene, in its object's plane, a unit being a metre times the object's scale.
    public bool IsInWorld
    {
        get => isInWorld;
        set
        {
            isInWorld = value;
            rect.Touch();
        }
    }

    /// Off, the pointer never meets what is on it.
    public bool CatchesPointer { get; set; } = true;

    /// The size of the whole canvas in its units.
    public Vector2 Extent => isInWorld ? rect.Size : new Vector2(Screen.Width, Screen.Height) / ScaleFactor;

    public Rect Rect => rect;

    /// Not within another canvas.
    public bool IsRoot => rect.Parent?.NearestCanvas == null;

    /// A point of the screen (pixels from the top left) in units from the canvas's lower left corner.
    public Vector2 FromScreen(Vector2 pixel) => rect.FromScreen(pixel) - rect.LowerLeft;

    /// A new canvas over the screen.
    public static Canvas Make(string name, int order, SceneObject? parent = null)
    {
        var canvas = new SceneObject(name, parent).Add<Canvas>();
        canvas.Order = order;
        return canvas;
    }

    protected override void OnCreate()
    {
        Interface.Start();
        rect = Object.Rect.OrNull() ?? Object.Add<Rect>();
        rect.Canvas = this;
        batch = new Batch();
        rect.Parent?.Touch();
        rect.Touch();
    }

    protected override void OnEnable() => rect.Touch();

    protected override void OnDestroy() => batch.Free();
}
