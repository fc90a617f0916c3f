/*
 * Keeps the choice of cannon, repair and harpoon ammunition and the stock in Counts in step. A
 * client's choice goes through SelectAmmoServerRpc to ServerSelectAmmo, which loads only what is
 * aboard. ServerConsume takes shots out and, when a kind runs out, loads another through
 * ServerFallbackAmmo or OtherRepairAmmo. The three selections are separate, so loading one leaves
 * the others alone.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// What is loaded, what a shot takes from the hold, and what is loaded when that is gone.
public sealed partial class ShipLoadout
{
    const double NoAmmoNoticeEvery = 6;

    /// <summary>
    /// The Clock.Time before which the notice of an empty magazine is not repeated.
    /// </summary>
    double nextNoAmmoNotice;

    public void SelectAmmo(int i)
    {
        if (!LoadoutCatalog.IsAmmo(i))
            return;
        // A spawned client has to ask the server; the server, or a ship not yet spawned, chooses
        // directly.
        if (IsSpawned && !IsServer)
            SelectAmmoServerRpc(i);
        else
            ServerSelectAmmo(i);
    }

    [ServerCall("ammo", 10, 20)]
    public partial void SelectAmmoServerRpc(int i);

    void OnSelectAmmoServerRpc(in Caller caller, int i)
    {
        // The index comes from the client, so it is checked before it is used to look into the
        // catalog.
        if (IsEntry(caller, "ammo", i))
            ServerSelectAmmo(i);
    }

    void ServerSelectAmmo(int i)
    {
        // Checked here too, because a client's call arrives without passing SelectAmmo, and other
        // items must not end up in the guns.
        if (!LoadoutCatalog.IsAmmo(i))
            return;
        var entry = catalog[i];
        if (!Has(i))
        {
            ServerNotice($"No {entry.Name} in the hold", false);
            return;
        }
        // Repair cannons have a selection of their own, so both kinds stay loaded side by side.
        if (entry.RepairAmmo > 0)
            SelectedRepairAmmo = (byte)i;
        else
            SelectedAmmo = (byte)i;
        ServerNotice(entry.RepairAmmo > 0 ? $"{entry.Name} loaded in the repair cannons" : $"{entry.Name} loaded", true);
    }

    void ServerLoadHarpoon(int i)
    {
        if (!LoadoutCatalog.IsHarpoon(i))
            return;
        var hasIt = Has(i);
        // Without one aboard, the harpoon loaded before stays selected.
        if (hasIt)
            SelectedHarpoon = (byte)i;
        ServerNotice(hasIt ? $"{catalog[i].Name} loaded: attack a sea monster to throw it" : $"No {catalog[i].Name} in the hold", hasIt);
    }

    public void ServerAdd(int i, int n)
    {
        // The sum is made in long, so a nearly full count stops at int.MaxValue and does not wrap
        // round to a negative one. A negative n takes out, down to 0.
        if (IsServer && i >= 0 && i < Counts.Count && !catalog[i].Unlimited)
            Counts[i] = (int)Math.Clamp((long)Counts[i] + n, 0, int.MaxValue);
    }

    /// What the sea gives, from a glitter, a chest or another ship's hold.
    public void ServerFind(int i, int n)
    {
        ServerAdd(i, n);
        // ServerAdd ignores a bad index by itself; the captain's tally needs the check again.
        if (i >= 0 && i < catalog.Length && !catalog[i].Unlimited)
            captain.OrNull()?.Captain?.Count(catalog[i].Id, n);
    }

    /// What a captain uses up; shots are counted by the volley.
    void Spend(int i, int n = 1)
    {
        if (!IsUnlimited(i))
            TakeOut(i, n);
    }

    /// Also from an admin's hold.
    void TakeOut(int i, int n)
    {
        // The stock stops at 0. The index is not checked here, so callers must pass a valid one.
        Counts[i] = Math.Max(0, Counts[i] - n);
        captain.OrNull()?.Captain?.Count(catalog[i].Id, -n);
    }

    public void ServerConsume(int i, int n)
    {
        if (!IsServer || i < 0 || i >= Counts.Count || IsUnlimited(i))
            return;
        // The captain's tally is left alone here, unlike in TakeOut.
        Counts[i] = Math.Max(0, Counts[i] - n);
        if (Counts[i] > 0)
            return;
        if (i == SelectedAmmo)
            ServerFallbackAmmo();
        // If the other repair ammunition is gone too, the selection stays as it is.
        if (i != SelectedRepairAmmo || !Has(OtherRepairAmmo(i)))
            return;
        SelectedRepairAmmo = (byte)OtherRepairAmmo(i);
        ServerNotice($"Out of {catalog[i].Name}: {catalog[SelectedRepairAmmo].Name} loaded", false);
    }

    /// Loads the first gold ammunition that is left; false when the magazine is empty.
    public bool ServerFallbackAmmo()
    {
        if (!IsServer)
            return false;
        // The order of GoldAmmo decides: the first kind with any left is loaded, even if a later
        // one is more plentiful.
        var left = Array.FindIndex(LoadoutCatalog.GoldAmmo, i => Count(i) > 0);
        if (left >= 0)
        {
            var (old, now) = (SelectedAmmo, LoadoutCatalog.GoldAmmo[left]);
            SelectedAmmo = (byte)now;
            // If the loaded kind is itself the first one left, nothing has changed and nothing is
            // said.
            if (old != now)
                ServerNotice($"Out of {catalog[old].Name}: {catalog[now].Name} loaded", false);
            return true;
        }
        // A captain who keeps firing with an empty magazine is told at 10 s and not again before
        // 16 s.
        if (Clock.Time >= nextNoAmmoNotice)
        {
            nextNoAmmoNotice = Clock.Time + NoAmmoNoticeEvery;
            ServerNotice("Out of ammunition: buy more at the Chandlery", false);
        }
        return false;
    }

    static int OtherRepairAmmo(int i) => i == LoadoutCatalog.RepairAmmo1 ? LoadoutCatalog.RepairAmmo2 : LoadoutCatalog.RepairAmmo1;

    /// The loaded one, else the other; -1 when both are gone.
    public int ServerRepairAmmo()
    {
        // Answers without loading: SelectedRepairAmmo stays unchanged even if the other one is
        // answered.
        int loaded = SelectedRepairAmmo,
            other = OtherRepairAmmo(loaded);
        return Has(loaded) ? loaded
            : Has(other) ? other
            : -1;
    }

    /// The loaded one, else the cheapest aboard, which is loaded then; -1 without any.
    public int ServerHarpoonToThrow()
    {
        if (Has(SelectedHarpoon) && LoadoutCatalog.IsHarpoon(SelectedHarpoon))
            return SelectedHarpoon;
        // Looks through the whole catalog; among equals the lower index stays, as only a cheaper
        // one replaces it.
        var best = -1;
        for (var i = 0; i < catalog.Length; i++)
            if (LoadoutCatalog.IsHarpoon(i) && Has(i) && (best < 0 || IsCheaper(catalog[i], catalog[best])))
                best = i;
        if (best < 0)
            return -1;
        SelectedHarpoon = (byte)best;
        ServerNotice($"{catalog[best].Name} loaded", false);
        return best;
    }

    static bool IsCheaper(LoadoutEntry a, LoadoutEntry b)
    {
        // Gold comes before other currencies whatever the damage; within the same group the weaker
        // harpoon counts as cheaper. A gold one of 300 damage goes before another currency's of
        // 100, but after a gold one of 100.
        var (isGold, otherIsGold) = (a.PriceCurrency == Currency.Gold, b.PriceCurrency == Currency.Gold);
        return isGold == otherIsGold ? a.HarpoonDamage < b.HarpoonDamage : isGold;
    }
}
