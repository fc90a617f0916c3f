namespace Harrowdeep.Content;

/// What covers the shoulders.
enum Coat
{
    Shirt,
    Stripes,
    Jacket,
    Officer,
    Apron,
    Cloak,
}
