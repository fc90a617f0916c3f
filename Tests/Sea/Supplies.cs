/*
 * Plays clients against real servers and judges what goods and equipment did by how the runs end.
 * A test opens its own Waters, makes captains or guests, and starts clients with the option that
 * names what they try out. An outfit is written into the stored profile before the client starts,
 * so the goods are there at the first login. Where a Sailor plays twice, the second run meets what
 * the first left on the servers.
 */
using System.Text.RegularExpressions;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// What a ship carries, and what it does.
public class Supplies
{
    [Fact(Explicit = true)]
    public void Carpenters_hold_a_ship_and_leaving_takes_its_time()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--repair-test").Passes(within: 200);
    }

    [Fact(Explicit = true)]
    public void A_crew_has_one_chance_on_a_battered_ship()
    {
        using var waters = new Waters();
        const int rope = 20;
        waters.Captain("Anna", outfit: static profile => profile.SetCount("hemp_rope", rope)).Plays("--boarding-test").Passes(within: 400);
        // Split yields one piece more than there are matches, hence the minus one. An attempt
        // costs a rope, so 20 is the upper bound.
        var attempts = waters.Sea.Log.Split("Boarding Npc_").Length - 1;
        Assert.InRange(attempts, 3, rope);
        Assert.Equal(0, waters.Sea.Ends()); // all is saved
        var stored = File.ReadAllText(Path.Combine(waters.Data, "profiles", waters.UidOf("Anna") + ".json"));
        // A boarded ship may have rope in her hold.
        var found = Regex.Matches(stored, @"(\d+) x Hemp Rope").Sum(static match => int.Parse(match.Groups[1].Value));
        // Rope found aboard is added back: 20 at first, 7 attempts and finds of 2 and 1 must leave
        // 16.
        Assert.Equal(rope - attempts + found, Json.Read<ProfileData>(stored)!.Count("hemp_rope"));
    }

    [Fact]
    public void Rockets_hit_storms_reach_farther_and_blessings_mend()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--items-test").Passes(within: 200);
    }

    [Fact]
    public void A_voodoo_shield_takes_the_blow()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--voodoo-test").Passes(within: 200);
    }

    [Fact]
    public void A_voodoo_shield_is_there_after_the_next_login()
    {
        using var waters = new Waters();
        var anna = waters.Guest("Anna");
        anna.Plays("--voodoo-save-test").Ended();
        anna.Plays("--voodoo-save-test").Passes();
    }

    /// <summary>
    /// Both cases begin with three lights and differ only in the admin list. That list is written
    /// when the sea server starts, so the captain must be made before anybody plays.
    /// </summary>
    static void ChecksStock(bool isAdmin)
    {
        using var waters = new Waters();
        waters
            .Captain("Keeper", isAdmin: isAdmin, outfit: static profile => profile.SetCount("tortuga_light", 3))
            .Plays("--escape-probe", "--stock-check")
            .Passes();
    }

    [Fact]
    public void A_captains_stock_is_used_up() => ChecksStock(isAdmin: false);

    [Fact]
    public void An_admins_stock_never_ends() => ChecksStock(isAdmin: true);

    [Fact]
    public void A_light_that_hides_does_not_outlast_the_logout()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna", outfit: static profile => profile.SetCount("tortuga_light", 3));
        anna.Plays("--escape-probe", "--tortuga-phase", "1").Passes();
        anna.Plays("--escape-probe", "--tortuga-phase", "2").Passes();
    }

    [Fact(Explicit = true)]
    public void A_compass_carries_a_captain_from_one_watcher_to_another()
    {
        using var waters = new Waters();
        Sailor With(string name, int level) =>
            waters.Captain(name, level, outfit: static profile => profile.SetCount("teleport_compass", 2));
        var (here, there) = (With("Bess", 1).Plays("--compass-test here"), With("Cate", 2).Plays("--compass-test there"));
        // The traveller sets out only after this line is in the sea's log; both watchers were
        // started before her.
        waters.Sea.Says("client 2 connected", 90);
        With("Anna", 2).Plays("--compass-test travel").Passes(within: 300);
        there.Passes(within: 60);
        here.Passes(within: 120);
    }

    [Fact]
    public void What_is_aboard_loaded_and_running_is_so_after_the_next_login()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna", outfit: static profile =>
        {
            foreach (var item in (string[])["bronze_plates", "keen_powder", "gunners_grog", "harpoon_iron"])
                profile.SetCount(item, 5);
        });
        // The outfit was laid in once, so the second run gets no new goods.
        anna.Plays("--hold-test").Passes();
        anna.Plays("--hold-test").Passes();
    }
}
