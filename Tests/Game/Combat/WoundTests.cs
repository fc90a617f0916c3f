/*
 * Fixes how a ship looks as her hull fails, and which magic each family of items shows. The looks
 * come from the share of hull left and nothing else. Items are looked up by id and judged by
 * place; an id that the catalog does not know ends at the family None.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Magic;
using Harrowdeep.Combat.Wounds;

namespace Harrowdeep.Tests.Game.Combat;

/// <summary>
/// Hull runs from 1, whole, to 0. In the cases from 0.74 down to 0.25 the tears are 0.9 less the
/// hull, so 0.5 gives 0.4; at 0.24 they leap from 0.65 to 0.86. Flames begin below one half.
/// </summary>
public sealed class WoundTests
{
    // csharpier-ignore-start
    [Theory]
    [InlineData(1,     0,     0, 0)]
    [InlineData(0.75f, 0,     0, 0)]
    [InlineData(0.74f, 0.16f, 0, 0)]        // holes at once
    [InlineData(0.5f,  0.4f,  0, 0.14f)]
    [InlineData(0.49f, 0.41f, 1, 0.15f)]
    [InlineData(0.33f, 0.57f, 2, 0.38f)]
    [InlineData(0.25f, 0.65f, 2, 0.49f)]
    [InlineData(0.24f, 0.86f, 2, 0.50f)]    // a leap: she is broken
    [InlineData(0.1f,  0.94f, 3, 0.7f)]
    [InlineData(0,     1,     3, 0.84f)]
    public void A_ship_worsens_in_steps(float hull, float tears, int fires, float soot) => Assert.Equal(
        (tears, fires, soot),
        (MathF.Round(Harm.Tears(hull), 2), Harm.Fires(Harm.Fire(hull)), MathF.Round(Harm.Soot(hull), 2)));
    // csharpier-ignore-end

    [Theory]
    [InlineData("red_fury", ItemFamily.Damage)]
    [InlineData("super_plates", ItemFamily.Defence)]
    [InlineData("pumpkin_power", ItemFamily.Speed)]
    [InlineData("candle_2", ItemFamily.Wisdom)]
    [InlineData("tide_hourglass", ItemFamily.Time)]
    [InlineData("healers_blessing", ItemFamily.Mending)]
    [InlineData("mercys_banner", ItemFamily.Banner)]
    [InlineData("tortuga_light", ItemFamily.None)]
    [InlineData("unknown", ItemFamily.None)]
    public void Items_show_the_colour_of_their_family(string item, ItemFamily family) =>
        Assert.Equal(family, ItemFamilies.Of(LoadoutCatalog.IndexOf(item)));

    [Fact]
    public void Every_family_has_its_greeting_and_all_but_time_their_aura()
    {
        // The families are taken from the enum itself, so a new one without layers fails here.
        foreach (var family in Enum.GetValues<ItemFamily>().Where(static f => f != ItemFamily.None))
        {
            Assert.NotEmpty(MagicLayers.Of("cast_" + family));
            // Layers alone are not enough: the greeting must also be listed among the moments.
            Assert.Contains(MagicLayers.Moments, row => row.Effect == "cast_" + family);
            // Comparing the two truths also fails if Time is given an aura.
            Assert.Equal(family != ItemFamily.Time, MagicLayers.Of("aura_" + family).Any());
        }
    }
}
