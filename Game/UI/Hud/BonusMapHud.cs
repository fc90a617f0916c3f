/*
 * Shows the state of the local ship's bonus map and covers the change of sea with a dark screen.
 * OnUpdate reads the local ShipLoadout in each frame; it rewrites the panel only when the values
 * in shown change, and SyncInstance acts only when slot or item differ from view. Such a change
 * starts the Pass routine, which fades to dark, waits for the ship to arrive, snaps the camera to
 * her and fades back. Islands are opened and closed from here only where this process is not the
 * server.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// The captain's run through a bonus map: the countdowns, the wave, the way out, and a dark sail over each change of sea.
public sealed class BonusMapHud : Component
{
    const int Order = Layers.BonusMap,
        SailOrder = Layers.BonusCrossing;
    const float Covers = 0.3f,
        Lifts = 0.45f;
    const float Width = 620,
        High = 46,
        Below = 278;
    const double Patience = 3.4,
        Settles = 0.35;

    static readonly Colour gold = new(1, 0.86f, 0.52f),
        paper = new(1, 0.96f, 0.86f),
        night = new(0.02f, 0.03f, 0.05f);

    SceneObject panel = null!,
        leave = null!;
    Label line = null!;
    (BonusCountdown Kind, int Item, int Number, int Left, string Language) shown;
    (int Slot, int Item) view = (-1, 0);
    CrossingCard? sail;
    Label? sailTitle;
    Routine? passage;

    static bool IsHost => NetSession.Current.IsServer;

    public static BonusMapHud? Create() => App.Headless ? null : new SceneObject("BonusMapHud").Add<BonusMapHud>();

    protected override void OnCreate()
    {
        var canvas = HudCanvas.Make("BonusMapCanvas", Order, Object);
        var plate = HudPlate.Make("Panel", canvas.Object, HudPlate.Kind.Chosen, new Vector2(Width, High));
        (plate.Rect.Anchor, plate.Rect.Pivot, plate.Rect.Position) = (new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0, -Below));
        panel = plate.Object;
        line = Text(panel, 21, gold, new Vector2(460, 40), new Vector2(-70, 0));
        var button = Image.Make("Leave", panel, null, Colour.White, new Vector2(120, 34), new Vector2(240, 0));
        UiStyle.Button(button, UiStyle.Kind.Danger, HudPlate.Radius);
        button.IsTarget = true;
        button.Object.Add<Button>().Clicked += static () => ShipLoadout.Local.OrNull()?.LeaveBonus();
        leave = button.Object;
        Text(leave, 17, paper, new Vector2(116, 32), Vector2.Zero).Text = "Leave map";
        HudRoom.Take(HudPart.BonusMap, plate.Rect);
        panel.Active = false;
    }

    static Label Text(SceneObject parent, float size, Colour colour, Vector2 box, Vector2 at)
    {
        var text = UiKit.Text(parent, "", LoginChrome.Heading, size, colour, box, TextPlace.Middle, at);
        text.Shadow = new DropShadow(Colour.Black.Faded(0.8f), new Vector2(1, -1));
        return text;
    }

    protected override void OnUpdate()
    {
        var loadout = ShipLoadout.Local.OrNull();
        SyncInstance(loadout);
        var kind = loadout?.BonusCountdownKind ?? BonusCountdown.None;
        var item = loadout?.BonusMapItem ?? 0;
        // Number is the wave, counted from 0, when no countdown runs, and otherwise whole seconds
        // rounded up, so 2.1 s left shows as 3. A kind other than None can only come from a
        // loadout, hence the "!". The language is included so that a change of it rewrites the
        // line.
        var now = (
            kind,
            (int)item,
            kind == BonusCountdown.None ? loadout?.BonusWave ?? 0 : (int)MathF.Ceiling(loadout!.BonusCountdownLeft),
            (int)(loadout?.BonusLeft ?? 0),
            L10n.Code
        );
        var top = HudCanvas.Whole.Y - Below;
        if (panel.Active)
            HudRoom.Centre(HudPart.Notices, panel.Rect!, Width, top - High, top);
        if (now == shown)
            return;
        shown = now;
        panel.Active = kind != BonusCountdown.None || item != 0;
        // The button is hidden while a countdown runs, whether into the map or out of it.
        leave.Active = kind == BonusCountdown.None;
        if (panel.Active)
            line.Text = Describe(now);
    }

    static string Describe((BonusCountdown Kind, int Item, int Number, int Left, string Language) run)
    {
        var map = BonusMaps.ByItem(run.Item);
        var name = L10n.T(map?.Name ?? "Bonus map");
        return run.Kind switch
        {
            BonusCountdown.Entering => L10n.F("Entering the bonus map in {0} s  ·  hold still", run.Number),
            BonusCountdown.Leaving => L10n.F("Leaving {0} in {1} s  ·  hold still", name, run.Number),
            _ when run.Left == 1 => L10n.F("{0}  ·  wave {1} / {2}  ·  1 ship left", name, run.Number + 1, map?.Waves ?? 0),
            _ => L10n.F("{0}  ·  wave {1} / {2}  ·  {3} ships left", name, run.Number + 1, map?.Waves ?? 0, run.Left),
        };
    }

    /// Follows the ship into her arena and out of it. On a host the server's side lays the islands.
    void SyncInstance(ShipLoadout? loadout)
    {
        var wanted = loadout is { BonusSlot: >= 0, BonusMapItem: > 0 } ? (loadout.BonusSlot, loadout.BonusMapItem) : (-1, 0);
        if (wanted == view)
            return;
        var old = view;
        view = wanted;
        var entering = wanted.Item1 >= 0;
        // On the way out the new view holds item 0, so the map has to be looked up by the old one.
        var map = BonusMaps.ByItem(entering ? view.Item : old.Item);
        // A client opens the new islands at once, before the sail darkens, and first closes those
        // of another slot when it goes straight from one arena to the next. On the way out the old
        // slot is handed to Pass instead, which closes it only once the screen is dark.
        if (entering && !IsHost)
        {
            if (old.Slot >= 0 && old.Slot != view.Slot)
                BonusInstances.Close(old.Slot);
            BonusInstances.Open(view.Slot, BonusMaps.MapOf(map));
        }
        // Two passages at once would pull the same sail both ways.
        passage?.Stop();
        passage = StartRoutine(
            Pass(
                L10n.F(entering ? "Sailing into {0}" : "Leaving {0}", L10n.T(map?.Name ?? "the bonus map")) + "...",
                entering,
                entering ? -1 : old.Slot
            )
        );
    }

    IEnumerator<Wait> Pass(string title, bool entering, int closeSlot)
    {
        if (sail == null)
        {
            sail = new CrossingCard(Object, "BonusSailScreen", SailOrder, night);
            sailTitle = sail.Write("", 40, Vector2.Zero, gold);
        }
        sailTitle!.Text = title;
        sail.Canvas.Object.Active = true;
        yield return sail.Fade(1, Covers);
        if (closeSlot >= 0 && !IsHost)
            BonusInstances.Close(closeSlot);
        var since = Clock.Unscaled;
        // Ends when the ship is on the right side of the arena's border or after 3.4 s of real
        // time, so a move that comes late or not at all can't leave the screen dark.
        yield return Wait.Until(() => Clock.Unscaled - since > Patience || !IsUnderWay(entering));
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.ForReal(Settles);
        // Takes up what the ship moved during the pause, while the sail still covers the view.
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return sail.Fade(0, Lifts);
        sail.Canvas.Object.Active = false;
    }

    /// <summary>
    /// True while the ship is still on the wrong side. With no ship, or with a sunk one on the way
    /// out, there is nothing to wait for and it is false.
    /// </summary>
    static bool IsUnderWay(bool entering) =>
        MapRuntime.LocalShip().OrNull() is { } ship
        && SeaWorld.InArena(ship.Position) != entering
        && (entering || ship.Get<ShipHullHealth>() is not { IsSunk: true });
}
