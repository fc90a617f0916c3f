namespace Harrowdeep.Tests.Sea;

/// Captains who talk.
public class Chatting
{
    [Fact]
    public void A_guest_opens_the_chat_and_is_heard_as_the_rules_allow()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--topbar-test").Passes();
        waters.Guest("Black Beard").Plays("--chat-test").Passes();
    }

    [Fact]
    public void An_admin_whispers_calls_bans_and_forgives_and_nobody_else_can()
    {
        using var waters = new Waters();
        var (anna, bert) = (waters.Captain("Anna", isAdmin: true), waters.Captain("Bert"));
        var banned = bert.Plays("--chat-role b --chat-test");
        anna.Plays("--chat-role a --chat-test").Passes(within: 180);
        banned.Passes(within: 180);

        waters.Guest("Cleo").GoesToSea();
        waters.Guest("Dora").Plays("--chat-role a --chat-test").Fails("ban confirmed False, unban False");
    }
}
