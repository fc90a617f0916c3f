using System.Collections;

namespace Harrowdeep.Engine;

/// What happened to one element; Old is empty for an added one, Now for a removed one.
public readonly record struct NetListChange<T>(int Index, T? Old, T? Now);

/// How elements travel.
public sealed record NetElement<T>(Action<NetWriter, T> Write, NetElement<T>.Reader Read)
{
    public delegate T Reader(ref NetReader from);
}

/// A list that the server writes and clients read. Only elements that changed are sent.
public sealed class NetList<T>(NetComponent owner, int number, NetElement<T> element) : IReadOnlyList<T>
{
    const int MostElements = 1 << 16;

    readonly List<T> items = [];

    /// Whether clients lack the element of the same place.
    readonly List<bool> isNews = [];

    public int Count => items.Count;

    /// Raised for every element, after it changed, while the object is spawned.
    public event Action<NetListChange<T>>? Changed;

    public T this[int index]
    {
        get => items[index];
        set
        {
            var old = items[index];
            if (EqualityComparer<T>.Default.Equals(old, value))
                return;
            owner.NetTouch(number);
            items[index] = value;
            isNews[index] = true;
            Tell(index, old, value);
        }
    }

    public void Add(T item)
    {
        if (items.Count == MostElements)
            throw new InvalidOperationException($"{owner.Name}: the list is full");
        owner.NetTouch(number);
        Append(item, true);
    }

    /// The length, then the elements with their distance from the one before. A whole list has its length turned round
    /// and leaves out what is 0 or null, as most of a ship's hold is.
    public void Write(NetWriter to, bool isWhole)
    {
        to.Write(isWhole ? ~items.Count : items.Count);
        var gap = 0;
        for (var i = 0; i < items.Count; i++)
        {
            if (isWhole ? EqualityComparer<T>.Default.Equals(items[i], default) : !isNews[i])
            {
                gap++;
                continue;
            }
            to.Write(gap);
            element.Write(to, items[i]);
            gap = 0;
            // The whole list goes to one newcomer; the others still wait for what changed.
            if (!isWhole)
                isNews[i] = false;
        }
        to.Write(gap);
    }

    public void Read(ref NetReader from)
    {
        var length = from.Int32();
        var isWhole = length < 0;
        if (isWhole)
            length = ~length;
        if (length > MostElements)
            return;
        Shrink(isWhole ? 0 : length);
        for (var i = 0; isWhole && i < length; i++)
            Append(default!, false);
        for (var index = from.Int32(); index < length && !from.IsBroken; index += from.Int32() + 1)
            Store(index, element.Read(ref from));
    }

    void Store(int index, T item)
    {
        if (index == items.Count)
        {
            Append(item, false);
            return;
        }
        if (index < 0 || index > items.Count)
            return;
        var old = items[index];
        if (EqualityComparer<T>.Default.Equals(old, item))
            return;
        items[index] = item;
        Tell(index, old, item);
    }

    void Append(T item, bool isNew)
    {
        items.Add(item);
        isNews.Add(isNew);
        Tell(items.Count - 1, default, item);
    }

    void Shrink(int length)
    {
        while (items.Count > length)
        {
            var old = items[^1];
            items.RemoveAt(items.Count - 1);
            isNews.RemoveAt(items.Count);
            Tell(items.Count, old, default);
        }
    }

    void Tell(int index, T? old, T? now)
    {
        if (owner.IsSpawned)
            Guard.Raise(Changed, new NetListChange<T>(index, old, now));
    }

    public List<T>.Enumerator GetEnumerator() => items.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => items.GetEnumerator();
}
