/*
 * Grants a captain known amounts of renown and experience, has the ranking made, and checks that
 * the ledger's rank page and Hall of Fame show them. The order matters: grants first, then the
 * ranking run, then the ledger, with waits between them. The pictures of the other boards are
 * taken without a check.
 */
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// A ranking that was just made is what the rank page and the Hall of Fame show.
public sealed partial class EscapeItemsProbe
{
    const int Renown = 500,
        Experience = 5_000_000;

    IEnumerator<Wait> RankCheck(IReadOnlyList<string> values)
    {
        // The grants come on top of what the captain already has, so the checks below ask for at
        // least these amounts and not for equal ones.
        Captain.DevRenown(Renown);
        Captain.DevGrant(Experience, 0, 0, 0, 0);
        yield return Wait.For(18);
        Captain.DevRankRun();
        yield return Wait.For(19);
        if (Instance.OrNull() is not { } ledger)
        {
            Finish(false, "no ledger");
            yield break;
        }
        ledger.Open(Tab.Rank);
        ledger.DebugRankRefresh();
        ledger.DebugHall("renown", "week", false);
        // Both answers arrive in their own time: up to 24 looks half a second apart, 12 s in all.
        // If one is still missing, its pattern below fails on null.
        for (var looks = 0; looks < 24 && (ledger.DebugRankInfo == null || ledger.DebugHallMe == null); looks++)
            yield return Wait.For(0.5);
        yield return Wait.For(0.5);
        yield return Wait.For(Shot("rank_page_daily"));
        var (info, mine) = (ledger.DebugRankInfo, ledger.DebugHallMe);
        // The page must also agree with the rank that the captain himself carries.
        Require(info is { rank: >= 1, points: >= 1, e: > 0, c: 3, captains: >= 1 } && Captain.Rank == info.rank);
        Note(
            $"daily rank {info?.rank} #{info?.position} of {info?.captains}, points {info?.points} (A {info?.a:0.#} B {info?.b:0.#} C {info?.c} D {info?.d} E {info?.e}), ship rank {Captain.Rank}"
        );
        Require(mine is { position: >= 1, score: >= Renown });
        Note($"hall renown/week: position {mine?.position}, score {mine?.score}");

        ledger.DebugHall("xp", "all", false);
        yield return Wait.For(3);
        // The variable still holds the renown row, so it is read anew once the other board has had
        // time to load.
        mine = ledger.DebugHallMe;
        yield return Wait.For(Shot("rank_page_xp_all"));
        Require(mine is { score: >= Experience });
        Note($"hall xp/all: position {mine?.position}, score {mine?.score:N0}");
        ledger.DebugHallDrop(true);
        yield return Wait.For(1);
        yield return Wait.For(Shot("rank_page_dropdown"));
        ledger.DebugHallDrop(false);
        ledger.DebugHall("npc_sinks", "all", false);
        yield return Wait.For(2);
        yield return Wait.For(Shot("rank_page_npc_all"));
        ledger.DebugHall("renown", "all", true);
        yield return Wait.For(1);
        yield return Wait.For(Shot("rank_page_guilds"));
        ledger.Close();
        Finish();
    }
}
