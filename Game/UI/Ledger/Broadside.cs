using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Guns that fire together. All wait for the slowest, and the ship keeps the distance of the longest: one more can make them weaker.
readonly record struct Broadside(LoadoutEntry Shot, (CannonDef Gun, int Level, int Count)[] Guns)
{
    public float Range => Guns.Max(static one => (float?)one.Gun.Range(one.Level)) ?? 0;

    /// What it deals or mends in a second.
    public float Strength
    {
        get
        {
            var (salvo, reload, longest) = (0f, 0f, Range);
            foreach (var (gun, level, count) in Guns)
            {
                reload = Math.Max(reload, gun.Reload(level));
                if (Reaches(gun.Range(level), longest))
                    salvo += count * gun.Strength(level, Shot);
            }
            return reload > 0 ? salvo / reload : 0;
        }
    }

    public static Broadside Of(ProfileData p, bool isRepair)
    {
        var loaded = LoadoutCatalog.IndexOf(p.loadedAmmo);
        var mounted = new Broadside(LoadoutCatalog.All[Math.Max(loaded, LoadoutCatalog.Chain)], []);
        foreach (var stack in p.cannons)
            if (stack.equipped > 0 && EconomyCatalog.Cannon(stack.type) is { } gun && gun.Repair == isRepair)
                mounted = mounted.With(gun, stack.level, stack.equipped);
        return mounted;
    }

    public Broadside With(CannonDef gun, int level, int count) => this with { Guns = [.. Guns, (gun, level, count)] };

    /// Whether a gun reaches from where the ship stays, which depends on her longest one.
    public static bool Reaches(float range, float longest) => range * Volley.Tolerance >= ShipCannonBattery.ChaseTo * longest;
}
