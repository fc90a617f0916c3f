/*
 * Builds the flagship panel in one pass and keeps no reference to it. Its texts and picture are
 * fixed; the name field alone is live, filled from PlayerShipChoice.ShipName and written back
 * there when editing ends.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Login;

/// "Your Flagship": what every captain sails, and the name she bears.
static class ShipSelectPanel
{
    static readonly Colour gold = new(0.91f, 0.72f, 0.29f),
        pale = new(0.92f, 0.94f, 0.90f);
    static readonly DropShadow shade = new(Colour.Black.Faded(0.85f), new Vector2(2, -2));

    public static void Build(SceneObject parent, Vector2 at)
    {
        var panel = Image.Make("ShipSelectPanel", parent, null, Colour.White, new Vector2(1000, 500), at);
        // Scales the contents too: 1000 by 500 takes up 940 by 470, while the places below still
        // count in the unscaled size.
        panel.Rect.Scale = new Vector2(0.94f);
        UiStyle.Window(panel, 22);
        Text(panel.Object, "Your Flagship", LoginChrome.Heading, 36, gold, 600, new Vector2(0, 200)).Shadow = shade;
        ShowCard(panel.Object);
        Text(panel.Object, "The Elite", LoginChrome.Heading, 46, gold, 440, new Vector2(240, 125)).Shadow = shade;
        Text(panel.Object, "Captain", LoginChrome.Italic, 22, gold, 400, new Vector2(240, 74));
        ShowName(panel.Object);
        Text(panel.Object, "Three masts  ·  20 cannon slots  ·  8 deck berths", LoginChrome.Body, 22, pale, 420, new Vector2(240, -70));
        Text(panel.Object, "Elite levels add new colours and sails.", LoginChrome.Italic, 24, pale, 420, new Vector2(240, -150));
    }

    static Label Text(SceneObject parent, string text, Font font, float size, Colour colour, float width, Vector2 at) =>
        UiKit.Note(parent, text, font, size, colour, new Vector2(width, 64), TextPlace.Middle, at);

    static void ShowCard(SceneObject panel)
    {
        // Without the picture the card and its frame are left out, and the rest of the panel is
        // still built.
        if (GameRes.Load<Texture>("HudV2/Designs/design_elite_1") is not { } picture)
            return;
        // The width is fixed and the height keeps the picture's proportions: 800 by 600 becomes
        // 420 by 315. Starting with 420f keeps the division from dropping fractions.
        var size = new Vector2(420, 420f * picture.Height / picture.Width);
        var card = Image.Make("FlagshipCard", panel, null, Colour.White, size, new Vector2(-205, -20));
        card.Texture = picture;
        var frame = Image.Make("CardFrame", card.Object, null, Colour.Clear);
        // Negative margins carry the frame 10 units beyond the card on each side, and its clear
        // fill leaves the picture visible.
        frame.Rect.Stretch(-10, -10, -10, -10);
        (frame.Radius, frame.Border, frame.BorderColour) = (14, 4, gold.Faded(0.8f));
    }

    static void ShowName(SceneObject panel)
    {
        var face = Image.Make(
            "ShipName",
            panel,
            null,
            new Colour(0.09f, 0.055f, 0.035f, 0.95f),
            new Vector2(400, 56),
            new Vector2(240, 26)
        );
        face.IsTarget = true;
        face.Radius = 8;
        face.Border = 2;
        face.BorderColour = new Colour(0.86f, 0.66f, 0.30f, 0.90f);
        // The hint and the typed text share one place and width, so neither jumps when the field
        // swaps them.
        var hint = Text(face.Object, "Ship name…", LoginChrome.Italic, 22, Colour.White.Faded(0.35f), 360, default);
        // Players type this text, so rich text is off and markup is not applied to the name.
        var text = Text(face.Object, "", LoginChrome.Body, 24, Colour.White, 360, default);
        (text.IsRich, text.IsAsIs, text.Wraps) = (false, true, false);
        var field = face.Object.Add<InputField>();
        (field.Label, field.Hint, field.Limit) = (text, hint, 24);
        // The unnamed mark becomes an empty field, so the player sees the hint and need not delete
        // a placeholder first.
        field.Show(PlayerShipChoice.ShipName == PlayerShipChoice.Unnamed ? "" : PlayerShipChoice.ShipName);
        // Joined after the field is filled, so that first text is not written back. The name is
        // handed over when editing ends, not with each letter.
        field.Ended += static name => PlayerShipChoice.ShipName = name;
    }
}
