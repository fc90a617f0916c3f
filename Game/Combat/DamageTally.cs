using Harrowdeep.Captains;

namespace Harrowdeep.Combat;

/// What each captain has done to a ship, or to several that are paid for together. It knows them by their uid, so that who loses his
/// connection and returns keeps his share.
public sealed class DamageTally
{
    public sealed class Entry
    {
        public string Uid = "";
        public string Name = "";
        public float Damage;
    }

    readonly List<Entry> entries = [];

    /// In the order of their first blows.
    public IReadOnlyList<Entry> Entries => entries;

    /// Who hit last, by uid; "" while no captain has.
    public string LastHit { get; private set; } = "";

    /// Blows of ships without a captain don't count.
    public void Add(ulong attacker, float done)
    {
        if (done <= 0 || CaptainRegistry.Get(attacker)?.Profile is not { } captain)
            return;
        var entry = Find(captain.uid);
        if (entry == null)
            entries.Add(entry = new Entry { Uid = captain.uid });
        entry.Name = captain.name;
        entry.Damage += done;
        LastHit = captain.uid;
    }

    /// Of all damage; 0 for who has done none.
    public float ShareOf(Entry entry) => entry.Damage / Total;

    float Total
    {
        get
        {
            var total = 0f;
            foreach (var entry in entries)
                total += entry.Damage;
            return total;
        }
    }

    Entry? Find(string uid)
    {
        foreach (var entry in entries)
            if (entry.Uid == uid)
                return entry;
        return null;
    }
}
