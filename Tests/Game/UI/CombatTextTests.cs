/*
 * Checks which floating numbers and words stay on screen over a ship, by letting Fight send two
 * hits and two words through FloatingCombatText and reading the active labels.
 */
using Harrowdeep.Combat;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tests.Game.UI;

/// Numbers and words over ships.
[Collection("Engine")]
public sealed class CombatTextTests : IDisposable
{
    readonly Player player = new();
    readonly Sheet sheet = new();
    /// <summary>
    /// From height 100 along (0, -1.2, 1) the middle of the view meets the sea at z = 100 / 1.2,
    /// about 83: the ship at 80 is near the centre, the one at 400 lies beyond the upper edge.
    /// </summary>
    readonly SceneObject camera = new("Main Camera", null, new(0, 100, 0)) { Rotation = Turn.Along(new(0, -1.2f, 1)) };
    readonly FloatingCombatText text = FloatingCombatText.Ensure();

    public CombatTextTests() => camera.Add<Camera>();

    public void Dispose()
    {
        text.Object.Destroy();
        camera.Destroy();
        sheet.Dispose();
        player.Dispose();
    }

    /// Two hits that don't add up, and two words.
    string[] Fight(SceneObject ship)
    {
        foreach (var word in (string[])["Missed", "Sunk!"])
        {
            // The damage is the word's length, so Missed goes with -6 and Sunk! with -5.
            text.ShowDamage(new(ship.Position, word.Length, ship, false, null, null));
            text.ShowLabel(ship.Position, word, Colour.White, word == "Missed" ? ship : null);
            sheet.Frame(0.6);
        }
        return
        [
            .. text
                .Object.Children.Where(static one => one.IsActive)
                .SelectMany(static one => one.AllBelow<Label>())
                .Select(static one => one.Text),
        ];
    }

    [Fact]
    public void Of_a_ship_beyond_the_upper_edge_only_the_newest_number_and_word_are_shown()
    {
        var near = new SceneObject("Near", null, new(0, 0, 80));
        Assert.Equal(["-6", "Missed", "-5", "Sunk!"], Fight(near));
        // Gives the near ship's texts time to go; they would otherwise be listed with the far
        // one's.
        sheet.Frame(3);
        var far = new SceneObject("Far", null, new(0, 0, 400));
        Assert.Equal(["-5", "Sunk!"], Fight(far));
        near.Destroy();
        far.Destroy();
    }
}
