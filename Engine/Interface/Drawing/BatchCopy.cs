/*
 * Keeps one vertex array and one buffer, which Bind refills only when the batch's Version differs
 * from the one last sent. The constructor records the layout in the array, so later binding the
 * array is enough to draw. The index buffer belongs to the caller, and Free leaves it alone.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// A batch's quads on the graphics device.
sealed unsafe class BatchCopy
{
    readonly uint array,
        buffer;
    int version;
    nuint room;

    public BatchCopy(uint indices)
    {
        var gl = Window.Gl;
        (array, buffer) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        for (uint i = 0; i < 3; i++)
            gl.EnableVertexAttribArray(i);
        // Offsets 0, 8 and 12 must match the fields of InkVertex. Texel parts arrive as plain
        // numbers, colour bytes as 0 to 1.
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, InkVertex.Size, null);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.UnsignedShort, false, InkVertex.Size, (void*)8);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, InkVertex.Size, (void*)12);
    }

    /// Ready to draw; sends what changed.
    public void Bind(Batch batch)
    {
        var gl = Window.Gl;
        gl.BindVertexArray(array);
        if (version == batch.Version)
            return;
        version = batch.Version;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        // 100 quads of four 16-byte corners need 6400 bytes and get room for 8000, kept until a
        // batch needs more than that or less than 2000.
        var size = (nuint)(batch.Count * 4 * InkVertex.Size);
        // New storage each time: the device may still read the last frame's.
        if (size > room || size < room / 4)
            room = size + size / 4;
        gl.BufferData(BufferTargetARB.ArrayBuffer, room, null, BufferUsageARB.StreamDraw);
        fixed (InkVertex* from = batch.Vertices)
            gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, size, from);
    }

    public void Free()
    {
        if (!Window.IsOpen)
            return;
        Window.Gl.DeleteVertexArray(array);
        Window.Gl.DeleteBuffer(buffer);
    }
}
