namespace Harrowdeep.Tools.Probes;

/// Photographs the sea from anywhere, off the screen and as large as is wanted. What is written over the sea is not in the picture.
sealed class StillCamera
{
    readonly Camera camera;
    readonly RenderTarget picture;

    public StillCamera(string name, int width, int height, Grade? grade = null)
    {
        camera = new SceneObject(name).Add<Camera>();
        picture = new RenderTarget(name, width, height) { Samples = 4 };
        (camera.Target, camera.IsAutomatic, camera.Enabled) = (picture, false, false);
        (camera.Near, camera.Far, camera.Grade) = (0.3f, 3000, grade);
    }

    /// For a frame water and mirror are laid out for its view. That frame is short, the one that draws the picture is not:
    /// until it begins, the camera goes along with what it looks at.
    public IEnumerator<Wait> Take(string path, float fieldOfView, Func<(Vector3 From, Vector3 At)> pose)
    {
        (camera.FieldOfView, camera.Enabled) = (fieldOfView, true);
        World.FogOfWar.Suspended = true;
        Look(pose());
        Camera.Main = camera;
        yield return Wait.NextFrame;
        Look(pose());
        camera.Draw();
        (Camera.Main, camera.Enabled) = (null, false);
        World.FogOfWar.Suspended = false;
        AtomicFile.Write(path, picture.ToPng());
    }

    public void End()
    {
        camera.Object.Destroy();
        picture.Destroy();
    }

    void Look((Vector3 From, Vector3 At) pose) => (camera.Position, camera.Rotation) = (pose.From, Turn.Along(pose.At - pose.From));
}
