/*
 * Plays through the Jolly Roger event with one ship, step by step, and records a check and
 * pictures for what happens. Play runs each step as an iterator to its end before the next begins,
 * and the order matters because later steps use up what earlier ones earned. The chest that
 * Freedom must yield is the one opened from the hold, and the keys bought for it also open a
 * floating chest and leave one for the end of the day. CountKeys listens to ship notices meanwhile
 * and fills keysFound, which the two openings need for their sums.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Events;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The sea's holiday in its home waters: Lion Chests, Freedom, Freedom II, a wreck, keys, quests, and the end of the day.
public sealed partial class JollyRogerDayProbe : HuntProbe
{
    const string Home = "emerald",
        HomeCode = "1-1",
        Flare = "flare";
    const int ChestsInAMap = 25,
        Bought = 3, // one for each chest, and one to keep
        Orders = 10,
        Volleys = 8;
    /// <summary>
    /// The chart is 1200 wide with cells of 20, so it has 60 columns and 60 rows, counted from the
    /// corner of least X and greatest Z.
    /// </summary>
    const float HalfMap = 600,
        CellSize = 20,
        WrecksApart = 300;
    /// <summary>
    /// A lower bound on the gain: a purse of 10,000 pearls must hold at least 259,999 after the
    /// sinking.
    /// </summary>
    const long LeastPearls = 249_999;

    /// <summary>
    /// Set back to 0 just before each opening, so that a sum never includes keys from an earlier
    /// chest.
    /// </summary>
    int keysFound; // in chests

    protected override string Run => "jolly";
    protected override string EventId => JollyRogerDay.EventId;

    /// <summary>
    /// Falls back to the origin when the catalog has no such map.
    /// </summary>
    static Vector3 HomeCentre => SeaWorld.Get(Home)?.offset ?? default;

    int Keys => Held(LionChests.KeyId);
    int Chests => Held(LionChests.Id);

    int Held(string item) => Loadout.Count(LoadoutCatalog.IndexOf(item));

    void Use(string item) => Loadout.Use(LoadoutCatalog.IndexOf(item));

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        ShipLoadout.LocalNotice += CountKeys;
        yield return Wait.For(Begin("jolly on " + HomeCode));
        // The wait can run out without the cell having appeared, which is why the check below asks
        // again.
        yield return MapTravel.Patiently(static () => TryCell(Zone, "Freedom", out _), 20);
        Check(IsTold && TryCell(Zone, "Freedom", out _), $"day card '{Zone}'");
        yield return Wait.For(Snap("01_day_card", 3));
        yield return Wait.For(MeetChest());

        yield return Wait.For(SailTo(JollyRogerDay.FreedomId, "Freedom"));
        // Fight and Sink both need this ship, so the run ends here without her. A missing Freedom
        // II is only a failed check, as no later step depends on her.
        if (Find(JollyRogerDay.FreedomId) is not { } freedom)
        {
            Finish(false, $"{Notes}no Freedom in {HomeCode}");
            yield break;
        }
        yield return Wait.For(Fight(freedom));
        yield return Wait.For(Sink(freedom));

        yield return Wait.For(SailTo(JollyRogerDay.Freedom2Id, "Freedom II"));
        if (Find(JollyRogerDay.Freedom2Id) is { } second)
            yield return Wait.For(Board(second));
        else
            Check(false, $"Freedom II in {HomeCode}");

        yield return Wait.For(Salvage());
        yield return Wait.For(OpenFromHold());
        yield return Wait.For(OpenAfloat());
        yield return Wait.For(EndDay());
        ShipLoadout.LocalNotice -= CountKeys;
        Finish();
    }

    [GeneratedRegex(@"(\d+) x Lion Key")]
    private static partial Regex KeyFound { get; }

    /// A chest can hold keys itself.
    void CountKeys(string notice, bool isGood)
    {
        // Adds up every match in the notice, so "Lion Chest: 2 x Lion Key" adds 2. Notices with
        // another beginning are passed over, even if they name keys.
        if (notice.StartsWith("Lion Chest: ", StringComparison.Ordinal))
            keysFound += KeyFound.Matches(notice).Sum(static found => int.Parse(found.Groups[1].Value, CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Evaluated anew at each use, so a wait that counts these sees chests come and go. It takes in
    /// other maps too; NearestChest narrows it to the current one.
    /// </summary>
    static IEnumerable<GlitterSpot> Afloats => SeaGlitters.Live.Values.Where(static spot => spot.kind == GlitterKind.LionChest);

    /// <summary>
    /// The cast to a nullable spot makes an empty sequence give null, where a plain FirstOrDefault
    /// could give a blank spot that looks real.
    /// </summary>
    GlitterSpot? NearestChest() =>
        Afloats
            .Where(static spot => MapIsolation.InCurrentMap(At(spot)))
            .OrderBy(spot => spot.FarSquared(Ship.Position))
            .Select(static spot => (GlitterSpot?)spot)
            .FirstOrDefault();

    static Vector3 At(GlitterSpot spot) => new(spot.x, 0, spot.z);

    static bool IsThere(GlitterSpot spot) => SeaGlitters.Live.ContainsKey(spot.id);

    /// <summary>
    /// Shows that a chest stays afloat under a captain without a key. With a key in the hold the
    /// test would prove nothing, so it is skipped then, `stays` remains false and the check fails.
    /// </summary>
    IEnumerator<Wait> MeetChest()
    {
        yield return MapTravel.Patiently(static () => Afloats.Count() >= ChestsInAMap, 15);
        var (count, stays) = (Afloats.Count(), false);
        if (NearestChest() is { } chest && Keys == 0)
        {
            // She lies 16 off on the X axis with her bow towards the chest for the picture, and
            // only then moves on top of it.
            Motor.DevTeleport(At(chest) + 16 * Vector3.UnitX, Turn.Along(-Vector3.UnitX));
            Look(16);
            yield return Wait.For(Snap("01b_lion_chest_afloat", 3));
            Motor.DevTeleport(At(chest), Quaternion.Identity);
            yield return Wait.ForReal(2.5);
            stays = IsThere(chest);
        }
        Check(
            count >= ChestsInAMap && stays,
            $"Lion Chests afloat {count} ({HomeCode} and the other maps this client hears), no key: the chest stays {stays}"
        );
    }

    /// To the cell that the card names, if she isn't in sight.
    IEnumerator<Wait> SailTo(string kind, string label)
    {
        if (Find(kind))
            yield break;
        if (TryCell(Zone, label, out var place))
            Motor.DevTeleport(place, Quaternion.Identity);
        // Runs even if the card named no cell and she was not moved. The outcome is only noted
        // here; Play looks for the ship again and decides.
        yield return MapTravel.Patiently(() => Find(kind), 10);
        Note($"{label} found from the card's cell: {(bool)Find(kind)}");
    }

    /// "Freedom 1-1 · 03 AC": the middle of that cell of the sea chart.
    static bool TryCell(string zone, string label, out Vector3 place)
    {
        // The map code must follow the label directly, so "Freedom" does not match the line of
        // "Freedom II". Multiline lets the match start at any line of the card.
        var found = Regex.Match(zone, $@"^{label} {HomeCode} · (\d\d) ([A-C])([A-Z])", RegexOptions.Multiline);
        place = default;
        if (!found.Success)
            return false;
        var column = int.Parse(found.Groups[1].Value, CultureInfo.InvariantCulture);
        // Two letters count in base 26, so AC is row 2 and BA is row 26. For "03 AC" the place is
        // X = 3.5 * 20 - 600 = -530 and Z = 600 - 2.5 * 20 = 550, relative to the map's centre.
        var row = 26 * (found.Groups[2].Value[0] - 'A') + found.Groups[3].Value[0] - 'A';
        place = HomeCentre + new Vector3((column + 0.5f) * CellSize - HalfMap, 0, HalfMap - (row + 0.5f) * CellSize);
        return true;
    }

    IEnumerator<Wait> Fight(ShipHullHealth freedom)
    {
        Captain.DevGiveItem(Flare, 400);
        // The gift has to arrive in the loadout before Flare can be chosen.
        yield return MapTravel.Patiently(() => Held(Flare) >= 400, 10);
        Use(Flare);
        yield return Wait.ForReal(0.6);
        yield return Wait.For(Beset(freedom, 30, 1.5));
        // Read after she has been beset, so that only damage from here on counts. A loss no
        // greater than Blow neither ends the volleys nor passes the check.
        var whole = freedom.Hp;
        for (var i = 0; i < Volleys && freedom.Hp >= whole - Blow; i++)
        {
            Battery.Fire();
            if (i == 0)
            {
                // Only the first volley gets this picture, shortly after its damage shows or after
                // the wait has run out.
                yield return MapTravel.Patiently(() => freedom.Hp < whole - Blow, 2);
                yield return Wait.For(0.2);
                yield return Wait.For(Snap("02a_volley_in_flight"));
            }
            yield return Wait.ForReal(2.5);
        }
        Check(freedom.Hp < whole - Blow, $"Freedom {freedom.MaxHp:0} hull, Flare volleys: {whole - freedom.Hp:0} damage");
        yield return Wait.For(Snap("02_freedom_fight"));
    }

    IEnumerator<Wait> Sink(ShipHullHealth freedom)
    {
        // Taken before the first hit, since the prize is judged by the difference. Crystals and
        // chests need only rise, while pearls have a least amount.
        var (before, chests) = (Purse, Chests);
        yield return Wait.For(HitDown(JollyRogerDay.FreedomId, freedom));
        yield return Wait.For(WinDesign("ev_unity"));
        var now = Purse;
        Check(
            now.Crystals > before.Crystals && now.Pearls >= before.Pearls + LeastPearls && Chests > chests,
            $"Freedom sunk: crystals {before.Crystals} -> {now.Crystals}, pearls {before.Pearls} -> {now.Pearls}, Lion Chests {chests} -> {Chests}"
        );
        Check(
            Captain.Design == "ev_unity" && EventHud.LastAnnouncement.Contains("wins the Unity", StringComparison.Ordinal),
            $"Last Shot design: sailing '{Captain.Design}', announced '{EventHud.LastAnnouncement}'"
        );
        yield return Wait.For(Snap("02b_design_won"));
    }

    /// Whether they win is the crews' luck.
    IEnumerator<Wait> Board(ShipHullHealth ship)
    {
        // The limit of 8% of her full hull is there because she must still be afloat to be
        // boarded. For a hull of 50,000 that is 4,000. The later HitDown has no such limit.
        yield return Wait.For(HitDown(JollyRogerDay.Freedom2Id, ship, 0.08f * ship.MaxHp));
        yield return Wait.ForReal(2);
        yield return Wait.For(Beset(ship, 16, 1.5));
        yield return Wait.For(Snap("03_freedom2"));
        var crystals = Captain.Crystals;
        Loadout.Board();
        yield return MapTravel.Patiently(() => Loadout.BoardCooldownLeft > 0, 5);
        // The running cooldown is the proof that the boarding took place. It is kept at once, as
        // it may run down during the pause. Crystals only choose the wording, so a repelled crew
        // passes too.
        var isBoarded = Loadout.BoardCooldownLeft > 0;
        yield return Wait.ForReal(2);
        Check(
            isBoarded,
            $"Freedom II boarded: {(Captain.Crystals > crystals ? "won (+crystals, Commonwealth Officer)" : "repelled (no prize: allowed)")}"
        );
        yield return Wait.For(HitDown(JollyRogerDay.Freedom2Id, ship));
        yield return Wait.ForReal(2.5);
    }

    IEnumerator<Wait> Salvage()
    {
        // Searches the map from point to point, 300 apart, until a wreck can be found. The test
        // stands at the head of the loop, so what shows up at the last point is caught by the
        // lookup after it.
        foreach (var place in GridOf(HomeCentre, WrecksApart))
        {
            if (Find(JollyRogerDay.WreckId))
                break;
            Motor.DevTeleport(place, Quaternion.Identity);
            yield return Wait.ForReal(3);
        }
        if (Find(JollyRogerDay.WreckId) is not { } wreck)
        {
            Check(false, $"a wreck in {HomeCode}");
            yield break;
        }
        yield return Wait.For(Beset(wreck, 22, 1.5));
        yield return Wait.For(Snap("04_wreck"));
        // A tuple of flares, scatter charges, chests and crystals, compared by value: a change in
        // one of the four is enough to count as loot.
        var before = Loot;
        Captain.DevHitNearest(JollyRogerDay.WreckId, 1000);
        // Loot and quest progress may arrive at different times, so the wait asks for both before
        // either is checked.
        yield return MapTravel.Patiently(() => Loot != before && Progress(1) > 0, 10);
        Check(Loot != before, "wreck sunk: she had loot");
        Check(
            Captain.QuestStateNow.jrOn && Progress(1) > 0,
            $"Salvage Rights {Progress(1)}/{JollyQuests.All[1].Target}, Freedom's Wake {Progress(0)}/{JollyQuests.All[0].Target}"
        );
        yield return Wait.For(Snap("05_quest_tracker", 1));
    }

    (int, int, int, long) Loot => (Held(Flare), Held("scatter_charge"), Chests, Captain.Crystals);

    int Progress(int quest) => JollyQuests.At(Captain.QuestStateNow.jrProgress, quest);

    IEnumerator<Wait> OpenFromHold()
    {
        var keys = Keys;
        // Nobody trades until the fight is some seconds past.
        for (var i = 0; i < Orders && Keys == keys; i++)
        {
            // An order may be refused, so it is repeated up to ten times while the key count is
            // unchanged.
            Captain.Shop(ShopOp.BuyItem, LionChests.KeyId, 0, Bought);
            // The order must be answered, and its keys given time to arrive, before another goes
            // out. Two that both succeeded would bring six keys and fail the exact check for
            // three.
            yield return MapTravel.Patiently(() => Captain.UnansweredOrders == 0, 10);
            yield return MapTravel.Patiently(() => Keys != keys, 3);
        }
        Check(Keys == keys + Bought, $"Black Market Lion Keys {keys} -> {Keys}");

        (keys, keysFound) = (Keys, 0);
        var chests = Chests;
        Use(LionChests.Id);
        yield return MapTravel.Patiently(() => Chests < chests, 10);
        // Gives the notice and the new key count time to come in after the chest has gone.
        yield return Wait.ForReal(1);
        // One key is spent and those found are added: with 3 keys and 2 found, 3 - 1 + 2 = 4 must
        // be left.
        Check(
            Chests == chests - 1 && Keys == keys - 1 + keysFound,
            $"Lion Chest opened (chests {chests} -> {Chests}, keys {keys} -> {Keys}, found {keysFound})"
        );
        yield return Wait.For(Snap("06_chest_opened"));
    }

    IEnumerator<Wait> OpenAfloat()
    {
        (var keys, keysFound) = (Keys, 0);
        var isOpened = false;
        if (NearestChest() is { } chest && keys > 0)
        {
            // No order is given: lying on the chest with a key is what opens it.
            Motor.DevTeleport(At(chest), Quaternion.Identity);
            yield return MapTravel.Patiently(() => !IsThere(chest), 10);
            yield return Wait.ForReal(1);
            // The chest's absence alone would not show that this captain opened it, so the keys
            // must add up as well.
            isOpened = !IsThere(chest) && Keys == keys - 1 + keysFound;
        }
        Check(isOpened, $"floating Lion Chest opened with a key (keys {keys} -> {Keys}, found {keysFound})");
        yield return Wait.For(Snap("06b_floating_chest_opened"));
    }

    IEnumerator<Wait> EndDay()
    {
        var keys = Keys;
        Command("jolly off");
        yield return MapTravel.Patiently(() => !AreShipsThere && !Afloats.Any() && !Captain.QuestStateNow.jrOn, 15);
        // At least one key must be left, or "kept" would be true of an empty hold. The third key
        // bought serves for this.
        Check(
            !AreShipsThere && !Afloats.Any() && !Captain.QuestStateNow.jrOn && keys > 0 && Keys == keys,
            $"day over: ships and wrecks gone {!AreShipsThere}, Lion Chests left {Afloats.Count()}, event quests closed {!Captain.QuestStateNow.jrOn}, Lion Keys kept {Keys}"
        );
        yield return Wait.For(Snap("07_day_over"));
        Command("jolly auto");
        yield return Wait.ForReal(1);
    }

    bool AreShipsThere => Find(JollyRogerDay.Freedom2Id) || Find(JollyRogerDay.WreckId);
}
