/*
 * Tests the office at its door: how a request line is read and answered, how long and how much it
 * reads, and how many connections it admits from whom. Some tests use real sockets through Say and
 * Call, others call ConnAdmit, ConnDone, CountedAs and Handle on the office itself. An admitted
 * connection has to be given back by ConnDone with the same address. Pass moves the office's
 * clock, while Thread.Sleep gives it real time to read what was sent.
 */
using System.Net;
using System.Net.Sockets;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class ConnectionTests : IDisposable
{
    readonly Harbour harbour = new();

    [Theory]
    [InlineData("{\"op\":\"ping\"}\n", true, "")]
    [InlineData("{\"op\":\"ping\"}", true, "")] // the sender just stopped
    [InlineData("{\"op\":\"ping\"}\n{\"op\":\"PING\"}\n", true, "")] // one request a connection
    [InlineData("{\"op\":\"PING\"}\n", false, "unknown op")]
    [InlineData("{}\n", false, "unknown op")]
    [InlineData("\n", false, "bad request")]
    [InlineData("null\n", false, "bad request")]
    [InlineData("{\"op\":\n", false, "server error")]
    [InlineData("{\"op\":\"verify\",\"secret\":\"guessed\"}\n", false, "forbidden")]
    public void Answers_one_line_with_one_line_and_closes(string line, bool ok, string error)
    {
        var reply = harbour.Say(line);
        // The first line break is also the last character, so the reply is exactly one line.
        Assert.Equal(reply.Length - 1, reply.IndexOf('\n'));
        var read = Json.Read<ProfileResponse>(reply)!;
        Assert.Equal((ok, error), (read.ok, read.error));
    }

    [Fact]
    public void Reads_a_mebibyte_from_who_has_shown_the_secret_and_a_quarter_from_strangers()
    {
        // Builds a ping of the given length, not counting the line break: the filler takes what
        // the start and the two closing signs leave.
        string Line(int length, string? secret = null)
        {
            var start = "{\"op\":\"ping\",\"secret\":\"" + (secret ?? Harbour.Secret) + "\",\"line\":\"";
            return start + new string('x', length - start.Length - 2) + "\"}\n";
        }
        // 1 << 20 characters are just allowed with the right secret, and 1 << 18 with a wrong one;
        // two more are too many in both cases.
        Assert.Contains("\"ok\":true", harbour.Say(Line(1 << 20)));
        Assert.Contains("server error", harbour.Say(Line((1 << 20) + 2)));
        Assert.Contains("server error", harbour.Say(Line(3 << 20)));
        Assert.Contains("\"ok\":true", harbour.Say(Line(1 << 18, "guessed")));
        Assert.Contains("server error", harbour.Say(Line((1 << 18) + 2, "guessed")));
        // [1..] cuts off the opening brace so that a profile can be put in front. The right secret
        // inside that profile doesn't count, and half a mebibyte is too much for a stranger.
        Assert.Contains(
            "server error",
            harbour.Say("{\"profile\":{\"secret\":\"" + Harbour.Secret + "\"}," + Line(1 << 19, "guessed")[1..])
        );
    }

    [Fact]
    public void A_line_that_trickles_in_is_given_up_after_fifteen_seconds()
    {
        using var socket = harbour.Call();
        socket.Send("{\"op\""u8);
        // The office needs a moment to take the call and read this part, or its fifteen seconds
        // would not have begun before the clock is moved.
        Thread.Sleep(100);
        harbour.Pass(16);
        // Another byte buys no more time. Receive returns 0 when the other side has closed.
        socket.Send(":"u8);
        Thread.Sleep(100);
        Assert.Equal(0, socket.Receive(new byte[10]));
    }

    [Fact]
    public void A_stranger_gets_twelve_connections_and_forty_new_ones_in_ten_seconds()
    {
        var (office, stranger) = (harbour.Office, IPAddress.Parse("203.0.113.7"));
        for (var i = 0; i < 12; i++)
            Assert.True(office.ConnAdmit(stranger));
        // The thirteenth at the same time is refused, while the neighbouring address has a count
        // of its own.
        Assert.False(office.ConnAdmit(stranger));
        Assert.True(office.ConnAdmit(IPAddress.Parse("203.0.113.8")));
        // Closing one and opening another 28 times brings the total to forty without exceeding
        // twelve at once.
        for (var i = 12; i < 40; i++)
        {
            office.ConnDone(stranger);
            Assert.True(office.ConnAdmit(stranger));
        }
        // Now no connection is open, so the refusal that follows can only come from the count of
        // new ones.
        for (var i = 0; i < 12; i++)
            office.ConnDone(stranger);
        Assert.False(office.ConnAdmit(stranger));
        harbour.Pass(10.5);
        Assert.True(office.ConnAdmit(stranger));
        office.ConnDone(stranger);
        office.ConnDone(IPAddress.Parse("203.0.113.8"));
    }

    [Fact]
    public void Who_shows_the_secret_is_no_stranger_at_the_plain_port_for_a_minute()
    {
        var (office, machine) = (harbour.Office, IPAddress.Parse("10.9.0.21"));
        void Reports(string secret) =>
            office.Handle(
                new()
                {
                    op = "heartbeat",
                    secret = secret,
                    port = 7877,
                    From = $"{machine}",
                }
            );
        // CountedAs gives the address a connection is counted under, or null if it isn't counted.
        // A wrong secret changes nothing.
        Reports("guessed");
        Assert.Equal(machine, office.CountedAs(machine, tls: false));
        Reports(Harbour.Secret);
        Assert.Null(office.CountedAs(machine, tls: false));
        Assert.Equal(machine, office.CountedAs(machine, tls: true)); // a player who shares the address
        harbour.Pass(61);
        Assert.Equal(machine, office.CountedAs(machine, tls: false));
    }

    [Fact]
    public void However_much_comes_from_a_sea_servers_address_captains_find_the_office_open()
    {
        var (office, captain) = (harbour.Office, IPAddress.Parse("203.0.113.7"));
        // Null is what CountedAs gives for a known sea server; 500 of those must not use up the
        // places of others.
        for (var i = 0; i < 500; i++)
            office.ConnAdmit(null);
        Assert.True(office.ConnAdmit(captain));
        office.ConnDone(captain);
        for (var i = 0; i < 500; i++)
            office.ConnDone(null);
    }

    [Fact]
    public void Of_too_many_callers_from_this_machine_the_longest_silent_yields()
    {
        // More callers than the office has places for, and all of them silent.
        var callers = Enumerable.Range(0, 600).Select(_ => harbour.Call()).ToList();
        harbour.Pass(1);
        // The first caller is the oldest, but has now spoken last, so others have to yield before
        // him.
        callers[0].Send("{"u8);
        Thread.Sleep(200); // on a busy machine the office would count the others before it hears him
        Harbour.Eventually(() => harbour.Ask(new() { op = "ping" }).ok, "no place for a ping");
        Thread.Sleep(50);
        // Poll tells of a closed connection as readable. The first caller that isn't readable has
        // to be number 0, which means that he was kept.
        Assert.Equal(0, callers.FindIndex(caller => !caller.Poll(0, SelectMode.SelectRead)));
        callers.ForEach(caller => caller.Dispose());
    }

    [Fact]
    public void Without_a_server_secret_no_sea_server_is_served()
    {
        using var open = new Harbour(hasSecret: false);
        // Neither the request nor the office has a secret, and two missing ones must not pass for
        // a match.
        Assert.Equal("forbidden", open.Ask(new() { op = "heartbeat", port = 7777 }).error);
    }

    public void Dispose() => harbour.Dispose();
}
