namespace Harrowdeep.Content;

/// What the island maker reads of a map's file. The rest of the file is the game's own and passes through untouched.
sealed class MapRecipe
{
    public sealed class Isle
    {
        public string name = "";
        public float x, z, radius = 80, height = 30;
        public int seed = 1;
        public float cliffs = 1;
        public float[] quay = [];       // the middle of a harbour town's quay; the sea lies to its south
        public Mark[] marks = [];
    }

    /// Something built or left there: see Landmarks.
    public sealed class Mark
    {
        public string kind = "";
        public float x, z, yaw, size = 1;
    }

    public string id = "", biome = "green", contentKey = "";
    public Isle[] islands = [];

    public Land Land() => new([.. islands.Select(i => new IslandRecipe(i.name, i.x, i.z, i.radius, i.height, i.seed)
    {
        Cliffs = i.cliffs, Harbour = i.quay is [var x, var z] ? new Vector2(x, z) : null,
    })]) { Biome = Biome.Of(biome) };
}
