using System.Runtime.CompilerServices;
using System.Text;
using Harrowdeep.Starter;

var program = Environment.ProcessPath!; // has no answer once another file is in its place
var isServer = args.Any(static option => option.ToLowerInvariant() is "--headless" or "--profile-service");
return CutOffUpdate.Undo(AppContext.BaseDirectory) switch
{
    CutOffUpdate.Ending.None => Play(),
    CutOffUpdate.Ending.Ended when !isServer => 0, // a player has his game already
    _ => CutOffUpdate.StartAnew(program, args),
};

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
