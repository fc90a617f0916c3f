namespace Harrowdeep.Tools;

/// A page that is all about the interface, over open sea.
abstract class InterfacePage(Func<SceneObject> build) : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Look(new(0, 0, 10), 0, 49, 115);
        var page = build();
        page.Get<Canvas>()!.FollowsInterfaceScale = false; // all of it is to be seen
        page.Parent = stage.Root;
    }
}
