/*
 * Tries the cauldron and the joining of map pieces through the same window and captain a player
 * uses. Play brings the ship into the haven and grants the flasks, Feed throws there and expects
 * gifts, FeedFromAfar repeats one throw far away and expects a refusal, and JoinPieces counts
 * pieces before and after a gift. The window must be opened before the first Throw, which works
 * through it, and stays open until both feedings are done.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Throws Mojo Flasks into the Cauldron of Aruba: gifts come out beside it, and nowhere else. Five pieces make a bonus map.
public sealed class CauldronProbe : Probe
{
    const int Granted = 200,
        KrakenMap = 11;

    ShipLoadout loadout = null!;
    CauldronWindow window = null!;

    /// <summary>
    /// The UTC time in the name keeps the pictures of one run from replacing those of another.
    /// </summary>
    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss}_cauldron_{name}.png";

    /// <summary>
    /// Entries marked Unlimited are left out, as gifts could not show in their number.
    /// </summary>
    int Items => LoadoutCatalog.All.Where(static entry => !entry.Unlimited).Sum(entry => loadout.Count(entry.Index));

    bool IsInHaven() => CauldronCatalog.InHaven(Ship.Position, SeaWorld.ZoneAt(Ship.Position)?.code);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        loadout = Ship.Get<ShipLoadout>()!;
        Motor.DevTeleport(CauldronCatalog.HavenCentre + new Vector3(-25, 0.3f, 0), Quaternion.Identity);
        yield return Wait.ForReal(2.5);
        // The place is polled rather than assumed, since the teleport may take time to show;
        // everything after it depends on being in the haven.
        yield return MapTravel.Patiently(IsInHaven, 5);
        Note($"spawn in haven={IsInHaven()}");
        Require(IsInHaven());
        yield return Wait.For(Snap("00_pier"));
        Captain.DevGrantMojo(Granted);
        yield return MapTravel.Patiently(() => Captain.Mojo >= Granted, 5);
        CauldronWindow.Open();
        window = CauldronWindow.Instance!;
        yield return Wait.For(Snap("01_open", 1));
        Interface.Press("CauldronWindowCanvas//Btn_Amount");
        yield return Wait.For(Snap("01_amounts", 0.4));
        yield return Wait.For(Feed());
        yield return Wait.For(FeedFromAfar());
        window.Hide();
        yield return Wait.For(JoinPieces());
        ActionBarHud.DebugOpenMenu(LoadoutCategory.BonusMap);
        yield return Wait.For(Snap("06_bonus_menu_pieces", 0.8));
        Finish();
    }

    IEnumerator<Wait> Feed()
    {
        var (mojo, items) = (Captain.Mojo, Items);
        yield return Wait.For(Throw(1));
        yield return Wait.For(Snap("02_throw_1", 0.6));
        // Read before the big throw, which changes the window's tally.
        var first = window.LootKinds;
        yield return Wait.For(Throw(100));
        yield return Wait.For(Snap("03_throw_100", 1.2));
        Note(
            $"after 1: {first} kind; after 101 flasks: {window.LootKinds} kinds, loot total {window.LootTotal}, mojo {mojo} -> {Captain.Mojo}, item stock {items} -> {Items}"
        );
        // One throw must have brought something already. The stock of items need not grow, because
        // gifts can be of other kinds; then the window's tally is the proof.
        Require(Captain.Mojo < mojo && first > 0 && (Items > items || window.LootKinds > 0));
        if (Interface.Find("CauldronWindowCanvas//Btn_Saba") is { } saba)
            Interface.Click(saba);
        yield return Wait.For(Snap("04_saba_tab", 0.4));
    }

    IEnumerator<Wait> FeedFromAfar()
    {
        // The window stays open during the move, so it is the distance that is tested and not a
        // closed window.
        Motor.DevTeleport(new Vector3(300, 0.3f, 250), Quaternion.Identity);
        yield return Wait.ForReal(2.5);
        yield return MapTravel.Patiently(() => !IsInHaven(), 5);
        var mojo = Captain.Mojo;
        yield return Wait.For(Throw(1));
        yield return Wait.For(Snap("05_outside_haven", 0.5));
        Note($"outside haven: refused={Captain.Mojo == mojo} ('{window.StatusText}')");
        // A refusal shows in the flasks: not one may be missing after the throw.
        Require(Captain.Mojo == mojo);
    }

    IEnumerator<Wait> Throw(int flasks)
    {
        window.Choose(flasks);
        window.StartRitual();
        // Brewing must be over before the tally or the flasks are read, or the numbers would be
        // those from before the throw.
        yield return MapTravel.Patiently(() => !window.IsBrewing, 6);
    }

    IEnumerator<Wait> JoinPieces()
    {
        var map = BonusMaps.ByItem(KrakenMap)!;
        (int Pieces, int Maps) Held() => (BonusMaps.PiecesHeld(CaptainProfile.LastSnapshot, map), loadout.Count(KrakenMap));
        var before = Held();
        // Tops up to four, one short of a map: a captain with 1 gets 3, and one with 4 gets
        // nothing.
        if (before.Pieces < 4)
            Captain.DevGiveMapPieces(KrakenMap, 4 - before.Pieces);
        yield return Wait.ForReal(1.5);
        var partly = Held();
        Captain.DevGiveMapPieces(KrakenMap, 3);
        yield return Wait.ForReal(1.5);
        var after = Held();
        Note(
            $"map pieces: {before.Pieces} -> {partly.Pieces}/5 (maps {before.Maps} -> {partly.Maps}) -> +3 -> {after.Pieces}/5, maps {after.Maps}"
        );
        // Four pieces must not join yet. Then 4 + 3 = 7, of which five become one map and 2 are
        // left.
        Require(partly == (4, before.Maps) && after == (2, partly.Maps + 1));
    }
}
