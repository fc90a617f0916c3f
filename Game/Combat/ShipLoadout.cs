using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Magic;
using Harrowdeep.Net.Security;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat;

/// What a captain's ship carries and what works on it: a count, a cooldown and a buff for every thing of the catalog.
public sealed partial class ShipLoadout : NetComponent
{
    const double Switched = 10_000_000; // seconds that a thing stays on once switched on

    static readonly LoadoutEntry[] catalog = LoadoutCatalog.All;

    // One element for every entry of the catalog, in its order.
    [NetValue(Owner)]
    public partial NetList<int> Counts { get; }

    [NetValue(Owner)]
    public partial NetList<double> CooldownEnd { get; }

    [NetValue]
    public partial NetList<double> BuffEnd { get; }

    [NetValue]
    public partial byte SelectedAmmo { get; private set; } = LoadoutCatalog.Chain;

    [NetValue]
    public partial byte SelectedRepairAmmo { get; private set; } = LoadoutCatalog.RepairAmmo1;

    [NetValue]
    public partial byte SelectedHarpoon { get; private set; } = LoadoutCatalog.CopperHarpoon;

    /// An admin's hold never empties.
    [NetValue]
    public partial bool AdminStock { get; private set; }

    /// 0.1 makes the ship a tenth faster.
    [NetValue]
    public partial float SailBonus { get; private set; }

    public static ShipLoadout? Local { get; private set; }

    /// News for the player of this process, good or bad.
    public static event Action<string, bool>? LocalNotice;

    /// The time that all ends are in; the same on every peer.
    public double Now => IsSpawned ? NetSession.Current.ServerTime : Clock.Time;

    ShipHullHealth? hull;
    CaptainProfile? captain;

    CrewStats Crew => captain ? captain.Crew : CrewStats.None;

    public int Count(int i) => i >= 0 && i < Counts.Count ? Counts[i] : 0;

    public bool Has(int i) => IsUnlimited(i) || Count(i) > 0;

    public float CooldownLeft(int i) => Left(CooldownEnd, i);

    /// When each thing can be used again, in the catalog's order, and when the captain can board again.
    public double[] Cooldowns => [.. CooldownEnd, BoardCooldownEnd];

    public float BuffLeft(int i) => Left(BuffEnd, i);

    public bool BuffActive(int i) => BuffLeft(i) > 0;

    public bool ToggleOn(int i) => BuffActive(i) && catalog[i].Toggle;

    public bool IsUnlimited(int i) =>
        i >= 0 && i < catalog.Length && (catalog[i].Unlimited || AdminStock && catalog[i] is { Locked: false, Retired: false });

    float Left(NetList<double> ends, int i) => i >= 0 && i < ends.Count ? (float)Math.Max(0, ends[i] - Now) : 0;

    /// Nobody's buttons name a thing that doesn't exist.
    static bool IsEntry(in Caller caller, string key, int i)
    {
        if (i >= 0 && i < catalog.Length)
            return true;
        PacketGuard.Strike(caller.Client, key + " index out of range");
        return false;
    }

    protected override void OnStart() => FindParts();

    void FindParts()
    {
        hull = Get<ShipHullHealth>();
        captain = Get<CaptainProfile>();
    }

    protected override void OnSpawn()
    {
        FindParts();
        if (IsServer)
            foreach (var entry in catalog)
            {
                Counts.Add(entry.StartCount);
                CooldownEnd.Add(0);
                BuffEnd.Add(0);
            }
        BuffEnd.Changed += OnBuffChanged;
        if (IsServer)
            ShipHullHealth.ServerDamaged += OnAnyDamage;
        if (IsOwner)
            Local = this;
        if (App.Headless)
            return;
        Object.GetOrAdd<ItemAuras>();
        ShowRepair();
    }

    protected override void OnDespawn()
    {
        BuffEnd.Changed -= OnBuffChanged;
        ShipHullHealth.ServerDamaged -= OnAnyDamage;
        if (IsServer)
            EndBonus();
        if (Local == this)
            Local = null;
    }

    protected override void OnUpdate()
    {
        if (!HasAuthority)
            return;
        ServerBonusTick();
        Mend();
    }

    /// Goes on with the cooldowns of the captain's last ship, if there are any.
    public void ServerCoolDown(double[] ends)
    {
        if (!IsServer || ends.Length == 0)
            return;
        for (var i = 0; i < CooldownEnd.Count; i++)
            CooldownEnd[i] = ends[i];
        BoardCooldownEnd = ends[^1];
    }

    public void ServerSetSailBonus(float value)
    {
        if (IsServer)
            SailBonus = Math.Max(0, value);
    }

    /// Tells the captain, and nobody else.
    public void ServerNotice(string text, bool good)
    {
        if (IsSpawned)
            NoticeClientRpc(text, good);
        else
            Toast(text, good);
    }

    public static void Toast(string text, bool good) => LocalNotice?.Invoke(text, good);

    [ClientCall(Owner)]
    public partial void NoticeClientRpc(string text, bool good);

    void OnNoticeClientRpc(string text, bool good) => Toast(KeyHint.InNotice(text), good);
}
