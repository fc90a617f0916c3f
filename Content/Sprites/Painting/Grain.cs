namespace Harrowdeep.Content;

/// What runs through a surface: nothing, fibres, flecks, a weave, cracks or strands.
enum Grain
{
    None,
    Wood,
    Stone,
    Cloth,
    Hammered,
    Veins,
    Hair,
    Paper,
}
