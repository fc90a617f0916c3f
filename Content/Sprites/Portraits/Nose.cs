namespace Harrowdeep.Content;

/// How a nose is built.
enum Nose
{
    Straight,
    Snub,
    Hooked,
    Bulb,
    Broad,
    Pointed,
}
