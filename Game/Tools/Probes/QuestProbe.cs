/*
 * Takes a level-1 captain through his quests by sending orders through Captain.Quest and polling
 * State until each order shows. The region beyond the gate is visited twice, before the quests and
 * after the level test, and the zone under the ship tells whether it let him in. Most steps leave
 * a flag or a count behind, and the last Finish weighs these together, so a step that fails does
 * not stop the later ones. Complete and Until do the polling for single quests, Visit does the
 * jumps.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Quests;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A new captain's road from level 1 to level 2: its quests, its test, and the gate that opens behind it.
public sealed class QuestProbe : Probe
{
    /// <summary>
    /// When SeaWorld does not know this region, both visits are skipped, isHeld and isOpen stay
    /// false and the probe fails.
    /// </summary>
    const string Beyond = "palmshade";

    /// <summary>
    /// Fetched anew at each use, so the polling conditions see what has arrived since the order was
    /// sent.
    /// </summary>
    QuestState State => Captain.QuestStateNow;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        if (QuestUi.Instance.OrNull() is not { } window)
        {
            Finish(false, "no ship or quest window");
            yield break;
        }
        yield return Wait.ForReal(3);
        // The run itself raises the captain's level, so the same captain cannot be used for a
        // second run.
        if (Captain.Level != 1)
        {
            Finish(false, $"needs a fresh level-1 captain (this one is level {Captain.Level})");
            yield break;
        }
        // The test is kept out of this list because it is accepted on its own, after the others
        // are done.
        QuestDef[] quests = [.. QuestCatalog.ForLevel(1).Where(static quest => !quest.test)];
        window.Open();
        yield return Wait.For(Snap("01_quest_window", 0.8));
        Captain.Quest(QuestOp.Accept, quests[0].id);
        yield return MapTravel.Patiently(() => IsActive(quests[0]), 5);
        var isAccepted = IsActive(quests[0]);
        window.Select(quests[0].id);
        yield return Wait.For(Snap("02_quest_accepted", 0.6));
        window.Close();

        var region = SeaWorld.Get(Beyond);
        var isHeld = false;
        if (region != null)
        {
            yield return Wait.For(Visit(region.offset));
            // No zone at all also counts as held, since null differs from the region's code.
            isHeld = SeaWorld.ZoneAt(Ship.Position)?.code != region.code;
            yield return Wait.For(Snap("03_gate_closed", 0.2));
        }

        var done = 0;
        foreach (var quest in quests)
        {
            yield return Wait.For(Complete(quest));
            // Complete gives up without a word when its time is over, so the state is asked here
            // and an unfinished quest is just not counted.
            if (State.done.Contains(quest.id))
                done++;
        }
        var test = QuestCatalog.TestFor(1)!;
        Captain.Quest(QuestOp.Accept, test.id);
        yield return MapTravel.Patiently(() => IsActive(test), 4);
        var isTested = IsActive(test);
        Captain.Quest(QuestOp.DevComplete, test.id);
        yield return MapTravel.Patiently(() => Captain.Level >= 2, 6);
        // The wait ends at level 2 or above, but the verdict wants exactly 2: a jump to level 3
        // would fail.
        var hasLevelled = Captain.Level == 2;
        yield return Wait.For(Snap("03b_level_up", 0.5));
        window.Open();
        yield return Wait.For(Snap("04_level_2_quests", 0.8));
        window.Close();

        var isOpen = false;
        if (region != null && hasLevelled)
        {
            yield return Wait.For(Visit(region.offset + new Vector3(-400, 0, 0)));
            isOpen = SeaWorld.ZoneAt(Ship.Position)?.code == region.code;
            yield return Wait.For(Snap("05_in_palmshade", 0.2));
        }
        // These orders fill the tracker for the pictures and have no part in the verdict. The
        // pause keeps them below the rate that the sea takes.
        foreach (var quest in QuestCatalog.ForLevel(2).Where(static quest => !quest.test).Take(3))
        {
            Captain.Quest(QuestOp.Accept, quest.id);
            yield return Wait.ForReal(0.6);
        }
        yield return Wait.For(Snap("06_tracker_three_quests", 1.5));
        if (CaptainsLedgerWindow.Instance.OrNull() is { } ledger)
        {
            ledger.Open(CaptainsLedgerWindow.Tab.Foundry);
            yield return Wait.For(Snap("07_shop_over_tracker", 1.5));
            ledger.Close();
        }
        Finish(
            isAccepted && isHeld && isTested && hasLevelled && isOpen && done == QuestCatalog.PerLevel,
            $"accepted {isAccepted}; gate held at level 1 {isHeld}; level-1 quests done {done}/10; Pirate Test opened {isTested}; level 1 -> {Captain.Level} {hasLevelled}; 2-1 open after {isOpen}"
        );
    }

    bool IsActive(QuestDef quest) => State.active.Exists(one => one.id == quest.id);

    IEnumerator<Wait> Complete(QuestDef quest)
    {
        // The first quest is already active from the opening step and must not be accepted a
        // second time.
        if (!IsActive(quest))
            Captain.Quest(QuestOp.Accept, quest.id);
        yield return Wait.For(Until(() => IsActive(quest)));
        Captain.Quest(QuestOp.DevComplete, quest.id);
        yield return Wait.For(Until(() => State.done.Contains(quest.id)));
    }

    /// Looks only now and then: the sea takes four such orders a second.
    static IEnumerator<Wait> Until(Func<bool> isSo)
    {
        // The first pass waits even if the condition already holds, which keeps two orders at
        // least 0.25 s apart. A condition that is true from the start costs one wait; one that
        // never comes true ends after 20 * 0.25 = 5 s.
        for (var looks = 0; looks < 20 && (looks == 0 || !isSo()); looks++)
            yield return Wait.ForReal(0.25);
    }

    IEnumerator<Wait> Visit(Vector3 place)
    {
        Motor.DevTeleport(place, Quaternion.Identity);
        yield return Wait.ForReal(2.5);
    }
}
