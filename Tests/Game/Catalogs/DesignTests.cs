using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Catalogs;

public class DesignTests
{
    [Theory]
    [InlineData("elite_2", 2, "", 0.012)]
    [InlineData("elite_2", 16, "", 0.022)]
    [InlineData("elite_2", 45, "", 0.032)]
    [InlineData("elite_1", 30, "", 0)]
    [InlineData("ev_skullbones", 0, "flare", 0.3)]
    [InlineData("ev_skullbones", 0, "hollow", 0.1)]
    [InlineData("no_such_design", 30, "", 0)] // sails as the first one
    public void A_design_adds_damage(string design, int eliteLevel, string ammo, float bonus)
    {
        var captain = new ProfileData { activeDesign = design, eliteLevel = eliteLevel };
        Assert.Equal(bonus, DesignCatalog.DamageBonus(captain, ammo), 0.00001);
    }

    [Theory]
    [InlineData("elite_1", true)]
    [InlineData("elite_10", true)] // by elite level
    [InlineData("elite_11", false)]
    [InlineData("elite_20", true)] // granted
    [InlineData("ev_kraken", true)]
    [InlineData("ev_unity", false)]
    [InlineData("admin_galley", false)] // granted, but the captain is no admin
    [InlineData("", false)]
    public void A_captain_sails_what_he_earned(string design, bool isOwned)
    {
        var captain = new ProfileData { eliteLevel = 10, designs = ["elite_20", "ev_kraken", "admin_galley"] };
        Assert.Equal(isOwned, DesignCatalog.Owned(captain, design));
    }

    [Fact]
    public void Ranks_are_counted_in_english() =>
        Assert.Equal(
            "1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 111th",
            string.Join(' ', new[] { 1, 2, 3, 4, 11, 12, 13, 21, 22, 111 }.Select(DesignCatalog.Ordinal))
        );
}
