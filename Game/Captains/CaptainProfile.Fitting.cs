/*
 * Carries out orders on what the captain already owns: mounting and upgrading guns, hoisting
 * sails, choosing a design, moving goods between inventory and hold, and keeping gun sets. Orders
 * check first and answer No with nothing altered, or make the change and answer Done. In a stack
 * of guns or sails, equipped counts a part of owned, so what lies in store is owned less equipped,
 * and equipped must not exceed owned. The static methods touch only the profile; Upgrade, Load and
 * Unload also write to the captain's ledger, the last two changing the ship's hold as well.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Captains;

/// What a captain does with what he owns.
public sealed partial class CaptainProfile
{
    const int MostPresets = 6,
        LongestPreset = 16;

    static Answer Mount(ProfileData p, string id, int level, int amount)
    {
        if (p.Cannon(id, level) is not { } stack)
            return No("You don't own that cannon.");
        var free = EconomyCatalog.CannonSlots(p) - EconomyCatalog.Equipped(p);
        if (free < 1)
            return No("No free cannon slots: buy a deck.");
        // The least of the wish, the free slots and the guns in store: 10 asked with 6 slots free
        // and 4 in store mounts 4.
        var n = Math.Min(Math.Min(amount, free), stack.owned - stack.equipped);
        if (n < 1)
            return No($"Every {GunName(id)} you own is already mounted.");
        stack.equipped += n;
        return Done($"Mounted {n} × {GunName(id)}");
    }

    static Answer Unmount(ProfileData p, string id, int level, int amount)
    {
        if (p.Cannon(id, level) is not { } stack)
            return No("You don't own that cannon.");
        var n = Math.Min(amount, stack.equipped);
        if (n < 1)
            return No("None mounted.");
        stack.equipped -= n;
        return Done($"Unmounted {n} × {GunName(id)}");
    }

    static Answer UnmountAll(ProfileData p, string which)
    {
        var count = 0;
        foreach (var stack in p.cannons)
        {
            var mends = EconomyCatalog.Cannon(stack.type) is { Repair: true };
            // "damage" leaves repair guns in place and "repair" leaves the others; any other word
            // takes down both. A type that the catalog doesn't know counts as a damage gun.
            if (which == "damage" && mends || which == "repair" && !mends)
                continue;
            count += stack.equipped;
            stack.equipped = 0;
        }
        return count == 0 ? No("Nothing is mounted.") : Done($"Unmounted {count:N0} cannons");
    }

    /// Stored guns go first; a mounted one that must follow stays mounted.
    Answer Upgrade(ProfileData p, string id, int level, int amount)
    {
        if (EconomyCatalog.Cannon(id) is not { } gun || p.Cannon(id, level) is not { } stack)
            return No("You don't own that cannon.");
        if (level >= gun.MaxLevel)
            return No($"{gun.Name} is at its highest level.");
        var n = Math.Min(amount, stack.owned);
        // The price is that of the level to be reached, for each gun: going from level 2 to 3
        // costs the level 3 price times n.
        var cost = gun.UpgradeCrystals(level + 1) * n;
        if (p.crystals < cost)
            return No($"Not enough crystals: {cost:N0} needed.");
        p.crystals -= cost;
        // Of 10 owned with 7 mounted, upgrading 5 takes the 3 in store and 2 mounted ones. The old
        // stack keeps 5, all mounted, and the new one gains 5 with 2 mounted, so 7 slots are in
        // use before and after.
        var mounted = Math.Max(0, n - (stack.owned - stack.equipped));
        stack.owned -= n;
        stack.equipped -= mounted;
        var better = StackOf(p.cannons, id, level + 1);
        better.owned += n;
        better.equipped += mounted;
        // A stack with nothing left is dropped, so that no empty entry stays in the list.
        if (stack.owned < 1)
            p.cannons.Remove(stack);
        Captain!.Ledger("upgrade", $"{id}:L{level}->L{level + 1}x{n},crystals:-{cost}");
        return Done($"{n} × {gun.Name} upgraded to level {level + 1}");
    }

    static string GunName(string id) => EconomyCatalog.Cannon(id)?.Name ?? "";

    /// <summary>
    /// Works like Mount, but the number of sail slots is the same for every captain instead of
    /// depending on the profile.
    /// </summary>
    static Answer Hoist(ProfileData p, string id, int amount)
    {
        if (!FindSail(p, id, out var sail, out var stack, out var refusal))
            return refusal;
        var free = EconomyCatalog.SailSlots - EconomyCatalog.SailsMounted(p);
        if (free < 1)
            return No($"All {EconomyCatalog.SailSlots} sail slots are taken.");
        var n = Math.Min(Math.Min(amount, free), stack.owned - stack.equipped);
        if (n < 1)
            return No($"Every {sail.Name} you own is hoisted.");
        stack.equipped += n;
        return Done($"Hoisted {n} × {sail.Name}");
    }

    static Answer Strike(ProfileData p, string id, int amount)
    {
        if (!FindSail(p, id, out var sail, out var stack, out var refusal))
            return refusal;
        var n = Math.Min(amount, stack.equipped);
        if (n < 1)
            return No("None hoisted.");
        stack.equipped -= n;
        return Done($"Struck {n} × {sail.Name}");
    }

    /// <summary>
    /// Despite their types, sail and stack can be null, so use them only after a true answer. The
    /// refusal is filled in either way and means something only after a false one.
    /// </summary>
    static bool FindSail(ProfileData p, string id, out SailDef sail, out CannonStack stack, out Answer refusal)
    {
        (sail, stack) = (EconomyCatalog.Sail(id)!, p.sails.Find(one => one.type == id)!);
        refusal = No(sail == null ? "Unknown sail." : $"You have no {sail.Name}.");
        return sail != null && stack != null;
    }

    static Answer SailDesign(ProfileData p, string id)
    {
        // Ownership is checked first, so the design set as active is one that the captain has.
        if (!DesignCatalog.Owned(p, id))
            return No("You don't own that design.");
        p.activeDesign = id;
        return Done($"Now sailing the {DesignCatalog.Get(id).Name}");
    }

    Answer Load(ProfileData p, string id, bool isAll, int amount)
    {
        if (!CanStore(id, out var i, out var hold, out var refusal))
            return refusal;
        var (entry, held) = (LoadoutCatalog.All[i], p.StorageCount(id));
        // Capped at the largest int before the cast, so a huge stock can't overflow; what exceeds
        // it stays in the inventory.
        var n = (int)Math.Min(int.MaxValue, isAll ? held : Math.Min(held, amount));
        if (n < 1)
            return No($"No {entry.Name} in your inventory.");
        // The same n leaves one side and enters the other, so the total stays equal. Unload does
        // it the other way round.
        p.SetStorage(id, held - n);
        hold.ServerAdd(i, n);
        Captain!.Ledger("storage", $"{id}:inventory->ship:{n}");
        return Done($"{n:N0} {entry.Name} loaded onto the ship");
    }

    Answer Unload(ProfileData p, string id, bool isAll, int amount)
    {
        if (!CanStore(id, out var i, out var hold, out var refusal))
            return refusal;
        var entry = LoadoutCatalog.All[i];
        var n = isAll ? hold.Count(i) : Math.Min(hold.Count(i), amount);
        if (n < 1)
            return No($"No {entry.Name} in the ship's hold.");
        hold.ServerConsume(i, n);
        p.SetStorage(id, p.StorageCount(id) + n);
        Captain!.Ledger("storage", $"{id}:ship->inventory:{n}");
        return Done($"{n:N0} {entry.Name} stored in your inventory");
    }

    /// <summary>
    /// Turns the id into a catalog index and finds the ship's hold for Load and Unload. Both values
    /// are good only after a true answer: the index is below zero for an unknown id, and hold may
    /// be null despite its type.
    /// </summary>
    bool CanStore(string id, out int i, out ShipLoadout hold, out Answer refusal)
    {
        (i, hold) = (LoadoutCatalog.IndexOf(id), Get<ShipLoadout>()!);
        refusal = No("Unknown item.");
        if (i < 0)
            return false;
        var entry = LoadoutCatalog.All[i];
        // The refusal is chosen ahead of the test: if the item itself may be stored, a missing
        // ship is the one reason left.
        refusal = No(entry is { Unlimited: false, Locked: false, Retired: false } ? "No ship." : $"{entry.Name} cannot be stored.");
        return entry is { Unlimited: false, Locked: false, Retired: false } && hold;
    }

    static Answer SavePreset(ProfileData p, string id)
    {
        if (!IsPresetName(id, out var name, out var refusal))
            return refusal;
        var set = FindPreset(p, name);
        // The limit holds for new names only; an existing set can be saved over even when all six
        // places are taken.
        if (set == null && p.presets.Count >= MostPresets)
            return No($"At most {MostPresets} sets: delete one first.");
        if (set == null)
            p.presets.Add(set = new EquipPreset { name = name });
        // New stacks are built, not the profile's own put in, so later mounting doesn't change the
        // saved set. The owned number is left out because LoadPreset checks against what is owned
        // at that time.
        set.stacks =
        [
            .. p
                .cannons.Where(static stack => stack.equipped > 0)
                .Select(static stack => new CannonStack
                {
                    type = stack.type,
                    level = stack.level,
                    equipped = stack.equipped,
                }),
        ];
        return Done($"Set '{AsIs.Wrap(name)}' saved ({set.stacks.Count} kinds of cannon)");
    }

    static Answer LoadPreset(ProfileData p, string id)
    {
        if (!IsPresetName(id, out var name, out var refusal))
            return refusal;
        if (FindPreset(p, name) is not { } set)
            return No("No such set.");
        // Everything comes down first, so all slots are free for the set and guns that it doesn't
        // name end up in store.
        foreach (var stack in p.cannons)
            stack.equipped = 0;
        var (free, mounted, missing) = (EconomyCatalog.CannonSlots(p), 0, 0);
        foreach (var wanted in set.stacks)
        {
            var stack = p.Cannon(wanted.type, wanted.level);
            // Slots are given out in saved order: a set of 8 and 6, all owned, on 10 slots mounts
            // 8 and then 2, and 4 are reported missing. Type and level must both match, so guns
            // upgraded since the saving no longer count for the old level.
            var n = stack == null ? 0 : Math.Min(Math.Min(wanted.equipped, stack.owned), free);
            if (stack != null)
                stack.equipped = n;
            free -= n;
            mounted += n;
            missing += wanted.equipped - n;
        }
        return Done(
            $"Set '{AsIs.Wrap(set.name)}': {mounted:N0} cannons mounted{(missing > 0 ? $", {missing:N0} missing or no slot" : "")}"
        );
    }

    static Answer DeletePreset(ProfileData p, string id)
    {
        if (!IsPresetName(id, out var name, out var refusal))
            return refusal;
        if (FindPreset(p, name) is not { } set)
            return No("No such set.");
        // Only the saved set goes; the guns now mounted stay as they are.
        p.presets.Remove(set);
        return Done($"Set '{AsIs.Wrap(name)}' deleted");
    }

    /// <summary>
    /// Case is ignored, so "Raid" and "raid" are one set, which keeps the spelling of its first
    /// saving.
    /// </summary>
    static EquipPreset? FindPreset(ProfileData p, string name) =>
        p.presets.Find(set => set.name.Equals(name, StringComparison.OrdinalIgnoreCase));

    static bool IsPresetName(string id, out string name, out Answer refusal)
    {
        // Trimmed before measuring, so outer spaces don't count towards the 16 and a name of
        // spaces alone is refused. Callers go on with the trimmed name, not the id.
        name = id.Trim();
        refusal = No($"A set name is 1 to {LongestPreset} characters.");
        return name.Length is >= 1 and <= LongestPreset;
    }
}
