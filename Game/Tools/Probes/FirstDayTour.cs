/*
 * Plays through the first quest steps by the same interface buttons and keys that a player has,
 * and films the way. Play sails to the tavern, asks for rumours until the quest giver is named,
 * sails to that giver, accepts the hunt and sails to where its prey lives. Each leg goes through
 * Sail, which takes pictures until the goal is reached or time runs out. A failed check does not
 * skip the later steps here, and each of them builds on the state that the one before left.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A film of a new captain's first day, sailed without any help: ashore at the tavern, to the giver whom its keeper names, and to where the
/// first quest is done.
public sealed class FirstDayTour : Probe
{
    const double FrameEvery = 4,
        LongestLeg = 150; // seconds
    const float There = 45;
    const string Hunt = "q_barnacles";

    int frame;

    /// <summary>
    /// The running number puts the pictures in the order taken and keeps the repeated names of one
    /// leg apart: 01_first_view.png, then 02_to_the_tavern.png, 03_to_the_tavern.png.
    /// </summary>
    protected override string PictureName(string name) => $"{++frame:00}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(Snap("first_view", 3));
        yield return Wait.For(Sail("to_the_tavern", TavernCatalog.BerthPos, () => TavernCatalog.AtBerth(Ship.Position)));
        yield return Wait.For(Snap("at_the_berth", 2));
        KeyBindings.TapTalk();
        yield return Wait.For(Snap("ashore", 1));
        var giver = QuestCatalog.GiverFor(1)!;
        // Looks before it presses, so a rumour that already names the giver costs no press. It
        // gives up after as many presses as there are rumours. The giver's first word is enough,
        // since a rumour need not give the full name.
        for (var i = 0; i < TavernCatalog.Rumours.Length && !Rumour.Contains(giver.name.Split(' ')[0]); i++)
        {
            Interface.Press("TavernUiCanvas//Btn_Rumour");
            yield return Wait.ForReal(0.2);
        }
        Check(Rumour.Contains(giver.name.Split(' ')[0]), $"heard of {giver.name}");
        yield return Wait.For(Snap("a_rumour", 0.5));
        Interface.Press("TavernUiCanvas//Btn_CastOff");
        yield return Wait.For(Snap("cast_off", 1));

        _ = SeaWorld.WorldPos(giver.map, giver.x, giver.z, out var home);
        yield return Wait.For(Sail("to_the_giver", home, static () => QuestMarkers.TalkHere));
        yield return Wait.For(Snap("at_the_giver", 1));
        KeyBindings.TapTalk();
        yield return Wait.For(Snap("quests", 1));
        Check(QuestUi.DialogOpen, "has quests");
        Interface.Press("QuestUiCanvas//Quest_" + Hunt);
        yield return Wait.For(Snap("a_hunt", 0.5));
        Interface.Press("QuestUiCanvas//Btn_Accept");
        yield return MapTravel.Patiently(() => Captain.QuestStateNow.active.Count > 0, 5);
        Check(Captain.QuestStateNow.active.Count > 0, "took one");
        yield return Wait.For(Snap("accepted", 1));
        QuestUi.Instance!.Close();
        yield return Wait.For(Snap("what_to_do", 1));

        // The hunting ground is not written down here: it is the first shoal in Sea1 whose type is
        // the target of the hunt's first objective. First throws if no region has such a shoal.
        var prey = QuestCatalog.Get(Hunt)!.objectives[0].target;
        var (zone, shoal) = NpcCatalog
            .Sea1.SelectMany(static region => region.Value.Select(line => (region.Key, line)))
            .First(one => one.line.type == prey);
        _ = SeaWorld.WorldPos(zone, shoal.center.X, shoal.center.Z, out var grounds);
        // Both places are flattened, so height does not count towards the 45.
        yield return Wait.For(Sail("to_the_hunt", grounds, () => Vector3.Distance(Flat(Ship.Position), Flat(grounds)) < There));
        yield return Wait.For(Snap("where_it_is_done", 1));
        Finish();
    }

    /// <summary>
    /// Empty while the tavern window is not found, so that a search for a name simply fails.
    /// </summary>
    static string Rumour => Interface.Find("TavernUiCanvas/Window") is { } band ? Interface.TextOf(band) : "";

    /// As far as the water goes, with a picture now and then.
    IEnumerator<Wait> Sail(string name, Vector3 to, Func<bool> isThere)
    {
        Motor.SailTo(to);
        var until = Clock.Unscaled + LongestLeg;
        // The time limit is looked at only between pictures, so a leg can outlast 150 seconds by
        // one wait and one picture. Arrival ends the wait early, and one more picture then shows
        // it.
        while (!isThere() && Clock.Unscaled < until)
        {
            yield return MapTravel.Patiently(isThere, FrameEvery);
            yield return Wait.For(Snap(name));
        }
        Motor.Stop();
        Check(isThere(), $"sailed {name.Replace('_', ' ')}");
    }
}
