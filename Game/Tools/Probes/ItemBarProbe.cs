/*
 * Tests with real pointer events that an item dragged onto a bar slot is still there in a later
 * run, and gone after being dragged off. Each run does one stage, and nothing in this class
 * carries over: the next run sees only what the game has kept. The stage is part of the result and
 * picture names, so runs do not overwrite each other.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools.Probes;

/// The mouse drags Skyfire from its menu onto F5; the next client finds it there and drags it off; the one after finds none.
public sealed class ItemBarProbe : SteeringProbe
{
    const string Item = "thunder_rocket",
        Slot = "Item_5";
    const int DragSteps = 8;

    static string Stage => CommandLine.Get("--item-bar-stage") ?? "put";

    protected override string ResultFile => $"item_bar_{Stage}_result.json";

    protected override string PictureName(string name) => $"{Stage}_{name}.png";

    static SceneObject On(string name) => Scenes.Find("ActionBar")!.FindBelow(name)!;

    /// <summary>
    /// The icon must be enabled and show this item's own sprite, so another item in the slot counts
    /// as absent.
    /// </summary>
    static bool IsThere =>
        On(Slot).FindBelow("Icon")!.Get<Image>() is { Enabled: true } icon
        && icon.Sprite == HudArt.Legacy("HudV2/Bar/" + LoadoutCatalog.All[LoadoutCatalog.IndexOf(Item)].Icon);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // Expected at first and at last: "put" no then yes, "take" yes then no, any other stage no
        // both times.
        Check(IsThere == (Stage == "take"), $"on F5 at first {IsThere}");
        if (Stage == "put")
        {
            ActionBarHud.DebugOpenMenu(LoadoutCategory.Item);
            yield return Wait.ForReal(0.5);
            yield return Wait.For(Drag(Hand.Middle(On("Cell_" + Item)), Hand.Middle(On(Slot))));
        }
        else if (Stage == "take")
            yield return Wait.For(Drag(Hand.Middle(On(Slot)), OpenSea));
        yield return Wait.For(Snap("bar", 0.3));
        Check(IsThere == (Stage == "put"), $"at last {IsThere}");
        Finish();
    }

    IEnumerator<Wait> Drag(Vector2 from, Vector2 to)
    {
        Mouse(InputKind.PointerMove, from);
        Mouse(InputKind.PointerDown, from);
        // One move per frame, from an eighth of the way up to exactly `to`. The cast matters:
        // whole-number division would give 0 until the last step.
        for (var i = 1; i <= DragSteps; i++)
        {
            yield return Wait.NextFrame;
            Mouse(InputKind.PointerMove, Vector2.Lerp(from, to, i / (float)DragSteps));
        }
        // Taken before the button is released, while the drag is still going on.
        yield return Wait.For(Snap("dragged"));
        Mouse(InputKind.PointerUp, to);
    }
}
