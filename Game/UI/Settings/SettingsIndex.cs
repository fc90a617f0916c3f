using System.Text;

namespace Harrowdeep.UI.Settings;

/// The stored list of setting keys with their kinds: "key|i;key|f;key|s;".
/// The signs that hold the list together are percent-encoded inside keys: a player's ship name may contain them.
static class SettingsIndex
{
    static readonly (string Sign, string Code)[] codes = [("%", "%25"), (";", "%3B"), ("|", "%7C")];

    public static OrderedDictionary<string, char> Read(string text)
    {
        var types = new OrderedDictionary<string, char>();
        foreach (var piece in text.Split(';'))
            if (piece.Length > 2 && piece[^2] == '|')
                types[Decode(piece[..^2])] = piece[^1];
        return types;
    }

    public static string Write(IEnumerable<KeyValuePair<string, char>> types)
    {
        var text = new StringBuilder();
        foreach (var (key, type) in types)
            text.Append(Encode(key)).Append('|').Append(type).Append(';');
        return text.ToString();
    }

    static string Encode(string key)
    {
        foreach (var (sign, code) in codes)
            key = key.Replace(sign, code);
        return key;
    }

    static string Decode(string key)
    {
        for (var i = codes.Length - 1; i >= 0; i--)
            key = key.Replace(codes[i].Code, codes[i].Sign);
        return key;
    }
}
