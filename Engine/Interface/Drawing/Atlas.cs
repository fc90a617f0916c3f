using System.Runtime.InteropServices;

namespace Harrowdeep.Engine;

/// The one picture that letters, icons and shapes are drawn into, each at its real size on the screen.
static class Atlas
{
    const int Side = 2048,
        Tallest = 4096,
        Gap = 1;

    /// Rows of pictures of about the same height.
    struct Shelf
    {
        public int Top,
            Height,
            Used;
    }

    static readonly List<Shelf> shelves = [];
    static int bottom;

    public static Texture Texture { get; private set; } = null!;

    /// Counts how often it was emptied: what was in it before is gone.
    public static int Generation { get; private set; } = 1;

    /// Something found no room: the interface empties it and draws everything again.
    public static bool IsFull { get; private set; }

    /// A plain white texel for surfaces of one colour.
    public static Patch White { get; private set; }

    public static Span<uint> Texels => MemoryMarshal.Cast<byte, uint>(Texture.Pixels.AsSpan());

    static Atlas() => Empty();

    public static void Empty()
    {
        if (Texture == null)
            Texture = new Texture("Interface", Side, Side, TextureFormat.Raw);
        else
            Array.Clear(Texture.Pixels);
        shelves.Clear();
        (bottom, IsFull) = (0, false);
        Generation++;
        var white = Reserve(3, 3);
        for (var y = 0; y < 3; y++)
            Row(white, y).Fill(uint.MaxValue);
        White = new Patch(white.U + 1, white.V + 1, 0, 0);
        Texture.Changed();
    }

    /// Room for a picture; fill its rows, then call Done.
    public static Patch Reserve(int width, int height)
    {
        if (width > Side - Gap || height > Tallest / 2)
            return default;
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var hasRoom = shelves[i].Height >= height && shelves[i].Used + width + Gap <= Side;
            if (hasRoom && (best < 0 || shelves[i].Height < shelves[best].Height))
                best = i;
        }
        // A shelf much too high would waste its room, as long as there is more.
        if (best < 0 || shelves[best].Height > height + 4 + height / 4 && bottom + height + Gap <= Side)
        {
            var tall = (height + 3 & ~3) + Gap;
            if (bottom + tall > Texture.Height && !Grow() && best < 0)
            {
                IsFull = true;
                return default;
            }
            if (bottom + tall <= Texture.Height)
            {
                best = shelves.Count;
                shelves.Add(
                    new Shelf
                    {
                        Top = bottom,
                        Height = tall - Gap,
                        Used = Gap,
                    }
                );
                bottom += tall;
            }
        }
        if (best < 0)
        {
            IsFull = true;
            return default;
        }
        var shelf = shelves[best];
        var at = new Patch(shelf.Used, shelf.Top + Gap, width, height);
        if (at.V + height > Texture.Height)
        {
            IsFull = true;
            return default;
        }
        shelf.Used += width + Gap;
        shelves[best] = shelf;
        return at;
    }

    public static Span<uint> Row(in Patch at, int row) => Texels.Slice((at.V + row) * Side + at.U, at.Width);

    public static void Done(in Patch at) => Texture.Changed(at.V, at.Height);

    static bool Grow()
    {
        if (Texture.Height >= Tallest)
            return false;
        var taller = new Texture(Texture.Name, Side, Tallest, TextureFormat.Raw);
        Texture.Pixels.CopyTo(taller.Pixels, 0);
        Texture.Destroy();
        Texture = taller;
        return true;
    }
}
