using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Harrowdeep.Engine;

/// What a texture's numbers are. Colour is four bytes as artists see them, turned into light when read;
/// Raw is the same bytes as they are; One is a single byte; Half and Float are for data and light without an upper end;
/// Depth is what a camera measures.
public enum TextureFormat
{
    Colour,
    Raw,
    One,
    Half,
    Float,
    Depth,
}

/// A picture for shaders, kept in memory; the graphics device takes its copy when it first draws with it.
/// The first row of pixels lies at v = 0.
public class Texture : Thing
{
    /// Whatever is as small stays unpacked: icons are drawn anew by the dozen when the interface's atlas is full.
    const int LargestIcon = 256 * 256;

    readonly Lock unpacking = new();
    byte[]? packed; // until it is written to
    volatile byte[] pixels = [];
    double drawnAt; // 0: never
    bool isListed;

    public Texture(string name, int width, int height, TextureFormat format = TextureFormat.Colour)
    {
        Name = name;
        Width = width;
        Height = height;
        Format = format;
    }

    public Texture(string name, int width, int height, ReadOnlySpan<byte> pixels, TextureFormat format = TextureFormat.Colour)
        : this(name, width, height, format)
    {
        if (pixels.Length != width * height * BytesPerPixel)
            throw new ArgumentException($"{name}: {pixels.Length} bytes for {width} x {height}");
        this.pixels = pixels.ToArray();
    }

    public string Name { get; set; }
    public int Width { get; private protected set; }
    public int Height { get; private protected set; }
    public TextureFormat Format { get; }

    /// Repeats beyond its edges; else the edge goes on.
    public bool Repeats { get; init; }

    /// Blends between pixels; else each one is seen as a square.
    public bool IsSmooth { get; init; } = true;

    /// Has smaller versions of itself for the distance.
    public bool HasMips { get; init; }

    /// Its first row is the bottom of the picture, as in targets that a camera has drawn.
    public virtual bool IsBottomUp => false;

    /// Write into it and call Changed.
    public byte[] Pixels
    {
        get
        {
            if (pixels is { Length: > 0 } there)
                return there;
            using var turn = unpacking.EnterScope();
            if (pixels.Length == 0)
                pixels = packed == null ? new byte[Width * Height * BytesPerPixel] : Decode(packed);
            return pixels;
        }
    }

    public int BytesPerPixel =>
        Format switch
        {
            TextureFormat.One => 1,
            TextureFormat.Half => 8,
            _ => 4,
        };

    internal int Version { get; private set; } = 1;
    internal DeviceTexture? Copy;

    /// Stretches of rows that changed since the device took its copy.
    internal readonly List<(int From, int To)> ChangedRows = [];

    public static Texture FromNumbers(string name, int width, int height, ReadOnlySpan<float> values) =>
        new(name, width, height, MemoryMarshal.AsBytes(values), TextureFormat.Float);

    /// Only the size is read now; the pixels are unpacked when somebody needs them, never in a headless process.
    public static Texture FromPng(string name, byte[] png, TextureFormat format = TextureFormat.Colour, bool repeats = false)
    {
        if (png.Length < 24 || png[1] != 'P' || png[2] != 'N' || png[3] != 'G')
            throw new InvalidDataException($"{name} is not a PNG picture");
        var (width, height) = (BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(16)), BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(20)));
        return new Texture(name, width, height, format)
        {
            packed = png,
            HasMips = true,
            Repeats = repeats,
        };
    }

    /// A photograph in a fraction of a PNG's bytes; it has no clear places.
    public static Texture FromWebp(string name, byte[] webp)
    {
        if (webp.Length < 30 || !webp.AsSpan(8, 8).SequenceEqual("WEBPVP8 "u8))
            throw new InvalidDataException($"{name} is not a plain WebP picture");
        int Side(int at) => BinaryPrimitives.ReadUInt16LittleEndian(webp.AsSpan(at)) & 0x3fff;
        return new Texture(name, Side(26), Side(28)) { packed = webp, HasMips = true };
    }

    /// A PNG or WebP picture, or what Write gave.
    public static Texture Read(string name, byte[] data)
    {
        if (data is [0x89, (byte)'P', ..])
            return FromPng(name, data);
        if (data is [(byte)'R', (byte)'I', (byte)'F', (byte)'F', ..])
            return FromWebp(name, data);
        using var reader = new BinaryReader(new MemoryStream(data));
        var (width, height, format) = (reader.ReadInt32(), reader.ReadInt32(), (TextureFormat)reader.ReadByte());
        var (repeats, smooth, mips) = (reader.ReadBoolean(), reader.ReadBoolean(), reader.ReadBoolean());
        return new Texture(name, width, height, data.AsSpan((int)reader.BaseStream.Position), format)
        {
            Repeats = repeats,
            IsSmooth = smooth,
            HasMips = mips,
        };
    }

    /// For pictures that are data, or that repeat.
    public byte[] Write()
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory);
        writer.Write(Width);
        writer.Write(Height);
        writer.Write((byte)Format);
        writer.Write(Repeats);
        writer.Write(IsSmooth);
        writer.Write(HasMips);
        writer.Write(Pixels);
        writer.Flush();
        return memory.ToArray();
    }

    public void Changed() => Changed(0, Height);

    public void Changed(int firstRow, int rows)
    {
        if (packed != null)
            Keep();
        var (from, to) = (firstRow, firstRow + rows);
        // Those that touch become one; what lies between others stays where it is.
        for (var i = ChangedRows.Count - 1; i >= 0; i--)
        {
            if (ChangedRows[i].From > to || ChangedRows[i].To < from)
                continue;
            (from, to) = (Math.Min(from, ChangedRows[i].From), Math.Max(to, ChangedRows[i].To));
            ChangedRows.RemoveAt(i);
        }
        ChangedRows.Add((from, to));
        Version++;
    }

    public virtual void Destroy() => IsDestroyed = true;

    /// Ahead of time, on any thread: it stays unpacked until it has been drawn.
    public void Unpack()
    {
        if (drawnAt == 0)
            _ = Pixels;
    }

    /// The device or a sprite has taken its copy.
    internal void Drawn()
    {
        if (packed == null || Width * Height <= LargestIcon)
            return;
        drawnAt = Clock.Real;
        if (isListed)
            return;
        isListed = true;
        Unpacked.Add(this);
    }

    /// Forgets the pixels if nobody has drawn them since then. False while they are still needed.
    internal bool Pack(double since)
    {
        if (packed != null && drawnAt > since)
            return false;
        if (packed != null)
            pixels = [];
        isListed = false;
        return true;
    }

    /// What was written into it can't be unpacked again.
    void Keep()
    {
        _ = Pixels;
        packed = null;
    }

    byte[] Decode(byte[] picture)
    {
        using var bitmap = SKBitmap.Decode(picture, new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul))
            ?? throw new InvalidDataException($"{Name} is a damaged picture");
        return bitmap.Bytes;
    }

    public override string ToString() => Name;
}
