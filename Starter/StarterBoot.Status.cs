using System.Runtime.CompilerServices;

namespace Harrowdeep.Starter;

/// What the player reads while the game starts.
public sealed partial class StarterBoot
{
    string status = "";
    StatusScreen? screen;

    /// A client without a screen can't be played: it says why and ends.
    public static void OpenWindow()
    {
        try
        {
            var (width, height) = (1280, 720);
            // As the game keeps it: a window that is open already may get another size, but on Wayland no other place.
            // Options may ask for another size or an automated run, which only the game knows.
            if (CommandLine.All.Count == 1)
            {
                width = Preferences.GetInt("Harrowdeep.WindowWidth", width);
                height = Preferences.GetInt("Harrowdeep.WindowHeight", height);
            }
            Window.Open("Saltgrave", width, height);
            Drawing.Start();
            Mixer.Open();
        }
        catch (InvalidOperationException e)
        {
            var cause = $"The game can't open its window. {e.Message}";
            Log.Error(cause);
            Window.Tell("Saltgrave", cause);
            App.Quit(1);
        }
    }

    void Status(string text, float fraction)
    {
        Progress(text, fraction);
        if (text == status)
            return;
        status = text;
        Log.Info(text.Replace('\n', ' '));
    }

    /// What changes with every frame stays out of the log.
    void Progress(string text, float fraction)
    {
        if (!App.Headless)
            Show(text, fraction);
    }

    /// A method of its own: a headless process must not even load what the window is made of.
    [MethodImpl(MethodImplOptions.NoInlining)]
    void Show(string text, float fraction)
    {
        if (Window.IsOpen)
            (screen ??= new StatusScreen()).Show(text, fraction);
    }
}
