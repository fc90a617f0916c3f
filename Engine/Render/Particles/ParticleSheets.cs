/*
 * Keeps one texture array on the graphics device and gives each particle picture a layer in it.
 * ParticleBatch asks LayerOf for numbers while it gathers, then calls Bind before it draws. Layers
 * are numbered in order of first use and keep their numbers when Rebuild replaces the array by a
 * larger one. Send only fills the finest level, so Bind makes the smaller ones afterwards.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// The pictures of all particles as layers of one texture, so that smoke, fire and spray share a draw call.
static unsafe class ParticleSheets
{
    /// Away from the units that materials use.
    public const int Unit = 15;

    /// <summary>
    /// Holds the textures themselves, since Rebuild must send them all again.
    /// </summary>
    static readonly Dictionary<Texture, int> layers = [];
    /// <summary>
    /// Pixels along a layer's edge, and how many layers the array can take; both are set in Rebuild
    /// alone.
    /// </summary>
    static int side,
        room;
    static uint id;
    static bool lacksMips;

    /// The layer of a picture; new ones are taken up on first use.
    public static int LayerOf(Texture texture)
    {
        if (layers.TryGetValue(texture, out var layer))
            return layer;
        // Taken up when it is really drawn, or it would never be sent.
        if (Costs.SkipsDevice)
            return 0;
        // The count is read before the entry goes in, so the first picture gets 0.
        layers[texture] = layer = layers.Count;
        // Without a window there is no device to send to; the number stands, and the first Bind
        // sends the picture.
        if (!Window.IsOpen)
            return layer;
        // Room starts at 0, so the first picture builds the array, and number 32 doubles it to 64.
        // Rebuild sends the new picture too, as it is already in the table.
        if (layer >= room)
            Rebuild();
        else
            Send(texture, layer);
        return layer;
    }

    public static void Bind()
    {
        if (id == 0)
            Rebuild();
        Device.Gl.ActiveTexture(TextureUnit.Texture0 + Unit);
        Device.Gl.BindTexture(TextureTarget.Texture2DArray, id);
        // Of all layers at once: many pictures come together.
        if (lacksMips)
            Device.Gl.GenerateMipmap(TextureTarget.Texture2DArray);
        lacksMips = false;
    }

    /// <summary>
    /// New storage starts without content, so all known pictures are sent again. Their numbers
    /// stay, and quads already gathered in this frame remain right.
    /// </summary>
    static void Rebuild()
    {
        var gl = Device.Gl;
        side = Quality.IsPlain ? 128 : 512;
        room = Math.Max(32, room * 2);
        if (id != 0)
            gl.DeleteTexture(id);
        id = gl.GenTexture();
        gl.ActiveTexture(TextureUnit.Texture0 + Unit);
        gl.BindTexture(TextureTarget.Texture2DArray, id);
        gl.TexImage3D(
            TextureTarget.Texture2DArray,
            0,
            InternalFormat.Srgb8Alpha8,
            (uint)side,
            (uint)side,
            (uint)room,
            0,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            null
        );
        // This filter reads the smaller levels, so the array can't be sampled properly until Bind
        // has made them.
        Set(TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        Set(TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        Set(TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        foreach (var (texture, layer) in layers)
            Send(texture, layer);
    }

    /// <summary>
    /// Needs the array to exist with its present side, or the pixels would not match the layer.
    /// </summary>
    static void Send(Texture texture, int layer)
    {
        var gl = Device.Gl;
        var pixels = Fit(texture);
        gl.ActiveTexture(TextureUnit.Texture0 + Unit);
        gl.BindTexture(TextureTarget.Texture2DArray, id);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        fixed (byte* from = pixels)
            gl.TexSubImage3D(
                TextureTarget.Texture2DArray,
                0,
                0,
                0,
                layer,
                (uint)side,
                (uint)side,
                1,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                from
            );
        lacksMips = true;
        texture.Drawn();
    }

    /// Every picture in the layers' size; larger ones are averaged, smaller ones repeated.
    static byte[] Fit(Texture texture)
    {
        var (width, height, pixels) = (texture.Width, texture.Height, texture.Pixels);
        // This is the texture's own array, only to be read.
        if (width == side && height == side)
            return pixels;
        var fitted = new byte[side * side * 4];
        Span<int> sum = stackalloc int[4];
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            // The source columns under one target pixel, at least one. From 1024 to 512, x = 3
            // averages columns 6 and 7; from 128 to 512, x = 5 takes column 1 alone.
            int x0 = x * width / side,
                x1 = Math.Max(x0 + 1, (x + 1) * width / side);
            int y0 = y * height / side,
                y1 = Math.Max(y0 + 1, (y + 1) * height / side);
            sum.Clear();
            for (var v = y0; v < y1; v++)
            for (var u = x0; u < x1; u++)
            for (var c = 0; c < 4; c++)
                sum[c] += pixels[(v * width + u) * 4 + c];
            for (var c = 0; c < 4; c++)
                fitted[(y * side + x) * 4 + c] = (byte)(sum[c] / ((x1 - x0) * (y1 - y0)));
        }
        return fitted;
    }

    /// <summary>
    /// Works on whichever array is bound, so it must follow BindTexture.
    /// </summary>
    static void Set(TextureParameterName name, int value) => Device.Gl.TexParameter(TextureTarget.Texture2DArray, name, value);
}
