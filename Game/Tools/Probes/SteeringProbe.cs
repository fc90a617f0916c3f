using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A run that steers by the mouse.
public abstract class SteeringProbe : Probe
{
    const float Clear = 15; // metres
    const double SailsOnWithin = 20;

    /// Not on the ship, and clear of the panels at the rim.
    protected static Vector2 OpenSea => new(Screen.Width * 0.42f, Screen.Height * 0.32f);

    /// The ship's best speed since the button went down.
    protected float Fastest { get; private set; }

    /// A press on another ship would choose her.
    protected Wait NoShipIsThere() => MapTravel.Patiently(() => !IsShipThere(), SailsOnWithin);

    bool IsShipThere()
    {
        var (from, along) = Camera.Main!.Ray(OpenSea);
        foreach (var ship in Live.All<ShipHullHealth>())
            if (ship.Object != Ship && Vector3.Cross(ship.Position - from, along).Length() < Clear)
                return true;
        return false;
    }

    /// Leaves the button down.
    protected IEnumerator<Wait> Hold(double seconds)
    {
        yield return NoShipIsThere();
        Fastest = 0;
        Mouse(InputKind.PointerMove, OpenSea);
        Mouse(InputKind.PointerDown, OpenSea);
        for (var until = Clock.Unscaled + seconds; Clock.Unscaled < until; )
        {
            Mouse(InputKind.PointerMove, OpenSea);
            Fastest = Math.Max(Fastest, Motor.CurrentSpeed);
            yield return Wait.NextFrame;
        }
    }

    protected static void Mouse(InputKind kind, Vector2 place) => Input.Inject(new InputEvent(kind, Position: place));
}
