/*
 * Lets an installed game find newer releases and watches what its processes do. Shipyard packs
 * releases, publishes their lists and starts processes from the installed folder; log lines, exit
 * codes and files then tell the result. A release with the same engine is downloaded and started,
 * while one with a new engine is staged and replaces the installation through a restart. An
 * _update folder inside the installation stands for a replacement under way, and two tests build
 * one by hand to begin in the middle of it.
 */
using System.Diagnostics;
using System.Net.Sockets;

namespace Harrowdeep.Tests.Sea;

public class Updating
{
    [Fact]
    public void An_installed_game_fetches_the_next_release_once_for_all_its_roles_and_sails()
    {
        using var yard = new Shipyard();
        using var display = new VirtualDisplay();
        yard.Pack("202701010001", isInstalled: true);
        yard.Pack("202701010002");

        var port = Waters.FreePort(ProtocolType.Tcp);
        // Sea ports are given as a distance from 7777: a free port 7790 becomes the offset 13. All
        // the processes share these options, so that they find each other.
        string[] common = ["--profile", $"127.0.0.1:{port}", "--port-offset", $"{Waters.FreePort(ProtocolType.Udp) - 7777}"];
        using var profiles = yard.Start("profiles.log", null, ["--profile-service", "--profile-port", $"{port}", .. common]);
        using var sea = yard.Start("sea.log", null, ["--headless", .. common]);
        string[] small = ["--bare", "--setting", "displayW=640", "--setting", "displayH=360", .. common];
        using var first = yard.Start("first.log", display.Name, ["--no-intro", .. small]);
        foreach (var process in new[] { profiles, sea, first })
            process.Says("starting release 0.1.0-202701010002 (downloaded)", 60);
        first.Says("Boot → FrontEnd", 60);
        // Three processes have started the new release by now, yet the host may have been asked
        // only once for a path under linux/hot/.
        Assert.Single(yard.Host.Asked, static path => path.StartsWith("linux/hot/"));
        first.Ends();

        sea.Says("Dedicated server map=", 60);
        using var client = yard.Start("client.log", display.Name, ["--gold-path", .. small]);
        client.Says("Gold path: {", 120);
        Assert.Empty(profiles.Errors.Concat(sea.Errors).Concat(first.Errors).Concat(client.Errors));
    }

    [Fact]
    public void An_installed_game_replaces_itself_for_a_newer_engine_and_for_no_other_list()
    {
        using var yard = new Shipyard();
        using var display = new VirtualDisplay();
        yard.Pack("202701010001");
        // Taken before the next Pack, so that these lists still speak of the first release only.
        var older = yard.Lists;
        yard.Pack("202701010002", isInstalled: true, hasNewEngine: true);
        var own = yard.Lists;
        // The same lists, but each in the place of another: the contents are genuine and only
        // their positions are wrong.
        byte[][] swapped = [own[1], own[2], own[0]];
        foreach (var published in new[] { own, older, swapped })
        {
            yard.Publish(published);
            using var game = yard.Start("game.log", display.Name, "--no-intro");
            game.Says("starting release 0.1.0-202701010002 (baseline)", 60);
            game.Says("Boot → FrontEnd", 60);
            // The arrays are compared by reference, which tells the swapped set from the other
            // two. An older release counts as up to date, and even after a failed check the
            // installed one must have reached its front end.
            game.Says(published == swapped ? "Update check failed" : "Update check: up to date", 60);
            game.Ends();
        }

        yard.Pack("202701010003", hasNewEngine: true);
        yard.Publish(yard.Lists);
        using var replaced = yard.Start("replaced.log", display.Name, "--no-intro");
        replaced.Says("Update 0.1.0-202701010003: files staged, restarting", 120);
        yard.Restarts(replaced, "starting release 0.1.0-202701010003 (baseline)");
        Assert.True(yard.HasInstalled("202701010003"));
        // The servers' settings folder must outlive the exchange of files.
        Assert.True(Directory.Exists(Path.Combine(yard.Installed, "Server/config")));
    }

