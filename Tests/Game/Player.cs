using Harrowdeep.UI;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// A player's machine: a folder of its own for preferences, and a start with given options.
/// Tests that use it share the collection "Engine".
public sealed class Player : IDisposable
{
    readonly string usualFolder = Folders.Persistent,
        folder = Directory.CreateTempSubdirectory("player").FullName;
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];

    public Player(params string[] options) => Starts(options);

    public string File => Path.Combine(folder, "preferences.json");

    /// As after a fresh start of the program on the same machine.
    public void Starts(params string[] options)
    {
        Preferences.Flush();
        Folders.Persistent = folder;
        CommandLine.Replace(options);
        Forget();
    }

    public void Dispose()
    {
        Folders.Persistent = usualFolder;
        CommandLine.Replace(usualArguments);
        Forget();
        Canvas.InterfaceScale = 1;
        Directory.Delete(folder, true);
    }

    static void Forget()
    {
        Preferences.Reset();
        SettingsStore.Forget();
        UnsentSettings.Forget();
        GameSettings.Forget();
        KeyBindings.ReloadFromStore();
        L10n.Forget();
        MapSession.Forget();
        MapGrid.Forget();
        SeaWorld.Forget();
    }
}
