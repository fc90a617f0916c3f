/*
 * Builds a still page of controls in six sections. Controls makes the window and passes each
 * Section to the method that fills it; Press, Tick, Slide, Field, Scroll and Cell build single
 * controls for those methods. States that normally need a pointer or keyboard are brought about by
 * calling the controls directly. Children are placed by fixed offsets, so a change of size in one
 * place usually needs matching changes in others.
 */
namespace Harrowdeep.Tools;

/// Every control in every state, and what an image can do.
static partial class InterfacePages
{
    public static SceneObject Controls()
    {
        var root = Canvas.Make("Controls", 10).Object;
        var window = Panel(root, "Window", new(0.5f), default, new(1800, 980), 0.97f).Object;
        Write(window, "Every Control", Title, 42, lightGold, TextPlace.Middle, new(0.5f, 1), new(0, -14), new(700, 56));
        Buttons(Section(window, "Buttons", 0, 0));
        Choices(Section(window, "Toggles and sliders", 1, 0));
        Fields(Section(window, "Text fields", 2, 0));
        Fills(Section(window, "Fills", 0, 1));
        Surfaces(Section(window, "Surfaces", 1, 1));
        Lists(Section(window, "Lists, clips, layers", 2, 1));
        return root;
    }

    static SceneObject Section(SceneObject window, string name, int column, int row)
    {
        var section = Image.Make(name, window, null, ink.Faded(0.35f), new(570, 420));
        // Sections of 570 by 420 are set 15 apart. Column 2, row 1 starts at (1200, -521) and ends
        // at 1770, which leaves the same margin of 30 on the right as on the left.
        section.Rect.Tie(0, 1, new(30 + column * 585, -86 - row * 435));
        (section.Radius, section.Border, section.BorderColour) = (10, 1, darkGold.Faded(0.6f));
        Write(section.Object, name, Title, 22, gold, TextPlace.UpperLeft, new(0, 1), new(20, -12), new(400, 30));
        return section.Object;
    }

    static void Buttons(SceneObject on)
    {
        (string Text, Colour Colour)[] kinds =
        [
            ("Normal", slate),
            ("Primary", Colour.Hex(0x8a6322)),
            ("Danger", Colour.Hex(0x8a2a20)),
            ("Selected", Colour.Hex(0x3d5f8f)),
        ];
        string[] states = ["at rest", "under the pointer", "pressed", "disabled"];
        // The remainder picks the kind and the quotient the state: button 9 is in column 1, row 2,
        // so it is "Primary" and pressed.
        for (var i = 0; i < 16; i++)
        {
            var face = Press(
                on,
                "Button",
                kinds[i % 4].Text,
                new(0, 1),
                new(20 + i % 4 * 134, -76 - i / 4 * 82),
                new(126, 46),
                kinds[i % 4].Colour,
                19
            );
            var button = face.Object.Get<Button>()!;
            // The handlers are called by hand with an empty event, so the state shows without a
            // real pointer.
            if (i / 4 == 1)
                button.OnPointerEnter(new PointerEvent());
            if (i / 4 == 2)
                button.OnPointerDown(new PointerEvent());
            if (i / 4 == 3)
                button.IsInteractive = false;
            // Only the first button of a row writes the caption, as the state is the same for the
            // whole row.
            if (i % 4 == 0)
                Write(on, states[i / 4], Text, 18, dim, TextPlace.UpperLeft, new(0, 1), new(22, -54 - i / 4 * 82), new(200, 22)).IsSlanted =
                    true;
        }
    }

