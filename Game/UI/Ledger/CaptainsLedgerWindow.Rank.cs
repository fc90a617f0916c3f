/*
 * Shows the captain's standing at the last ranking, what his points are made of and what would
 * raise them. AskRank fetches a RankInfo from the server and keeps it together with the hour and
 * rank it belongs to; BuildRank draws with what is at hand, and an arriving answer asks for a
 * redraw. Until then the rank is worked out from the profile. TickRank repeats the check, so a new
 * hour, a changed rank or a failed request leads to another ask. The points and factors come from
 * the server and are only displayed here.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The captain's rank as the last ranking worked it out, and how to climb.
public sealed partial class CaptainsLedgerWindow
{
    const int AskTimeoutMs = 6000;
    /// <summary>
    /// Seconds between two tries, for the rank as well as for a hall request that failed.
    /// </summary>
    const double AsksAgainAfter = 5,
        RankingTakes = 20; // seconds of an hour until its ranking is there, at most

    RankInfo? rankInfo;
    (DateTime, int) rankInfoOf;
    /// <summary>
    /// Bars a second request while one is on its way, even if that one takes longer than the pause
    /// between tries.
    /// </summary>
    bool isAskingRank;
    /// <summary>
    /// Starts far enough back that the first ask passes the five-second pause.
    /// </summary>
    double rankAskedAt = -100;

    public RankInfo? DebugRankInfo => rankInfo;

    /// <summary>
    /// Clearing the time along with the answer lets the redrawn page ask at once, unless a request
    /// is still under way.
    /// </summary>
    public void DebugRankRefresh()
    {
        (rankInfo, rankAskedAt) = (null, -100);
        if (IsOpen)
            Rebuild();
    }

    void BuildRank(ProfileData p)
    {
        // Comes first but does not wait: the cards below are drawn with the old answer or none,
        // and a new one brings its own redraw.
        AskRank();
        RankCard(p);
        HallCard();
        if (hallDrop && !hallGuilds)
            HallDropList();
    }

    /// An answer holds for the hour of its ranking, and as long as the captain keeps that rank: admins may rank between the hours.
    void TickRank()
    {
        AskRank();
        if (hallError != null && Clock.Unscaled - hallAskedAt > AsksAgainAfter)
            AskHall();
    }

    void ForgetRank()
    {
        (rankInfo, rankAskedAt) = (null, -100);
        (hall, hallAsked) = (null, "");
    }

    void AskRank()
    {
        // Three reasons to stay quiet: a request is under way, the last began under five seconds
        // ago, or the answer held still fits the present hour and rank. After a failure the time
        // has moved on but the answer has not, so the next try follows after the pause.
        if (isAskingRank || Clock.Unscaled - rankAskedAt < AsksAgainAfter || rankInfo != null && rankInfoOf == Ranking())
            return;
        (isAskingRank, rankAskedAt) = (true, Clock.Unscaled);
        Guard.Watch(Ask(), "Asking for the rank");

        async Task Ask()
        {
            // Both are taken before the wait. The uid lets an answer for an earlier login be
            // dropped, and the ranking marks the hour in which it was asked: if the hour turns
            // meanwhile, the stored mark no longer matches and AskRank asks again.
            var (uid, ranking) = (ClientSession.Uid, Ranking());
            var reply = await ProfileClient.Send(new ProfileRequest { op = "rank_me", token = ClientSession.Token }, AskTimeoutMs);
            // Cleared before the checks, so that an answer turned down below does not block the
            // next try.
            isAskingRank = false;
            // The window may have been destroyed during the wait, hence the test of `this`.
            if (!this || uid != ClientSession.Uid || !reply.ok || Json.Read<RankInfo>(reply.state) is not { } info)
                return;
            (rankInfo, rankInfoOf) = (info, ranking);
            if (IsOpen && tab == Tab.Rank)
                Rebuild();
        }
    }

    /// <summary>
    /// The mark that tells whether an answer is still current. The hour turns 20 seconds late, to
    /// give the ranking time to finish: 14:00:10 UTC still counts as 13:00, and 14:00:20 as 14:00.
    /// The rank is 0 while there is no local captain.
    /// </summary>
    static (DateTime, int) Ranking() =>
        (HourOf(NetSession.Current.Utc.AddSeconds(-RankingTakes)), CaptainProfile.Local.OrNull()?.Rank ?? 0);

    static DateTime HourOf(DateTime time) => time.Date.AddHours(time.Hour);

    void RankCard(ProfileData p)
    {
        var card = Panel(content, 420, 640, -392, -8);
        // The server's rank goes first; without an answer, or when it says unranked, the profile's
        // own rank is shown.
        var rank = rankInfo is { rank: > 0 } ? rankInfo.rank : RankCatalog.RankOf(p);
        Label(card, "You are", Heading, 20, Foam, 0, 298, 300, TextPlace.Middle);
        Halo(card, new(1, 0.8f, 0.4f, 0.3f), 240, 190, 0, 228);
        Img(card, RankMedal.Get(rank), Colour.White, 116, 116, 0, 228);
        // At either end of the ladder the neighbour is 0 or MaxRank + 1; SideRank turns these into
        // a short note.
        SideRank(card, rank - 1, -146, rankInfo, "<b>{0}</b> (rank {1}, below yours)");
        SideRank(card, rank + 1, 146, rankInfo, "<b>{0}</b> (rank {1}, above yours)");
        Label(card, RankCatalog.Name(rank), Heading, 27, GoldHi, 0, 150, 400, TextPlace.Middle);
        if (rankInfo is { } info)
            Standing(card, info, rank);
        else
            Label(card, "Reading today's ranking...", Italic, 17, Muted, 0, 122, 390, TextPlace.Middle);

        // A profile without a highest rank yet is shown with rank 1, and without a date as long as
        // none is recorded.
        var highest = Math.Max(1, p.highestRank);
        Img(card, RankMedal.Get(highest), Colour.White, 40, 40, -174, -196);
        var when = p.highestRankUnix >= 1 ? "  ·  " + Day(p.highestRankUnix, "d MMM yyyy") : "";
        Label(card, L10n.F("Highest rank: {0}", L10n.T(RankCatalog.Name(highest))) + when, Heading, 15, Foam, 24, -177, 344);
        Note(card, Promotions(p), Body, 15, Muted, 24, -207, 344, 38, TextPlace.MiddleLeft);
        Note(card, "Today's rank can fall if others pass you; your highest rank is kept.", Italic, 15, Muted, 0, -246, 390, 36);
        Label(card, NextRunText(), Heading, 15, Foam, 0, -284, 390, TextPlace.Middle);
    }

    void Standing(Rect card, RankInfo info, int rank)
    {
        // Place 30 of 2,000 gives the top 1.5 %. The share never goes below 0.1, and it is 100
        // when the place or the number of captains is missing.
        var top = info.captains < 1 || info.position < 1 ? 100 : Math.Max(0.1, 100.0 * info.position / info.captains);
        var place =
            info.rank < 1
                ? L10n.T("Not ranked yet: you join at the next ranking")
                : L10n.F(
                    "Rank {0} of {1}  ·  #{2:N0} of {3:N0}  ·  top {4:0.#} %",
                    rank,
                    RankCatalog.MaxRank,
                    info.position,
                    info.captains,
                    top
                );
        Label(card, place, Body, 16, Foam, 0, 122, 396, TextPlace.Middle);
        // Ranks that nobody held are passed over, so this may lie several ranks higher. The gap
        // named below is one point beyond its cutoff: with 500 needed and 480 held it says 21, and
        // it never says less than 1.
        var next = NextHeld(info, rank);
        Note(
            card,
            rank >= RankCatalog.MaxRank ? L10n.T("You hold the single highest rank on the seas.")
                : next < 1 ? L10n.T("Nobody held a higher rank at the last ranking.")
                : L10n.F(
                    "At the last ranking, {0} needed {1:N0} points: {2:N0} more than you.",
                    L10n.T(RankCatalog.Name(next)),
                    info.cutoffs[next],
                    Math.Max(1, info.cutoffs[next] - info.points + 1)
                ),
            Body,
            15,
            Muted,
            0,
            94,
            390,
            36
        );
        Factors(card, info);
        Label(card, "How to climb", Heading, 17, GoldHi, 0, -92, 380);
        var y = -114f;
        foreach (var tip in ClimbTips(info).Take(3))
        {
            Label(card, "· " + tip, Body, 15, Foam, 0, y, 384);
            y -= 21;
        }
    }

    /// <summary>
    /// The formulas are only texts for the tips, and the values are taken from the answer as they
    /// are. If the server's reckoning changes, these texts and the weights in ClimbTips have to
    /// follow.
    /// </summary>
    void Factors(Rect card, RankInfo info)
    {
        var plate = Fill(card, "Factors", new(0.05f, 0.04f, 0.03f, 0.55f), 396, 154, 0, -2).Rect;
        (string Letter, string Name, string Value, string Formula, string Facts)[] lines =
        [
            (
                "A",
                L10n.T("Experience & renown"),
                $"{info.a:0.#}",
                "A = ((XP + elite points) ÷ 1 000 + renown ÷ 10) ÷ 2",
                L10n.F("XP {0:N0} · elite points {1:N0} · renown {2:N0}", info.xp, info.elp, info.renown)
            ),
            (
                "B",
                L10n.T("Level & this week"),
                $"{info.b:0.#}",
                "B = level + elite level + events won this week + (renown grade ÷ 5)",
                L10n.F(
                    "level {0} · elite level {1} · events this week {2} of 30 · renown grade {3}",
                    info.level,
                    info.eliteLevel,
                    info.eventsWeek,
                    info.renownGrade
                )
            ),
            (
                "C",
                L10n.T("Fresh play"),
                $"{info.c:0.#}",
                "C = 3 − diminishing returns",
                L10n.T("No diminishing returns in this game yet: always 3.")
            ),
            (
                "D",
                L10n.T("Fair play"),
                $"{info.d:0.##}",
                "D = 1 − 0.05 × scars",
                L10n.F("scars {0} (admin penalties for botting or cheating)", info.scars)
            ),
            (
                "E",
                L10n.F(info.streak == 1 ? "Login streak ({0} day)" : "Login streak ({0} days)", info.streak),
                $"{info.e:0.#}",
                "E = login streak ÷ 10",
                L10n.T("Log in every UTC day; a missed day starts again at 1 (at most 30).")
            ),
        ];
        for (var i = 0; i < lines.Length; i++)
        {
            var (letter, name, value, formula, facts) = lines[i];
            // The five rows stand at 60, 39, 18, -3 and -24, which leaves -48 for the sum below.
            // The clear strip is there to carry the tip for its whole row.
            var strip = Fill(plate, "Factor_" + letter, Colour.Clear, 384, 21, 0, 60 - 21 * i);
            Tip(strip, $"<b>{L10n.T(formula)}</b>\n{facts}");
            Label(strip.Rect, letter, Heading, 16, GoldHi, -178, 0, 20, TextPlace.Middle);
            Label(strip.Rect, name, Body, 15, Foam, -30, 0, 260);
            Label(strip.Rect, value, Heading, 16, Foam, 146, 0, 80, TextPlace.MiddleRight);
        }
        // The product is not worked out here: the points come from the answer, and the factors
        // beside them are rounded, hence the ≈.
        Label(
            plate,
            L10n.F(
                "Rank points  {0:0.#} × {1:0.#} × {2:0.#} × {3:0.##} × {4:0.#} ≈ {5:N0}",
                info.a,
                info.b,
                info.c,
                info.d,
                info.e,
                info.points
            ),
            Heading,
            16,
            GoldHi,
            0,
            -48,
            384,
            TextPlace.Middle
        );
        Label(plate, "hover a line for the formula", Italic, 15, Muted, 0, -66, 384, TextPlace.Middle);
    }

    /// <summary>
    /// Draws one neighbour's medal. `told` is the phrase for its tip and takes the name as {0} and
    /// the rank as {1}.
    /// </summary>
    static void SideRank(Rect card, int rank, float x, RankInfo? info, string told)
    {
        if (rank < 1 || rank > RankCatalog.MaxRank)
        {
            Note(card, rank < 1 ? "No rank is lower" : "The highest rank", Italic, 15, rank < 1 ? Muted : GoldHi, x, 228, 110, 40);
            return;
        }
        // Cutoffs are indexed by the rank itself. Without an answer, or where the array ends
        // before this rank, it counts as 0 and the label leaves the points out.
        var points = info != null && rank < info.cutoffs.Length ? info.cutoffs[rank] : 0;
        var medal = Img(card, RankMedal.Get(rank), Colour.White.Faded(0.75f), 58, 58, x, 242);
        Note(card, RankCatalog.Name(rank), Body, 15, Foam, x, 198, 122, 32);
        Label(
            card,
            points >= 1 ? L10n.F("rank {0} · {1:N0} pts", rank, points) : L10n.F("rank {0}", rank),
            Body,
            15,
            Muted,
            x,
            176,
            122,
            TextPlace.Middle
        );
        Tip(
            medal,
            L10n.F(told, L10n.T(RankCatalog.Name(rank)), rank)
                + "\n"
                + (
                    rank == RankCatalog.MaxRank
                        ? L10n.T("Held by one captain only.")
                        : L10n.F("About {0:0.##} % of captains.", RankCatalog.SharePct[Math.Min(rank, 30)])
                )
                + "\n"
                + (
                    points >= 1
                        ? L10n.F("At the last ranking it took {0:N0} points.", points)
                        : L10n.T("Nobody held it at the last ranking.")
                )
        );
    }

    /// <summary>
    /// Finds the nearest higher rank with a cutoff of at least 1, or 0 if there is none: from rank
    /// 6, with 0 at rank 7 and 500 at rank 8, it returns 8.
    /// </summary>
    internal static int NextHeld(RankInfo info, int rank)
    {
        for (var next = rank + 1; next <= RankCatalog.MaxRank && next < info.cutoffs.Length; next++)
            if (info.cutoffs[next] >= 1)
                return next;
        return 0;
    }

    /// What helps most comes first.
    internal static IEnumerable<string> ClimbTips(RankInfo info)
    {
        // The weight is mostly the share by which one step raises the points. They are a product,
        // so adding 1 to a factor f raises them by 1 / f.
        List<(double Weight, string Text)> tips = [];
        if (info.streak < 30)
        {
            // The login factor is the streak divided by 10, so one more day adds 1 / streak: 25 %
            // at a streak of 4. At 0 that would divide by zero, and a fixed 10 stands in for it.
            var gain = info.streak < 1 ? 10 : 1.0 / info.streak;
            tips.Add((gain, L10n.F("Log in every day: streak {0} of 30, each day +{1:0} % points", info.streak, 100 * gain)));
        }
        // One event won adds 1 to B, so at B = 20 it is worth 5 %. A B of 0 has to be kept out of
        // the division.
        if (info.eventsWeek < 30 && info.b > 0)
            tips.Add((1 / info.b, L10n.F("Win events this week ({0} of 30): each +{1:0} % points", info.eventsWeek, 100 / info.b)));
        // By A's formula 20 renown adds 20 ÷ 10 ÷ 2 = 1, which is 2 % at A = 50. This tip is added
        // in every case, so the list is never empty.
        tips.Add(
            info.a > 0
                ? (1 / info.a, L10n.F("Sink ships, finish quests: 20 renown = +{0:0.#} % points", 100 / info.a))
                : (1, L10n.T("Sink ships and finish quests: renown starts your points"))
        );
        // A level adds as much to B as an event does, but half the weight places this tip behind
        // the one for events.
        if (info.b > 0 && (info.level < QuestCatalog.MaxLevel || info.eliteLevel < EconomyCatalog.MaxEliteLevel))
            tips.Add((0.5 / info.b, L10n.F("Level up and gain elite levels: each +{0:0} % points", 100 / info.b)));
        // The small fixed weight puts scars behind any tip worth more than 1 %; as the card takes
        // only three tips, this one may be left out.
        if (info.scars > 0)
            tips.Add((0.01, L10n.F("Scars cost {0} % of your points", 5 * info.scars)));
        return tips.OrderByDescending(static tip => tip.Weight).Select(static tip => tip.Text);
    }

    static string Promotions(ProfileData p)
    {
        // Newest first. Three steps are named and the rest only counted, so five promotions end in
        // (+2).
        var steps = p.rankHistory.OrderByDescending(static step => step.atUnix).ToArray();
        if (steps.Length == 0)
            return L10n.T("No promotions yet.");
        var told = string.Join(
            " · ",
            steps.Take(3).Select(static step => $"{L10n.T(RankCatalog.Name(step.rank))} {Day(step.atUnix, "d MMM")}")
        );
        return L10n.F("Promoted: {0}", told) + (steps.Length > 3 ? $" (+{steps.Length - 3})" : "");
    }

    /// <summary>
    /// Turns Unix seconds into the player's local day, unlike the ranking times, which are told in
    /// UTC.
    /// </summary>
    internal static string Day(long unix, string format) => Day(DateTimeOffset.FromUnixTimeSeconds(unix).LocalDateTime, format);

    /// With the month's short name in the player's language.
    static string Day(DateTime day, string format)
    {
        // The month has to be formatted with the same culture as the whole date, or Replace would
        // not find it there to translate.
        var month = day.ToString("MMM", NumberStyle.Culture);
        return day.ToString(format, NumberStyle.Culture).Replace(month, L10n.T(month));
    }

    static string NextRunText()
    {
        var now = NetSession.Current.Utc;
        // Adding to the full hour carries over midnight: at 23:40 the next ranking is at 00:00, in
        // 20 minutes. Seconds are dropped, so 14:59:30 reads as 0 min.
        var next = HourOf(now).AddHours(1);
        return L10n.F("Next ranking in {0} min ({1} UTC)", (next - now).Minutes, next.ToString("HH:mm", NumberStyle.Culture));
    }
}
