namespace Harrowdeep.Tools;

/// The HUD in motion over a calm sea: what it costs in every frame.
[Order(94)]
sealed class HudCost : MeasuredPage
{
    public override void Build(Stage stage)
    {
        stage.Look(new(0, 0, 10), 0, 49, 115);
        InterfacePages.Hud().Parent = stage.Root;
    }
}
