/*
 * Binds a shader, fixed for life, to a sheet of values that can change. Reads and writes pass
 * through to the sheet, which finds its defaults in the shader. DrawList takes Queue and Number
 * for its sort keys and joins only things that share the same Material, so a copy is drawn by
 * calls of its own.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// How a surface is painted: a shader and its values. Renderers share it; Copy gives one of your own.
public sealed class Material : Thing
{
    static int made;

    readonly Sheet values;

    public Material(string shader, string name = "")
    {
        // An unknown name gets a substitute from Missing.
        Shader = Shader.Find(shader) ?? Shader.Missing(shader);
        Name = name.Length > 0 ? name : shader;
        values = new Sheet(this);
    }

    public string Name { get; set; }
    public Shader Shader { get; }

    /// The place in the picture's order: 2000 solid, 2450 water, 3000 see-through. The shader proposes it.
    public int Queue
    {
        get => queue ?? Shader.Queue;
        set => queue = value;
    }
    /// <summary>
    /// Null as long as nobody has set a queue; the shader's then counts.
    /// </summary>
    int? queue;

    /// <summary>
    /// Counts up from 1 in the order of making.
    /// </summary>
    internal int Number { get; } = ++made;
    internal Properties Values => values;

    public bool Has(Property property) => values.Has(property);

    public float Float(Property property) => values.Float(property);

    public Colour Colour(Property property) => values.Colour(property);

    public Texture? Texture(Property property) => values.Texture(property);

    public void Set(Property property, float value) => values.Set(property, value);

    public void Set(Property property, Vector4 value) => values.Set(property, value);

    public void Set(Property property, Colour value) => values.Set(property, value);

    public void Set(Property property, Texture? value) => values.Set(property, value);

    public void Set(Property property, Vector4[] value) => values.Set(property, value);

    public void Set(Property property, in Matrix4x4 value) => values.Set(property, value);

    public Material Copy(string? name = null)
    {
        // Hands on the field and not the property, so a copy without a queue of its own still
        // follows the shader.
        var copy = new Material(Shader.Name, name ?? Name) { queue = queue };
        copy.values.CopyFrom(values);
        return copy;
    }

    public void Destroy() => IsDestroyed = true;

    public override string ToString() => Name;

    sealed class Sheet(Material owner) : Properties
    {
        /// <summary>
        /// False when the shader has no default for this number.
        /// </summary>
        private protected override bool Default(int number, out Vector4 value) => owner.Shader.Defaults.TryGetValue(number, out value);
    }
}
