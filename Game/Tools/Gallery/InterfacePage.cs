namespace Harrowdeep.Tools;

/// A page about the interface, over the open sea.
sealed class InterfacePage(string name, Func<SceneObject> build) : GalleryPage
{
    public override string Name => name;

    public override void Build(Stage stage)
    {
        stage.Look(new Vector3(0, 0, 0), 25, 52, 115);
        stage.Ship("frigate", Vector3.Zero, 40);
        build().SetParent(stage.Root);
    }
}
