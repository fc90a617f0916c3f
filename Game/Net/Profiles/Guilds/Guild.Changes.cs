namespace Harrowdeep.Net.Profiles;

/// How a guild changes: by whom it has, and by the gold that moves.
public sealed partial class Guild
{
    /// A captain's orders follow one another, each given only when the last was answered: but for copies that are still on their way
    /// only the latest comes again. Each sea with islands repeats its own.
    const long CopiesArriveWithin = 60;

    /// An order that nobody has repeated for so long is never repeated.
    const long ReceiptsKept = 366 * 86400L;

    /// Gold that is due to a captain from an earlier time in this guild stays due.
    internal void Enrol(string uid, string captain, string role, long now)
    {
        var due = former.Find(member => member.uid == uid);
        if (due != null)
            former.Remove(due);
        members.Add(
            new GuildMember
            {
                uid = uid,
                name = captain,
                role = role,
                joined = now,
                pendingGold = due?.pendingGold ?? 0,
            }
        );
    }

    /// A leader's place goes to the officer who has served longest, or else to such a member.
    internal void Dismiss(GuildMember member)
    {
        members.Remove(member);
        if (member.pendingGold > 0)
            former.Add(member);
        if (member.role != GuildMember.Leader || members.Count == 0)
            return;
        var heirs = members.FindAll(other => other.role == GuildMember.Officer);
        (heirs.Count > 0 ? heirs : members).MinBy(other => other.joined)!.role = GuildMember.Leader;
    }

    internal void Note(string kind, string who, string text, long now)
    {
        log.Insert(
            0,
            new GuildLog
            {
                t = now,
                kind = kind,
                who = who,
                text = text,
            }
        );
        if (log.Count > MaxLog)
            log.RemoveRange(MaxLog, log.Count - MaxLog);
    }

    /// Whoever owes a captain gold: his entry among the members, or among those who left.
    internal GuildMember? DueTo(string uid) =>
        members.Find(member => member.uid == uid && member.pendingGold > 0) ?? former.Find(member => member.uid == uid);

    /// Empties what is due to a captain; how much it was.
    internal long PayDue(string uid)
    {
        if (DueTo(uid) is not { } entry)
            return 0;
        var gold = entry.pendingGold;
        entry.pendingGold = 0;
        former.Remove(entry);
        return gold;
    }

    /// Goes to disk together with what the order has moved.
    internal void Sign(GuildReceipt receipt)
    {
        receipts.RemoveAll(other =>
            (other.uid, other.kind, other.realm) == (receipt.uid, receipt.kind, receipt.realm) && receipt.t - other.t > CopiesArriveWithin
        );
        ForgetOldReceipts(receipt.t);
        receipts.Add(receipt);
    }

    internal void ForgetOldReceipts(long now) => receipts.RemoveAll(receipt => now - receipt.t > ReceiptsKept);

    /// What must outlive a guild without members: what it owes, and which orders it has carried out.
    internal Guild Remains() =>
        new()
        {
            id = id,
            name = name,
            tag = tag,
            created = created,
            former = former,
            receipts = receipts,
        };

    internal bool IsWorthKeeping => members.Count + former.Count + receipts.Count > 0;

    /// As its members may read it.
    internal Guild ForMembers()
    {
        var shown = (Guild)MemberwiseClone();
        shown.former = [];
        shown.receipts = [];
        return shown;
    }

    internal Guild Copy() => Json.Read<Guild>(Json.WriteBytes(this))!;
}
