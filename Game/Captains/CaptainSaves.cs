using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// The way of the captains' saves to the profile service: one at a time for each captain, in their order, and again until it answers.
sealed class CaptainSaves(string secret, Action<string, ProfileResponse> saved)
{
    /// A save as it was when it was written; later changes belong to the next.
    sealed record Letter(ProfileRequest Head, byte[] Line, Captain From)
    {
        public string Uid => From.Profile.uid;
        public bool IsLast => Head.release;
    }

    sealed class Route
    {
        public Letter? Next;
        public int Failures;
        public bool IsUnderWay;
    }

    const int TimeoutMs = 6000, MostRetries = 10;
    const double RetryAfter = 1.5, PatientRetryAfter = 15;
    const string Lost = "not your lease";

    readonly Dictionary<string, Route> routes = [];

    /// Told when the service says that another sea server has the captain now.
    public event Action<Captain>? LeaseLost;

    public bool IsIdle => routes.Count == 0;
    public bool IsBusyWith(string uid) => routes.ContainsKey(uid);

    /// Takes the profile and the pending ledger lines as they are now.
    public void Send(Captain captain, bool release)
    {
        var head = new ProfileRequest
        {
            op = "save",
            secret = secret,
            server = MapSession.CurrentMapId,
            instance = Captain.ServerRunId,
            profile = captain.Profile,
            ledger = [.. captain.PendingLedger],
            release = release,
        };
        captain.PendingLedger.Clear();
        captain.Dirty = false;
        var uid = captain.Profile.uid;
        if (!routes.TryGetValue(uid, out var route)) routes[uid] = route = new Route();
        // Whatever still waits is older: its profile is not needed any more, its lines are.
        if (route.Next is { } older) head.ledger.InsertRange(0, older.Head.ledger);
        route.Next = Seal(head, captain);
        if (!route.IsUnderWay) _ = Carry(uid, route);
    }

    static Letter Seal(ProfileRequest head, Captain captain)
    {
        var line = ProfileLine.Of(head);
        head.profile = null;
        return new Letter(head, line, captain);
    }

    async Task Carry(string uid, Route route)
    {
        route.IsUnderWay = true;
        while (route.Next is { } letter)
        {
            route.Next = null;
            var reply = await ProfileClient.Send(letter.Line, TimeoutMs);
            if (reply.ok)
            {
                route.Failures = 0;
                saved(uid, reply);
            }
            else if (reply.error == Lost) { Abandon(letter); route.Next = null; }
            else await Fail(route, letter, reply.error);
        }
        routes.Remove(uid);
    }

    void Abandon(Letter letter)
    {
        Log.Warning($"Save for {letter.Uid} refused: profile moved to another server");
        LeaseLost?.Invoke(letter.From);
    }

    async Task Fail(Route route, Letter letter, string error)
    {
        var failures = route.Failures++;
        var isOver = failures >= MostRetries;
        if (failures == MostRetries) Log.Error($"Profile save for {letter.Uid} gave up after {failures} tries: {error}");
        else if (!isOver) Log.Warning($"Profile save failed for {letter.Uid}: {error}; retry {failures + 1}");
        if (isOver && !letter.IsLast && route.Next == null)
        {
            // The captain is still here: the next regular save tells everything, these lines first.
            letter.From.PendingLedger.InsertRange(0, letter.Head.ledger);
            letter.From.Dirty = true;
            route.Failures = 0;
            return;
        }
        // A captain's last save is the only one that knows what has happened: it is never given up.
        await Task.Delay(TimeSpan.FromSeconds(isOver ? PatientRetryAfter : RetryAfter));
        if (route.Next is not { } newer) route.Next = letter;
        else if (letter.Head.ledger.Count > 0) route.Next = Prepend(letter, newer);
    }

    /// The newer save also tells what the older could not.
    static Letter Prepend(Letter older, Letter newer)
    {
        var whole = Json.Read<ProfileRequest>(newer.Line.AsSpan(0, newer.Line.Length - 1))!;
        whole.ledger.InsertRange(0, older.Head.ledger);
        return Seal(whole, newer.From);
    }
}
