using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Three rows that place a point in the world, and twelve numbers that the shader names.
[StructLayout(LayoutKind.Sequential)]
struct Instance
{
    public Vector4 X,
        Y,
        Z;
    public Vector4 More0,
        More1,
        More2;

    public void Place(in Matrix4x4 m)
    {
        X = new(m.M11, m.M21, m.M31, m.M41);
        Y = new(m.M12, m.M22, m.M32, m.M42);
        Z = new(m.M13, m.M23, m.M33, m.M43);
    }
}

/// All instances of one pass, sent to the device in one go.
sealed unsafe class InstanceBuffer
{
    public const int Stride = 96;

    Instance[] items = new Instance[1024];
    uint id;

    public uint Id => id;
    public int Count { get; private set; }

    public void Clear() => Count = 0;

    public ref Instance Add()
    {
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        return ref items[Count++];
    }

    public void Send()
    {
        var gl = Device.Gl;
        if (id == 0)
            id = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, id);
        fixed (Instance* from = items)
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(Math.Max(1, Count) * Stride), from, BufferUsageARB.StreamDraw);
    }
}
