/*
 * Reckons how long a fleet needs to bring down an island's towers, in steps of one second. Minutes
 * sets up towers and captains, then each second picks one target for the whole fleet, lets each
 * captain flee, repair or attack in Sail, and lets each standing tower answer in Shoot. Both
 * change the same Tower and Captain objects, and Shoot raises Sunk. An instance is good for one
 * siege: the dice run on and Sunk is not set back.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.World;

/// A siege of a whole garrison, played through by seconds with the captains' real volleys. They bring down one tower after the other, from
/// outside, leave when their hull is low, and come back sound; who is sunk begins far away with a wreck.
sealed class IslandReckoning(IsleConfig islands, IsleDef island, int captains, int gunDecks, int eliteLevel, int seed)
{
    /// <summary>
    /// Metres, and metres a second, as one step is one second. Safe must stay above TowerReach, or
    /// captains could repair within a tower's reach.
    /// </summary>
    const float Speed = 18,
        FromTower = 88, // the 50-Pounder's reach, from hull to hull
        Safe = 225,
        TowerReach = 195,
        MostCareful = 0.4f, // leaves with so much hull; the boldest stays too long
        ReturnsAt = 0.95f;
    const double TowerReload = 6,
        Patience = 5 * 3600;

    sealed class Tower
    {
        public Vector2 At;
        public float Hp,
            Damage;
        public double ReadyAt;
        public Captain? Target;
    }

    sealed class Captain
    {
        public Vector2 At;
        public float Hp;
        public float LeavesAt = 0.2f;
        public bool IsAway;
        /// <summary>
        /// With -99 a captain who was never hit counts as long out of fire, even in second 0.
        /// </summary>
        public double ReadyAt,
            HitAt = -99;
    }

    /// <summary>
    /// One source of chance for places, courage and volleys: another order of draws gives another
    /// siege from the same seed.
    /// </summary>
    readonly Dice dice = new((ulong)seed);

    public int Sunk { get; private set; }

    int Guns => EconomyCatalog.ShipBaseSlots + gunDecks * EconomyCatalog.GoldDeck.Slots;
    float Hull => EconomyCatalog.ShipBaseHp + gunDecks * EconomyCatalog.GoldDeck.Hp + eliteLevel * EconomyCatalog.EliteHpPerLevel;

    /// Minutes until the last tower falls.
    public double Minutes()
    {
        var keep = new Vector2(island.keep.x, island.keep.z);
        var biome = islands.biomes.Find(biome => biome.id == island.biome) ?? new IsleBiomeDef();
        var towers = island.slots.ConvertAll(stand =>
        {
            var level = islands.towerTypes.Find(type => type.id == stand.role)!.levels[0];
            return new Tower
            {
                At = new(stand.x, stand.z),
                Hp = level.hp * biome.health,
                Damage = level.damage * biome.damage,
            };
        });
        var fleet = Enumerable.Range(0, captains).Select(_ => new Captain { At = FarOff(keep), Hp = Hull }).ToArray();
        for (double now = 0; now < Patience; now++)
        {
            // The tower farthest from the keep comes first. MaxBy gives null when none stands, and
            // that ends the siege.
            var next = towers.Where(static tower => tower.Hp > 0).MaxBy(tower => Vector2.Distance(tower.At, keep));
            if (next == null)
                return now / 60;
            // On the line from keep to tower, 88 m beyond it, so the tower stands between the
            // fleet and the keep.
            var place = next.At + Vector2.Normalize(next.At - keep) * FromTower;
            foreach (var captain in fleet)
                Sail(captain, next, place, keep, towers, now);
            foreach (var tower in towers)
                if (tower.Hp > 0)
                    Shoot(tower, fleet, keep, now);
        }
        return Patience / 60;
    }

    Vector2 FarOff(Vector2 keep) => keep + new Vector2(-1, dice.Range(-0.5f, 0.5f)) * dice.Range(350f, 600f);

    void Sail(Captain captain, Tower target, Vector2 place, Vector2 keep, List<Tower> towers, double now)
    {
        var wasAway = captain.IsAway;
        // Two thresholds keep a captain from turning about each second: at first he leaves below
        // 20 % of his hull, and he stays away until he has 95 %.
        captain.IsAway = captain.Hp < (wasAway ? ReturnsAt : captain.LeavesAt) * Hull;
        // Each return draws a new courage: with 0.1 he fights on down to a tenth of his hull.
        if (wasAway && !captain.IsAway)
            captain.LeavesAt = dice.Range(0, MostCareful);
        if (captain.IsAway)
        {
            // Flight comes before repair, and repair waits until the last hit is more than three
            // seconds past.
            if (towers.Exists(tower => tower.Hp > 0 && Vector2.Distance(tower.At, captain.At) < Safe))
                captain.At += Vector2.Normalize(captain.At - keep) * Speed;
            else if (now - captain.HitAt > 3)
                captain.Hp += Hull * LoadoutCatalog.PassiveRepairFraction;
            return;
        }
        var way = place - captain.At;
        captain.At += way.Length() > Speed ? Vector2.Normalize(way) * Speed : way;
        if (Vector2.Distance(captain.At, target.At) > FromTower + 2 || now < captain.ReadyAt)
            return;
        captain.ReadyAt = now + EconomyCatalog.Cannon("pdr50")!.Reload(0);
        var volley = new Volley
        {
            Ammo = LoadoutCatalog.All[LoadoutCatalog.IndexOf("explosive")],
            Gap = 70,
            Shots = long.MaxValue,
            RangeFactor = 1,
            DamageScale = 1,
        };
        volley.Fire([new CannonStack { type = "pdr50", equipped = Guns }], dice);
        // All captains of this second aim at the same tower; what they deal after it has fallen is
        // lost.
        target.Hp -= volley.Damage;
    }

    void Shoot(Tower tower, Captain[] fleet, Vector2 keep, double now)
    {
        // A target is kept while it is in reach. Otherwise the nearest captain is taken however
        // far he is, so the reach is checked again below.
        if (tower.Target is not { } kept || Vector2.Distance(kept.At, tower.At) > TowerReach)
            tower.Target = fleet.MinBy(captain => Vector2.Distance(captain.At, tower.At));
        if (now < tower.ReadyAt || tower.Target is not { } captain || Vector2.Distance(captain.At, tower.At) > TowerReach)
            return;
        tower.ReadyAt = now + TowerReload;
        captain.Hp -= tower.Damage;
        captain.HitAt = now;
        if (captain.Hp > 0)
            return;
        Sunk++;
        captain.Hp = 1000;
        captain.IsAway = true;
        captain.At = FarOff(keep);
        foreach (var other in fleet)
            if (other == captain)
                tower.Target = null;
    }
}
