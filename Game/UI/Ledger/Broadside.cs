using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Guns that fire together. All wait for the slowest, so one more can make them weaker.
readonly record struct Broadside(float Salvo, float Reload)
{
    /// What it deals or mends in a second.
    public float Strength => Reload > 0 ? Salvo / Reload : 0;

    public static Broadside Of(ProfileData p, bool isRepair)
    {
        var mounted = new Broadside();
        foreach (var stack in p.cannons)
            if (stack.equipped > 0 && EconomyCatalog.Cannon(stack.type) is { } gun && gun.Repair == isRepair)
                mounted = mounted.With(gun, stack.level, stack.equipped);
        return mounted;
    }

    public Broadside With(CannonDef gun, int level, int count) =>
        new(Salvo + count * gun.Strength(level), Math.Max(Reload, gun.Reload(level)));
}
