namespace Harrowdeep.Net.Profiles;

/// Console commands on their way to the sea servers, and their results.
sealed partial class OpsHub
{
    const int MostCommands = 400,
        MostShown = 60;
    const int LongestLine = 200,
        LongestDocument = 8000;
    const int UsualPollMs = 2000,
        EagerPollMs = 250;
    const double EagerFor = 30;

    /// A sea server that has not reported for longer is not there any more.
    public const double LiveReport = 20;

    /// A server that has been silent for so long won't tell any more what became of its command.
    const double LongestSilence = 10;

    /// Characters of results that are kept whole, newest first; of the others long ones keep their beginning.
    const int MostResults = 1_000_000,
        Beginning = 2000;

    /// So many numbers are taken from the disk at once.
    const int Portion = 1000;

    /// They hold whole documents.
    static readonly string[] longCommands = ["crusade config ", "poster set "];

    readonly List<OpsCommand> commands = [];
    double lastQueued = double.NegativeInfinity;
    int nextId;
    int idsUntil;

    string NextIdPath => Path.Combine(eventsFolder, "next_command");

    int PollMs => Clock.Real - lastQueued < EagerFor ? EagerPollMs : UsualPollMs;

    void TakeResults(List<OpsCommand> results)
    {
        foreach (var result in results)
        {
            if (commands.Find(command => command.id == result.id) is not { } command)
                continue;
            command.result = result.result;
            command.status = result.status.Length > 0 ? result.status : "done";
            command.doneAt = Clock.Utc.ToString("o");
        }
        if (results.Count > 0)
            ShortenOldResults();
    }

    void ShortenOldResults()
    {
        var length = 0;
        foreach (var command in Enumerable.Reverse(commands))
        {
            length += command.result.Length;
            if (length > MostResults && command.result.Length > Beginning)
                command.result = command.result[..(Beginning - 2)] + " …";
        }
    }

    /// Again with every report, until the result is there. What one run of a server has got, no other gets: it would be done twice.
    List<OpsCommand> HandOver(int port, string instance)
    {
        var handed = commands.FindAll(command =>
            command.port == port && (command.status == "queued" || command.status == "sent" && command.Holder == instance)
        );
        foreach (var command in handed)
        {
            command.status = "sent";
            command.Holder = instance;
            command.HeldAt = Clock.Real;
        }
        return handed.ConvertAll(static command => command.Copy());
    }

    /// Should the server speak up after all, its result counts.
    void GiveUpOnTheSilent()
    {
        foreach (var command in commands)
        {
            if (command.status != "sent" || Clock.Real - command.HeldAt < LongestSilence)
                continue;
            command.status = "failed";
            command.result = "failed: the sea server fell silent; it may have been carried out";
            command.doneAt = Clock.Utc.ToString("o");
        }
    }

    /// For one server, or with port 0 for all that live.
    public ProfileResponse Queue(ProfileRequest request)
    {
        var longest = longCommands.Any(start => request.line.StartsWith(start, StringComparison.Ordinal)) ? LongestDocument : LongestLine;
        if (string.IsNullOrWhiteSpace(request.line) || request.line.Length > longest)
            return Err(request.line.Length > LongestLine ? $"command too long ({request.line.Length} characters)" : "bad command");
        ReserveIds();
        OpsCommand command;
        lock (gate)
        {
            if (request.port != 0 && !servers.ContainsKey(request.port))
                return Err($"no server on port {request.port}");
            command = Add(request, request.port);
            if (request.port == 0)
                HandToAll(request, command);
            lastQueued = Clock.Real;
            command = command.Copy();
        }
        Log.Info($"Ops: command #{command.id} for {(request.port == 0 ? "all servers" : request.port)} by {command.by}: {command.line}");
        return new ProfileResponse { ok = true, commands = [command] };
    }

    OpsCommand Add(ProfileRequest request, int port)
    {
        var command = new OpsCommand
        {
            id = nextId++,
            port = port,
            line = request.line.Trim(),
            by = request.by.Length > 0 ? request.by : "?",
            status = "queued",
            at = Clock.Utc.ToString("o"),
        };
        commands.Add(command);
        return command;
    }

    void HandToAll(ProfileRequest request, OpsCommand command)
    {
        var live = servers.Where(static server => Clock.Real - server.Value.At < LiveReport).Select(static server => server.Key).ToArray();
        command.status = live.Length > 0 ? "done" : "failed";
        command.result = live.Length > 0 ? $"sent to {live.Length} server(s): {string.Join(", ", live)}" : "no live server";
        command.doneAt = command.at;
        foreach (var port in live)
            Add(request, port);
    }

    /// Sea servers carry out a number once: none may come back after a restart of the service.
    void LoadNextId()
    {
        var minutes = (long)(Clock.Utc - new DateTime(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc)).TotalMinutes;
        nextId = idsUntil = (int)(Math.Max(1, minutes) * Portion % (int.MaxValue / 2));
        try
        {
            if (File.Exists(NextIdPath) && int.TryParse(HeldFile.ReadText(NextIdPath), out var kept))
                nextId = idsUntil = Math.Max(kept, nextId); // the last portion may have met a full disk
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Ops: command numbers unreadable: {e.Message}");
        }
    }

    void ReserveIds()
    {
        lock (gate)
            if (nextId + servers.Count + 1 < idsUntil)
                return;
        Write(NextIdPath, () =>
        {
            lock (gate)
                return $"{idsUntil = nextId + Portion}";
        });
    }
}
