/*
 * Sends one client's 71 orders through a relay that loses and delays datagrams, then silences the
 * line for seven seconds; the client must still pass.
 */
namespace Harrowdeep.Tests.Sea;

/// Captains whose datagrams come late, or not at all.
public class PoorLines
{
    [Fact]
    public void A_poor_line_loses_no_order_and_a_silent_one_bars_nobody()
    {
        const int orders = 71;
        using var waters = new Waters();
        using var relay = new Relay(waters.SeaPort)
        {
            Loss = 0.1f,
            DelayMs = 100,
            JitterMs = 100,
        };
        var anna = waters
            .Captain("Anna", outfit: static profile => profile.gold = 10_000_000)
            .Plays($"--orders-test {orders}", "--port-offset", Waters.OffsetTo(relay));
        anna.Says($"at first {orders} orders");
        // Begins only after the first orders are out, so the silence falls on a connection in use.
        relay.Swallows = static _ => true;
        Thread.Sleep(7000);
        relay.Swallows = null;
        anna.Passes(150);
        Assert.DoesNotContain("[Security]", waters.Sea.Log);
    }
}
