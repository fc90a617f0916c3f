using System.Reflection;

namespace Harrowdeep.Engine;

/// What the engine knows of a component type, found out once: which callbacks it has, its order, its registries.
sealed class ComponentType
{
    static readonly Dictionary<Type, ComponentType> all = [];

    public readonly int Order;
    public readonly bool HasUpdate,
        HasLateUpdate;

    /// Takes part in the frame at all; most parts of the interface do not.
    public readonly bool HasSteps;
    public readonly Lifecycle.Row Row;
    readonly IRegistry[] registries;

    ComponentType(Type type)
    {
        Order = type.GetCustomAttribute<OrderAttribute>()?.Number ?? 0;
        HasUpdate = Overrides(type, "OnUpdate");
        HasLateUpdate = Overrides(type, "OnLateUpdate");
        HasSteps = HasUpdate || HasLateUpdate || Overrides(type, "OnStart");
        Row = Lifecycle.AddRow(Order);
        var list = new List<IRegistry>();
        for (var t = type; t != typeof(Component); t = t.BaseType!)
            list.Add(
                (IRegistry)
                    typeof(Registry<>)
                        .MakeGenericType(t)
                        .GetField("Instance", BindingFlags.Static | BindingFlags.NonPublic)!
                        .GetValue(null)!
            );
        registries = [.. list];
    }

    public static ComponentType Of(Component component)
    {
        var type = component.GetType();
        if (!all.TryGetValue(type, out var known))
            all[type] = known = new ComponentType(type);
        return known;
    }

    /// At the end of a frame, when nobody walks a registry: what was destroyed in it must not be held any longer.
    public static void ForgetDestroyed()
    {
        foreach (var registry in IRegistry.WithGaps)
            registry.Close();
        IRegistry.WithGaps.Clear();
    }

    public void Register(Component component)
    {
        foreach (var registry in registries)
            registry.Add(component);
    }

    public void Unregister(Component component)
    {
        foreach (var registry in registries)
            registry.Remove(component);
    }

    static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType
        != typeof(Component);
}

interface IRegistry
{
    void Add(Component component);
    void Remove(Component component);
    void Close();

    /// Those from which something was removed in this frame.
    static readonly List<IRegistry> WithGaps = [];
}

/// The living components of one type, with those of derived types.
sealed class Registry<T> : IRegistry
    where T : Component
{
    internal static readonly Registry<T> Instance = new();

    T[] items = new T[8];
    int count;
    bool isLent,
        hasGaps;

    /// Stays as it is while the caller walks it, whatever is made or destroyed meanwhile.
    public ReadOnlySpan<T> Items
    {
        get
        {
            if (hasGaps)
                Close(isLent ? new T[items.Length] : items);
            isLent = true;
            return items.AsSpan(0, count);
        }
    }

    public void Add(Component component)
    {
        // Appending never disturbs a lent span; only moving items does.
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        items[count++] = (T)component;
    }

    /// It is marked as destroyed by now. The gap is closed once for all that go together.
    public void Remove(Component component)
    {
        if (!hasGaps)
            IRegistry.WithGaps.Add(this);
        hasGaps = true;
    }

    void IRegistry.Close()
    {
        isLent = false;
        Close(items);
    }

    void Close(T[] to)
    {
        var kept = 0;
        for (var i = 0; i < count; i++)
            if (!items[i].IsDestroyed)
                to[kept++] = items[i];
        if (to == items)
            Array.Clear(items, kept, count - kept);
        items = to;
        count = kept;
        hasGaps = false;
        isLent = false;
    }
}

/// The living components of a type, for loops that would otherwise search the tree.
public static class Live
{
    public static ReadOnlySpan<T> All<T>()
        where T : Component => Registry<T>.Instance.Items;

    /// The first living one, or null.
    public static T? First<T>()
        where T : Component => Registry<T>.Instance.Items is { Length: > 0 } items ? items[0] : null;
}
