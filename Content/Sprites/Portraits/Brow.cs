namespace Harrowdeep.Content;

/// How the eyebrows lie.
enum Brow
{
    Plain,
    Bushy,
    Angry,
    Arched,
    Worried,
    Thin,
}
