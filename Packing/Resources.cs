using System.Text;

namespace Harrowdeep.Packing;

/// The bundle "res" of a packed game, and the content sets beside it.
sealed class Resources(string built)
{
    const string Gallery = "gallery/";

    /// With an address the sets become files of their own; without one everything stays in "res".
    public void Write(string res, string? setsFolder, IReadOnlyDictionary<string, byte[]> texts)
    {
        using var all = Bundle.Open(built);
        var table = Json.Read<SetTable>(all.Load<TextAsset>(Bundle.KeyOf(SetTable.Resource))?.Text)
            ?? throw new PackingException("The table of sets is missing.");
        var own = texts.ToDictionary(t => Bundle.KeyOf(t.Key), t => t.Value);
        var rest = new BundleWriter();
        var sets = new SortedDictionary<string, BundleWriter>(StringComparer.Ordinal);
        foreach (var key in all.Keys)
        {
            if (key == HotManifest.ResourceIndex || own.ContainsKey(key) || key.StartsWith(Gallery, StringComparison.Ordinal))
                continue;
            var set = setsFolder == null ? null : table.Of(key);
            if (set != null && !sets.ContainsKey(set))
                sets[set] = new BundleWriter();
            (set == null ? rest : sets[set]).Copy(all, key, key);
        }
        foreach (var (key, text) in own)
            rest.Add(key, "text", text);
        rest.Add(HotManifest.ResourceIndex, "text", Encoding.UTF8.GetBytes(string.Join('\n', rest.Keys)));
        rest.Write(res);
        foreach (var (name, set) in sets)
            set.Write(Path.Combine(setsFolder!, name));
    }
}
