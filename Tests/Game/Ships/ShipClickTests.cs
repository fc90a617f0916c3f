/*
 * Plays mouse and touchpad input through whole frames and checks what the player's ship and camera
 * make of it. A camera 200 above the origin looks straight down on the player's ship and a pirate
 * 60 away. Input is queued first and takes effect in the next sheet.Frame, so the order of
 * injecting and framing is the timing under test. Camera.Main and App.Headless are shared by the
 * process and are set back in Dispose.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game.Ships;

/// The player's mouse on the sea.
[Collection("Engine")]
public sealed class ShipClickTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly SceneObject ship = new("Ship");
    readonly ShipHullHealth pirate = new SceneObject("Pirate", null, new(60, 0, 0)).Add<ShipHullHealth>();
    readonly Camera view = new SceneObject("View", null, new(0, 200, 0)).Add<Camera>();

    public ShipClickTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        view.Rotation = Turn.Along(-Vector3.UnitY);
        Camera.Main = view;
        ship.Add<ShipHullHealth>();
        ship.Add<ShipMotor>();
        ship.Add<ShipCannonBattery>();
        ship.Add<ShipClickControl>();
        sheet.Frame();
    }

    [Theory]
    [InlineData(0, true)] // a slow machine sees both clicks in one frame
    [InlineData(0.1, true)]
    [InlineData(1, false)]
    public void A_double_click_on_a_ship_attacks_her(double between, bool attacks)
    {
        Click();
        if (between > 0)
        {
            // The first click gets a frame of its own, then the pause passes. With 0 both clicks
            // stay queued for the same frame.
            sheet.Frame();
            sheet.Frame(between);
        }
        Click();
        sheet.Frame();
        Assert.Equal(pirate, ship.Get<ShipTargeting>()!.Selected);
        Assert.Equal(attacks, ship.Get<ShipCannonBattery>()!.AutoAttack);
    }

    [Fact]
    public void A_touchpad_zooms_by_a_step_for_what_makes_a_notch()
    {
        var camera = view.Object.Add<ShipCameraFollow>();
        var before = camera.zoomIndex;
        for (var i = 0; i < 4; i++)
        {
            sheet.Turn(0, 0, 0.3f);
            sheet.Frame();
        }
        Assert.Equal(before - 1, camera.zoomIndex);
        // Four turns of 0.3 made 1.2 and thus one step. Now 0.6 is too little for another, and -1
        // must step back in full: a plain running sum would stand at -0.2 and not move.
        foreach (var turn in (float[])[0.6f, -1])
        {
            sheet.Turn(0, 0, turn);
            sheet.Frame();
        }
        Assert.Equal(before, camera.zoomIndex);
    }

    void Click()
    {
        // Projects a point 3 above the pirate's position to the screen, so the click goes where
        // the camera shows her.
        var at = view.ToScreen(pirate.Position + 3 * Vector3.UnitY);
        foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
            Input.Inject(new InputEvent(kind, Position: new(at.X, at.Y)));
    }

    public void Dispose()
    {
        ship.Destroy();
        pirate.Object.Destroy();
        view.Object.Destroy();
        Camera.Main = null;
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }
}
