/*
 * Sets captains against the sea's own ships and checks what these do, what they pay and how the
 * count of sunk raiders outlives the server. Most tests leave the judging to a scenario in the
 * client, and where two captains are needed, the helper or watcher is started first and awaited
 * last. The raider tests need no captain: the server is started with a self-test, and its log and
 * files are read across a crash or restart.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// The sea's own ships, as captains meet them.
public class Npcs
{
    [Fact(Explicit = true)]
    public void A_ship_fights_where_she_is_attacked()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--npc-stand-test").Passes(within: 300);
    }

    [Fact]
    public void A_hurt_ship_leaves_bystanders_alone()
    {
        using var waters = new Waters();
        waters.Gunner("Anna").Plays("--npc-bystander-test").Passes(within: 150);
    }

    [Fact]
    public void A_ship_answers_her_attacker_alone_and_what_she_pays_is_written_down_everywhere()
    {
        using var waters = new Waters();
        var watcher = waters.Guest("Bess").Plays("--lugger-test watch");
        // Bess is already watching while Anna fights; her own 60 seconds begin only when Anna has
        // passed.
        waters.Gunner("Anna").Plays("--lugger-test sink").Passes(within: 240);
        watcher.Passes(within: 60);
        var uid = waters.UidOf("Anna");
        Assert.Equal(1, Json.Read<ProfileData>(File.ReadAllText(Path.Combine(waters.Data, "profiles", uid + ".json")))!.sinksNpc);
        var ledger = Directory.GetFiles(Path.Combine(waters.Data, "ledger")).SelectMany(File.ReadAllLines);
        // Exactly one line, so the sinking is neither lost nor booked twice. The quotes around
        // sink keep longer words such as sinksNpc from matching.
        Assert.Single(ledger, line => line.Contains(uid) && line.Contains("\"sink\""));
    }

    [Fact(Explicit = true)]
    public void Plates_and_frost_do_what_they_say()
    {
        using var waters = new Waters();
        waters.Gunner("Anna").Plays("--action-test").Passes(within: 300);
    }

    [Fact]
    public void An_admiral_comes_for_her_galleons_and_pays_whoever_sinks_her()
    {
        using var waters = new Waters("--admiral-count", "2");
        // The helper's client is started but not awaited yet, so that both captains are at sea
        // together.
        var helper = waters.Captain("Bess", level: 5).Plays("--admiral-probe", "--admiral-wingman");
        waters.Captain("Anna", level: 5).Plays("--admiral-probe").Passes(within: 180);
        helper.Passes(within: 180);
    }

    [Fact]
    public void A_corsair_burns_and_pays_in_pearls()
    {
        using var waters = new Waters();
        waters.Captain("Anna", level: 5).Plays("--escape-probe", "--corsair-check").Passes(within: 120);
    }

    [Fact]
    public void A_raider_counts_three_seconds_after_she_sank_and_a_spoiled_count_lies_beside_the_new_one()
    {
        using var waters = new Waters("--npc-selftest");
        waters.Sea.Says("Reef Raiders sunk: 1/10", 90);
        // The count gets three seconds to reach the disk; a crash leaves no chance to save it at
        // the end.
        Thread.Sleep(3000);
        waters.CrashSea();
        waters.Sea.Says("Reef Raiders sunk (restored): ");
        Assert.DoesNotContain("(restored): 0/10", waters.Sea.Log);

        var count = Assert.Single(Directory.GetFiles(Path.Combine(waters.Data, "events"), "npc_progress_*.json"));
        // The text breaks off before its closing brace, so it can't be read as JSON. The server
        // has to start at 0 and still keep the damaged file.
        waters.RestartSea(() => File.WriteAllText(count, "{ \"raidersSunk\": 4"));
        waters.Sea.Says("NPC progress unreadable, starting at 0");
        waters.Sea.Says("Reef Raiders sunk: 1/10", 90);
        waters.Sea.Says($"{Path.GetFileName(count)} could not be read and was set aside as ");
        // The damaged text has to be found unchanged, in exactly one file beside the new count.
        Assert.Equal(
            "{ \"raidersSunk\": 4",
            File.ReadAllText(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(count)!, "*.unreadable")))
        );
    }

    [Fact(Explicit = true)] // not yet run
    public void Raiders_sunk_before_a_restart_count_towards_their_Commodore()
    {
        using var waters = new Waters("--npc-selftest", "--boss-in", "5", "--beast-in", "5");
        waters.Sea.Says("Reef Raiders sunk: 7/10", 90);
        waters.RestartSea();
        waters.Sea.Says("called 6 Clawlings", 120);
        waters.Sea.Says("sank 10 Reef Raiders, Raider Commodore afloat=True");
        Assert.Contains("boss afloat=True, Duskwing afloat=True", waters.Sea.Log);
        // A count begun again at 0 would pass 7/10 on its way to 10/10, one carried on from 7
        // would not. Only the log before the first 10/10 is searched, because a later round may
        // rightly come to 7 again.
        Assert.DoesNotContain("Reef Raiders sunk: 7/10", waters.Sea.Log.Split("Reef Raiders sunk: 10/10")[0]);
    }

    [Fact(Explicit = true)]
    public void Nobody_stands_on_land()
    {
        using var waters = new Waters();
        waters.Captain("Anna", level: 6).Plays("--npc-land-test").Passes(within: 900);
    }

    [Fact(Explicit = true)]
    public void Every_planned_kind_is_afloat_in_her_own_look()
    {
        using var waters = new Waters("--npc-selftest", "--boss-in", "5", "--beast-in", "5");
        waters.Captain("Anna", level: 6).Plays("--npc-gallery").Passes(within: 900);
    }
}
