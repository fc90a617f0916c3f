/*
 * Swaps the settings window for a small banner while the HUD's panels can be dragged, and takes
 * the banner away on "Done". BuildEditBanner makes it, switched off, and must run before the other
 * methods. StartEditing and EndEditing are a pair: between them each drop of a panel sends the
 * banner to look for a free place again.
 */
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The banner over the sea while the player moves the panels of the HUD.
public sealed partial class SettingsWindow
{
    const float BannerBelowTop = 150,
        BannerStep = 20;

    SceneObject banner = null!;
    Rect bannerPlate = null!;

    void BuildEditBanner()
    {
        banner = HudCanvas.Make("ConfiguratorCanvas", Layer + 1, Object).Object;
        var plate = Cell("Banner", banner, "menu_cell", 40, 2.4f, new Vector2(760, 74));
        (bannerPlate, plate.IsTarget) = (plate.Rect.Pin(0.5f, 1, new(0, -BannerBelowTop)), true);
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

    internal static void StartConfigurator() => Instance.OrNull()?.StartEditing();

    internal static void EndConfigurator() => Instance.OrNull()?.EndEditing();

    void StartEditing()
    {
        Hide();
        HudLayout.StartEditing();
        HudLayout.Dropped += PlaceBanner;
        banner.Active = true;
        PlaceBanner();
    }

    /// As near to the top as no panel's handle lies under it.
    void PlaceBanner()
    {
        var (whole, half) = (HudCanvas.Whole, bannerPlate.Size / 2);
        // Tries the plate's centre 150, 170, 190 and so on below the top. With a height of 1080
        // the first is y = 930, the plate reaching from 893 to 967. If no place is free down to
        // the bottom, the banner stays where it was.
        for (var below = BannerBelowTop; below < whole.Y - half.Y; below += BannerStep)
        {
            var at = new Vector2(whole.X / 2, whole.Y - below);
            if (!HudLayout.IsFree(at - half, at + half))
                continue;
            bannerPlate.Position = new(0, -below);
            return;
        }
    }

    void EndEditing()
    {
        HudLayout.StopEditing();
        HudLayout.Dropped -= PlaceBanner;
        banner.Active = false;
    }
}
