namespace Harrowdeep.Content;

/// What makes one island differ from the next; metres and degrees (0 north, 90 east).
record IslandRecipe(string Name, float X, float Z, float Radius, float Height, int Seed)
{
    public float Cliffs = 1;

    /// How the sea has cut it, and the way that the cut opens.
    public Coast Coast;
    public float Opens;

    /// The middle of a harbour town's quay, and where its sea lies; the ground is flattened round it.
    public Quay? Harbour;

    /// How its rocks lie in the water: another throw than the island's own, where they would leave a strait too narrow for a ship.
    public int Rocks = Seed;

    /// A guild's harbour lies there: the water round it stays clear.
    public bool IsGuilds;

    public Vector2 Centre => new(X, Z);

    /// Its height lies below the water: shallows that ships sail over, with rocks and floes.
    public bool IsBank => Height < 0;
}

/// A bay, a ring round a lagoon, a long ridge, two halves on a neck of sand, a fire mountain.
enum Coast
{
    Round,
    Bay,
    Ring,
    Ridge,
    Neck,
    Crater,
}
