namespace Harrowdeep.Tools;

/// What the lagoon costs, for machines that draw without a graphics card.
[Order(46)]
sealed class LagoonCost : MeasuredPage
{
    public override void Build(Stage stage) => new Lagoon().Build(stage);
}
