namespace Harrowdeep.Tools;

/// The shop, taken down and built anew in every frame: what opening a large window costs.
[Order(95)]
sealed class ShopRebuilt : MeasuredPage
{
    sealed class Builder : Component
    {
        SceneObject? shop;

        protected override void OnUpdate()
        {
            if (shop) shop.Destroy();
            shop = InterfacePages.Shop();
            shop.Parent = Object;
        }
    }

    public override void Build(Stage stage)
    {
        stage.Look(new(0, 0, 10), 0, 49, 115);
        stage.Root.Add<Builder>();
    }
}
