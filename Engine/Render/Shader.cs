using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text;

namespace Harrowdeep.Engine;

public enum Blend
{
    None,
    Alpha,
    Premultiplied,
    Additive,
    Material,
}

/// A text that tells the graphics device how to paint, found by its name. Texts without a vertex part are pieces
/// that others include. Its head holds one order a line:
/// #shader name, #only map (seen by cameras of that map alone), #queue 2000, #blend alpha, #cull back,
/// #depth write|test|off, #shadows off, #scene-depth, #edges soft (alpha tells how much of a pixel is covered),
/// #property _Name 0 0 0 0, #instance _Name 1 1 1 1 (a value that each instance may have of its own); then the parts
/// #vertex and #fragment with #include name.
public sealed class Shader
{
    /// Floats that an instance carries besides its place.
    internal const int InstanceFloats = 12;

    static readonly Dictionary<string, Shader> all = [];
    static readonly HashSet<string> missing = [];

    readonly Dictionary<string, string> parts = new()
    {
        ["vertex"] = "",
        ["fragment"] = "",
        [""] = "",
    };

    static Shader()
    {
        var home = Assembly.GetExecutingAssembly();
        foreach (var name in home.GetManifestResourceNames().Where(static n => n.EndsWith(".glsl")))
        {
            using var reader = new StreamReader(home.GetManifestResourceStream(name)!);
            _ = new Shader(reader.ReadToEnd());
        }
    }

    /// Reads a text and makes it known under its name; a later one replaces an earlier one.
    public Shader(string text)
    {
        var part = "";
        var body = new StringBuilder();
        foreach (var line in text.Split('\n'))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words is ["#vertex" or "#fragment"])
            {
                parts[part] = body.ToString();
                body.Clear();
                part = words[0][1..];
                continue;
            }
            if (part.Length == 0 && words.Length > 0 && Order(words))
                continue;
            body.Append(line.TrimEnd('\r')).Append('\n');
        }
        parts[part] = body.ToString();
        if (Name.Length == 0)
            throw new InvalidDataException("A shader text without a name");
        all[Name] = this;
    }

    public string Name { get; private set; } = "";
    public int Queue { get; private set; } = 2000;
    internal string Map { get; private set; } = "";
    internal Blend Blend { get; private set; }
    internal bool IsCulled { get; private set; }
    internal bool WritesDepth { get; private set; } = true;
    internal bool TestsDepth { get; private set; } = true;
    internal bool CastsShadows { get; private set; } = true;
    internal bool NeedsSceneDepth { get; private set; }
    internal bool HasSoftEdges { get; private set; }
    internal bool IsPiece => parts["vertex"].Length == 0;

    internal Dictionary<int, Vector4> Defaults { get; } = [];

    /// Properties that travel with each instance: where their floats start, and how many.
    internal List<(int Number, int Start, int Length)> Instanced { get; } = [];

    internal object? Program,
        ShadowProgram;
    HashSet<int>? uniforms;

    /// Whether a value of this name makes any difference to the whole surface.
    internal bool Reads(int number)
    {
        if (uniforms == null)
        {
            uniforms = [];
            var text = Source("vertex", "") + Source("fragment", "");
            foreach (var line in text.Split('\n'))
                if (line.StartsWith("uniform ", StringComparison.Ordinal))
                    foreach (var word in line.Split(' ', ',', ';', '['))
                        if (word.StartsWith('_'))
                            uniforms.Add(new Property(word).Number);
        }
        return uniforms.Contains(number);
    }

    internal bool IsInstanced(int number)
    {
        foreach (var one in Instanced)
            if (one.Number == number)
                return true;
        return false;
    }

    internal static IEnumerable<Shader> All => all.Values.Where(static shader => !shader.IsPiece);

    public static Shader? Find(string name) => all.GetValueOrDefault(name) is { IsPiece: false } shader ? shader : null;

    internal static Shader Missing(string name)
    {
        if (missing.Add(name) && !App.Headless)
            Log.Warning($"There is no shader \"{name}\"; its surfaces are painted plain");
        return all["Unlit"];
    }

    /// The whole text of one part, with what it includes.
    internal string Source(string part, string defines)
    {
        var text = new StringBuilder("#version 330 core\n").Append(defines);
        if (part == "vertex")
            foreach (var (number, start, length) in Instanced)
                text.Append(
                    $"#define {PropertyName(number)} iMore{start / 4}{(length == 4 ? "" : "." + "xyzw".Substring(start % 4, length))}\n"
                );
        var included = new HashSet<string>();
        Include(parts[""] + parts[part], text, included);
        return text.ToString();
    }

    static void Include(string body, StringBuilder text, HashSet<string> included)
    {
        foreach (var line in body.Split('\n'))
        {
            if (!line.StartsWith("#include ", StringComparison.Ordinal))
            {
                text.Append(line).Append('\n');
                continue;
            }
            var name = line[9..].Trim();
            if (!included.Add(name))
                continue;
            if (all.TryGetValue(name, out var piece))
                Include(piece.parts[""], text, included);
            else
                throw new InvalidDataException($"There is no shader piece \"{name}\"");
        }
    }

    static string PropertyName(int number) => Property.NameOf(number);

    bool Order(string[] words)
    {
        switch (words[0])
        {
            case "#shader":
            case "#piece":
                Name = string.Join(' ', words[1..]);
                return true;
            case "#only":
                Map = words[1];
                return true;
            case "#queue":
                Queue = int.Parse(words[1], CultureInfo.InvariantCulture);
                return true;
            case "#blend":
                Blend = Enum.Parse<Blend>(words[1], true);
                return true;
            case "#cull":
                IsCulled = words[1] == "back";
                return true;
            case "#depth":
                (TestsDepth, WritesDepth) = (words[1] != "off", words[1] == "write");
                return true;
            case "#shadows":
                CastsShadows = words[1] != "off";
                return true;
            case "#edges":
                HasSoftEdges = words[1] == "soft";
                return true;
            case "#scene-depth":
                NeedsSceneDepth = true;
                return true;
            case "#property":
                Defaults[new Property(words[1]).Number] = Values(words.AsSpan(2));
                return true;
            case "#instance":
                AddInstanced(new Property(words[1]).Number, words);
                return true;
            default:
                return false;
        }
    }

    void AddInstanced(int number, string[] words)
    {
        var length = words.Length - 2;
        var start = Instanced.Count > 0 ? Instanced[^1].Start + Instanced[^1].Length : 0;
        if (start % 4 + length > 4)
            start = (start + 3) / 4 * 4;
        if (start + length > InstanceFloats)
            throw new InvalidDataException($"\"{Name}\" asks for too many values per instance");
        Instanced.Add((number, start, length));
        Defaults[number] = Values(words.AsSpan(2));
    }

    /// One number stands for all four.
    internal static Vector4 Values(ReadOnlySpan<string> numbers)
    {
        var value = Vector4.Zero;
        for (var i = 0; i < numbers.Length; i++)
            value[i] = float.Parse(numbers[i], CultureInfo.InvariantCulture);
        return numbers.Length == 1 ? new Vector4(value.X) : value;
    }
}
