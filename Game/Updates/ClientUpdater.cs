using System.Diagnostics;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Updates;

/// Replaces a whole installed game when the patch host has a newer one, while the old one goes on behind a veil.
/// Nothing installed is touched before every new file is here and proven; then a script takes over.
public sealed partial class ClientUpdater : Component
{
    const double SecondsForTheList = 6,
        FailureStays = 6;
    const int SecondsToQuit = 4,
        SecondsToBegin = 20,
        LongestStep = 60; // of the script: a file may be held, or large
    const string KeepPlaying = "You can keep playing.";

    PatchHost host = null!;
    FileStream? onlyOne;

    /// An update is on screen.
    public static bool Busy { get; private set; }

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        if (App.Headless || CommandLine.HasExact("--no-update"))
            return;
        AndroidUpdatePrompt.Begin();
        if (GameSettings.Phone || SettingsStore.Ephemeral || PatchHost.Find() is not { } host)
            return;
        Ask(host);
    }

    internal static void Ask(PatchHost host)
    {
        Scenes.Keep<ClientUpdater>().host = host;
    }

    protected override void OnStart() => StartRoutine(Run());

    protected override void OnDestroy()
    {
        Busy = false;
        onlyOne?.Dispose();
    }

    IEnumerator<Wait> Run()
    {
        if (HasJustFailed())
            yield break;
        var asked = host.Fetch("manifest.signed.json", SecondsForTheList);
        yield return Wait.For(asked);
        if (Read(asked.Result) is not { } manifest)
            yield break;
        var installed = Installed();
        if (!IsNewer(manifest.version, installed?.version))
        {
            Log.Info($"Update check: up to date ({installed?.version}; published {manifest.version})");
            yield break;
        }

        Busy = true;
        BuildUi();
        var update = new StagedUpdate(host, manifest);
        detail.Text = update.Status;
        if (!TakeFolder(out var trouble))
        {
            yield return Wait.For(Fail(trouble));
            yield break;
        }
        var compared = Task.Run(() => Attempt(update.Changed));
        while (!compared.IsCompleted)
            yield return ShowProgress(update);
        if (compared.Result is not { } changed)
        {
            yield return Wait.For(Fail("Could not read the game files."));
            yield break;
        }
        var fetched = Task.Run(() => Attempt(() => update.Stage(changed) ? "" : null));
        while (!fetched.IsCompleted)
            yield return ShowProgress(update);
        if (fetched.Result == null)
        {
            yield return Wait.For(Fail(update.Status));
            yield break;
        }
        Fill(1);
        detail.Text = "Installing and restarting…";
        yield return Wait.ForReal(0.6);
        var shell = Attempt(() => HandOver(manifest, changed, installed));
        yield return MapTravel.Patiently(() => HasBegun || shell is not { HasExited: false }, SecondsToBegin);
        if (!HasBegun)
        {
            // One that is only late must not end a game that goes on.
            Attempt(() => End(shell));
            yield return Wait.For(Fail("Could not install the update."));
            yield break;
        }
        Log.Info($"Update {manifest.version}: files staged, restarting");
        new Thread(static () =>
        {
            Thread.Sleep(SecondsToQuit * 1000);
            Process.GetCurrentProcess().Kill();
        })
        {
            IsBackground = true,
        }.Start();
        App.Quit();
    }

    /// The script that could not install an update leaves a note: this start plays, the next one tries again.
    static bool HasJustFailed()
    {
        var note = Path.Combine(StagedUpdate.InstallDir, Handover.Note);
        if (!File.Exists(note))
            return false;
        Log.Warning("Update: the last one could not be installed; the next start tries again");
        Download.Discard(note);
        Download.Discard(BegunPath);
        return true;
    }

    static DesktopManifest? Read(PatchHost.Answer answer)
    {
        if (answer.IsForged)
            Log.Warning("Update check: manifest signature INVALID, ignored");
        else if (answer.Document == null)
            Log.Info("Update check: patch host unreachable, playing on");
        else if (answer.Read<DesktopManifest>(static m => m.Fault(), out var error) is { } manifest)
            return manifest;
        else
            Log.Warning($"Update check failed: {error}");
        return null;
    }

    static InstalledVersion? Installed()
    {
        try
        {
            return Json.Read<InstalledVersion>(HeldFile.ReadText(Path.Combine(StagedUpdate.InstallDir, InstalledVersion.File)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException || Envelope.IsMalformed(e))
        {
            return null;
        }
    }

    /// An installed game that doesn't know its age takes any.
    internal static bool IsNewer(string remote, string? local)
    {
        if (remote.Length == 0 || remote == local)
            return false;
        return StampOf(local) is var own && (own < 0 || own < StampOf(remote));

        static long StampOf(string? version) => long.TryParse(Stamp.Of(version), out var stamp) ? stamp : -1;
    }

    /// Before anything is fetched: whether files can be replaced here, and no other process is at it.
    bool TakeFolder(out string trouble)
    {
        trouble = "";
        try
        {
            var probe = Path.Combine(StagedUpdate.InstallDir, "_update_probe");
            File.WriteAllText(probe, "");
            File.Delete(probe);
            onlyOne = FolderLock.TryTake(StagedUpdate.StagingDir);
            if (onlyOne == null || IsInstalling || Attempt(ForgetReplaced) == null)
                trouble = "Another game is installing it.";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Update: {e.Message}");
            trouble = "The game's folder can't be written. Move the game to a folder of your own.";
        }
        return trouble == "";
    }

    /// What the last update has replaced and could not remove, because Windows still ran it. The starter would take it for a part of this one.
    static string ForgetReplaced()
    {
        var replaced = Path.Combine(StagedUpdate.StagingDir, Handover.Old);
        if (Directory.Exists(replaced))
            Directory.Delete(replaced, recursive: true);
        return "";
    }

    /// The result, or null with the cause in the log.
    static T? Attempt<T>(Func<T?> work)
        where T : class
    {
        try
        {
            return work();
        }
        catch (Exception e) when (Download.IsFailure(e) || e is System.ComponentModel.Win32Exception)
        {
            Log.Warning($"Update: {e.Message}");
            return null;
        }
    }

    static string BegunPath => Path.Combine(StagedUpdate.StagingDir, Handover.Begun);
    static bool HasBegun => File.Exists(BegunPath);

    /// The game that held the folder has ended, its script is at work. One that was cut off long ago says nothing any more.
    static bool IsInstalling => (DateTime.UtcNow - File.GetLastWriteTimeUtc(BegunPath)).TotalSeconds is >= 0 and < LongestStep;

    static Process? End(Process? shell)
    {
        if (shell is { HasExited: false })
            shell.Kill(entireProcessTree: true);
        return shell;
    }

    /// The shell that waits for this process to end, and then installs.
    static Process HandOver(DesktopManifest manifest, List<DesktopFile> changed, InstalledVersion? installed)
    {
        // Only what came with the old game goes: what a player or an operator has put here stays.
        var kept = manifest.files.Select(static f => f.path).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var gone = (installed?.files ?? []).Where(path => Outside.IsGamePath(path) && !kept.Contains(path));
        File.Delete(BegunPath);
        var plan = new Handover(StagedUpdate.InstallDir, manifest.exe, Environment.ProcessId, changed.Select(static f => f.path), gone);
        if (OperatingSystem.IsWindows())
        {
            var script = Path.Combine(StagedUpdate.StagingDir, "_apply.ps1");
            File.WriteAllText(script, plan.ForWindows(), new System.Text.UTF8Encoding(encoderShouldEmitUTF8Identifier: true));
            return Start("powershell.exe", "-NoProfile", "-ExecutionPolicy", "Bypass", "-WindowStyle", "Hidden", "-File", script);
        }
        var steps = Path.Combine(StagedUpdate.StagingDir, "_apply.sh");
        File.WriteAllText(steps, plan.ForLinux());
        return Start("/bin/sh", steps);
    }

    static Process Start(string shell, params string[] arguments)
    {
        var start = new ProcessStartInfo(shell, arguments) { UseShellExecute = false, CreateNoWindow = true };
        // Whoever started the game from a newer PowerShell has its modules named here, and Windows' own can load none of them.
        start.Environment.Remove("PSModulePath");
        return Process.Start(start)!;
    }

    IEnumerator<Wait> Fail(string message)
    {
        Busy = false;
        onlyOne?.Dispose(); // another game's script may want to remove the folder
        Log.Warning($"Update: {message}");
        title.Text = "Update not installed";
        // Each by itself: together they would be taken for one run of sentences.
        detail.Text = $"{PieceTranslator.Translate(message)}  ·  {PieceTranslator.Translate(KeepPlaying)}";
        yield return Wait.For(FailureStays); // seconds that were seen: the next scene may take some to load
        Object.Destroy();
    }
}
