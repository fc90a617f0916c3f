using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Harrowdeep.Engine;

/// Windows tells that the user signs out or the machine shuts down to windows alone, and ends who has none at once. The runtime makes even a
/// server such a program, so each process has a window for it that nobody sees.
[SupportedOSPlatform("windows")]
static unsafe partial class SessionEnd
{
    const int Procedure = -4;
    const uint Ending = 0x16,
        Closing = 0x10;
    const int LongestMessage = 64,
        KindAt = 8;

    static Action save = null!;

    /// Windows waits some seconds for `whenEnding` to return, on a thread of its own, then ends this process.
    public static void Watch(Action whenEnding)
    {
        save = whenEnding;
        new Thread(Listen) { IsBackground = true, Name = "Session end" }.Start();
    }

    static void Listen()
    {
        var window = Create(0, "STATIC", "", 0, 0, 0, 0, 0, 0, 0, 0, 0);
        Set(window, Procedure, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&Hear);
        var message = stackalloc byte[LongestMessage];
        while (Next(message, 0, 0, 0) > 0)
            if (*(uint*)(message + KindAt) == Closing) // taskkill asks whoever has a window, and says that it will end
                MainThread.Post(static () => App.Quit());
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    static nint Hear(nint window, uint message, nint first, nint second)
    {
        var isCertain = first != 0;
        if (message != Ending || !isCertain)
            return Usual(window, message, first, second);
        save();
        return 0;
    }

    [LibraryImport("user32", EntryPoint = "CreateWindowExW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint Create(
        uint more,
        string kind,
        string title,
        uint style,
        int x,
        int y,
        int width,
        int height,
        nint parent,
        nint menu,
        nint program,
        nint data
    );

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint Set(nint window, int what, nint value);

    [LibraryImport("user32", EntryPoint = "GetMessageW")]
    private static partial int Next(byte* message, nint window, uint from, uint to);

    [LibraryImport("user32", EntryPoint = "DefWindowProcW")]
    private static partial nint Usual(nint window, uint message, nint first, nint second);
}
