using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Harrowdeep.Engine;

/// While it lasts, a click into the console's window marks no text there: Windows lets nobody write to a console with marked text, and a
/// server would stand still with its first line.
[SupportedOSPlatform("windows")]
sealed partial class SteadyConsole : IDisposable
{
    const int Input = -10;
    const uint TakesMouse = 0x10, // and the wheel with it
        MarksByClick = 0x40,
        KnowsMarking = 0x80;

    readonly nint console = Handle(Input);
    readonly uint before;

    public SteadyConsole()
    {
        if (Get(console, out before) != 0)
            Set(console, before & ~(TakesMouse | MarksByClick) | KnowsMarking);
    }

    /// The window may live on.
    public void Dispose()
    {
        if (before != 0)
            Set(console, before | KnowsMarking);
    }

    [LibraryImport("kernel32", EntryPoint = "GetStdHandle")]
    private static partial nint Handle(int which);

    [LibraryImport("kernel32", EntryPoint = "GetConsoleMode")]
    private static partial int Get(nint console, out uint mode);

    [LibraryImport("kernel32", EntryPoint = "SetConsoleMode")]
    private static partial int Set(nint console, uint mode);
}
