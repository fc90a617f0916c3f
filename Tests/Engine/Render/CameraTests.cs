/*
 * Checks that a camera's rays, screen positions and clipping agree with each other. The
 * constructor gives each test a camera turned about all three axes, so that a wrong sign or order
 * can't cancel out, and a target of 800 by 600 that fixes the pixels.
 */
namespace Harrowdeep.Tests.Engine.Render;

[Collection("Engine")]
public sealed class CameraTests : IDisposable
{
    readonly SceneObject place = new("Camera", null, new(3, 40, -30)) { Rotation = Turn.Euler(50, 20, 5) };
    readonly Camera camera;

    public CameraTests()
    {
        camera = place.Add<Camera>();
        camera.Target = new RenderTarget("View", 800, 600);
    }

    public void Dispose() => place.Destroy();

    [Theory]
    [InlineData(0)]
    [InlineData(25)]
    public void A_ray_through_a_pixel_meets_what_is_seen_there(float flatSize)
    {
        camera.FlatSize = flatSize;
        var (from, along) = camera.Ray(new Vector2(200, 450));
        // Going 30 units along the ray and projecting back must give the same pixel, at FlatSize 0
        // as at 25. Z tells front from back by its sign.
        var seen = camera.ToScreen(from + along * 30);
        Assert.Equal(200, seen.X, 0.05f);
        Assert.Equal(450, seen.Y, 0.05f);
        Assert.True(seen.Z > 0);
        Assert.True(camera.ToScreen(place.Position - place.Forward * 5).Z < 0);
    }

    [Fact]
    public void Right_is_right_and_up_is_up()
    {
        var ahead = place.Position + place.Forward * 20;
        Assert.Equal(new Vector2(400, 300), Pixel(ahead), (a, b) => Vector2.Distance(a, b) < 0.1f);
        Assert.True(Pixel(ahead + place.Right).X > 401);
        // Pixel rows count from the top, so higher points have a smaller Y.
        Assert.True(Pixel(ahead + place.Up).Y < 299);
    }

    /// A mirrored camera stands below the water and looks up.
    [Fact]
    public void A_cut_projection_keeps_only_what_lies_above_the_water()
    {
        place.Position = new(3, -40, -30);
        place.Rotation = Turn.Euler(-50, 20);
        // The plane is wanted in the camera's space: the world's up is turned into it, and the
        // fourth number makes the plane pass through the world's origin, so the water lies at y 0.
        var up = Vector3.TransformNormal(Vector3.UnitY, camera.View);
        var cut =
            camera.View * Camera.CutAt(new Vector4(up, -Vector3.Dot(Vector3.Transform(Vector3.Zero, camera.View), up)), camera.Projection);
        float Depth(Vector3 point) => Vector4.Transform(new Vector4(point, 1), cut) is var p ? p.Z / p.W : 0;
        var seen = place.Position + place.Forward * 60;
        Assert.InRange(Depth(seen with { Y = 1 }), -1, 1);
        // Depth runs from -1 to 1 after the division by W, so what is under water falls before the
        // near plane and is clipped.
        Assert.True(Depth(seen with { Y = -1 }) < -1);
    }

    Vector2 Pixel(Vector3 point) => camera.ToScreen(point) is var p ? new Vector2(p.X, p.Y) : default;
}
