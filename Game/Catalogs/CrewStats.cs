/*
 * Collects the effects of a captain's serving crew into one set of totals. CrewEffects.Compute
 * creates an instance, sets Capacity, calls Add for each supported effect and then Cap once. Most
 * stats add up, one keeps its highest value and some are plain switches. The limits are static and
 * are read when Cap runs, so a changed limit shows in the next totals computed, not in those
 * already made.
 */
namespace Harrowdeep.Catalogs;

/// What a captain's serving crew does for his ship, summed and capped. Percentages are whole: 5 is 5 %.
public sealed class CrewStats
{
    /// <summary>
    /// One shared instance with all totals at zero. Its fields can be written, so whoever gets it
    /// must leave them alone.
    /// </summary>
    public static readonly CrewStats None = new();

    // Operators may tune these while the server runs.
    public static float MaxNpcDodge = 70;
    /// <summary>
    /// A floor, because faster reloading is negative: a total of -70 becomes -50.
    /// </summary>
    public static float MaxReloadCut = -50;
    /// <summary>
    /// Holds for HitPct and for NpcHitPct, each on its own.
    /// </summary>
    public static float MaxHit = 65;

    public float HitPct;
    public float NpcHitPct;
    public float ReloadPct; // negative is faster
    public float RepairValue;
    public float NpcDodgePct;
    public float XpPct;
    public float SpeedPct;
    public float ViewPct;
    public float CannonRange; // metres
    public float CritDamagePct;
    public float BoardingBonus;
    public float BoardingProtection;
    public float BoardingThresholdPct;
    public int CannonSlots;
    public int Capacity; // berths
    public bool RepairWhileMoving;
    public bool AmmoRestock;
    public bool SailRepair;
    public float HarpoonReloadS; // seconds, negative is faster
    public float VoodooPoints;
    public float VoodooRepair;

    /// <summary>
    /// A stat without a case here changes nothing. The caller leaves out unsupported effects
    /// beforehand; this method doesn't look at that flag.
    /// </summary>
    internal void Add(CrewEffect effect)
    {
        var value = effect.value;
        // csharpier-ignore
        switch (effect.stat)
        {
            case "hit_pct":                HitPct += value; break;
            case "npc_hit_pct":            NpcHitPct += value; break;
            case "reload_pct":             ReloadPct += value; break;
            case "repair_value":           RepairValue += value; break;
            case "npc_dodge_pct":          NpcDodgePct += value; break;
            case "xp_pct":                 XpPct += value; break;
            case "speed_pct":              SpeedPct += value; break;
            case "view_pct":               ViewPct += value; break;
            case "cannon_range":           CannonRange += value; break;
            case "crit_damage_pct":        CritDamagePct += value; break;
            case "boarding_bonus":         BoardingBonus += value; break;
            case "boarding_protection":    BoardingProtection += value; break;
            // The highest value counts, not the sum: 10 and 15 give 15. The total starts at 0, so
            // a negative value has no effect.
            case "boarding_threshold_pct": BoardingThresholdPct = Math.Max(BoardingThresholdPct, value); break;
            // Each effect is rounded by itself, half to even: two effects of 0.4 give no slot, and
            // one of 1.5 gives 2.
            case "cannon_slots":           CannonSlots += (int)MathF.Round(value); break;
            // For the switches the presence of the effect is enough; its value isn't read.
            case "repair_while_moving":    RepairWhileMoving = true; break;
            case "ammo_restock":           AmmoRestock = true; break;
            case "sail_repair":            SailRepair = true; break;
            case "harpoon_reload_s":       HarpoonReloadS += value; break;
            case "voodoo_points":          VoodooPoints += value; break;
            case "voodoo_repair":          VoodooRepair += value; break;
        }
    }

    /// <summary>
    /// Only dodge, reload and the two hit bonuses have limits; the other totals stay as summed.
    /// </summary>
    internal void Cap()
    {
        NpcDodgePct = Math.Min(NpcDodgePct, MaxNpcDodge);
        ReloadPct = Math.Max(ReloadPct, MaxReloadCut);
        HitPct = Math.Min(HitPct, MaxHit);
        NpcHitPct = Math.Min(NpcHitPct, MaxHit);
    }
}
