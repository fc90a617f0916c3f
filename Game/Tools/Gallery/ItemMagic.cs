/*
 * Plays fifteen item effects at once, each at a ship of its own, and names three moments of the
 * film. Build fills ships in the order of casts, and Direct pairs the two by index, so Build has
 * to run first.
 */
using Harrowdeep.Combat.Magic;

namespace Harrowdeep.Tools;

/// What items show round a ship, side by side: each is told by its form, its family by the colour.
[Order(61)]
sealed class ItemMagic : FilmPage
{
    static readonly string[] casts =
    [
        "cast_Damage",
        "cast_Defence",
        "cast_Speed",
        "cast_Wisdom",
        "cast_Time",
        "cast_Mending",
        "cast_Banner",
        "mark_stamp",
        "hit_frost",
        "hit_thunder",
        "hit_fire",
        "mine_blast",
        "teleport_burst",
        "tortuga_vanish",
        "mine_pulse",
    ];

    readonly List<SceneObject> ships = [];

    protected override double[] Moments => [0.3, 0.7, 1.1];

    public override void Build(Stage stage)
    {
        // Build may run again on the same page; old ships left in the list would shift the pairs.
        ships.Clear();
        for (var i = 0; i < casts.Length; i++)
            ships.Add(stage.Design("elite_" + (1 + i), new Vector3(i % 5 * 46 - 92, 0, 52 - i / 5 * 50), 0, 0));
        stage.Look(new Vector3(0, 4, 0), 0, 55, 190);
    }

    protected override void Direct(double time)
    {
        // Later calls do nothing, so an effect is not started again while it plays.
        if (time > 0)
            return;
        for (var i = 0; i < casts.Length; i++)
            ItemFx
                .Ensure()
                .Play(casts[i], ships[i].Position + Vector3.UnitY * 2, Quaternion.Identity, casts[i] == "mine_pulse" ? 0.3f : 1, ships[i]);
    }
}
