/*
 * Builds a strip of ticks and wind names once and afterwards only slides it: BuildCompass lays it
 * out inside a clipping mask, and TurnCompass moves it so that the ship's heading lies under the
 * fixed needle.
 */
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// The strip of bearings under the top edge: what stands under the needle is the ship's heading.
public sealed partial class CombatHud
{
    const float PxPerDeg = 3,
        CompassWidth = 600,
        CompassHeight = 40;

    static readonly string[] winds = ["N", "NE", "E", "SE", "S", "SW", "W", "NW"];
    static readonly Colour north = new(1, 0.55f, 0.4f);

    Rect strip = null!;

    void BuildCompass()
    {
        var frame = HudPlate.Make("Compass", root, HudPlate.Kind.Quiet, new(640, CompassHeight));
        frame.Rect.Pin(0.5f, 1, new(0, -88));
        HudRoom.Take(HudPart.Bars, frame.Rect);
        var mask = Rect.Make("Mask", frame.Object, new(CompassWidth, CompassHeight));
        mask.Object.Add<SoftClip>().Softness = new(24, 0);
        strip = Rect.Make("Strip", mask.Object);
        // The mask shows 100 degrees to either side of a heading between 0 and 360, so the marks
        // must reach at least from -100 to 460. That keeps the jump from 360 back to 0 unseen, as
        // both places look the same.
        for (var bearing = -360; bearing <= 720; bearing += 15)
        {
            var at = new Vector2(PxPerDeg * bearing, 0);
            if (bearing % 45 != 0)
                Image.Make("Tick", strip.Object, null, Gold.Faded(0.6f), new(2, 10), at - new Vector2(0, 4));
            else
            {
                var wind = (bearing + 360) % 360 / 45;
                Label.Make(
                    strip.Object,
                    winds[wind],
                    LoginChrome.Heading,
                    wind % 2 == 0 ? 24 : 18,
                    wind == 0 ? north : GoldHi,
                    TextPlace.Middle,
                    new(60, 30),
                    at
                );
            }
        }
        Image.Make("Needle", frame.Object, null, GoldHi, new(3, CompassHeight));
    }

    /// <summary>
    /// Heading 90 puts the strip at -270, where the E at 270 meets the needle; adding 360 first
    /// brings a heading of -90 to 270.
    /// </summary>
    void TurnCompass(SceneObject ship) => strip.Position = new Vector2(-PxPerDeg * ((Turn.HeadingOf(ship.Rotation) + 360) % 360), 0);
}
