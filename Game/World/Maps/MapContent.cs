namespace Harrowdeep.World.Maps;

/// Lays a map's islands into the scene, with what they are made of for ships: ground, piers and rocks as meshes, cards as boxes.
/// The names tell: "Isle3D_…/Land/…" is solid ground, "IslandCard_…" holds boxes inside its shore.
public static class MapContent
{
    const string Isle = "Isle3D_",
        Card = "IslandCard_",
        Ground = "Land",
        Lamp = "Lamp_";

    /// What charts show: islands and what is built on them.
    public const int LandLayer = 6;

    public static bool IsCard(SceneObject at) => IsBelow(at, Card);

    public static bool IsIsle(SceneObject at) => IsBelow(at, Isle);

    public static bool IsGround(SceneObject at) => at.Parent.OrNull()?.Name == Ground && IsIsle(at);

    /// Reads and unpacks a map's islands beside the frames.
    public static Task Prepare(string contentKey) => GameContent.Prepare(contentKey);

    /// Null when the program was shipped without it.
    public static SceneObject? Place(MapDefinition map, string name, Vector3 at)
    {
        if (map.contentKey.Length == 0 || GameContent.Load<Model>(map.contentKey) is not { } model)
            return null;
        var root = model.Place(name, null, at);
        PutOnCharts(root);
        foreach (var place in root.Tree(withInactive: true))
        {
            if (IsGround(place) && place.Get<MeshRenderer>()?.Mesh.OrNull() is { } mesh)
                place.Add<MeshCollider>().Mesh = mesh;
            // A lamp is named after its colour and shines as far as it is scaled.
            if (map.lampLight > 0 && !App.Headless && place.Name.StartsWith(Lamp, StringComparison.Ordinal))
                Light(place, map.lampLight);
            Hearth.Kindle(place);
            // A box is a place as large as it is scaled.
            if (place.Parent.OrNull() is { } card && card.Name.StartsWith(Card, StringComparison.Ordinal))
                place.Add<BoxCollider>().Size = Vector3.One;
        }
        return root;
    }

    /// Without its smoke and lights: they would only blot them.
    public static void PutOnCharts(SceneObject land)
    {
        foreach (var part in land.Tree(withInactive: true))
            if (part.Get<Renderer>() != null)
                part.Layer = LandLayer;
    }

    static void Light(SceneObject place, float strength)
    {
        var light = place.Add<Light>();
        (light.Colour, light.Intensity, light.Range) = (
            Colour.Hex(Convert.ToUInt32(place.Name[Lamp.Length..], 16)),
            strength,
            place.LocalScale.X
        );
    }

    static bool IsBelow(SceneObject? at, string prefix)
    {
        for (; at != null; at = at.Parent)
            if (at.Name.StartsWith(prefix, StringComparison.Ordinal))
                return true;
        return false;
    }
}
