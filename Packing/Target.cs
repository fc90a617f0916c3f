namespace Harrowdeep.Packing;

/// A system that the game is packed for. Each has a folder of its own on the patch host: a list of files names one program.
sealed record Target(string Name, string Runtime, string Program)
{
    // csharpier-ignore
    public static readonly Target
        Linux   = new("linux",   "linux-x64", "Harrowdeep"),
        Windows = new("windows", "win-x64",   "Harrowdeep.exe");

    public static readonly Target[] All = [Linux, Windows];
}
