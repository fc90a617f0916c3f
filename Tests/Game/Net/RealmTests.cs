/*
 * Starts players with different options and lists of realms and checks which realms they see, may
 * choose and may host. Starts writes the list to a temporary file and hands its path over as an
 * option. RealmCatalog keeps what it has read in static state, so Forget has to come between two
 * starts.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Tests.Game.Net;

[Collection("Engine")]
public sealed class RealmTests : IDisposable
{
    /// <summary>
    /// Only the second realm is for developers. One test opens it by replacing the word "true", so
    /// that word must not be used for anything else here.
    /// </summary>
    const string Realms = """
        { "realms": [
            { "id": "open", "name": "Open Sea", "host": "sea.example", "portOffset": 3 },
            { "id": "trial", "name": "Trial Sea", "host": "127.0.0.1", "dev": true }
        ] }
        """;

    readonly string file = Path.GetTempFileName();

    Player Starts(string realms, params string[] options)
    {
        File.WriteAllText(file, realms);
        var player = new Player(["--realms", file, .. options]);
        // Forgetting comes last, when file and options are in place, so that the next question
        // reads them anew.
        RealmCatalog.Forget();
        return player;
    }

    [Fact]
    public void Players_see_the_open_realms_developers_all_of_them()
    {
        // One open realm leaves nothing to choose, so the choice is hidden.
        using (Starts(Realms))
            Assert.Equal(("Open Sea", true, false), (RealmCatalog.Selected.name, RealmCatalog.SingleServer, RealmCatalog.ShowServerChoice));
        using (Starts(Realms, "--dev-realms"))
            Assert.Equal((2, true), (RealmCatalog.All.Length, RealmCatalog.ShowServerChoice));
        // A realm asked for by id is selected even without the developers' option, and the given
        // host replaces the one in the list.
        using (Starts(Realms, "--realm", "trial", "--realm-host", "10.0.0.7"))
            Assert.Equal("10.0.0.7", RealmCatalog.Selected.host);
    }

    /// <summary>
    /// A choice needs two realms that the player can see, and hosting needs the developers' option.
    /// The player view takes hosting away again, and with it the choice, even with two open realms.
    /// </summary>
    [Theory]
    [InlineData("one", false, false)]
    [InlineData("one", true, true, "--dev-realms")]
    [InlineData("two", true, false)]
    [InlineData("two", true, true, "--dev-realms")]
    [InlineData("two", false, false, "--dev-realms", "--player-view")]
    public void Players_choose_among_several_open_realms_and_only_developers_host(
        string open,
        bool choose,
        bool host,
        params string[] options
    )
    {
        using var _ = Starts(open == "one" ? Realms : Realms.Replace("true", "false"), options);
        Assert.Equal((choose, host), (RealmCatalog.ShowServerChoice, RealmCatalog.MayHost));
    }

    [Fact]
    public void The_chosen_realm_is_remembered()
    {
        using var player = Starts(Realms, "--dev-realms");
        RealmCatalog.Selected = RealmCatalog.All[1];
        // The same player starts again, so what he stored is still there. After Forget the choice
        // can only come from that, and "trial" is not the first in the list.
        player.Starts("--realms", file, "--dev-realms");
        RealmCatalog.Forget();
        Assert.Equal("trial", RealmCatalog.Selected.id);
    }

    [Fact]
    public void A_damaged_list_leaves_the_harbour_of_this_machine()
    {
        using var _ = Starts("{ \"realms\": [ oops");
        // Broken text throws nothing: the list is empty, yet a realm is selected, so callers need
        // not check for null.
        Assert.Empty(RealmCatalog.All);
        Assert.Equal(("local", "127.0.0.1"), (RealmCatalog.Selected.id, RealmCatalog.Selected.host));
    }

    public void Dispose()
    {
        // The next test class must not find this list still in memory.
        RealmCatalog.Forget();
        File.Delete(file);
    }
}
