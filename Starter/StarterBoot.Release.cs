using System.Diagnostics;

namespace Harrowdeep.Starter;

/// The files of the release in use.
public sealed partial class StarterBoot
{
    static readonly Dictionary<string, Bundle> bundles = [];

    /// The version whose module this process has loaded: it can't be unloaded again.
    static string? loaded;

    static HotManifest ReadBaseline()
    {
        var text = ReadStreamingBytes(HotManifest.File);
        return (text == null ? null : Json.Read<HotManifest>(text))
            ?? throw new StartException($"this app has no game files ({ReleaseInUse.Shipped(HotManifest.File)})");
    }

    /// A file of the shipped "hot" folder, or null when it can't be read.
    static byte[]? ReadStreamingBytes(string rel)
    {
        var path = ReleaseInUse.Shipped(rel);
        try
        {
            return File.Exists(path) ? HeldFile.ReadBytes(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Starter: {path} can't be read: {e.Message}");
            return null;
        }
    }

    /// Each bundle is opened once in a process, also over several tries; null when it is missing or damaged.
    static Bundle? LoadBundle(ReleaseInUse release, string name)
    {
        if (bundles.TryGetValue(name, out var known))
            return known;
        if (release.Open(name) is not { } file)
            return null;
        try
        {
            return bundles[name] = Bundle.Open(name, file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"Starter: {name} can't be used: {e.Message}");
            return null;
        }
    }

    /// The scenes of a release come in bundles of their own.
    static void RegisterScenes(ReleaseInUse release, System.Reflection.Assembly module)
    {
        foreach (var file in release.List.files.Where(f => f.name.StartsWith(HotManifest.ScenePrefix, StringComparison.Ordinal)))
        {
            var bundle = LoadBundle(release, file.name) ?? throw new StartException($"a game scene is missing: {file.name}");
            foreach (var scene in bundle.Keys.Select(bundle.Load<SceneRecord>).OfType<SceneRecord>())
                Scenes.RegisterExternalScene(scene.path, Builder(module, scene));
        }
    }

    /// An earlier try has loaded another release's code: only a new process can play this one.
    static void StartAnew(string version)
    {
        Log.Info($"Starter: starting anew for release {version}");
        Process.Start(new ProcessStartInfo(Environment.ProcessPath!, CommandLine.All.Skip(1)))?.Dispose();
        App.Quit();
    }
}
