/*
 * Checks that the left edge of the screen has room for quests, event cards, thumb buttons and
 * chat. Touch is the entry, called last by Play; command line switches choose the column tests,
 * and the chat drag runs when touch controls and a chat exist. Layout is compared in screen
 * pixels, where Y grows downwards. Column and DragChat put back the scale and chat offset they
 * change.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// On a touch screen the left side is shared by thumb, quests and chat.
public sealed partial class CombatTextProbe
{
    const int Finger = 1,
        DragSteps = 10;

    static readonly string[] thumbButtons = ["Stop", "Talk", "Chat", "Menu"];
    static readonly Vector2 dragStep = new(40, -25); // pixels: to the right and up

    IEnumerator<Wait> Touch()
    {
        // Stands before the touch check, so the event column can be tested without touch controls
        // too.
        if (CommandLine.Has("--probe-column"))
            yield return Wait.For(EventColumn());
        if (!MobileControls.Active)
            yield break;
        // A missing or unreadable scale skips the test. The invariant culture reads "1.5" alike on
        // every machine.
        if (float.TryParse(CommandLine.Get("--probe-ui-scale"), NumberStyles.Float, CultureInfo.InvariantCulture, out var scale))
            yield return Wait.For(Column(scale));
        if (ChatHud.Instance.OrNull() is { } chat)
            yield return Wait.For(DragChat(chat));
    }

    /// The quests end above the buttons, however large the interface is.
    IEnumerator<Wait> Column(float scale)
    {
        var usual = GameSettings.UiScale;
        GameSettings.UiScale = scale;
        GameSettings.ApplyUiScale();
        yield return Wait.ForReal(1.5);
        var controls = Scenes.Find("MobileControls")!;
        // The smallest Y is the highest upper edge, so the quests are measured against the topmost
        // button.
        var buttons = thumbButtons
            .Select(name => controls.FindBelow(name)!.Rect!)
            .Min(static button => button.ToScreen(button.UpperRight).Y);
        var tracker = Interface.Find("QuestTrackerLayer//QuestTracker")?.Rect;
        // The -1 is only for the message: it would pass the comparison, so the check asks for the
        // tracker separately.
        var bottom = tracker == null ? -1 : tracker.ToScreen(tracker.LowerLeft).Y;
        Check(tracker != null && bottom <= buttons, $"ui scale {scale}: buttons begin at {buttons:0} px, quests end at {bottom:0} px");
        yield return Wait.For(Snap("06_column_scaled"));
        GameSettings.UiScale = usual;
        GameSettings.ApplyUiScale();
    }

    /// Quests and events share the left edge.
    IEnumerator<Wait> EventColumn()
    {
        foreach (var quest in QuestCatalog.ForLevel(1).Where(static quest => !quest.test).Take(3))
        {
            Captain.Quest(QuestOp.Accept, quest.id);
            yield return Wait.ForReal(0.6);
        }
        yield return MapTravel.Patiently(static () => EventHud.CardsShown, 20);
        yield return Wait.ForReal(1);
        var tracker = Interface.Find("QuestTrackerLayer//QuestTracker")?.Rect;
        // With no event running there is nothing to compare, so this leaves a note and no failed
        // check.
        if (tracker == null || !EventHud.CardsShown)
        {
            Note($"column: quest tracker {tracker != null}, event cards {EventHud.CardsShown} (no event running?)");
        }
        else
        {
            var (top, bottom) = (tracker.ToScreen(tracker.UpperRight).Y, tracker.ToScreen(tracker.LowerLeft).Y);
            var (near, far) = EventHud.CardsScreenRect;
            // The two may not overlap by more than a pixel. Quests at 100-300 and cards at 300-500
            // pass, since 300 <= 301; quests at 100-320 fail both halves.
            Check(
                bottom <= near.Y + 1 || top >= far.Y - 1,
                $"column: quest tracker {top:0}-{bottom:0} px, event cards {near.Y:0}-{far.Y:0} px"
            );
            var lines = tracker.Object.Children.Count(static line => line.Active);
            Check(lines > 1, $"{lines} lines of quests beside an event");
        }
        yield return Wait.For(Snap("10_left_column"));
    }

    /// A finger rests on what was said, and takes the panel along.
    IEnumerator<Wait> DragChat(ChatHud chat)
    {
        chat.ToggleCollapsed();
        yield return Wait.ForReal(0.8);
        var panel = Interface.Find("ChatCanvas/Chat")!.Rect!;
        // The offset is kept for the restore at the end, the position to measure how far the panel
        // went.
        var (offset, before) = (HudLayout.Offset("chat"), panel.Position);
        var finger = Hand.Middle(panel.Object);
        Feel(InputKind.PointerDown, finger);
        yield return Wait.ForReal(0.6);
        yield return Wait.For(Snap("07_chat_lifted"));
        // Read while the finger still rests: the panel must be enlarged now and back at exactly 1
        // after release.
        var isLifted = panel.Scale.X > 1;
        // One move per frame, ten in all, carries the finger 400 pixels right and 250 up.
        for (var i = 0; i < DragSteps; i++)
        {
            Feel(InputKind.PointerMove, finger += dragStep);
            yield return Wait.NextFrame;
        }
        Feel(InputKind.PointerUp, finger);
        yield return Wait.ForReal(0.3);
        var (moved, corner) = (panel.Position - before, panel.ToScreen(panel.UpperRight));
        // Panel units count upwards, so a drag with negative pixel Y must give a positive Y here.
        // The upper right corner must also stay 60 pixels below the top and within the right edge.
        Check(
            isLifted && moved is { X: > 50, Y: > 30 } && panel.Scale.X == 1 && corner.Y >= 60 && corner.X <= Screen.Width + 1,
            $"chat lifted {isLifted}, held and dragged by {moved.X:0},{moved.Y:0} units"
        );
        yield return Wait.For(Snap("08_chat_moved"));
        HudLayout.Restore("chat", offset);
        HudLayout.Commit();
        chat.ToggleCollapsed();
        HudLayout.StartEditing();
        yield return Wait.For(Snap("09_layout_editor", 0.6));
        HudLayout.StopEditing();
    }

    static void Feel(InputKind kind, Vector2 place) => Input.Inject(new InputEvent(kind, Pointer: Finger, Position: place));
}
