namespace Harrowdeep.Tools;

/// The hull turning in the drydock, while the sea behind it rests.
[Order(94)]
sealed class DrydockCost : MeasuredPage
{
    public override void Build(Stage stage) => new LedgerShips().Build(stage);
}
