/*
 * Makes sure the ship has a voodoo shield, checks that her own plate shows its bar, then checks
 * that speed follows a held pointer. The shield comes first because the plate can only be judged
 * once the pool has some charge. The second half compares speeds read before, during and after the
 * hold.
 */
using Harrowdeep.Captains;

namespace Harrowdeep.Tools.Probes;

/// The own plate shows the voodoo shield, and the ship sails as long as the mouse is held.
public sealed class HoldSailProbe : SteeringProbe
{
    const double Held = 3.5,
        ShieldWithin = 20;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        Captain.DevGrant(0, 0, 2_000_000, 1_000, 0);
        yield return Wait.ForReal(2.5);
        if (Hull.VpMax <= 0)
            Captain.Shop(ShopOp.BuyCrew, "hexwright_3", 0, 1);
        // Gives the pool 20 seconds to exist and reach 60 percent, so 600 of 1000 is enough.
        // Running out of time only ends the wait, and the check below still reports the numbers.
        for (var waited = 0.0; waited < ShieldWithin && (Hull.VpMax <= 0 || Hull.Vp < 0.6f * Hull.VpMax); waited += 0.5)
            yield return Wait.ForReal(0.5);
        var plate = Scenes.Find("Plate_" + Ship.Name);
        var hasBar = plate?.FindBelow("VpFill")?.Get<Image>() is { Enabled: true };
        Check(
            hasBar,
            $"shield {Hull.Vp:0}/{Hull.VpMax:0}, plate voodoo bar shown {hasBar}, plate scale {plate?.Rect.OrNull()?.Scale.X ?? 0:0.##}"
        );
        yield return Wait.For(Snap("01_plate_voodoo"));

        var before = Motor.CurrentSpeed;
        yield return Wait.For(Hold(Held));
        Check(Fastest > 1, $"held 3.5 s: speed {before:0.0} -> max {Fastest:0.0}");
        yield return Wait.For(Snap("02_holding"));
        Mouse(InputKind.PointerUp, OpenSea);
        yield return Wait.NextFrame;
        var released = Motor.CurrentSpeed;
        yield return Wait.ForReal(6);
        var now = Motor.CurrentSpeed;
        // Released at 8.0 she must be below 4.0. The fixed limit of 0.5 lets a ship pass that
        // hardly moved at release, where half of nothing could not be undercut.
        Check(now < 0.5f * released || now < 0.5f, $"released: speed {released:0.0} -> {now:0.0} after 6 s");
        Finish();
    }
}
