using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tools;
using Harrowdeep.Updates;

namespace Harrowdeep.Boot;

/// Decides in the first scene which role this process plays.
public sealed class BootLoader : Component
{
    static void BuildScene() => new SceneObject("Boot").Add<BootLoader>();

    protected override void OnStart()
    {
        if (CatalogDump.RunIfAsked() || MissingTexts.RunIfAsked())
            return;
        // The service first: it runs headless too, and must never become a sea server.
        if (ProfileServiceHost.Active)
        {
            Log.Info("Boot → Profile Service only");
        }
        else if (App.Headless)
        {
            Log.Info("Boot → Ocean (dedicated server)");
            Scenes.Load(GameScenes.Ocean);
        }
        else if (Gallery.IsWanted)
            Gallery.Open();
        else
            AndroidUpdatePrompt.Gate(static () => ContentDownloader.Run(Continue));
    }

    /// A client whose game is up to date goes on.
    static void Continue()
    {
        if (IntroSequence.ShouldPlay())
        {
            Log.Info("Boot → intro → FrontEnd");
            IntroSequence.Play(GameScenes.FrontEnd);
            return;
        }
        Log.Info("Boot → FrontEnd");
        Scenes.Load(GameScenes.FrontEnd);
    }
}
