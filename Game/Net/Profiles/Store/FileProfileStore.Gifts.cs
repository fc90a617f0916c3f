namespace Harrowdeep.Net.Profiles;

/// A captain's document and the ledger's line about it, where nobody would send them again after a kill: both are noted first, and whoever finds
/// the note ends the work.
public sealed partial class FileProfileStore
{
    sealed class GiftNote
    {
        public ProfileData profile = new();
        public LedgerEntry line = new();
    }

    string GiftPath => Path.Combine(dir, "gift.json");

    public void SaveGift(ProfileData profile, LedgerEntry line, Action writeLine)
    {
        lock (pairing)
        {
            AtomicFile.WriteJson(GiftPath, new GiftNote { profile = profile, line = line });
            try
            {
                SaveProfile(profile, writeLine);
            }
            finally
            {
                Forget(GiftPath);
            }
        }
    }

    void EndGift()
    {
        if (!File.Exists(GiftPath))
            return;
        if (ReadJson<GiftNote>(GiftPath) is { profile.uid.Length: > 0, line: var line } gift)
        {
            if (!LedgerFor(line.uid, int.MaxValue, line.atUnixMs).Exists(written => written.key == line.key))
                AppendLedger([new LedgerLine(Json.Write(line), line.uid, line.key, line.atUnixMs)]);
            SaveProfile(gift.profile, null);
        }
        Forget(GiftPath);
    }
}
