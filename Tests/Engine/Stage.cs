namespace Harrowdeep.Tests.Engine;

/// A running engine whose frames and time the test steps. Tests that use it share the collection "Engine".
public sealed class Stage : IDisposable
{
    readonly ManualClock clock = new(new DateTime(2026, 5, 1, 12, 0, 0));
    readonly IClockSource usualClock = Clock.Source;
    readonly SynchronizationContext? usualContext = SynchronizationContext.Current;
    readonly LogEar log = new();

    public Stage()
    {
        App.Install();
        Clock.Source = clock;
    }

    /// What was logged, without the prefix.
    public string Said => log.Said;

    public void Frames(int count = 1, double seconds = 0.02)
    {
        for (var i = 0; i < count; i++)
        {
            clock.Step(seconds);
            Loop.Frame();
        }
    }

    /// Replaces whatever the scene holds.
    public void Show(Action build)
    {
        Scenes.Register("Stage", build);
        Scenes.Load("Stage");
        Frames();
    }

    public void Dispose()
    {
        Show(static () => { });
        foreach (var kept in Scenes.Kept.ToArray())
            kept.Destroy();
        Frames();
        log.Dispose();
        Clock.Source = usualClock;
        SynchronizationContext.SetSynchronizationContext(usualContext);
    }
}
