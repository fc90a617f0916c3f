using System.Globalization;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI;

/// The panels of the sea HUD that players may move. A panel's place when it registers is its default; stored is only how far it was moved.
public static class HudLayout
{
    /// A registered panel.
    sealed record Entry(string Id, string Label, Rect Rt, Vector2 Default, bool Animated, Vector2 Size, Vector2 HandleOffset)
    {
        public SceneObject? Handle;
    }

    internal const string ResetPendingKey = "Harrowdeep.HudResetPending";

    /// A panel's top edge stays this far below the top of the screen: the window's buttons are there.
    const float TopMargin = 76;

    /// Deleted by a reset even when no such panel is there now.
    // csharpier-ignore
    static readonly string[] resetIds =
    [
        "chart", "target", "events", "buffs", "notices", "buffs_tl", "plates", "plates_tl", "chat", "quests",
        "m_stop", "m_talk", "m_chat", "m_menu", "m_target", "m_stick",
    ];

    static readonly Dictionary<string, Entry> entries = [];

    static HudLayout() => HudCanvas.Fitted += ReloadFromStore;

    /// The player is moving panels.
    public static bool Editing { get; private set; }
    public static event Action? EditingChanged;

    /// A panel has been moved and let go.
    public static event Action? Dropped;

    /// Everything went back to its default: the stored copy elsewhere must learn of it.
    public static event Action? WasReset;

    /// An animated panel places itself and adds Offset to where it wants to be.
    public static void Register(
        string id,
        string label,
        Rect? panel,
        Vector2 handleSize,
        bool animated = false,
        Vector2 handleOffset = default
    )
    {
        if (!panel)
            return;
        var entry = entries[id] = new Entry(id, label, panel, panel.Position, animated, handleSize, handleOffset);
        Place(entry);
        if (Editing)
            ShowHandle(entry, true);
    }

    /// Whether no handle lies there, in units of the HUD from the lower left corner.
    public static bool IsFree(Vector2 low, Vector2 high)
    {
        foreach (var entry in entries.Values)
            if (entry.Handle.OrNull() is { IsActive: true, Rect: { } handle } && HudRoom.BoxOf(handle) is var (from, to))
                if (from.X < high.X && to.X > low.X && from.Y < high.Y && to.Y > low.Y)
                    return false;
        return true;
    }

    /// How far a panel was moved; less where the screen has become too small for that.
    public static Vector2 Offset(string id)
    {
        var stored = Stored(id);
        return stored != default && entries.TryGetValue(id, out var entry) && entry.Rt && entry.Rt.NearestCanvas.OrNull() is { } canvas
            ? Clamp(entry, canvas, stored)
            : stored;
    }

    static Vector2 Stored(string id)
    {
        var parts = SettingsStore.GetString(Pref(id)).Split(',');
        return parts.Length == 2 && Parse(parts[0], out var x) && Parse(parts[1], out var y) ? new Vector2(x, y) : Vector2.Zero;
    }

    /// Moves a panel by what the pointer moved, in pixels of the screen; y down.
    public static void Nudge(string id, Vector2 moved)
    {
        if (!entries.TryGetValue(id, out var entry) || !entry.Rt)
            return;
        var canvas = entry.Rt.NearestCanvas.OrNull();
        var scale = canvas is { ScaleFactor: > 0 } ? 1 / canvas.ScaleFactor : 1;
        var offset = Offset(id) + new Vector2(moved.X, -moved.Y) * scale;
        if (canvas != null)
            offset = Clamp(entry, canvas, offset);
        SetOffset(id, offset);
        Place(entry);
    }

    public static void Restore(string id, Vector2 offset)
    {
        SetOffset(id, offset);
        if (entries.TryGetValue(id, out var entry))
            Place(entry);
    }

    public static void Commit() => SettingsStore.Save();

    public static void StartEditing() => Edit(true);

    public static void StopEditing()
    {
        Edit(false);
        SettingsStore.Save();
    }

    public static void ResetAll()
    {
        foreach (var id in entries.Keys.Union(resetIds))
            SettingsStore.DeleteKey(Pref(id));
        ReloadFromStore();
        // In a run that keeps its settings to itself, this stays with it too.
        SettingsStore.SetInt(ResetPendingKey, 1);
        Guard.Raise(WasReset);
        SettingsStore.Save();
    }

    public static void ReloadFromStore()
    {
        foreach (var entry in entries.Values)
            Place(entry);
    }

    static void Edit(bool on)
    {
        Editing = on;
        foreach (var entry in entries.Values)
            ShowHandle(entry, on);
        Guard.Raise(EditingChanged);
    }

    static void Place(Entry entry)
    {
        if (entry.Rt && !entry.Animated)
            entry.Rt.Position = entry.Default + Offset(entry.Id);
    }

    /// Inside the screen; a panel larger than that keeps to the left and the bottom.
    static Vector2 Clamp(Entry entry, Canvas canvas, Vector2 offset)
    {
        var (area, panel) = (canvas.Extent, entry.Rt);
        var (size, anchor, pivot) = (panel.Extent * panel.Scale.X, panel.AnchorMin, panel.Pivot);
        var least = pivot * size - area * anchor;
        var most = area * (Vector2.One - anchor) - size * (Vector2.One - pivot) - new Vector2(0, TopMargin);
        return Vector2.Clamp(entry.Default + offset, least, Vector2.Max(least, most)) - entry.Default;
    }

    static void SetOffset(string id, Vector2 offset) =>
        SettingsStore.SetString(Pref(id), string.Create(CultureInfo.InvariantCulture, $"{offset.X:0.#},{offset.Y:0.#}"));

    static bool Parse(string text, out float number) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    static string Pref(string id) => SyncedKeys.Panels + id;

    static void ShowHandle(Entry entry, bool on)
    {
        if (!entry.Rt)
            return;
        if (on && !entry.Handle)
            entry.Handle = MakeHandle(entry);
        if (!entry.Handle)
            return;
        entry.Handle.Active = on;
        if (on)
            entry.Handle.Rect!.BringToFront();
    }

    static SceneObject MakeHandle(Entry entry)
    {
        // On the panel's own side: a handle larger than the panel grows away from the screen's edge.
        var place = (new Vector2(0.5f) - entry.Rt.Pivot) * (entry.Size - entry.Rt.Extent) + entry.HandleOffset;
        var handle = Image.Make(
            "LayoutHandle",
            entry.Rt.Object,
            HudArt.Get("menu_cell_hi", 40),
            new Colour(1, 0.9f, 0.6f, 0.55f),
            entry.Size,
            place
        );
        (handle.Style, handle.BorderFactor, handle.IsTarget) = (ImageStyle.Sliced, 2.2f, true);
        var label = HudArt.Txt(
            handle.Object,
            $"{entry.Label}\n<size=14>drag to move</size>",
            LoginChrome.Heading,
            20,
            new Colour(1, 0.93f, 0.7f),
            TextPlace.Middle,
            entry.Size
        );
        (label.Outline, label.SmallestSize) = (new Outline(Colour.Black.Faded(0.9f), 1.5f), 12);
        var drag = handle.Object.Add<HudDrag>();
        drag.Begin = static _ => true;
        drag.Move = e => Nudge(entry.Id, e.Moved);
        drag.End = static _ =>
        {
            SettingsStore.Save();
            Guard.Raise(Dropped);
        };
        return handle.Object;
    }
}
