namespace Harrowdeep.Starter;

/// The first code of every process: finds the release to play, loads the game module and its data, and starts the game.
/// It knows the game by names only.
public sealed partial class StarterBoot : Component
{
    const int FramesPerSecond = 60;
    const int SecondsBeforeRetry = 10;

    /// Which release is played; empty until one was chosen.
    public static string Report { get; private set; } = "";

    protected override void OnStart()
    {
        App.FrameCap = FramesPerSecond;
        StartRoutine(Begin());
    }

    /// Runs the start until it succeeds, with a countdown after each failure.
    IEnumerator<Wait> Begin()
    {
        while (true)
        {
            Exception? failure = null;
            using (var run = Run())
                while (Step(run, ref failure))
                    yield return run.Current;
            if (failure == null)
                yield break;
            Log.Error($"Starter failed: {failure}");
            for (var seconds = SecondsBeforeRetry; seconds > 0; seconds--)
            {
                Status($"Could not start the game: {failure.Message}\nTrying again in {seconds} s...", 0);
                yield return Wait.ForReal(1);
            }
        }
    }

    static bool Step(IEnumerator<Wait> run, ref Exception? failure)
    {
        try
        {
            return run.MoveNext();
        }
        catch (Exception e)
        {
            failure = e;
            return false;
        }
    }

    IEnumerator<Wait> Run()
    {
        var baseline = ReadBaseline();
        App.Version = baseline.version;
        var release = new ReleaseInUse(baseline, null);
        if (ReleaseFinder.For(baseline) is { } finder)
        {
            Status(finder.Now.Text, 0);
            var found = Task.Run(finder.Find);
            while (!found.IsCompleted)
            {
                Progress(finder.Now.Text, finder.Now.Fraction);
                yield return Wait.NextFrame;
            }
            release = found.Result ?? release;
        }
        Report = $"release {release.List.version} ({(release.IsDownloaded ? "downloaded" : "baseline")})";
        if (loaded != null && loaded != release.List.version)
        {
            StartAnew(release.List.version);
            yield break;
        }
        Log.Info($"Starter: starting {Report}");
        Status("Loading the game...", 1);
        yield return Wait.NextFrame;

        AddMetadata(baseline.aot);
        var module = LoadModule(release);
        HandOver(module, LoadBundle(release, HotManifest.Resources) ?? throw new StartException("the game data is missing"));

        var methods = InitMethods(module);
        foreach (var type in BeforeBoot)
            RunInits(methods, type);
        RegisterScenes(release, module);

        Scenes.Loaded += AfterBoot;
        Scenes.Load("Boot");

        void AfterBoot(string scene)
        {
            Scenes.Loaded -= AfterBoot;
            RunInits(methods, LoadType.AfterFirstScene);
        }
    }
}

/// A failure that the player can read.
sealed class StartException(string message) : Exception(message);
