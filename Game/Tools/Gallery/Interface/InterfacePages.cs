namespace Harrowdeep.Tools;

/// The gallery's pages about the interface, each a function that builds it and answers its root.
public static partial class InterfacePages
{
    public static readonly (string Name, Func<SceneObject> Build)[] All =
    [
        ("Hud", Hud),
        ("Shop", Shop),
        ("Controls", Controls),
        ("Fonts", Fonts),
    ];

    static readonly Font Title = Face("Cinzel-Bold"), Text = Face("EBGaramond-Medium"), Sans = Face("AlegreyaSans-Medium");

    static InterfacePages()
    {
        (Text.Bold, Text.Italic) = (Face("EBGaramond-Bold"), Face("EBGaramond-Italic"));
        if (!Font.Fallbacks.Contains(Text)) Font.Fallbacks.Add(Text);
    }

    static Font Face(string name) => GameRes.Load<Font>("Fonts/" + name) ?? Font.Builtin;
    static Sprite? Icon(string name) => GameRes.Load<Sprite>("Gallery/Icons/" + name);
}
