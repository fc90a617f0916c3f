namespace Harrowdeep.Net.Profiles;

/// All guilds in memory, and which captain has to do with which. A guild in here is never changed, only replaced by a new copy:
/// who has read one may go on reading. Its owner keeps threads apart.
sealed class GuildRoll
{
    readonly OrderedDictionary<string, Guild> all = [];
    readonly Dictionary<string, string> guildOf = [];
    readonly Dictionary<(string Kind, string Uid, string Order), GuildReceipt> receipts = [];

    /// By captain: the guilds that owe gold to one who has left them.
    readonly Dictionary<string, List<string>> owing = [];

    Guild[]? living;

    /// Those with members, in the order in which they were founded or loaded.
    public Guild[] Living => living ??= [.. all.Values.Where(guild => guild.members.Count > 0)];

    /// The captain's own, as a member.
    public Guild? Of(string uid) => guildOf.TryGetValue(uid, out var id) ? all[id] : null;

    public GuildReceipt? ReceiptOf(string kind, string uid, string order) => receipts.GetValueOrDefault((kind, uid, order));

    /// The guild that has carried out the order.
    public Guild SignerOf(GuildReceipt receipt) => all.Values.First(guild => guild.receipts.Contains(receipt));

    /// Every guild that may owe the captain gold, his own first.
    public IEnumerable<Guild> Debtors(string uid)
    {
        if (Of(uid) is { } own)
            yield return own;
        foreach (var id in owing.GetValueOrDefault(uid, []))
            yield return all[id];
    }

    public void Put(Guild guild)
    {
        if (all.TryGetValue(guild.id, out var old))
            Forget(old);
        all[guild.id] = guild;
        living = null;
        foreach (var member in guild.members)
            guildOf[member.uid] = guild.id;
        foreach (var receipt in guild.receipts)
            receipts[(receipt.kind, receipt.uid, receipt.order)] = receipt;
        foreach (var member in guild.former)
        {
            if (!owing.TryGetValue(member.uid, out var debtors))
                owing[member.uid] = debtors = [];
            debtors.Add(guild.id);
        }
    }

    public void Remove(string id)
    {
        if (!all.Remove(id, out var old))
            return;
        living = null;
        Forget(old);
    }

    void Forget(Guild old)
    {
        foreach (var member in old.members)
            if (guildOf.GetValueOrDefault(member.uid) == old.id)
                guildOf.Remove(member.uid);
        foreach (var receipt in old.receipts)
            receipts.Remove((receipt.kind, receipt.uid, receipt.order));
        foreach (var member in old.former)
            if (owing.TryGetValue(member.uid, out var debtors) && debtors.Remove(old.id) && debtors.Count == 0)
                owing.Remove(member.uid);
    }
}
