using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.CameraFx;

/// Keeps the captain's ship in sight behind hills, trees and houses: their shaders thin out what lies between her and the player's camera.
[Order(510)]
public sealed class SightHole : Component
{
    /// Half of what stays free round her: across the beam, from keel to mast tops, along the keel.
    static readonly Vector3 room = new(8.5f, 11, 16.5f);
    const float Middle = 8; // of her height above the water

    static readonly Property isOn = "_SightOn",
        centre = "_SightCentre",
        across = "_SightAcross",
        along = "_SightAlong";

    SceneObject? ship;

    protected override void OnEnable() => Camera.BeforeDraw += Open;

    protected override void OnDisable()
    {
        Camera.BeforeDraw -= Open;
        Globals.Set(isOn, 0);
    }

    protected override void OnLateUpdate()
    {
        ship = MapRuntime.LocalShip().OrNull();
        if (!ship)
            return;
        var ahead = ShipBuoyancy.Flat(ship.Forward);
        Globals.Set(centre, new Vector4(ship.Position with { Y = Middle }, 1 / room.Y));
        Globals.Set(across, new Vector4(ahead.Z, 0, -ahead.X, 0) / room.X);
        Globals.Set(along, new Vector4(ahead, 0) / room.Z);
    }

    /// Mirrors and charts show the land whole.
    void Open(Camera camera) => Globals.Set(isOn, ship && camera.Object == Object ? 1 : 0);
}
