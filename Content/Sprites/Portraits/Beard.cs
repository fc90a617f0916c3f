namespace Harrowdeep.Content;

/// How a face's beard is cut.
enum Beard
{
    None,
    Stubble,
    Goatee,
    Moustache,
    Whiskers,
    Short,
    Full,
    Long,
}