    /// <summary>
    /// Makes a button and returns its face; a caller that needs the Button itself fetches it from
    /// the face's object, as Buttons does.
    /// </summary>
    static Image Press(SceneObject parent, string name, string text, Vector2 tie, Vector2 at, Vector2 size, Colour colour, float font)
    {
        var face = Image.Make(name, parent, null, colour, size);
        face.Rect.Tie(tie.X, tie.Y, at);
        // The lower edge is the same colour taken 45 percent of the way to ink, so any colour
        // passed in gets a matching gradient.
        face.LowerColour = Colour.Lerp(colour, ink, 0.45f);
        face.Radius = 8;
        face.Border = 1.5f;
        face.BorderColour = darkGold;
        face.Outline = new Outline(ink.Faded(0.6f), 1);
        Write(face.Object, text, Title, font, lightGold, TextPlace.Middle, new(0.5f), default, size);
        face.Object.Add<Button>().Tints = new Tints(
            Colour.White,
            new Colour(1.6f, 1.5f, 1.3f),
            new Colour(0.8f, 0.78f, 0.75f),
            new Colour(0.78f, 0.78f, 0.78f, 0.5f),
            0.06f
        );
        return face;
    }

    static void Choices(SceneObject on)
    {
        // The first and third toggles are on, the others off.
        for (var i = 0; i < 4; i++)
            Tick(
                on,
                new[] { "Show damage numbers", "Fog of war", "Birds", "Quit after leaving the sea" }[i],
                new(-140, 130 - i * 42),
                i % 2 == 0
            );
        for (var i = 0; i < 3; i++)
        {
            var y = -58 - i * 52;
            Write(on, new[] { "Effects", "Music", "Sea" }[i], Text, 23, paper, TextPlace.MiddleLeft, new(0.5f), new(-200, y), new(120, 30));
            var value = Write(on, "", Text, 23, lightGold, TextPlace.MiddleRight, new(0.5f), new(230, y), new(60, 30));
            var slider = Slide(on, new(30, y), 300);
            // The handler is attached before Value is set, so that the first assignment can fill
            // the label, which starts empty. The three sliders get 0.3, 0.55 and 0.8.
            slider.Changed += share => value.Write($"{(int)(share * 100)} %");
            slider.Value = 0.3f + i * 0.25f;
        }
    }

    static void Tick(SceneObject parent, string text, Vector2 at, bool isOn)
    {
        var row = Image.Make(text, parent, null, Colour.Clear, new(240, 34), at);
        // The row is clear but still a target, so the text beside the box can be clicked as well
        // as the box.
        row.IsTarget = true;
        var box = Image.Make("Box", row.Object, null, ink, new(26), new(-104, 0));
        (box.Radius, box.Border, box.BorderColour) = (5, 1.5f, gold);
        var mark = Image.Make("Mark", box.Object, Icon("check-mark"), lightGold, new(20));
        Write(row.Object, text, Text, 23, paper, TextPlace.MiddleLeft, new(0.5f), new(18, 0), new(200, 30));
        var toggle = row.Object.Add<Toggle>();
        (toggle.Face, toggle.Mark) = (box, mark);
        // Shown only once Face and Mark are assigned, since these are the images that display the
        // state.
        toggle.Show(isOn);
    }

    static Slider Slide(SceneObject parent, Vector2 at, float width)
    {
        // The clear area is 34 high while the track is only 10, which gives the pointer more to
        // hit.
        var area = Image.Make("Slider", parent, null, Colour.Clear, new(width, 34), at);
        area.IsTarget = true;
        var track = Image.Make("Track", area.Object, null, ink, new(width, 10));
        (track.Radius, track.Border, track.BorderColour) = (5, 1, darkGold);
        // The room is inset by 14 because the knob is 26 wide: with its centre at either end of
        // the room, its half width of 13 still lies within the track.
        var room = Rect.Make("Room", area.Object).Stretch(14, 0, 14, 0);
        var filled = Image.Make("Filled", room.Object, null, gold);
        // Starts 12 before the room, which is 2 inside the track's end, and is 34 - 28 = 6 high,
        // so a rim of the track stays visible around it.
        filled.Rect.Stretch(-12, 14, 0, 14);
        (filled.Radius, filled.LowerColour) = (3, darkGold);
        var knob = Image.Make("Knob", room.Object, null, lightGold, new(26));
        knob.Radius = 999;
        knob.LowerColour = gold;
        knob.Border = 2;
        knob.BorderColour = darkGold;
        knob.Shadow = new DropShadow(new Colour(0, 0, 0, 0.6f), new(0, -2), 4);
        var slider = area.Object.Add<Slider>();
        (slider.Face, slider.Handle, slider.Filled) = (knob, knob.Rect, filled.Rect);
        return slider;
    }

