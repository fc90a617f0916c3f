namespace Harrowdeep.Net.Profiles;

/// A copy of each realm's events, for the day on which its server comes back without its own.
sealed partial class OpsHub
{
    static readonly char[] notInNames = [.. Path.GetInvalidFileNameChars().Union("<>:\"/\\|?*")];

    string? SharedPath(string realm) =>
        realm.Length == 0 || realm.IndexOfAny(notInNames) >= 0 ? null : Path.Combine(eventsFolder, $"shared_{realm}.json");

    public ProfileResponse Store(ProfileRequest request)
    {
        if (SharedPath(request.realm) is not { } path)
            return Err("bad realm");
        lock (disk)
            AtomicFile.Write(path, request.state);
        return new ProfileResponse { ok = true };
    }

    public ProfileResponse Load(ProfileRequest request)
    {
        if (SharedPath(request.realm) is not { } path)
            return Err("bad realm");
        lock (disk)
            return new ProfileResponse { ok = true, state = File.Exists(path) ? HeldFile.ReadText(path) : "" };
    }

    /// What the hub can do without for a while.
    void Write(string path, Func<string> text)
    {
        try
        {
            lock (disk)
                AtomicFile.Write(path, text());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Ops: {Path.GetFileName(path)} not written: {e.Message}");
        }
    }
}
