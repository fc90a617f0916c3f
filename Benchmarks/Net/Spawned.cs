using System.Diagnostics;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Harrowdeep.Benchmarks;

/// This program as another process in another role. Ends with its owner.
sealed class Spawned : IDisposable
{
    readonly Process process;
    readonly List<string> lines = [];

    public Spawned(params string[] arguments)
    {
        var start = Itself([.. arguments, "--headless"]);
        start.RedirectStandardOutput = true;
        process = Process.Start(start)!;
        process.OutputDataReceived += (_, e) =>
        {
            lock (lines)
                if (e.Data != null)
                    lines.Add(e.Data);
        };
        process.BeginOutputReadLine();
    }

    /// How this program is started again, whether by its own name or as "dotnet Harrowdeep.Benchmarks.dll".
    public static ProcessStartInfo Itself(params string[] arguments)
    {
        var program = Environment.ProcessPath!;
        var isDotnet = Path.GetFileNameWithoutExtension(program) == "dotnet";
        return new ProcessStartInfo(program, isDotnet ? [typeof(Spawned).Assembly.Location, .. arguments] : arguments);
    }

    /// A server on a free port of this machine.
    public static Spawned Server(string pem, out int port, params string[] more)
    {
        var server = new Spawned(["net-server", "0", pem, .. more]);
        port = int.Parse(server.Wait("port ")[5..]);
        return server;
    }

    /// A new certificate for "harrowdeep-sea"; answers the path that its two files begin with.
    public static string Certificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var certificate = new CertificateRequest("CN=harrowdeep-sea", key, HashAlgorithmName.SHA256).CreateSelfSigned(
            DateTimeOffset.UtcNow.AddDays(-1),
            DateTimeOffset.UtcNow.AddDays(1)
        );
        var path = Path.Combine(Directory.CreateTempSubdirectory("harrowdeep").FullName, "sea");
        File.WriteAllText(path + ".crt", certificate.ExportCertificatePem());
        File.WriteAllText(path + ".key", key.ExportPkcs8PrivateKeyPem());
        return path;
    }

    public bool HasEnded => process.HasExited;

    /// The last line that begins so, or an empty text.
    public string Last(string beginning)
    {
        lock (lines)
            return lines.FindLast(l => l.StartsWith(beginning, StringComparison.Ordinal)) ?? "";
    }

    public string Wait(string beginning, double seconds = 20)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(5))
            if (Last(beginning) is { Length: > 0 } line)
                return line;
        throw new TimeoutException($"No line \"{beginning}\" within {seconds} s");
    }

    public void Kill() => process.Kill();

    public void Dispose()
    {
        if (!process.HasExited)
            process.Kill();
        process.Dispose();
    }
}
