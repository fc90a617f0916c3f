/*
 * Brings the stored record of each tower and its hull at sea together. SetUp merges the stored
 * islands with the configured ones and Garrison fills one that nobody holds; Watch spawns a
 * missing hull, lets a new one grow and writes its hit points back, and FinishWork ends building
 * and repairs that are due. The standing map links a record to its hull. While a tower is being
 * built, Grow and FinishBuilding share Left and Lost on its GuildTower, which keep what was shot
 * off.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.Events;

/// The towers at sea: each stand has the one that its island's record tells of.
public sealed partial class GuildIslands
{
    const float StandHeight = 2;
    const float LeastBuilt = 0.01f; // of the hull, when the works begin
    const float Noticeable = 0.5f; // smaller changes of a hull are neither stored nor sent
    const float FromKeep = 1; // nearer to it a tower looks nowhere in particular

    /// <summary>
    /// An entry can outlast its hull, so readers test the hull as well as the key.
    /// </summary>
    readonly Dictionary<IsleTowerState, ShipHullHealth> standing = [];

    /// The stored islands as far as they still are in the document, and the new ones.
    void SetUp(IsleConfig islands)
    {
        // Copied because the list is emptied next. An island that isn't configured any more, or
        // whose map is missing here, isn't added again and so leaves the record.
        var stored = Islands.ToArray();
        Islands.Clear();
        foreach (var def in islands.islands)
        {
            if (RegionOf(def) is not { } region)
            {
                Log.Warning($"Guild island {def.id}: no map {def.map} in this sea");
                continue;
            }
            var island = Array.Find(stored, island => island.id == def.id) ?? new IsleState { id = def.id };
            island.name = def.name;
            island.biome = def.biome;
            island.map = def.map;
            island.keepX = region.offset.X + def.keep.x;
            island.keepZ = region.offset.Z + def.keep.z;
            // The old list stays in place until ConvertAll is done, so each stand still finds its
            // stored tower by slot. A slot without a definition drops out.
            island.towers = def.slots.ConvertAll(stand => SetUp(island, def, stand));
            Islands.Add(island);
            Garrison(island);
        }
    }

    IsleTowerState SetUp(IsleState island, IsleDef def, IsleSlotDef stand)
    {
        var tower = island.towers.Find(tower => tower.slot == stand.id) ?? new IsleTowerState { slot = stand.id };
        // A stand marked as at the treasury needs a live order that will settle it. Without one
        // the mark would go on blocking orders there; a lapsed order doesn't count, since Settle
        // no longer touches the stand for it.
        var isOrdered = archive!.State.orders.Exists(order => !order.lapsed && order.isle == island.id && order.slot == stand.id);
        if (tower.buildingLevel < 0 && !isOrdered)
            tower.buildingLevel = 0;
        if (tower.Built && TType(tower.role) == null)
            Clear(island, tower);
        if (!tower.Built)
            return tower;
        tower.maxHp = MaxHp(def, tower);
        // The maximum may differ from the one the record was stored with: 900 stored against a
        // maximum of 800 becomes 800.
        if (tower.hp < 0 || tower.hp > tower.maxHp)
            tower.hp = tower.maxHp;
        return tower;
    }

    /// Nobody's island guards itself.
    void Garrison(IsleState island)
    {
        if (island.IsHeld || island.siege || island.towers.Exists(static tower => tower.Built || tower.Busy) || Def(island) is not { } def)
            return;
        foreach (var tower in island.towers)
        {
            // The configured role decides; if it names no known type, the first type is taken, and
            // with no types at all the stand stays empty.
            var type = TType(def.slots.Find(stand => stand.id == tower.slot)?.role ?? "") ?? config!.towerTypes.FirstOrDefault();
            if (type != null)
                Stand(def, tower, type.id);
        }
        AddHistory(island, "garrison", "", "", "A level-1 garrison holds the island: sink every tower to take it.");
        Log.Info($"Guild island {island.id}: level-1 garrison raised ({island.towers.Count(static tower => tower.Built)} towers)");
        archive!.Change();
    }

    void Stand(IsleDef def, IsleTowerState tower, string type)
    {
        tower.role = type;
        tower.level = 1;
        tower.destroyed = false;
        tower.hp = tower.maxHp = MaxHp(def, tower);
    }

    /// What stood or was ordered there is gone.
    void Clear(IsleState island, IsleTowerState tower)
    {
        // Must come first: Lapse acts only while buildingLevel still says AtTreasury, and the
        // reset below would hide the order from it.
        Lapse(island, tower);
        tower.role = "";
        tower.level = 1;
        tower.hp = tower.maxHp = 0;
        tower.destroyed = false;
        tower.buildEndsAt = tower.repairEndsAt = 0;
        tower.buildingLevel = 0;
    }

    void ClearAll(IsleState island)
    {
        Despawn(island);
        foreach (var tower in island.towers)
            Clear(island, tower);
    }

    void Despawn(IsleState island)
    {
        foreach (var tower in island.towers)
            Despawn(tower);
    }

    void Despawn(IsleTowerState tower)
    {
        if (standing.Remove(tower, out var hull) && hull)
            hull.Net.Despawn();
    }

    /// Brings the record and the tower at sea together.
    void Watch(IsleState island, IsleTowerState tower, long now)
    {
        if (!tower.IsStanding)
            return;
        if (!standing.TryGetValue(tower, out var hull) || !hull)
        {
            Spawn(island, tower);
            return;
        }
        if (tower.IsRising)
            Grow(tower, hull, now);
        if (MathF.Abs(tower.hp - LeftOf(hull)) <= Noticeable)
            return;
        tower.hp = LeftOf(hull);
        archive!.Change();
    }

    /// Of a tower that has not fallen yet, something is left: a record without anything would bring her back whole.
    static float LeftOf(ShipHullHealth hull) => Math.Max(1, hull.Hp);

    void Spawn(IsleState island, IsleTowerState tower)
    {
        // If a piece is missing, nothing is entered in standing, so the next Watch tries again.
        if (
            Def(island) is not { } def
            || def.slots.Find(stand => stand.id == tower.slot) is not { } stand
            || RegionOf(def) is not { } region
            || Lvl(tower.role, tower.level) is not { } level
            || NpcCatalog.Get(TType(tower.role)!.type) is not { } kind
            || NpcShipSpawner.Instance.OrNull() is not { } spawner
        )
            return;
        var place = region.offset + new Vector3(stand.x, StandHeight, stand.z);
        var damage = level.damage * Biome(def.biome).damage;
        if (spawner.SpawnEventNpc(kind, place, region.code, place, 1, 1, damage, new GuildTower(this, island, tower)) is not { } hull)
            return;
        // The tower is spawned as an NPC ship; patrol and buoyancy are switched off so that she
        // stays where she is put.
        hull.Get<NpcShipPatrol>()!.Enabled = false;
        foreach (var buoyancy in hull.Object.AllBelow<ShipBuoyancy>(true))
            buoyancy.Enabled = false;
        hull.Get<NetPose>()!.Teleport(place, Outward(place, island));
        hull.ConfigureMaxHp(tower.maxHp);
        if (tower.hp > 0)
            hull.ServerSetHp(tower.hp);
        // A tower under first construction holds her fire until FinishBuilding; one being upgraded
        // goes on shooting.
        hull.Get<NpcShipCombat>()!.Enabled = tower.buildingLevel != 1;
        standing[tower] = hull;
    }

    static Quaternion Outward(Vector3 place, IsleState island)
    {
        var way = new Vector3(place.X - island.keepX, 0, place.Z - island.keepZ);
        // Height is left out. With the keep at (100, 100) and the tower at (103, 104), the way is
        // (3, 0, 4), 5 long.
        return way.Length() > FromKeep ? Turn.Along(way) : Quaternion.Identity;
    }

    /// A new tower's hull grows with the works. What is shot off meanwhile stays off.
    void Grow(IsleTowerState tower, ShipHullHealth hull, long now)
    {
        var commission = (GuildTower)hull.Commission!;
        // Left is the hull after the last step, so a drop since then is damage. A negative Left
        // gives nothing to compare with.
        if (commission.Left >= 0 && hull.Hp < commission.Left - Noticeable)
            commission.Lost += commission.Left - hull.Hp;
        // With 1000 hit points, 600 seconds of work and 300 to go, progress is 0.5; after 40 lost
        // the hull is set to 460.
        var progress = Math.Clamp(1 - (float)((tower.buildEndsAt - now) / BuildSeconds(tower.role)), LeastBuilt, 1);
        var wanted = Math.Max(1, progress * tower.maxHp - commission.Lost);
        if (hull.Hp > 0 && MathF.Abs(hull.Hp - wanted) > Noticeable)
            hull.ServerSetHp(wanted);
        // Read after the change above, so that the next step compares with the hull as it was left
        // here.
        commission.Left = hull.Hp;
    }

    void FinishWork(IsleState island, IsleTowerState tower, long now)
    {
        if (standing.GetValueOrDefault(tower).OrNull() is { IsSunk: true })
            return; // the ball is in the air that brings her down
        // Building comes before repair: if both are due, the repair fills the tower to her new
        // maximum.
        if (tower.buildingLevel > 0 && tower.buildEndsAt > 0 && now >= tower.buildEndsAt)
            FinishBuilding(island, tower);
        if (tower.repairEndsAt > 0 && now >= tower.repairEndsAt)
            FinishRepair(island, tower);
    }

    void FinishBuilding(IsleState island, IsleTowerState tower)
    {
        var hull = standing.GetValueOrDefault(tower).OrNull();
        var isNew = tower.buildingLevel == 1;
        // Taken before level and maximum change. An upgrade keeps the share of hull: 300 of 400 is
        // 0.75, which makes 450 of a new 600. Without a hull the record is used.
        var sound =
            hull && hull.MaxHp > 0 ? hull.Hp / hull.MaxHp
            : tower.maxHp > 0 ? Math.Max(0, tower.hp) / tower.maxHp
            : 1;
        tower.level = tower.buildingLevel;
        tower.buildingLevel = 0;
        tower.buildEndsAt = 0;
        tower.maxHp = MaxHp(Def(island), tower);
        tower.hp = isNew ? Math.Max(1, tower.maxHp - LostWhileBuilt(hull)) : MathF.Round(sound * tower.maxHp);
        if (hull)
        {
            hull.ConfigureMaxHp(tower.maxHp);
            hull.ServerSetHp(tower.hp);
            var combat = hull.Get<NpcShipCombat>()!;
            combat.DamageMultiplier = (Lvl(tower.role, tower.level)?.damage ?? 0) * Biome(island.biome).damage;
            combat.Enabled = true;
        }
        var type = Cap(tower.role);
        Tell(
            island,
            isNew ? "built" : "upgraded",
            isNew
                ? $"{type} tower ({tower.slot}) built at level {tower.level}."
                : $"{type} tower ({tower.slot}) upgraded to level {tower.level}."
        );
    }

    /// With the last shots, which the works have not seen yet.
    static float LostWhileBuilt(ShipHullHealth? hull) =>
        hull && hull.Commission is GuildTower tower ? tower.Lost + Math.Max(0, tower.Left - hull.Hp) : 0;

    void FinishRepair(IsleState island, IsleTowerState tower)
    {
        // Cleared even if the tower isn't standing; then the repair ends without news.
        tower.repairEndsAt = 0;
        archive!.Change();
        if (!tower.IsStanding)
            return;
        tower.hp = tower.maxHp;
        if (standing.GetValueOrDefault(tower).OrNull() is { } hull)
            hull.ServerSetHp(tower.hp);
        Tell(island, "repaired", $"{Cap(tower.role)} tower ({tower.slot}) repaired.");
    }

    /// A line of history in the holders' name, and news for everybody.
    void Tell(IsleState island, string kind, string text)
    {
        AddHistory(island, kind, island.ownerGuildId, island.ownerTag, text);
        archive!.Change();
        Broadcast();
    }
}
