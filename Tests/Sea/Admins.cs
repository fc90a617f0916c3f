/*
 * Plays the same scenario once as an admin and once as a plain captain; both runs must pass, for a
 * refusal is the good result of the second, and only the text that Passes returns tells them
 * apart.
 */
namespace Harrowdeep.Tests.Sea;

/// Those who run a sea, in their own window.
public class Admins
{
    static readonly string[] window = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact]
    public void An_admin_rules_the_sea_from_his_window_and_nobody_else_does()
    {
        using var waters = new Waters();
        var (anna, bert) = (waters.Captain("Anna", isAdmin: true), waters.Captain("Bert"));
        Assert.Contains("admin flag True", anna.Plays("--admin-panel-test", window).Passes(within: 150));
        Assert.Contains("refused True", bert.Plays("--admin-panel-test").Passes(within: 120));
    }

    [Fact(Explicit = true)]
    public void Only_an_admin_grants_himself_a_sailor()
    {
        // Bert's run has to succeed as well: its result must say that he was not given lookout_1.
        using var waters = new Waters();
        var (anna, bert) = (waters.Captain("Anna", isAdmin: true), waters.Captain("Bert"));
        Assert.Contains("lookout_1 -> True", anna.Plays("--escape-probe", "--crew-check").Passes(within: 150));
        Assert.Contains("lookout_1 -> False", bert.Plays("--escape-probe", "--crew-check").Passes(within: 150));
    }
}
