/*
 * Decides from a captain's profile which crew serve at a given moment, and derives berths, usage
 * and summed bonuses from that. Serving is the common test: CapacityOf, Used and Compute pass each
 * hired member through it and count those who pass. EquipRefusal uses the same figures to say
 * whether one more fits. The caller passes the time, so that one calculation sees one moment
 * throughout. The profile is only read here.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// Which of a captain's crew serve, which berths they take, and what they do together.
public static class CrewEffects
{
    /// By the sea server's clock, also on a client.
    public static long NowUnix => NetSession.Current.UnixTime;

    /// The contract still runs.
    public static bool Active(CrewOwned? owned, long now) => owned != null && (owned.expiresUnix == 0 || now < owned.expiresUnix);

    /// Movable crew serve while aboard. Of any other family the highest level held serves.
    public static bool Serving(ProfileData p, CrewOwned? owned, long now)
    {
        // Active is false for null, so the id is read only from a real entry. Crew that are
        // unknown or not available never serve.
        if (!Active(owned, now) || CrewCatalog.Get(owned!.id) is not { available: true } def)
            return false;
        if (CrewCatalog.Movable(def))
            return owned.equipped;
        // With levels 2 and 4 of one family under contract, level 2 meets level 4 here and doesn't
        // serve. Once the contract of level 4 has run out, level 2 serves again.
        foreach (var other in p.crew)
            if (Active(other, now) && CrewCatalog.Get(other.id) is { } held && held.key == def.key && held.level > def.level)
                return false;
        return true;
    }

    public static int CapacityOf(ProfileData? p, long now)
    {
        var berths = CrewCatalog.BaseCapacity;
        if (p == null)
            return berths;
        foreach (var owned in p.crew)
            if (Serving(p, owned, now))
                berths += Berths(CrewCatalog.Get(owned.id)!);
        return berths;
    }

    /// <summary>
    /// Counts berths for movable crew only; the others serve without taking one.
    /// </summary>
    public static int Used(ProfileData p, long now)
    {
        var used = 0;
        foreach (var owned in p.crew)
            if (Serving(p, owned, now) && CrewCatalog.Get(owned.id)! is var def && CrewCatalog.Movable(def))
                used += Cost(def);
        return used;
    }

    public static CrewStats Compute(ProfileData? p, long now)
    {
        // Capacity is set here because CrewStats.Add has no case for crew_capacity.
        var stats = new CrewStats { Capacity = CapacityOf(p, now) };
        if (p == null)
            return stats;
        foreach (var owned in p.crew)
        {
            if (!Serving(p, owned, now))
                continue;
            foreach (var effect in CrewCatalog.Get(owned.id)!.effects)
                if (effect.supported)
                    stats.Add(effect);
        }
        // Capped once after the last effect, so the order of the crew doesn't matter: hit bonuses
        // of 70 and -10 give 60, whereas a cap of 65 after each step could give 55.
        stats.Cap();
        return stats;
    }

    /// Why a crew member can't come aboard, or null.
    public static string? EquipRefusal(ProfileData p, CrewOwned owned, long now)
    {
        if (CrewCatalog.Get(owned.id) is not { } def)
            return "Unknown crew member.";
        if (!def.available)
            return $"{def.name}: coming later (needs a game system that is not in yet).";
        if (!CrewCatalog.Movable(def))
            return $"{def.name} serves as soon as hired: there is nothing to bring aboard.";
        if (!Active(owned, now))
            return $"{def.name}'s contract has run out.";
        if (owned.equipped)
            return $"{def.name} is already aboard.";

        foreach (var other in p.crew)
        {
            // Crew who are ashore, out of contract or unknown to the catalogue block nobody.
            if (other == owned || !other.equipped || !Active(other, now) || CrewCatalog.Get(other.id) is not { } rival)
                continue;
            if (rival.key == def.key)
                return $"A {rival.name} is already aboard: send them ashore first.";
            // An empty group means no group, so two members without one don't exclude each other.
            if (def.exclusive != "" && rival.exclusive == def.exclusive)
                return $"Only one Crown officer aboard: {rival.name} is serving.";
        }

        // A member who brings berths of his own may take one of them.
        var capacity = CapacityOf(p, now);
        var used = Used(p, now);
        // The member is still ashore, so neither figure includes him. With 3 of 3 berths used, a
        // member who costs 1 and brings 2 fits, as 5 is at least 4; one who brings none is
        // refused, as 3 is less than 4.
        return capacity + Berths(def) >= used + Cost(def) ? null : $"No room aboard ({used} / {capacity} crew).";
    }

    /// <summary>
    /// A negative cost counts as 0, so that nobody frees berths by coming aboard.
    /// </summary>
    static int Cost(CrewDef def) => Math.Max(def.slotCost, 0);

    static int Berths(CrewDef def)
    {
        var berths = 0;
        foreach (var effect in def.effects)
            if (effect.supported && effect.stat == "crew_capacity")
                berths += (int)MathF.Round(effect.value);
        return berths;
    }
}
