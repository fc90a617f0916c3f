namespace Harrowdeep.Content;

/// What is mounted on a hull beyond guns and decks; each changes the ship's outline.
[Flags]
enum Fittings
{
    None,
    Spikes = 1,
    Funnels = 1 << 1,
    Ice = 1 << 2,
    Tentacles = 1 << 3,
    Bones = 1 << 4,
    Pumpkins = 1 << 5,
    Gems = 1 << 6,
    Wings = 1 << 7,
    Tail = 1 << 8,
    Pagoda = 1 << 9,
    Crown = 1 << 10,
    MastSkull = 1 << 11,
    Lanterns = 1 << 12,
    Awning = 1 << 13,
    Shields = 1 << 14,
    DeckSign = 1 << 15,
    Cargo = 1 << 16,
}
