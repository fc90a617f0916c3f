using Harrowdeep.UI.Admin;

namespace Harrowdeep.Tools;

/// The admins' fullest page, told anew in every frame, with another hull in each row: what a picture of the sea costs.
[Order(95)]
sealed class AdminRebuilt : MeasuredPage
{
    sealed class Teller : Component
    {
        protected override void OnUpdate()
        {
            foreach (var npc in MadeUpSea.Busy.npcs)
                npc.hp = Clock.Frame % 90 * 10;
            AdminPanel.Instance.OrNull()?.Take(MadeUpSea.Busy);
        }
    }

    public override void Build(Stage stage)
    {
        new AdminMaps().Build(stage);
        stage.Root.Add<Teller>();
    }
}

/// The same page at rest.
[Order(95)]
sealed class AdminAtRest : MeasuredPage
{
    public override void Build(Stage stage) => new AdminMaps().Build(stage);
}
