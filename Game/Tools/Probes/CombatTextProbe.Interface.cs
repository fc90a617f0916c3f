/*
 * Accepts a quest, demands the " · " separator in its first objective's description, and takes
 * pictures of the tracker and, if there is one, the quest window.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Quests;

namespace Harrowdeep.Tools.Probes;

/// A quest's line tells where it is done.
public sealed partial class CombatTextProbe
{
    const string Barnacles = "q_barnacles";

    IEnumerator<Wait> Quest()
    {
        Captain.Quest(QuestOp.Accept, Barnacles);
        yield return Wait.ForReal(1.5);
        // An unknown quest or one without objectives gives an empty line, which then fails the
        // requirement below.
        var line = QuestCatalog.Get(Barnacles)?.objectives is [var first, ..] ? QuestCatalog.Describe(first, 0) : "";
        Require(line.Contains(" · ", StringComparison.Ordinal));
        Note($"quest line '{line}'");
        yield return Wait.For(Snap("04_quest_tracker"));
        if (QuestUi.Instance.OrNull() is not { } window)
            yield break;
        window.Open();
        yield return Wait.For(Snap("05_quest_window", 0.8));
        window.Close();
    }
}
