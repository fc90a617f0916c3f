namespace Harrowdeep.Engine;

/// A texture that cameras draw into and that can be read back.
public sealed class RenderTarget(string name, int width, int height, TextureFormat format = TextureFormat.Raw)
    : Texture(name, width, height, format)
{
    public override bool IsBottomUp => true;

    public bool HasDepth { get; init; } = true;

    /// Edges are smoothed with this many samples a pixel.
    public int Samples { get; init; } = 1;

    internal DeviceTarget? Target;

    /// The light of the scene before the finish turns it into this picture.
    internal RenderTarget? Light;

    /// How deep its solid things lie, for soft edges.
    internal RenderTarget? Depth;

    public void Resize(int width, int height) => (Width, Height) = (Math.Max(1, width), Math.Max(1, height));

    public override void Destroy()
    {
        base.Destroy();
        Light?.Destroy();
        Depth?.Destroy();
    }

    /// The finished picture, four bytes a pixel, top row first. Waits for the graphics device.
    public byte[] Read() => Device.Read(this);

    public byte[] ToPng(bool withAlpha = false) => Device.ToPng(Read(), Width, Height, withAlpha);
}
