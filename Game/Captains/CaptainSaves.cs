using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// The way of the captains' saves to the profile service: one at a time for each captain, in their order, and again until it answers.
/// What the service does not take waits on the disk as well, should this process end before it does.
sealed partial class CaptainSaves(string secret, string folder, Action<string, ProfileResponse> saved)
{
    sealed class Route
    {
        public Letter? Next,
            UnderWay;
        public int Failures;
    }

    const int TimeoutMs = 6000,
        MostRetries = 10;
    const double RetryAfter = 1.5,
        PatientRetryAfter = 15;

    /// How long a server that quits waits for the service.
    const double LongestGoodbye = 8;
    const int NotEvenKept = 4; // exit code
    const string Lost = "not your lease";

    readonly Dictionary<string, Route> routes = [];
    readonly UnsentSaves unsent = new(folder);
    double? leavesAt;
    bool hasLeft;

    /// Told when the service says that another sea server has the captain now.
    public event Action<Captain>? LeaseLost;

    public bool IsIdle => routes.Count == 0;

    public bool IsBusyWith(string uid) => routes.ContainsKey(uid);

    /// Takes the profile and the pending ledger lines as they are now.
    public void Send(Captain captain, bool release) => Send(Letter.Of(captain, release), captain);

    /// The same, and ends when the service has it or a newer one. False: it never will, another sea server has the captain.
    public Task<bool> Keep(Captain captain)
    {
        var letter = Letter.Of(captain, release: false);
        // Who waits goes on after this frame's work, not in the midst of it.
        var isStored = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        captain.Waiting.Add((letter.Number, isStored));
        Send(letter, captain);
        return isStored.Task;
    }

    void Send(Letter letter, Captain captain)
    {
        captain.PendingLedger.Clear();
        captain.Dirty = false;
        if (!routes.TryGetValue(letter.Uid, out var route))
        {
            Open(letter);
            return;
        }
        // Whatever still waits is older: its profile is not needed any more, its lines are.
        if (route.Next is { } older)
            letter.Lines.InsertRange(0, older.Lines);
        route.Next = letter;
    }

    static void Tell(Captain captain, long save, bool isStored)
    {
        foreach (var waiting in captain.Waiting)
            if (waiting.Save <= save)
                waiting.IsStored.SetResult(isStored);
        captain.Waiting.RemoveAll(waiting => waiting.Save <= save);
    }

    /// What an earlier run of this server could not send goes out first: its captains are not let in before.
    public void SendKept()
    {
        foreach (var save in unsent.Read())
        {
            Log.Info($"The last voyage of {save.profile!.name} ({save.profile.uid}) was not sent yet: it goes out now");
            Open(Letter.Late(save));
        }
    }

    /// Every frame of quitting. True when nothing is left to wait for: what the service has not taken by then stays on the disk.
    public bool Finish()
    {
        if (IsIdle || hasLeft)
            return true;
        leavesAt ??= Clock.Real + LongestGoodbye;
        if (Clock.Real < leavesAt)
            return false;
        hasLeft = true;
        var lost = routes.Values.Count(route => !KeepAll(route).Result);
        Log.Warning($"Saves that the profile service did not take: {routes.Count}. They go out when this server starts again");
        if (lost == 0)
            return true;
        Log.Error($"Saves that this disk did not take either: {lost}. What their captains did since the last one is lost");
        App.Quit(NotEvenKept);
        return true;
    }

    void Open(Letter first)
    {
        var route = new Route { Next = first };
        routes[first.Uid] = route;
        Guard.Watch(Carry(first.Uid, route), $"Saving {first.Uid}");
    }

    async Task Carry(string uid, Route route)
    {
        // Whatever happens, the captain must not stay locked out.
        try
        {
            while (route.Next is { } letter)
            {
                (route.UnderWay, route.Next) = (letter, null);
                var lines = letter.Portion();
                var reply = await Deliver(letter, lines);
                if (reply.ok)
                    Arrive(route, letter, lines, reply);
                else if (reply.error == Lost)
                    Abandon(route, letter);
                else
                    await Fail(route, letter, reply.error);
            }
        }
        finally
        {
            routes.Remove(uid);
        }
    }

    /// The captain is released with the last of the lines.
    async Task<ProfileResponse> Deliver(Letter letter, int lines)
    {
        var (portion, isWhole) = (letter.Lines[..lines], lines == letter.Lines.Count);
        var line = await Task.Run(() =>
        {
            var save = letter.Request(portion);
            save.secret = secret;
            save.release &= isWhole;
            return ProfileLine.Of(save);
        });
        return await ProfileClient.Send(line, TimeoutMs);
    }

    void Arrive(Route route, Letter letter, int lines, ProfileResponse reply)
    {
        route.Failures = 0;
        letter.Lines.RemoveRange(0, lines);
        if (letter.Lines.Count > 0)
        {
            PutBack(route, letter);
            return;
        }
        unsent.Forget(letter.Uid);
        Guard.Run(() => saved(letter.Uid, reply), "A save's reply");
        if (letter.From is { } captain)
            Tell(captain, letter.Number, isStored: true);
    }

    void Abandon(Route route, Letter letter)
    {
        route.Next = null;
        unsent.Forget(letter.Uid);
        Log.Warning($"Save for {letter.Uid} refused: profile moved to another server");
        if (letter.From is not { } captain)
            return;
        Tell(captain, long.MaxValue, isStored: false);
        Guard.Raise(LeaseLost, captain);
    }

    async Task Fail(Route route, Letter letter, string error)
    {
        var failures = route.Failures++;
        var isOver = failures >= MostRetries;
        if (failures == MostRetries)
            Log.Error($"Profile save for {letter.Uid} gave up after {failures} tries: {error}");
        else if (!isOver)
            Log.Warning($"Profile save failed for {letter.Uid}: {error}; retry {failures + 1}");
        await KeepAll(route);
        if (isOver && !letter.IsLast && route.Next == null)
        {
            // The captain is still here: the next regular save tells everything, these lines first.
            letter.From!.PendingLedger.InsertRange(0, letter.Lines);
            letter.From.Dirty = true;
            return;
        }
        // A captain's last save is the only one that knows what has happened: it is never given up.
        await Task.Delay(TimeSpan.FromSeconds(isOver ? PatientRetryAfter : RetryAfter));
        PutBack(route, letter);
    }

    /// Onto the disk, as one save.
    Task<bool> KeepAll(Route route)
    {
        var newest = (route.Next ?? route.UnderWay)!;
        List<LedgerEntry> lines = [.. route.UnderWay?.Lines ?? [], .. route.Next?.Lines ?? []];
        return Task.Run(() => unsent.Keep(newest.Uid, newest.Number, () => newest.Request(lines)));
    }

    /// A newer save also tells what the older could not.
    static void PutBack(Route route, Letter letter)
    {
        if (route.Next is { } newer)
            newer.Lines.InsertRange(0, letter.Lines);
        else
            route.Next = letter;
    }
}
