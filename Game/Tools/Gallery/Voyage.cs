/*
 * Sails a player's ship among islands and films her in even steps of time. Build makes the ship
 * and keeps her motor, so it must run before Measure, which swaps the clock for one stepped by
 * hand, gives the orders as they fall due and puts the old clock back at the end.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A ship to sail without a server. A capture films it: two pictures for each second of a voyage with a turn and a stop.
[Order(25)]
sealed class Voyage : GalleryPage
{
    const int FramesPerSecond = 30,
        PictureEvery = 15;

    static readonly (float Second, Vector3 To)[] orders = [(0, new(0, 0, 90)), (5, new(80, 0, 60)), (9, new(60, 0, -20))];

    ShipMotor motor = null!;

    public override bool IsMeasure => true;

    public override void Build(Stage stage)
    {
        stage.Islands();
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, new Vector3(-30, 0, 0), Quaternion.Identity);
        (ship.Name, ship.Parent, MapRuntime.Preview) = ("PlayerShip_Local", stage.Root, ship);
        motor = ship.Get<ShipMotor>()!;
        stage.Camera.Object.Add<ShipCameraFollow>();
    }

    public override IEnumerator<Wait> Measure(string folder)
    {
        var (usual, clock) = (Clock.Source, new ManualClock(DateTime.UtcNow));
        Clock.Source = clock;
        for (int frame = 0, next = 0; frame <= 15 * FramesPerSecond; frame++)
        {
            // Orders must stand in rising time, for only the next one is looked at: the one for
            // second 5 goes out at frame 150.
            if (next < orders.Length && frame >= orders[next].Second * FramesPerSecond)
                motor.SailTo(orders[next++].To);
            // The device works just on the frames that are pictured, 0, 15, 30 and so on to 450,
            // which makes 31 pictures.
            Costs.SkipsDevice = frame % PictureEvery != 0;
            if (!Costs.SkipsDevice)
                Screenshot.Take(Path.Combine(folder, $"{Name} {frame / (float)FramesPerSecond:00.0}.png"));
            clock.Step(1.0 / FramesPerSecond);
            yield return Wait.NextFrame;
        }
        Costs.SkipsDevice = false;
        Clock.Source = usual;
    }
}
