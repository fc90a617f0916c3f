/*
 * Leads the own ship through a fixed course and saves a picture at each stop. Play is the spine:
 * it waits for each stage to end before it starts the next, because the stages build on one
 * another's ship, goods and bar. Pictures go through Shot and Take, which pause, wait for the
 * ledger's paintings and bring the camera to the ship before saving. Orders to the shop go out
 * without a look at their result, so pictures and log lines have to show what came of them. The
 * run ends when the scene changes after leaving the sea, when that takes too long, or early if no
 * hostile ship is found.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// Pictures of every state of the sea's interface that is worth one: the idle screen, the ledger's pages, the bar's menus, a fight
/// down to boarding and loot, and the own ship's end. It passes no verdict.
public sealed partial class HudCaptureTour : DuelProbe
{
    const double FightPatience = 90;
    /// <summary>
    /// Slot numbers as the action bar counts them. They go straight to its debug calls, so they
    /// have to change together with the order of its slots.
    /// </summary>
    const int Attack = 0,
        CancelAttack = 1,
        Board = 2,
        Ammo = 3,
        Harpoons = 4,
        Items = 5,
        Buffs = 7,
        Materials = 8,
        Repair = 9;
    readonly PortraitCamera camera = new("HudCaptureCam", 42);
    ActionBarHud bar = null!;

    /// <summary>
    /// The time down to the millisecond comes first, so pictures sort in the order they were taken
    /// and a later run keeps those of an earlier one.
    /// </summary>
    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss_fff}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Shot("01_hud_idle", 4);
        if (Instance.OrNull() is { } ledger)
            yield return Wait.For(Ledger(ledger));
        yield return Wait.For(Sail());
        // Menus, Fight and Rank all use this field, so nothing that touches the bar may run above
        // this line.
        bar = Live.All<ActionBarHud>()[0];
        yield return Wait.For(Menus());
        camera.Look(Ship.Position + 34 * Ship.Right + 2.2f * Vector3.UnitY, Ship.Position + 3.5f * Vector3.UnitY);
        yield return Shot("02_waterline_side", 0.3);
        camera.Off();
        yield return Wait.For(Seek(Hostile));
        // Seek only brings her near and hands nothing back, so the target is asked for again, and
        // there may be none.
        if (Hostile() is not { } target)
        {
            Log.Warning("HudCapture: no hostile");
            Finish();
            yield break;
        }
        yield return Wait.For(Fight(target));
        yield return Wait.For(Rank());
        yield return Wait.For(Sink());
        // Subscribed before the leave is requested, so that even a quick change of scene is
        // noticed.
        Scenes.Loaded += scene =>
        {
            Log.Info($"HudCapture leave: back to scene {scene}");
            Finish();
        };
        SeaCommandPanel.DebugLeave();
        yield return Wait.ForReal(8);
        // Reached only if eight seconds pass with this routine still running, so a leave that
        // hangs can't hold up the run.
        Log.Warning("HudCapture leave: no return to login within 8 s");
        Finish();
    }

    Wait Shot(string name, double pause) => Wait.For(Take(name, pause));

    IEnumerator<Wait> Take(string name, double pause)
    {
        if (pause > 0)
            yield return Wait.For(pause);
        // Passes at once without a ledger. With one, it waits until no image named Painting is
        // still switched off.
        yield return MapTravel.Patiently(IsPainted, 20);
        // Comes after the waits, because the ship may have moved on during them.
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap(name));
    }

    /// The yard's and the foundry's large backdrops are read while frames go on.
    static bool IsPainted() =>
        Instance.OrNull() is not { } ledger || ledger.Object.AllBelow<Image>().All(static one => one.Name != "Painting" || one.Enabled);

    /// <summary>
    /// The pause gives the order time to take effect before the next step relies on it. A refusal
    /// is not noticed here.
    /// </summary>
    IEnumerator<Wait> Order(ShopOp order, string id, int level, int amount, double pause)
    {
        Captain.Shop(order, id, level, amount);
        yield return Wait.For(pause);
    }

    IEnumerator<Wait> Ledger(CaptainsLedgerWindow ledger)
    {
        Captain.DevGrant(0, 0, 0, 60_000, 200);
        yield return Wait.For(1.2);
        ledger.Open(Tab.Captain);
        yield return Shot("15a_ledger_captain", 1.4);
        ledger.SelectDesign("elite_26");
        ledger.Open(Tab.Ships);
        yield return Wait.NextFrame;
        yield return MapTravel.Patiently(() => ledger.IsPainted, 20);
        yield return Shot("15b_ledger_ships_locked", 0.9);
        // The option wins. Otherwise the captain's elite level picks the design, kept within 1 to
        // 26: level 0 gives elite_1 and level 30 gives elite_26.
        var design = CommandLine.Get("--buy-design") ?? $"elite_{Math.Clamp(Captain.EliteLevel, 1, 26)}";
        ledger.SelectDesign(design);
        yield return Shot("15c_ledger_ships_" + design, 0.5);
        // Without a known snapshot the design counts as not owned, and the purchase is tried.
        if (CaptainProfile.LastSnapshot is not { } known || !DesignCatalog.Owned(known, design))
            yield return Wait.For(Order(ShopOp.BuyDesign, design, 0, 1, 0.4));
        Captain.Shop(ShopOp.EquipDesign, design, 0, 1);
        yield return Shot("15d_ledger_bought_" + design, 0.6);
        ledger.Close();
        yield return Wait.For(1.2);
        yield return Wait.For(CloseUp(Hull, "15e_design_" + design));

        ledger.Open(Tab.Foundry);
        yield return Wait.For(Order(ShopOp.BuyCannon, "firestorm", 0, 10, 0.5));
        // The old guns come off before the new ones are mounted, and the reverse follows further
        // down, so the ship goes into the fight with her pdr12 again.
        yield return Wait.For(Order(ShopOp.Unequip, "pdr12", 0, 10, 0.5));
        Captain.Shop(ShopOp.Equip, "firestorm", 0, 10);
        yield return Shot("15f_ledger_foundry", 1);
        // Asks for three upgrades from level 0, two from level 1 and one from level 2. If all go
        // through, ten guns end as seven of level 0 and one each of levels 1, 2 and 3, which gives
        // the foundry several stacks to show.
        for (var level = 0; level < 3; level++)
            yield return Wait.For(Order(ShopOp.Upgrade, "firestorm", level, 3 - level, 0.5));
        ledger.SelectCannon("firestorm");
        yield return Wait.For(0.4);
        // Scrolled before the order, so that the positions logged after it tell whether the list
        // stayed where it was.
        ledger.DebugScrollAll(0);
        yield return Shot("15f2_foundry_stacks_scrolled", 0.4);
        yield return Wait.For(Order(ShopOp.Equip, "firestorm", 1, 1, 1.2));
        Log.Info($"HudCapture scroll after action (Foundry): {ledger.DebugScrollPositions()}");
        yield return Shot("15f3_foundry_after_action", 0.2);
        yield return Wait.For(Order(ShopOp.Unequip, "firestorm", 0, 10, 0.4));
        Captain.Shop(ShopOp.Equip, "pdr12", 0, 10);
        ledger.Open(Tab.Decks);
        yield return Shot("15g_ledger_decks", 0.8);
        ledger.Open(Tab.Chandlery);
        yield return Shot("15h_ledger_chandlery", 0.8);
        yield return Wait.For(OrderShots(ledger));
        ledger.Close();
        // Exactly what is lacking for the next elite level: with 4,200 points and a threshold of
        // 5,000, 800 are granted. The level then rises and its celebration can be photographed.
        var missing = EconomyCatalog.ElpFor(Captain.EliteLevel + 1) - Captain.ElitePoints;
        if (missing >= 1)
            Captain.DevGrant(0, missing, 0, 0, 0);
        yield return MapTravel.Patiently(static () => LedgerHandsProbe.Celebrations.Length > 0, 10);
        yield return Shot("15i_elite_levelup_toast", 0.9);
        yield return Wait.For(3);
    }

    /// Too many shots are refused, some are paid for.
    IEnumerator<Wait> OrderShots(CaptainsLedgerWindow ledger)
    {
        var hollow = LoadoutCatalog.IndexOf("hollow");
        ledger.DebugScrollAll(0);
        yield return Wait.For(0.3);
        Log.Info($"HudCapture scroll before action (Chandlery): {ledger.DebugScrollPositions()}");
        var before = Purse();
        yield return Wait.For(Order(ShopOp.BuyAmmoShots, "hollow", 0, 1_000_000, 0.8));
        var refused = Purse();
        yield return Wait.For(Order(ShopOp.BuyAmmoShots, "hollow", 0, 250, 0.8));
        var bought = Purse();
        Log.Info($"HudCapture scroll after action (Chandlery): {ledger.DebugScrollPositions()}");
        // The big order counts as refused only if gold and shots are both unchanged. The small one
        // must add exactly 250 shots for 75 gold, which is 0.3 gold a shot, so a change of price
        // has to be made here too.
        Log.Info(
            $"HudCapture ammo order: too big -> gold {before.Gold}->{refused.Gold} hollow {before.Shots}->{refused.Shots} (refused={before == refused}); "
                + $"250 -> gold {refused.Gold}->{bought.Gold} hollow {refused.Shots}->{bought.Shots} (ok={bought.Shots - refused.Shots == 250 && refused.Gold - bought.Gold == 75})"
        );
        yield return Shot("15j_chandlery_ammo_order", 0.3);

        (long Gold, long Shots) Purse() => (Captain.Gold, Loadout.Count(hollow));
    }

    IEnumerator<Wait> Sail()
    {
        var start = Ship.Position;
        // A course 70 degrees off the bow, so that she has to turn as well as gain way.
        Motor.SailTo(start + 160 * Vector3.Transform(Ship.Forward, Turn.Yaw(70)));
        yield return Shot("01i_sailing_click", 3.5);
        yield return Wait.For(2);
        Log.Info($"HudCapture sail test moved {Vector3.Distance(start, Ship.Position):F1} m (server-authoritative)");
        Motor.Stop();
    }

    IEnumerator<Wait> Menus()
    {
        bar.DebugHover(Board);
        yield return Shot("01b_bar_tooltip_board", 0.15);
        // No slot has the number -1, so this takes the tooltip away before the menus are opened.
        bar.DebugHover(-1);
        foreach (
            var (slot, name) in new[]
            {
                (Ammo, "01c_menu_ammo"),
                (Items, "01d_menu_items"),
                (Buffs, "01e_menu_buffs"),
                (Materials, "01f_menu_materials"),
                (Harpoons, "01g_menu_harpoons"),
            }
        )
        {
            bar.DebugActivate(slot);
            yield return Shot(name, 0.15);
            // The same slot again closes its menu, so only one is open in each picture.
            bar.DebugActivate(slot);
        }
        // Stays selected after this picture, and the fight later photographs its burning.
        Loadout.SelectAmmo(LoadoutCatalog.Fire);
        Loadout.Use(LoadoutCatalog.GunnersGrog);
        Loadout.Use(LoadoutCatalog.FairWinds);
        yield return Shot("01h_ammo_heated_buffs", 0.6);
    }
}