    static void Fields(SceneObject on)
    {
        Field(on, "Captain name", new(0, 128), new(520, 46));
        Field(on, "", new(0, 72), new(520, 46)).Show("Çağrı Ιωάννα");
        var secret = Field(on, "Password", new(0, 16), new(520, 46));
        // Masked before the text is shown, so that the password does not appear in the clear.
        secret.IsMasked = true;
        secret.Show("keel-haul");
        var typed = Field(on, "", new(0, -40), new(520, 46));
        // Field sets a limit of 32, and the text below has 55 characters, so the limit is raised
        // before the text is shown.
        typed.Limit = 200;
        typed.Show("A long line runs on to the left while it is being typed");
        var lines = Field(on, "", new(0, -136), new(520, 118));
        lines.HasLines = true;
        lines.Limit = 500;
        // Field lays its label out for one line and takes the font size from the height: 118 *
        // 0.56 would give about 66. Several lines need wrapping, a start at the top, a fixed size
        // and a wider inset.
        lines.Label!.Wraps = true;
        lines.Label.Place = TextPlace.UpperLeft;
        lines.Label.FontSize = 22;
        lines.Label.Rect.Stretch(14, 8, 14, 8);
        lines.Show("Write to every member of the guild:\nthe tide turns at dawn, and every hull that floats is wanted off the Tooth.");
        // The field is activated first and then selected, so the page shows an active field with a
        // selection. The range 0 to 35 covers exactly the first line, up to its colon.
        lines.Activate();
        lines.Select(0, 35);
    }

    /// <summary>
    /// Builds a one-line field whose text and hint scale with its height: 46 gives about 25.8 and
    /// 23.9. Both labels have the same inset, so typed text begins where the hint stood. Callers
    /// change limit, masking and lines afterwards.
    /// </summary>
    static InputField Field(SceneObject parent, string hint, Vector2 at, Vector2 size)
    {
        var face = Image.Make("Field", parent, null, ink.Faded(0.85f), size, at);
        (face.Radius, face.Border, face.BorderColour) = (8, 1.5f, darkGold);
        var text = Label.Make(face.Object, "", Text, size.Y * 0.56f, paper, TextPlace.MiddleLeft);
        text.Rect.Stretch(14, 2, 14, 2);
        var ghost = Label.Make(face.Object, hint, Text, size.Y * 0.52f, dim.Faded(0.8f), TextPlace.MiddleLeft);
        ghost.Rect.Stretch(14, 2, 14, 2);
        ghost.IsSlanted = true;
        var field = face.Object.Add<InputField>();
        field.Label = text;
        field.Hint = ghost;
        field.Limit = 32;
        field.CaretColour = lightGold;
        return field;
    }

    static void Fills(SceneObject on)
    {
        ImageFill[] fills =
        [
            ImageFill.FromLeft,
            ImageFill.FromRight,
            ImageFill.FromTop,
            ImageFill.FromBottom,
            ImageFill.Clockwise,
            ImageFill.CounterClockwise,
        ];
        // Columns go through the six directions, rows through a rounded square, a circle and an
        // icon. The rows are filled to 0.35, 0.55 and 0.75.
        for (var i = 0; i < 18; i++)
        {
            var at = new Vector2(i % 6 * 90 - 225, 104 - i / 6 * 104);
            // A full shape in slate goes beneath each fill, so the part that is not filled can be
            // seen too.
            Image.Make("Shade", on, i / 6 == 2 ? Icon("ship-wheel") : null, slate, new(76), at).Radius = i / 6 == 1 ? 999 : 8;
            var fill = Image.Make("Fill", on, i / 6 == 2 ? Icon("ship-wheel") : null, new[] { hull, good, lightGold }[i / 6], new(76), at);
            (fill.Radius, fill.Fill, fill.Amount) = (i / 6 == 1 ? 999 : 8, fills[i % 6], 0.35f + i / 6 * 0.2f);
        }
    }

