namespace Harrowdeep.Boot;

/// Decides in the first scene which role this process plays.
public sealed class BootLoader : Component
{
    static void BuildScene() => new SceneObject("Boot").Add<BootLoader>();

    protected override void OnStart() => Log.Info($"Boot → {Role}");

    static string Role => CommandLine.Has("--profile-service") ? "profile service" : App.Headless ? "sea server" : "client";
}
