/*
 * Plays a fight of five ships in the start map and photographs it once, at 11.4 seconds. Build
 * places the ships round middle from the fleet table; Direct then holds each hull at its listed
 * share and lets the ships fire in turn. The table and the ships list share one index, which
 * Target uses too, so their order must agree.
 */
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A fight before the home harbour, for the picture that greets whoever finds the game.
[Order(92)]
sealed class FrontPage : FilmPage
{
    /// <summary>
    /// Seconds in which all five fire once, so some ship fires every 0.64 s.
    /// </summary>
    const double Reload = 3.2;

    static readonly Vector3 middle = new(-80, 0, -328);

    /// Who lies where, on which course, how whole she still is, and at whom she fires.
    // csharpier-ignore
    static readonly (string Design, float X, float Z, float Course, float Hull, int Target)[] fleet =
    [
        ("elite_22",  -26, -10,  24, 0.92f, 1),
        ("elite_12",   12,  -2, 190, 0.40f, 0),
        ("elite_16",  -14,  34,  75, 0.95f, 3),
        ("elite_9",    36,  24, 250, 0.22f, 2),
        ("ev_reaper",  40,  -8, 325, 0.85f, 3),
    ];

    readonly List<ShipHullHealth> ships = [];
    int volleys;

    protected override double[] Moments => [11.4];

    public override void Build(Stage stage)
    {
        (volleys, ships.Capacity) = (0, fleet.Length);
        ships.Clear();
        stage.Region(MapCatalog.Load()!.Start!);
        foreach (var (design, x, z, course, _, _) in fleet)
        {
            var ship = new SceneObject(design, stage.Root, middle + new Vector3(x, 0, z)) { Rotation = Turn.Yaw(course) };
            stage.Design(design, Vector3.Zero, 0, 4).Parent = ship;
            ships.Add(ship.Add<ShipHullHealth>());
        }
        stage.Look(middle + new Vector3(6, 4, 7), 0, 35, 84);
    }

    protected override void Direct(double time)
    {
        // Set anew before each frame, so a hull starts it at its listed share whatever happened to
        // it in the last.
        for (var i = 0; i < fleet.Length; i++)
            ships[i].ServerSetHp(fleet[i].Hull * ships[i].MaxHp);
        // One after the other.
        for (; time > volleys * Reload / fleet.Length; volleys++)
        {
            // Volley 7, due after 4.48 s, comes from ship 2, whose target is ship 3.
            var from = volleys % fleet.Length;
            NavalFx
                .Ensure()
                .FireBroadside(ships[from].Object, ships[fleet[from].Target].Object, 1200, impactFx: true, 0, new VolleyStyle());
        }
    }
}
