/*
 * Turns objects into JSON and back through one cached shape per type: a scalar, a list or a
 * record. Json asks Of for the outermost type's shape; a list holds the shape of its element, and
 * a record's JsonField looks its own up on first use, so Write and Read descend through the shapes
 * as the value nests. Every Read begins on a value's first token and ends on its last, which lets
 * lists and records step through the reader without knowing what they contain. What JSON can't
 * supply, or a field leaves unset, is mostly filled with defaults rather than refused.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;

namespace Harrowdeep.Engine;

/// How one type is written and read; found out once per type.
abstract class JsonShape
{
    /// A record that contains its own kind would have defaults without end: below this depth an unset one stays null.
    protected const int DeepestDefault = 7;

    /// <summary>
    /// Shared by all threads: a shape keeps no position in a document, that is in the reader or
    /// writer passed to it.
    /// </summary>
    static readonly ConcurrentDictionary<Type, JsonShape> all = new();

    /// <summary>
    /// Two threads that meet a new type together may both run Make, but the dictionary keeps one
    /// result and gives it to both. Make may come back here for an element's type, as GetOrAdd runs
    /// it outside its locks.
    /// </summary>
    public static JsonShape Of(Type type) => all.GetOrAdd(type, Make);

    /// <summary>
    /// `depth` counts the lists and records around the value, 0 for the outermost. It limits the
    /// defaults made for unset records, not the values that exist.
    /// </summary>
    public abstract void Write(Utf8JsonWriter writer, object? value, int depth);

    /// The reader stands on the value's first token and is left on its last. `into` is a record to overwrite, or null.
    public abstract object? Read(ref Utf8JsonReader reader, object? into);

    static JsonShape Make(Type type)
    {
        // An int? shares the shape of int: an unset one is written as 0, and null is read as 0.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Of(inner);
        if (type.IsEnum || type.IsPrimitive || type == typeof(string))
            return new JsonScalar(type);
        if (type.IsArray)
            return new JsonList(type, type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return new JsonList(type, type.GetGenericArguments()[0]);
        return new JsonRecord(type);
    }
}

sealed class JsonScalar(Type type) : JsonShape
{
    /// <summary>
    /// For an enum this is the code of its underlying type, so enums take the number branches and
    /// are written as numbers, not names.
    /// </summary>
    readonly TypeCode code = Type.GetTypeCode(type);

    public override void Write(Utf8JsonWriter writer, object? value, int depth)
    {
        switch (code)
        {
            case TypeCode.String:
                writer.WriteStringValue((string?)value ?? "");
                break;
            case TypeCode.Boolean:
                writer.WriteBooleanValue(value is true);
                break;
            case TypeCode.Char:
                writer.WriteStringValue(((char)value!).ToString());
                break;
            // JSON has no word for these; 0 keeps the document readable.
            case TypeCode.Single:
                writer.WriteNumberValue(value is float f && float.IsFinite(f) ? f : 0);
                break;
            case TypeCode.Double:
                writer.WriteNumberValue(value is double d && double.IsFinite(d) ? d : 0);
                break;
            // Has its own case because Convert.ToInt64 below would overflow above long.MaxValue.
            case TypeCode.UInt64:
                writer.WriteNumberValue(Convert.ToUInt64(value));
                break;
            default:
                writer.WriteNumberValue(Convert.ToInt64(value));
                break;
        }
    }

    public override object? Read(ref Utf8JsonReader reader, object? into)
    {
        var token = reader.TokenType;
        if (token == JsonTokenType.Null)
            return code == TypeCode.String ? "" : Activator.CreateInstance(type);
        if (code == TypeCode.String)
            return token == JsonTokenType.String ? TextOf(ref reader) : throw Wrong(token);
        if (code == TypeCode.Char)
            return token == JsonTokenType.String && TextOf(ref reader) is { Length: > 0 } text ? text[0] : throw Wrong(token);
        if (code == TypeCode.Boolean)
            return token is JsonTokenType.True or JsonTokenType.False ? reader.GetBoolean() : throw Wrong(token);
        if (token != JsonTokenType.Number)
            throw Wrong(token);
        if (code == TypeCode.Single)
            return reader.GetSingle();
        if (code == TypeCode.Double)
            return reader.GetDouble();
        // The short way for a plain long. An enum based on long must go on, to be boxed as its own
        // type.
        if (code == TypeCode.Int64 && reader.TryGetInt64(out var usual) && !type.IsEnum)
            return usual;
        try
        {
            // Whole numbers are tried before the double, which would lose digits of large ones.
            // The double takes spellings such as 3.0 or 1e3; its cast cuts fractions off, so 2.7
            // becomes 2, and `checked` makes 1e30 an OverflowException instead of an arbitrary
            // number.
            object number =
                code == TypeCode.UInt64 && reader.TryGetUInt64(out var big) ? big
                : reader.TryGetInt64(out var whole) ? whole
                : checked((long)reader.GetDouble());
            // ChangeType boxes the number as the exact type and throws for 300 in a byte, which
            // the catch turns into a JsonException. Enum.ToObject also accepts numbers that no
            // member has.
            return type.IsEnum ? Enum.ToObject(type, number) : Convert.ChangeType(number, type);
        }
        catch (OverflowException)
        {
            throw new JsonException($"A number does not fit into {type.Name}.");
        }
    }

    /// Bytes that are no text are malformed, too, whatever the reader calls them.
    static string TextOf(ref Utf8JsonReader reader)
    {
        try
        {
            return reader.GetString()!;
        }
        catch (InvalidOperationException e)
        {
            throw new JsonException(e.Message, e);
        }
    }

    JsonException Wrong(JsonTokenType token) => new($"Expected {type.Name}, found {token}.");
}

sealed class JsonList(Type type, Type element) : JsonShape
{
    const int MostPending = 1 << 16; // then on to the stream, so that a long list never stands whole in memory

    readonly JsonShape shape = Of(element);
    /// <summary>
    /// Arrays are gathered in a List&lt;&gt; as well, since their length is known only at the
    /// closing bracket.
    /// </summary>
    readonly Type made = typeof(List<>).MakeGenericType(element);

    public override void Write(Utf8JsonWriter writer, object? value, int depth)
    {
        writer.WriteStartArray();
        // Null is no IList, so an unset list still comes out as []. Arrays are ILists and go the
        // same way.
        if (value is IList list)
            foreach (var item in list)
            {
                shape.Write(writer, item, depth + 1);
                if (writer.BytesPending > MostPending)
                    writer.Flush();
            }
        writer.WriteEndArray();
    }

    /// <summary>
    /// `into` is ignored: a list in the text replaces the old one whole, its items are not merged.
    /// </summary>
    public override object? Read(ref Utf8JsonReader reader, object? into)
    {
        var list = (IList)Activator.CreateInstance(made)!;
        if (reader.TokenType == JsonTokenType.Null)
            return Finished(list);
        if (reader.TokenType != JsonTokenType.StartArray)
            throw new JsonException($"Expected a list, found {reader.TokenType}.");
        // Read steps from the last token of one item to the first of the next, or to the closing
        // bracket. Text that ends too early makes the reader throw, so a cut-off list isn't taken
        // for a finished one.
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            list.Add(shape.Read(ref reader, null));
        return Finished(list);
    }

    object Finished(IList list)
    {
        if (!type.IsArray)
            return list;
        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }
}

sealed class JsonRecord : JsonShape
{
    readonly Type type;
    readonly JsonField[] fields;

    public JsonRecord(Type type)
    {
        this.type = type;
        // This order is the order of the written keys. Reflection promises none, so Declared sorts
        // each class's fields by metadata token.
        fields = [.. Declared(type).Where(Json.IsRecordField).Select(static field => new JsonField(field))];
    }

    /// A base class's fields come first.
    static IEnumerable<FieldInfo> Declared(Type? type) =>
        type == null || type == typeof(object) || type == typeof(ValueType)
            ? []
            : Declared(type.BaseType)
                .Concat(
                    type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly).OrderBy(f => f.MetadataToken)
                );

    public override void Write(Utf8JsonWriter writer, object? value, int depth)
    {
        // For a record with an unset field of its own kind, the outermost stands at depth 0,
        // defaults are made at depths 1 to 7, and the field at depth 8 is written as null. Records
        // that are set are written at any depth.
        if (value == null && depth > DeepestDefault)
        {
            writer.WriteNullValue();
            return;
        }
        value ??= Activator.CreateInstance(type)!;
        writer.WriteStartObject();
        foreach (var field in fields)
        {
            writer.WritePropertyName(field.Name);
            field.Shape.Write(writer, field.Get(value), depth + 1);
        }
        writer.WriteEndObject();
    }

    public override object? Read(ref Utf8JsonReader reader, object? into) => Read(ref reader, into, skipsParts: false);

    /// Skipping parts leaves lists and records within this one as they are: most of a long document needn't be made then.
    public object? Read(ref Utf8JsonReader reader, object? into, bool skipsParts)
    {
        // Null for a nested record that already exists leaves it as it was.
        if (reader.TokenType == JsonTokenType.Null)
            return into ?? Activator.CreateInstance(type)!;
        if (reader.TokenType != JsonTokenType.StartObject)
            throw new JsonException($"Expected {type.Name}, found {reader.TokenType}.");
        // A struct is changed inside its box here, so the caller must store the returned object:
        // the field it came from still has the old value.
        var record = into ?? Activator.CreateInstance(type)!;
        var expected = 0;
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            // The key must be compared before the reader moves on to the value. Skip then passes
            // over a whole list or object and does nothing on a scalar, so either way the reader
            // ends on the value's last token.
            var field = Find(ref reader, ref expected);
            reader.Read();
            if (field == null || skipsParts && field.Shape is not JsonScalar)
                reader.Skip();
            // A nested record keeps what its keys don't name, like the record round it.
            else
                field.Set(record, field.Shape.Read(ref reader, field.Shape is JsonRecord ? field.Get(record) : null));
        }
        return record;
    }

    /// Keys mostly come in declared order, so the next field is tried first.
    JsonField? Find(ref Utf8JsonReader reader, ref int expected)
    {
        // A record without fields never enters the loop, so the remainder below can't divide by
        // zero.
        for (var i = 0; i < fields.Length; i++)
        {
            var at = (expected + i) % fields.Length;
            if (!reader.ValueTextEquals(fields[at].Utf8))
                continue;
            // With fields a, b, c and the keys a, c: after a, `expected` is 1; b fails, c matches,
            // and it becomes 3, which wraps round to a. An unknown key is compared with all fields
            // and leaves `expected` alone.
            expected = at + 1;
            return fields[at];
        }
        return null;
    }
}
