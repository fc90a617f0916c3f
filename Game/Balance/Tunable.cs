/*
 * Turns the public fields of an object or static class into named handles that can be read,
 * written and shown as text. Of walks the fields by reflection and hands arrays to OfElements;
 * both make handles whose Read and Write reach into the live object. Parse is the counterpart of
 * TextOf: it turns typed text into a boxed value of the handle's Kind, which is what Write
 * expects.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Harrowdeep.Balance;

/// A number or switch of the game that an operator may change, with its path on the thing it belongs to.
sealed record Tunable(string Path, Type Kind, Func<object?> Read, Action<object> Write)
{
    const BindingFlags Own = BindingFlags.Public | BindingFlags.DeclaredOnly;

    public string Letter =>
        Kind == typeof(bool) ? "b"
        : Kind == typeof(int) ? "i"
        : Kind == typeof(long) ? "l"
        : "f";

    public string Text => TextOf(Read());

    /// Those of a record, its arrays' elements included, or of a static class.
    public static IEnumerable<Tunable> Of(object? target, Type type)
    {
        foreach (var field in type.GetFields(Own | (target == null ? BindingFlags.Static : BindingFlags.Instance)))
        {
            // Constants and readonly fields are left out, and a readonly array with them, elements
            // included.
            if (field.IsLiteral || field.IsInitOnly || field.Name == "Index")
                continue;
            if (IsSimple(field.FieldType))
                yield return OfField(field.Name, field, target);
            else if (target != null && field.FieldType.IsArray && field.GetValue(target) is IList list)
                foreach (var one in OfElements(field.Name, list, field.FieldType.GetElementType()!))
                    yield return one;
        }
    }

    static IEnumerable<Tunable> OfElements(string name, IList list, Type kind)
    {
        for (var i = 0; i < list.Count; i++)
        {
            // The loop has a single i for all rounds, so lambdas holding it would later see its
            // final value, past the end. Each gets its own copy.
            var place = i;
            // Paths look like "levels[1]" for plain values and "levels[1].cost" for objects.
            // Elements that are structs are passed over: they would come out of the list as boxed
            // copies, and writing to those would not reach the array.
            if (IsSimple(kind))
                yield return new Tunable($"{name}[{i}]", kind, () => list[place], value => list[place] = value);
            else if (kind.IsClass && list[i] is { } element)
                foreach (var field in kind.GetFields(Own | BindingFlags.Instance))
                    if (!field.IsInitOnly && IsSimple(field.FieldType))
                        yield return OfField($"{name}[{i}].{field.Name}", field, element);
        }
    }

    static Tunable OfField(string path, FieldInfo field, object? target) =>
        new(path, field.FieldType, () => field.GetValue(target), value => field.SetValue(target, value));

    /// <summary>
    /// Other types cannot be tuned; in GameBalanceSettings that leaves out the colours and
    /// bumpScroll.
    /// </summary>
    static bool IsSimple(Type kind) =>
        kind == typeof(float) || kind == typeof(double) || kind == typeof(int) || kind == typeof(long) || kind == typeof(bool);

    public static string TextOf(object? value) =>
        value switch
        {
            bool on => on ? "true" : "false",
            IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
            _ => "",
        };

    /// Null when the text is no such value, or one that the field cannot hold.
    public static object? Parse(string text, Type kind)
    {
        text = text.Trim().Replace("_", "");
        if (kind == typeof(bool))
            return text.ToLowerInvariant() switch
            {
                "1" or "true" or "on" => true,
                "0" or "false" or "off" => false,
                _ => null,
            };
        // Rejects NaN and infinity, which can parse as numbers.
        if (!double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) || !double.IsFinite(number))
            return null;
        // Halves go to the even neighbour: 2.5 becomes 2, 3.5 becomes 4.
        var whole = Math.Round(number);
        if (kind == typeof(int))
            return whole is >= int.MinValue and <= int.MaxValue ? (int)whole : null;
        // As a double, long.MaxValue rounds up to 2^63, one more than a long holds, hence "<" here
        // and "<=" for int.
        if (kind == typeof(long))
            return whole is >= long.MinValue and < long.MaxValue ? (long)whole : null;
        // A finite double can still be too big: 1e39 would become infinity as a float.
        if (kind == typeof(float))
            return float.IsFinite((float)number) ? (float)number : null;
        return number;
    }
}
