namespace Harrowdeep.Tools.Probes;

/// A run that steers by the mouse.
public abstract class SteeringProbe : Probe
{
    /// Not on the ship, and clear of the panels at the rim.
    protected static Vector2 OpenSea => new(Screen.Width * 0.42f, Screen.Height * 0.32f);

    /// The ship's best speed since the button went down.
    protected float Fastest { get; private set; }

    /// Leaves the button down.
    protected IEnumerator<Wait> Hold(double seconds)
    {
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
