using System.Runtime.CompilerServices;
using System.Text;
using Harrowdeep.Starter;

return CutOffUpdate.Undo(AppContext.BaseDirectory) ? CutOffUpdate.StartAnew(args) : Play();

// A method of its own: the engine may not fit before the game is whole.
[MethodImpl(MethodImplOptions.NoInlining)]
static int Play()
{
    // Windows would write captains' Greek names as question marks.
    if (OperatingSystem.IsWindows())
        Console.OutputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);
    if (!App.Headless)
        LogFile.Open(Path.Combine(Folders.Persistent, "client.log"));
    return App.Run(() =>
    {
        if (!App.Headless)
            StarterBoot.OpenWindow();
        new SceneObject("Starter").Add<StarterBoot>();
    });
}
