using System.Numerics;

namespace Harrowdeep.Engine;

/// Pictures what lies on the sea, from straight above and for shaders only: wakes, splashes. It moves with the
/// player's view, and water reads it with one look however many ships there are.
[Order(600)]
public sealed class SurfaceMap : Component
{
    const float Above = 500;

    Camera camera = null!;
    Property texture,
        place,
        isOn;

    /// Shaders made "#only" for this name are drawn; they find the picture as "_Name" with "_NameST" and "_NameOn".
    public string Map { get; set; } = "wake";

    /// Metres across.
    public float Size { get; set; } = 460;
    public int Pixels { get; set; } = 768;

    protected override void OnStart()
    {
        var name = "_" + char.ToUpperInvariant(Map[0]) + Map[1..];
        (texture, place, isOn) = (name, name + "ST", name + "On");
        camera = Object.Add<Camera>();
        camera.Map = Map;
        camera.Order = -100;
        camera.Target = new RenderTarget(name, Pixels, Pixels, TextureFormat.Half) { HasDepth = false };
        camera.Background = Background.Colour;
        (camera.HasFinish, camera.ShowsShadows, camera.ShowsFog) = (false, false, false);
        (camera.FlatSize, camera.Near, camera.Far) = (Size / 2, 1, Above * 2);
        Object.Rotation = Turn.Euler(90, 0);
        Globals.Set(texture, camera.Target);
    }

    protected override void OnLateUpdate()
    {
        if (Camera.Main is not { } view)
            return;
        // In whole pixels, or the foam would swim while the camera glides.
        var pixel = Size / Pixels;
        var centre = Focus(view);
        centre = new Vector3(MathF.Round(centre.X / pixel) * pixel, Above, MathF.Round(centre.Z / pixel) * pixel);
        Object.Position = centre;
        Globals.Set(place, new Vector4(1 / Size, 1 / Size, 0.5f - centre.X / Size, 0.5f - centre.Z / Size));
        Globals.Set(isOn, 1);
    }

    protected override void OnDisable() => Globals.Set(isOn, 0);

    protected override void OnDestroy() => camera?.Target?.Destroy();

    /// The point of the water in the middle of the view, no further off than the map can cover.
    Vector3 Focus(Camera view)
    {
        var (from, along) = (view.Position, view.Object.Forward);
        var distance = along.Y < -0.01f ? Math.Min(from.Y / -along.Y, Size / 2) : Size / 2;
        return from + along * distance;
    }
}
