using Harrowdeep.UI.Settings;

namespace Harrowdeep.World;

/// Draws the scene upside down into a picture that the water reads, wherever a camera looks flatly over it.
[Order(700)]
public sealed class PlanarReflections : Component
{
    public const int WaterLayer = 4;

    const int Smallest = 64;
    const float LowestEye = 0.75f,
        CutBelow = 0.1f,
        Strength = 0.85f;

    /// Pickups' effects, the water itself, the interface, and ships that the fog hides.
    const uint Unseen = 1u << 1 | 1u << WaterLayer | 1u << 5 | 1u << 30;

    static readonly Property picture = "_PlanarReflectionTex",
        isOn = "_PlanarReflectionOn",
        strength = "_PlanarReflectionStrength";

    Camera camera = null!;
    bool isLogged;

    public static PlanarReflections? Instance { get; private set; }

    /// How steeply the view may look down; at 1 every view has its reflection.
    public float MaxDownDot { get; set; } = 0.6f;

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        if (App.Headless || Instance.OrNull() != null || CommandLine.HasExact("--no-reflections"))
            return;
        Instance = Scenes.Keep<PlanarReflections>();
        if (CommandLine.HasExact("--reflections-all"))
            Instance.MaxDownDot = 1;
    }

    /// Whether the sea mirrors anything in this run.
    public static bool AreOn => Instance && GameSettings.Reflections && !Quality.IsPlain;

    /// Whether a view from this height, looking this way, has anything to gain.
    public static bool IsWorthIt(float height, float forwardY, float maxDownDot) => height >= LowestEye && forwardY >= -maxDownDot;

    /// Half the view's size.
    public static int SizeFor(int pixels) => Math.Max(Smallest, pixels / 2);

    protected override void OnCreate()
    {
        camera = new SceneObject("ReflectionCamera", Object).Add<Camera>();
        camera.Enabled = false;
        camera.Order = -10;
        camera.Target = new RenderTarget("PlanarReflection", Smallest, Smallest, TextureFormat.Half);
        camera.Background = Background.Colour;
        camera.HasFinish = false;
        camera.ShowsShadows = false;
    }

    protected override void OnLateUpdate()
    {
        var view = Camera.Main.OrNull();
        var isSeen = view != null && AreOn && IsWorthIt(view.Position.Y, view.Object.Forward.Y, MaxDownDot);
        camera.Enabled = isSeen;
        Globals.Set(isOn, isSeen ? 1 : 0);
        if (isSeen)
            Follow(view!);
    }

    void Follow(Camera view)
    {
        camera.Target!.Resize(SizeFor(view.PixelWidth), SizeFor(view.PixelHeight));
        camera.Layers = view.Layers & ~Unseen;
        camera.OwnView = Matrix4x4.CreateScale(1, -1, 1) * view.View;
        camera.Object.Position = view.Position * new Vector3(1, -1, 1);
        camera.Object.Rotation = view.Rotation;
        var up = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, camera.OwnView.Value));
        var water = Vector3.Transform(new Vector3(0, -CutBelow, 0), camera.OwnView.Value);
        camera.OwnProjection = Camera.CutAt(new Vector4(up, -Vector3.Dot(water, up)), view.Projection);
        Globals.Set(picture, camera.Target);
        Globals.Set(strength, Strength);
        if (isLogged)
            return;
        isLogged = true;
        Log.Info($"PlanarReflections on: {camera.Target.Width}x{camera.Target.Height}, mask {(int)camera.Layers}");
    }

    protected override void OnDestroy()
    {
        Globals.Set(isOn, 0);
        camera.Target.OrNull()?.Destroy();
    }
}
