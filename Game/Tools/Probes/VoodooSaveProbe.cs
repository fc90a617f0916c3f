using Harrowdeep.Captains;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Two runs of one captain: the shield that the first one leaves is there after the next login.
public sealed class VoodooSaveProbe : Probe
{
    sealed class Phase
    {
        public float vp,
            vpMax;
    }

    const float Kept = 0.9f,
        LeastShield = 100;

    string File => Path.Combine(Folder, "phase1.json");

    protected override string ResultFile => wasFirst ? "" : base.ResultFile;
    bool wasFirst;

    protected override IEnumerator<Wait> Play()
    {
        if (Json.TryRead<Phase>(System.IO.File.Exists(File) ? System.IO.File.ReadAllText(File) : null, out var saved) && saved != null)
        {
            // The values of a new login may arrive a little after the ship.
            yield return MapTravel.Patiently(() => Hull.VpMax > 0, 3);
            var isKept = Hull.Vp >= Kept * saved.vp && saved.vp > LeastShield;
            Finish(isKept, $"saved {saved.vp:0}/{saved.vpMax:0}; after a new login {Hull.Vp:0}/{Hull.VpMax:0} -> {isKept}");
            yield break;
        }
        wasFirst = true;
        yield return Wait.ForReal(3);
        Captain.DevGrant(0, 0, 2_000_000, 1_000, 0);
        yield return Wait.ForReal(2.5);
        if (Hull.VpMax <= 0)
            yield return Wait.For(Order(ShopOp.BuyCrew, "hexwright_3"));
        yield return MapTravel.Patiently(() => Hull.VpMax > 0 && Hull.Vp >= Hull.VpMax / 2, 30);
        AtomicFile.WriteJson(File, new Phase { vp = Hull.Vp, vpMax = Hull.VpMax });
        Note($"phase 1: shield {Hull.Vp:0}/{Hull.VpMax:0}, quitting");
        yield return Wait.ForReal(1);
        Finish();
    }
}
