namespace Harrowdeep.UI.KeyArt;

/// What the lagoon is made of, as the content set brings it. Whatever it made or loaded goes with it.
public sealed class LagoonKit : Component
{
    const string Key = "KeyArt/KA_Lagoon";

    /// Where the island's ground meets the water, for foam: metres a side of its picture.
    const float ShoreSize = 150;

    readonly List<Texture> pictures = [];

    public Material? water,
        seabed,
        sky;
    public Material[] fish = [];
    public Material? turtle,
        ray,
        dolphin,
        starfish;
    public SceneObject? island;
    public float islandRadius = 42;

    /// One of each kind, to be sown on the reefs.
    public MeshRenderer[] corals = [];

    /// Null when the content set has no lagoon.
    public static LagoonKit? Load(SceneObject parent)
    {
        if (GameContent.Load<Model>(Key) is not { } model)
            return null;
        var kit = model.Place("Lagoon", parent).Add<LagoonKit>();
        kit.island = kit.Object.Find("Island");
        kit.corals =
        [
            .. kit
                .Object.Children.Where(static child => child.Name.StartsWith("Coral", StringComparison.Ordinal))
                .Select(static child => child.Get<MeshRenderer>()!),
        ];
        kit.sky = Model.MaterialOf("Harrowdeep/Lagoon Sky");
        kit.seabed = kit.Surface("Harrowdeep/Lagoon Bed", "_CausticsTex", "caustics");
        kit.water = kit.Surface("Harrowdeep/Lagoon Water", "_Shore", "shore");
        kit.fish = [.. new[] { "fish_1", "fish_2", "fish_3", "fish_4" }.Select(kit.Creature).OfType<Material>()];
        (kit.turtle, kit.ray, kit.dolphin, kit.starfish) = (
            kit.Creature("turtle"),
            kit.Creature("ray"),
            kit.Creature("dolphin"),
            kit.Creature("starfish")
        );
        // It leaps over the water, which covers all that is drawn before.
        if (kit.dolphin)
            kit.dolphin.Queue = 2460;
        return kit;
    }

    /// Lays the beach's foam where the island was put.
    public void PlaceShore()
    {
        if (!water || !island)
            return;
        var turn = Turn.HeadingOf(island.Rotation) * MathF.PI / 180;
        water.Set("_ShorePlace", new Vector4(island.Position.X, island.Position.Z, 1 / (ShoreSize * island.LocalScale.X), turn));
    }

    protected override void OnDestroy()
    {
        foreach (var material in new[] { water, seabed, turtle, ray, dolphin, starfish }.Concat(fish))
            material.OrNull()?.Destroy();
        foreach (var picture in pictures)
            picture.Destroy();
    }

    Material? Creature(string name) =>
        GameContent.Load<Texture>($"{Key}/{name}") ? Surface("Harrowdeep/Lagoon Creature", "_MainTex", name) : null;

    Material Surface(string shader, string property, string picture)
    {
        var material = new Material(shader, picture);
        if (GameContent.Load<Texture>($"{Key}/{picture}") is not { } texture)
            return material;
        material.Set(property, texture);
        pictures.Add(texture);
        return material;
    }
}
