/*
 * Renders the main camera's view, mirrored at height 0, into a half-size texture that shaders read
 * through global properties. OnStart makes the camera and its target once, OnLateUpdate fits both
 * to the main view, and OnDestroy switches the reflection off before it frees the texture.
 */
namespace Harrowdeep.World;

/// Draws the scene upside down into a picture that the water reads.
[Order(700)]
sealed class Mirror : Component
{
    public const int WaterLayer = 4;

    Camera camera = null!;

    protected override void OnStart()
    {
        camera = new SceneObject("Mirrored camera", Object).Add<Camera>();
        camera.Order = -10;
        // The water reads this picture, so it is left out of it.
        camera.Layers = ~(1u << WaterLayer);
        camera.Target = new RenderTarget("Mirror", 64, 64, TextureFormat.Half);
        (camera.Background, camera.HasFinish, camera.ShowsShadows) = (Background.Colour, false, false);
        Globals.Set("_PlanarReflectionTex", camera.Target);
        Globals.Set("_PlanarReflectionStrength", 0.85f);
    }

    protected override void OnLateUpdate()
    {
        if (Camera.Main is not { } view) return;
        camera.Target!.Resize(view.PixelWidth / 2, view.PixelHeight / 2);
        // The flip acts before the view: a point at height 5 is drawn as if at -5.
        camera.OwnView = Matrix4x4.CreateScale(1, -1, 1) * view.View;
        camera.Object.Position = view.Position * new Vector3(1, -1, 1);
        camera.Object.Rotation = view.Rotation;
        var up = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, camera.OwnView.Value));
        var water = Vector3.Transform(new Vector3(0, -0.1f, 0), camera.OwnView.Value);
        camera.OwnProjection = Camera.CutAt(new Vector4(up, -Vector3.Dot(water, up)), view.Projection);
        Globals.Set("_PlanarReflectionOn", 1);
    }

    protected override void OnDestroy()
    {
        Globals.Set("_PlanarReflectionOn", 0);
        camera.Target.OrNull()?.Destroy();
    }
}
