namespace Harrowdeep.World;

/// What a sea treasure holds.
public enum GlitterKind : byte
{
    Gold,
    Xp,
    Pearls,
    Hull,
    Ammo,
    LionChest, // takes a key
}
