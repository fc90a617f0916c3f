using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Waits beside another captain until he sails a certain hull: `--hull-watch DESIGN FOLDER`.
public sealed class HullWatchProbe : DuelProbe
{
    const double Patience = 240;

    protected override IEnumerator<Wait> Play()
    {
        ShipHullHealth? friend = null;
        yield return MapTravel.Patiently(() => friend = Sailor(Values[0]), Patience);
        // He may lose her while she is photographed.
        var isSeen = false;
        if (friend)
        {
            isSeen = true;
            new PortraitCamera("HullWatchCam", 42).Look(friend.Position + new Vector3(12, 48, -40), friend.Position + 4 * Vector3.UnitY);
            yield return Wait.For(Snap("01_seen", 1));
        }
        Check(isSeen, $"another captain sails {Values[0]}");
        Finish();
    }

    ShipHullHealth? Sailor(string design) =>
        Mate() is { } mate && mate.Object.Tree().Any(part => part.Name == "Visual_Design_" + design) ? mate : null;
}
