namespace Harrowdeep.Engine;

/// Where a text stands in its box: the nine corners, edges and the middle.
public enum TextPlace : byte
{
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    Middle,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight,
}
