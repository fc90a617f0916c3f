/*
 * Shows the real settings window, one tab to a page, over a scene with a ship. The base class
 * removes a window that is already there, adds its own under the stage and opens the tab; the
 * small classes below only choose the tab. A scrolledTo of 1 leaves the lists alone, and 0 moves
 * them to their end.
 */
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tools;

/// A tab of the settings window over a harbour.
abstract class SettingsPage(int tab, float scrolledTo = 1) : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-22, 0, 0), 20);
        stage.Look(new(0, 0, 10), 0, 49, 115);
        // The program's own window would answer the same keys.
        SettingsWindow.Instance.OrNull()?.Object.Destroy();
        var home = new SceneObject("SettingsWindow", stage.Root);
        home.Add<SettingsWindow>();
        // Open is not told which window to use, so the component has to be added first.
        SettingsWindow.Open(tab);
        if (scrolledTo < 1)
            foreach (var list in home.AllBelow<ScrollView>())
                list.Vertical = scrolledTo;
    }
}

[Order(76)]
sealed class SettingsGeneral() : SettingsPage(0);

[Order(77)]
sealed class SettingsControls() : SettingsPage(1);

[Order(78)]
sealed class SettingsSound() : SettingsPage(2);

[Order(79)]
sealed class SettingsGraphics() : SettingsPage(3);

[Order(79)]
sealed class SettingsGraphicsEnd() : SettingsPage(3, scrolledTo: 0);
