namespace Harrowdeep.Content;

/// What makes one island differ from the next; metres.
record IslandRecipe(string Name, float X, float Z, float Radius, float Height, int Seed)
{
    public float Cliffs = 1;

    /// The middle of a quay on its south shore; the ground is flattened round it.
    public Vector2? Harbour;

    public Vector2 Centre => new(X, Z);
}
