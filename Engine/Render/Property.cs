namespace Harrowdeep.Engine;

/// A shader property's name, resolved once into a small number. Names turn into it by themselves;
/// keep one in a static field where a value is set every frame.
public readonly record struct Property
{
    static readonly Dictionary<string, int> numbers = [];
    static readonly List<string> names = [];

    public Property(string name)
    {
        if (numbers.TryGetValue(name, out var number))
        {
            Number = number;
            return;
        }
        Number = names.Count;
        numbers.Add(name, Number);
        names.Add(name);
    }

    public int Number { get; }
    public string Name => NameOf(Number);

    internal static string NameOf(int number) => names[number];

    public static implicit operator Property(string name) => new(name);

    public override string ToString() => Name;
}
