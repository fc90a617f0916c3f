/*
 * Registers the few basic ships under fixed names before the first scene loads, so that
 * NetTemplates.Create finds them when the spawner asks. The two For methods turn a catalogue hull
 * or a map group's kind into such a name, with the light ship for all values not listed.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// What every peer builds a ship of the sea's own from. Her kind then dresses her.
static class NpcTemplates
{
    public const string Light = "Npc_PirateLight",
        Heavy = "Npc_PirateHeavy",
        Merchant = "Npc_Merchant";

    /// Hull, and the look of a ship that has no kind.
    // csharpier-ignore
    static readonly (string Name, float Hp, string Model)[] all =
    [
        (Light,    480, "Npc/Visual_reef_raider"),
        (Heavy,    600, "Npc/Visual_crimson_frigate"),
        (Merchant, 380, "Npc/Visual_salt_trader"),
    ];

    public static string For(NpcHull hull) =>
        hull switch
        {
            NpcHull.Merchant => Merchant,
            NpcHull.Heavy => Heavy,
            _ => Light,
        };

    public static string For(NpcKind kind) =>
        kind switch
        {
            NpcKind.Merchant => Merchant,
            NpcKind.HeavyPirate => Heavy,
            _ => Light,
        };

    [StartUp(LoadType.BeforeFirstScene)]
    internal static void Register()
    {
        foreach (var row in all)
            NetTemplates.Register(row.Name, ship =>
            {
                ship.Add<NetPose>();
                ship.Add<NpcIdentity>();
                // Only a starting value: SpawnOneTyped replaces it with the hull of the kind,
                // SpawnOne multiplies it.
                ship.Add<ShipHullHealth>().ConfigureMaxHp(row.Hp);
                ship.Add<NpcShipPatrol>();
                ship.Add<NpcShipCombat>();
                ship.Add<ShipBuoyancy>();
                // A model that can't be loaded leaves the ship without this look, but she still
                // gets the rest of her parts.
                if (GameRes.Load<Model>(row.Model) is { } model)
                    ShipDesignVisual.Wear(ship, "Visual_Template", model, 1);
                ship.Add<ShipWakeFX>();
            });
    }
}
