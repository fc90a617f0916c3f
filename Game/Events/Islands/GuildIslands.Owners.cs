using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// An island outlives the guild that holds it, and doesn't wait for ever for one that builds nothing: nobody can take it without towers.
public sealed partial class GuildIslands
{
    const double AskForOwnersEvery = 60;
    const long LongestBare = 24 * 60 * 60; // seconds without a tower
    const double ClockIsSureAfter = 2 * 3600; // a machine may start with a wrong one, which is believed for an hour after it was put right

    double nextOwners;

    void AskForOwnersIfDue()
    {
        if (Clock.Real < nextOwners)
            return;
        nextOwners = Clock.Real + AskForOwnersEvery;
        if (Guilds.Any())
            Guard.Watch(AskForOwners(), "Whether the islands' guilds still exist");
    }

    /// Those that hold an island, and those that would take one.
    IEnumerable<string> Guilds =>
        Islands
            .SelectMany(static island => island.contributions.Select(static share => share.guildId).Append(island.ownerGuildId))
            .Where(static guild => guild.Length > 0)
            .Distinct();

    async Task AskForOwners()
    {
        var reply = await ProfileClient.Send(
            new ProfileRequest
            {
                op = "guilds_for",
                secret = CaptainRegistry.Secret,
                server = MapSession.CurrentMapId,
                item = string.Join(',', Guilds),
            },
            TreasuryMs
        );
        if (!this || !reply.ok || Json.Read<GuildReply>(reply.state) is not { gone: var gone })
            return;
        foreach (var island in Islands)
        {
            if (island.contributions.RemoveAll(share => gone.Contains(share.guildId)) > 0)
                archive!.Change();
            if (!island.siege && gone.Contains(island.ownerGuildId))
                Free(island, "is no more");
        }
    }

    void FreeIfBare(IsleState island, long now)
    {
        if (
            Clock.Real < ClockIsSureAfter
            || !island.IsHeld
            || island.siege
            || island.towers.Exists(static tower => tower.Built || tower.Busy)
        )
            return;
        island.capturedAt = Math.Min(island.capturedAt, now); // not before: a clock that began behind would cost the day that is left
        if (now - Math.Max(island.capturedAt, Math.Max(island.protectedUntil, island.lastDamageAt)) < LongestBare)
            return;
        var tag = AsIs.Wrap(island.ownerTag);
        AddHistory(island, "bare", island.ownerGuildId, island.ownerTag, $"[{tag}] left the island without a tower for a day.");
        Announce($"[{tag}] left {island.name} without a tower for a day: its garrison is back.");
        Free(island, "built nothing for a day");
    }

    /// Its garrison comes with the next step.
    void Free(IsleState island, string why)
    {
        Log.Info($"Guild island {island.id}: [{island.ownerTag}] ({island.ownerGuildId}) {why}");
        GiveTo(island, "", "");
        archive!.Save();
        Broadcast();
    }
}
