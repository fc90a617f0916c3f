/*
 * Builds the canvas of the opening and all that is shown on it: a black ground, two full-screen
 * pictures, the studio card, the title, two cinema bars, the caption and the skip hint.
 * BuildScreen makes them from back to front and fills the fields that the storytelling half
 * animates, so it has to run before Tell. The pieces start out invisible, by zero alpha, zero
 * height or empty text, and the story brings them in. Fill, Group, Bar and Write are the small
 * makers that keep pieces of one kind alike.
 */
using Harrowdeep.UI;
using Harrowdeep.UI.Login;

namespace Harrowdeep.Boot;

/// What the opening is shown on. All measures are those of a 1920 x 1080 screen.
public sealed partial class IntroSequence
{
    const int Order = UI.Layers.Intro;
    const float LogoWidth = 940;

    static readonly Colour gold = new(1, 0.84f, 0.48f),
        cream = new(0.97f, 0.92f, 0.8f);
    static readonly DropShadow shade = new(Colour.Black.Faded(0.75f), new Vector2(2, -2));

    SceneObject screen = null!;
    /// <summary>
    /// Two pictures suffice for any number of shots: while one is seen, the other takes the next,
    /// and they change roles at each crossing.
    /// </summary>
    Image shotA = null!,
        shotB = null!,
        emblem = null!,
        logo = null!,
        rays = null!,
        barTop = null!,
        barBottom = null!;
    Label caption = null!,
        studio = null!,
        tagline = null!,
        skipHint = null!;
    /// <summary>
    /// Fading a group fades all its children at once; studio and tagline have an alpha of their own
    /// besides, so that they can come later than the rest.
    /// </summary>
    CanvasGroup cardGroup = null!,
        titleGroup = null!;
    LogoShine logoShine = null!;

    void BuildScreen()
    {
        // Where the scene has no main camera, a black one is made under this object.
        if (!Camera.Main)
        {
            var camera = new SceneObject("IntroCamera", Object).Add<Camera>();
            (camera.Background, camera.BackgroundColour, camera.Layers) = (Background.Colour, Colour.Black, 0);
        }
        var canvas = Canvas.Make("IntroCanvas", Order, Object);
        canvas.Object.Add<UiScaleExempt>();
        screen = canvas.Object;
        // The first shot has no picture before it and fades in over this black.
        Fill("Black", Colour.Black);
        (shotA, shotB) = (Fill("ShotA", Colour.White.Faded(0)), Fill("ShotB", Colour.White.Faded(0)));
        shotA.Covers = shotB.Covers = shotA.Rect.Glides = shotB.Rect.Glides = true;
        BuildCard();
        BuildTitle();
        (barTop, barBottom) = (Bar("BarTop", 1), Bar("BarBottom", 0));
        // Made after the bars so that it lies over them. Its height of 55 is half of BarHeight,
        // 110, which places the line in the middle of the lower bar; change the two together.
        caption = Write(screen, "", LoginChrome.Italic, 46, cream, new Vector2(1700, 70), new Vector2(0, 55));
        caption.Rect.Anchor = new Vector2(0.5f, 0);
        var hint = MobileControls.Active ? "Tap to skip" : "Press any key to skip";
        // Anchor and pivot both move to the lower right corner, so the offset (-40, 34) counts
        // inwards from there.
        skipHint = Write(screen, hint, LoginChrome.Italic, 28, cream.Faded(0), new Vector2(560, 40), new Vector2(-40, 34));
        (skipHint.Place, skipHint.Rect.Anchor, skipHint.Rect.Pivot) = (TextPlace.MiddleRight, new Vector2(1, 0), new Vector2(1, 0));
    }

    void BuildCard()
    {
        cardGroup = Group("StudioCard");
        Image.Make(
            "Glow",
            cardGroup.Object,
            LoginChrome.Sprite("T_LoginGlow"),
            new Colour(1, 0.72f, 0.35f, 0.35f),
            new Vector2(900),
            new Vector2(0, 60)
        );
        // Size and place are those at the end of ShowCard's rise: scale 0.82 + 0.18 = 1 and height
        // 30 + 40 = 70. A change here needs one there too.
        emblem = Image.Make(
            "Emblem",
            cardGroup.Object,
            HudArt.Load("Intro/T_IntroEmblem"),
            Colour.White,
            new Vector2(420, 455),
            new Vector2(0, 70)
        );
        emblem.KeepsAspect = true;
        LoginChrome.LogoShine(emblem);
        studio = Write(cardGroup.Object, "S A L T G R A V E", LoginChrome.Heading, 40, gold, new Vector2(1200, 60), new Vector2(0, -215));
    }

    void BuildTitle()
    {
        titleGroup = Group("Title");
        // Made before the logo, so it lies behind it, and at the same point (0, 120), so the glow
        // turns about the logo's middle.
        rays = Image.Make(
            "Rays",
            titleGroup.Object,
            LoginChrome.Sprite("T_LoginGlow"),
            new Colour(1, 0.85f, 0.5f, 0.55f),
            new Vector2(1500, 1100),
            new Vector2(0, 120)
        );
        var picture = LoginChrome.Sprite("T_LoginLogo");
        // Keeps the picture's proportions: one of 1880 x 800 gets a height of 940 * 800 / 1880 =
        // 400. Without a picture there is nothing to divide by, and 600 stands in.
        var height = picture ? LogoWidth * picture.Height / picture.Width : 600;
        logo = Image.Make("Logo", titleGroup.Object, picture, Colour.White, new Vector2(LogoWidth, height), new Vector2(0, 120));
        logo.KeepsAspect = true;
        logoShine = LoginChrome.LogoShine(logo);
        logoShine.Enabled = false; // until the title rises
        tagline = Write(
            titleGroup.Object,
            "One Elite. One sea. Every broadside counts.",
            LoginChrome.Italic,
            38,
            cream,
            new Vector2(1400, 60),
            new Vector2(0, -330)
        );
    }

    Image Fill(string name, Colour colour)
    {
        // No sprite, just a colour. The shots use white, which leaves their pictures untinted, and
        // get their textures later.
        var image = Image.Make(name, screen, null, colour);
        image.Rect.Stretch();
        return image;
    }

    CanvasGroup Group(string name)
    {
        var group = Rect.Make(name, screen).Stretch().Object.Add<CanvasGroup>();
        // Hidden until ShowCard or ShowTitle raises it.
        group.Alpha = 0;
        return group;
    }

    /// A black band along an edge, as in the cinema.
    Image Bar(string name, float edge)
    {
        // Edge 1 is the top, 0 the bottom. The anchors span the full width, so a size of 0 across
        // means screen-wide, and with the pivot on the same edge the bar grows inwards when
        // Letterbox raises its height.
        var bar = Image.Make(name, screen, null, Colour.Black);
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.Pivot) = (new Vector2(0, edge), new Vector2(1, edge), new Vector2(0.5f, edge));
        (bar.Rect.Size, bar.Rect.Position) = (Vector2.Zero, Vector2.Zero);
        return bar;
    }

    /// <summary>
    /// Captions, hint, studio name and tagline all come through here and so share one shadow.
    /// </summary>
    static Label Write(SceneObject parent, string text, Font font, float size, Colour colour, Vector2 box, Vector2 at)
    {
        var label = Label.Make(parent, text, font, size, colour, TextPlace.Middle, box, at);
        label.Shadow = shade;
        return label;
    }
}
