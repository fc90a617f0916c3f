namespace Harrowdeep.Net.Profiles;

/// Two captains' documents that change together. Both are noted in one file first: whoever finds it puts them in their places.
public sealed partial class FileProfileStore
{
    readonly Lock pairing = new();

    string PairPath => Path.Combine(dir, "pair.json");

    /// The disk has taken both and the note before any of them counts, so that hardly anything is left to go wrong between them.
    public void SaveTogether(ProfileData one, ProfileData other, Action? beforeItCounts)
    {
        var (path, otherPath) = (
            PathOf("profiles", one.uid) ?? throw NoName(one.uid),
            PathOf("profiles", other.uid) ?? throw NoName(other.uid)
        );
        // Only who has this lock ever takes two of the others.
        lock (pairing)
        {
            lock (Writing(path))
                lock (Writing(otherPath))
                    captains.WriteJson(path, one, () =>
                        captains.WriteJson(otherPath, other, () =>
                            AtomicFile.WriteJson(PairPath, (List<ProfileData>)[one, other], beforeItCounts)
                        )
                    );
            Forget(PairPath);
        }
    }

    void EndPair()
    {
        if (!File.Exists(PairPath))
            return;
        foreach (var captain in ReadJson<List<ProfileData>>(PairPath) ?? [])
            SaveProfile(captain, null);
        Forget(PairPath);
    }

    /// For good: later it would bring back what is long past.
    static void Forget(string note)
    {
        HeldFile.Wait(() => File.Delete(note));
        Disk.FlushFolderOf(note);
    }
}