    static void Surfaces(SceneObject on)
    {
        // The radius grows by 9 from 0 to 45, past half the side of 80, so the row runs from a
        // sharp square to a round shape. Gradients alternate with a clear lower colour, the third
        // box has an outline and the last three have shadows that grow.
        for (var i = 0; i < 6; i++)
        {
            var box = Image.Make("Box", on, null, slate, new(80), new(i * 90 - 225, 110));
            (box.Radius, box.LowerColour) = (i * 9, i % 2 == 0 ? navy : Colour.Clear);
            (box.Border, box.BorderColour) = (i == 0 ? 0 : i * 0.8f, gold);
            if (i > 2)
                box.Shadow = new DropShadow(new Colour(0, 0, 0, 0.8f), new(0, -4), 4 + i * 3);
            if (i == 2)
                box.Outline = new Outline(foe, 3);
        }
        // Icons and plain squares alternate and turn in steps of 15 degrees up to 75, which shows
        // how slanted edges are drawn.
        for (var i = 0; i < 6; i++)
        {
            var icon = Image.Make(
                "Turned",
                on,
                i % 2 == 0 ? Icon("anchor") : null,
                i % 2 == 0 ? lightGold : good,
                new(i % 2 == 0 ? 64 : 44),
                new(i * 90 - 225, 10)
            );
            icon.Rect.Angle = i * 15;
        }
        // The tint rises from dark to beyond 1: red goes from 0.4 to 1.65 and passes 1 at the
        // fourth picture. Every second one is mirrored by a negative scale.
        for (var i = 0; i < 6; i++)
        {
            var tinted = Image.Make(
                "Tinted",
                on,
                Icon("treasure-map"),
                new Colour(0.4f + i * 0.25f, 0.35f + i * 0.2f, 0.3f + i * 0.12f),
                new(60),
                new(i * 90 - 225, -76)
            );
            tinted.Rect.Scale = new Vector2(i % 2 == 0 ? 1 : -1, 1);
        }
        // The border of 20 holds the whole stud, which reaches 10 + 5.5 = 15.5 from each side. The
        // studs thus stay in the corners and are not stretched with the middle.
        var plate = new Sprite(DrawPlate(), 20);
        for (var i = 0; i < 3; i++)
        {
            // Widths are 60, 140 and 220, with centres at -210, -40 and 170; the squared term
            // widens the steps to make room for the wider plates.
            var sliced = Image.Make("Sliced", on, plate, Colour.White, new(60 + i * 80, 52), new(-210 + i * 150 + i * i * 20, -156));
            (sliced.Style, sliced.BorderFactor) = (ImageStyle.Sliced, 1 + i * 0.5f);
        }
    }

    /// A small frame with studs, as a painter would hand it in.
    static Texture DrawPlate()
    {
        const int side = 64;
        var pixels = new byte[side * side * 4];
        for (var i = 0; i < side * side; i++)
        {
            // Both coordinates are folded to the distance from the nearest side, so one corner is
            // worked out and appears four times. Column 60 of 64 counts as 3, just like column 3.
            var (x, y) = (MathF.Min(i % side, side - 1 - i % side), MathF.Min(i / side, side - 1 - i / side));
            var edge = MathF.Min(x, y);
            var stud = new Vector2(x - 10, y - 10).Length();
            // The order matters: the gold rim and its ink line are tested before the stud, and
            // slate takes what is left.
            var colour =
                edge < 3 ? gold
                : edge < 5 ? ink
                : stud < 4 ? lightGold
                : stud < 5.5f ? ink
                : slate;
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (
                colour.Bytes.R,
                colour.Bytes.G,
                colour.Bytes.B,
                255
            );
        }
        return new Texture("Plate", side, side, pixels);
    }

