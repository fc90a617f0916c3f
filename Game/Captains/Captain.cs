using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// A captain at sea: the connection, the profile as it is now, and what the next save has to tell.
public sealed class Captain
{
    const long KeepSeconds = LogbookCatalog.KeepDays * 86400L;

    /// Keeps the keys of ledger lines apart when a sea server starts again.
    public static readonly string ServerRunId = $"{Clock.Utc:yyyyMMddHHmmssfff}-{Guid.NewGuid().ToString("N")[..6]}";

    static long ledgerSequence;

    public ulong ClientId;
    public string Token = "";
    public ProfileData Profile;
    public readonly List<LedgerEntry> PendingLedger = [];
    public bool Dirty;
    public double SessionStart = Clock.Real;
    public CaptainProfile? Ship;

    public bool LoggedOut; // by choice, or sent away by an admin: the ship does not linger
    public bool TakenOver; // a newer connection of the same captain has the record
    public double LingerUntil,
        SavedAt;

    /// Who waits until the save of that number, or a newer one, is stored. False: it never will be.
    internal readonly List<(long Save, TaskCompletionSource<bool> IsStored)> Waiting = [];

    // With what the next ship begins, when he comes back to one that is still at sea.
    public float CarryHp = -1; // below 0: sound
    public double? CarryCombatTime;
    public double[] CarryCooldowns = [];

    // Changes too frequent for a ledger line each.
    public readonly SortedDictionary<string, long> Tally = new(StringComparer.Ordinal),
        HallTally = new(StringComparer.Ordinal);

    public Captain(ProfileData profile) => Profile = profile;

    /// One line for every change of what the captain owns or has reached.
    public void Ledger(string reason, string delta)
    {
        var (map, number) = (MapSession.CurrentMapId, Interlocked.Increment(ref ledgerSequence));
        PendingLedger.Add(
            new LedgerEntry
            {
                atUnixMs = Clock.SettledUnixMs,
                uid = Profile.uid,
                server = map,
                reason = reason,
                key = $"{Profile.uid}:{map}:{ServerRunId}:{number}",
                delta = delta,
            }
        );
        Dirty = true;
    }

    public void Count(string name, long delta)
    {
        if (delta == 0)
            return;
        Tally[name] = Tally.GetValueOrDefault(name) + delta;
        Dirty = true;
    }

    public void Hall(string category, long amount)
    {
        if (amount < 1)
            return;
        HallTally[category] = HallTally.GetValueOrDefault(category) + amount;
        Dirty = true;
    }

    /// What was counted since the last save becomes a line for the hall of fame and one of everything else.
    public void FlushTally()
    {
        Flush(HallTally, "hall", static amount => $"{amount}");
        Flush(Tally, "combat", static amount => $"{amount:+0;-0;+0}");
    }

    void Flush(SortedDictionary<string, long> tally, string reason, Func<long, string> written)
    {
        if (tally.Count == 0)
            return;
        var delta = string.Join(',', tally.Select(entry => $"{entry.Key}:{written(entry.Value)}"));
        tally.Clear();
        Ledger(reason, delta);
    }

    /// Brings the profile up to what the ship is, has and does now.
    public void Gather()
    {
        if (Ship)
        {
            Ship.ServerPullInto(Profile);
            RecordSeaPosition();
            if (Ship.Get<ShipHullHealth>() is { } hull)
                Profile.voodoo = hull.IsSunk ? 0 : hull.Vp;
        }
        FlushTally();
        var played = (long)(Clock.Real - SessionStart);
        Profile.playSeconds += played;
        SessionStart += played;
    }

    /// Makes the record ready for the captain's next ship.
    public void LeaveShip()
    {
        if (Ship)
        {
            Gather();
            var hull = Ship.Get<ShipHullHealth>()!;
            CarryHp = hull.Hp;
            CarryCombatTime = hull.LastCombatTime;
            CarryCooldowns = Ship.Get<ShipLoadout>()!.Cooldowns;
        }
        (LoggedOut, TakenOver, LingerUntil) = (false, false, 0);
    }

    /// Where the captain is when he comes back. A wreck's place is not worth remembering, nor one that the loadout refuses.
    public void RecordSeaPosition()
    {
        if (!Ship || !SeaWorld.Active || Ship.Get<ShipHullHealth>() is { IsSunk: true })
            return;
        var (place, yaw) = (Ship.Position, Turn.HeadingOf(Ship.Rotation));
        if (Ship.Get<ShipLoadout>() is { } loadout && !loadout.ServerSeaSpot(out place, out yaw))
            return;
        Profile.seaAt = MapSession.CurrentMapId;
        Profile.seaX = place.X;
        Profile.seaZ = place.Z;
        Profile.seaYaw = yaw;
    }

    /// A line in the captain's own logbook.
    public void Log(string category, string text)
    {
        if (text.Length == 0)
            return;
        var now = Clock.SettledUnix;
        Profile.logbook.Insert(
            0,
            new LogbookEntry
            {
                t = now,
                c = category,
                text = text,
            }
        );
        Prune(Profile, now);
        Dirty = true;
    }

    public static void Prune(ProfileData profile, long now)
    {
        var book = profile.logbook;
        var keep = Math.Min(book.Count, LogbookCatalog.MaxEntries);
        while (keep > 0 && now - book[keep - 1].t > KeepSeconds)
            keep--;
        book.RemoveRange(keep, book.Count - keep);
    }
}
