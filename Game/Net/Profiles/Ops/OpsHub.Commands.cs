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
    const double LiveReport = 20;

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
    }

    /// Again with every report, until the result is there.
    List<OpsCommand> HandOver(int port)
    {
        var handed = commands.FindAll(command =>
            command.port == port && command.doneAt.Length == 0 && command.status is "queued" or "sent"
        );
        foreach (var command in handed)
            command.status = "sent";
        return handed.ConvertAll(static command => command.Copy());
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
            if (File.Exists(NextIdPath) && int.TryParse(File.ReadAllText(NextIdPath), out var kept))
                nextId = idsUntil = kept;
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
