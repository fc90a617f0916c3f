namespace Harrowdeep.Tools.Probes;

/// Photographs the sea from anywhere, off the screen and as large as is wanted. What is written over the sea is not in the picture.
[Order(500)]
sealed class StillCamera : Component
{
    const float OverWaves = 1;

    Camera view = null!;
    RenderTarget picture = null!;
    Func<(Vector3 From, Vector3 At)>? pose;

    public static StillCamera Make(string name, int width, int height, Grade? grade = null)
    {
        var camera = new SceneObject(name).Add<StillCamera>();
        camera.picture = new RenderTarget(name, width, height) { Samples = 4 };
        camera.view = camera.Object.Add<Camera>();
        (camera.view.Target, camera.view.IsAutomatic, camera.view.Enabled) = (camera.picture, false, false);
        (camera.view.Near, camera.view.Far, camera.view.Grade) = (0.3f, 3000, grade);
        return camera;
    }

    /// Water, mirror and mist are laid out for its view first. A picture takes seconds where there is no graphics card:
    /// it is drawn in the very frame that they were made for, and shows that moment.
    public IEnumerator<Wait> Take(string path, float fieldOfView, Func<(Vector3 From, Vector3 At)> from)
    {
        (pose, view.FieldOfView, view.Enabled) = (from, fieldOfView, true);
        World.FogOfWar.Suspended = World.FogBank.Suspended = true;
        Camera.Main = view;
        yield return Wait.NextFrame;
        yield return Wait.EndOfFrame;
        view.Draw();
        (Camera.Main, pose, view.Enabled) = (null, null, false);
        World.FogOfWar.Suspended = World.FogBank.Suspended = false;
        AtomicFile.Write(path, picture.ToPng());
    }

    /// Once the ships are where this frame shows them.
    protected override void OnLateUpdate()
    {
        if (pose?.Invoke() is not var (from, at))
            return;
        from.Y = Math.Max(from.Y, World.OceanWaves.SampleHeight(from) + OverWaves);
        (Position, Rotation) = (from, Turn.Along(at - from));
    }

    protected override void OnDestroy() => picture.Destroy();
}
