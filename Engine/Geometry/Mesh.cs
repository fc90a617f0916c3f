using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Harrowdeep.Engine;

/// One corner of a surface, as the graphics device takes it.
/// Colour is sRGB with ambient occlusion in A. Paint is material id, gloss, glow and flex (see the shaders).
/// Uv is in metres for painted surfaces, 0 to 1 for textured ones.
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct Vertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Rgba Colour;
    public Rgba Paint;
    public Vector2 Uv;

    /// A second pair: flex map of sails and pennants, part number, or whatever the shader asks for.
    public Vector2 Uv2;
}

[StructLayout(LayoutKind.Sequential)]
public readonly record struct Rgba(byte R, byte G, byte B, byte A = 255)
{
    public static Rgba Hex(uint rgb, byte a = 255) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb, a);

    public Vector4 Vector => new Vector4(R, G, B, A) / 255;
}

/// A stretch of a mesh's triangles: a sub-mesh with a material of its own, or a named part of a ship.
public readonly record struct MeshRange(string Name, int Start, int Count);

/// Moves of all vertices towards another shape, mixed in by weight.
public sealed record MorphTarget(string Name, Vector3[] Moves);

/// A surface in memory, readable everywhere; the graphics device takes its copy when it first draws it.
public sealed class Mesh : Thing
{
    const int Format = 3;

    public Mesh(string name, Vertex[] vertices, int[] triangles)
    {
        Name = name;
        Vertices = vertices;
        Triangles = triangles;
        Parts = [new MeshRange("", 0, triangles.Length)];
        Changed();
    }

    public string Name { get; set; }
    public Vertex[] Vertices { get; private set; }

    /// Three indices a triangle, clockwise seen from its front.
    public int[] Triangles { get; private set; }
    public MeshRange[] Parts { get; set; }
    public MorphTarget[] Morphs { get; set; } = [];
    public Bounds Bounds { get; private set; }

    /// Counts up with every change, so that copies elsewhere know when they are stale.
    public int Version { get; private set; }

    Task<MeshTree>? tree;

    /// For rays and overlaps; made when first asked for, unless it was prepared.
    internal MeshTree Tree
    {
        get
        {
            if (tree?.Result.Version != Version)
                tree = Task.FromResult(new MeshTree(this));
            return tree.Result;
        }
    }

    /// Grows the tree beside the frames: the first ray that meets a whole island would hold one up.
    internal void PrepareForRays() => tree = Task.Run(() => new MeshTree(this));

    /// What the graphics device keeps of it; it frees that when this mesh is gone.
    internal object? DeviceCopy;

    /// Call after writing into Vertices.
    public void Changed()
    {
        var bounds = Bounds.None;
        foreach (ref readonly var vertex in Vertices.AsSpan())
            bounds = bounds.With(vertex.Position);
        Bounds = bounds;
        Version++;
    }

    public void Replace(Vertex[] vertices, int[] triangles)
    {
        Vertices = vertices;
        Triangles = triangles;
        Parts = [new MeshRange("", 0, triangles.Length)];
        Changed();
    }

    /// An own copy, to be bent at run time.
    public Mesh Copy() => new(Name, (Vertex[])Vertices.Clone(), (int[])Triangles.Clone()) { Parts = Parts, Morphs = Morphs };

    public void Destroy() => IsDestroyed = true;

    public byte[] Write()
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory, Encoding.UTF8);
        writer.Write(Format);
        writer.Write(Name);
        writer.Write(MemoryMarshal.AsBytes([Bounds]));
        writer.Write(Parts.Length);
        foreach (var part in Parts)
        {
            writer.Write(part.Name);
            writer.Write(part.Start);
            writer.Write(part.Count);
        }
        writer.Write(Vertices.Length);
        writer.Write(Triangles.Length);
        writer.Write(Turned(MemoryMarshal.AsBytes(Vertices.AsSpan()), Vertices.Length));
        var steps = new int[Triangles.Length];
        for (var i = 0; i < steps.Length; i++)
            steps[i] = Triangles[i] - (i > 0 ? Triangles[i - 1] : 0);
        writer.Write(Turned(MemoryMarshal.AsBytes(steps.AsSpan()), steps.Length));
        writer.Write(Morphs.Length);
        foreach (var morph in Morphs)
        {
            writer.Write(morph.Name);
            writer.Write(MemoryMarshal.AsBytes(morph.Moves.AsSpan()));
        }
        writer.Flush();
        return memory.ToArray();
    }

    public static Mesh Read(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data), Encoding.UTF8);
        return Read(reader);
    }

    internal static Mesh Read(BinaryReader reader)
    {
        var mesh = ReadOutline(reader);
        mesh.Vertices = new Vertex[reader.ReadInt32()];
        mesh.Triangles = new int[reader.ReadInt32()];
        ReadTurned(reader, MemoryMarshal.AsBytes(mesh.Vertices.AsSpan()), mesh.Vertices.Length);
        ReadTurned(reader, MemoryMarshal.AsBytes(mesh.Triangles.AsSpan()), mesh.Triangles.Length);
        for (var i = 1; i < mesh.Triangles.Length; i++)
            mesh.Triangles[i] += mesh.Triangles[i - 1];
        mesh.Morphs = new MorphTarget[reader.ReadInt32()];
        for (var i = 0; i < mesh.Morphs.Length; i++)
        {
            var morph = mesh.Morphs[i] = new MorphTarget(reader.ReadString(), new Vector3[mesh.Vertices.Length]);
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(morph.Moves.AsSpan()));
        }
        return mesh;
    }

    /// Without corners and triangles: a process that never draws it needs to know its parts and how large it is.
    internal static Mesh ReadOutline(BinaryReader reader)
    {
        if (reader.ReadInt32() != Format)
            throw new InvalidDataException("A mesh of another format: build the content anew");
        var mesh = new Mesh(reader.ReadString(), [], []);
        var bounds = new Bounds[1];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(bounds.AsSpan()));
        mesh.Bounds = bounds[0];
        mesh.Parts = new MeshRange[reader.ReadInt32()];
        for (var i = 0; i < mesh.Parts.Length; i++)
            mesh.Parts[i] = new MeshRange(reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
        return mesh;
    }

    /// A table's rows as its columns: the same bytes of all vertices side by side pack much tighter.
    static byte[] Turned(ReadOnlySpan<byte> table, int rows)
    {
        var turned = new byte[table.Length];
        var columns = rows > 0 ? table.Length / rows : 0;
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
            turned[column * rows + row] = table[row * columns + column];
        return turned;
    }

    static void ReadTurned(BinaryReader reader, Span<byte> table, int rows)
    {
        var turned = reader.ReadBytes(table.Length);
        var columns = rows > 0 ? table.Length / rows : 0;
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
            table[row * columns + column] = turned[column * rows + row];
    }
}
