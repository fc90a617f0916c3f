using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Harrowdeep.Net.Profiles;

/// The one way into the ledger: drops lines that were written before, and writes what several requests bring at once in one go.
sealed class Ledger(IProfileStore store, Action<LedgerEntry> written)
{
    public const int MostKnown = 200000;

    /// What one request brings, or work to do while nothing is written.
    sealed class Delivery(IEnumerable<LedgerEntry> entries, Action? work = null)
    {
        readonly ManualResetEventSlim done = new(false, spinCount: 0);
        Exception? failure;

        public readonly IEnumerable<LedgerEntry> Entries = entries;
        public readonly Action? Work = work;

        public void Finish(Exception? with)
        {
            failure = with;
            done.Set();
        }

        public void Wait()
        {
            done.Wait();
            if (failure != null)
                ExceptionDispatchInfo.Throw(failure);
        }
    }

    readonly BlockingCollection<Delivery> waiting = [];
    readonly HashSet<string> known = [];
    readonly Queue<string> oldestFirst = [];

    /// Begins with the keys that count as written, oldest first.
    public void Open(IEnumerable<string> keys)
    {
        Remember(keys);
        new Thread(Write) { Name = "ProfileLedger", IsBackground = true }.Start();
    }

    public void Close() => waiting.CompleteAdding();

    /// Returns when all is on disk; throws when it is not, and then the same lines may come again.
    public void Append(IReadOnlyCollection<LedgerEntry> entries)
    {
        if (entries.Count > 0)
            Bring(new Delivery(entries));
    }

    /// Runs while nothing is written.
    public void Hold(Action work) => Bring(new Delivery([], work));

    void Bring(Delivery delivery)
    {
        waiting.Add(delivery);
        delivery.Wait();
    }

    void Write()
    {
        foreach (var first in waiting.GetConsumingEnumerable())
        {
            var deliveries = new List<Delivery> { first };
            while (waiting.TryTake(out var next))
                deliveries.Add(next);
            Exception? failure = null;
            try
            {
                Write(deliveries);
            }
            catch (Exception e)
            {
                failure = e;
            }
            foreach (var delivery in deliveries)
                delivery.Finish(failure);
        }
    }

    void Write(List<Delivery> deliveries)
    {
        var taken = new HashSet<string>();
        var fresh = deliveries
            .SelectMany(delivery => delivery.Entries)
            .Where(entry => entry.key.Length == 0 || !known.Contains(entry.key) && taken.Add(entry.key))
            .ToList();
        Remember(store.AppendLedger([.. fresh.Select(entry => new LedgerLine(Json.Write(entry), entry.uid, entry.key, entry.atUnixMs))]));
        foreach (var entry in fresh)
            written(entry);
        foreach (var delivery in deliveries)
            delivery.Work?.Invoke();
    }

    void Remember(IEnumerable<string> keys)
    {
        foreach (var key in keys)
            if (known.Add(key))
                oldestFirst.Enqueue(key);
        if (known.Count <= MostKnown)
            return;
        while (known.Count > MostKnown / 2)
            known.Remove(oldestFirst.Dequeue());
    }
}
