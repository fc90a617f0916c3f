/*
 * Runs whole updates on a small made-up game in a temporary folder: Publish puts a release on the
 * test host, a StagedUpdate fetches the changed files into the staging folder, and a Handover's
 * script moves them into the game. Tests cut the script off, spoil its files or hold one fast, and
 * AssertIs then checks that the release is whole and that the player's and the operator's files
 * are untouched. The folders and the silence limit of downloads are static, so the constructor
 * swaps them and Dispose puts them back, while the shared collection keeps its tests from running
 * side by side.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Harrowdeep.Starter;
using Harrowdeep.Tests.Engine;
using Harrowdeep.Tests.Sea;
using Harrowdeep.Updates;

namespace Harrowdeep.Tests.Game.Updates;

/// An installed game that replaces itself: the new files are fetched beside it, then a script of the system's shell takes over.
[Collection("Engine")]
public sealed class UpdateTests : IDisposable
{
    const string Exe = "Harrowdeep";
    static readonly string[] shells = OperatingSystem.IsWindows() ? ["pwsh"] : ["sh", "pwsh"];

    /// <summary>
    /// Field initialisers run before the constructor's body, so these still get the values from
    /// before the test.
    /// </summary>
    readonly string usualData = Folders.Data,
        usualPersistent = Folders.Persistent,
        folder = Directory.CreateTempSubdirectory("installed").FullName;
    readonly TimeSpan usualSilence = Download.Silence;
    readonly TestHost host = new();
    readonly string game;

    public UpdateTests()
    {
        // Blanks, brackets, quotes and an accent in the folder's name make the tests that run a
        // script try its quoting too.
        game = Directory.CreateDirectory(Path.Combine(folder, "Ship's [new] Anna’s Café")).FullName;
        (Folders.Data, Folders.Persistent) = (Path.Combine(game, "Data"), Path.Combine(folder, "player"));
        // Kept short because the test with a silent host has to sit through it.
        Download.Silence = TimeSpan.FromSeconds(0.3);
        Install(1);
        // Neither this file nor the notes belong to a release, so AssertIs can tell whether an
        // update touches what isn't its own.
        Put("Server/config/secret", "the operator's");
        Put("my notes.txt", "the player's");
    }

    public void Dispose()
    {
        (Folders.Data, Folders.Persistent, Download.Silence) = (usualData, usualPersistent, usualSilence);
        host.Dispose();
        Directory.Delete(folder, true);
    }

    public static TheoryData<string> Shells => [.. shells];

    [Theory]
    [
        InlineData(Mood.BreaksOff),
        InlineData(Mood.FallsSilent),
        InlineData(Mood.NeverEnds),
        InlineData(Mood.ChangesAByte),
        InlineData(Mood.SendsAPage),
        InlineData(Mood.Lacks)
    ]
    public void With_a_bad_host_nothing_changes_and_a_good_one_brings_the_rest(Mood mood)
    {
        var newer = Publish(2);
        // Only the last file of the list is spoilt, so the others arrive and can be kept for the
        // second try.
        host.Is(mood, "files/" + newer.files[^1].sha256);
        var update = Update(newer);
        Assert.False(update.Stage(update.Changed()));
        Assert.Contains("Restart the game to try again.", update.Status);
        AssertIs(1);
        host.Is(Mood.Good);
        host.Asked.Clear();
        // A new StagedUpdate knows of the first try only by what lies on the disk. The single
        // request below shows that the other files were not fetched again.
        update = Update(newer);
        Assert.True(update.Stage(update.Changed()));
        Assert.Equal("files/" + newer.files[^1].sha256, Assert.Single(host.Asked));
        AssertIs(1);
    }

    [Fact]
    public void Only_a_newer_list_of_the_right_kind_system_and_key_begins_an_update()
    {
        const string list = "manifest.signed.json";
        using var stage = new Stage();
        var newer = Publish(2);
        host.Sign(list, Json.Write(newer));
        foreach (var mood in Enum.GetValues<Mood>().Where(static m => m != Mood.Good))
        {
            // Here the fault strikes the list itself, so no update may begin.
            host.Is(mood, list);
            Assert.False(Begins(stage), $"{mood}");
        }
        host.Is(Mood.Lacks, "files/"); // an update that begins ends there
        Assert.True(Begins(stage));

        using var stranger = RSA.Create(2048);
        host.Sign(list, Json.Write(newer), with: stranger);
        Assert.False(Begins(stage), "a stranger's");
        var ofWindows = Publish(3);
        // Both names change together, because a list whose exe isn't among its files is refused
        // for that alone.
        ofWindows.exe = ofWindows.files[0].path = Exe + ".exe";
        // These are signed with the right key, so their age, system or kind has to turn them away.
        // Release 0 is older than the installed 1, while the last two carry a newer version but
        // are lists of another kind.
        object[] others =
        [
            Publish(0),
            ofWindows,
            new SetManifest { version = newer.version, sets = [new ContentEntry()] },
            new HotManifest
            {
                version = newer.version,
                starter = HotManifest.Starter,
                files = [new HotFile { name = HotManifest.Module }],
            },
        ];
        foreach (var other in others)
        {
            host.Sign(list, Json.Write(other));
            Assert.False(Begins(stage), other.GetType().Name);
        }
        AssertIs(1);
    }

    [Theory, MemberData(nameof(Shells))]
    public void A_game_replaces_itself_also_after_a_try_that_was_cut_off(string shell)
    {
        var second = Publish(2);
        // Leaves part of release 2 in the staging folder, which must not end up in release 3.
        host.Is(Mood.BreaksOff, "files/" + second.files[^1].sha256);
        Assert.False(Update(second).Stage(Update(second).Changed()));
        host.Is(Mood.Good);

        var third = Publish(3);
        var update = Update(third);
        var changed = update.Changed();
        Assert.True(update.Stage(changed));
        // Leaving gives the number of a process that still runs, so the script has to see the old
        // game go before it replaces anything. The last list names what the new release no longer
        // has and the script must delete.
        Run(shell, new Handover(game, Exe, Leaving(), changed.Select(static f => f.path), ["only in 1"]) { Tries = 2 });
        AssertIs(3);
        Assert.False(Directory.Exists(StagedUpdate.StagingDir));
        Assert.False(File.Exists(Path.Combine(game, "only in 1")));
        Assert.Equal("3", Started());
    }

    [Fact]
    public void What_a_user_with_a_strict_umask_has_updated_starts_for_all_others()
    {
        if (OperatingSystem.IsWindows())
            return;
        Directory.Delete(Path.Combine(game, "lib"), true); // as if the new game were the first to have that folder
        var update = Update(Publish(2));
        var changed = update.Changed();
        Assert.True(update.Stage(changed));
        // Takes all rights of group and others from the staged files, as a strict umask would
        // while fetching. Staging again must still succeed.
        Do("chmod", "-R", "go=", Path.Combine(StagedUpdate.StagingDir, Handover.New));
        Assert.True(update.Stage(changed));
        var script = Script(changed);
        // Goes in after the script's first line, so that it holds for the rest.
        script.Insert(1, "umask 077");
        Run(script);
        AssertIs(2);
        // The mask keeps the six bits of group and others: mode 755 gives 101_101, for the program
        // and the folder, and mode 644 gives 100_100, for plain files.
        foreach (var path in changed.Select(static file => file.path).Append("lib"))
            Assert.Equal(path is Exe or "lib" ? 0b101_101 : 0b100_100, (int)File.GetUnixFileMode(Path.Combine(game, path)) & 0b111_111);
    }

    [Theory, MemberData(nameof(Shells))]
    public void When_one_file_cannot_be_replaced_the_old_game_comes_back(string shell)
    {
        var newer = Publish(2);
        var update = Update(newer);
        var changed = update.Changed();
        Assert.True(update.Stage(changed));
        var held = Path.Combine(game, "Data/hot/res");
        // An immutable file can't be replaced even by root. Setting the flag takes both the rights
        // and a file system that knows it, so the test is skipped where that fails.
        if (!Hold("+i", held))
            Assert.Skip("This disk can't hold a file");
        try
        {
            Run(shell, new Handover(game, Exe, Leaving(), changed.Select(static f => f.path), ["only in 1"]) { Tries = 2 });
        }
        finally
        {
            // The flag must come off even after a failure, or Dispose could not delete the folder.
            Hold("-i", held);
        }
        AssertIs(1);
        Assert.True(File.Exists(Path.Combine(game, "only in 1")));
        Assert.True(File.Exists(Path.Combine(game, Handover.Note)));
        Assert.True(File.Exists(Path.Combine(StagedUpdate.StagingDir, Handover.Begun)));
        Assert.Equal("1", Started());
        // What was fetched is still there for the next try.
        host.Asked.Clear();
        Assert.True(Update(newer).Stage(Update(newer).Changed()));
        Assert.Empty(host.Asked);
    }

    [Theory, MemberData(nameof(Shells))]
    public void A_script_whose_new_files_are_gone_leaves_the_game_whole(string shell)
    {
        var newer = Publish(2);
        var staged = Path.Combine(StagedUpdate.StagingDir, Handover.New);
        // First one file is missing, then the whole folder. Each pass stages anew, which has to
        // bring back what the pass before has lost.
        Action[] losses = [() => File.Delete(Path.Combine(staged, "Data/hot/res")), () => Directory.Delete(staged, true)];
        foreach (var lose in losses)
        {
            var update = Update(newer);
            var changed = update.Changed();
            Assert.True(update.Stage(changed));
            lose();
            Run(shell, new Handover(game, Exe, Leaving(), changed.Select(static f => f.path), ["only in 1"]) { Tries = 2 });
            AssertIs(1);
            Assert.True(File.Exists(Path.Combine(game, "only in 1")));
            Assert.Equal("1", Started());
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Wherever_an_update_is_cut_off_the_next_start_has_a_whole_game(bool hasLinks)
    {
        var newer = Publish(2);
        // The 1 only lets the first pass begin; the script then gives the real count. With five
        // places there would be six passes: 0 to 4 cut in before one of them and must end as
        // release 1, from which the next pass starts, and pass 5 cuts in before the clean-up and
        // must end as release 2.
        for (var (step, steps) = (0, 1); step <= steps; step++)
        {
            var update = Update(newer);
            var changed = update.Changed();
            Assert.True(update.Stage(changed));
            var script = Script(changed);
            var places = Enumerable.Range(0, script.Count).Where(i => script[i].EndsWith(" || return 1")).ToList();
            steps = places.Count;
            // The text must match the script's line to the letter: a miss gives -1, and Insert
            // throws.
            var place = step < steps ? places[step] : script.IndexOf("    rm -rf _update/old _update");
            // Where links fail, files are copied, and a copy can stop halfway. So the script isn't
            // killed before that line: CUT is exported unless the command is ln, and the cp from
            // DiskWithoutLinks then shortens what it copied and kills the script.
            var isCopy = !hasLinks && script[place].Contains("\"$@\"");
            script.Insert(place, isCopy ? "    [ $1 = ln ] || export CUT=$$" : "    kill -9 $$");
            // Must come after the cut is put in, since a new line at 1 shifts those behind it and
            // place would no longer fit.
            if (!hasLinks)
                script.Insert(1, $"PATH='{DiskWithoutLinks()}':$PATH");
            Run(script);
            CutOffUpdate.Undo(game);
            // The second call must find nothing left to do, so the first has to clear away what
            // made it act.
            Assert.Equal(CutOffUpdate.Ending.None, CutOffUpdate.Undo(game));
            AssertIs(step < steps ? 1 : 2);
            var gone = Path.Combine(game, "only in 1");
            Assert.Equal(step < steps ? "old" : "", File.Exists(gone) ? File.ReadAllText(gone) : "");
        }
    }

    [Fact]
    public void Half_a_copy_that_an_older_script_has_left_replaces_nothing()
    {
        var update = Update(Publish(2));
        Assert.True(update.Stage(update.Changed()));
        // "art" is the beginning of "art of 1", as a cut-off copy would leave it. Staging sets no
        // mark that a script has begun, so Undo must not lay this half over the whole file.
        Put("_update/old/Data/hot/res", "art");
        Assert.Equal(CutOffUpdate.Ending.Undone, CutOffUpdate.Undo(game));
        AssertIs(1);
    }

    [Fact]
    public void Thousands_of_files_fit_on_a_scripts_command_lines()
    {
        var files = Enumerable.Range(0, 4000).Select(static i => $"Data/many/-{i} 'x'").ToList();
        foreach (var file in files)
        {
            Put(file, "1");
            // The new files go straight into the staging folder, without host or Stage, since only
            // the script's handling of many awkward names is tried.
            Put($"_update/new/{file}", "2");
        }
        Run([.. new Handover(game, Exe, int.MaxValue, files, []).ForLinux().Split('\n')]);
        Assert.All(files, file => Assert.Equal("2", File.ReadAllText(Path.Combine(game, file))));
    }

    [Theory, InlineData(false), InlineData(true), InlineData(false, true)]
    public async Task Who_starts_the_game_while_a_script_is_at_work_leaves_it_to_that(bool dies, bool isLate = false)
    {
        var update = Update(Publish(2));
        var changed = update.Changed();
        Assert.True(update.Stage(changed));
        var script = Script(changed);
        // The pauses keep the script at work long enough for Undo to meet it. When it is to die, a
        // kill takes the place of the second pause and leaves the installation unfinished.
        script.Insert(script.IndexOf("install() {") + 1, "    sleep 1");
        script.Insert(script.FindLastIndex(static line => line.StartsWith("    try ")), dies ? "    kill -9 $$" : "    sleep 1");
        var version = Path.Combine(StagedUpdate.StagingDir, Handover.New, InstalledVersion.File);
        // On Windows a game that runs keeps what was replaced.
        script[script.IndexOf("    rm -rf _update/old _update")] = "    sleep 1; rm _update/_begun";
        var installed = Task.Run(() => Run(script));
        // Waits until the script has set its mark and, if isLate, also until the version file has
        // left the staging folder.
        while (!File.Exists(Path.Combine(StagedUpdate.StagingDir, Handover.Begun)) || isLate && File.Exists(version))
            await Task.Delay(10);
        // Undo runs beside the script here: it must answer Undone after rolling back one that
        // died, and Ended after one that was left to finish.
        Assert.Equal(dies ? CutOffUpdate.Ending.Undone : CutOffUpdate.Ending.Ended, CutOffUpdate.Undo(game));
        await installed;
        AssertIs(dies ? 1 : 2);
        if (dies)
            return;

        // Nor does it come back when the next update is fetched, and not begun.
        using var stage = new Stage();
        host.Sign("manifest.signed.json", Json.Write(Publish(3)));
        host.Is(Mood.Lacks, "files/");
        Assert.True(Begins(stage));
        Put("_update/new/version.json", "");
        Assert.Equal(CutOffUpdate.Ending.None, CutOffUpdate.Undo(game));
        AssertIs(2);
    }

    [Fact]
    public async Task Nobody_waits_for_a_script_that_is_gone()
    {
        var begun = Path.Combine(StagedUpdate.StagingDir, Handover.Begun);
        // Another program has its number; an older one, which never told its own, has been silent for long.
        foreach (var (mark, secondsAgo) in new[] { ($"{Environment.ProcessId}", 0), ("", 30) })
        {
            // Put also creates the staging folder, without which the mark could not be written.
            Put("_update/new/version.json", "");
            File.WriteAllText(begun, mark);
            File.SetLastWriteTimeUtc(begun, DateTime.UtcNow.AddSeconds(-secondsAgo));
            // Undo blocks its thread, so it runs in a task; if it waits too long, WaitAsync throws
            // after ten seconds and the test fails.
            await Task.Run(() => CutOffUpdate.Undo(game)).WaitAsync(TimeSpan.FromSeconds(10));
        }
    }

    [Fact]
    public void While_a_script_is_at_work_no_other_game_begins()
    {
        using var stage = new Stage();
        host.Sign("manifest.signed.json", Json.Write(Publish(2)));
        host.Is(Mood.Lacks, "files/"); // an update that begins ends there
        // The age of this mark decides: one just written stands for a script at work, one two
        // minutes old for a script that was cut off.
        var begun = Path.Combine(Directory.CreateDirectory(StagedUpdate.StagingDir).FullName, Handover.Begun);
        File.WriteAllText(begun, "");
        Assert.False(Begins(stage), "the script's last step was just now");
        File.SetLastWriteTimeUtc(begun, DateTime.UtcNow.AddMinutes(-2));
        Assert.True(Begins(stage), "the script was cut off");

        File.WriteAllText(begun, "");
        Put(Handover.Note, "");
        // With the note there, a fresh mark stops one start but not the next. Nothing is changed
        // between the two calls, so the first must itself clear the way for the second.
        Assert.False(Begins(stage), "the script could not install it: this start plays");
        Assert.True(Begins(stage), "the next start tries again");
    }

    [Fact]
    public void A_list_that_would_harm_is_refused()
    {
        // The unaltered list has no fault, so each refusal below comes from the one thing that was
        // changed.
        Assert.Null(Publish(2).Fault());
        // These lead out of the game's folder, to the root of the disk and into the operator's
        // files; the last has a backslash, which Windows takes for a separator.
        foreach (var path in new[] { "../x", "/etc/x", "Server/config/secret", "a\\b" })
        {
            var list = Publish(2);
            list.files[1].path = path;
            Assert.NotNull(list.Fault());
        }
        Assert.NotNull(new DesktopManifest { version = "0.1.0-202701010002", exe = Exe }.Fault());
        var withoutExe = Publish(2);
        withoutExe.files.RemoveAll(static f => f.path == Exe);
        Assert.NotNull(withoutExe.Fault());
    }

    /// <summary>
    /// A missing version and that of a local build give way to the published one. An equal version
    /// isn't newer, so the same release is not installed twice.
    /// </summary>
    [Theory]
    [
        InlineData("0.1.0-202701010002", "0.1.0-202701010001", true),
        InlineData("0.1.0-202701010002", null, true),
        InlineData("0.1.0-202701010002", "0.1.0-local", true)
    ]
    [InlineData("0.1.0-202701010001", "0.1.0-202701010001", false), InlineData("0.1.0-202701010001", "0.1.0-202701010002", false)]
    public void Only_a_newer_game_is_installed(string published, string? installed, bool isNewer) =>
        Assert.Equal(isNewer, ClientUpdater.IsNewer(published, installed));

    /// The program notes which release was started.
    static Dictionary<string, string> Files(int number) =>
        new()
        {
            [Exe] = $"#!/bin/sh\necho {number} > started\n",
            ["Data/hot/res"] = $"art of {number}",
            [$"lib/Fünf {number}'s $HOME `x`"] = "the same in all",
            [InstalledVersion.File] = Json.Write(new InstalledVersion { version = $"0.1.0-20270101000{number}" }),
        };

    /// <summary>
    /// Lays down a release and one more file that no list names, which a script is told to delete.
    /// </summary>
    void Install(int number)
    {
        foreach (var (path, text) in Files(number))
            Put(path, text);
        Put("only in 1", "old");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(Path.Combine(game, Exe), (UnixFileMode)0b111_101_101);
    }

    /// <summary>
    /// Paths are relative to the game's folder, so "_update/new/x" reaches the staged files too.
    /// </summary>
    void Put(string path, string text)
    {
        var full = Path.Combine(game, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }

    /// <summary>
    /// Puts the files on the host but doesn't sign the list; tests that go through Begins do that
    /// themselves. The file in lib has the same content in each release under another name, so its
    /// digest stays while its path changes. A number of one digit keeps the versions equally long.
    /// </summary>
    DesktopManifest Publish(int number) =>
        new()
        {
            version = $"0.1.0-20270101000{number}",
            exe = Exe,
            files =
            [
                .. Files(number)
                    .Select(file =>
                    {
                        var bytes = Encoding.UTF8.GetBytes(file.Value);
                        return new DesktopFile
                        {
                            path = file.Key,
                            sha256 = host.PutByDigest("files/", bytes),
                            size = bytes.Length,
                        };
                    }),
            ],
        };

    /// What a start of the game makes of the published list.
    bool Begins(Stage stage)
    {
        const string gaveUp = "Restart the game to try again.";
        string[] leftAlone = ["Update check", "Another game is installing it.", "the next start tries again"];
        // Only what is said from here on counts, as a test may call this several times on one
        // stage.
        var before = stage.Said.Length;
        ClientUpdater.Ask(new PatchHost(host.Address, host.PublicKey));
        // Each pass runs the stage's frames and gives the download a millisecond, until a message
        // decides. True is read from the message of giving up, so callers first make the host lack
        // the files.
        for (var tries = 0; ; tries++)
        {
            Assert.True(tries < 10_000, stage.Said);
            stage.Frames();
            var said = stage.Said[before..];
            if (leftAlone.Any(said.Contains))
                return false;
            if (said.Contains(gaveUp))
                return true;
            Thread.Sleep(1);
        }
    }

    StagedUpdate Update(DesktopManifest manifest) => new(new PatchHost(host.Address, host.PublicKey), manifest);

    /// <summary>
    /// Compares only the release's own files and the two foreign ones. Files left over go
    /// unnoticed, so tests look for "only in 1" themselves.
    /// </summary>
    void AssertIs(int number)
    {
        foreach (var (path, text) in Files(number))
            Assert.Equal(text, File.ReadAllText(Path.Combine(game, path)));
        Assert.Equal("the operator's", File.ReadAllText(Path.Combine(game, "Server/config/secret")));
        Assert.Equal("the player's", File.ReadAllText(Path.Combine(game, "my notes.txt")));
    }

    /// The old game, which ends a moment after the script has begun.
    static int Leaving() => Process.Start(new ProcessStartInfo("sleep", "0.7"))!.Id;

    void Run(string shell, Handover plan)
    {
        var script = Path.Combine(StagedUpdate.StagingDir, shell == "sh" ? "_apply.sh" : "_apply.ps1");
        // The PowerShell script gets a byte order mark, by which Windows PowerShell knows UTF-8;
        // without it the accents in the paths would be garbled there.
        if (shell == "sh")
            File.WriteAllText(script, plan.ForLinux());
        else
            File.WriteAllText(script, plan.ForWindows(), new UTF8Encoding(true));
        var start =
            shell == "sh"
                ? new ProcessStartInfo("/bin/sh", [script])
                : new ProcessStartInfo("dotnet", ["tool", "run", "pwsh", "-NoProfile", "-File", script]);
        start.WorkingDirectory = SeaProcess.Repository;
        if (shell == "pwsh")
            Do("dotnet", "tool", "restore");
        using var process = Process.Start(start)!;
        // Only the time is checked, not the exit code: callers judge a script by the files it
        // leaves.
        Assert.True(process.WaitForExit(60_000));
    }

    /// The lines of a script that waits for nobody.
    List<string> Script(List<DesktopFile> changed) =>
        [
            .. new Handover(game, Exe, int.MaxValue, changed.Select(static f => f.path), ["only in 1"])
                .ForLinux()
                .Split('\n')
                .Where(static line => line != "sleep 0.5"),
        ];

    /// <summary>
    /// The result of Do is ignored, since some of these scripts are killed on purpose.
    /// </summary>
    void Run(List<string> script)
    {
        var file = Path.Combine(StagedUpdate.StagingDir, "_apply.sh");
        File.WriteAllText(file, string.Join('\n', script));
        Do("/bin/sh", file);
    }

    /// Its commands: none links, and a copy may be cut off.
    string DiskWithoutLinks()
    {
        var commands = Directory.CreateDirectory(Path.Combine(folder, "commands")).FullName;
        File.WriteAllText(Path.Combine(commands, "ln"), "#!/bin/sh\nexit 1\n");
        // The empty loop leaves the last argument in "to", the folder that was copied into, whose
        // files are then cut to one byte. Without CUT the copy stays whole. Line endings are set
        // to \n because a carriage return would spoil the script's first line.
        File.WriteAllText(
            Path.Combine(commands, "cp"),
            """
            #!/bin/sh
            /bin/cp "$@"
            [ "$CUT" ] || exit 0
            for to; do :; done
            truncate -s 1 "$to"/*
            kill -9 $CUT

            """.ReplaceLineEndings("\n")
        );
        Do("chmod", "-R", "+x", commands);
        return commands;
    }

    static bool Hold(string change, string file) => Do("chattr", change, file);

    static bool Do(string program, params string[] arguments)
    {
        using var process = Process.Start(
            new ProcessStartInfo(program, arguments)
            {
                WorkingDirectory = SeaProcess.Repository,
                RedirectStandardError = true,
                RedirectStandardOutput = true,
            }
        )!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    string Started()
    {
        var note = Path.Combine(game, "started");
        // The game may write its note only after the script has ended. After 100 tries of 50 ms,
        // about five seconds, the read below throws and fails the test.
        for (var tries = 0; tries < 100 && !File.Exists(note); tries++)
            Thread.Sleep(50);
        return File.ReadAllText(note).Trim();
    }
}
