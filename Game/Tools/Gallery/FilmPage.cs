using System.Globalization;

namespace Harrowdeep.Tools;

/// A page in motion: its time runs thirty frames a second however long each takes to draw, and some moments are photographed.
abstract class FilmPage : GalleryPage
{
    const double Frame = 1 / 30.0;

    public override bool IsMeasure => true;

    /// Seconds from the start, in their order.
    protected abstract double[] Moments { get; }

    /// Before each frame.
    protected virtual void Direct(double time) { }

    public override IEnumerator<Wait> Measure(string folder)
    {
        var (clock, cap) = (Clock.Source, App.FrameCap);
        var film = new ManualClock(DateTime.UtcNow);
        (Clock.Source, App.FrameCap) = (film, 0);
        var shown = 0.0;
        foreach (var moment in Moments)
        {
            // Only what is photographed is drawn.
            Costs.SkipsDevice = true;
            for (; shown < moment; shown += Frame)
            {
                if (shown > moment - 2.5 * Frame)
                    Costs.SkipsDevice = false;
                Direct(shown);
                film.Step(Frame);
                yield return Wait.NextFrame;
            }
            Screenshot.Take(Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{Name} {moment:00.0}.png")));
            yield return Wait.NextFrame;
        }
        (Clock.Source, App.FrameCap) = (clock, cap);
    }
}
