using System.Numerics;

namespace Harrowdeep.Engine;

/// Named values for shaders: numbers, vectors, colours, matrices, textures. Few per sheet, so they lie in a flat list.
public class Properties
{
    internal struct Entry
    {
        public int Number;
        public Vector4 Value;

        /// A texture, or the rows of a matrix or array.
        public object? More;
    }

    Entry[] entries = [];
    int count;

    internal ReadOnlySpan<Entry> Entries => entries.AsSpan(0, count);

    public void Set(Property property, float value) => Slot(property).Value = new Vector4(value);

    public void Set(Property property, Vector2 value) => Slot(property).Value = new Vector4(value, 0, 0);

    public void Set(Property property, Vector4 value) => Slot(property).Value = value;

    public void Set(Property property, Colour value) => Slot(property).Value = value.Vector;

    public void Set(Property property, Texture? value) => Slot(property).More = value;

    /// Arrays are kept, not copied: write into them and the shader sees it.
    public void Set(Property property, Vector4[] values) => Slot(property).More = values;

    public void Set(Property property, in Matrix4x4 m)
    {
        ref var slot = ref Slot(property);
        var rows = slot.More as Vector4[] ?? new Vector4[4];
        rows[0] = new(m.M11, m.M12, m.M13, m.M14);
        rows[1] = new(m.M21, m.M22, m.M23, m.M24);
        rows[2] = new(m.M31, m.M32, m.M33, m.M34);
        rows[3] = new(m.M41, m.M42, m.M43, m.M44);
        slot.More = rows;
    }

    public bool Has(Property property) => Find(property.Number) >= 0 || Default(property.Number, out _);

    public float Float(Property property) => Vector(property).X;

    public Colour Colour(Property property) => Vector(property) is var v ? new Colour(v.X, v.Y, v.Z, v.W) : default;

    public Texture? Texture(Property property) => Find(property.Number) is var at and >= 0 ? entries[at].More as Texture : null;

    public Vector4 Vector(Property property) => Vector(property.Number);

    internal Vector4 Vector(int number)
    {
        if (Find(number) is var at and >= 0)
            return entries[at].Value;
        return Default(number, out var value) ? value : default;
    }

    /// Takes over all values of another sheet.
    public void CopyFrom(Properties other)
    {
        entries = other.Entries.ToArray();
        count = entries.Length;
        foreach (ref var entry in entries.AsSpan())
            if (entry.More is Vector4[] rows)
                entry.More = rows.Clone();
    }

    /// What holds when nothing was set.
    private protected virtual bool Default(int number, out Vector4 value)
    {
        value = default;
        return false;
    }

    internal int Find(int number)
    {
        for (var i = 0; i < count; i++)
            if (entries[i].Number == number)
                return i;
        return -1;
    }

    ref Entry Slot(Property property)
    {
        if (Find(property.Number) is var at and >= 0)
            return ref entries[at];
        if (count == entries.Length)
            Array.Resize(ref entries, Math.Max(4, count * 2));
        entries[count].Number = property.Number;
        return ref entries[count++];
    }
}

/// Values of one renderer on top of its materials'. Those that the shader takes per instance cost nothing;
/// any other gives the renderer a draw call of its own.
public sealed class PropertyBlock : Properties;

/// Values that every shader sees, unless its material sets them itself.
public static class Globals
{
    internal static readonly Properties Sheet = new();

    public static void Set(Property property, float value) => Sheet.Set(property, value);

    public static void Set(Property property, Vector4 value) => Sheet.Set(property, value);

    public static void Set(Property property, Colour value) => Sheet.Set(property, value);

    public static void Set(Property property, Texture? value) => Sheet.Set(property, value);

    public static void Set(Property property, Vector4[] values) => Sheet.Set(property, values);

    public static float Float(Property property) => Sheet.Float(property);

    public static Vector4 Vector(Property property) => Sheet.Vector(property);
}
