/*
 * Works the ledger window with simulated taps, drags and keys, and judges the outcome by the cart,
 * the purse and the profile snapshot. With "play" it goes through buying, mounting, hurried
 * pressing, hiring, launching and level celebrations; in either case it ends by noting which guns
 * and sails are fitted, so that two runs can be compared. Turn fetches a fresh snapshot for a page
 * and Press waits for a control to exist before tapping it; most steps are built from these two.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// The ledger under a captain's own hands, with `--mobile` under one finger: he buys, mounts, hires and launches, and presses faster than
/// the server takes orders. `--ledger-test play FOLDER`, then `--ledger-test look FOLDER`: he finds the guns that he left.
public sealed class LedgerHandsProbe : DuelProbe
{
    const int Typed = 2345,
        Presses = 60;
    /// <summary>
    /// Sixty presses in five seconds make twelve a second, one about every 83 ms.
    /// </summary>
    const double PressedWithin = 5,
        Patience = 15;
    const string Added = "g:skull";
    public const string Launched = "elite_5";

    CaptainsLedgerWindow ledger = null!;

    /// <summary>
    /// Only valid once a snapshot has come, which Turn waits for. It is read anew at each use, so
    /// the waits see later snapshots.
    /// </summary>
    static ProfileData Record => CaptainProfile.LastSnapshot!;

    /// <summary>
    /// Gives text such as "pdr24 5/12", equipped out of owned. Sorting by type keeps two runs
    /// comparable whatever order the stacks come in.
    /// </summary>
    static string Fitted =>
        string.Join(
            ", ",
            Record
                .cannons.Concat(Record.sails)
                .Where(static stack => stack.owned > 0)
                .OrderBy(static stack => stack.type)
                .Select(static stack => $"{stack.type} {stack.equipped}/{stack.owned}")
        );

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        ledger = Instance!;
        if (Values[0] == "play")
        {
            yield return Wait.For(Buy());
            yield return Wait.For(Mount());
            yield return Wait.For(Hurry());
            yield return Wait.For(HireAndLaunch());
            yield return Wait.For(Rise());
        }
        ledger.equipSub = EquipPage.Cannons;
        yield return Wait.For(Turn(Tab.Equipment, "13_fitted"));
        Note($"fitted: {Fitted}");
        Finish();
    }

    IEnumerator<Wait> Turn(Tab to, string picture)
    {
        // The old snapshot is forgotten first; otherwise the wait would be met at once by stale
        // data.
        CaptainProfile.Remember(null);
        ledger.Open(to);
        yield return MapTravel.Patiently(static () => CaptainProfile.LastSnapshot != null, Patience);
        yield return Wait.For(Snap(picture, 1));
    }

    IEnumerator<Wait> Press(string path)
    {
        SceneObject? found = null;
        // The lambda keeps what it finds and also serves as the condition, so the search goes on
        // until the control exists. If it never does, the next line throws and names the path.
        yield return MapTravel.Patiently(() => found = Interface.Find("LedgerCanvas//" + path), Patience);
        Hand.Tap(found.OrNull() ?? throw new InvalidOperationException($"{path} is not there"));
        yield return Wait.NextFrame;
    }

    /// An amount that is typed counts, though "Add to cart" is pressed at once; what is added during the check-out stays in the cart.
    IEnumerator<Wait> Buy()
    {
        ledger.shopView = ShopView.Items;
        yield return Wait.For(Turn(Tab.Foundry, "01_shop"));
        yield return Wait.For(Press("Search"));
        Hand.Type("Shrapnel");
        Hand.Press(Key.Enter);
        yield return Wait.ForReal(0.5);
        yield return Wait.For(Press("Amount_g:shrapnel"));
        Hand.Type($"{Typed}");
        yield return Wait.For(Press("Card_g:shrapnel//Btn_Add to cart"));
        yield return Wait.For(Snap("02_added", 0.5));
        // Matches only a cart with exactly this one line, so a second line or a default amount
        // fails.
        Check(ledger.cart is [("g:shrapnel", Typed)], $"the cart has a line of {Typed}");

        ledger.cart.AddRange([("g:hollow", 300), ("c:pdr12", 2)]);
        var goods = ShopItems(Record);
        // Pairs each line with its good and groups the costs by currency. What UnitPrice returns
        // for the line's units is taken as the cost of the whole line; nothing multiplies it
        // later. A currency without lines sums to 0.
        var bill = ledger
            .cart.Select(line => (Good: goods.Find(good => good.Key == line.Key)!, line.Units))
            .ToLookup(static line => line.Good.Cur, static line => line.Good.UnitPrice(line.Units));
        // The expected purse is worked out before the order, while the old amounts are still
        // there.
        var (gold, pearls) = (Captain.Gold - bill[Currency.Gold].Sum(), Captain.Pearls - bill[Currency.Pearls].Sum());
        ledger.DebugShopView((int)ShopView.Cart);
        yield return Wait.For(Snap("03_cart", 0.5));
        yield return Wait.For(Press("Btn_Buy now"));
        // Put in right after the press, while the purchase is under way. A check-out that empties
        // the whole cart, instead of removing what was bought, would lose it.
        ledger.cart.Add((Added, 100));
        yield return MapTravel.Patiently(() => ledger.cart.Count == 1 && Captain.Gold == gold && Captain.Pearls == pearls, Patience);
        Check(ledger.cart is [(Added, 100)], "what is added during the check-out stays");
        Check(Captain.Gold == gold && Captain.Pearls == pearls, $"the purse has fallen by the bill, to {gold} gold and {pearls} pearls");
        ledger.cart.Clear();
    }

    /// Twelve guns are dragged onto a ship with five free slots; a set that is saved after another was deleted leaves the third alone.
    IEnumerator<Wait> Mount()
    {
        ledger.equipSub = EquipPage.Cannons;
        yield return Wait.For(Turn(Tab.Equipment, "04_equipment"));
        yield return Wait.For(Hand.Drag(Interface.Find("LedgerCanvas//Gun_pdr24_0")!, Interface.Find("LedgerCanvas//Column_Equipped")!));
        yield return Wait.For(Snap("05_how_many", 0.5));
        // The button carries the number offered, so finding it already shows that five and not
        // twelve are proposed.
        yield return Wait.For(Press("Btn_Mount 5"));
        yield return MapTravel.Patiently(static () => MountedNow("pdr24") == 5, Patience);
        Check(MountedNow("pdr24") == 5, "five of twelve guns are offered and mounted");

        // This first set is saved while the five pdr24 are mounted; the next ones are saved after
        // they have been taken off.
        yield return Wait.For(Press("Btn_+"));
        yield return Wait.ForReal(1);
        yield return Wait.For(Press("Column_Equipped//Gun_pdr24_0"));
        yield return MapTravel.Patiently(static () => MountedNow("pdr24") == 0, Patience);
        foreach (var button in (string[])["Btn_+", "Btn_Delete", "Btn_+"])
        {
            yield return Wait.For(Press(button));
            yield return Wait.ForReal(1.5);
        }
        var sets = string.Join(
            ", ",
            Record.presets.Select(static set => $"{set.name} with {set.stacks.Sum(static stack => stack.equipped)}")
        );
        // Three sets saved and one deleted leave two. Their names must differ and each must have
        // 15 pieces equipped, so overwriting one with another would show here.
        Check(sets == "Set 2 with 15, Set 3 with 15", $"sets: {sets}");
    }

    /// <summary>
    /// Adds up all stacks of the type, and gives 0 if there are none.
    /// </summary>
    static int MountedNow(string gun) => Record.cannons.Where(stack => stack.type == gun).Sum(static stack => stack.equipped);

    /// Guns and arrows wherever they are now, then the keys of two pages.
    IEnumerator<Wait> Hurry()
    {
        yield return Wait.For(
            Often(static number =>
            {
                // Even presses go to the storage, odd ones to the equipped column. The buttons are
                // looked up at each press because earlier moves may have changed them.
                var column = Interface.Find(number % 2 == 0 ? "LedgerCanvas//Column_In storage" : "LedgerCanvas//Column_Equipped")!;
                var targets = column
                    .AllBelow<Button>()
                    .Where(static one => one.Object.Name is "Btn_>>" or "Btn_<<" || one.Object.Name.StartsWith("Gun_"))
                    .ToArray();
                // Halving the number moves both columns on together: presses 0 and 1 take the
                // first target, 2 and 3 the second. With three targets, press 6 is back at the
                // first. An empty column is skipped.
                if (targets.Length > 0)
                    Hand.Tap(targets[number / 2 % targets.Length].Object);
            })
        );
        yield return Wait.For(Snap("06_hurried"));
        yield return Wait.For(Often(static number => Hand.Press(number % 2 == 0 ? Key.P : Key.H)));
        // Leaves time for the consequences of the burst to show before the captain is looked for.
        yield return Wait.ForReal(10);
        Check(CaptainProfile.Local, $"still at sea after {2 * Presses} presses");
    }

    static IEnumerator<Wait> Often(Action<int> press)
    {
        var began = Clock.Unscaled;
        for (var done = 0; done < Presses; done++)
        {
            // Each press has its due time from the start, so press 30 is due after 2.5 s. After a
            // slow frame the late presses follow without a pause, and delays don't add up.
            while (Clock.Unscaled - began < done * PressedWithin / Presses)
                yield return Wait.NextFrame;
            press(done);
        }
    }

    IEnumerator<Wait> HireAndLaunch()
    {
        ledger.SelectCrew("carpenter");
        yield return Wait.For(Turn(Tab.Crew, "07_crew"));
        Hand.Tap(Interface.Find("LedgerCanvas//Level_carpenter_1")!.AllBelow<Button>().First().Object);
        yield return MapTravel.Patiently(static () => Record.crew.Exists(static one => one.id == "carpenter_1"), Patience);
        Check(Record.crew.Exists(static one => one.id == "carpenter_1"), "the carpenter is hired");

        ledger.SelectDesign(Launched);
        yield return Wait.For(Turn(Tab.Ships, "08_drydock"));
        yield return Wait.For(Press("Btn_Launch this hull"));
        yield return MapTravel.Patiently(static () => Record.activeDesign == Launched, Patience);
        Check(Record.activeDesign == Launched, $"{Launched} is launched");
    }

    /// Three levels at once are told one after the other: not before the sunk captain is back, and clear of the notices.
    IEnumerator<Wait> Rise()
    {
        ledger.Close();
        Hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => Hull.IsSunk, Patience);
        var (level, points) = (Record.eliteLevel, Record.elitePoints);
        for (var next = 1; next <= 3; next++)
        {
            // Each grant is just enough for the next level. If he has 100 points and the levels
            // need 150, 250 and 400, the grants are 50, 100 and 150. `points` is carried along
            // here because the record may not yet show the grant before.
            var needed = EconomyCatalog.ElpFor(level + next);
            Captain.DevGrant(0, needed - points, 0, 0, 0);
            points = needed;
        }
        yield return Wait.For(Snap("09_sunk", 6));
        Check(Hull.IsSunk && Celebrations.Length == 0, "none over the wreck");
        SeaCommandPanel.DebugRespawn();
        yield return MapTravel.Patiently(() => !Hull.IsSunk, Patience);

        var (seen, most, covered, until) = (new HashSet<SceneObject>(), 0, 0, Clock.Unscaled + 18);
        while (Clock.Unscaled < until)
        {
            most = Math.Max(most, Celebrations.Length);
            // Add returns false for one already seen, so each celebration is tested once, however
            // many frames it stays.
            foreach (var one in Celebrations.Where(seen.Add))
            {
                for (var i = 0; i < 3; i++)
                    ShipLoadout.Toast($"A notice meanwhile, number {i}", true);
                // The names run 10, 11 and 12, in the order in which the celebrations appear.
                yield return Wait.For(Snap($"1{seen.Count - 1}_celebration", 1));
                // It may have gone while the picture was taken. A notice counts as covered when
                // its lower edge has a greater screen Y than the least upper edge among the
                // celebration's labels: with that edge at 200, a notice at 210 counts and one at
                // 190 does not.
                if (!one.IsDestroyed)
                    covered += Scenes.Find("Toasts")!.AllBelow<Label>().Count(notice => Low(notice) > one.AllBelow<Label>().Min(High));
            }
            yield return Wait.NextFrame;
        }
        Check(seen.Count == 3 && most == 1, $"{seen.Count} celebrations, {most} at a time");
        Check(covered == 0, $"{covered} notices covered");

        static float Low(Label text) => text.Rect.ToScreen(text.Rect.LowerLeft).Y;
        static float High(Label text) => text.Rect.ToScreen(text.Rect.UpperRight).Y;
    }

    /// <summary>
    /// Builds a new array at each call, so Rise can pause between its elements while the scene
    /// changes.
    /// </summary>
    internal static SceneObject[] Celebrations =>
        [.. Scenes.Find("CaptainsLedger")!.Tree().Where(static one => one is { Name: "LevelToast", IsDestroyed: false })];
}
