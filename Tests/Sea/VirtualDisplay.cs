using System.Diagnostics;

namespace Harrowdeep.Tests.Sea;

/// A display without a screen, for clients that nobody looks at.
sealed class VirtualDisplay : IDisposable
{
    readonly Process server;

    public VirtualDisplay()
    {
        // It chooses a free number itself and tells it.
        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1920x1080x24 -nolisten tcp")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        server = Process.Start(start)!;
        server.BeginErrorReadLine();
        Name = ":" + server.StandardOutput.ReadLine();
        Assert.True(Name.Length > 1, "The virtual display did not start");
    }

    public string Name { get; }

    public void Dispose()
    {
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }
}
