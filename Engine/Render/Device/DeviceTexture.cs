/*
 * Mirrors a texture's pixels and sampling settings on the device. Of is the entry: it makes the
 * copy once and runs Update when the version or size differs from what was last uploaded. Update
 * allocates storage for a new size or sends just the changed rows, renews the smaller levels and
 * notes the new version. For a render target there are no pixels to send, only storage that
 * DeviceTarget attaches and draws into.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// A texture's copy on the graphics device.
sealed unsafe class DeviceTexture : Device.Copy
{
    public readonly uint Id = Device.Gl.GenTexture();
    /// <summary>
    /// All zero at first, so a texture of any real size counts as new.
    /// </summary>
    int version,
        width,
        height;

    DeviceTexture(Texture owner)
        : base(owner) => Device.Keep(this);

    /// The copy, made or brought up to date when needed. Leaves it bound to the active unit when it had to.
    public static DeviceTexture Of(Texture texture)
    {
        var copy = texture.Copy ??= new DeviceTexture(texture);
        if (copy.version != texture.Version || copy.width != texture.Width || copy.height != texture.Height)
            copy.Update(texture);
        return copy;
    }

    public override void Free() => Device.Gl.DeleteTexture(Id);

    void Update(Texture texture)
    {
        var gl = Device.Gl;
        gl.BindTexture(TextureTarget.Texture2D, Id);
        // Rows are packed without gaps. At the usual alignment of 4, a one-byte format 3 pixels
        // wide would be read as 4 bytes a row, shifting the picture.
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        var (stored, order, kind) = Layout(texture.Format);
        // At the same size only ChangedRows go out, end excluded: rows 8 to 12 of a texture 64
        // wide with 4 bytes a pixel send 4 rows from byte 8 * 64 * 4 = 2048.
        var isNew = width != texture.Width || height != texture.Height;
        // Null gives storage with undefined contents, so a target's picture must not be expected
        // to survive an update.
        if (texture is RenderTarget)
            gl.TexImage2D(TextureTarget.Texture2D, 0, stored, (uint)texture.Width, (uint)texture.Height, 0, order, kind, null);
        else
            fixed (byte* pixels = texture.Pixels)
                if (isNew)
                    gl.TexImage2D(TextureTarget.Texture2D, 0, stored, (uint)texture.Width, (uint)texture.Height, 0, order, kind, pixels);
                else
                    foreach (var (from, to) in texture.ChangedRows)
                        gl.TexSubImage2D(
                            TextureTarget.Texture2D,
                            0,
                            0,
                            from,
                            (uint)texture.Width,
                            (uint)(to - from),
                            order,
                            kind,
                            pixels + from * texture.Width * texture.BytesPerPixel
                        );
        // The settings stay with the device's texture, so they are sent with a new size only.
        if (isNew)
            Settle(texture);
        if (texture.HasMips)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        texture.ChangedRows.Clear();
        texture.Drawn();
        (version, width, height) = (texture.Version, texture.Width, texture.Height);
    }

    static void Settle(Texture texture)
    {
        var wrap = (int)(texture.Repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        var near = texture.IsSmooth ? TextureMagFilter.Linear : TextureMagFilter.Nearest;
        // The far filter matters even without mips: the device's default expects smaller levels
        // and would treat the texture as incomplete.
        var far = texture.HasMips ? (int)TextureMinFilter.LinearMipmapLinear : (int)near;
        Set(TextureParameterName.TextureWrapS, wrap);
        Set(TextureParameterName.TextureWrapT, wrap);
        Set(TextureParameterName.TextureMagFilter, (int)near);
        Set(TextureParameterName.TextureMinFilter, far);
        // Smooth depth is compared with a reference while sampling, as shadow samplers need; other
        // depth is read as plain numbers.
        if (texture.Format != TextureFormat.Depth || !texture.IsSmooth)
            return;
        Set(TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        Set(TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);
    }

    static void Set(TextureParameterName name, int value) => Device.Gl.TexParameter(TextureTarget.Texture2D, name, value);

    static (InternalFormat, PixelFormat, PixelType) Layout(TextureFormat format) =>
        format switch
        {
            TextureFormat.Colour => (InternalFormat.Srgb8Alpha8, PixelFormat.Rgba, PixelType.UnsignedByte),
            TextureFormat.Raw => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
            TextureFormat.One => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
            TextureFormat.Half => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
            TextureFormat.Float => (InternalFormat.R32f, PixelFormat.Red, PixelType.Float),
            _ => (InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt),
        };
}
