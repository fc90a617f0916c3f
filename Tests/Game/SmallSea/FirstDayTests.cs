using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tests.Game;

/// A new captain's first fight, with what his purse buys.
[Collection("Engine")]
public sealed class FirstDayTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// Guns that fire together: those that a captain begins with need ten minutes and her ship.
    [Fact]
    public void The_first_purse_buys_guns_that_sink_the_first_ship_in_half_a_minute()
    {
        var anna = sea.Ship("Anna");
        var guns = anna.Get<ShipCannonBattery>();
        Orders(ShopOp.BuyDeck, EconomyCatalog.GoldDeck.Id);
        Orders(ShopOp.BuyCannon, "pdr50", 22);
        Orders(ShopOp.Equip, "pdr50", 2);
        Assert.Equal((22, 40), (guns.Guns, guns.CooldownSeconds)); // the old ones hold up the new
        Orders(ShopOp.UnequipAll, "");
        Orders(ShopOp.Equip, "pdr50", 22);
        Assert.Equal((22, 7), (guns.Guns, guns.CooldownSeconds));

        var lugger = sea.Sends("barnacle_lugger", 0, 0, NpcCatalog.MapHp["1-1"]);
        for (var half = 0; half < 60 && !lugger.IsSunk; half++)
        {
            anna.At(lugger.Position.X + 30, lugger.Position.Z).Calls<ShipCannonBattery>(FireAtHer);
            sea.Seconds(0.5);
        }
        Assert.True(lugger.IsSunk, $"{lugger.Hp:0} of her hull is left");

        void FireAtHer(ShipCannonBattery battery) => battery.FireServerRpc(lugger.Net.Id, lugger.LifeId);

        void Orders(ShopOp op, string id, int amount = 1)
        {
            anna.Calls<CaptainProfile>(profile => profile.ShopServerRpc((byte)op, id, 0, amount));
            sea.Seconds(0.5);
        }
    }
}
