using Harrowdeep.Catalogs;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.UI.Harbour;

/// The tavern's name over its pier; it can be read from afar as from near.
[Order(540)]
sealed class TavernSign : Component
{
    const float ScalePerMetre = 0.00022f,
        Smallest = 0.02f,
        Largest = 0.09f,
        Farthest = 600;

    /// Over the roof at the pier's head.
    static readonly Vector3 place = TavernCatalog.PierPos + new Vector3(12, 26, 3);

    SceneObject sign = null!;
    Label name = null!;
    float risen;

    protected override void OnCreate()
    {
        var canvas = Canvas.Make("TavernLabel", Layers.Plates, Object);
        canvas.IsInWorld = true;
        canvas.CatchesPointer = false;
        sign = canvas.Object;
        name = UiKit.Text(sign, TavernCatalog.Name, LoginChrome.Heading, 90, TavernUi.Gold, new(1300, 120), TextPlace.Middle);
        name.Outline = new Outline(new Colour(0.2f, 0.1f, 0.02f), 5);
    }

    protected override void OnLateUpdate()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return;
        var distance = Vector3.Distance(place, camera.Position);
        sign.Active = distance < Farthest;
        if (!sign.Active)
            return;
        // One name at a time: it comes up once the card of who arrives has gone.
        risen = ZoneBanner.IsShown ? 0 : Math.Min(1, risen + Clock.UnscaledDelta);
        name.Alpha = risen;
        sign.Position = place;
        sign.Rotation = camera.Rotation; // upright in the picture, wherever it stands
        sign.LocalScale = new Vector3(Math.Clamp(ScalePerMetre * distance, Smallest, Largest));
    }
}
