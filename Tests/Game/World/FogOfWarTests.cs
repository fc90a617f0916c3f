/*
 * Checks what the fog hides by placing a second ship at chosen distances from the captain's own,
 * running the stage's frames and reading whether her object is hidden. The constructor shortens
 * the range, makes the own ship the one that looks out and creates the fog. The range and
 * Suspended are shared with other tests, so Dispose resets both.
 */
using Harrowdeep.Balance;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Engine;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.World;

/// A captain whose look-outs see 60 m far, and a ship that passes.
[Collection("Engine")]
public sealed class FogOfWarTests : IDisposable
{
    const float Range = 60;

    readonly Stage stage = new();
    readonly Player player = new();
    readonly float usualRange = GameBalanceManager.Settings.fogVisibleRange;
    readonly ShipHullHealth own = Ship("Own"),
        other = Ship("Other");

    public FogOfWarTests()
    {
        GameBalanceManager.Settings.fogVisibleRange = Range;
        MapRuntime.Preview = own.Object;
        FogOfWar.Create();
        stage.Frames();
    }

    public void Dispose()
    {
        GameBalanceManager.Settings.fogVisibleRange = usualRange;
        FogOfWar.Suspended = false;
        stage.Dispose();
        player.Dispose();
    }

    static ShipHullHealth Ship(string name) => new SceneObject(name).Add<ShipHullHealth>();

    bool IsSeenAt(float metres)
    {
        other.Position = own.Position + new Vector3(0, 0, metres);
        stage.Frames();
        Assert.Equal(other.Object.IsHidden, !FogOfWar.CanSee(other));
        return !other.Object.IsHidden;
    }

    [Fact]
    public void A_ship_is_seen_up_to_the_range_and_must_come_clearly_nearer_to_be_seen_again()
    {
        // Her state carries over from one distance to the next, so the order matters: 59 m is
        // seen, 61 m lost, 49 m still lost and 47 m seen again, after which 59 m is once more near
        // enough.
        Assert.Equal(
            [true, true, false, false, true, true],
            new[] { 10, Range - 1, Range + 1, Range - 11, Range - 13, Range - 1 }.Select(IsSeenAt)
        );
        IsSeenAt(Range + 20);
        FogOfWar.Suspended = true;
        Assert.True(IsSeenAt(Range + 20));
    }

    [Fact]
    public void Her_wake_goes_with_her()
    {
        other.Object.Add<ShipWakeFX>();
        IsSeenAt(10);
        var wake = Live.First<WakeRibbon>()!;
        Assert.False(wake.Object.IsHidden);
        IsSeenAt(Range + 20);
        Assert.True(wake.Object.IsHidden);
    }

    sealed class Bell : Component
    {
        public bool WasHeard;

        /// <summary>
        /// Notes the state at the component's start, so hiding the ship later in the same frame
        /// would be too late.
        /// </summary>
        protected override void OnStart() => WasHeard = !Object.IsHidden;
    }

    [Fact]
    public void A_ship_that_comes_out_of_nowhere_beyond_the_range_is_hidden_before_its_first_sound()
    {
        var late = Ship("Late");
        late.Position = new Vector3(0, 0, Range + 10);
        var bell = late.Object.Add<Bell>();
        stage.Frames();
        Assert.False(bell.WasHeard);
    }
}
