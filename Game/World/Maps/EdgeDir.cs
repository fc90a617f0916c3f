namespace Harrowdeep.World.Maps;

/// The four edges of a map square.
public enum EdgeDir
{
    North,
    East,
    South,
    West,
}
