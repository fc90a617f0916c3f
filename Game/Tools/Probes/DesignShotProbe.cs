using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// `--design-shot DESIGN FOLDER`: the captain sails a design that he has, and is photographed as he turns away.
/// The result says what he sails in the end, also when it isn't that one.
public sealed class DesignShotProbe : Probe
{
    const int Pictures = 4;

    protected override string PictureName(string name) => $"{Clock.Utc:HHmmss}_{name}.png";

    protected override string ResultText(bool ok, string log) => log;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(3);
        var wanted = Values[0];
        Captain.Shop(ShopOp.EquipDesign, wanted);
        yield return MapTravel.Patiently(() => Captain.Design == wanted, 6);
        Log.Info($"DesignShot: sailing {Captain.Design} (wanted {wanted})");
        if (ShipCameraFollow.Instance.OrNull() is { } view)
        {
            view.SetZoom(0);
            view.SnapToShip();
        }
        Motor.SailTo(Ship.Position + 120 * Ship.Right);
        for (var i = 0; i < Pictures; i++)
        {
            yield return Wait.For(1.5);
            yield return Wait.For(Snap($"{wanted}_{i}"));
        }
        Finish(true, "ok " + Captain.Design);
    }
}
