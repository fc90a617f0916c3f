using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// The way of the captains' saves to the profile service: one at a time for each captain, in their order, and again until it answers.
/// What the service does not take waits on the disk as well, should this process end before it does.
sealed partial class CaptainSaves(string secret, string folder, Action<string, ProfileResponse> saved)
{
    const int TimeoutMs = 6000,
        MostRetries = 10;
    const double RetryAfter = 1.5,
        PatientRetryAfter = 15;

    /// How long a server that quits waits for the service.
    const double LongestGoodbye = 8,
        TimeForTheDisk = 1.5;
    const int NotEvenKept = 4; // exit code

    /// By captain, oldest first. A letter about two captains is in both lines, and leaves when it is the first of both.
    readonly Dictionary<string, List<Letter>> lines = [];
    readonly UnsentSaves unsent = new(folder);
    double? leavesAt;
    bool hasLeft;

    /// Told when the service says that another sea server has the captain now.
    public event Action<Captain>? LeaseLost;

    public bool IsIdle => lines.Count == 0;

    public bool IsBusyWith(string uid) => lines.ContainsKey(uid);

    /// Of the captains whose saves are on their way.
    public IEnumerable<string> Uids => lines.Keys;

    /// Takes the profile and the pending ledger lines as they are now.
    public void Send(Captain captain, bool release) => Post(Letter.Of(captain, release));

    /// Something went from one captain to the other: the service gets both or neither, and until then none of them alone.
    public void SendTogether(Captain one, Captain other) => Post(Letter.Of(one, other));

    /// Like Send, and ends when the service has it or a newer one. False: it never will, another sea server has the captain.
    public Task<bool> Keep(Captain captain)
    {
        var letter = Letter.Of(captain, release: false);
        // Who waits goes on after this frame's work, not in the midst of it.
        var isStored = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        captain.Waiting.Add((letter.Number, isStored));
        Post(letter);
        return isStored.Task;
    }

    /// What an earlier run of this server could not send goes out first: its captains are not let in before.
    public void SendKept()
    {
        var kept = unsent.Read();
        var last = new HashSet<string>();
        foreach (var (_, save) in kept.AsEnumerable().Reverse())
        foreach (var part in (ProfileRequest[])[save, .. save.together])
            (part.late, part.release) = (true, last.Add(part.profile!.uid));
        foreach (var (name, save) in kept)
        {
            Log.Info($"The last voyage of {save.profile!.name} ({save.profile.uid}) was not sent yet: it goes out now");
            Post(Letter.Late(name, save));
        }
    }

    /// Doesn't wait for the next try: somebody needs what the captain's last save tells.
    public void Hurry(string uid)
    {
        foreach (var letter in lines.GetValueOrDefault(uid) ?? [])
        foreach (var other in letter.Uids)
            lines[other][0].Hurry();
    }

    /// The service is back.
    public void HurryAll()
    {
        foreach (var line in lines.Values)
            line[0].Hurry();
    }

    /// Every frame of quitting. True when nothing is left to wait for: what the service has not taken by then stays on the disk.
    public bool Finish()
    {
        if (IsIdle || hasLeft)
            return true;
        leavesAt ??= Clock.Real + Math.Min(LongestGoodbye, App.QuitsWithin - TimeForTheDisk);
        if (Clock.Real < leavesAt)
            return false;
        hasLeft = true;
        var left = lines.Values.SelectMany(line => line).Distinct().OrderBy(letter => letter.Number).ToArray();
        var lost = left.Count(letter => !unsent.Keep(letter.Name, letter.Number, letter.Copy()));
        Log.Warning($"Saves that the profile service did not take: {left.Length}. They go out when this server starts again");
        if (lost == 0)
            return true;
        Log.Error($"Saves that this disk did not take either: {lost}. What their captains did since the last one is lost");
        App.Quit(NotEvenKept);
        return true;
    }

    void Post(Letter letter)
    {
        // Whatever still waits is older: its profile is not needed any more, its lines are.
        if (
            lines.GetValueOrDefault(letter.Uids[0]) is [.., var waiting]
            && waiting.CanTake(letter)
            && IsAt(waiting, static line => line.Count - 1)
        )
        {
            waiting.Take(letter);
            return;
        }
        foreach (var uid in letter.Uids)
        {
            if (!lines.TryGetValue(uid, out var line))
                lines[uid] = line = [];
            line.Add(letter);
        }
        Begin(letter);
    }

    bool IsAt(Letter letter, Func<List<Letter>, int> place) =>
        Array.TrueForAll(letter.Uids, uid => lines[uid].IndexOf(letter) == place(lines[uid]));

    void Begin(Letter letter)
    {
        if (letter.HasBegun || !IsAt(letter, static _ => 0))
            return;
        letter.HasBegun = true;
        Guard.Watch(Carry(letter), $"Saving {string.Join(" and ", letter.Uids)}");
    }

