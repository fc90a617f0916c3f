namespace Harrowdeep.UI;

/// What the parts of the sea's screen stand on: the windows' navy, but as glass. The water shows through a plate as long as nobody
/// needs it in a fight; the few that are looked for at once are darker and have gold corners.
public static class HudPlate
{
    public enum Kind
    {
        Quiet,
        Chosen,
        Foe,
        Strip,
    }

    public const float Radius = 5;

    /// How much of the sea its upper and its lower edge hide, and its lines.
    readonly record struct Look(float Upper, float Lower, Colour Line, Colour Corners);

    static readonly Colour gold = Colour.Hex(0xd8ae5e),
        lightGold = Colour.Hex(0xf6dfa4),
        foe = Colour.Hex(0xff6d55);

    // csharpier-ignore
    static readonly Dictionary<Kind, Look> looks = new()
    {
        //                    upper  lower  line               corners
        [Kind.Quiet]  = new(0.62f, 0.78f, gold.Faded(0.30f), Colour.Clear),
        [Kind.Chosen] = new(0.84f, 0.92f, gold.Faded(0.70f), lightGold),
        [Kind.Foe]    = new(0.72f, 0.82f, foe.Faded(0.55f),  Colour.Clear),
        [Kind.Strip]  = new(0.92f, 0.96f, gold.Faded(0.70f), Colour.Clear),
    };

    public static Image Make(string name, SceneObject parent, Kind kind, Vector2 size, Vector2 at = default)
    {
        var plate = Image.Make(name, parent, null, Colour.White, size, at);
        Wear(plate, kind);
        return plate;
    }

    public static void Wear(Image plate, Kind kind)
    {
        var look = looks[kind];
        plate.Sprite = null;
        RoundedBar.Apply(plate, Radius);
        (plate.Colour, plate.LowerColour) = (UiStyle.WindowFill with { A = look.Upper }, UiStyle.WindowDepth with { A = look.Lower });
        (plate.Border, plate.BorderColour) = (1.25f, look.Line);
        if (look.Corners.A > 0)
            AddCorners(plate, look.Corners);
    }

    static void AddCorners(Image plate, Colour colour)
    {
        const float Outside = 3,
            Finer = 4;
        var corners = Image.Make("Corners", plate.Object, HudArt.Get("hud3_corners", 56), colour);
        (corners.Style, corners.BorderFactor) = (ImageStyle.Sliced, Finer);
        corners.Rect.Stretch(-Outside, -Outside, -Outside, -Outside);
    }
}
