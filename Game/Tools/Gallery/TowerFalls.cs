/*
 * Fells three towers, one of each kind, while pictures are taken. Build raises them and keeps
 * their hulls in the list; Direct holds them at a fifth of their health until second 1, then
 * strikes those not yet sunk.
 */
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// The end of a tower of each kind, from the game's camera.
[Order(66)]
sealed class TowerFalls : FilmPage
{
    const double Struck = 1;

    static readonly (string Kind, float X, float Z)[] towers = [("off", 469, -113), ("bal", 535, -103), ("def", 512, -161)];

    readonly List<ShipHullHealth> standing = [];

    protected override double[] Moments => [0.9, 2, 3, 3.5, 3.9, 4.3, 4.8, 5.6, 7, 10];

    public override void Build(Stage stage)
    {
        standing.Clear();
        // Without the map the towers are raised all the same, only with no region laid out about
        // them.
        if (MapCatalog.Load()?.Get(GuildIsland.Map) is { } map)
            stage.Region(map);
        foreach (var (kind, x, z) in towers)
            standing.Add(GuildIsland.Raise(stage, kind, new Vector3(x, 2, z)));
        stage.Look(new Vector3(506, 4, -128), 0, 49, 115);
    }

    protected override void Direct(double time)
    {
        foreach (var tower in standing)
        {
            if (!tower || tower.IsSunk)
                continue;
            if (time < Struck)
                tower.ServerSetHp(0.2f * tower.MaxHp);
            else
                tower.ApplyDamage(tower.Hp + 1, ShipHullHealth.Nobody);
        }
    }
}
