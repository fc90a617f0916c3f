/*
 * Uploads a mesh's vertices and triangles and records how shaders read them. Of is the way in: it
 * makes the copy on first use and uploads again when the mesh's version has moved on. Bind then
 * points the instance inputs at a stretch of a separate buffer, so it comes after Of and before
 * the draw call. The vertex array remembers both the layout and the triangle buffer, which is why
 * it is bound before either is touched.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// A mesh's copy on the graphics device.
sealed unsafe class DeviceMesh : Device.Copy
{
    /// Where the instance's values begin among the vertex inputs; three rows of its place, then three more.
    const uint FirstInstanceInput = 6;

    /// <summary>
    /// Offsets are bytes within one Vertex, and the last input ends at byte 48. They must follow
    /// the layout of that struct, or the shaders read shifted values.
    /// </summary>
    static readonly (int Floats, VertexAttribPointerType Type, int Offset)[] inputs =
    [
        (3, VertexAttribPointerType.Float, 0),
        (3, VertexAttribPointerType.Float, 12),
        (4, VertexAttribPointerType.UnsignedByte, 24),
        (4, VertexAttribPointerType.UnsignedByte, 28),
        (2, VertexAttribPointerType.Float, 32),
        (2, VertexAttribPointerType.Float, 40),
    ];

    readonly uint inputsId = Device.Gl.GenVertexArray();
    readonly uint verticesId = Device.Gl.GenBuffer(),
        trianglesId = Device.Gl.GenBuffer();
    /// <summary>
    /// Version 0 stands for nothing uploaded yet; vertexRoom is the vertex count the buffer was
    /// last sized for.
    /// </summary>
    int version,
        vertexRoom;
    int[]? triangles;

    DeviceMesh(Mesh owner)
        : base(owner) => Device.Keep(this);

    public static DeviceMesh Of(Mesh mesh)
    {
        var copy = (DeviceMesh)(mesh.DeviceCopy ??= new DeviceMesh(mesh));
        if (copy.version != mesh.Version)
            copy.Update(mesh);
        return copy;
    }

    /// Ready to draw with the instances that start at this byte of the bound instance buffer.
    public void Bind(uint instances, int firstByte)
    {
        var gl = Device.Gl;
        gl.BindVertexArray(inputsId);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instances);
        // Each input is one row of four floats, 16 bytes: input 8, with i at 2, starts at
        // firstByte + 32. The pointers are set at each call because the first instance moves.
        for (uint i = 0; i < 6; i++)
            gl.VertexAttribPointer(
                FirstInstanceInput + i,
                4,
                VertexAttribPointerType.Float,
                false,
                InstanceBuffer.Stride,
                (void*)(firstByte + i * 16)
            );
    }

    public override void Free()
    {
        Device.Gl.DeleteVertexArray(inputsId);
        Device.Gl.DeleteBuffer(verticesId);
        Device.Gl.DeleteBuffer(trianglesId);
    }

    void Update(Mesh mesh)
    {
        var gl = Device.Gl;
        gl.BindVertexArray(inputsId);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, verticesId);
        if (vertexRoom != mesh.Vertices.Length || version == 0)
        {
            vertexRoom = mesh.Vertices.Length;
            gl.BufferData<Vertex>(
                BufferTargetARB.ArrayBuffer,
                mesh.Vertices,
                version == 0 ? BufferUsageARB.StaticDraw : BufferUsageARB.DynamicDraw
            );
        }
        else
            gl.BufferSubData<Vertex>(BufferTargetARB.ArrayBuffer, 0, mesh.Vertices);
        if (version == 0)
            Describe(gl);
        // Compared by reference: triangles changed inside the same array are not sent, a new array
        // is.
        if (triangles != mesh.Triangles)
        {
            triangles = mesh.Triangles;
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, trianglesId);
            gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, triangles, BufferUsageARB.StaticDraw);
        }
        version = mesh.Version;
    }

    static void Describe(GL gl)
    {
        for (uint i = 0; i < inputs.Length; i++)
        {
            var (floats, type, offset) = inputs[i];
            // Paint stays in whole numbers, the colour runs from 0 to 1.
            gl.VertexAttribPointer(i, floats, type, i == 2, (uint)sizeof(Vertex), (void*)offset);
            gl.EnableVertexAttribArray(i);
        }
        for (var i = FirstInstanceInput; i < FirstInstanceInput + 6; i++)
        {
            gl.EnableVertexAttribArray(i);
            gl.VertexAttribDivisor(i, 1);
        }
    }
}
