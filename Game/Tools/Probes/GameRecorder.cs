using System.Globalization;

namespace Harrowdeep.Tools.Probes;

/// Films what the client shows into a video file, from the first scene on: `--record FILE`, `--record-seconds N`.
/// The game runs on, whatever becomes of the film.
public sealed class GameRecorder : Component
{
    const int Width = 1600,
        Height = 900;
    const double Slot = 1.0 / VideoEncoder.Fps;

    string file = "";
    double mostSeconds = -1,
        startedAt,
        next;
    ScreenFilm? film;
    VideoEncoder? encoder;

    [StartUp(LoadType.BeforeFirstScene)]
    static void Boot()
    {
        if (App.Headless || CommandLine.GetExact("--record") is not { } path)
            return;
        var recorder = Scenes.Keep<GameRecorder>();
        recorder.file = Path.GetFullPath(path);
        if (double.TryParse(CommandLine.GetExact("--record-seconds"), NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds))
            recorder.mostSeconds = seconds;
    }

    protected override void OnStart()
    {
        encoder = VideoEncoder.Start(file, Width, Height);
        if (encoder == null)
            return;
        film = new ScreenFilm(Width, Height);
        startedAt = next = Clock.Unscaled;
        App.Quitting += Stop;
        Log.Info($"Recorder: {Width}x{Height} at {VideoEncoder.Fps} fps -> {file}");
        StartRoutine(Record());
    }

    protected override void OnDestroy() => Stop();

    IEnumerator<Wait> Record()
    {
        while (film != null)
        {
            yield return Wait.EndOfFrame;
            film?.Develop();
            if (mostSeconds > 0 && Clock.Unscaled - startedAt >= mostSeconds)
                Stop();
            else if (Clock.Unscaled >= next)
                Shoot();
        }
    }

    /// A frame that comes late fills the slots it has missed, so that the film keeps real time.
    void Shoot()
    {
        var copies = 0;
        for (; Clock.Unscaled >= next; next += Slot)
            copies++;
        film?.Take(pixels => encoder?.Write(pixels, copies));
    }

    void Stop()
    {
        if (film == null || encoder == null)
            return;
        App.Quitting -= Stop;
        film.Dispose();
        film = null;
        var frames = encoder.Finish();
        Log.Info($"Recorder: {frames} frames ({frames / (double)VideoEncoder.Fps:0.0} s) -> {file}");
    }
}
