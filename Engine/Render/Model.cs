using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Harrowdeep.Engine;

/// A piece of art as bundles hold it: a tree of named places, some with meshes, some only to be found by their names.
/// Copies share meshes and materials, so many of them cost few draw calls.
public sealed class Model
{
    const int Format = 3;

    /// One place of the tree. Parent is the number of an earlier one, or -1.
    public sealed record Node(string Name, int Parent = -1)
    {
        public Vector3 Position;
        public Quaternion Rotation = Quaternion.Identity;
        public Vector3 Scale = Vector3.One;

        /// Nearest first, each from so many metres on.
        public (float From, Mesh Mesh)[] Levels = [];

        /// One for each part of the mesh: a shader's name, then values: "Harrowdeep/Land; _Gloss 0.3; _BaseColor 1 1 1 1".
        public string[] Materials = [];

        /// Many copies instead of one.
        public Scatter.Place[] Places = [];
        public bool CastsShadows = true;

        /// Waits until somebody shows it, like the broken form of a part.
        public bool IsHidden;
        public float ShadowFall = 1;
    }

    static readonly Dictionary<string, Material> materials = [];

    readonly Node[] nodes;

    public Model(params Node[] nodes) => this.nodes = nodes;

    public IReadOnlyList<Node> Nodes => nodes;

    /// An object with all of it, under a parent or at the root.
    public SceneObject Place(string name, SceneObject? parent = null, Vector3 position = default)
    {
        var root = new SceneObject(name, parent, position);
        var made = new SceneObject[nodes.Length];
        for (var i = 0; i < nodes.Length; i++)
            made[i] = Place(nodes[i], nodes[i].Parent < 0 ? root : made[nodes[i].Parent]);
        return root;
    }

    /// An object with one visible top piece alone, for a server that only measures it.
    public SceneObject PlaceOnly(string piece, string name, SceneObject parent)
    {
        var root = new SceneObject(name, parent);
        foreach (var node in nodes)
            if (node is { Parent: < 0, IsHidden: false } && node.Name.Contains(piece, StringComparison.OrdinalIgnoreCase))
                Place(node, root);
        return root;
    }

    static SceneObject Place(Node node, SceneObject parent)
    {
        var at = new SceneObject(node.Name, parent, node.Position)
        {
            LocalRotation = node.Rotation,
            LocalScale = node.Scale,
            Active = !node.IsHidden,
        };
        if (node.Levels.Length == 0)
            return at;
        Renderer renderer;
        if (node.Places.Length > 0)
        {
            var scatter = at.Add<Scatter>();
            scatter.Levels = node.Levels;
            scatter.Set(node.Places);
            renderer = scatter;
        }
        else
        {
            var single = at.Add<MeshRenderer>();
            single.Mesh = node.Levels[0].Mesh;
            single.Levels = node.Levels.Length > 1 ? node.Levels : [];
            renderer = single;
        }
        renderer.Materials = [.. node.Materials.Select(MaterialOf)];
        (renderer.CastsShadows, renderer.ShadowFall) = (node.CastsShadows, node.ShadowFall);
        return at;
    }

    /// The shared material of a description.
    public static Material MaterialOf(string description)
    {
        if (materials.TryGetValue(description, out var known) && known)
            return known;
        var parts = description.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var material = materials[description] = new Material(parts[0]);
        foreach (var part in parts[1..])
        {
            var words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            material.Set(words[0], Shader.Values(words.AsSpan(1)));
        }
        return material;
    }

    public byte[] Write()
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory, Encoding.UTF8);
        var meshes = nodes.SelectMany(static n => n.Levels).Select(static l => l.Mesh).Distinct().ToList();
        var painted = nodes
            .Where(static n => n.Materials.Length > 0)
            .SelectMany(static n => n.Levels)
            .Select(static l => l.Mesh)
            .ToHashSet();
        writer.Write(Format);
        writer.Write(meshes.Count);
        foreach (var mesh in meshes)
        {
            var data = mesh.Write();
            writer.Write(painted.Contains(mesh));
            writer.Write(data.Length);
            writer.Write(data);
        }
        writer.Write(nodes.Length);
        foreach (var node in nodes)
        {
            writer.Write(node.Name);
            writer.Write(node.Parent);
            writer.Write(MemoryMarshal.AsBytes([node.Position, node.Scale]));
            writer.Write(MemoryMarshal.AsBytes([node.Rotation]));
            writer.Write(node.Levels.Length);
            foreach (var (from, mesh) in node.Levels)
            {
                writer.Write(from);
                writer.Write(meshes.IndexOf(mesh));
            }
            writer.Write(node.Materials.Length);
            foreach (var material in node.Materials)
                writer.Write(material);
            writer.Write(node.Places.Length);
            writer.Write(MemoryMarshal.AsBytes(node.Places.AsSpan()));
            writer.Write(node.CastsShadows);
            writer.Write(node.IsHidden);
            writer.Write(node.ShadowFall);
        }
        writer.Flush();
        return memory.ToArray();
    }

    public static Model Read(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data), Encoding.UTF8);
        if (reader.ReadInt32() != Format)
            throw new InvalidDataException("A model of another format: build the content anew");
        var meshes = new Mesh[reader.ReadInt32()];
        for (var i = 0; i < meshes.Length; i++)
            meshes[i] = ReadMesh(reader);
        var nodes = new Node[reader.ReadInt32()];
        for (var i = 0; i < nodes.Length; i++)
        {
            var node = nodes[i] = new Node(reader.ReadString(), reader.ReadInt32());
            Read(reader, ref node.Position);
            Read(reader, ref node.Scale);
            Read(reader, ref node.Rotation);
            node.Levels = new (float, Mesh)[reader.ReadInt32()];
            foreach (ref var level in node.Levels.AsSpan())
                level = (reader.ReadSingle(), meshes[reader.ReadInt32()]);
            node.Materials = new string[reader.ReadInt32()];
            foreach (ref var material in node.Materials.AsSpan())
                material = reader.ReadString();
            node.Places = new Scatter.Place[reader.ReadInt32()];
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(node.Places.AsSpan()));
            // Woods are there to be seen only.
            if (App.Headless && node.Places.Length > 0)
                (node.Levels, node.Places) = ([], []);
            (node.CastsShadows, node.IsHidden, node.ShadowFall) = (reader.ReadBoolean(), reader.ReadBoolean(), reader.ReadSingle());
        }
        return new Model(nodes);
    }

    /// Nobody sees a headless process's meshes. What no node paints is there to be met, and keeps its corners everywhere.
    static Mesh ReadMesh(BinaryReader reader)
    {
        var isPainted = reader.ReadBoolean();
        var length = reader.ReadInt32();
        var end = reader.BaseStream.Position + length;
        var mesh = isPainted && App.Headless ? Mesh.ReadOutline(reader) : Mesh.Read(reader);
        reader.BaseStream.Position = end;
        if (!isPainted)
            mesh.PrepareForRays();
        return mesh;
    }

    static void Read<T>(BinaryReader reader, ref T value)
        where T : unmanaged => reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(new Span<T>(ref value)));
}
