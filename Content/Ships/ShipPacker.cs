namespace Harrowdeep.Content;

/// Turns a built ship into a model: hull, rig and sails, each with plainer ones for the distance, and named places for effects.
static class ShipPacker
{
    /// Of the box round a design, against the length of its hull.
    const float Diagonal = 27.7f / 19;

    const string Timber = "Harrowdeep/Ship",
        Rope = "Harrowdeep/Rope",
        Cloth = "Harrowdeep/ShipSail";

    /// As large as its recipe's lengths say.
    public static Model Pack(ShipRecipe recipe) => Pack(recipe, 1, [0, 190, 310]);

    /// As large as ships are in the game.
    public static Model PackForGame(ShipRecipe recipe)
    {
        var fitted = Fitted(recipe);
        return Pack(fitted, recipe.Size / ShipMaker.Build(fitted with { Detail = 0 }).Hull.Bounds.Size.Z, [0, 75, 185]);
    }

    static Model Pack(ShipRecipe recipe, float scale, float[] from)
    {
        ShipModel[] ships = [.. from.Select((_, i) => ShipMaker.Build(recipe with { Detail = 2 - i, IsAfar = i == 2 }))];
        ShipModel[] broken =
        [
            .. ships.Select((_, i) => ShipMaker.Build(recipe with { Detail = Math.Min(1, 2 - i), IsBroken = true, IsAfar = i == 2 })),
        ];
        var nodes = new List<Model.Node>
        {
            Part("Ship_Hull", ships, static ship => ship.Hull, Timber),
            Part("Ship_Hull_destroyed", broken, static ship => ship.Hull, Timber) with
            {
                IsHidden = true,
            },
            Part("Ship_Rig", ships, static ship => ship.Rig, Timber, Rope),
            Part("Ship_Sails", ships, static ship => ship.Sails, Cloth),
        };
        for (var i = 0; i < ships[0].BowGuns.Count; i++)
            nodes.Add(
                Part($"{recipe.BowGun}_{i + 1}", ships, static ship => ship.BowGun!, Timber) with
                {
                    Position = ships[0].BowGuns[i] * scale,
                }
            );
        AddPlaces("Shoot Point P", ships[0].PortMuzzles);
        AddPlaces("Shoot Point S", ships[0].StarboardMuzzles);
        AddPlaces("Lamp ", ships[0].Lamps);
        return new Model([.. nodes]);

        Model.Node Part(string name, ShipModel[] levels, Func<ShipModel, Mesh> of, params string[] materials) =>
            new(name)
            {
                Levels = [.. levels.Select((ship, i) => (from[i], of(ship)))],
                Materials = materials,
                Scale = new Vector3(scale),
                ShadowFall = 2,
            };

        void AddPlaces(string name, List<Vector3> places) =>
            nodes.AddRange(places.Select((at, i) => new Model.Node($"{name}{i + 1}") { Position = at * scale }));
    }

    /// The masts are as tall as a hull of the common length allows in a box of the common size.
    static ShipRecipe Fitted(ShipRecipe recipe)
    {
        for (var round = 0; round < 6; round++)
        {
            var ship = ShipMaker.Build(recipe with { Detail = 0 });
            var (size, room) = (ship.Bounds.Size, Diagonal * ship.Hull.Bounds.Size.Z);
            var tall = MathF.Sqrt(MathF.Max(room * room * 0.16f, room * room - size.X * size.X - size.Z * size.Z));
            var below = size.Y - ship.Height + recipe.Freeboard;
            recipe = recipe with { MastHeight = recipe.MastHeight * (tall - below) / (size.Y - below) };
        }
        return recipe;
    }
}
