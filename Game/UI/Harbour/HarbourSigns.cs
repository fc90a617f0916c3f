using Harrowdeep.Catalogs;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.UI.Harbour;

/// Names over the places of the home waters that captains are sent to; they can be read from afar as from near.
[Order(540)]
sealed class HarbourSigns : Component
{
    const float ScalePerMetre = 0.00022f,
        Smallest = 0.02f,
        Largest = 0.09f,
        Farthest = 600;

    /// Over the roof at the tavern's pier, and over the steam.
    static readonly (string Name, Vector3 At)[] places =
    [
        (TavernCatalog.Name, TavernCatalog.PierPos + new Vector3(12, 26, 3)),
        (CauldronCatalog.Name, CauldronCatalog.HavenCentre + new Vector3(0, 24, 0)),
    ];

    readonly Label[] names = new Label[places.Length];
    float risen;

    protected override void OnCreate()
    {
        for (var i = 0; i < places.Length; i++)
        {
            var canvas = Canvas.Make("PlaceLabel", Layers.Plates, Object);
            (canvas.IsInWorld, canvas.CatchesPointer) = (true, false);
            names[i] = UiKit.Text(canvas.Object, places[i].Name, LoginChrome.Heading, 90, TavernUi.Gold, new(1300, 120), TextPlace.Middle);
            names[i].Outline = new Outline(new Colour(0.2f, 0.1f, 0.02f), 5);
        }
    }

    protected override void OnLateUpdate()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return;
        // One name at a time: they come up once the card of who arrives has gone.
        risen = ZoneBanner.IsShown ? 0 : Math.Min(1, risen + Clock.UnscaledDelta);
        for (var i = 0; i < places.Length; i++)
            Show(names[i], places[i].At, camera);
    }

    void Show(Label name, Vector3 at, Camera camera)
    {
        var (sign, distance) = (name.Object.Parent!, Vector3.Distance(at, camera.Position));
        sign.Active = distance < Farthest;
        if (!sign.Active)
            return;
        name.Alpha = risen;
        sign.Position = at;
        sign.Rotation = camera.Rotation; // upright in the picture, wherever it stands
        sign.LocalScale = new Vector3(Math.Clamp(ScalePerMetre * distance, Smallest, Largest));
    }
}
