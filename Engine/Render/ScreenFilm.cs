using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Copies of the finished picture in a size of their own, top row first and four bytes a pixel. The device hands them over
/// some frames later, so that no frame waits for it.
public sealed unsafe class ScreenFilm(int width, int height) : IDisposable
{
    public delegate void Developed(ReadOnlySpan<byte> pixels);

    readonly record struct Shot(uint Buffer, nint Fence, Developed Done);

    readonly RenderTarget frame = new("Film", width, height) { HasDepth = false };
    readonly Queue<Shot> shots = [];
    readonly Stack<uint> buffers = [];

    static GL Gl => Device.Gl;
    nuint Size => (nuint)(width * height * 4);

    /// Takes what the screen shows now; call it at the end of a frame.
    public void Take(Developed done)
    {
        var (from, to) = (DeviceTarget.Of(Screen.Target).Plain, DeviceTarget.Of(frame).Plain);
        Gl.Disable(EnableCap.ScissorTest);
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        // The device counts rows from below: upside down here is upright for everybody else.
        Gl.BlitFramebuffer(
            0,
            0,
            Screen.Width,
            Screen.Height,
            0,
            height,
            width,
            0,
            ClearBufferMask.ColorBufferBit,
            BlitFramebufferFilter.Linear
        );
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, to);
        var buffer = buffers.TryPop(out var used) ? used : MakeBuffer();
        Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        shots.Enqueue(new Shot(buffer, Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None), done));
    }

    /// Hands over what is ready, in its order.
    public void Develop() => Develop(0);

    /// Waits for everything that was taken.
    public void Finish() => Develop(1_000_000_000);

    public void Dispose()
    {
        Finish();
        while (buffers.TryPop(out var buffer))
            Gl.DeleteBuffer(buffer);
        frame.Destroy();
    }

    void Develop(ulong patienceNs)
    {
        while (shots.TryPeek(out var shot))
        {
            if (Gl.ClientWaitSync(shot.Fence, SyncObjectMask.Bit, patienceNs) == GLEnum.TimeoutExpired)
                return;
            shots.Dequeue();
            Gl.DeleteSync(shot.Fence);
            Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, shot.Buffer);
            var pixels = Gl.MapBufferRange(BufferTargetARB.PixelPackBuffer, 0, Size, MapBufferAccessMask.ReadBit);
            try
            {
                if (pixels != null)
                    shot.Done(new ReadOnlySpan<byte>(pixels, (int)Size));
            }
            finally
            {
                // Bound anew: the picture's taker may have used another.
                Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, shot.Buffer);
                if (pixels != null)
                    Gl.UnmapBuffer(BufferTargetARB.PixelPackBuffer);
                Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
                buffers.Push(shot.Buffer);
            }
        }
    }

    uint MakeBuffer()
    {
        var buffer = Gl.GenBuffer();
        Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        Gl.BufferData(BufferTargetARB.PixelPackBuffer, Size, null, BufferUsageARB.StreamRead);
        return buffer;
    }
}
