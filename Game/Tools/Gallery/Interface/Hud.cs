/*
 * Stages a sea fight with the HUD showing. OwnSea.Join gets Attack as a callback, which puts an
 * enemy near the ship it is handed.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;

namespace Harrowdeep.Tools;

/// A captain's whole view in battle.
[Order(50)]
sealed class Hud : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Look(new(0, 0, 10), 0, 49, 115);
        OwnSea.Join(stage, new(-22, 0, 0), 20, Attack);
    }

    static void Attack(SceneObject ship)
    {
        var kind = NpcCatalog.Get("drowned_commodore")!;
        var pirate = NetTemplates.Create(NpcTemplates.For(kind.hull), new(26, 0, 24), Turn.Yaw(12));
        pirate.Parent = ship.Parent;
        pirate.Get<NpcIdentity>()!.ServerSetup(kind, NpcCatalog.ObjectName(kind, "1-1", 1));
        // Identity and hull points are set before the spawn; only then is the hull targeted and
        // automatic fire turned on.
        var hull = pirate.Get<ShipHullHealth>()!;
        hull.ConfigureMaxHp(kind.hp);
        hull.Net.Spawn();
        ship.Get<ShipTargeting>()!.SetManual(hull);
        ship.Get<ShipCannonBattery>()!.AutoAttack = true;
    }
}
