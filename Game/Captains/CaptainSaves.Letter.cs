using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// What travels.
sealed partial class CaptainSaves
{
    /// A save as it was when it was written; later changes belong to the next.
    sealed class Letter
    {
        /// Characters of ledger lines in one request: with the largest profile it stays well below what the service reads.
        const int MostLedger = 256 * 1024;

        /// Of a ledger line without its texts.
        const int LineFrame = 100;

        static long written;

        readonly byte[] document; // the request without its lines

        Letter(ProfileRequest save, Captain? from)
        {
            Uid = save.profile!.uid;
            From = from;
            IsLast = save.release;
            Lines = save.ledger;
            save.ledger = [];
            document = Json.WriteBytes(save);
        }

        public string Uid { get; }
        public long Number { get; } = ++written;
        public List<LedgerEntry> Lines { get; }

        /// The captain has left this server.
        public bool IsLast { get; }

        /// Null for one from before this server's start.
        public Captain? From { get; }

        public static Letter Of(Captain captain, bool release) =>
            new(
                new ProfileRequest
                {
                    op = "save",
                    server = MapSession.CurrentMapId,
                    instance = Captain.ServerRunId,
                    profile = captain.Profile,
                    ledger = [.. captain.PendingLedger],
                    release = release,
                },
                captain
            );

        public static Letter Late(ProfileRequest save)
        {
            save.late = save.release = true;
            return new(save, null);
        }

        /// How many of its ledger lines go with the next request.
        public int Portion()
        {
            var (count, size) = (0, 0);
            while (count < Lines.Count && size < MostLedger)
                size += SizeOf(Lines[count++]);
            return count;
        }

        public ProfileRequest Request(List<LedgerEntry> lines)
        {
            var save = Json.Read<ProfileRequest>(document)!;
            save.ledger = lines;
            return save;
        }

        static int SizeOf(LedgerEntry line) =>
            LineFrame + line.uid.Length + line.server.Length + line.reason.Length + line.key.Length + line.delta.Length;
    }
}
