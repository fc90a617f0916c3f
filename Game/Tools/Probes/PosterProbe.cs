/*
 * Waits for the event poster to open, compares that with the first value from the command line,
 * takes a picture either way, and closes the window.
 */
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Waits for a poster: "hide" ticks it away, "read" closes it, "none" expects that there is none.
public sealed class PosterProbe : Probe
{
    const double Within = 20;
    const double NoneWithin = 10;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        var wanted = Values[0];
        // For "none" a good run waits the whole 10 s, as only an open poster ends it sooner.
        yield return MapTravel.Patiently(static () => EventPosterWindow.IsOpen, wanted == "none" ? NoneWithin : Within);
        Check(
            EventPosterWindow.IsOpen == (wanted != "none"),
            $"poster {EventPosterWindow.LastShown?.instanceId ?? "none"}, wanted {wanted}"
        );
        yield return Wait.For(Snap("poster_" + wanted, 0.5));
        if (wanted == "hide")
            EventPosterWindow.SetHideToday(true);
        EventPosterWindow.Close();
        yield return Wait.ForReal(0.5);
        Finish();
    }
}
