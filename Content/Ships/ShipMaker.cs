/*
 * Turns a recipe into a finished ship model. Build runs the steps one after the other on a single
 * maker; they share the recipe, the hull's shape, the skins and one mesh maker, which gathers
 * triangles under named parts. Only when all steps are done does Finish turn those parts into the
 * meshes of hull, rig and sails.
 */
namespace Harrowdeep.Content;

/// Builds a ship from its recipe: bow towards +z, starboard +x, waterline at 0.
sealed partial class ShipMaker
{
    /// <summary>
    /// Factors for x: 1 is starboard, -1 port.
    /// </summary>
    static readonly int[] sides = [1, -1];

    readonly ShipRecipe ship;
    readonly HullShape hull;
    readonly MeshMaker made;
    readonly ShipModel model = new();
    readonly Skin gold,
        wood,
        wale,
        oak,
        planking;
    readonly float scale;

    ShipMaker(ShipRecipe recipe)
    {
        ship = recipe;
        // The hull's shape comes from the recipe as given. The skins below must be made after
        // Charred has replaced it, or a wreck would keep its fresh colours.
        hull = new HullShape(recipe);
        scale = hull.Scale;
        if (ship.IsBroken)
            ship = Charred(ship);
        made = new MeshMaker("Hull")
        {
            Fineness = ship.Detail switch
            {
                2 => 1,
                1 => 0.6f,
                _ => 0.4f,
            },
        };
        gold = new Skin(ship.Trim, Gloss: 0.75f);
        wood = new Skin(ship.Wood);
        wale = new Skin(ship.Wale);
        oak = new Skin(ship.Hull, Surface.Planks, 0.18f);
        planking = ship.IsIron ? new Skin(ship.Hull, Surface.Iron, 0.45f) : oak;
    }

    Skin Lamp(float glow) => new(ship.Lamp, Surface.Glass, 0.6f, glow);

    public static ShipModel Build(ShipRecipe recipe)
    {
        var maker = new ShipMaker(recipe);
        maker.BuildPlanking();
        maker.BuildBulwarks();
        maker.BuildDecks();
        maker.BuildGuns();
        maker.BuildOars();
        maker.BuildStern();
        maker.BuildBow();
        if (recipe.Detail > 0)
            maker.FurnishDecks();
        if (recipe.IsBroken)
            maker.Breach();
        maker.MountFittings();
        maker.MountBowGuns();
        maker.BuildRig();
        (maker.model.Hull, maker.model.Rig) = recipe.IsAfar
            ? (maker.made.Finish("Hull", "Hull", "Rig"), new Mesh("Rig", [], []))
            : (maker.made.Finish("Hull", "Hull"), maker.made.Finish("Rig", "Rig", "Ropes"));
        // Sails stay a mesh of their own even afar, where the rig joins the hull and the rig mesh
        // is empty, not null, because the model's bounds and triangle count read it.
        maker.model.Sails = maker.made.Finish("Sails", "Sails");
        return maker.model;
    }
}
