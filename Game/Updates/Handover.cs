/*
 * Builds the text of a shell script that swaps an installed game's files once its process is gone.
 * The constructor sorts changed and dropped paths into one list, and ForLinux and ForWindows each
 * turn that list into a script and return it; neither runs it nor alters a file. The script waits
 * for the process, works through the steps, walks them backwards if one fails, and starts the game
 * in both cases. Ask for the script while the installed files are still in place, since what it
 * contains depends on which of them exist at that moment.
 */
using System.Text;

namespace Harrowdeep.Updates;

/// What is left to do once the game has ended: put the new files into place, remove the old ones, start again.
/// One list of steps, written for either system's shell. What was replaced is kept until the end; when a step fails, it comes back.
public sealed class Handover
{
    /// <summary>
    /// Both scripts spell "_update", "new" and "old" out in their own text, so a change here must
    /// be made there too. Note is a file in the game's folder itself, left only after a failed try.
    /// </summary>
    public const string Staging = "_update",
        New = "new",
        Old = "old",
        Note = "_update_failed";

    /// In the staging folder: the script has begun. Some systems let none run. It holds the script's process and is written anew
    /// with every step: who starts the game meanwhile sees that somebody is at it.
    public const string Begun = "_begun";

    /// The version comes last: until then the next start finds the update unfinished, and undoes it.
    readonly List<(bool IsNew, string Path)> steps;
    /// <summary>
    /// The game's folder goes into the script as given; exe and the paths of all steps are relative
    /// to it.
    /// </summary>
    readonly string folder,
        exe;
    /// <summary>
    /// The id of the process the script waits for, and ends by force if it stays.
    /// </summary>
    readonly int process;

    /// A scanner may hold a file for a while; half a second lies between two tries.
    internal int Tries { get; init; } = 20;

    /// <summary>
    /// Each changed path must already lie under "_update/new" when the script runs, at the same
    /// relative path it has in the game.
    /// </summary>
    public Handover(string folder, string exe, int process, IEnumerable<string> changed, IEnumerable<string> gone)
    {
        (this.folder, this.exe, this.process) = (folder, exe, process);
        // False sorts before true and the sort is stable, so only the version file moves: changed
        // "version", "a" and gone "b" become "a", "b", "version", if "version" is that file.
        steps =
        [
            .. changed
                .Select(static path => (true, path))
                .Concat(gone.Select(static path => (false, path)))
                .OrderBy(static step => step.path == InstalledVersion.File),
        ];
    }

