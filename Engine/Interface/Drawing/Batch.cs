namespace Harrowdeep.Engine;

/// All quads of a canvas in drawing order, with the picture that each one takes its texels from.
sealed class Batch
{
    public InkVertex[] Vertices = [];
    public byte[] Pages = [];
    public int Count;

    /// Pages 1 and up: pictures too large for the atlas, and cameras' targets. Page 0 is the atlas.
    public readonly List<Texture> Textures = [];

    /// Counts drawings, so that the device knows whether its copy is out of date.
    public int Version;
    internal BatchCopy? Copy;
    internal Still? Still;

    /// Cameras' pictures change although the quads do not.
    public bool IsLive => Textures.Exists(static t => t is RenderTarget);

    /// The largest arrays of a batch that is gone: windows that are built anew need not grow theirs from nothing.
    static (InkVertex[] Vertices, byte[] Pages) spare = ([], []);

    public static void TakeSpare(ref InkVertex[] vertices, ref byte[] pages)
    {
        if (spare.Pages.Length <= pages.Length)
            return;
        (vertices, pages) = spare;
        spare = ([], []);
    }

    public void Free()
    {
        if (Pages.Length > spare.Pages.Length)
            spare = (Vertices, Pages);
        Copy?.Free();
        Still?.Free();
        Copy = null;
        Still = null;
        Vertices = [];
        Pages = [];
        Count = 0;
        Textures.Clear();
    }
}
