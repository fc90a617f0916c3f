using System.Buffers;
using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Harrowdeep.Engine;

/// The one serialiser for files, messages and the profile protocol. A record's public fields, in declared order, are its keys.
/// Every field is written: unset text as "", unset list as [], an unset nested record as one of defaults.
/// Reading starts from a new record: missing keys keep its initial values, unknown keys are ignored.
public static class Json
{
    const int DeepestNesting = 64;

    static readonly JsonWriterOptions compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, SkipValidation = true };
    static readonly JsonWriterOptions indented = compact with { Indented = true, NewLine = "\n" };
    static readonly JsonReaderOptions reading = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        MaxDepth = DeepestNesting,
    };

    [ThreadStatic]
    static ArrayBufferWriter<byte>? buffer;

    public static string Write<T>(T value, bool indented = false) => System.Text.Encoding.UTF8.GetString(Fill(value, indented));

    public static byte[] WriteBytes<T>(T value, bool indented = false) => Fill(value, indented).ToArray();

    /// For documents too large to be held as one text.
    public static void WriteTo<T>(Stream stream, T value, bool isIndented = false)
    {
        using var writer = new Utf8JsonWriter(stream, isIndented ? indented : compact);
        if (value == null)
            writer.WriteNullValue();
        else
            JsonShape.Of(value.GetType()).Write(writer, value, 0);
    }

    /// Null for an empty text and for "null"; throws JsonException for a malformed one.
    public static T? Read<T>(string? text) => string.IsNullOrWhiteSpace(text) ? default : Read<T>(System.Text.Encoding.UTF8.GetBytes(text));

    public static T? Read<T>(ReadOnlySpan<byte> utf8) => Read<T>(utf8, skipsParts: false);

    /// A record's own numbers and texts; its lists and inner records keep their initial values.
    public static T? ReadHead<T>(ReadOnlySpan<byte> utf8)
        where T : class => Read<T>(utf8, skipsParts: true);

    static T? Read<T>(ReadOnlySpan<byte> utf8, bool skipsParts)
    {
        if (utf8.StartsWith("\uFEFF"u8))
            utf8 = utf8[3..];
        if (utf8.Trim(" \t\r\n"u8).IsEmpty)
            return default;
        var reader = new Utf8JsonReader(utf8, reading);
        reader.Read();
        var shape = JsonShape.Of(typeof(T));
        var value =
            reader.TokenType == JsonTokenType.Null
                ? default
                : (T?)(skipsParts ? ((JsonRecord)shape).Read(ref reader, null, skipsParts) : shape.Read(ref reader, null));
        if (reader.Read())
            throw new JsonException("There is more text after the value.");
        return value;
    }

    /// Like Read, but a fault is an answer: for files and texts from outside.
    public static bool TryRead<T>(string? text, out T? value)
        where T : class
    {
        try
        {
            value = Read<T>(text);
            return value != null;
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            value = null;
            return false;
        }
    }

    /// Overwrites the fields whose keys are present.
    public static void ReadInto(string text, object target)
    {
        var reader = new Utf8JsonReader(System.Text.Encoding.UTF8.GetBytes(text), reading);
        if (reader.Read() && reader.TokenType != JsonTokenType.Null)
            JsonShape.Of(target.GetType()).Read(ref reader, target);
    }

    /// Valid until this thread writes again.
    internal static ReadOnlySpan<byte> Fill<T>(T value, bool isIndented)
    {
        buffer ??= new ArrayBufferWriter<byte>(4096);
        buffer.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(buffer, isIndented ? indented : compact))
            if (value == null)
                writer.WriteNullValue();
            else
                JsonShape.Of(value.GetType()).Write(writer, value, 0);
        return buffer.WrittenSpan;
    }

    internal static bool IsRecordField(FieldInfo field) => !field.IsStatic && !field.IsInitOnly;
}
