/*
 * Sends a parsed request to the method that carries it out, once its sender is known to be
 * allowed. Handle looks the name up in the table that Operations lays out; admin_ names leave
 * before the lookup, and guild_ names that the table lacks go to HandleGuild. Refusal checks the
 * secret an entry calls for and notes a sea server's address, which admission reads for later
 * connections. ShowsSecret compares the same server secret earlier, on a line still being
 * received, to decide whether it may grow.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// Which operation a request asks for, and whether it may.
public sealed partial class ProfileService
{
    /// Who may ask for an operation. Captains prove themselves by their session, inside the operation.
    enum Asker
    {
        Anyone,
        SeaServer,
        Operator,
    }

    const int LongestOp = 40;

    /// <summary>
    /// By request.op. An admin_ name would not be reached here, as Handle sends those away first; a
    /// guild_ name placed here no longer reaches HandleGuild, and needs the entry's secret instead
    /// of a session.
    /// </summary>
    readonly Dictionary<string, (Asker Asker, Func<ProfileRequest, ProfileResponse> Run)> operations;

    readonly Dictionary<string, Func<ProfileRequest, ProfileResponse>> adminOperations;

    // csharpier-ignore
    Dictionary<string, (Asker, Func<ProfileRequest, ProfileResponse>)> Operations() => new()
    {
        ["ping"]          = (Asker.Anyone,    _ => new ProfileResponse { ok = true }),
        ["register"]      = (Asker.Anyone,    Register),
        ["login"]         = (Asker.Anyone,    Login),
        ["resume"]        = (Asker.Anyone,    Resume),
        ["forget"]        = (Asker.Anyone,    Forget),
        ["guest"]         = (Asker.Anyone,    Guest),
        ["realms"]        = (Asker.Anyone,    _ => Realms()),
        ["settings_load"] = (Asker.Anyone,    SettingsLoad),
        ["settings_save"] = (Asker.Anyone,    SettingsSave),
        ["hall"]          = (Asker.Anyone,    Hall),
        ["rank_me"]       = (Asker.Anyone,    RankMe),
        ["verify"]        = (Asker.SeaServer, Verify),
        ["save"]          = (Asker.SeaServer, Save),
        ["release"]       = (Asker.SeaServer, Release),
        ["heartbeat"]     = (Asker.SeaServer, Heartbeat),
        ["world_load"]    = (Asker.SeaServer, WorldLoad),
        ["world_save"]    = (Asker.SeaServer, WorldSave),
        ["rank_run"]      = (Asker.SeaServer, _ => RankRun()),
        ["hall_rebuild"]  = (Asker.SeaServer, _ => RebuildHall()),
        ["guilds_for"]    = (Asker.SeaServer, GuildsFor),
        ["guild_deposit"] = (Asker.SeaServer, Deposit),
        ["guild_claim"]   = (Asker.SeaServer, Claim),
        ["guild_spend"]   = (Asker.SeaServer, Spend),
        ["guild_unspend"] = (Asker.SeaServer, Unspend),
        ["ops_snapshot"]  = (Asker.SeaServer, request => ops.Snapshot(request)),
        ["event_claim"]   = (Asker.SeaServer, request => ops.Claim(request)),
        ["event_store"]   = (Asker.SeaServer, request => ops.Store(request)),
        ["event_load"]    = (Asker.SeaServer, request => ops.Load(request)),
        ["ops_state"]     = (Asker.Operator,  _ => ops.State()),
        ["ops_command"]   = (Asker.Operator,  request => ops.Queue(request)),
    };

    public ProfileResponse Handle(ProfileRequest request)
    {
        RankingDue();
        if (request.op.StartsWith("admin_", StringComparison.Ordinal))
            return HandleAdmin(request);
        if (!operations.TryGetValue(request.op, out var operation))
            return request.op.StartsWith("guild_", StringComparison.Ordinal) ? HandleGuild(request) : Err("unknown op");
        // The first answer that isn't null ends the chain: without the secret, neither ops.Refusal
        // nor the operation runs.
        return Refusal(operation.Asker, request) ?? ops.Refusal(request) ?? operation.Run(request);
    }

    /// Null for who has the secret that the operation asks for.
    ProfileResponse? Refusal(Asker asker, ProfileRequest request)
    {
        var (needed, whose) = asker == Asker.Operator ? (ops.OpsSecret, "ops") : (secret, "server");
        if (asker == Asker.Anyone)
            return null;
        if (IsSecret(needed, request.secret))
        {
            // For the next 60 seconds CountedAs treats this address like the own machine on the
            // plain port, so a sea server that keeps reporting stays free of the limits per
            // caller. The operators' secret doesn't earn this.
            if (asker == Asker.SeaServer)
                seaServers[request.From] = Clock.Real;
            return null;
        }
        strangers.Warning(request.From, $"Profile: rejected '{Clean(request.op, LongestOp)}' without a valid {whose} secret");
        return Err("forbidden");
    }

    /// <summary>
    /// A secret that isn't configured matches nothing, not even an empty one, so its operations
    /// stay closed.
    /// </summary>
    static bool IsSecret(string? secret, string? given) =>
        !string.IsNullOrEmpty(secret) && FixedEquals(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(given ?? ""));

    /// Whether the beginning of a request holds the secret.
    bool ShowsSecret(ReadOnlySpan<byte> beginning)
    {
        // The text may stop anywhere, so it isn't the final block: Read then returns false at the
        // cut instead of throwing.
        var reader = new Utf8JsonReader(beginning, isFinalBlock: false, default);
        try
        {
            // Depth 1 is the request's own level: in {"x":{"secret":"a"},"secret":"b"} the inner
            // name has depth 2 and is passed over, and "b" is compared. The first such name
            // decides; a value cut in the middle counts as not shown.
            while (reader.Read())
                if (reader.TokenType == JsonTokenType.PropertyName && reader.CurrentDepth == 1 && reader.ValueTextEquals("secret"))
                    return reader.Read() && reader.TokenType == JsonTokenType.String && IsSecret(secret, reader.GetString());
        }
        catch (JsonException) { } // no request at all
        return false;
    }

    /// Takes the same time wherever the first difference lies.
    static bool FixedEquals(byte[]? a, byte[]? b) => a != null && b != null && CryptographicOperations.FixedTimeEquals(a, b);
}
