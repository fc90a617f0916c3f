/*
 * Tests that a captain within sight is told of an item use that succeeds and hears nothing of one
 * that is refused.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tests.Game;

[Collection("Engine")]
public sealed class ItemMagicTests
{
    [Fact]
    public void Whoever_is_in_sight_sees_what_was_used_but_no_refusal()
    {
        using var sea = new SmallSea();
        var anna = sea.Ship("Anna", static stored => stored.SetCount("fair_winds", 1)).At(0, 100);
        var bert = sea.Ship("Bert").At(20, 100);
        sea.Seconds(1);
        var item = LoadoutCatalog.IndexOf("fair_winds");
        anna.Calls<ShipLoadout>(hold => hold.UseServerRpc(item, ShipHullHealth.Nobody));
        // Anna's single fair_winds went on the first call, so this one is refused.
        anna.Calls<ShipLoadout>(hold => hold.UseServerRpc(item, ShipHullHealth.Nobody));
        Assert.Single(bert.Heard, static call => call.Contains(nameof(ShipLoadout.ItemCastClientRpc)));
    }
}
