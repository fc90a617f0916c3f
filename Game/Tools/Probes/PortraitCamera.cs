namespace Harrowdeep.Tools.Probes;

/// A camera of the tour's own, which takes the screen while a picture is taken.
sealed class PortraitCamera
{
    readonly Camera camera;

    public PortraitCamera(string name, float fieldOfView)
    {
        camera = new SceneObject(name).Add<Camera>();
        camera.Order = 50;
        camera.FieldOfView = fieldOfView;
        camera.Far = 1500;
        camera.Enabled = false;
    }

    public void Look(Vector3 from, Vector3 at)
    {
        camera.Object.Position = from;
        camera.Object.Rotation = Turn.Along(at - from);
        camera.Enabled = true;
    }

    /// From ahead of her left side, `size` being her length.
    public void Frame(SceneObject ship, float size, float height)
    {
        var from = Vector3.Transform(-ship.Right, Turn.Yaw(-35));
        Look(ship.Position + from * size * 1.9f + Vector3.UnitY * size * 0.42f, ship.Position + Vector3.UnitY * size * height);
    }

    public void Off() => camera.Enabled = false;

    public void End() => camera.Object.Destroy();
}
