/*
 * Draws the login crest from the built bundle as PNG pictures of six sizes and writes them into
 * one icon file: a header, a table of entries, then the pictures in the same order.
 */
using SkiaSharp;

namespace Harrowdeep.Packing;

/// The arms of the login screen, as the file from which the build gives Windows' program its icon.
static class ProgramIcon
{
    const string Arms = "login/t_logincrest";
    const int HeaderLength = 6,
        EntryLength = 16;
    const ushort Icon = 1,
        BitsPerPixel = 32;

    static readonly int[] sizes = [16, 24, 32, 48, 64, 256];

    public static void Write(string resources, string path)
    {
        using var bundle = Bundle.Open(resources);
        using var arms = SKBitmap.Decode(bundle.Bytes(Arms)) ?? throw new PackingException($"{Arms} is no picture");
        // All are drawn before the file is created, since each entry holds the length of its
        // picture.
        var pictures = Array.ConvertAll(sizes, size => Draw(arms, size));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new BinaryWriter(File.Create(path));
        file.Write((ushort)0);
        file.Write(Icon);
        file.Write((ushort)sizes.Length);
        // Where the first picture begins, counted from the start of the file: 6 + 16 * 6 = 102 for
        // six sizes. Adding each length gives the next place, so the pictures must follow without
        // gaps.
        var place = HeaderLength + EntryLength * sizes.Length;
        for (var i = 0; i < sizes.Length; i++)
        {
            // A side of 256 is written as 0. No palette, one plane.
            file.Write([(byte)sizes[i], (byte)sizes[i], 0, 0]);
            file.Write((ushort)1);
            file.Write(BitsPerPixel);
            file.Write(pictures[i].Length);
            file.Write(place);
            place += pictures[i].Length;
        }
        foreach (var picture in pictures)
            file.Write(picture);
    }

    static byte[] Draw(SKBitmap arms, int size)
    {
        using var small = arms.Resize(new SKImageInfo(size, size), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var png = small.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
