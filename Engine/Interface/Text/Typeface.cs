/*
 * Measures characters and pairs through HarfBuzz and keeps the answers. Glyph, Advance and Kern
 * look into arrays for low codes and into dictionaries for the others, and call Measure or
 * MeasureKern on a miss; both go through Shape, which refills one shared buffer, so calls must not
 * overlap. At keeps the drawn Letters apart from these, until the atlas changes its generation.
 * With an empty or unreadable file there is no shaper: the measures are 0 and the default heights
 * hold.
 */
using System.Runtime.InteropServices;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using ShapeBuffer = HarfBuzzSharp.Buffer;
using ShapeFont = HarfBuzzSharp.Font;

namespace Harrowdeep.Engine;

/// The measures of a font, each asked from its file once; after that, measuring a text is plain arithmetic.
/// All lengths are shares of the font's size.
sealed class Typeface
{
    /// <summary>
    /// Codes below Near index the arrays directly; kerning pairs below Ascii fill a table of 128 ×
    /// 128. Precision is the number of shaper units in one font size.
    /// </summary>
    const int Near = 0x250,
        Ascii = 128,
        Precision = 1000;

    // Digits stand on the line and are all as wide, so that running numbers do not wobble.
    static readonly Feature[] features = [Feature.Parse("lnum"), Feature.Parse("tnum"), Feature.Parse("liga=0"), Feature.Parse("clig=0")];

    readonly ShapeBuffer buffer = new();
    readonly Language language = new(Engine.Font.Language);
    readonly ShapeFont? shaper;

    // The shaper reads from all three as long as it lives; the bytes must not be moved.
    readonly byte[] pinned = [];
    readonly Blob? blob;
    readonly Face? face;
    readonly ushort[] glyphs = new ushort[Near];
    readonly float[] advances = new float[Near],
        kerns = new float[Ascii * Ascii];
    readonly Dictionary<int, (ushort Glyph, float Advance)> far = [];
    readonly Dictionary<(int, int), float> farKerns = [];
    readonly Dictionary<(int Pixels, int Outline, int Look), Letters> letters = [];
    int generation;

    public Typeface(string name, byte[] file)
    {
        // NaN marks what has not been asked yet, since 0 is a proper answer.
        Array.Fill(advances, float.NaN);
        Array.Fill(kerns, float.NaN);
        if (file.Length == 0)
            return;
        Skia = SKTypeface.FromData(SKData.CreateCopy(file));
        if (Skia == null)
        {
            Log.Warning($"The font {name} cannot be read");
            return;
        }
        // The blob gets a bare address, so the garbage collector must neither move nor free these
        // bytes while the shaper is in use.
        pinned = GC.AllocateUninitializedArray<byte>(file.Length, pinned: true);
        file.CopyTo(pinned, 0);
        blob = new Blob(Marshal.UnsafeAddrOfPinnedArrayElement(pinned, 0), file.Length, MemoryMode.ReadOnly);
        face = new Face(blob, 0);
        shaper = new ShapeFont(face);
        shaper.SetFunctionsOpenType();
        shaper.SetScale(Precision, Precision);
        using var measured = new SKFont(Skia, Precision) { LinearMetrics = true };
        // Skia counts downwards, so its ascent is negative: -930 becomes 0.93.
        var metrics = measured.Metrics;
        (Ascent, Descent) = (-metrics.Ascent / Precision, metrics.Descent / Precision);
        Capital = metrics.CapHeight > 0 ? metrics.CapHeight / Precision : Ascent * 0.7f;
    }

    public SKTypeface? Skia { get; }
    public float Ascent { get; } = 0.9f;
    public float Descent { get; } = 0.25f;

    /// The height of a capital letter: texts are centred by it.
    public float Capital { get; } = 0.65f;

    public float LineHeight => Ascent + Descent;

    /// <summary>
    /// Glyph 0 is the font's sign for a missing character.
    /// </summary>
    public bool Has(int sign) => Glyph(sign) != 0;

