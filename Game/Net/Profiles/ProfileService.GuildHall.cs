/*
 * Answers one page of the guild ranking for a category and period. GuildHall takes the whole table
 * from GuildRows, which reuses it for 5 seconds, and only then applies the search and cuts out the
 * page, so positions are those of the full table. RankGuilds makes a table from the members'
 * totals and the living guilds.
 */
using Harrowdeep.UI;

namespace Harrowdeep.Net.Profiles;

/// The guilds' table of the Hall of Fame: what their members have achieved together.
public sealed partial class ProfileService
{
    const double GuildHallShownFor = 5;

    /// A table as it was at a moment, best first.
    sealed record GuildBoard(double Since, Lazy<HallRow[]> Rows);

    readonly Dictionary<(string Category, string Period), GuildBoard> guildBoards = [];

    ProfileResponse GuildHall(string uid, string category, string period, int page, int perPage, string search)
    {
        var all = GuildRows(category, period);
        var own = GuildOf(uid)?.id ?? "";
        var me = Array.Find(all, row => row.uid == own) ?? new HallRow { uid = own };
        var isFound = LanguageCase.Search(search.Trim());
        var rows = Array.FindAll(all, row => isFound(row.name));
        // Rounded up: 41 rows at 20 a page give 60 / 20 = 3; no rows give 19 / 20 = 0, raised to
        // 1. perPage must be at least 1.
        var pages = Math.Max(1, (rows.Length + perPage - 1) / perPage);
        // A page below 1 asks for the one with the captain's own guild: position 41 at 20 a page
        // gives 40 / 20 + 1 = 3.
        if (page < 1)
            page = me.position < 1 ? 1 : (me.position - 1) / perPage + 1;
        page = Math.Min(page, pages);
        var answer = new HallPage
        {
            category = category,
            period = period,
            page = page,
            pages = pages,
            total = rows.Length,
            rows = [.. rows.Skip(perPage * (page - 1)).Take(perPage)],
            me = me,
        };
        return new ProfileResponse
        {
            ok = true,
            uid = uid,
            name = "guilds",
            state = Json.Write(answer),
        };
    }

    /// Summed once for all who come within some seconds, and outside every lock that a save needs.
    HallRow[] GuildRows(string category, string period)
    {
        GuildBoard? board;
        lock (guildBoards)
        {
            var now = Clock.Real;
            if (!guildBoards.TryGetValue((category, period), out board) || now - board.Since >= GuildHallShownFor)
            {
                // Stale boards of other pairs go too, or they would stay until asked for again.
                // Remove leaves the enumeration valid; adding would not, so the new board is
                // placed after the loop.
                foreach (var (key, old) in guildBoards)
                    if (now - old.Since >= GuildHallShownFor)
                        guildBoards.Remove(key);
                guildBoards[(category, period)] = board = new GuildBoard(now, new Lazy<HallRow[]>(() => RankGuilds(category, period)));
            }
        }
        // The first caller computes while others who want this board wait for the result. If the
        // ranking throws, they get the same exception until the board is stale.
        return board.Rows.Value;
    }

    /// Of two equal guilds the older stands higher.
    HallRow[] RankGuilds(string category, string period)
    {
        var totals = hall.Totals(category, period);
        var ranked = LivingGuilds()
            .Select(guild => (Guild: guild, Score: guild.members.Sum(member => totals.GetValueOrDefault(member.uid).Score)))
            .Where(row => row.Score > 0)
            .OrderByDescending(row => row.Score)
            .ThenBy(row => row.Guild.created);
        // Positions run on through ties: two guilds with 300 each become 1 and 2. Here rank
        // carries the number of members, not a place.
        return
        [
            .. ranked.Select(
                (row, i) =>
                    new HallRow
                    {
                        position = i + 1,
                        uid = row.Guild.id,
                        name = $"[{row.Guild.tag}] {row.Guild.name}",
                        score = row.Score,
                        rank = row.Guild.members.Count,
                    }
            ),
        ];
    }
}
