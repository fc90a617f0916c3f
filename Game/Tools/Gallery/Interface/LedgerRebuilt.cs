using Harrowdeep.UI.Ledger;

namespace Harrowdeep.Tools;

/// The shop with all its goods, drawn anew in every frame: what a large page costs.
[Order(95)]
sealed class LedgerRebuilt : MeasuredPage
{
    sealed class Turner : Component
    {
        protected override void OnUpdate() => CaptainsLedgerWindow.Instance.OrNull()?.DebugShopView(0);
    }

    public override void Build(Stage stage)
    {
        new LedgerShopItems().Build(stage);
        stage.Root.Add<Turner>();
    }
}

/// The same page at rest.
[Order(95)]
sealed class LedgerAtRest : MeasuredPage
{
    public override void Build(Stage stage) => new LedgerShopItems().Build(stage);
}
