/*
 * Shows two rows of three: ships with auras at Z 24, and at Z -24 others from the NPC catalogue.
 * Build dresses them and puts those of the second row without burning sails on the doomed list,
 * which Direct strikes down once the time is past 3, before the first picture at 4.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Magic;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Npc;

namespace Harrowdeep.Tools;

/// Ships with a splendour of their own, a corsair whose sails burn for ever, and how a beast and a tower end.
[Order(35)]
sealed class Uncommon : FilmPage
{
    static readonly string[] splendid = ["admin_frostbyte", "admin_wraith", "admin_galley"],
        others = ["blackflame_corsair", "clawmaw", "isle_tower_def"];

    readonly List<ShipHullHealth> doomed = [];

    protected override double[] Moments => [4, 6, 8];

    public override void Build(Stage stage)
    {
        doomed.Clear();
        for (var i = 0; i < splendid.Length; i++)
        {
            var ship = new SceneObject(splendid[i], stage.Root, new Vector3(i * 44 - 44, 0, 24)) { Rotation = Turn.Yaw(30) };
            // A speed of 0 makes the stage return before it adds a wake.
            stage.Design(splendid[i], Vector3.Zero, 0, 0).Parent = ship;
            ShipAura.Dress(ship, splendid[i]);
        }
        for (var i = 0; i < others.Length; i++)
        {
            var ship = new SceneObject("Npc_" + others[i], stage.Root, new Vector3(i * 44 - 44, 0, -24)) { Rotation = Turn.Yaw(30) };
            var kind = NpcCatalog.Get(others[i])!;
            stage.Npc(kind.visual, Vector3.Zero, 0, 0).Parent = ship;
            ship.Add<NpcIdentity>().ServerSetup(kind, ship.Name);
            var hull = ship.Add<ShipHullHealth>();
            if (kind.burningSails)
                BurningSails.Attach(ship);
            else
                doomed.Add(hull);
        }
        stage.Look(new Vector3(0, 4, 0), 0, 50, 110);
    }

    protected override void Direct(double time)
    {
        // Hulls stay in the list after they sink or are gone, so both are checked before each
        // blow.
        foreach (var hull in doomed)
            if (time > 3 && hull && !hull.IsSunk)
                hull.ApplyDamage(hull.Hp + 1, ShipHullHealth.Nobody);
    }
}
