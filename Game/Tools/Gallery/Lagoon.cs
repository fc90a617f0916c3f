using Harrowdeep.UI;
using Harrowdeep.UI.KeyArt;

namespace Harrowdeep.Tools;

/// What lies behind the login screen.
[Order(45)]
sealed class Lagoon : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.HideSea();
        LoginKeyArt.Create(LoginChrome.Cfg).Object.Parent = stage.Root;
    }
}
