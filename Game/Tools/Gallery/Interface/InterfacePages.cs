namespace Harrowdeep.Tools;

/// What the gallery's pages show of the interface: each function builds a canvas and answers its object.
static partial class InterfacePages
{
    static readonly Font Title = Face("Cinzel-Bold"),
        Text = Face("EBGaramond-Medium"),
        Sans = Face("Inter-Regular");

    static InterfacePages()
    {
        (Text.Bold, Text.Italic) = (Face("EBGaramond-Bold"), Face("EBGaramond-Italic"));
        if (!Font.Fallbacks.Contains(Text))
            Font.Fallbacks.Add(Text);
    }

    static Font Face(string name) => GameRes.Load<Font>("Fonts/" + name) ?? Font.Builtin;

    static Sprite? Icon(string name) => GameRes.Load<Sprite>("Gallery/Icons/" + name);
}
