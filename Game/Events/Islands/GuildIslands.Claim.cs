using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Events;

/// Of a realm's servers one has the islands, as one has an event. The others wait: for half a minute also for one that was killed.
public sealed partial class GuildIslands
{
    const string ClaimName = "guild_islands";
    const double AskEvery = 10;

    double nextAsk,
        refusedSince = double.PositiveInfinity;
    bool hasClaim;
    string refusal = "";

    static string Claim => OpsHub.KeyOf(EventManager.Realm, ClaimName);

    /// With these in its reports a server keeps them.
    public static List<string> Claims => Instance.OrNull() is { archive: not null } ? [ClaimName] : [];

    /// Also who has them asks again: while the office did not hear from this server, another may have taken them over.
    void ClaimIfDue()
    {
        if (Clock.Real < nextAsk || App.IsQuitting)
            return;
        nextAsk = Clock.Real + AskEvery;
        Guard.Watch(AskForIslands(), "The claim on the guild islands");
    }

    async Task AskForIslands()
    {
        var reply = await EventLease.Ask(ClaimName);
        if (!this || App.IsQuitting)
            return;
        hasClaim |= reply.ok;
        if (reply is { ok: false, retry: true })
            Yield(reply.error);
        else if (archive == null && (reply.ok || refusal.Length == 0))
            Open(config!); // without the office the sea goes on as if it were alone, unless it knows better
        else
            refusedSince = double.PositiveInfinity;
    }

    /// Who began while the office was away may only meet the claim of his own last run. As long as it lives, the office takes nothing from him.
    void Yield(string why)
    {
        refusedSince = Math.Min(refusedSince, Clock.Real);
        if (archive == null)
            StandBy(why);
        else if (hasClaim || Clock.Real - refusedSince > OpsHub.LeaseLives)
            Leave(why);
    }

    void StandBy(string why)
    {
        if (refusal.Length == 0)
            Log.Info($"Guild islands don't run here: {why}");
        refusal = why;
    }

    /// The other server knows better how they stand: of what has happened here nothing is saved. A new component waits for its turn.
    void Leave(string why)
    {
        Log.Warning($"Guild islands left to the other server: {why}");
        foreach (var island in Islands)
            Despawn(island);
        Session.Messages.ToAll(Channel, Json.Write(new IsleMessage { now = Now }));
        Close();
        archive = null;
        Object.Destroy();
        Scenes.Keep<GuildIslands>().refusal = why;
    }
}
