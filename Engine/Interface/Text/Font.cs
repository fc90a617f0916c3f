namespace Harrowdeep.Engine;

/// A typeface for the interface. Its file is opened when a text is first measured, so never in a headless process.
public sealed class Font : Thing
{
    static Font? builtin;

    readonly byte[] file;
    Typeface? typeface;

    public Font(string name, byte[] file)
    {
        (Name, this.file) = (name[(name.LastIndexOf('/') + 1)..], file);
        Known.Add(new WeakReference<Font>(this));
    }

    static readonly List<WeakReference<Font>> Known = [];

    public string Name { get; }

    /// Used for bold and slanted parts of a rich text; without them the strokes are thickened or slanted.
    public Font? Bold { get; set; }
    public Font? Italic { get; set; }

    /// Asked in this order for a sign that a text's own font lacks; then any font that is loaded.
    public static List<Font> Fallbacks { get; } = [];

    /// Drawn shapes for signs that no font has, such as an anchor: by the sign's code.
    public static Dictionary<int, Sprite> Signs { get; } = [];

    /// The font of last resort: what the starter writes with before any content is loaded.
    public static Font Builtin => builtin ??= BuiltinFont.Find();

    /// The texts' language, by its two letters: the small capitals of Turkish keep the dot of their i. Set it before Label.Translator.
    public static string Language
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var known in Known)
                if (known.TryGetTarget(out var font))
                    font.typeface = null;
        }
    } = "en";

    internal Typeface Face => typeface ??= new Typeface(Name, file);

    /// This font, or the first one that has the sign.
    internal Font For(int sign)
    {
        if (sign <= ' ' || Writes(sign))
            return this;
        foreach (var font in Fallbacks)
            if (font && font.Writes(sign))
                return font;
        foreach (var known in Known)
            if (known.TryGetTarget(out var font) && font && font.Writes(sign))
                return font;
        return this;
    }

    /// Some fonts have a few Greek letters as signs of mathematics: a word must not be mixed from two fonts.
    bool Writes(int sign) => Face.Has(sign) && (sign is < 0x370 or > 0x3ff || Face.Has('α'));

    public override string ToString() => Name;
}
