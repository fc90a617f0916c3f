/*
 * Shows the four opening pictures at once, each in a quarter of the canvas.
 */
namespace Harrowdeep.Tools;

/// The pictures of the opening, side by side.
[Order(44)]
sealed class Intro : GalleryPage
{
    static readonly string[] pictures =
    [
        "Intro/T_Intro_01_night",
        "Intro/T_Intro_02_dawn",
        "Intro/T_Intro_03_battle",
        "Intro/T_Intro_04_horizon",
    ];

    public override void Build(Stage stage)
    {
        var canvas = Canvas.Make("Intro", 10, stage.Root);
        for (var i = 0; i < pictures.Length; i++)
        {
            var picture = Image.Make(pictures[i], canvas.Object, null, Colour.White);
            picture.Texture = GameRes.Load<Texture>(pictures[i]);
            picture.Covers = true;
            // Gives the lower left corner of the quarter: picture 0 gets (0, 0.5), the upper left,
            // and picture 3 (0.5, 0), the lower right. Size and position are zero, so the anchors
            // alone set the area.
            var (x, y) = (i % 2 * 0.5f, i < 2 ? 0.5f : 0);
            (picture.Rect.AnchorMin, picture.Rect.AnchorMax) = (new Vector2(x, y), new Vector2(x + 0.5f, y + 0.5f));
            (picture.Rect.Size, picture.Rect.Position) = (Vector2.Zero, Vector2.Zero);
        }
    }
}