    /// <summary>
    /// Here the whole old state is kept before the first file is replaced, so a failure up to that
    /// point leaves nothing to undo.
    /// </summary>
    public string ForLinux()
    {
        // With 20 tries "try" sleeps 19 times, about 9.5 seconds, before it gives up. "unput"
        // tells the cases apart by where the file lies. In "new" and in the game: never replaced,
        // so only the kept link goes. In "new" but not in the game: the kept one returns. Not in
        // "old": the game never had it, so it goes back to "new". Otherwise both change places by
        // way of "aside", and the staged file is there for another try.
        var script = new StringBuilder(
            $$"""
            #!/bin/sh
            tell() { echo $$ >{{Sh(Path.Combine(folder, Staging, Begun))}}; } 2>/dev/null
            tell
            cd {{Sh(folder)}} || exit 1
            try() { tell; n=0; until "$@" 2>/dev/null; do n=$((n + 1)); [ $n -lt {{Tries}} ] || return 1; sleep 0.5; done; }
            unput() {
                [ -e _update/old ] || return # nothing was replaced yet
                if [ -e "_update/new/$1" ]; then if [ -e "./$1" ]; then rm -f "_update/old/$1"; else undrop "$1"; fi; return; fi
                if [ ! -e "_update/old/$1" ]; then mv -f "./$1" "_update/new/$1" 2>/dev/null; return; fi
                # Not yet back in "new": a file that lies there and in the game was never replaced.
                { ln "./$1" _update/aside || cp -p "./$1" _update/aside; } 2>/dev/null
                undrop "$1" && mv -f _update/aside "_update/new/$1" 2>/dev/null
                rm -f _update/aside
            }
            undrop() { tell; [ ! -e "_update/old/$1" ] || mv -f "_update/old/$1" "./$1" 2>/dev/null; }
            # keep COMMAND: links or copies all that will be replaced. It becomes "old" only when it is whole.
            keep() {
                rm -rf _update/old _update/part || return 1

            """.ReplaceLineEndings("\n")
        );
        // One command keeps or moves a folder's files: many take long, and half a runtime may start nothing any more.
        var folders = steps.Select(static step => Path.GetDirectoryName(step.Path)!).Distinct().ToList();
        // Makes the target folders as well, because mv needs them to exist. The parentheses hold
        // the umask to this one command. A file at the top has an empty folder name, which gives
        // "./" and "_update/part/".
        script.Append(
            $"    (umask go+rx; mkdir -p {Sh(folders.SelectMany(static to => new[] { $"./{to}", $"_update/part/{to}" }))}) || return 1\n"
        );
        // Only files that exist now are kept. That a path is missing from "old" is what later
        // tells "unput" that the game never had it. "$@" is the command handed to keep, ln or cp
        // -p.
        foreach (var files in steps.Select(static step => step.Path).Where(IsInstalled).GroupBy(Path.GetDirectoryName))
            script.Append(
                $"    tell; \"$@\" {Sh(files.Select(static path => $"./{path}"))} {Sh($"_update/part/{files.Key}")} || return 1\n"
            );
        // If linking stops halfway, the second keep clears "part" first, so copies never mix with
        // links. If both fail, install returns before any file was replaced.
        script.Append(
            """
                # The new files are on disk for good. Copies must be too before they are needed.
                [ $1 = ln ] || sync
                mv _update/part _update/old
            }
            install() {
                # Some disks know no links.
                keep ln 2>/dev/null || keep cp -p 2>/dev/null || return 1

            """.ReplaceLineEndings("\n")
        );
        // The version file gets a group of its own. Groups stand in the order of their first
        // member, so without this "a", "lib/b", "version" would move "version" together with "a",
        // ahead of "lib/b".
        var moves = steps.GroupBy(static step => (step.IsNew, To: Path.GetDirectoryName(step.Path), step.Path == InstalledVersion.File));
        foreach (var move in moves)
        {
            // New files are taken from staging, dropped ones from the game's folder.
            var files = Sh(move.Select(static step => (step.IsNew ? $"{Staging}/{New}/" : "./") + step.Path));
            // Dropped files can be deleted outright, since "old" already holds them.
            script.Append($"    try {(move.Key.IsNew ? $"mv -f {files} {Sh("./" + move.Key.To)}" : $"rm -f {files}")} || return 1\n");
        }
        // Thirty rounds of half a second give the game 15 seconds to end before it is killed. Only
        // success removes the staging folder; after a failure "new" stays.
        script.Append(
            $$"""
                return 0
            }
            n=0
            while kill -0 {{process}} 2>/dev/null && [ $n -lt 30 ]; do n=$((n + 1)); sleep 0.5; done
            if kill -0 {{process}} 2>/dev/null; then kill -9 {{process}} 2>/dev/null; sleep 2; fi
            sleep 0.5
            if install; then
                # The mark goes last: while it is there, other starts wait.
                rm -rf _update/old _update
            else
                rm -rf _update/part

            """.ReplaceLineEndings("\n")
        );
        // Undone in reverse, so the version file, replaced last, is the first to return.
        foreach (var (isNew, path) in Enumerable.Reverse(steps))
            script.Append($"    {(isNew ? "unput" : "undrop")} {Sh(path)}\n");
        // The closing lines run after success and failure alike; exec puts the game in the shell's
        // place.
        script.Append(
            $"""
                : > {Note}
            fi
            exec {Sh("./" + exe)}

            """.ReplaceLineEndings("\n")
        );
        return script.ToString();
    }