    [Fact]
    public void A_service_whose_update_was_cut_off_comes_back_as_the_same_process()
    {
        using var yard = new Shipyard();
        yard.Pack("202701010001", isInstalled: true);
        var update = Path.Combine(yard.Installed, "_update");
        Directory.CreateDirectory(Path.Combine(update, "new"));
        File.WriteAllText(Path.Combine(update, "new", InstalledVersion.File), "");
        var old = Directory.CreateDirectory(Path.Combine(update, "old")).FullName;
        // Sets aside whole copies before the installed engine is spoilt below; in the other order
        // the spoilt file would be copied too. The service can then get a working engine only from
        // _update.
        foreach (var file in new[] { "Harrowdeep", "Harrowdeep.Engine.dll" })
            File.Copy(Path.Combine(yard.Installed, file), Path.Combine(old, file));
        File.WriteAllText(Path.Combine(yard.Installed, "Harrowdeep.Engine.dll"), "another release's");

        using var office = yard.Start("office.log", null, "--profile-service", "--profile-port", $"{Waters.FreePort(ProtocolType.Tcp)}");
        office.Says("Profile service ready", 60);
        // The process that was started here must itself have the engine mapped; a successor would
        // not show up in this handle.
        Assert.Contains(office.MappedFiles, static file => file.EndsWith("Harrowdeep.Engine.dll"));
        Assert.Equal(0, office.Ends());
    }

    [Fact]
    public void Who_starts_the_game_while_it_installs_waits_and_a_player_leaves_it_to_the_script()
    {
        using var yard = new Shipyard();
        yard.Pack("202701010001", isInstalled: true);
        var update = Path.Combine(yard.Installed, "_update");
        Directory.CreateDirectory(Path.Combine(update, "new"));
        File.WriteAllText(Path.Combine(update, "new", InstalledVersion.File), "");
        // Plays the installing script: it writes its process number into _begun, sleeps four
        // seconds times Patience, and removes the folder.
        var work = $"echo $$ >_update/_begun; sleep {(int)(4 * SeaProcess.Patience)}; rm -r _update";
        using var script = Process.Start(new ProcessStartInfo("sh", ["-c", work]) { WorkingDirectory = yard.Installed })!;
        // Nobody may start before the script has made its mark, or the game would meet an update
        // that no one is working on.
        while (!File.Exists(Path.Combine(update, "_begun")))
            Thread.Sleep(5);

        var start = new ProcessStartInfo(Path.Combine(yard.Installed, "Harrowdeep"), ["--player-view"])
        {
            Environment = { ["DISPLAY"] = null },
        };
        using var player = Process.Start(start)!;
        using var office = yard.Start("office.log", null, "--profile-service", "--profile-port", $"{Waters.FreePort(ProtocolType.Tcp)}");
        Assert.True(player.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(0, player.ExitCode);
        office.Says("Profile service ready", 60);
        // Only the script's last step removes the folder, so a service that is ready while it
        // still exists came too early.
        Assert.False(Directory.Exists(update), "it did not wait");
        Assert.Equal(0, office.Ends());
    }

    [Fact(Explicit = true)]
    public void A_game_that_is_started_again_and_again_while_it_installs_is_whole_afterwards()
    {
        using var yard = new Shipyard();
        using var display = new VirtualDisplay();
        yard.BringRuntime(180, "old");
        yard.Pack("202701010001", isInstalled: true);
        yard.BringRuntime(180, "new");
        yard.Pack("202701010002", hasNewEngine: true);

        using var first = yard.Start("first.log", display.Name, "--no-intro");
        first.Says("files staged, restarting", 120);
        var (impatient, starts) = (new List<SeaProcess>(), 0);
        try
        {
            // Starts another game about every 700 milliseconds until the new release is in place,
            // for 60 seconds at most. The counter gives each its own log: again1.log, again2.log.
            for (var until = DateTime.UtcNow.AddSeconds(60); !yard.HasInstalled("202701010002"); Thread.Sleep(700))
            {
                Assert.True(DateTime.UtcNow < until, "The release was not installed.");
                impatient.Add(yard.Start($"again{++starts}.log", display.Name, "--no-intro"));
            }
            foreach (var game in impatient.SkipLast(1)) // that one may have come when all was done, and plays
                Assert.Equal(0, game.Ended(within: 60));
            Assert.Empty(yard.Broken());
        }
        finally
        {
            // These games are in no using, so they are ended here, also when an assertion failed;
            // the restarted one is ended separately.
            impatient.ForEach(static game => game.Dispose());
            yard.EndRestarted();
        }
    }
}
