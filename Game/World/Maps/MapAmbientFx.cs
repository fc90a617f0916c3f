namespace Harrowdeep.World.Maps;

/// What drifts through the air of a map.
public enum MapAmbientFx
{
    None,
    Snow,
    Embers,
    LanternMotes,
    Petals,
    PowderHaze,
    ShoalSpray,
    Storm,
}
