/*
 * Copies each font file of one table from its package into the build's output.
 */
namespace Harrowdeep.Content;

/// The typefaces of the interface, as their packages bring them.
static class Fonts
{
    const string Sans = "@expo-google-fonts/alegreya-sans",
        Serif = "@expo-google-fonts/eb-garamond",
        Title = "@expo-google-fonts/cinzel",
        Signs = "@expo-google-fonts/noto-sans-symbols-2",
        Symbols = "@expo-google-fonts/noto-sans-symbols";

    // csharpier-ignore
    static readonly (string Name, string Package, string File)[] faces =
    [
        ("Inter-Regular",          Sans,  "400Regular/AlegreyaSans_400Regular.ttf"),
        ("Inter-SemiBold",         Sans,  "700Bold/AlegreyaSans_700Bold.ttf"),
        ("Inter-Italic",           Sans,  "400Regular_Italic/AlegreyaSans_400Regular_Italic.ttf"),
        ("Inter-Bold",             Sans,  "800ExtraBold/AlegreyaSans_800ExtraBold.ttf"),
        ("EBGaramond-Medium",      Serif, "500Medium/EBGaramond_500Medium.ttf"),
        ("EBGaramond-Italic",      Serif, "500Medium_Italic/EBGaramond_500Medium_Italic.ttf"),
        ("EBGaramond-Bold",        Serif, "700Bold/EBGaramond_700Bold.ttf"),
        ("Cinzel-Bold",            Title, "700Bold/Cinzel_700Bold.ttf"),
        ("Signs",                  Signs, "400Regular/NotoSansSymbols2_400Regular.ttf"),
        ("Symbols",                Symbols, "400Regular/NotoSansSymbols_400Regular.ttf"),
    ];

    /// <summary>
    /// These are the packages that the table draws on; a face from another package needs a constant
    /// and a place in this list too.
    /// </summary>
    [Step("fonts", Sans, Serif, Title, Signs, Symbols)]
    static void Make(Output output)
    {
        // The name is only the key under which a face is stored and needn't match the typeface:
        // "Fonts/Inter-SemiBold" holds the bytes of Alegreya Sans 700. A missing file makes
        // ReadAllBytes throw, which ends the loop at that face.
        foreach (var (name, package, file) in faces)
            output.Add("Fonts/" + name, "font", File.ReadAllBytes(Path.Combine(Repository.Package(package), file)));
    }
}
