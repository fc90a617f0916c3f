/*
 * Decides who may hurt an island's towers, keeps score during a siege and hands the island over at
 * its end. Damage comes in through Besiege, which opens the siege on the first hit and credits the
 * attacker's guild in the island's contributions. Fell clears a stand whose tower is lost; when
 * none is left standing in a siege, Resolve picks a winner from those contributions, Capture gives
 * it the island and EndSiege empties the list. Resolve and Capture therefore have to run before
 * EndSiege.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// Who may fight whom at an island, and who holds it when its last tower has fallen.
public sealed partial class GuildIslands
{
    /// <summary>
    /// Kept in memory only, on the unscaled clock; an island without an entry is announced at its
    /// next hit.
    /// </summary>
    readonly Dictionary<string, double> attackTold = []; // by island: when everybody heard that it is under attack

    /// The server's record of a captain's guild; both empty for who has none, or no ship.
    public static string GuildOf(ulong client, out string tag)
    {
        var ship = CaptainRegistry.Get(client)?.Ship.OrNull();
        tag = ship ? ship.GuildTag : "";
        return ship ? ship.GuildId : "";
    }

    /// A live tower of an island.
    public static bool Handles(ShipHullHealth hull) => hull.Commission is GuildTower;

    /// A captain's own guild holds that tower. As long as nobody knows his guild, every guild's towers count as his own.
    public static bool OwnTower(ShipHullHealth hull, ulong client) =>
        hull.Commission is GuildTower { Island: { IsHeld: true } island }
        && CaptainRegistry.Get(client)?.Ship.OrNull() is { } ship
        && IsFriend(ship, island);

    static bool IsFriend(CaptainProfile ship, IsleState island) => !ship.GuildKnown || ship.GuildId == island.ownerGuildId;

    /// The ship is asked, not her connection: she may be waiting for her captain in his guild's harbour.
    static bool MayShoot(ShipHullHealth shooter, ShipHullHealth target) =>
        shooter.Commission is not GuildTower { Island: { IsHeld: true } island }
        || target.Get<CaptainProfile>() is not { } ship
        || !IsFriend(ship, island);

    /// Why that captain's fire does nothing to a tower; null for whatever he can hurt.
    public static string? WhySpared(ShipHullHealth hull, ulong client)
    {
        // Comes before the protection, so the holders' own captains hear this reason even while
        // the island is protected.
        if (OwnTower(hull, client))
            return "This tower guards your guild's island";
        return hull.Commission is GuildTower tower && Now < tower.Island.protectedUntil
            ? "This island is under protection: its towers can't be harmed yet"
            : null;
    }

    /// <summary>
    /// Follows from WhySpared, so a shot is refused exactly when there is a reason to tell.
    /// </summary>
    static bool Refuse(ShipHullHealth hull, ulong attacker) => WhySpared(hull, attacker) != null;

    internal void Besiege(GuildTower tower, ShipHullHealth hull, ulong attacker, float done)
    {
        var island = tower.Island;
        tower.State.hp = LeftOf(hull);
        if (!island.siege)
        {
            island.siege = true;
            island.siegeStartedAt = Now;
            island.contributions.Clear();
            AddHistory(island, "siege", "", "", "A siege began.");
            Broadcast();
        }
        island.lastDamageAt = Now;
        // An attacker without a guild opens and prolongs a siege like others, but earns no share.
        if (GuildOf(attacker, out var tag) is { Length: > 0 } guild)
            Count(island, guild, tag, done);
        if (!attackTold.TryGetValue(island.id, out var told) || Clock.Unscaled - told > config!.announceEverySeconds)
        {
            attackTold[island.id] = Clock.Unscaled;
            Announce(AttackNews(island, AsIs.Wrap(tag), AsIs.Wrap(island.ownerTag), isByGuild: tag.Length > 0));
        }
        archive!.Change();
    }

    static void Count(IsleState island, string guild, string tag, float done)
    {
        var share = ShareOf(island, guild);
        if (share == null)
            island.contributions.Add(share = new IsleContribution { guildId = guild });
        share.damage += done;
        // Overwritten at each hit, so it tells when the share reached its present total; Resolve
        // breaks ties with it.
        share.reachedAtMs = Clock.SettledUnixMs;
        if (tag.Length > 0)
            share.tag = tag;
    }

    static IsleContribution? ShareOf(IsleState island, string guild)
    {
        foreach (var share in island.contributions)
            if (share.guildId == guild)
                return share;
        return null;
    }

    /// Where captains can't fight each other, nobody can defend an island.
    static string AttackNews(IsleState island, string attacker, string owner, bool isByGuild) =>
        (isByGuild, island.IsHeld && SeaWorld.ByCode(island.map) is { pve: false }) switch
        {
            (false, false) => $"{island.name} ({island.map}) is under attack!",
            (true, false) => $"{island.name} ({island.map}) is under attack by [{attacker}]!",
            (false, true) => $"{island.name} ({island.map}) is under attack! [{owner}], defend your island!",
            (true, true) => $"{island.name} ({island.map}) is under attack by [{attacker}]! [{owner}], defend your island!",
        };

    /// A tower that has fallen is gone, whatever was being done to her.
    internal void Fell(GuildTower tower)
    {
        var island = tower.Island;
        // Only forgotten here, not despawned as in ClearAll.
        standing.Remove(tower.State);
        Clear(island, tower.State);
        // Counted after Clear, so the fallen tower is no longer among them.
        var left = island.towers.Count(static one => one.IsStanding);
        Announce($"A tower of {island.name} has fallen ({left} standing).");
        if (left == 0 && island.siege)
            Resolve(island);
        archive!.Save();
        Broadcast();
    }

    void Resolve(IsleState island)
    {
        // Most damage wins, then the earlier total, then the guild id, so the outcome doesn't
        // depend on list order. With 500 each, reached at 2000 and at 1000 ms, the second wins.
        // The holder and guilds at their limit are left out, however much they did.
        var winner = island
            .contributions.Where(share => share.guildId != island.ownerGuildId && MayHoldMore(share.guildId))
            .OrderByDescending(static share => share.damage)
            .ThenBy(static share => share.reachedAtMs)
            .ThenBy(static share => share.guildId, StringComparer.Ordinal)
            .FirstOrDefault();
        if (winner != null)
            Capture(island, winner);
        else
        {
            AddHistory(island, "held", island.ownerGuildId, island.ownerTag, "The towers fell, but no eligible guild claimed the island.");
            Announce($"The towers of {island.name} fell, but no guild could claim it.");
        }
        // Set with or without a winner. A setting of 30 minutes gives Now + 1800 seconds.
        island.protectedUntil = Now + (long)(config!.postCaptureProtectionMinutes * 60);
        EndSiege(island);
    }

    /// <summary>
    /// With a limit of 2, a guild holding one island may take another, one holding two may not.
    /// </summary>
    bool MayHoldMore(string guild) => Islands.Count(island => island.ownerGuildId == guild) < config!.maximumIslandsPerGuild;

    void Capture(IsleState island, IsleContribution winner)
    {
        // Sums the damage of ineligible guilds as well, so the winner's part may be small: 300 of
        // 1200 is 25 %. A total of zero gives 100 instead of a division by zero.
        var all = island.contributions.Sum(static share => share.damage);
        var share = all > 0 ? winner.damage / all * 100 : 100;
        var (tag, loser) = (AsIs.Wrap(winner.tag), AsIs.Wrap(island.ownerTag));
        // Worded before GiveTo, which replaces the loser's tag with the winner's.
        var text =
            island.ownerTag.Length > 0
                ? $"[{tag}] took the island with {winner.damage:N0} damage ({share:0} %) from [{loser}]."
                : $"[{tag}] took the island with {winner.damage:N0} damage ({share:0} %).";
        GiveTo(island, winner.guildId, winner.tag);
        AddHistory(island, "captured", winner.guildId, winner.tag, text);
        Announce(
            $"[{tag}] has captured {island.name}! Its sockets are empty: build towers in the Guild window within a day, or its garrison returns."
        );
        Log.Info($"Guild island {island.id} captured by {winner.tag} ({winner.guildId}), {winner.damage:0} of {all:0} damage");
    }

    /// <summary>
    /// Empty strings leave the island with no holder, as Free does. The new capturedAt restarts the
    /// day that FreeIfBare allows for building.
    /// </summary>
    void GiveTo(IsleState island, string guild, string tag)
    {
        ClearAll(island);
        island.ownerGuildId = guild;
        island.ownerTag = tag;
        island.capturedAt = Now;
    }

    /// <summary>
    /// News is for a siege that ends without Resolve, which tells of the outcome itself and passes
    /// none.
    /// </summary>
    void EndSiege(IsleState island, string? news = null)
    {
        island.siege = false;
        island.contributions.Clear();
        if (news != null)
        {
            AddHistory(island, "broke_off", "", "", news);
            Announce(news);
        }
        archive!.Change();
        Broadcast();
    }

    /// Whoever is left standing is whole again.
    void Rebuild(IsleState island)
    {
        foreach (var tower in island.towers)
        {
            if (!tower.Built)
                continue;
            tower.destroyed = false;
            // The record is filled even when no hull is at sea; Spawn passes it on later.
            tower.hp = tower.maxHp = MaxHp(Def(island), tower);
            if (standing.GetValueOrDefault(tower).OrNull() is { } hull)
                hull.ServerSetHp(tower.hp);
        }
        archive!.Change();
        Broadcast();
    }

    /// A guild may call itself something else by now; its captains know.
    void TakeOverTag(IsleState island)
    {
        if (!island.IsHeld)
            return;
        foreach (var captain in CaptainRegistry.All)
            if (captain.Ship.OrNull() is { } ship && ship.GuildId == island.ownerGuildId)
            {
                // The first captain found from the holding guild decides: the search ends with him
                // even if his tag is empty or unchanged.
                if (ship.GuildTag == island.ownerTag || ship.GuildTag.Length == 0)
                    return;
                island.ownerTag = ship.GuildTag;
                archive!.Change();
                Broadcast();
                return;
            }
    }
}
