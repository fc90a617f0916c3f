/*
 * Decides whether a type can travel and formats the expressions that write and read it. `Of` is
 * the only way in and answers null for a type that `Reader` doesn't know. `Write` and `Read` have
 * to stay mirror images: what one puts into the message, the other must take out with the same
 * limit.
 */
using Microsoft.CodeAnalysis;

namespace Harrowdeep.Engine.Generator;

/// How values of a type are written and read.
sealed class WireType
{
    /// <summary>
    /// Full names with `global::` resolve whatever the generated code imports, and the nullable
    /// mark keeps `string?` apart from `string`.
    /// </summary>
    static readonly SymbolDisplayFormat Full = SymbolDisplayFormat.FullyQualifiedFormat.AddMiscellaneousOptions(
        SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier
    );

    /// <summary>
    /// The first is the name of the reading method, the second an enum's underlying type, empty for
    /// all else.
    /// </summary>
    readonly string reader,
        cast;
    readonly int maxBytes;

    WireType(ITypeSymbol type, string reader, int maxBytes, string cast = "")
    {
        Name = type.ToDisplayString(Full);
        IsText = type.SpecialType == SpecialType.System_String;
        IsNullable = type.NullableAnnotation == NullableAnnotation.Annotated;
        (this.reader, this.maxBytes, this.cast) = (reader, maxBytes, cast);
    }

    public string Name { get; }
    public bool IsText { get; }
    public bool IsNullable { get; }

    /// As it stands in the configuration hash.
    public string Signature => Name.Replace("global::", "") + (maxBytes == int.MaxValue ? "" : $":{maxBytes}");

    /// Null when the type cannot travel.
    public static WireType? Of(ITypeSymbol type, int maxBytes = int.MaxValue)
    {
        // An enum travels as its number: for `enum Mood : byte` the text is `(byte)value` one way
        // and `(Mood)` before `from.Byte()` the other. The lookup can't be null here, since all
        // integer types that an enum may have are in the table.
        if (type is INamedTypeSymbol { EnumUnderlyingType: { } number })
            return new WireType(type, Reader(number)!, maxBytes, number.ToDisplayString());
        return Reader(type) is { } reader ? new WireType(type, reader, maxBytes) : null;
    }

    /// <summary>
    /// A text limited to 1000 gives `netTo.Write(name, 1000)`; without a limit the second argument
    /// is left out.
    /// </summary>
    public string Write(string to, string value) =>
        cast != "" ? $"{to}.Write(({cast}){value})"
        : IsText && maxBytes != int.MaxValue ? $"{to}.Write({value}, {maxBytes})"
        : $"{to}.Write({value})";

    public string Read(string from)
    {
        var read = $"{from}.{reader}({(IsText && maxBytes != int.MaxValue ? maxBytes.ToString() : "")})";
        if (cast != "")
            return $"({Name}){read}";
        // And binds tighter than or: nullable types and everything but text and bytes are taken as
        // read. The others must not be null, so `string` becomes `netFrom.Text() ?? ""`, whereas
        // `string?` keeps its null.
        return IsNullable || !IsText && reader != "Bytes" ? read
            : IsText ? $"{read} ?? \"\""
            : $"{read} ?? []";
    }

    /// <summary>
    /// The nullable mark is removed before names are compared, so `byte[]?` finds `byte[]`. A
    /// nullable number such as `int?` is a type of its own, matches nothing and can't travel.
    /// </summary>
    static string? Reader(ITypeSymbol type) =>
        type.SpecialType switch
        {
            SpecialType.System_Boolean => "Bool",
            SpecialType.System_Byte => "Byte",
            SpecialType.System_SByte => "SByte",
            SpecialType.System_Int16 => "Int16",
            SpecialType.System_UInt16 => "UInt16",
            SpecialType.System_Int32 => "Int32",
            SpecialType.System_UInt32 => "UInt32",
            SpecialType.System_Int64 => "Int64",
            SpecialType.System_UInt64 => "UInt64",
            SpecialType.System_Single => "Single",
            SpecialType.System_Double => "Double",
            SpecialType.System_String => "Text",
            _ => type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString() switch
            {
                "System.Numerics.Vector2" => "Vector2",
                "System.Numerics.Vector3" => "Vector3",
                "System.Numerics.Quaternion" => "Quaternion",
                "byte[]" => "Bytes",
                "System.ReadOnlySpan<byte>" => "Span",
                _ => null,
            },
        };
}
