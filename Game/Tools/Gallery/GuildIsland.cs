/*
 * Films a guild tower's life beside five finished ones: begun at 1.5 s, built by 6.5, shot down in
 * steps and sunk at 15. Build sets up the map, the neighbours and one ship, and keeps the stage
 * because Direct raises the tower later through the same Raise. From then on Direct goes by the
 * time, with tower and isBegun as its memory.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A guild's harbour from the game's camera: its stands wait, a tower grows on one of them, is shot to a ruin, and falls.
[Order(65)]
sealed class GuildIsland : FilmPage
{
    internal const string Map = "amaranth";
    const double Begun = 1.5,
        Built = 6.5,
        Struck = 15;

    static readonly Vector3 site = new(476, 2, -166);

    /// Hull that is left, from this second on.
    static readonly (double At, float Hull)[] hits = [(8, 0.7f), (10, 0.45f), (12, 0.2f)];

    /// What the neighbours have built already.
    static readonly (string Kind, float X, float Z)[] neighbours =
    [
        ("off", 512, -161),
        ("def", 476, -244),
        ("bal", 512, -249),
        ("def", 405, -175),
        ("bal", 469, -113),
    ];

    Stage stage = null!;
    ShipHullHealth? tower;
    /// <summary>
    /// Kept apart from tower, which may be gone once it has sunk; without this flag another would
    /// then be raised.
    /// </summary>
    bool isBegun;

    protected override double[] Moments => [1, 3, 5, 7.5, 9, 11, 14, 16.2, 17, 17.8, 18.4, 19.2, 21, 26];

    public override void Build(Stage stage)
    {
        this.stage = stage;
        (tower, isBegun) = (null, false);
        if (MapCatalog.Load()?.Get(Map) is { } map)
            stage.Region(map);
        foreach (var (kind, x, z) in neighbours)
            Raise(stage, kind, new Vector3(x, site.Y, z));
        stage.Design("elite_2", new Vector3(496, 0, -200), 280, 0);
        stage.Look(site with { X = 484, Z = -182 }, 0, 49, 115);
    }

    internal static ShipHullHealth Raise(Stage stage, string kind, Vector3 at)
    {
        var place = new SceneObject("Tower", stage.Root, at);
        var hull = place.Add<ShipHullHealth>();
        if (NpcCatalog.Get("isle_tower_" + kind) is { } type)
            place.Add<NpcIdentity>().ServerSetup(type, "Npc_" + type.id);
        Towers.Wear(place, "gtower_" + kind);
        return hull;
    }

    protected override void Direct(double time)
    {
        // Grows from 0 at 1.5 s to 1 at 6.5, so 3 s gives 0.3; later times and other places get
        // -1. The nearest neighbour is about 36 away, well outside the radius of 1.
        TowerDamageVisual.BuildProgressAt = at =>
            time < Built && Vector3.Distance(at, site) < 1 ? (float)((time - Begun) / (Built - Begun)) : -1;
        if (time >= Begun && !isBegun)
            (tower, isBegun) = (Raise(stage, "bal", site), true);
        // A sunk tower must not reach the lines below, which would set its hull again.
        if (!tower || tower.IsSunk)
            return;
        // Marks already passed are applied in order and the last one stands: at 11 s first 0.7,
        // then 0.45.
        foreach (var (at, left) in hits)
            if (time >= at)
                tower.ServerSetHp(left * tower.MaxHp);
        if (time >= Struck)
            tower.ApplyDamage(tower.Hp + 1, ShipHullHealth.Nobody);
    }
}
