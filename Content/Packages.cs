using System.Diagnostics;

namespace Harrowdeep.Content;

/// The npm packages that bring fonts, icon outlines and instrument samples.
static class Packages
{
    static string Lock => Repository.PathOf("Content/package-lock.json");
    static string Installed => Repository.PathOf("Content/node_modules/.installed");

    /// What this machine has fetched before is taken without asking a registry, which may be far away or out of reach.
    const string Command = "npm ci --prefer-offline --no-audit --no-fund";

    /// Installs exactly what the lock file names, unless that is there already.
    public static void Install()
    {
        var wanted = File.ReadAllText(Lock);
        if (File.Exists(Installed) && File.ReadAllText(Installed) == wanted)
            return;
        Console.WriteLine("Content: installing npm packages");
        var windows = OperatingSystem.IsWindows();
        var start = new ProcessStartInfo(windows ? "cmd" : "npm", windows ? "/c " + Command : Command[4..])
        {
            WorkingDirectory = Repository.PathOf("Content"),
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var npm = Start(start);
        var said = npm.StandardOutput.ReadToEndAsync();
        var complained = npm.StandardError.ReadToEnd();
        npm.WaitForExit();
        if (npm.ExitCode != 0)
            throw new InvalidOperationException($"npm ci failed: {said.Result}{complained}");
        File.WriteAllText(Installed, wanted);
    }

    static Process Start(ProcessStartInfo start)
    {
        try
        {
            return Process.Start(start)!;
        }
        catch (System.ComponentModel.Win32Exception e)
        {
            throw new InvalidOperationException("npm is missing: install Node.js with npm (Debian: apt-get install nodejs npm)", e);
        }
    }
}
