namespace Harrowdeep.Content;

/// What a step hands over. Several threads may add.
public sealed class Output
{
    readonly BundleWriter writer = new();

    internal int Count { get; private set; }

    /// Packs an asset under a path as the game asks for it ("Fonts/Cinzel"); its kind says how it is read.
    public void Add(string path, string kind, byte[] data, string bundle = HotManifest.Resources)
    {
        lock (writer)
        {
            writer.Add($"{bundle}:{Bundle.KeyOf(path)}", kind, data);
            Count++;
        }
    }

    public void Add(string path, Mesh mesh) => Add(path, "mesh", mesh.Write());

    internal void Write(string file) => writer.Write(file);
}
