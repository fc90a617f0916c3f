using Harrowdeep.UI;

namespace Harrowdeep.Net.Profiles;

/// Guilds: who may change one, and how a change gets to disk.
public sealed partial class ProfileService
{
    const int MostListed = 40;
    const string GuestsCannot = "Guests cannot join guilds: register your captain first.";

    /// Held while a guild is changed and written, one after the other: names, tags and memberships must agree between them.
    /// Taken before the service lock, which guards the roll itself, and which nobody holds while the disk works.
    readonly Lock guildChange = new();
    readonly GuildRoll guilds = new();

    /// Guilds whose documents can't be read. They are left as they are, and what they may know is not guessed.
    readonly HashSet<string> unreadableGuilds = [];

    void LoadGuilds()
    {
        foreach (
            var (id, guild) in store.LoadGuilds().AsParallel().AsOrdered().Select(static stored => (stored.Id, GuildFrom(stored.Json)))
        )
        {
            if (guild?.id != id)
            {
                unreadableGuilds.Add(id);
                Log.Error($"The guild document {id}.json can't be read and is left as it is; until it is mended its members have no guild");
                continue;
            }
            if (guild.members.Count == 0)
                guild.ForgetOldReceipts(UnixNow);
            if (guild.IsWorthKeeping)
                guilds.Put(guild);
            else
                store.DeleteGuild(id);
        }
        Log.Info($"Guilds loaded: {guilds.Living.Length}");
    }

    static Guild? GuildFrom(string? json) => Json.TryRead<Guild>(json, out var guild) ? guild : null;

    /// All that captains ask of guilds, with their session.
    ProfileResponse HandleGuild(ProfileRequest request)
    {
        if (Use(request.token) is not { uid: var uid })
            return Err("invalid session");
        if (request.op == "guild_me")
            return Reply(uid);
        if (request.op == "guild_list")
            return GuildList(uid, request.line.Trim());
        AccountRecord? account;
        lock (service)
            account = accounts.Of(uid);
        if (account is { IsGuest: true })
            return Err(GuestsCannot);
        if (!petitions.TryGetValue(request.op, out var petition))
            return Err("unknown guild op");
        return ChangeGuilds(request, () => Decide(petition, new Petitioner(this, request, uid, account?.name ?? uid)));
    }

    ProfileResponse Decide(Petition petition, Petitioner captain)
    {
        // Carried out before, when the answer got lost.
        if (guilds.ReceiptOf(captain.Request.op, captain.Uid, captain.Request.order) != null)
            return Reply(captain.Uid);
        var refusal = petition.May(captain) ? petition.CarryOut(captain) : petition.Refusal;
        if (captain.Guild != null && (refusal == null || captain.KeepsAnyway))
            Keep(captain.Guild);
        return refusal == null ? Reply(captain.Uid) : Err(refusal);
    }

    ProfileResponse ChangeGuilds(ProfileRequest request, Func<ProfileResponse> change)
    {
        lock (guildChange)
        {
            try
            {
                return change();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Memory has stayed as it was, but the disk may know better: only the same order, given again, settles it.
                faults.Warning(request.op, $"Profile request failed: {request.op}: {e.Message}");
                return new ProfileResponse { retry = true, error = "server error" };
            }
        }
    }

    /// Writes a changed copy; then it takes the guild's place. Without members only what it still owes and knows is left of it.
    void Keep(Guild changed)
    {
        var kept = changed.members.Count > 0 ? changed : changed.Remains();
        if (kept.IsWorthKeeping)
            store.SaveGuild(kept.id, Json.Write(kept));
        else
            store.DeleteGuild(kept.id);
        lock (service)
        {
            if (kept.IsWorthKeeping)
                guilds.Put(kept);
            else
                guilds.Remove(kept.id);
        }
    }

    /// Who has found a guild asks for no other. These are written with their next change: an application that a crash brings back does no harm.
    void WithdrawApplications(string uid)
    {
        foreach (var guild in LivingGuilds())
        {
            if (!HasApplied(guild, uid))
                continue;
            var changed = guild.Copy();
            changed.applicants.RemoveAll(applicant => applicant.uid == uid);
            lock (service)
                guilds.Put(changed);
        }
    }

    static bool HasApplied(Guild guild, string uid)
    {
        foreach (var applicant in guild.applicants)
            if (applicant.uid == uid)
                return true;
        return false;
    }

    Guild[] LivingGuilds()
    {
        lock (service)
            return guilds.Living;
    }

    Guild? GuildOf(string uid)
    {
        lock (service)
            return guilds.Of(uid);
    }

    ProfileResponse GuildList(string uid, string search)
    {
        var isFound = LanguageCase.Search(search);
        var found = LivingGuilds()
            .Where(guild => isFound(guild.name) || isFound(guild.tag))
            .OrderByDescending(guild => guild.members.Count)
            .Take(MostListed);
        return Reply(
            uid,
            [
                .. found.Select(guild => new GuildSummary
                {
                    id = guild.id,
                    name = guild.name,
                    tag = guild.tag,
                    leader = guild.Leader?.name ?? "",
                    motd = guild.motd,
                    open = guild.open,
                    members = guild.members.Count,
                }),
            ]
        );
    }

    ProfileResponse Reply(string uid, List<GuildSummary>? list = null)
    {
        var reply = new GuildReply { list = list ?? [] };
        if (GuildOf(uid) is { } own)
        {
            reply.mine = own.ForMembers();
            reply.myRole = own.Find(uid)!.role;
        }
        else
            reply.pending = Array.Find(LivingGuilds(), guild => HasApplied(guild, uid))?.id ?? "";
        return Ok(reply);
    }

    static ProfileResponse Ok(GuildReply reply) => new() { ok = true, state = Json.Write(reply) };
}