    public ushort Glyph(int sign)
    {
        if (sign < Near)
        {
            // Glyph and advance are filled together, so the NaN in advances answers for both
            // arrays.
            if (float.IsNaN(advances[sign]))
                (glyphs[sign], advances[sign]) = Measure(sign);
            return glyphs[sign];
        }
        return Far(sign).Glyph;
    }

    public float Advance(int sign)
    {
        if (sign >= Near)
            return Far(sign).Advance;
        if (float.IsNaN(advances[sign]))
            (glyphs[sign], advances[sign]) = Measure(sign);
        return advances[sign];
    }

    /// How much closer the second letter comes to the first.
    public float Kern(int first, int second)
    {
        // As 128 is a power of two, this holds only if both codes are below it. "AV" is entry 65 *
        // 128 + 86 = 8406.
        if ((first | second) < Ascii)
        {
            ref var near = ref kerns[first * Ascii + second];
            if (float.IsNaN(near))
                near = MeasureKern(first, second);
            return near;
        }
        // The reference stays good while measuring, because MeasureKern adds nothing to farKerns.
        ref var kern = ref CollectionsMarshal.GetValueRefOrAddDefault(farKerns, (first, second), out var isKnown);
        if (!isKnown)
            kern = MeasureKern(first, second);
        return kern;
    }

    /// The drawn letters for a size, an outline (both in pixels) and a look.
    public Letters At(float pixels, float outline, int look = 0)
    {
        const int steps = 8;
        // A new atlas generation makes all kept letters stale.
        if (generation != Atlas.Generation)
        {
            letters.Clear();
            generation = Atlas.Generation;
        }
        // Sizes are rounded to eighths of a pixel so that near ones share letters: 15.3 becomes
        // 122, which is 15.25.
        var key = ((int)MathF.Round(pixels * steps), (int)MathF.Round(outline * steps), look);
        ref var found = ref CollectionsMarshal.GetValueRefOrAddDefault(letters, key, out _);
        return found ??= new Letters(this, key.Item1 / (float)steps, key.Item2 / (float)steps, look);
    }

    (ushort Glyph, float Advance) Far(int sign)
    {
        ref var known = ref CollectionsMarshal.GetValueRefOrAddDefault(far, sign, out var isKnown);
        if (!isKnown)
            known = Measure(sign);
        return known;
    }

    (ushort, float) Measure(int sign)
    {
        // Control characters and lone surrogates measure 0; ConvertFromUtf32 would throw on the
        // latter.
        if (shaper == null || sign < ' ' || !Rune.IsValid(sign))
            return default;
        var advance = Shape(char.ConvertFromUtf32(sign));
        // Reads what Shape has just left in the buffer, so no other shaping may come between.
        var glyph = (ushort)buffer.GetGlyphInfoSpan()[0].Codepoint;
        // A sign the font lacks but Font.Signs knows gets a width from the capital height: 0.65
        // gives 0.8775.
        return (glyph, glyph == 0 && Engine.Font.Signs.ContainsKey(sign) ? Capital * 1.35f : advance);
    }

    /// <summary>
    /// The pair's width less both single widths: 1.25 - 0.66 - 0.66 gives -0.07, which draws the
    /// letters together.
    /// </summary>
    float MeasureKern(int first, int second) =>
        shaper == null || first <= ' ' || second <= ' ' || !Rune.IsValid(first) || !Rune.IsValid(second)
            ? 0
            : Shape(char.ConvertFromUtf32(first) + char.ConvertFromUtf32(second)) - Advance(first) - Advance(second);

    /// <summary>
    /// Both callers make sure that there is a shaper.
    /// </summary>
    float Shape(string text)
    {
        buffer.ClearContents();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        buffer.Language = language;
        shaper!.Shape(buffer, features);
        var width = 0;
        foreach (var place in buffer.GetGlyphPositionSpan())
            width += place.XAdvance;
        return width / (float)Precision;
    }
}
