using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Waits beside another captain until he sails a certain hull: `--hull-watch DESIGN FOLDER`.
public sealed class HullWatchProbe : DuelProbe
{
    const double Patience = 240;

    protected override IEnumerator<Wait> Play()
    {
        var wanted = "Visual_" + Values[0];
        yield return MapTravel.Patiently(() => Mate() is { } mate && mate.Object.Tree().Any(part => part.Name.Contains(wanted)), Patience);
        if (Mate() is not { } seen) { Finish(false, "nobody is there"); yield break; }
        new PortraitCamera("HullWatchCam", 42).Frame(seen.Object, 40, 0.3f);
        yield return Wait.For(Snap("01_seen", 1));
        Check(seen.Object.Tree().Any(part => part.Name.Contains(wanted)), $"another captain sails {Values[0]}");
        Finish();
    }
}
