/*
 * Opens the admins' window over a made-up busy sea, with one small class for each page name; the
 * base is abstract and the others need no arguments, so Gallery's search finds those alone.
 */
using Harrowdeep.UI.Admin;

namespace Harrowdeep.Tools;

/// A page of the admins' window, over a sea that nobody sails.
abstract class AdminPage(string page) : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-22, 0, 0), 20);
        stage.Look(new(0, 0, 10), 0, 49, 115);
        new SceneObject("AdminPanel", stage.Root).Add<AdminPanel>().DebugShow(MadeUpSea.Busy, page);
    }
}

[Order(90)]
sealed class AdminOverview() : AdminPage("overview");

[Order(90)]
sealed class AdminMaps() : AdminPage("maps");

[Order(90)]
sealed class AdminEvents() : AdminPage("events");

[Order(90)]
sealed class AdminCalendar() : AdminPage("calendar");
