using System.Text;

namespace Harrowdeep.Engine;

/// Texts as bytes with a limit.
static class Utf8
{
    /// Fits one packet together with what stands around it.
    public const int OneDatagram = 1000;

    /// At most so many bytes, cut at a character.
    public static byte[] Bytes(string text, int most)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        if (bytes.Length <= most)
            return bytes;
        while (most > 0 && (bytes[most] & 0xc0) == 0x80)
            most--;
        return bytes[..most];
    }
}
