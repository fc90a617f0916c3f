using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// The saves that the profile service has not taken yet, on this sea server's own disk: they outlive the process.
/// They hold no secret, and only their owner can read them. Any thread may write.
sealed class UnsentSaves(string folder)
{
    readonly Lock gate = new();
    readonly Dictionary<string, long> kept = []; // by uid: the number of the newest

    /// False when the disk does not take it. Numbers rise: what is older than the one on the disk is passed over.
    public bool Keep(string uid, long number, Func<ProfileRequest> save)
    {
        lock (gate)
        {
            if (kept.GetValueOrDefault(uid) >= number)
                return true;
            try
            {
                AtomicFile.Write(PathOf(uid), Json.WriteBytes(save()), ownerOnly: true);
                kept[uid] = number;
                return true;
            }
            catch (Exception e)
            {
                Log.Error($"The save of {uid} can't wait on this disk: {e.Message}");
                return false;
            }
        }
    }

    /// The service has it, or will never take it.
    public void Forget(string uid)
    {
        lock (gate)
        {
            if (!kept.Remove(uid))
                return;
            Guard.Run(() => File.Delete(PathOf(uid)), "Removing a sent save");
        }
    }

    /// What earlier runs of this server left behind.
    public List<ProfileRequest> Read()
    {
        var saves = new List<ProfileRequest>();
        if (!Directory.Exists(folder))
            return saves;
        foreach (var file in Directory.GetFiles(folder, "*.json"))
        {
            Guard.Run(
                () =>
                {
                    if (
                        !Json.TryRead<ProfileRequest>(File.ReadAllText(file), out var save)
                        || save!.profile is not { uid.Length: > 0 } profile
                    )
                    {
                        AtomicFile.SetAside(file);
                        return;
                    }
                    lock (gate)
                        kept[profile.uid] = 0;
                    saves.Add(save);
                },
                "Reading a save that was not sent"
            );
        }
        return saves;
    }

    string PathOf(string uid) => Path.Combine(folder, uid + ".json");
}
