using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Harrowdeep.Engine;

/// Texts with a limit in bytes of UTF-8.
public static class NetText
{
    /// The longest beginning of whole characters that fits.
    [return: NotNullIfNotNull(nameof(text))]
    public static string? Cut(string? text, int mostBytes)
    {
        if (text == null || text.Length <= mostBytes / 3 || Encoding.UTF8.GetByteCount(text) <= mostBytes)
            return text;
        var (size, end) = (0, 0);
        foreach (var rune in text.EnumerateRunes())
        {
            size += rune.Utf8SequenceLength;
            if (size > mostBytes)
                break;
            end += rune.Utf16SequenceLength;
        }
        return text[..end];
    }
}
