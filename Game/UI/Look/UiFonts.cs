/*
 * Keeps one font for each path and, before the first scene, ties the bold and italic faces to
 * their regular ones and adds fonts to the engine's fallback list.
 */
namespace Harrowdeep.UI;

/// The three text fonts of the interface. Letters that a font lacks come from the others.
public static class UiFonts
{
    static readonly Dictionary<string, Font> loaded = [];

    public static Font Regular => Load("Fonts/Inter-Regular");
    public static Font SemiBold => Load("Fonts/Inter-SemiBold");
    public static Font Bold => Load("Fonts/Inter-Bold");

    public static Font Load(string path)
    {
        // A kept font that no longer counts as alive is loaded again. A path without a font keeps
        // the built-in one.
        if (loaded.TryGetValue(path, out var font) && font)
            return font;
        return loaded[path] = GameRes.Load<Font>(path) ?? Font.Builtin;
    }

    [StartUp(LoadType.BeforeFirstScene)]
    static void Prepare()
    {
        if (App.Headless)
            return;
        (Regular.Bold, Regular.Italic) = (Bold, GameRes.Load<Font>("Fonts/Inter-Italic"));
        var serif = Load("Fonts/EBGaramond-Medium");
        (serif.Bold, serif.Italic) = (Load("Fonts/EBGaramond-Bold"), Load("Fonts/EBGaramond-Italic"));
        Font.Fallbacks.AddRange([serif, Regular, Load("Fonts/Signs"), Load("Fonts/Symbols")]);
    }
}
