using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// The saves that the profile service has not taken yet, on this sea server's own disk: they outlive the process.
/// They hold no secret, and only their owner can read them. Any thread may write.
sealed class UnsentSaves(string folder)
{
    readonly Lock gate = new();
    readonly Dictionary<string, long> kept = []; // by name: the number of the newest version

    /// False when the disk does not take it. Numbers rise: what is older than the one on the disk is passed over.
    public bool Keep(string name, long number, Func<ProfileRequest> save)
    {
        lock (gate)
        {
            if (kept.GetValueOrDefault(name) >= number)
                return true;
            if (!Write(PathOf(name), save()))
                return false;
            kept[name] = number;
            return true;
        }
    }

    /// The service has it.
    public void Forget(string name)
    {
        lock (gate)
        {
            if (!kept.Remove(name))
                return;
            Guard.Run(() => File.Delete(PathOf(name)), "Removing a sent save");
        }
    }

    /// The service will never take it: it is kept where no start looks for it, until somebody decides.
    public void SetAside(string name, Func<ProfileRequest> save)
    {
        if (Write(Path.Combine(folder, "refused", name + ".json"), save()))
            Forget(name);
    }

    static bool Write(string path, ProfileRequest save)
    {
        try
        {
            AtomicFile.Write(path, Json.WriteBytes(save), ownerOnly: true);
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"The save of {save.profile!.uid} can't wait on this disk: {e.Message}");
            return false;
        }
    }

    /// What earlier runs of this server left behind, oldest first.
    public List<(string Name, ProfileRequest Save)> Read()
    {
        var saves = new List<(string, ProfileRequest)>();
        if (!Directory.Exists(folder))
            return saves;
        foreach (var file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            Guard.Run(
                () =>
                {
                    var text = HeldFile.ReadText(file);
                    if (!Json.TryRead<ProfileRequest>(text, out var save) || save!.profile is not { uid.Length: > 0 })
                    {
                        AtomicFile.SetAside(file);
                        return;
                    }
                    var name = Path.GetFileNameWithoutExtension(file);
                    lock (gate)
                        kept[name] = 0;
                    saves.Add((name, save));
                },
                "Reading a save that was not sent"
            );
        }
        return saves;
    }

    string PathOf(string name) => Path.Combine(folder, name + ".json");
}
