using System.Globalization;

namespace Harrowdeep.Tools.Probes;

/// A captain who pays into his guild's treasury for a time, and then is gone without waiting for its answer. `--treasury-test SECONDS FOLDER`
public sealed class TreasuryProbe : Probe
{
    const int Gift = 500;
    const double GiveEvery = 1.2; // the server takes one a second

    protected override IEnumerator<Wait> Play()
    {
        var until = Clock.Unscaled + double.Parse(Values[0], CultureInfo.InvariantCulture);
        var gifts = 0;
        while (Clock.Unscaled < until)
        {
            yield return Wait.ForReal(GiveEvery);
            if (!FindShip() || Captain.GuildId.Length == 0 || Captain.IsDonating)
                continue;
            Captain.GuildDonate(Gift, 0);
            gifts++;
        }
        Check(gifts > 0, $"{gifts} donations of {Gift} gold");
        Finish();
    }
}
