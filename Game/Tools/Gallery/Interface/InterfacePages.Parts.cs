/*
 * Builds the framed plate and the placed label from which the pages are put together, and holds
 * the colours they share. Panel and Write both make their element under a given parent, tie it to
 * a point of that parent and return it, so a caller can go on to change it or hang children on its
 * object. Positions count upwards, so offsets down from a top edge are negative.
 */
namespace Harrowdeep.Tools;

/// The pieces that the pages have in common, in the colours of the game.
static partial class InterfacePages
{
    static readonly Colour ink = Colour.Hex(0x060c18),
        navy = Colour.Hex(0x0b1628),
        slate = Colour.Hex(0x1b3355),
        gold = Colour.Hex(0xd8ae5e),
        lightGold = Colour.Hex(0xf6dfa4),
        darkGold = Colour.Hex(0x7d5c2a),
        paper = Colour.Hex(0xece3cd),
        dim = Colour.Hex(0x9da6b4),
        hull = Colour.Hex(0xc24335),
        good = Colour.Hex(0x5fb35a),
        foe = Colour.Hex(0xff6d55);

    /// <summary>
    /// An L with arms 3.5 thick and a small square inside its angle, in a box of 22 units. It is
    /// drawn for the top left corner only; Panel mirrors it for the others.
    /// </summary>
    static readonly Sprite bracket = new("Bracket", "M0 0H22V3.5H3.5V22H0Z M6 6H11V11H6Z", 22);

    /// A plate with an ink line, a gold line and a bracket in each corner.
    static Image Panel(SceneObject parent, string name, Vector2 tie, Vector2 at, Vector2 size, float opacity)
    {
        var panel = Image.Make(name, parent, null, slate.Faded(opacity), size);
        panel.Rect.Tie(tie.X, tie.Y, at);
        (panel.LowerColour, panel.IsTarget) = (navy.Faded(opacity), true);
        (panel.Radius, panel.Border, panel.BorderColour) = (5, 2, darkGold);
        panel.Outline = new Outline(ink.Faded(0.9f), 2);
        panel.Shadow = new DropShadow(new Colour(0, 0, 0, 0.55f), new Vector2(0, -4), 14);
        var inner = Image.Make("Line", panel.Object, null, Colour.Clear);
        inner.Rect.Stretch(5, 5, 5, 5);
        (inner.Border, inner.BorderColour) = (1, gold.Faded(0.22f));
        for (var corner = 0; corner < 4; corner++)
        {
            // Counts 0 to 3 give (0,0), (1,0), (0,1) and (1,1), with y = 0 at the bottom.
            var (x, y) = (corner % 2, corner / 2);
            var mark = Image.Make("Bracket", panel.Object, bracket, lightGold, new Vector2(20));
            mark.Rect.Anchor = new Vector2(x, y);
            mark.Rect.Pivot = new Vector2(0, 1);
            mark.Rect.Position = new Vector2(x == 0 ? -3 : 3, y == 0 ? -3 : 3);
            // The pivot is the bracket's own outer corner, so a negative scale flips it inwards
            // around that point. At the bottom right the scale is (-1, -1) and the bracket reaches
            // left and up.
            mark.Rect.Scale = new Vector2(x == 0 ? 1 : -1, y == 0 ? -1 : 1);
        }
        return panel;
    }

    static Label Write(
        SceneObject parent,
        string text,
        Font font,
        float size,
        Colour colour,
        TextPlace place,
        Vector2 tie,
        Vector2 at,
        Vector2 box,
        float outline = 0
    )
    {
        var label = Label.Make(parent, text, font, size, colour, place, box);
        label.Rect.Tie(tie.X, tie.Y, at);
        if (outline > 0)
            label.Outline = new Outline(ink.Faded(0.95f), outline);
        return label;
    }
}
