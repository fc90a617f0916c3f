namespace Harrowdeep.Tools;

/// Sixty ships near a coast, with the HUD: more than any battle brings together.
[Order(90)]
sealed class CrowdedSea : MeasuredPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        string[] kinds = ["frigate", "sloop", "ghost"];
        for (var i = 0; i < 60; i++) stage.Ship(kinds[i % 3], new(i % 10 * 46 - 210, 0, i / 10 * 52 - 120), i * 37, 5);
        stage.Look(new(0, 0, 10), 0, 58, 260);
        InterfacePages.Hud().Parent = stage.Root;
    }
}
