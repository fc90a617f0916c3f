using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// What the things that are running on a ship make of her. Worked out from the few that run, not from the whole catalog.
public sealed partial class ShipLoadout
{
    readonly List<int> running = [];
    readonly Dictionary<int, int> stacks = []; // of buffs that stack; known to the server alone
    double runningUntil = double.MinValue; // then the first of them ends

    public float DamageMultiplier => Product(static entry => entry.DamageMul);
    public float IncomingDamageMultiplier => Product(static entry => entry.TakenMul);
    public float RangeMultiplier => Product(static entry => entry.RangeMul);
    public float HitBonus => Sum(static entry => entry.HitBonus) + Crew.HitPct / 100;
    public float CritChanceBonus => Sum(static entry => entry.CritChance);
    public float CritDamageBonus => Sum(static entry => entry.CritDamage) + Crew.CritDamagePct / 100;
    public float SpeedMultiplier => Product(static entry => entry.SpeedMul) * (1 + Crew.SpeedPct / 100) * (1 + SailBonus);
    public float XpMultiplier => Product(static entry => entry.XpMul) * (1 + Crew.XpPct / 100);
    public float ElpMultiplier => Product(static entry => entry.ElpMul);
    public float RepairMultiplier => Product(static entry => entry.RepairMul);
    public float VoodooMultiplier => Product(static entry => entry.VpMul);

    /// A client counts one for each buff.
    public int Stacks(int i) => stacks.GetValueOrDefault(i, 1);

    /// The thing whose icon marks a hit: of those that a blow spends, or that strengthen the captain's own blows. -1 for none.
    public int ActiveCombatItem(bool attack)
    {
        var stronger = -1;
        foreach (var i in Running)
        {
            var entry = catalog[i];
            if (entry.Toggle && (attack ? entry.OnVolley : entry.OnHit))
                return i;
            if (attack && stronger < 0 && !entry.Toggle && entry.DamageMul > 1)
                stronger = i;
        }
        return stronger;
    }

    float Product(Func<LoadoutEntry, float> factor)
    {
        var product = 1f;
        foreach (var i in Running)
            if (factor(catalog[i]) is var one && one != 1)
                product *= stacks.TryGetValue(i, out var count) ? MathF.Pow(one, count) : one;
        return product;
    }

    float Sum(Func<LoadoutEntry, float> share)
    {
        var sum = 0f;
        foreach (var i in Running)
            sum += share(catalog[i]) * Stacks(i);
        return sum;
    }

    internal List<int> Running
    {
        get
        {
            if (Now >= runningUntil)
                FindRunning();
            return running;
        }
    }

    void OnBuffChanged(NetListChange<double> change) => runningUntil = double.MinValue;

    void FindRunning()
    {
        running.Clear();
        var now = Now;
        runningUntil = double.MaxValue;
        for (var i = 0; i < BuffEnd.Count; i++)
            if (BuffEnd[i] > now)
            {
                running.Add(i);
                runningUntil = Math.Min(runningUntil, BuffEnd[i]);
            }
        if (stacks.Count == 0)
            return;
        foreach (var i in stacks.Keys)
            if (!running.Contains(i))
                stacks.Remove(i);
    }
}
