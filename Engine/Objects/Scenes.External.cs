using System.IO.Hashing;
using System.Text;

namespace Harrowdeep.Engine;

/// Scenes that come in bundles. Peers name a scene by the hash of its path, so both sides agree without having it built in.
public static partial class Scenes
{
    static readonly List<ExternalScene> external = [];

    sealed record ExternalScene(uint Hash, string Path, Action Build);

    /// Makes a scene of a bundle known. The same path again takes the place of the earlier one.
    public static void RegisterExternalScene(string? scenePath, Action build)
    {
        if (string.IsNullOrEmpty(scenePath))
            return;
        var scene = new ExternalScene(HashOfPath(scenePath), scenePath, build);
        var at = external.FindIndex(s => s.Hash == scene.Hash);
        if (at < 0)
            external.Add(scene);
        else
            external[at] = scene;
    }

    /// The hash that peers send for a scene given by its path or its bare name.
    public static uint HashOf(string nameOrPath) =>
        builders.ContainsKey(nameOrPath) ? HashOfPath(nameOrPath) : (FindExternal(nameOrPath) ?? throw Unknown(nameOrPath)).Hash;

    /// The path of the scene that a peer named by its hash.
    public static string PathOf(uint hash) =>
        builders.Keys.FirstOrDefault(name => HashOfPath(name) == hash)
        ?? external.Find(s => s.Hash == hash)?.Path
        ?? throw Unknown($"{hash:x8}");

    /// "Scenes/Boot.scene" is named "Boot".
    static string NameOf(string path)
    {
        var name = path[(path.LastIndexOf('/') + 1)..];
        return name.LastIndexOf('.') is >= 0 and var dot ? name[..dot] : name;
    }

    static ExternalScene? FindExternal(string nameOrPath) => external.Find(s => s.Path == nameOrPath || NameOf(s.Path) == nameOrPath);

    static uint HashOfPath(string path) => XxHash32.HashToUInt32(Encoding.UTF8.GetBytes(path));

    static ArgumentException Unknown(string scene) => new($"There is no scene \"{scene}\"");
}
