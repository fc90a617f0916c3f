using Harrowdeep.Tools;

namespace Harrowdeep.Boot;

/// Decides in the first scene which role this process plays.
public sealed class BootLoader : Component
{
    static void BuildScene() => new SceneObject("Boot").Add<BootLoader>();

    protected override void OnStart()
    {
        Log.Info($"Boot → {Role}");
        if (!App.Headless && Gallery.IsWanted) Gallery.Open();
    }

    static string Role => CommandLine.Has("--profile-service") ? "profile service" : App.Headless ? "sea server" : "client";
}
