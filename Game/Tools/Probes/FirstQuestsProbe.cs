/*
 * Tests across two runs of the program that quest progress and belongings survive the captain's
 * sudden end. The first run, Begin, arms the ship, sinks one of two prey, writes what he owns to
 * belongings.txt and dies. The second, GoOn, compares that text with a fresh count, sinks the
 * other ship and then tries to take one quest too many. Notices reach both runs through Hear,
 * which keeps the latest in told; Accept waits on it.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A new captain's first quests, earned with what his own purse buys. He dies after the first ship; the second run finds all
/// that he had, and goes on.
public sealed class FirstQuestsProbe : DuelProbe
{
    const string Guns = "q_guns",
        Hunt = "q_barnacles",
        Prey = "barnacle_lugger";

    string told = "",
        belongings = "";

    string MarkPath => Path.Combine(Folder, "belongings.txt");
    QuestState State => Captain.QuestStateNow;
    /// <summary>
    /// -1 means that the hunt is not among the active quests, which keeps it apart from a hunt with
    /// nothing sunk yet.
    /// </summary>
    int Sunk => State.active.Find(static quest => quest.id == Hunt)?.progress[0] ?? -1;

    protected override IEnumerator<Wait> Play()
    {
        ShipLoadout.LocalNotice += Hear;
        yield return Wait.ForReal(3);
        // The file alone chooses the run. Begin writes it last, so a run that stops earlier starts
        // from the beginning next time; to repeat the whole test, the file must be removed.
        yield return Wait.For(File.Exists(MarkPath) ? GoOn() : Begin());
    }

    /// <summary>
    /// LocalNotice belongs to the type and outlives this probe; without this it would go on calling
    /// a destroyed one.
    /// </summary>
    protected override void OnDestroy() => ShipLoadout.LocalNotice -= Hear;

    void Hear(string text, bool isGood) => told = text;

    IEnumerator<Wait> Begin()
    {
        yield return Wait.For(Accept(Guns));
        yield return Wait.For(BuyGuns());
        yield return MapTravel.Patiently(() => State.done.Contains(Guns), 5);
        Check(State.done.Contains(Guns), $"armed from his own purse, {Captain.Gold:N0} gold left, told \"{told}\"");
        yield return Wait.For(Accept(Hunt));
        yield return Wait.For(SinkOne());
        yield return MapTravel.Patiently(() => Sunk == 1, 5);
        Check(Sunk == 1, $"{Sunk} of 2 sunk");
        yield return Wait.For(Snap("01_one_sunk", 2));
        // Must come before the write, since it is Count that fills belongings.
        yield return Wait.For(Count());
        AtomicFile.Write(MarkPath, belongings);
        FinishAndDie();
    }

    IEnumerator<Wait> GoOn()
    {
        yield return Wait.For(Count());
        var had = File.ReadAllText(MarkPath);
        // Whole texts are compared, so a change in one number, or in the order of the guns, fails
        // the check.
        Check(belongings == had, $"came back with {belongings}, had {had}");
        yield return Wait.For(SinkOne());
        yield return MapTravel.Patiently(() => State.done.Contains(Hunt), 5);
        Check(State.done.Contains(Hunt), $"second one sunk, told \"{told}\"");
        yield return Wait.For(Snap("02_hunt_done", 0.5));

        // One quest more than may be open at once, so the last must be refused. The check below
        // names the number 3 in its text: it passes only with MaxActive at 3 and at least four
        // quests left to take.
        QuestDef[] more =
        [
            .. QuestCatalog.ForLevel(1).Where(quest => !quest.test && !State.done.Contains(quest.id)).Take(QuestCatalog.MaxActive + 1),
        ];
        foreach (var quest in more)
            yield return Wait.For(Accept(quest.id));
        Check(
            State.active.Count == QuestCatalog.MaxActive && told == "You already have 3 quests: finish or abandon one.",
            $"{State.active.Count} quests open, one more: \"{told}\""
        );
        yield return Wait.For(Snap("03_refused", 0.5));
        Finish();
    }

    IEnumerator<Wait> Accept(string quest)
    {
        // An old notice would end the wait below at once, before the answer to this request.
        told = "";
        Captain.Quest(QuestOp.Accept, quest);
        yield return MapTravel.Patiently(() => told != "", 8);
        yield return Wait.ForReal(1);
    }

    IEnumerator<Wait> SinkOne()
    {
        yield return Wait.For(Seek(() => Nearest(static npc => npc.Type?.id == Prey)));
        // Looked up anew, because Seek hands nothing back. Without a lugger nothing is fired, and
        // the caller's check on the quest shows it.
        if (Nearest(static npc => npc.Type?.id == Prey) is not { } lugger)
            yield break;
        Park(lugger, 0.6f * Battery.RangeMeters);
        yield return Wait.ForReal(1);
        yield return Wait.For(Volley(lugger, 0));
    }

    /// What he owns and has done, as the sea server tells it.
    IEnumerator<Wait> Count()
    {
        var old = CaptainProfile.LastSnapshot;
        Captain.RequestSnapshotServerRpc();
        // Waits for a snapshot other than the one held before the request. After 10 seconds it
        // takes what there is, or an empty profile if none ever came.
        yield return MapTravel.Patiently(() => CaptainProfile.LastSnapshot != old, 10);
        var p = CaptainProfile.LastSnapshot ?? new ProfileData();
        var guns = string.Join(", ", p.cannons.Select(static stack => $"{stack.equipped}/{stack.owned} {stack.type}"));
        belongings = $"{p.gold} gold, {p.pearls} pearls, {p.xp} XP, {p.goldDecks} deck, guns {guns}, quests {p.questsDone}, {Hunt} {Sunk}";
    }
}
