using System.Text;

namespace Harrowdeep.Engine;

/// The kinds of assets a bundle may hold, each with its reader. Packages of the engine and the game add theirs.
public static class Assets
{
    static readonly Dictionary<string, Func<string, byte[], object>> readers = new()
    {
        ["text"] = static (key, data) => new TextAsset(key, data),
        ["mesh"] = static (_, data) => Mesh.Read(data),
        ["model"] = static (_, data) => Model.Read(data),
        ["texture"] = static (key, data) => Texture.Read(key, data),
        ["shader"] = static (_, data) => new Shader(Encoding.UTF8.GetString(data)),
    };

    public static void Register(string kind, Func<string, byte[], object> read) => readers[kind] = read;

    internal static object Read(string kind, string key, byte[] data) =>
        readers.TryGetValue(kind, out var read) ? read(key, data) : throw new InvalidDataException($"\"{key}\" is of the unknown kind \"{kind}\"");
}

/// A text or any other bytes that game code reads itself.
public sealed class TextAsset(string name, byte[] bytes)
{
    string? text;

    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
    public string Text => text ??= Encoding.UTF8.GetString(Bytes);
}
