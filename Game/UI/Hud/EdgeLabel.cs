namespace Harrowdeep.UI.Hud;

/// The name of the waters beyond a border. It stands over the buoys and can be read near them.
sealed class EdgeLabel
{
    public const float Inside = 14; // metres before the edge

    const float Near = 120,
        Far = 260,
        Above = 9,
        Strength = 0.95f;

    /// Units at the picture's edge that the rulers need, and how many metres a name moves to keep clear of them and of the chart.
    const float Ruler = 64,
        Farthest = 45;

    /// How fast it comes and goes, a second.
    const float Rises = 1,
        Sinks = 4;

    readonly Label label;
    readonly SceneObject sign;
    float risen;
    bool isElsewhere;

    public EdgeLabel(SceneObject parent, string name, string text)
    {
        var canvas = Canvas.Make(name, Layers.Plates, parent);
        canvas.IsInWorld = true;
        sign = canvas.Object;
        sign.LocalScale = new Vector3(0.05f);
        label = LoginChrome.MakeText(sign, text, LoginChrome.Heading, 64, new Colour(1, 0.88f, 0.55f, 0), Vector2.Zero);
        label.Outline = new Outline(new Colour(0.1f, 0.07f, 0.03f, 0.9f), 3);
    }

    /// `otherwise` is the way to its second choice, for when things of the screen stand over the first.
    public void Show(Vector3 place, Vector3 reader, Vector3 otherwise = default)
    {
        place.Y += Above;
        var distance = new Vector2(place.X - reader.X, place.Z - reader.Z).Length();
        var hasRoom = true;
        if (Camera.Main.OrNull() is { } camera)
        {
            sign.Rotation = camera.Rotation; // upright in the picture, wherever it stands
            var (here, there) = isElsewhere ? (place + otherwise, place) : (place, place + otherwise);
            hasRoom = FindsRoom(camera, ref here);
            if (!hasRoom && otherwise != default && FindsRoom(camera, ref there))
            {
                (here, hasRoom, isElsewhere) = (there, true, !isElsewhere);
                risen = 0;
            }
            place = here;
        }
        sign.Position = place;
        // One name at a time: it comes up once the banner has gone. Half a name under the chart says nothing.
        if (ZoneBanner.IsShown || ActionBarHud.IsTelling)
            risen = 0;
        else
            risen = Math.Clamp(risen + (hasRoom ? Rises : -Sinks) * Clock.UnscaledDelta, 0, 1);
        label.Alpha = Math.Clamp((Far - distance) / (Far - Near), 0, 1) * Strength * risen;
    }

    public void Hide() => label.Alpha = 0;

    /// Moves the place to where the name can be seen whole, if that is near.
    bool FindsRoom(Camera camera, ref Vector3 place)
    {
        var half = label.PreferredWidth * sign.LocalScale.X / 2;
        var (from, to) = (camera.ToScreen(place - sign.Right * half), camera.ToScreen(place + sign.Right * half));
        if (from.Z <= 0 || to.X <= from.X)
            return true;
        var whole = HudCanvas.Whole;
        var unit = whole.X / camera.PixelWidth;
        var (start, end, height) = (from.X * unit, to.X * unit, whole.Y - from.Y * unit);
        var tall = label.FontSize / label.PreferredWidth * (end - start);
        foreach (var near in (ReadOnlySpan<float>)[(start + end) / 2, whole.X / 2])
        {
            var (left, right) = HudRoom.Across(HudPart.Notices, near, height - tall, height + tall);
            (left, right) = (Math.Max(left, Ruler), Math.Min(right, whole.X - Ruler));
            var metres = (Math.Max(0, left - start) - Math.Max(0, end - right)) * 2 * half / (end - start);
            if (right - left < end - start || MathF.Abs(metres) > Farthest)
                continue;
            place += sign.Right * metres;
            return true;
        }
        return false;
    }
}
