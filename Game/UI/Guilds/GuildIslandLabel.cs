/*
 * Draws a sign in the world over a guild island, with the island's name and a line on how it
 * stands. GuildIslandLabels keeps one for each island id and calls Tell every frame while the sign
 * is shown. Tell writes both texts, takes the colour from the case that TellStatus picks, and then
 * has Place set height, size and rotation by the camera.
 */
using Harrowdeep.Events;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// Stands over an island's keep.
sealed class GuildIslandLabel
{
    /// Metres over the sea; lower while the camera is near, so that it stays in the picture. It shrinks with that.
    const float Above = 55,
        OfCamera = 0.4f;
    /// <summary>
    /// At full size the canvas of 1200 by 200 units is 84 by 14 metres.
    /// </summary>
    const float Size = 0.07f; // metres a unit
    /// <summary>
    /// Metres up and down at full size, and radians a second: one swing takes about 3.9 seconds.
    /// </summary>
    const float Bobs = 1.2f,
        BobsAt = 1.6f;

    // csharpier-ignore
    static readonly Colour
        titleGold = new(1, 0.86f, 0.5f),
        siegeRed  = new(1, 0.5f, 0.4f),
        calmBlue  = new(0.7f, 0.85f, 1),
        freeWhite = new(0.85f, 0.9f, 0.95f),
        heldGold  = new(1, 0.88f, 0.58f),
        dark      = new(0.12f, 0.06f, 0.02f);

    readonly SceneObject sign;
    readonly Label title;
    readonly Line status;

    public GuildIslandLabel(SceneObject owner, string island)
    {
        var canvas = Canvas.Make("IsleLabel_" + island, Layers.Plates, owner);
        canvas.IsInWorld = true;
        canvas.Rect.Size = new(1200, 200);
        sign = canvas.Object;
        title = Write(90, titleGold, 40);
        title.IsAsIs = true;
        status = new Line(Write(60, Colour.White, -50));
    }

    public bool IsShown
    {
        get => sign.Active;
        set => sign.Active = value;
    }

    Label Write(float size, Colour colour, float y)
    {
        var text = Label.Make(sign, "", LoginChrome.Heading, size, colour, TextPlace.Middle, new(1200, 100), new(0, y));
        text.Outline = new Outline(dark, 4);
        return text;
    }

    /// Every frame; what is written changes only with the island.
    public void Tell(IsleState island, long now)
    {
        title.Text = island.name;
        status.Label.Colour = TellStatus(island, now);
        Place(island);
    }

    /// <summary>
    /// Writes the words and returns their colour. The first case that holds wins: siege, then
    /// protection, then whether there is an owner.
    /// </summary>
    Colour TellStatus(IsleState island, long now)
    {
        if (island.siege)
        {
            var standing = 0;
            foreach (var tower in island.towers)
                if (tower.IsStanding)
                    standing++;
            // Only exactly one takes the singular; none reads "0 towers standing".
            status.Write(standing == 1 ? "Under siege  ·  {0} tower standing" : "Under siege  ·  {0} towers standing", standing);
            return siegeRed;
        }
        if (now < island.protectedUntil)
        {
            var left = island.protectedUntil - now;
            // Minutes do not turn into hours: 125 seconds read 2:05, and 3725 read 62:05.
            status.Write("Protected {0}:{1:00}", left / 60, left % 60);
            return calmBlue;
        }
        if (island.ownerTag.Length == 0)
        {
            status.Write("Unclaimed");
            return freeWhite;
        }
        status.Write("[{0}]", island.ownerTag);
        return heldGold;
    }

    void Place(IsleState island)
    {
        var height = Above;
        if (Camera.Main.OrNull() is { } camera)
        {
            // With the camera at 50 metres the sign hangs at 20, and its share is 20 / 55, about
            // 0.36. From 137.5 metres up it has its full height and size. Without a camera it
            // takes the full height and keeps its last rotation.
            height = Math.Min(Above, OfCamera * camera.Position.Y);
            sign.Rotation = camera.Rotation; // upright in the picture
        }
        var share = height / Above;
        sign.LocalScale = new(Size * share);
        // The remainder is taken in double before the cast, so the swing stays smooth however long
        // the clock has run. The swing shrinks with the sign.
        sign.Position = new(island.keepX, height + share * Bobs * MathF.Sin((float)(Clock.Unscaled * BobsAt % Math.Tau)), island.keepZ);
    }
}
