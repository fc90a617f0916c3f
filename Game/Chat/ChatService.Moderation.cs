/*
 * Keeps the chat mutes and bans, and decides whether a client may speak. The entries are read on
 * first use and held in one StateFile; SetMod and ClearMod change the list and then save it.
 * Nothing removes an entry when its time runs out: readers pass over it through Active until it is
 * cleared or replaced. MaySpeak calls Blocked for whispers and for public and guild lines.
 */
using Harrowdeep.Captains;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Chat;

/// Who may not speak, and until when.
public sealed partial class ChatService
{
    public sealed class ModEntry
    {
        /// <summary>
        /// A captain's name or his uid, whichever the order gave.
        /// </summary>
        public string name = "";
        public string kind = "";
        public string by = "";
        /// <summary>
        /// In seconds, on the scale of Now.
        /// </summary>
        public long until; // 0: for good
    }

    public sealed class ModFile
    {
        public List<ModEntry> entries = [];
    }

    const string MuteKind = "mute",
        BanKind = "ban";

    StateFile<ModFile>? moderation;

    static string ModPath => EventManager.RealmFile("chat_mod");

    /// <summary>
    /// Callers change this list in place and must call SaveMod afterwards.
    /// </summary>
    List<ModEntry> Load() => (moderation ??= ReadMod()).Value.entries;

    static StateFile<ModFile> ReadMod()
    {
        // A fault is logged and not thrown; the object is then kept, so the warning does not
        // return with each Load.
        var read = new StateFile<ModFile>(ModPath, "Chat moderation save");
        if (read.Fault is { } fault)
            Log.Warning($"Chat moderation file: {fault}");
        return read;
    }

    void SaveMod() => (moderation ??= ReadMod()).Change();

    /// From an operator, who may also name a captain who is ashore, by his uid too.
    public void AdminMute(string target, int minutes, string by, string reason)
    {
        SetMod(target, MuteKind, Now + Math.Max(1, minutes) * 60L, by);
        // Finds captains by name only: one who is ashore, or was given by uid, gets no message.
        TellByName(
            target,
            reason.Length > 0
                ? $"An admin muted you in chat for {minutes} minute(s). Reason: {AsIs.Wrap(reason)}"
                : $"An admin muted you in chat for {minutes} minute(s)."
        );
    }

    /// Lifts mutes and bans. False when there were none.
    public bool AdminUnmute(string target)
    {
        // A single | so that the ban is lifted even when a mute was found.
        var wasBarred = ClearMod(target, MuteKind) | ClearMod(target, BanKind);
        if (wasBarred)
            TellByName(target, "You can chat again.");
        return wasBarred;
    }

    public string AdminModsJson() => Json.Write(new ModFile { entries = Load().FindAll(Active) });

    void SetMod(string target, string kind, long until, string by)
    {
        // Leaves one entry per target and kind, so a new mute replaces a longer one. A mute and a
        // ban can stand side by side.
        ClearMod(target, kind);
        Load()
            .Add(
                new ModEntry
                {
                    name = target,
                    kind = kind,
                    by = by,
                    until = until,
                }
            );
        SaveMod();
    }

    /// False when there was none. One made while he was ashore may know him by his uid.
    bool ClearMod(string target, string kind)
    {
        // Ashore there is no uid to look up, so the target itself is compared, which may be one.
        var uid = ClientOf(target, out _) is { } client ? CaptainOf(client)!.Uid : target;
        var cleared = Load().RemoveAll(entry => entry.kind == kind && (IsSame(entry.name, target) || IsSame(entry.name, uid)));
        SaveMod();
        return cleared > 0;
    }

    static bool Active(ModEntry entry) => entry.until == 0 || Now < entry.until;

    /// Whoever may not speak is told why.
    bool Blocked(ulong client, string name)
    {
        // IsSame evens out the blanks of its first argument only, so the name is prepared here.
        var (own, uid) = (PlayersText.Blanks.Replace(name, " "), CaptainRegistry.UidOf(client));
        var found = Load()
            .Find(entry => entry.kind is BanKind or MuteKind && (IsSame(entry.name, own) || IsSame(entry.name, uid)) && Active(entry));
        if (found == null)
            return false;
        // Left rounds up: 3601 seconds of a ban are told as 2 hours.
        Tell(
            client,
            found switch
            {
                { kind: MuteKind } => $"You are muted for {Left(found, 60)} more minute(s).",
                { until: 0 } => "You are banned from chat.",
                _ => $"You are banned from chat for {Left(found, 3600)} more hour(s).",
            }
        );
        return true;
    }

    /// Every begun unit counts.
    static long Left(ModEntry entry, long unit) => (entry.until - Now + unit - 1) / unit;

    string ModsText()
    {
        // Bans are listed in minutes too: a full day reads 1440 min.
        string[] texts =
        [
            .. Load()
                .Where(Active)
                .Select(static entry =>
                    AsIs.Wrap(entry.name) + " " + entry.kind + (entry.until == 0 ? " (for good)" : $" ({Left(entry, 60)} min)")
                ),
        ];
        return texts.Length > 0 ? "Muted / banned: " + string.Join(", ", texts) : "Nobody is muted or banned.";
    }
}
