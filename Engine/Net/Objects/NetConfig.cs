using System.Text;

namespace Harrowdeep.Engine;

/// What both ends must have in common before they can talk: tick rate, the form of poses, templates, component types with values and calls.
public static class NetConfig
{
    public const int TickRate = 30;

    static readonly List<NetType> types = [NetPose.Shared];
    static readonly List<NetTemplate> templates = [];
    static bool isStale = true;
    static ulong hash;

    /// Peers with another hash would misread each other.
    public static ulong Hash
    {
        get
        {
            Settle();
            return hash;
        }
    }

    /// In the order of their numbers.
    internal static IReadOnlyList<NetType> Types
    {
        get
        {
            Settle();
            return types;
        }
    }

    /// Called by generated code when an assembly loads.
    public static void Add(NetType type) => Put(types, type, type.Name, static t => t.Name);

    internal static void Add(NetTemplate template) => Put(templates, template, template.Name, static t => t.Name);

    internal static uint NumberOf(NetType type)
    {
        Settle();
        return type.Number;
    }

    internal static uint NumberOf(NetTemplate template)
    {
        Settle();
        return template.Number;
    }

    internal static NetTemplate? Template(uint number)
    {
        Settle();
        return number < templates.Count ? templates[(int)number] : null;
    }

    internal static NetTemplate? Template(string name) => templates.Find(t => t.Name == name);

    static void Put<T>(List<T> list, T item, string name, Func<T, string> nameOf)
    {
        list.RemoveAll(other => nameOf(other) == name);
        list.Add(item);
        isStale = true;
    }

    /// Numbers follow the names, so that the order of registration does not matter.
    static void Settle()
    {
        if (!isStale)
            return;
        isStale = false;
        types.Sort(static (a, b) => string.CompareOrdinal(a.Name, b.Name));
        templates.Sort(static (a, b) => string.CompareOrdinal(a.Name, b.Name));
        for (var i = 0; i < types.Count; i++)
            types[i].Number = (uint)i;
        for (var i = 0; i < templates.Count; i++)
            templates[i].Number = (uint)i;
        hash = Fold(Describe());
    }

    static string Describe()
    {
        var text = new StringBuilder($"tick {TickRate}\nposes {PackedPose.Specimen()}\nclock with time of day\n");
        foreach (var template in templates)
            text.Append($"template {template.Name}\n");
        foreach (var type in types)
        {
            text.Append($"type {type.Name}\n");
            foreach (var value in type.Values)
                text.Append($"value {value.Signature} {value.IsOwnerOnly}\n");
            foreach (var call in type.ServerCalls)
                text.Append($"server {call.Signature}\n");
            foreach (var call in type.ClientCalls)
                text.Append($"client {call.Signature}\n");
        }
        return text.ToString();
    }

    /// FNV-1a over the UTF-8 bytes.
    static ulong Fold(string text)
    {
        var sum = 14695981039346656037;
        foreach (var part in Encoding.UTF8.GetBytes(text))
            sum = (sum ^ part) * 1099511628211;
        return sum;
    }
}
