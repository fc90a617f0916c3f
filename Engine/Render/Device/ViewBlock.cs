/*
 * Holds what shaders read about one view and copies the whole struct as raw bytes into a uniform
 * buffer. That buffer is static, so each Send replaces what the last one left, for whichever view
 * it was. The order and size of the fields are the layout on the device: a change here needs the
 * same change in the shaders' block.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// What every shader knows of the camera and the light; laid out as the block "View" in the piece "view".
[StructLayout(LayoutKind.Sequential)]
struct ViewBlock
{
    public const uint Binding = 0;
    public const int MostLights = 16;

    public Matrix4x4 ViewProjection,
        View,
        SunView,
        FromEye;
    public Vector4 Eye,
        Size,
        Sun,
        SunLight,
        Sky,
        Equator,
        Ground,
        Zenith,
        Horizon,
        Haze,
        HazeRange,
        Right,
        Up,
        More;
    public LightPlaces LightPlaces;
    public LightColours LightColours;

    static uint id;

    public readonly unsafe void Send()
    {
        var gl = Device.Gl;
        if (id == 0)
            id = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.UniformBuffer, id);
        fixed (ViewBlock* from = &this)
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(ViewBlock), from, BufferUsageARB.StreamDraw);
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, Binding, id);
    }
}

/// <summary>
/// An inline array keeps its 16 vectors, 256 bytes, within the struct; an ordinary array would
/// leave only a reference there to be sent.
/// </summary>
[InlineArray(ViewBlock.MostLights)]
struct LightPlaces
{
    Vector4 first;
}

[InlineArray(ViewBlock.MostLights)]
struct LightColours
{
    Vector4 first;
}
