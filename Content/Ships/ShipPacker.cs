namespace Harrowdeep.Content;

/// Turns a built ship into a model: the ship itself with plainer ones for the distance, and named places for effects.
static class ShipPacker
{
    static readonly string[] materials = ["Harrowdeep/Ship", "Harrowdeep/Rope", "Harrowdeep/ShipSail"];

    public static Model Pack(ShipRecipe recipe)
    {
        var ship = ShipMaker.Build(recipe);
        var nodes = new List<Model.Node>
        {
            new("Hull")
            {
                Levels = [(0, ship.Mesh), (190, ShipMaker.Build(recipe with { Detail = 1 }).Mesh),
                    (310, ShipMaker.Build(recipe with { Detail = 0 }).Mesh)],
                Materials = materials,
                ShadowFall = 2,
            },
        };
        AddPlaces("Muzzle_Port", ship.PortMuzzles);
        AddPlaces("Muzzle_Starboard", ship.StarboardMuzzles);
        AddPlaces("Lamp", ship.Lamps);
        return new Model([.. nodes]);

        void AddPlaces(string name, List<Vector3> places) =>
            nodes.AddRange(places.Select((at, i) => new Model.Node($"{name}_{i + 1}") { Position = at }));
    }
}
