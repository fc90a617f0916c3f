using Harrowdeep.Captains;
using Harrowdeep.Net.Security;

namespace Harrowdeep.Combat;

/// What a captain's ship carries and what works on it: a count, a cooldown and a buff for every thing of the catalog.
public sealed partial class ShipLoadout : NetComponent
{
    const double Switched = 10_000_000;         // seconds that a thing stays on once switched on

    static readonly LoadoutEntry[] catalog = LoadoutCatalog.All;

    // One element for every entry of the catalog, in its order.
    [NetValue] public partial NetList<int> Counts { get; }
    [NetValue] public partial NetList<double> CooldownEnd { get; }
    [NetValue] public partial NetList<double> BuffEnd { get; }

    [NetValue] public partial byte SelectedAmmo { get; private set; } = LoadoutCatalog.Chain;
    [NetValue] public partial byte SelectedRepairAmmo { get; private set; } = LoadoutCatalog.RepairAmmo1;
    [NetValue] public partial byte SelectedHarpoon { get; private set; } = LoadoutCatalog.CopperHarpoon;

    /// An admin's hold never empties.
    [NetValue] public partial bool AdminStock { get; private set; }

    /// 0.1 makes the ship a tenth faster.
    [NetValue] public partial float SailBonus { get; private set; }

    public static ShipLoadout? Local { get; private set; }

    /// News for the player of this process, good or bad.
    public static event Action<string, bool>? LocalNotice;

    /// The time that all ends are in; the same on every peer.
    public double Now => IsSpawned ? NetSession.Current.ServerTime : Clock.Time;

    CrewStats Crew => Get<CaptainProfile>()?.Crew ?? CrewStats.None;

    public int Count(int i) => i >= 0 && i < Counts.Count ? Counts[i] : 0;
    public bool Has(int i) => IsUnlimited(i) || Count(i) > 0;
    public float CooldownLeft(int i) => Left(CooldownEnd, i);
    public float BuffLeft(int i) => Left(BuffEnd, i);
    public bool BuffActive(int i) => BuffLeft(i) > 0;
    public bool ToggleOn(int i) => BuffActive(i) && catalog[i].Toggle;

    public bool IsUnlimited(int i) =>
        i >= 0 && i < catalog.Length && (catalog[i].Unlimited || AdminStock && catalog[i] is { Locked: false, Retired: false });

    float Left(NetList<double> ends, int i) => i >= 0 && i < ends.Count ? (float)Math.Max(0, ends[i] - Now) : 0;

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

    float Product(Func<LoadoutEntry, float> factor)
    {
        var (product, now) = (1f, Now);
        for (var i = 0; i < BuffEnd.Count; i++)
            if (BuffEnd[i] > now) product *= factor(catalog[i]);
        return product;
    }

    float Sum(Func<LoadoutEntry, float> share)
    {
        var (sum, now) = (0f, Now);
        for (var i = 0; i < BuffEnd.Count; i++)
            if (BuffEnd[i] > now) sum += share(catalog[i]);
        return sum;
    }

    /// Nobody's buttons name a thing that doesn't exist.
    static bool IsEntry(in Caller caller, string key, int i)
    {
        if (i >= 0 && i < catalog.Length) return true;
        PacketGuard.Strike(caller.Client, key + " index out of range");
        return false;
    }

    protected override void OnSpawn()
    {
        if (IsServer)
            foreach (var entry in catalog)
            {
                Counts.Add(entry.StartCount);
                CooldownEnd.Add(0);
                BuffEnd.Add(0);
            }
        if (IsOwner) Local = this;
    }

    protected override void OnDespawn() { if (Local == this) Local = null; }

    public void ServerSetSailBonus(float value) { if (IsServer) SailBonus = Math.Max(0, value); }

    /// Tells the captain, and nobody else.
    public void ServerNotice(string text, bool good)
    {
        if (IsSpawned) NoticeClientRpc(text, good);
        else Toast(text, good);
    }

    public static void Toast(string text, bool good) => LocalNotice?.Invoke(text, good);

    [ClientCall(Owner)] public partial void NoticeClientRpc(string text, bool good);

    void OnNoticeClientRpc(string text, bool good) => Toast(text, good);
}
