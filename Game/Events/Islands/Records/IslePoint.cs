namespace Harrowdeep.Events;

/// A place, from its region's middle.
public sealed class IslePoint
{
    public float x;
    public float z;
}
