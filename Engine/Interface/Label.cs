using System.Numerics;
using System.Runtime.CompilerServices;

namespace Harrowdeep.Engine;

/// A text. Its measures are right at once, before anything is drawn.
public sealed partial class Label : Graphic
{
    // A text that changes often is never a string, unless somebody asks.
    char[] letters = [];
    int length;
    string? text = "",
        translated;
    Font? font;
    float size = 20,
        lineSpacing = 1,
        smallest;
    TextPlace place = TextPlace.Middle;
    bool wraps,
        truncates,
        isRich = true,
        isBold,
        isSlanted;

    static Func<string, string>? translator;

    /// Turns every text into what the player reads; the text itself stays as it was set. Setting it again reads all anew.
    public static Func<string, string>? Translator
    {
        get => translator;
        set
        {
            translator = value;
            foreach (var label in Live.All<Label>())
            {
                label.translated = null;
                label.Changed();
            }
        }
    }

    /// Something a player wrote: shown letter by letter, never translated, without tags.
    public bool IsAsIs
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            (isRich, translated) = (!value, null);
            Changed();
        }
    }

    /// Setting the same text again costs nothing.
    public string Text
    {
        get => text ??= new string(letters, 0, length);
        set
        {
            value ??= "";
            if (value.AsSpan().SequenceEqual(Characters))
                return;
            (text, translated, length) = (value, null, -1);
            Changed();
        }
    }

    public Font Font
    {
        get => font.OrNull() ?? Font.Builtin;
        set
        {
            if (font != value)
            {
                font = value;
                Changed();
            }
        }
    }
    public float FontSize
    {
        get => size;
        set => Set(ref size, value);
    }
    public TextPlace Place
    {
        get => place;
        set
        {
            if (place != value)
            {
                place = value;
                Changed();
            }
        }
    }

    /// Begins a new line where the box ends; else a line runs on past it.
    public bool Wraps
    {
        get => wraps;
        set => Set(ref wraps, value);
    }

    /// Leaves out the lines that the box has no room for; three dots tell.
    public bool Truncates
    {
        get => truncates;
        set => Set(ref truncates, value);
    }

    public float LineSpacing
    {
        get => lineSpacing;
        set => Set(ref lineSpacing, value);
    }

    /// Above 0, the text shrinks down to this size until it fits into its box.
    public float SmallestSize
    {
        get => smallest;
        set => Set(ref smallest, value);
    }

    /// The size in which the text is written, once it fits.
    public float ShownSize => FittingSize;

    /// Understands tags. Off for everything that players write.
    public bool IsRich
    {
        get => isRich;
        set => Set(ref isRich, value);
    }

    public bool IsBold
    {
        get => isBold;
        set => Set(ref isBold, value);
    }
    public bool IsSlanted
    {
        get => isSlanted;
        set => Set(ref isSlanted, value);
    }

    /// The box becomes as high as the text, and as wide too unless it wraps.
    public bool FollowsText
    {
        get;
        set
        {
            field = value;
            if (value)
                Object.GetOrAdd<TextFit>();
            Changed();
        }
    }

    /// The width of the longest line if none is broken.
    public float PreferredWidth
    {
        get
        {
            if (App.Headless)
                return Characters.Length * size / 2;
            if (!wraps)
                return Flow.Width;
            measure.Set(Shown, StyleAt(FittingSize), 0);
            return measure.Width;
        }
    }

    /// The height of all lines, broken at the box's width if the text wraps.
    public float PreferredHeight => App.Headless ? size * 1.2f : Flow.Height;

    /// Sets a composed text: label.Write($"{hull} / {most}"). Makes no garbage while the result stays the same.
    public void Write(ref DefaultInterpolatedStringHandler composed)
    {
        if (!composed.Text.SequenceEqual(Characters))
        {
            (text, translated, length) = (null, null, composed.Text.Length);
            if (letters.Length < length)
                letters = new char[length + 8];
            composed.Text.CopyTo(letters);
            Changed();
        }
        composed.Clear();
    }

    internal ReadOnlySpan<char> Characters => text != null ? text : letters.AsSpan(0, length);

    /// What the player reads.
    internal ReadOnlySpan<char> Shown => translator == null || IsAsIs ? Characters : translated ??= translator(Text);

    /// A new label in the middle of a parent; the pointer passes through.
    public static Label Make(
        SceneObject parent,
        string text,
        Font? font,
        float size,
        Colour colour,
        TextPlace place = TextPlace.Middle,
        Vector2 box = default,
        Vector2 position = default
    )
    {
        var label = new Label
        {
            text = text,
            font = font,
            size = size,
            place = place,
            Colour = colour,
        };
        Rect.Make("Text", parent, box, position).Object.Add(label);
        return label;
    }

    protected internal override void Changed()
    {
        flowIsStale = true;
        base.Changed();
    }

    protected override void OnCopied()
    {
        text = Text; // before its letters go
        letters = [];
        flow = null;
        flowIsStale = true;
    }
}
