namespace Harrowdeep.Tools.Probes;

/// Lies still with a battered hull, for a friend who mends it.
public sealed class RepairMateProbe : Probe
{
    const float Battered = 0.3f;
    const double Stays = 180;

    protected override string Folder => ".";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        Motor.Stop();
        Hull.DevSetHullServerRpc(Battered);
        yield return Wait.ForReal(Stays);
        Finish();
    }
}
