namespace Harrowdeep.World.Maps;

/// The name of the waters beyond a border. It stands over the buoys and can be read near them.
sealed class EdgeLabel
{
    public const float Inside = 14; // metres before the edge

    const float Near = 120,
        Far = 260,
        Above = 9,
        Strength = 0.95f;

    /// Shares of the picture's width that rulers and chart leave free, and how many metres a name moves to stay between them.
    const float Left = 0.04f,
        Right = 0.78f,
        Farthest = 30;

    readonly Label label;
    readonly SceneObject sign;
    float risen;

    public EdgeLabel(SceneObject parent, string name, string text)
    {
        var canvas = Canvas.Make(name, UI.Layers.Plates, parent);
        canvas.IsInWorld = true;
        sign = canvas.Object;
        sign.LocalScale = new Vector3(0.05f);
        label = ZoneBanner.MakeText(sign, text, ZoneBanner.HeadingFont(), 64, new Colour(1, 0.88f, 0.55f, 0), Vector2.Zero);
        label.Outline = new Outline(new Colour(0.1f, 0.07f, 0.03f, 0.9f), 3);
    }

    public void Show(Vector3 place, Vector3 reader)
    {
        place.Y += Above;
        var distance = new Vector2(place.X - reader.X, place.Z - reader.Z).Length();
        if (Camera.Main.OrNull() is { } camera)
        {
            sign.Rotation = camera.Rotation; // upright in the picture, wherever it stands
            place += sign.Right * Aside(camera, place);
        }
        sign.Position = place;
        // One name at a time: it comes up once the banner has gone.
        risen = ZoneBanner.IsShown ? 0 : Math.Min(1, risen + Clock.UnscaledDelta);
        label.Alpha = Math.Clamp((Far - distance) / (Far - Near), 0, 1) * Strength * risen;
    }

    float Aside(Camera camera, Vector3 place)
    {
        var half = label.PreferredWidth * sign.LocalScale.X / 2;
        var (from, to) = (camera.ToScreen(place - sign.Right * half), camera.ToScreen(place + sign.Right * half));
        if (from.Z <= 0 || to.X <= from.X)
            return 0;
        var pixels = Math.Max(0, Left * camera.PixelWidth - from.X) - Math.Max(0, to.X - Right * camera.PixelWidth);
        return Math.Clamp(pixels * 2 * half / (to.X - from.X), -Farthest, Farthest);
    }

    public void Hide() => label.Alpha = 0;
}
