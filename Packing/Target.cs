namespace Harrowdeep.Packing;

/// A system that the game is packed for. Each has a folder of its own on the patch host: a list of files names one program.
sealed record Target(string Name, string Runtime, string Program)
{
    public static readonly Target[] All =
    [
        new("linux",   "linux-x64", "Harrowdeep"),
        new("windows", "win-x64",   "Harrowdeep.exe"),
    ];
}
