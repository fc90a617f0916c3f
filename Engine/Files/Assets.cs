using System.Text;

namespace Harrowdeep.Engine;

/// The kinds of assets a bundle may hold, each with its reader. Packages of the engine and the game add theirs.
public static class Assets
{
    static readonly Dictionary<string, (Type Type, Func<string, byte[], object> Read)> kinds = [];

    static Assets()
    {
        Register("text", static (key, data) => new TextAsset(key, data));
        Register("sound", AudioClip.Read);
        Register("mesh", static (_, data) => Mesh.Read(data));
        Register("model", static (_, data) => Model.Read(data));
        Register("texture", static (key, data) => Texture.Read(key, data));
        Register("font", static (key, data) => new Font(key, data));
        Register("icon", static (key, data) => new Sprite(key, Encoding.UTF8.GetString(data)));
        Register("shader", static (_, data) => new Shader(Encoding.UTF8.GetString(data)));
        Register("scene", static (_, data) => Json.Read<SceneRecord>(data) ?? throw new InvalidDataException("An empty scene record"));
    }

    public static void Register<T>(string kind, Func<string, byte[], T> read)
        where T : class => kinds[kind] = (typeof(T), read);

    /// Whether assets of this kind are of that type: asked before reading, so that a server never decodes a picture.
    internal static bool Is<T>(string kind) => Known(kind).Type.IsAssignableTo(typeof(T));

    internal static object Read(string kind, string key, byte[] data) => Known(kind).Read(key, data);

    static (Type Type, Func<string, byte[], object> Read) Known(string kind) =>
        kinds.TryGetValue(kind, out var known) ? known : throw new InvalidDataException($"No reader for assets of the kind \"{kind}\"");
}

/// A text or any other bytes that game code reads itself.
public sealed class TextAsset(string name, byte[] bytes)
{
    string? text;

    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
    public string Text => text ??= Encoding.UTF8.GetString(Bytes);
}
