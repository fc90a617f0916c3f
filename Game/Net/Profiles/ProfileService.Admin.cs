/*
 * Answers the operators' requests about captains. HandleAdmin checks the asker, finds the
 * operation by the name in the request and runs it, and turns a failure into an error reply. The
 * helpers after it look up accounts under the service lock and shape replies, text and ledger
 * entries.
 */
namespace Harrowdeep.Net.Profiles;

/// What operators do with captains who are ashore, from their dashboard.
[ForOperators]
public sealed partial class ProfileService
{
    const string Unknown = "no such captain",
        NoReason = "a reason is required";

    // csharpier-ignore
    Dictionary<string, Func<ProfileRequest, ProfileResponse>> AdminOperations() => new()
    {
        ["admin_players"] = AdminPlayers,
        ["admin_player"]  = AdminPlayer,
        ["admin_ban"]     = AdminBan,
        ["admin_unban"]   = AdminUnban,
        ["admin_bans"]    = AdminBans,
        ["admin_edit"]    = AdminEdit,
        ["admin_design"]  = AdminDesignEdit,
        ["admin_items"]   = static _ => new ProfileResponse { ok = true, state = Json.Write(GiftRules.Catalog()) },
        ["admin_stats"]   = _ => AdminStats(),
    };

    ProfileResponse HandleAdmin(ProfileRequest request)
    {
        // The asker is checked before the operation's name, so a refused one doesn't learn which
        // operations exist.
        if (Refusal(Asker.Operator, request) is { } refusal)
            return refusal;
        if (!adminOperations.TryGetValue(request.op, out var run))
            return Err("unknown admin op");
        try
        {
            return run(request);
        }
        catch (Exception e)
        {
            // The log gets the whole exception, the operator only its message.
            Log.Warning($"Admin op {request.op} failed: {e}");
            return Err($"failed: {e.Message}");
        }
    }

    /// By uid, or by name in any letter case.
    AccountRecord? AccountOf(string uidOrName)
    {
        // A uid match wins over a name match, and empty text finds nobody.
        lock (service)
            return uidOrName.Length == 0 ? null : accounts.Of(uidOrName) ?? accounts.Named(uidOrName);
    }

    static ProfileResponse AboutCaptain(AccountRecord account, string told) =>
        new()
        {
            ok = true,
            uid = account.uid,
            name = account.name,
            state = told,
        };

    /// On one line.
    static string Clean(string text, int longest) => PlayersText.Logged(text).Trim().Within(longest);

    /// Commas part the ledger's entries.
    static string InLedger(string text) => text.Replace(',', ';');

    /// <summary>
    /// The time and six characters of a new token keep the keys of two like actions apart, even
    /// within one millisecond, so that each counts.
    /// </summary>
    static LedgerEntry AdminLine(string uid, string reason, string delta) =>
        new()
        {
            atUnixMs = NowMs,
            uid = uid,
            server = AdminServer,
            reason = reason,
            key = $"{reason}:{uid}:{NowMs}:{NewToken()[..6]}",
            delta = delta,
        };
}