    static void Lists(SceneObject on)
    {
        string[] pictures = ["anchor", "ship-wheel", "treasure-map", "crossed-swords"];
        Colour[] inks = [paper, good, lightGold, foe, dim];
        var view = Image.Make("View", on, null, ink.Faded(0.4f), new(240, 300), new(-140, -20));
        (view.IsTarget, view.Radius) = (true, 8);
        view.Object.Add<SoftClip>().Softness = new Vector2(0, 30);
        var list = Rect.Make("List", view.Object);
        list.Tie(0, 1, Vector2.Zero);
        // The height starts at 0 because the stack, which follows its content, sets it when the
        // interface is arranged.
        list.Size = new Vector2(240, 0);
        var stack = list.Object.Add<Stack>();
        (stack.Spacing, stack.Margin, stack.FollowsContent) = (6, new Vector4(8), true);
        // Heights of 30, 38 and 46 take turns. With spacing and margins the rows come to 524 + 78
        // + 16 = 618, about twice the view's 300, so there is something to scroll and clip.
        for (var i = 0; i < 14; i++)
        {
            var row = Image.Make("Row", list.Object, null, slate, new(100, 30 + i % 3 * 8));
            (row.LowerColour, row.Radius) = (navy, 6);
            Write(row.Object, $"Row {i + 1}", Text, 20, inks[i % 5], TextPlace.MiddleLeft, new(0, 0.5f), new(12, 0), new(200, 30));
        }
        // The bar is made apart from the view, as its sibling, and is placed by hand to share the
        // view's top edge and height of 300.
        var scroll = view.Object.Add<ScrollView>();
        (scroll.Content, scroll.Bar) = (list, Scroll(on, new(276, -80), 300));
        // The list has no height until it is arranged, and a scroll position of 0.7 means nothing
        // before that.
        Interface.Arrange();
        scroll.Vertical = 0.7f;
        var grid = Rect.Make("Grid", on, new(220, 200), new(150, 40)).Object.Add<Grid>();
        (grid.Cell, grid.Spacing) = (new Vector2(48), new Vector2(8));
        // Only every fourth cell, the one with the anchor, gets a count: 0, 12 and 24.
        for (var i = 0; i < 12; i++)
            Cell(grid.Object, pictures[i % 4], inks[i % 5], i % 4 == 0 ? $"{i * 3}" : "");
        var group = Rect.Make("Group", on, new(220, 60), new(150, -130)).Object;
        Press(group, "Faded", "Half faded", new(0.5f), default, new(200, 46), slate, 20);
        // The alpha is set on the group and not on the button, so face and text fade together.
        group.Add<CanvasGroup>().Alpha = 0.45f;
        var layer = new SceneObject("Layer", on).Add<Canvas>();
        // One above the page's own canvas, which has order 10, so the tip lies over the window
        // although it is nested inside it.
        layer.Order = 11;
        var tip = Panel(layer.Object, "Tip", new(0.5f), new(60, 14), new(250, 52), 1).Object;
        Write(tip, "On a <b>layer</b> of its own", Text, 21, paper, TextPlace.Middle, new(0.5f), default, new(240, 40));
    }

    static ScrollBar Scroll(SceneObject parent, Vector2 at, float height)
    {
        var track = Image.Make("Bar", parent, null, ink.Faded(0.7f), new(12, height));
        track.Rect.Tie(0, 1, at);
        (track.IsTarget, track.Radius) = (true, 6);
        var handle = Image.Make("Handle", track.Object, null, gold);
        handle.Rect.Stretch(2, 0, 2, 0);
        (handle.Radius, handle.LowerColour) = (4, darkGold);
        var bar = track.Object.Add<ScrollBar>();
        bar.Handle = handle.Rect;
        return bar;
    }

    static void Cell(SceneObject grid, string picture, Colour colour, string count)
    {
        // No size is given here because the grid sets it, 48 by 48 in Lists; the picture of 36
        // leaves a rim of 6.
        var face = Image.Make("Cell", grid, null, slate);
        face.LowerColour = navy;
        face.Radius = 6;
        face.Border = 2;
        face.BorderColour = gold.Faded(0.75f);
        Image.Make("Picture", face.Object, Icon(picture), colour, new(36)).LowerColour = Colour.Lerp(colour, ink, 0.15f);
        Write(face.Object, count, Text, 13, Colour.White, TextPlace.LowerRight, new(1, 0), new(-5, 2), new(40, 20), 1.6f);
    }
}
