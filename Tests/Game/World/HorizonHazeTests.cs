/*
 * Runs HorizonHaze for single frames beside a camera and reads back its position, its mesh and
 * whether it is drawn. The fog switch is static, so it is put back in the end.
 */
using System.Numerics;
using Harrowdeep.Tests.Engine;
using Harrowdeep.World;

namespace Harrowdeep.Tests.Game.World;

[Collection("Engine")]
public sealed class HorizonHazeTests
{
    [Fact]
    public void Haze_stands_round_the_camera_before_the_end_of_its_sight_and_only_where_there_is_haze()
    {
        using var stage = new Stage();
        var camera = new SceneObject("Main Camera", null, new(30, 90, -20)).Add<Camera>();
        camera.Far = 1000;
        var haze = new SceneObject("Haze").Add<HorizonHaze>();
        var band = haze.Get<MeshRenderer>()!;
        var (wasOn, first) = (Ambient.IsFogOn, (Mesh?)null);
        try
        {
            Ambient.IsFogOn = true;
            stage.Frames(1);
            first = band.Mesh;
            Assert.Equal(new Vector3(30, 0, -20), haze.Position);
            // For a sight of 1000 the band stands at 850 and rises to 150.
            Assert.Equal((850, 150), (MathF.Round(first!.Bounds.Max.X), MathF.Round(first.Bounds.Max.Y)));
            // One more keeps the mesh; 1002, two away from the sight it was built for, calls for a
            // new one.
            camera.Far = 1001;
            stage.Frames(1);
            Assert.Same(first, band.Mesh);
            camera.Far = 1002;
            stage.Frames(1);
            Assert.NotSame(first, band.Mesh);
            Ambient.IsFogOn = false;
            stage.Frames(1);
            Assert.False(band.Enabled);
        }
        finally
        {
            Ambient.IsFogOn = wasOn;
            haze.Object.Destroy();
            camera.Object.Destroy();
        }
    }
}
