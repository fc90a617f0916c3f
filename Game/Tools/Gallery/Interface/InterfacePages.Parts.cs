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
        shield = Colour.Hex(0x3d9bd8),
        good = Colour.Hex(0x5fb35a),
        foe = Colour.Hex(0xff6d55),
        rare = Colour.Hex(0xb97ce8);

    static readonly Sprite bracket = new("Bracket", "M0 0H22V3.5H3.5V22H0Z M6 6H11V11H6Z", 22);

    /// A plate with an ink line, a gold line and a bracket in each corner.
    static Image Panel(SceneObject parent, string name, Vector2 tie, Vector2 at, Vector2 size, float opacity = 0.9f)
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
            var (x, y) = (corner % 2, corner / 2);
            var mark = Image.Make("Bracket", panel.Object, bracket, lightGold, new Vector2(20));
            mark.Rect.Anchor = new Vector2(x, y);
            mark.Rect.Pivot = new Vector2(0, 1);
            mark.Rect.Position = new Vector2(x == 0 ? -3 : 3, y == 0 ? -3 : 3);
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

    /// A round bar that shines a little on its upper side.
    static (Image Fill, Label Label) Bar(SceneObject parent, string name, Colour colour, Vector2 tie, Vector2 at, Vector2 size, string text)
    {
        var back = Image.Make(name, parent, null, ink.Faded(0.85f), size);
        back.Rect.Tie(tie.X, tie.Y, at);
        (back.Radius, back.Border, back.BorderColour) = (4, 1, darkGold);
        var fill = Image.Make("Fill", back.Object, null, Colour.Lerp(colour, Colour.White, 0.18f));
        fill.Rect.Stretch(2, 2, 2, 2);
        (fill.LowerColour, fill.Radius, fill.Fill) = (Colour.Lerp(colour, ink, 0.3f), 3, ImageFill.FromLeft);
        var label = Label.Make(back.Object, text, Text, size.Y * 0.86f, paper, box: size);
        (label.IsBold, label.Outline) = (true, new Outline(ink, 1.6f));
        return (fill, label);
    }

    internal sealed record Slot(Image Face, Image Icon, Image Sweep, Label Centre, Label Count);

    static Slot MakeSlot(SceneObject parent, string name, string icon, Colour colour, string key, string count, Vector2 at, float size)
    {
        var face = Image.Make(name, parent, null, slate, new Vector2(size), at);
        (face.LowerColour, face.IsTarget, face.Radius, face.Border, face.BorderColour) = (navy, true, 6, 2, gold.Faded(0.75f));
        face.Outline = new Outline(ink, 1.5f);
        var picture = Image.Make("Icon", face.Object, Icon(icon), Colour.Lerp(colour, Colour.White, 0.35f), new Vector2(size * 0.74f));
        picture.LowerColour = Colour.Lerp(colour, ink, 0.15f);
        var sweep = Image.Make("Sweep", face.Object, null, new Colour(0.01f, 0.02f, 0.05f, 0.72f), new Vector2(size - 4));
        (sweep.Fill, sweep.Amount) = (ImageFill.CounterClockwise, 0);
        var centre = Write(face.Object, "", Title, size * 0.4f, Colour.White, TextPlace.Middle, new(0.5f), default, new(size), 2);
        var amount = Write(
            face.Object,
            count,
            Text,
            size * 0.27f,
            Colour.White,
            TextPlace.LowerRight,
            new(1, 0),
            new(-5, 2),
            new(size, 20),
            1.6f
        );
        var caption = Write(
            face.Object,
            key,
            Text,
            size * 0.25f,
            lightGold,
            TextPlace.UpperLeft,
            new(0, 1),
            new(5, -2),
            new(size, 20),
            1.6f
        );
        amount.IsBold = caption.IsBold = true;
        return new Slot(face, picture, sweep, centre, amount);
    }
}
