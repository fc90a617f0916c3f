using Harrowdeep.UI.Settings;

namespace Harrowdeep.Boot;

/// The opening of the game.
public static class IntroSequence
{
    static readonly string[] skippers = ["--no-intro", "--join-local", "--gold-path", "--realm", "--guest", "--map"];

    /// Whether this run begins with it.
    public static bool ShouldPlay()
    {
        if (App.Headless) return false;
        if (HasArg("--intro")) return true;
        return !SettingsStore.Ephemeral && !skippers.Any(HasArg) && GameSettings.PlayIntro;
    }

    public static bool HasArg(string flag) => CommandLine.Has(flag);

    public static void Play(string nextScene) => Scenes.Load(nextScene);
}
