namespace Harrowdeep.Content;

/// What a ship carries before its bow.
enum Figurehead
{
    None,
    Eagle,
    Serpent,
    Skull,
    Dragon,
    Lion,
    Horse,
    Sun,
    Sword,
    Scythe,
    Pumpkin,
    Cup,
    Ice,
    Angel,
    Ram,
}
