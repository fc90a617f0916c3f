/*
 * Receives the requests of the in-game panels and answers them by their number. OnRequest reads
 * the packet, looks up the sender's profile and passes the request to Refuse, ShowState or
 * CarryOut. Commands run through OpsReporter as the typed line, and Audit puts them into the
 * server log and the audit file. Three tables by client hold back repeated requests; Register
 * empties them and Forget drops a client who leaves.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;

namespace Harrowdeep.Operations;

/// Answers the admins' panels, and nobody else's. What was asked stands in the audit.
[ForOperators]
public static class AdminService
{
    const int LongestLine = 200,
        MostCommands = 10;
    const double CommandWindow = 10,
        StateEvery = 0.9,
        RefusalEvery = 10;

    static readonly MessageRule rule = new("admin", 4, 10, MostBytes: 4096);

    /// All other commands are for the operators' dashboard.
    static readonly HashSet<string> allowed =
    [
        .. "announce start stop inspect list enable disable reset npc maps validate crew rank jolly isle crusade poster tune restart".Split(
            ' '
        ),
    ];

    /// <summary>
    /// Clock.Real at the last picture sent and at the last refusal audited, by client.
    /// </summary>
    static readonly Dictionary<ulong, double> lastState = [],
        lastRefusal = [];
    /// <summary>
    /// Start of the client's current window and the commands taken in it.
    /// </summary>
    static readonly Dictionary<ulong, (double Since, int Count)> windows = [];

    static NetSession Session => NetSession.Current;

    /// With each sea that opens.
    public static void Register()
    {
        // Times and counts from a sea opened earlier must not hold back the clients of this one.
        lastState.Clear();
        lastRefusal.Clear();
        windows.Clear();
        Session.Messages.HandleOnServer(AdminRequest.Channel, rule, OnRequest);
        // Taken off first, so that registering again leaves one handler and not two.
        Session.Disconnected -= Forget;
        Session.Disconnected += Forget;
    }

    static void Forget(ulong client)
    {
        lastState.Remove(client);
        lastRefusal.Remove(client);
        windows.Remove(client);
    }

    static void OnRequest(NetMessage message)
    {
        if (!Json.TryRead<AdminRequest>(message.Text, out var request))
        {
            PacketGuard.Strike(message.From, "malformed admin packet");
            return;
        }
        // The profile comes from the server's registry by the sender's id; nothing in the request
        // itself says who is asking. It is null for a client without a captain.
        var (client, profile) = (message.From, CaptainRegistry.Get(message.From)?.Profile);
        if (!AdminCatalog.ServerIsAdmin(profile))
            Refuse(client, profile, request!);
        else if (request!.op == AdminRequest.State)
            Guard.Watch(ShowState(client, request.rid), "An admin's picture of the sea");
        else if (request.op == AdminRequest.Command)
            Guard.Watch(CarryOut(client, profile!, request), "An admin's order");
        else
            Reply(client, request.rid, Answer.No("unknown request"));
    }

    /// A stranger can ask as often as he likes: he fills neither log nor audit.
    static void Refuse(ulong client, ProfileData? profile, AdminRequest request)
    {
        // The answer goes out each time; only the audit entry is held to one in 10 s per client.
        Reply(client, request.rid, Answer.No("Admins only."));
        if (lastRefusal.TryGetValue(client, out var last) && Clock.Real - last < RefusalEvery)
            return;
        lastRefusal[client] = Clock.Real;
        Audit(profile == null ? $"client {client}" : NameOf(profile), request.op, request.line, "refused: not an admin");
    }

    /// Written out on another thread: it is long.
    static async Task ShowState(ulong client, int rid)
    {
        // A request that comes too soon gets no reply at all, not even a refusal.
        if (lastState.TryGetValue(client, out var last) && Clock.Real - last < StateEvery)
            return;
        // Set before the await, so a second request can't slip in while the first is being written
        // out.
        lastState[client] = Clock.Real;
        // The snapshot is taken here, before the switch of threads; only turning it into JSON
        // happens elsewhere.
        var reply = new AdminReply
        {
            rid = rid,
            ok = true,
            state = OpsReporter.Snapshot() ?? new(),
        };
        var text = await Task.Run(() => Json.Write(reply));
        Session.Messages.ToClient(client, AdminReply.Channel, text);
    }

    static async Task CarryOut(ulong client, ProfileData admin, AdminRequest request)
    {
        // Comes before the check of the verb, so commands that are not offered use up the
        // allowance too.
        if (!TakesCommand(client))
        {
            Reply(client, request.rid, Answer.No("Too many commands: wait a few seconds."));
            return;
        }
        // This shortened line is both what runs and what the audit shows. The lower case below
        // serves only the check; the command keeps its letters as typed.
        var line = OnOneLine(request.line.Trim());
        var words = line.ToLowerInvariant().Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var verb = words.FirstOrDefault("");
        // Most npc commands are open, but sinking is not. Empty pieces are dropped in the split,
        // so extra spaces between the two words make no difference.
        if (!allowed.Contains(verb) || words is ["npc", "sink", ..])
        {
            Audit(NameOf(admin), request.op, line, "refused: not offered in game");
            Reply(client, request.rid, Answer.No($"'{verb}' is not available in the game panel (use Dareriv Aduvi)."));
            return;
        }
        var answer = await OpsReporter.CarryOut(line, "ingame:" + admin.name);
        var told = OpsReporter.FirstLine(answer.Text);
        Audit(NameOf(admin), request.op, line, told);
        OpsReporter.Feed("admin", $"{admin.name} (in game): {line} → {told}");
        // The panel gets the whole answer, while audit and feed hold just its first line.
        Reply(client, request.rid, answer);
    }

    /// <summary>
    /// The window starts with its first command. After ten commands from second 0 on, one at second
    /// 9 is refused and one at second 10 opens a new window. Refused ones aren't counted.
    /// </summary>
    static bool TakesCommand(ulong client)
    {
        // A client not seen before gets a start infinitely long ago, so the next line opens a
        // window.
        var (since, count) = windows.GetValueOrDefault(client, (double.NegativeInfinity, 0));
        if (Clock.Real - since >= CommandWindow)
            (since, count) = (Clock.Real, 0);
        if (count >= MostCommands)
            return false;
        windows[client] = (since, count + 1);
        return true;
    }

    static void Reply(ulong client, int rid, Answer answer) =>
        Session.Messages.ToClient(
            client,
            AdminReply.Channel,
            Json.Write(
                new AdminReply
                {
                    rid = rid,
                    ok = answer.IsDone,
                    text = answer.Text,
                }
            )
        );

    static string NameOf(ProfileData profile) => $"{profile.name} ({profile.uid})";

    static void Audit(string who, string op, string line, string result)
    {
        (op, line) = (OnOneLine(op), OnOneLine(line));
        // Operation and line both come from the client, so both are shortened and put on one line
        // before they reach log and file.
        Log.Info($"Admin panel: {who} {op} '{line}' → {result}");
        AdminAudit.Write(who, op, line, result);
    }

    /// <summary>
    /// Cuts to LongestLine first, then makes the rest fit for a log.
    /// </summary>
    static string OnOneLine(string text) => PlayersText.Logged(text.Within(LongestLine));
}
