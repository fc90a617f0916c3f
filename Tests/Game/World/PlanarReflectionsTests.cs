/*
 * Pins four answers of PlanarReflections.IsWorthIt: from a height of 80, a view down by 0.7 is
 * refused at a limit of 0.6 and granted at 1, while a height of 0.5 is refused even at 1.
 */
using Harrowdeep.World;

namespace Harrowdeep.Tests.Game.World;

public sealed class PlanarReflectionsTests
{
    [Theory]
    [InlineData(20, -0.3f, 0.6f, true)]
    [InlineData(80, -0.7f, 0.6f, false)] // the captain's own view from above
    [InlineData(80, -0.7f, 1, true)]
    [InlineData(0.5f, 0, 1, false)] // all but under water
    public void The_sea_mirrors_only_what_a_flat_view_sees(float height, float forwardY, float maxDownDot, bool isMirrored) =>
        Assert.Equal(isMirrored, PlanarReflections.IsWorthIt(height, forwardY, maxDownDot));
}