    /// For the shell that Windows brings, which knows nothing newer than version 5.1.
    public string ForWindows()
    {
        // Unlike the Linux script, this one keeps each file at the moment it is replaced: Replace
        // swaps the new one in and moves the former to "old" in one call. Errors stop a step, so
        // Try-Again can catch them and throw the last one on to the outer catch, which undoes the
        // steps.
        var script = new StringBuilder(
            $$"""
            function Tell { try { [IO.File]::WriteAllText({{Ps(Path.Combine(folder, Staging, Begun))}}, "$PID") } catch { } }
            Tell
            $ErrorActionPreference = 'Stop'
            $game = {{Ps(folder)}}
            $stage = [IO.Path]::Combine($game, '_update', 'new')
            $old = [IO.Path]::Combine($game, '_update', 'old')
            function Try-Again($work) {
                for ($n = 1; ; $n++) {
                    try { & $work; return } catch { if ($n -ge {{Tries}}) { throw }; Start-Sleep -Milliseconds 500 }
                }
            }
            function Make-Folder($file) { [void][IO.Directory]::CreateDirectory([IO.Path]::GetDirectoryName($file)) }
            function Put($path) {
                Tell
                $from = [IO.Path]::Combine($stage, $path); $to = [IO.Path]::Combine($game, $path); $kept = [IO.Path]::Combine($old, $path)
                Make-Folder $to; Make-Folder $kept
                Try-Again { if ([IO.File]::Exists($to)) { [IO.File]::Replace($from, $to, $kept, $true) } else { [IO.File]::Move($from, $to) } }
            }
            function Drop($path) {
                Tell
                $from = [IO.Path]::Combine($game, $path); $kept = [IO.Path]::Combine($old, $path)
                Make-Folder $kept
                Try-Again { if ([IO.File]::Exists($from)) { [IO.File]::Move($from, $kept) } }
            }
            function Bring-Dropped($path) {
                Tell
                $to = [IO.Path]::Combine($game, $path); $kept = [IO.Path]::Combine($old, $path)
                try { if ([IO.File]::Exists($kept)) { [IO.File]::Move($kept, $to) } } catch { }
            }
            function Bring-Back($path) {
                Tell
                $to = [IO.Path]::Combine($game, $path); $kept = [IO.Path]::Combine($old, $path); $from = [IO.Path]::Combine($stage, $path)
                try {
                    if ([IO.File]::Exists($from)) { if (-not [IO.File]::Exists($to)) { [IO.File]::Move($kept, $to) } }
                    elseif ([IO.File]::Exists($kept)) { [IO.File]::Replace($kept, $to, $from, $true) }
                } catch { }
            }
            function Take-Out($path) {
                Tell
                try { [IO.File]::Move([IO.Path]::Combine($game, $path), [IO.Path]::Combine($stage, $path)) } catch { }
            }
            try { Wait-Process -Id {{process}} -Timeout 15 } catch { }
            if (Get-Process -Id {{process}} -ErrorAction SilentlyContinue) { try { Stop-Process -Id {{process}} -Force } catch { }; Start-Sleep -Seconds 2 }
            Start-Sleep -Milliseconds 500
            try {
                if ([IO.Directory]::Exists($old)) { [IO.Directory]::Delete($old, $true) }

            """.ReplaceLineEndings("\r\n")
        );
        // One call for each step, in list order; the first that throws skips the rest.
        foreach (var (isNew, path) in steps)
            script.Append($"    {(isNew ? "Put" : "Drop")} {Ps(path)}\r\n");
        // The clearing up has its own catch: a staging folder that can't be deleted must not undo
        // an update that is already complete.
        script.Append(
            """
                try { [IO.Directory]::Delete([IO.Path]::Combine($game, '_update'), $true) } catch { }
            } catch {

            """.ReplaceLineEndings("\r\n")
        );
        // Whether the game had the file is settled now, not when the script runs: one it had is
        // swapped back with the kept one, one it lacked is only moved out to staging again.
        foreach (var (isNew, path) in Enumerable.Reverse(steps))
            script.Append($"    {(!isNew ? "Bring-Dropped" : IsInstalled(path) ? "Bring-Back" : "Take-Out")} {Ps(path)}\r\n");
        // Reached after either outcome. The start is retried too.
        script.Append(
            $$"""
                try { [IO.File]::WriteAllText([IO.Path]::Combine($game, '{{Note}}'), '') } catch { }
            }
            $start = New-Object Diagnostics.ProcessStartInfo
            $start.FileName = [IO.Path]::Combine($game, {{Ps(exe)}})
            $start.WorkingDirectory = $game
            $start.UseShellExecute = $false
            Try-Again { [void][Diagnostics.Process]::Start($start) }

            """.ReplaceLineEndings("\r\n")
        );
        return script.ToString();
    }

    /// <summary>
    /// Looks at the disk while the script is being written, before any step has run.
    /// </summary>
    bool IsInstalled(string path) => File.Exists(Path.Combine(folder, path));

    /// <summary>
    /// Quotes each text by itself, so that the shell sees separate arguments.
    /// </summary>
    static string Sh(IEnumerable<string> texts) => string.Join(' ', texts.Select(Sh));

    /// <summary>
    /// Inside single quotes the shell reads everything literally; a single quote has to close the
    /// text, stand escaped and open it again: it's becomes 'it'\''s'.
    /// </summary>
    static string Sh(string text) => $"'{text.Replace("'", "'\\''")}'";

    /// That shell ends a text at curly marks too.
    static string Ps(string text)
    {
        // Doubling a mark keeps it as part of the text: it's becomes 'it''s'.
        var quoted = new StringBuilder("'");
        foreach (var c in text)
            quoted.Append(c).Append("'‘’‚‛".Contains(c) ? c.ToString() : "");
        return quoted.Append('\'').ToString();
    }
}
