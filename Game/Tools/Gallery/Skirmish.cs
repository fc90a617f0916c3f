namespace Harrowdeep.Tools;

/// Ten ships by an island from the usual distance, with the HUD: what a player's machine has to draw most of the time.
[Order(91)]
sealed class Skirmish : MeasuredPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        string[] kinds = ["frigate", "sloop", "ghost", "sloop"];
        for (var i = 0; i < 10; i++) stage.Ship(kinds[i % 4], new(i % 4 * 38 - 60, 0, i / 4 * 48 + 20), i * 41, 5);
        stage.Look(new(0, 0, 70), 0, 49, 115);
        InterfacePages.Hud().Parent = stage.Root;
    }
}
