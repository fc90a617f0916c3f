namespace Harrowdeep.Starter;

/// The files of the release in use.
public sealed partial class StarterBoot
{
    static readonly Dictionary<string, Bundle> bundles = [];

    static string Streaming(string rel) => Path.Combine(Folders.Data, "hot", rel);

    static HotManifest ReadBaseline()
    {
        var text = ReadStreamingText("hot.json");
        return (text == null ? null : Json.Read<HotManifest>(text))
            ?? throw new StartException($"this app has no game files ({Streaming("hot.json")})");
    }

    /// A file of the shipped "hot" folder, or null when it can't be read.
    static byte[]? ReadStreamingBytes(string rel)
    {
        var path = Streaming(rel);
        try { return File.Exists(path) ? File.ReadAllBytes(path) : null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Starter: {path} can't be read: {e.Message}");
            return null;
        }
    }

    static string? ReadStreamingText(string rel) =>
        ReadStreamingBytes(rel) is { } bytes ? System.Text.Encoding.UTF8.GetString(bytes) : null;

    /// Each bundle is opened once in a process, also over several tries; null when it is missing or damaged.
    static Bundle? LoadBundle(string name)
    {
        if (bundles.TryGetValue(name, out var known)) return known;
        var path = Streaming(name);
        if (!File.Exists(path)) return null;
        try { return bundles[name] = Bundle.Open(path); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"Starter: {path} can't be used: {e.Message}");
            return null;
        }
    }

    /// The scenes of a release come in bundles of their own.
    void RegisterScenes(System.Reflection.Assembly module)
    {
        foreach (var file in baseline.files.Where(f => f.name.StartsWith("scene_", StringComparison.Ordinal)))
        {
            var bundle = LoadBundle(file.name) ?? throw new StartException($"a game scene is missing: {file.name}");
            foreach (var scene in bundle.Keys.Select(bundle.Load<SceneRecord>).OfType<SceneRecord>())
                Scenes.RegisterExternalScene(scene.path, Builder(module, scene));
        }
    }
}
