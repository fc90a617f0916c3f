/*
 * Checks that three particles living 0.08 seconds outlast the frame of 0.5 seconds in which they
 * are born, so that they are drawn once, and are gone after the next.
 */
namespace Harrowdeep.Tests.Engine.Render;

[Collection("Engine")]
public sealed class ParticleTests
{
    [Fact]
    public void A_flash_is_drawn_once_however_long_a_frame_takes()
    {
        using var stage = new Stage();
        var flash = new SceneObject("Flash").Add<ParticleSystem>();
        (flash.PlaysAtStart, flash.Life, flash.Bursts) = (false, 0.08f, [new ParticleBurst(0, 3)]);
        stage.Frames();
        flash.Play();
        stage.Frames(1, seconds: 0.5);
        Assert.Equal(3, flash.Count);
        stage.Frames(1, seconds: 0.5);
        Assert.Equal(0, flash.Count);
    }
}