    async Task Carry(Letter letter)
    {
        // Whatever happens, the captain must not stay locked out.
        try
        {
            while (letter.Uids.Length > 0 && !await Deliver(letter))
                TakeNewer(letter);
        }
        finally
        {
            foreach (var uid in letter.Uids)
                Leave(letter, uid);
        }
    }

    void Leave(Letter letter, string uid)
    {
        var line = lines[uid];
        line.Remove(letter);
        if (line.Count == 0)
            lines.Remove(uid);
        else
            Begin(line[0]);
    }

    /// A newer save also tells what this one could not.
    void TakeNewer(Letter letter)
    {
        while (letter.Uids.Length > 0 && lines[letter.Uids[0]] is [_, var newer, ..] && letter.CanTake(newer) && IsAt(newer, static _ => 1))
        {
            letter.Take(newer);
            foreach (var uid in letter.Uids)
                lines[uid].RemoveAt(1);
        }
    }

    /// True when nothing of it is left to send.
    async Task<bool> Deliver(Letter letter)
    {
        letter.IsUnderWay = true;
        var portion = letter.Portion();
        var request = letter.Copy(portion);
        var token = letter.From is [var captain, ..] ? captain.Token : "";
        var line = await Task.Run(() =>
        {
            var save = request();
            (save.secret, save.token) = (secret, token);
            return ProfileLine.Of(save);
        });
        var reply = await ProfileClient.Send(line, TimeoutMs);
        if (reply.error == ProfileService.NotYourLease)
            await Abandon(letter, reply.uid);
        letter.IsUnderWay = false;
        if (reply.ok || reply.error == ProfileService.Outdated)
            return Arrive(letter, portion, reply);
        if (reply.error != ProfileService.NotYourLease)
            await Fail(letter, reply.error);
        return false;
    }

    bool Arrive(Letter letter, int portion, ProfileResponse reply)
    {
        letter.Failures = 0;
        letter.Lines.RemoveRange(0, portion);
        if (letter.Lines.Count > 0)
            return false;
        unsent.Forget(letter.Name);
        Guard.Run(() => saved(letter.Uids[0], reply), "A save's reply");
        foreach (var captain in letter.From)
            Tell(captain, letter.Number, isStored: true);
        return true;
    }

    /// What the service will never take is set aside, for whoever runs this server. Of two captains the other one's save goes on alone.
    async Task Abandon(Letter letter, string refused)
    {
        var uid = letter.Uids.Contains(refused) ? refused : letter.Uids[0];
        Log.Warning($"Save for {uid} refused: profile moved to another server");
        if (letter.From.Find(captain => captain.Profile.uid == uid) is { } captain)
        {
            Tell(captain, long.MaxValue, isStored: false);
            Guard.Raise(LeaseLost, captain);
        }
        var copy = letter.Copy();
        await Task.Run(() => unsent.SetAside(letter.Name, copy));
        // Should she be this server's again, the next one is taken, and tells of all that.
        if (lines[uid] is [_, var next, ..])
            next.Lines.InsertRange(0, letter.Lines.FindAll(line => line.uid == uid));
        letter.Drop(uid);
        Leave(letter, uid);
    }

    async Task Fail(Letter letter, string error)
    {
        var failures = letter.Failures++;
        var who = string.Join(" and ", letter.Uids);
        if (failures == MostRetries)
            Log.Error($"Profile save for {who} gave up after {failures} tries: {error}");
        else if (failures < MostRetries)
            Log.Warning($"Profile save failed for {who}: {error}; retry {failures + 1}");
        TakeNewer(letter);
        await KeepAll(letter);
        // Given up is only the haste: a captain's last save is the only one that knows what has happened.
        await letter.Rest(failures < MostRetries ? RetryAfter : PatientRetryAfter);
    }

    /// Onto the disk, with all that its captains have waiting, and whoever shares a letter with them: what went from one to the other
    /// must not come back for one of them alone.
    Task KeepAll(Letter first)
    {
        var all = new List<Letter> { first };
        for (var i = 0; i < all.Count; i++)
            all.AddRange(all[i].Uids.SelectMany(uid => lines[uid]).Except(all).ToArray());
        var copies = all.OrderBy(letter => letter.Number).Select(letter => (letter.Name, letter.Number, Copy: letter.Copy())).ToArray();
        return Task.Run(() => Array.TrueForAll(copies, letter => unsent.Keep(letter.Name, letter.Number, letter.Copy)));
    }

    static void Tell(Captain captain, long save, bool isStored)
    {
        foreach (var waiting in captain.Waiting)
            if (waiting.Save <= save)
                waiting.IsStored.SetResult(isStored);
        captain.Waiting.RemoveAll(waiting => waiting.Save <= save);
    }
}
