/*
 * Polls the profile service from the server's frame loop and gives each ship the guild that comes
 * back. OnUpdate decides when a request is due and starts Sync, which sends the uids of the
 * captains at sea in one request and passes each answer to Tell. The fields nextSync and isRunning
 * govern this: one request runs at a time, and a nextSync of zero, set by Now or for a newcomer,
 * makes the next one due at once.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// Asks the profile service now and then whose guild each captain at sea belongs to, and has fetched what guilds owe him.
public sealed class GuildSync : Component
{
    const int TimeoutMs = 6000;
    const double Every = 20,
        LookEvery = 1;

    static GuildSync? instance;

    double nextLook,
        nextSync;
    bool isRunning;

    protected override void OnCreate() => instance = this;

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    /// With the next frame, or as soon as the one that is running has ended.
    public static void Now()
    {
        if (instance)
            instance.nextSync = 0;
    }

    protected override void OnUpdate()
    {
        if (App.IsQuitting || !NetSession.Current.IsServer)
            return;
        if (Clock.Real >= nextLook)
        {
            // While a ship's GuildKnown stays false, each look makes a request due, so they come
            // about every second instead of every twenty.
            nextLook = Clock.Real + LookEvery;
            if (HasNewcomer())
                nextSync = 0;
        }
        if (isRunning || Clock.Real < nextSync)
            return;
        // Set before the request starts, so that a Now called while it runs puts back zero and is
        // not lost.
        nextSync = Clock.Real + Every;
        Guard.Watch(Sync(), "Guild sync");
    }

    static bool HasNewcomer()
    {
        foreach (var captain in CaptainRegistry.All)
            if (IsAtSea(captain) && !captain.Ship!.GuildKnown)
                return true;
        return false;
    }

    static bool IsAtSea(Captain captain) => captain.Ship && captain.Profile.uid != CaptainRegistry.HostUid;

    async Task Sync()
    {
        Captain[] captains = [.. CaptainRegistry.All.Where(IsAtSea)];
        if (captains.Length == 0)
            return;
        isRunning = true;
        try
        {
            var reply = await ProfileClient.Send(
                new ProfileRequest
                {
                    op = "guilds_for",
                    secret = CaptainRegistry.Secret,
                    server = MapSession.CurrentMapId,
                    line = string.Join(',', captains.Select(captain => captain.Profile.uid)),
                },
                TimeoutMs
            );
            // Without an answer everybody keeps the guild he has.
            if (!reply.ok || Json.Read<GuildReply>(reply.state) is not { tags: var tags })
                return;
            // A captain whom the reply leaves out gets a null tag, and Tell then sets an empty
            // guild.
            foreach (var captain in captains)
                Tell(captain, tags.Find(tag => tag.uid == captain.Profile.uid));
        }
        finally
        {
            isRunning = false;
        }
    }

    static void Tell(Captain captain, GuildTag? tag)
    {
        // The ship may have gone while the request was under way.
        if (!captain.Ship)
            return;
        captain.Ship!.ServerSetGuild(tag?.id ?? "", tag?.tag ?? "");
        if (tag is { pendingGold: > 0 })
            captain.Ship.ServerGuildClaim();
    }
}
