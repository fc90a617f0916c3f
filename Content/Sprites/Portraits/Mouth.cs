namespace Harrowdeep.Content;

/// What a mouth is doing.
enum Mouth
{
    Calm,
    Smile,
    Grin,
    Grim,
    Smirk,
    Shout,
}
