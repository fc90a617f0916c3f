using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Harbour;

/// What one sees in the tavern: the room over the whole screen, with lamps that are never quite still.
sealed class TavernRoom
{
    const string Picture = "Tavern/tavern_interior";
    const float BarEdge = 812,
        LampTops = 175; // in the picture, from above

    static readonly Colour bare = new(0.2f, 0.13f, 0.08f),
        lampLight = new(1, 0.62f, 0.24f),
        titleInk = new(0.15f, 0.08f, 0.02f),
        underBar = new(0.118f, 0.078f, 0.063f);
    static readonly Vector2 size = new(1920, 1080);

    /// Where the picture has its lamps and its candle, and how wide they shine.
    static readonly (Vector2 At, float Wide)[] lamps =
    [
        (new(440, 240), 700),
        (new(1180, 210), 700),
        (new(1760, 250), 700),
        (new(1480, 650), 420),
    ];

    readonly Rect walls;
    readonly Image[] glows;

    public TavernRoom(SceneObject canvas)
    {
        var back = Image.Make("Interior", canvas, null, underBar);
        back.Rect.Stretch().SendToBack();
        back.IsTarget = true; // a click into the room sends no ship anywhere
        var picture = HudArt.Load(Picture);
        walls = Image.Make("Room", back.Object, picture, picture ? Colour.White : bare, size).Rect;
        var light = LoginChrome.Sprite("T_LoginGlow");
        glows = [.. lamps.Select(lamp => Image.Make("Glow", walls.Object, light, lampLight with { A = 0 }, new(lamp.Wide)))];
        for (var i = 0; i < lamps.Length; i++)
            glows[i].Rect.Anchor = new Vector2(lamps[i].At.X, size.Y - lamps[i].At.Y) / size;
        var title = UiKit.Text(back.Object, "The Salty Lantern", LoginChrome.Heading, 64, TavernUi.Gold, new(1200, 80), TextPlace.Middle);
        title.Rect.Tie(0.5f, 1, new(0, -30));
        title.Outline = new Outline(titleInk, 4);
    }

    /// Fills the screen without stretching the picture. The keeper's bar stays above the lowest part of the screen, which is covered,
    /// as far as the lamps allow it.
    public void Step(float covered)
    {
        var screen = walls.Parent!.Extent;
        var (half, scale) = (screen.Y / 2, Math.Max(screen.X / size.X, screen.Y / size.Y));
        walls.Size = size * scale;
        walls.Position = new(0, Math.Min(covered - half + (BarEdge - size.Y / 2) * scale, half - (size.Y / 2 - LampTops) * scale));
        for (var i = 0; i < glows.Length; i++)
        {
            var t = 6 * Clock.Unscaled + 2.3 * i;
            glows[i].Alpha = 0.2f + 0.05f * (float)(Math.Sin(t) + 0.6 * Math.Sin(2.7 * t));
        }
    }
}
