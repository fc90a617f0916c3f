/*
 * Tests three parts of the HUD at sea: a command slot's ready flash, the place of the buffs in the
 * combat HUD, and the ships' nameplates. A test builds its scene objects by hand, lets
 * `sheet.Frame` pass time, and then reads rectangles, alphas or names from the object tree. xUnit
 * makes a new instance for every test, so `player` and `sheet` are fresh, while
 * `MapRuntime.Preview` is static and has to be cleared in `Dispose`.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.UI;

/// What a captain reads over the sea.
[Collection("Engine")]
public sealed class SeaHudTests : IDisposable
{
    readonly Player player = new();
    readonly Sheet sheet = new();

    public void Dispose()
    {
        MapRuntime.Preview = null;
        sheet.Dispose();
        player.Dispose();
    }

    /// The last thousandth of a long reload takes several frames.
    [Fact]
    public void An_order_flashes_once_when_it_is_ready_again()
    {
        var slot = new HudSlot(sheet.Root, "Attack", 0, "1", hasMenu: false);
        var glow = slot.Frame.Object.FindBelow("Glow")!.Get<Image>()!;
        var (flashes, wasLit) = (0, false);
        // Starts just above zero and runs a second past it. With a reload of 40, a thousandth is
        // 0.04, which is more than two steps of 1/60, so a flash tied to that fraction alone would
        // light repeatedly.
        for (var left = 0.21f; left > -1; left -= 1 / 60f)
        {
            slot.ShowCooldown(Math.Max(0, left), 40, tells: true);
            sheet.Frame(1 / 60.0);
            slot.Animate(isHovered: false, isLit: false, isDim: false, frameAlpha: 0);
            var isLit = glow.Alpha > 0;
            // Counts only the change from dark to lit, so a glow that fades over many frames is
            // still one flash.
            flashes += isLit && !wasLit ? 1 : 0;
            wasLit = isLit;
        }
        Assert.Equal(1, flashes);
    }

    /// Of what is drawn later more is seen.
    [Fact]
    public void Nothing_lies_on_the_compass_or_on_the_medallion_however_much_runs()
    {
        var ship = MapRuntime.Preview = new SceneObject("Ship");
        ship.Add<ShipHullHealth>();
        var running = ship.Add<ShipLoadout>().BuffEnd;
        // `BuffEnd` is filled in catalog order, one entry for each catalog entry. 1e8 keeps a buff
        // running throughout the test, and 0 leaves the other categories idle.
        foreach (var entry in LoadoutCatalog.All)
            running.Add(entry.Category == LoadoutCategory.Buff ? 1e8f : 0);
        var hud = new SceneObject("CombatHud").Add<CombatHud>();
        sheet.Frame();
        sheet.Frame();
        var parts = hud.Object.Tree().ToList();
        var buffs = parts.FindAll(static part => part.Name == "Buff").ConvertAll(static part => part.Rect!);
        var (compass, ruler) = (Low("Compass").X, Low("TopRuler").Y);
        // Y grows upwards here: the buffs must end left of the compass and stay below the ruler's
        // lower edge.
        Assert.All(buffs, buff => Assert.True(Right(buff) < compass && HudRoom.BoxOf(buff).High.Y < ruler));
        Assert.True(parts.FindIndex(static part => part.Name == "TopRuler") < parts.FindIndex(static part => part.Name == "Medallion"));
        // 3000 is wider than the screen, so the next check proves both that the nudge moves the
        // buffs past the compass's left edge and that it stops at the canvas edge.
        HudLayout.Nudge("buffs_tl", new(3000, 0));
        sheet.Frame();
        Assert.InRange(buffs.Max(Right), compass, HudCanvas.Whole.X);
        hud.Object.Destroy();
        ship.Destroy();

        Vector2 Low(string name) => HudRoom.BoxOf(parts.Find(part => part.Name == name)!.Rect!).Low;
        static float Right(Rect rect) => HudRoom.BoxOf(rect).High.X;
    }

    [Fact]
    public void An_admiral_has_no_common_plate_not_even_for_a_frame()
    {
        var camera = new SceneObject("Main Camera", null, new(0, 60, -80)) { Rotation = Turn.Along(new(0, -0.6f, 1)) };
        camera.Add<Camera>();
        var ships = new List<SceneObject>();
        foreach (var id in new[] { "admiral_lucia", "reef_raider" })
        {
            var ship = new SceneObject(id, null, new(60 * ships.Count, 0, 20));
            ship.Add<ShipHullHealth>();
            ship.Add<NpcIdentity>().ServerSetup(NpcCatalog.Get(id)!, id);
            ships.Add(ship);
        }
        var plates = HudCanvas.Make("ShipNameplates", Layers.Plates);
        plates.Object.Add<ShipNameplates>();
        // One frame only: a plate that appeared for the admiral and was hidden a frame later would
        // be caught here.
        sheet.Frame();
        Assert.Equal(
            ["Plate_reef_raider"],
            plates.Object.Children.Where(static plate => plate.IsActive).Select(static plate => plate.Name)
        );
        foreach (var made in ships.Append(plates.Object).Append(camera))
            made.Destroy();
    }
}
