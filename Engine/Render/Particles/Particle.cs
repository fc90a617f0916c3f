using System.Numerics;

namespace Harrowdeep.Engine;

/// One speck of an effect. Place and speed are in the world, or in the system's space for those that move with it.
struct Particle
{
    public Vector3 Place;
    public float Age;
    public Vector3 Speed;
    public float Life;
    public Vector4 Colour; // light, with its strength
    public float Size,
        Turn,
        Spin;
    public bool WasShown; // however long a frame takes, nobody dies unseen
    public float Lot; // 0 to 1, its own share of luck: which tile, which way the wind takes it
}
