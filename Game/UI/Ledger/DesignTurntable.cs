using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Ledger;

/// A ship's design that turns on a stage of its own, far from every map and its weather, and is seen in pictures of the interface.
[Order(900)]
public sealed class DesignTurntable : Component
{
    // csharpier-ignore-start
    const float DegreesPerSecond = 14, RestsFor = 2.5f, ZoomStep = 0.08f, Closest = 0.7f, Furthest = 1.35f;
    const float Smallest = 4, Away = 3;             // metres; distance for a metre of the hull's radius
    const float Shape = 1.7f;                       // in a picture less wide she stands further off
    const float KeelBelow = 0.54f;                  // of her radius, whatever her masts: all hulls stand on one floor
    const float Angle = 24, Pitch = 13, Degree = MathF.PI / 180;
    const int MostPixels = 4096;
    // csharpier-ignore-end

    /// High above the water, which would colour what lies below its surface.
    static readonly Vector3 place = new(60000, 200, 60000);
    static readonly Quaternion look = Turn.Euler(Pitch, -38);

    static readonly StageLight light = new()
    {
        From = new(-30, 40, -30),
        Colour = new(1, 0.93f, 0.8f),
        Intensity = 1.9f,
        Above = new(0.55f, 0.66f, 0.82f),
        Around = new(0.5f, 0.52f, 0.56f),
        Below = new(0.36f, 0.31f, 0.25f),
        Glow = 1.2f,
    };

    static readonly Property sailFill = "_Fill";

    static DesignTurntable? stage;
    static float yaw = 30,
        zoom = 1,
        rests;

    readonly List<Image> viewers = [];
    Camera camera = null!;
    SceneObject pivot = null!;
    SceneObject? model;
    string shown = "";
    float radius = 20;

    /// Lets a picture show the design. False when there is nothing to see of it: the caller shows its flat picture then.
    public static bool Show(Image? picture, string designId)
    {
        if (App.Headless || !picture || GameContent.Load<Model>(DesignCatalog.Get(designId).Visual) is not { } hull)
            return false;
        var table = stage.OrNull() ?? Make();
        table.Place(hull, designId);
        if (!table.viewers.Contains(picture))
            table.viewers.Add(picture);
        picture.Texture = table.camera.Target;
        return true;
    }

    public static void Spin(float degrees) => (yaw, rests) = (yaw + degrees, RestsFor);

    /// Steps above 0 bring her closer.
    public static void Zoom(float steps) => (zoom, rests) = (Math.Clamp(zoom - ZoomStep * steps, Closest, Furthest), RestsFor);

    /// How high above a picture's lower edge she stands, and the height in which she is fully seen.
    public static (float Floor, float Size) FloorIn(Vector2 picture)
    {
        var size = picture.Y / MathF.Max(1, Shape * picture.Y / picture.X);
        var below = KeelBelow * MathF.Cos(Pitch * Degree) / (Away * MathF.Tan(Angle / 2 * Degree));
        return ((picture.Y - size * below) / 2, size);
    }

    static DesignTurntable Make()
    {
        var home = new SceneObject("DesignTurntableStage", null, place);
        home.KeepAcrossScenes();
        return stage = home.Add<DesignTurntable>();
    }

    protected override void OnCreate()
    {
        pivot = new SceneObject("Pivot", Object);
        camera = new SceneObject("PreviewCamera", Object).Add<Camera>();
        camera.IsAutomatic = false;
        camera.FieldOfView = Angle;
        camera.Near = 0.5f;
        camera.Far = 600;
        camera.Background = Background.Colour;
        camera.ShowsShadows = false;
        camera.ShowsFog = false;
        camera.OwnLight = light;
        camera.Target = new RenderTarget("DesignTurntable", 1, 1) { Samples = Quality.IsPlain ? 1 : 4 };
        var fill = new SceneObject("Fill", Object, place + new Vector3(35, 15, 20)).Add<Light>();
        (fill.Colour, fill.Intensity, fill.Range) = (new(0.6f, 0.75f, 1), 0.9f, 140);
    }

    protected override void OnDestroy()
    {
        camera.Target.OrNull()?.Destroy();
        if (stage == this)
            stage = null;
    }

    protected override void OnLateUpdate()
    {
        viewers.RemoveAll(static picture => !picture);
        if (viewers.Count == 0)
        {
            Object.Destroy();
            return;
        }
        if (!Fit())
            return;
        if (rests > 0)
            rests -= Clock.UnscaledDelta;
        else
            yaw = (yaw + DegreesPerSecond * Clock.UnscaledDelta) % 360;
        pivot.LocalRotation = Turn.Yaw(yaw);
        camera.Object.Rotation = look;
        var narrow = MathF.Max(1, Shape * camera.PixelHeight / camera.PixelWidth);
        camera.Object.Position = place - camera.Object.Forward * (radius * Away * zoom * narrow);
        camera.Draw();
    }

    /// As many pixels as the largest picture fills on the screen; false while none is seen.
    bool Fit()
    {
        var most = Vector2.Zero;
        foreach (var picture in viewers)
        {
            if (!picture.IsLive)
                continue;
            var rect = picture.Rect;
            most = Vector2.Max(most, Vector2.Abs(rect.ToScreen(rect.UpperRight) - rect.ToScreen(rect.LowerLeft)));
        }
        if (most.X < 1 || most.Y < 1)
            return false;
        most *= Math.Min(1, MostPixels / Math.Max(most.X, most.Y));
        camera.Target!.Resize((int)MathF.Round(most.X), (int)MathF.Round(most.Y));
        return true;
    }

    void Place(Model hull, string id)
    {
        if (shown == id && model)
            return;
        if (model)
            model.Destroy();
        shown = id;
        pivot.LocalRotation = Quaternion.Identity;
        model = hull.Place("Preview_" + id, pivot);
        var box = Bounds.None;
        foreach (var part in model.AllBelow<MeshRenderer>())
        {
            part.Levels = []; // always in full detail
            part.OwnBlock.Set(sailFill, 0.55f);
            box = box.With(part.Bounds);
        }
        if (box.IsNone)
            box = Bounds.Around(place, Vector3.One);
        radius = Math.Max(Smallest, box.Radius);
        model.LocalPosition = place - box.Centre with { Y = box.Min.Y + KeelBelow * radius };
    }
}
