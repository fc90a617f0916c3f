/*
 * Moves counts, selections, switched-on things and timed buffs between the server's ship and the
 * captain's profile. Loading works on the lists that OnSpawn fills, so before that it finds no
 * entries to restore. It reads all counts first and then calls Restore for each entry, which asks
 * Has before it takes a selection or a toggle back. Saving writes the counts back and rebuilds the
 * buff lists from what is active at that moment.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The loadout's way into the stored profile and out of it. Ends are kept there as wall-clock time.
public sealed partial class ShipLoadout
{
    /// What a profile holds beyond the largest count that a ship can carry.
    readonly Dictionary<int, long> ashore = [];

    /// <summary>
    /// Goes by the catalog alone and not by AdminStock, so an admin's real counts are still loaded
    /// and saved. For a skipped entry the profile's count stays untouched.
    /// </summary>
    static bool IsStored(LoadoutEntry entry) => entry is { Unlimited: false, Locked: false };

    public void ServerLoadFrom(ProfileData profile)
    {
        if (!IsServer)
            return;
        AdminStock = AdminCatalog.ServerIsAdmin(profile);
        if (AdminStock)
            Log.Info($"{profile.name}: admin stock (every item and ammunition unlimited)");
        for (var i = 0; i < Counts.Count; i++)
        {
            if (!IsStored(catalog[i]))
                continue;
            var stored = profile.Count(catalog[i].Id);
            // The profile counts in long and the ship in int. A stored 3,000,000,000 puts
            // 2,147,483,647 aboard and 852,516,353 in ashore, which ServerSaveInto adds again.
            Counts[i] = (int)Math.Min(int.MaxValue, stored);
            if (stored > int.MaxValue)
                ashore[i] = stored - int.MaxValue;
        }
        // What may be loaded or switched on depends on what is aboard: only now that all is counted.
        for (var i = 0; i < BuffEnd.Count; i++)
            Restore(profile, i, catalog[i]);
        var running = Enumerable.Range(0, BuffEnd.Count).Count(BuffActive);
        Log.Info(
            $"Loadout restored for {profile.uid}: ammo {catalog[SelectedAmmo].Id} (saved '{profile.loadedAmmo}'), {running} buff(s) / item(s) on"
        );
    }

    void Restore(ProfileData profile, int i, LoadoutEntry entry)
    {
        // A saved selection that is no longer aboard is passed over, and the ship keeps the one
        // she has.
        if (Has(i))
        {
            if (LoadoutCatalog.IsShot(i) && entry.Id == profile.loadedAmmo)
                SelectedAmmo = (byte)i;
            if (entry.RepairAmmo > 0 && entry.Id == profile.loadedRepairAmmo)
                SelectedRepairAmmo = (byte)i;
            if (LoadoutCatalog.IsHarpoon(i) && entry.Id == profile.loadedHarpoon)
                SelectedHarpoon = (byte)i;
        }
        // ServerSaveInto leaves these out as well, so a light that burned at the last save is out
        // after loading.
        if (entry.Stealth)
            return;
        if (entry.Toggle)
        {
            if (Has(i) && profile.switchedOn.Contains(entry.Id))
                BuffEnd[i] = Now + Switched;
            return;
        }
        // Only the time still left is carried over to Now's clock. A buff saved with 90 s to go
        // and loaded 30 s later ends at Now + 60; one whose end has passed is skipped.
        foreach (var buff in profile.buffs)
            if (buff.id == entry.Id && buff.endUnix > Clock.SettledUnix)
                BuffEnd[i] = Now + (buff.endUnix - Clock.SettledUnix);
    }

    public void ServerSaveInto(ProfileData profile)
    {
        if (!IsServer)
            return;
        for (var i = 0; i < Counts.Count; i++)
            if (IsStored(catalog[i]))
                profile.SetCount(catalog[i].Id, Counts[i] + ashore.GetValueOrDefault(i));
        (profile.loadedAmmo, profile.loadedRepairAmmo, profile.loadedHarpoon) = (
            catalog[SelectedAmmo].Id,
            catalog[SelectedRepairAmmo].Id,
            catalog[SelectedHarpoon].Id
        );
        // Both lists are built anew, so saving twice doesn't enter a buff twice.
        profile.switchedOn.Clear();
        profile.buffs.Clear();
        for (var i = 0; i < BuffEnd.Count; i++)
        {
            if (!BuffActive(i) || catalog[i].Stealth)
                continue;
            // A toggle's end is only a far-off mark, so its id is enough. A timed buff is rounded
            // up to whole seconds: 0.4 s left is saved as 1.
            if (catalog[i].Toggle)
                profile.switchedOn.Add(catalog[i].Id);
            else
                profile.buffs.Add(new BuffTimer { id = catalog[i].Id, endUnix = Clock.SettledUnix + (long)MathF.Ceiling(BuffLeft(i)) });
        }
    }

    /// The place to come back to: never an arena. False where there is none.
    public bool ServerSeaSpot(out Vector3 place, out float yaw)
    {
        // The return place of a run comes first, then pendingHome, and only then where the ship
        // lies now. That last one is refused inside an arena, though place and yaw are filled in
        // even then.
        var home = run != null ? (run.Return, run.ReturnYaw) : pendingHome;
        (place, yaw) = home ?? (Position, Turn.HeadingOf(Rotation));
        if (home != null)
            return true;
        return !SeaWorld.InArena(place);
    }
}
