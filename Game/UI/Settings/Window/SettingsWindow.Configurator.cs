using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The banner over the sea while the player moves the panels of the HUD.
public sealed partial class SettingsWindow
{
    SceneObject banner = null!;

    void BuildEditBanner()
    {
        banner = HudCanvas.Make("ConfiguratorCanvas", Layer + 1, Object).Object;
        var plate = Cell("Banner", banner, "menu_cell", 40, 2.4f, new Vector2(760, 74));
        (plate.Rect.Anchor, plate.Rect.Position, plate.IsTarget) = (new Vector2(0.5f, 1), new Vector2(0, -150), true);
        var text = Text(
            plate.Object,
            "Menu configurator: drag the gold panels to move them",
            LoginChrome.Heading,
            21,
            LoginScreen.GoldHi,
            TextPlace.MiddleLeft,
            new Vector2(520, 40)
        );
        text.Rect.Position = new Vector2(-100, 0);
        HudArt.Outline(text, 1.4f);
        Button(plate.Object, "Done", UiStyle.Kind.Primary, new Vector2(150, 50), new Vector2(1, 0.5f), new Vector2(-92, 0), EndEditing);
        banner.Active = false;
    }

    internal static void EndConfigurator() => Instance.OrNull()?.EndEditing();

    void StartEditing()
    {
        Hide();
        HudLayout.StartEditing();
        banner.Active = true;
    }

    void EndEditing()
    {
        HudLayout.StopEditing();
        banner.Active = false;
    }
}
