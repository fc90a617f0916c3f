using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI;

/// What lies open over the game, the latest last. It alone answers Escape: one press closes the topmost thing, then ends the
/// layout mode, then lets go of the target.
[Order(400)]
public sealed class OpenWindows : Component
{
    /// Menus have no layer.
    sealed record Entry(object Owner, Action Close, int? Layer);

    static readonly List<Entry> open = [];
    static OpenWindows? instance;

    public static bool Any => open.Count > 0;

    /// What is opened below would not be seen. One sails on beside the chart and the menus.
    public static bool HideSea => open.Exists(static entry => entry.Layer > Layers.SeaChart);

    [StartUp(LoadType.AfterFirstScene)]
    static void Begin()
    {
        if (App.Headless || instance)
            return;
        instance = Scenes.Keep<OpenWindows>();
    }

    /// Menus close, and whatever would cover a window that is opened: nobody wants to dig for it. Windows below it stay.
    public static void Opened(object owner, Action close, int? layer = null)
    {
        Closed(owner);
        if (layer != null)
            foreach (var other in open.ToArray())
                if (other.Layer is null || other.Layer >= layer)
                    other.Close();
        open.Add(new(owner, close, layer));
    }

    /// Another window lies over it.
    public static bool IsCovered(object owner) =>
        open.Find(entry => entry.Owner == owner) is { } own && open.Exists(other => other.Layer > own.Layer);

    public static void Closed(object owner) => open.RemoveAll(entry => entry.Owner == owner);

    protected override void OnUpdate()
    {
        // A text field or a key that is being bound has the press for itself.
        if (!Input.WasPressed(Key.Escape) || KeyBindings.Typing || KeyBindings.Capturing)
            return;
        if (open.Count > 0)
            open[^1].Close();
        else if (HudLayout.Editing)
            SettingsWindow.EndConfigurator();
        else
            MapRuntime.LocalShip().OrNull()?.Get<ShipTargeting>()?.ClearManual();
    }
}
