namespace Harrowdeep.Engine;

/// A photograph of a canvas that has not changed for a while: from then on it costs one quad.
sealed class Still
{
    readonly RenderTarget picture = new("Still canvas", 1, 1, TextureFormat.Raw) { HasDepth = false };

    /// The one quad that shows it.
    public Batch Quad { get; } =
        new()
        {
            Vertices = new InkVertex[4],
            Pages = [1],
            Count = 1,
        };

    public RenderTarget Picture => picture;
    public int Left { get; private set; }
    public int Top { get; private set; }

    /// The drawing it shows.
    public int Version { get; private set; }

    /// Fits the picture round everything that the batch draws within the screen. False when that is nothing: then it shows nothing.
    public bool Frame(Batch batch)
    {
        Version = batch.Version;
        float left = Screen.Width,
            top = Screen.Height,
            right = 0,
            bottom = 0;
        foreach (ref readonly var corner in batch.Vertices.AsSpan(0, batch.Count * 4))
        {
            (left, right) = (MathF.Min(left, corner.X), MathF.Max(right, corner.X));
            (top, bottom) = (MathF.Min(top, corner.Y), MathF.Max(bottom, corner.Y));
        }
        (Left, Top) = ((int)MathF.Max(0, MathF.Floor(left)), (int)MathF.Max(0, MathF.Floor(top)));
        var width = (int)MathF.Min(Screen.Width, MathF.Ceiling(right)) - Left;
        var height = (int)MathF.Min(Screen.Height, MathF.Ceiling(bottom)) - Top;
        Quad.Count = width > 0 && height > 0 ? 1 : 0;
        if (Quad.Count == 0)
            return false;
        picture.Resize(width, height);
        if (Quad.Textures.Count == 0)
            Quad.Textures.Add(picture);
        for (var i = 0; i < 4; i++)
        {
            var (x, y) = (i % 2 * width, i / 2 * height);
            // What a camera or canvas has drawn lies bottom up.
            Quad.Vertices[i] = new InkVertex
            {
                X = Left + x,
                Y = Top + y,
                U = InkVertex.Texel(x),
                V = InkVertex.Texel(height - y),
                Colour = uint.MaxValue,
            };
        }
        Quad.Version++;
        return true;
    }

    public void Free()
    {
        picture.Destroy();
        Quad.Free();
    }
}
