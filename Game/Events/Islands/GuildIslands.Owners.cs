using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// An island outlives the guild that holds it. Nobody could order anything there, nor take it once its towers are gone.
public sealed partial class GuildIslands
{
    const double AskForOwnersEvery = 60;

    double nextOwners;

    void AskForOwnersIfDue()
    {
        if (Clock.Real < nextOwners)
            return;
        nextOwners = Clock.Real + AskForOwnersEvery;
        if (Islands.Exists(static island => island.IsHeld))
            Guard.Watch(AskForOwners(), "Whether the islands' guilds still exist");
    }

    async Task AskForOwners()
    {
        var reply = await ProfileClient.Send(
            new ProfileRequest
            {
                op = "guilds_for",
                secret = CaptainRegistry.Secret,
                server = MapSession.CurrentMapId,
                item = string.Join(
                    ',',
                    Islands.Where(static island => island.IsHeld).Select(static island => island.ownerGuildId).Distinct()
                ),
            },
            TreasuryMs
        );
        if (!this || !reply.ok || Json.Read<GuildReply>(reply.state) is not { gone: var gone })
            return;
        foreach (var island in Islands)
            if (!island.siege && gone.Contains(island.ownerGuildId))
                Free(island);
    }

    /// Its garrison comes with the next step.
    void Free(IsleState island)
    {
        Log.Info($"Guild island {island.id}: [{island.ownerTag}] ({island.ownerGuildId}) is no more");
        GiveTo(island, "", "");
        archive!.Save();
        Broadcast();
    }
}
