namespace Harrowdeep.Content;

/// What covers the head.
enum Hat
{
    None,
    Bandana,
    Tricorn,
    Bicorne,
    Knit,
    Oilskin,
    Straw,
    Cap,
    Turban,
    Top,
    Night,
}
