/*
 * Pins down which texts make a disconnected client give up: the table feeds a reason and two flags
 * to NetworkGameManager.IsRefusal, and its last column is the answer expected.
 */
using Harrowdeep.Net;

namespace Harrowdeep.Tests.Game.Net;

public class ReconnectTests
{
    /// <summary>
    /// The same office text is a refusal only while isRejoining is false, yet a full sea is one
    /// even then.
    /// </summary>
    [Theory]
    [InlineData("The harbour office is closed (profile service offline).", false, true, false)] // a failed try like others
    [InlineData("The harbour office is closed (profile service offline).", false, false, true)]
    [InlineData("The server does not answer.", false, true, false)]
    [InlineData("This sea is full (64/64 captains). Choose another server.", false, true, true)]
    [InlineData("Signed in elsewhere.", true, false, true)]
    [InlineData("The sea server is restarting.", false, true, false)]
    [InlineData("", false, true, false)]
    public void A_refusal_ends_the_way_back_to_sea_unless_the_next_try_may_do_better(
        string reason,
        bool wasAtSea,
        bool isRejoining,
        bool isRefusal
    ) => Assert.Equal(isRefusal, NetworkGameManager.IsRefusal(reason, wasAtSea, isRejoining));
}
