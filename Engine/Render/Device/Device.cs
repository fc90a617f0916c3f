/*
 * Keeps a list of what has been made on the graphics device and frees an entry once its asset is
 * destroyed or collected. The copies of meshes, textures and targets add themselves with Keep when
 * constructed, and Sweep walks the list a little at a time through one shared cursor. Read and
 * ToPng stand apart: they fetch a target's pixels into memory and pack them as a picture.
 */
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Harrowdeep.Engine;

/// The graphics device's own copies of assets, and their end when the asset is gone.
static unsafe class Device
{
    const int LookedAtPerFrame = 64;

    /// A thing on the device that belongs to an asset.
    internal abstract class Copy(Thing owner)
    {
        /// <summary>
        /// Held weakly, because the list holds the copy strongly: a plain reference would keep a
        /// forgotten asset alive.
        /// </summary>
        readonly WeakReference<Thing> owner = new(owner);
        public bool IsOrphan => !owner.TryGetTarget(out var asset) || asset.IsDestroyed;
        public abstract void Free();
    }

    static readonly List<Copy> copies = [];
    static int lookedAt;

    public static GL Gl => Window.Gl;

    /// How many buffers, textures and targets live on the device.
    public static int CopyCount => copies.Count;

    public static void Keep(Copy copy) => copies.Add(copy);

    /// Frees what belongs to destroyed or forgotten assets; looks at a few in every frame.
    public static void Sweep()
    {
        for (var i = Math.Min(LookedAtPerFrame, copies.Count); i > 0; i--)
        {
            // The cursor runs downward and starts over at the end. With three copies and the
            // cursor at 1, freeing moves copy 2 into place 1 and the next look goes to 0, so the
            // moved one waits for the next round.
            if (--lookedAt < 0 || lookedAt >= copies.Count)
                lookedAt = copies.Count - 1;
            if (!copies[lookedAt].IsOrphan)
                continue;
            copies[lookedAt].Free();
            copies[lookedAt] = copies[^1];
            copies.RemoveAt(copies.Count - 1);
        }
    }

    public static byte[] Read(RenderTarget target)
    {
        var (width, height) = (target.Width, target.Height);
        var pixels = new byte[width * height * 4];
        if (!Window.IsOpen)
            return pixels;
        DeviceTarget.Of(target).Resolve(false);
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, DeviceTarget.Of(target).Plain);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        fixed (byte* to = pixels)
            Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, to);
        // The device gives the bottom row first, so rows swap in pairs: of 5 rows, 0 with 4 and 1
        // with 3, while the middle one stays.
        var row = new byte[width * 4];
        for (var y = 0; y < height / 2; y++)
        {
            var top = pixels.AsSpan(y * row.Length, row.Length);
            var bottom = pixels.AsSpan((height - 1 - y) * row.Length, row.Length);
            top.CopyTo(row);
            bottom.CopyTo(top);
            row.CopyTo(bottom);
        }
        return pixels;
    }

    public static byte[] ToPng(byte[] pixels, int width, int height, bool withAlpha)
    {
        fixed (byte* from = pixels)
        {
            using var image = SKImage.FromPixelCopy(
                new SKImageInfo(width, height, SKColorType.Rgba8888, withAlpha ? SKAlphaType.Premul : SKAlphaType.Opaque),
                (nint)from,
                width * 4
            );
            using var data = image.Encode(SKEncodedImageFormat.Png, 100);
            return data.ToArray();
        }
    }
}
