using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// What travels.
sealed partial class CaptainSaves
{
    /// A save of one captain, or of two that belong together, as it was when it was written; a newer one may take its place until it leaves.
    sealed class Letter
    {
        /// Characters of ledger lines in one request: with the largest profiles it stays well below what the service reads.
        const int MostLedger = 256 * 1024;

        /// Of a ledger line without its texts.
        const int LineFrame = 100;

        static long written;

        byte[] document; // the request without its lines
        TaskCompletionSource? rest;

        Letter(ProfileRequest save, List<Captain> from, string? name = null)
        {
            From = from;
            Name = name ?? $"{Captain.ServerRunId}-{Number:D9}";
            Uids = [save.profile!.uid, .. save.together.Select(other => other.profile!.uid)];
            Lines = save.ledger;
            save.ledger = [];
            // One from before this server's start keeps the number that it was sent with.
            if (name == null)
                save.number = Number;
            document = Json.WriteBytes(save);
        }

        /// On this server's disk. What takes its place there must come in the same order.
        public string Name { get; }
        public string[] Uids { get; private set; }
        public long Number { get; private set; } = ++written;
        public List<LedgerEntry> Lines { get; }

        /// Nobody for one from before this server's start.
        public List<Captain> From { get; }

        public bool HasBegun,
            IsUnderWay;
        public int Failures;

        public static Letter Of(Captain captain, bool release) => new(Save(captain, release), [captain]);

        public static Letter Of(Captain one, Captain other)
        {
            var (save, with) = (Save(one, release: false), Save(other, release: false));
            save.ledger.AddRange(with.ledger);
            with.ledger = [];
            save.together = [with];
            return new(save, [one, other]);
        }

        public static Letter Late(string name, ProfileRequest save) => new(save, [], name);

        /// The pending ledger lines go with it.
        static ProfileRequest Save(Captain captain, bool release)
        {
            var save = new ProfileRequest
            {
                op = "save",
                server = MapSession.CurrentMapId,
                instance = Captain.ServerRunId,
                profile = captain.Profile,
                ledger = [.. captain.PendingLedger],
                release = release,
            };
            captain.PendingLedger.Clear();
            captain.Dirty = false;
            return save;
        }

        public bool CanTake(Letter newer) =>
            !IsUnderWay
            && !newer.IsUnderWay
            && From.Count > 0
            && newer.Uids.Length == Uids.Length
            && Array.TrueForAll(newer.Uids, Uids.Contains);

        public void Take(Letter newer)
        {
            (document, Uids, Number) = (newer.document, newer.Uids, newer.Number);
            Lines.AddRange(newer.Lines);
        }

        /// How many of its ledger lines go with the next request.
        public int Portion()
        {
            var (count, size) = (0, 0);
            while (count < Lines.Count && size < MostLedger / Uids.Length)
                size += SizeOf(Lines[count++]);
            return count;
        }

        /// As it is now, for any thread. The captains are released with the last of the lines.
        public Func<ProfileRequest> Copy(int portion = int.MaxValue)
        {
            var (text, lines) = (document, Lines[..Math.Min(portion, Lines.Count)]);
            var isWhole = lines.Count == Lines.Count;
            return () =>
            {
                var save = Json.Read<ProfileRequest>(text)!;
                save.ledger = lines;
                save.release &= isWhole;
                foreach (var other in save.together)
                    other.release &= isWhole;
                return save;
            };
        }

        /// Goes on without him.
        public void Drop(string uid)
        {
            var save = Json.Read<ProfileRequest>(document)!;
            Uids = [.. Uids.Where(other => other != uid)];
            Lines.RemoveAll(line => line.uid == uid);
            From.RemoveAll(captain => captain.Profile.uid == uid);
            if (Uids.Length == 0)
                return;
            if (save.profile!.uid == uid)
                (save.profile, save.release) = (save.together[0].profile, save.together[0].release);
            save.together = [];
            document = Json.WriteBytes(save);
        }

        /// Until the next try.
        public async Task Rest(double seconds)
        {
            rest = new(TaskCreationOptions.RunContinuationsAsynchronously);
            await Task.WhenAny(Task.Delay(TimeSpan.FromSeconds(seconds)), rest.Task);
            rest = null;
        }

        public void Hurry() => rest?.TrySetResult();

        static int SizeOf(LedgerEntry line) =>
            LineFrame + line.uid.Length + line.server.Length + line.reason.Length + line.key.Length + line.delta.Length;
    }
}
