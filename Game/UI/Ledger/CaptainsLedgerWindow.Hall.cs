/*
 * Draws the Hall of Fame page and fetches its rankings through ProfileClient. The `hall` fields
 * hold the current choice, and HallKey folds it into one string. A click changes those fields
 * through Turned, which rebuilds the window; HallCard then compares HallKey with `hallAsked` and
 * calls AskHall when they differ. The reply lands in `hall` or `hallError` and triggers another
 * rebuild, which finds the keys equal and draws the outcome instead of asking again. That is why
 * `hallAsked` must be set before the request leaves.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Ledger;

/// The Hall of Fame: who leads, by what and since when, and where one stands oneself.
public sealed partial class CaptainsLedgerWindow
{
    const int LongestSearch = 24;

    /// <summary>
    /// The Ids travel in the request and are compared with the period in the reply.
    /// </summary>
    static readonly (string Id, string Caption)[] HallPeriods = [("day", "Day"), ("week", "Week"), ("month", "Month"), ("all", "All time")];

    /// <summary>
    /// Looked up by category key; a key missing here shows an empty hint.
    /// </summary>
    static readonly Dictionary<string, string> categoryHints = new()
    {
        ["xp"] = "Experience earned",
        ["npc_sinks"] = "NPC ships sunk",
        ["player_sinks"] = "Other captains' ships sunk",
        ["monster_sinks"] = "Sea creatures defeated",
        ["boardings"] = "Ships taken by boarding",
        ["battle_points"] = "Not in the game yet",
        ["treasures"] = "Glitters collected at sea",
        ["sinkings"] = "Every ship you sent to the bottom",
        ["fleets"] = "Not in the game yet",
        ["espionage"] = "Not in the game yet",
        ["renown"] = "Renown earned (never lost)",
        ["boss_sinks"] = "Bosses, admirals and the Blackflame Corsair",
        ["damage"] = "Damage dealt to ships",
        ["quests"] = "Quests turned in",
        ["events"] = "Events won",
    };

    string hallCat = "xp",
        hallPeriod = "all",
        hallSearch = "",
        hallAsked = "";
    /// <summary>
    /// 0 stands for no particular page: a new category, period or side and "My place" send 0, while
    /// the arrows and a typed search send 1 or more.
    /// </summary>
    int hallPage;
    bool hallGuilds,
        hallDrop,
        hallBusy;
    /// <summary>
    /// Keeps the last page that arrived, even while a new question runs or fails, until a newer
    /// page replaces it or SwitchHall clears it.
    /// </summary>
    HallPage? hall;
    string? hallError;
    double hallAskedAt = -100;

    public HallPage? HallShown => hall;
    public HallRow? DebugHallMe => hall?.me;

    /// <summary>
    /// At the start this is "c|xp|all|0|". A new choice sent in the request has to join it, or
    /// changing that choice would neither ask again nor outdate a pending reply.
    /// </summary>
    internal string HallKey => $"{(hallGuilds ? "g" : "c")}|{hallCat}|{hallPeriod}|{hallPage}|{hallSearch}";

    /// <summary>
    /// Leaves hallSearch as it is. With the window closed, the fields just wait for the next build.
    /// </summary>
    public void DebugHall(string category, string period, bool guilds)
    {
        hallCat = category;
        hallPeriod = period;
        hallGuilds = guilds;
        hallPage = 0;
        if (IsOpen)
            Rebuild();
    }

    public void DebugHallDrop(bool open)
    {
        hallDrop = open;
        if (IsOpen)
            Rebuild();
    }

    /// Sends the question of the moment; an answer to an older one is dropped.
    void AskHall()
    {
        var key = HallKey;
        // The same question is not sent twice while it runs; a different one goes out at once,
        // without waiting for the first.
        if (hallBusy && hallAsked == key)
            return;
        hallAsked = key;
        hallBusy = true;
        hallError = null;
        hallAskedAt = Clock.Unscaled;
        Guard.Watch(Ask(), "Asking for the Hall of Fame");

        async Task Ask()
        {
            // The request is filled before the first wait, so the fields read here still match
            // `key`. The search text goes in `line` and the guild switch in `release`.
            var reply = await ProfileClient.Send(
                new ProfileRequest
                {
                    op = "hall",
                    token = ClientSession.Token,
                    hallCategory = hallCat,
                    hallPeriod = hallPeriod,
                    hallPage = hallPage,
                    line = hallSearch,
                    release = hallGuilds,
                },
                AskTimeoutMs
            );
            // An outdated reply leaves hallBusy alone, since the flag now belongs to the newer
            // question.
            if (!this || hallAsked != key)
                return;
            hallBusy = false;
            // A reply that is ok but yields no page counts as a failure. The earlier `hall` is
            // kept in that case.
            if (reply.ok && Json.Read<HallPage>(reply.state) is { } page)
                hall = page;
            else
                hallError = reply.error.Length > 0 ? Refusals.ForPlayers(reply.error) : "The Hall of Fame did not answer.";
            if (IsOpen && tab == Tab.Rank)
                Rebuild();
        }
    }

    void HallCard()
    {
        var card = Panel(content, 760, 640, 214, -8);
        Label(card, "Hall of Fame", Heading, 26, GoldHi, -208, 288, 300);
        Choice(card, "Captains", 160, 288, 130, !hallGuilds, () => SwitchHall(toGuilds: false));
        Choice(card, "Guilds", 300, 288, 130, hallGuilds, () => SwitchHall(toGuilds: true));
        // An unknown key gives -1, which Math.Max turns into the first category. Writing the id
        // back keeps HallKey on a category that exists.
        var number = Math.Max(0, Array.FindIndex(RankCatalog.HallCategories, one => one.Key == hallCat));
        var (id, caption, isLive) = RankCatalog.HallCategories[number];
        hallCat = id;
        Btn(card, L10n.T(caption) + "   ▼", 280, 38, -220, 236, () => Turned(() => hallDrop = !hallDrop), hallDrop, 17);
        Label(card, categoryHints.GetValueOrDefault(id, ""), Italic, 15, Muted, -220, 202, 280, TextPlace.Middle);
        for (var i = 0; i < HallPeriods.Length; i++)
        {
            var (period, name) = HallPeriods[i];
            Choice(card, name, 20 + 98 * i, 236, 92, hallPeriod == period, () => (hallPeriod, hallPage) = (period, 0));
        }
        Search(card);
        if (!isLive)
        {
            hallError = null; // nobody is asked again
            Note(
                card,
                L10n.T(caption) + L10n.T(": coming later — this part of the game is not in yet."),
                Italic,
                19,
                Muted,
                0,
                20,
                600,
                60
            );
            return;
        }
        // After a failure the keys are still equal, so a rebuild alone does not ask again;
        // changing the choice does.
        if (hallAsked != HallKey)
            AskHall();
        // Search text and page number are not compared, so the old rows stay up until the new ones
        // come. The captain or guild side is not compared either, so SwitchHall has to empty
        // `hall`.
        if (hall is { } page && page.category == hallCat && page.period == hallPeriod)
            Table(card, page, caption);
        else if (hallError != null)
            Note(card, L10n.T("The Hall of Fame did not answer: ") + L10n.T(hallError), Italic, 19, Bad, 0, 20, 640, 60);
        else
            Label(card, "Opening the Hall of Fame...", Italic, 19, Muted, 0, 20, 640, TextPlace.Middle);
    }

    void Turned(Action change)
    {
        // The change has to come before Rebuild, which draws from the fields it sets.
        change();
        Click();
        Rebuild();
    }

    void Choice(Rect card, string caption, float x, float y, float width, bool isChosen, Action choose)
    {
        var button = Btn(card, caption, width, 36, x, y, () => Turned(choose), isChosen, 15);
        if (!isChosen)
            Dull(button);
    }

    void SwitchHall(bool toGuilds)
    {
        if (hallGuilds == toGuilds)
            return;
        (hall, hallGuilds, hallPage) = (null, toGuilds, 0);
        // Outdates a reply still on its way. On a category that is not live no new question
        // follows the switch, so without this the rows of the other side would be stored after it.
        hallAsked = "";
    }

    void Search(Rect card)
    {
        Label(card, hallGuilds ? "Find a guild" : "Find a captain", Body, 16, Muted, -40, 196, 150, TextPlace.MiddleRight);
        Field(card, "HallSearch", hallSearch, hallGuilds ? "Name or tag…" : "Captain name…", LongestSearch, 220, 34, 150, 196, typed =>
        {
            // A typed name starts from page 1, and emptying the field returns to 0. Unchanged text
            // leaves the page number alone.
            if (typed != hallSearch)
                (hallSearch, hallPage) = (typed, typed.Length > 0 ? 1 : 0);
        });
        if (hallSearch.Length > 0)
            Btn(card, "Clear", 78, 32, 312, 196, () => Turned(() => (hallSearch, hallPage) = ("", 0)), size: 15);
    }

    void Table(Rect card, HallPage page, string caption)
    {
        // Captains are matched by the session's uid, guilds by the uid in the reply; an empty one
        // means no guild and marks no row.
        var mine = hallGuilds ? page.me.uid : ClientSession.Uid;
        Label(card, "#", Heading, 16, Muted, -320, 158, 60, TextPlace.Middle);
        Label(card, hallGuilds ? "Guild" : "Captain", Heading, 16, Muted, -60, 158, 340);
        Label(card, caption, Heading, 16, Muted, 225, 158, 200, TextPlace.MiddleRight);
        // The own row has a place of its own below the ten.
        for (var i = 0; i < page.rows.Length; i++)
            HallRowView(card, page.rows[i], 126 - 34 * i, page.rows[i].uid == mine && mine.Length > 0);
        if (page.rows.Length == 0)
            Note(
                card,
                hallSearch.Length > 0
                    ? L10n.F(
                        hallGuilds ? "Nothing named \"{0}\" in this ranking." : "No captain named \"{0}\" in this ranking.",
                        AsIs.Wrap(hallSearch)
                    )
                    : L10n.T(hallGuilds ? "No guild ranked here yet." : "Nobody ranked here yet: be the first."),
                Italic,
                18,
                Muted,
                0,
                40,
                640,
                60
            );
        // A position below 1 means unranked and brings a sentence. Otherwise the own row is added
        // at -222, unless it is already among the listed rows, the tenth of which sits at 126 - 34
        // * 9 = -180.
        if (page.me.position < 1)
            Label(
                card,
                !hallGuilds ? "You are not ranked in this period yet."
                    : mine.Length == 0 ? NoGuild
                    : "Your guild is not ranked in this period yet.",
                Italic,
                16,
                Muted,
                0,
                -222,
                680,
                TextPlace.Middle
            );
        else if (!Array.Exists(page.rows, row => row.uid == page.me.uid))
            HallRowView(card, page.me, -222, isMine: true);
        Paging(card, page);
    }

    /// <summary>
    /// Worked out at each use, so the text follows a changed key binding.
    /// </summary>
    static string NoGuild =>
        MobileControls.Active
            ? L10n.T("You are not in a guild.")
            : L10n.F("You are not in a guild: {0} opens the guild window.", KeyBindings.Label(Bind.Guild));

    /// <summary>
    /// Steps count from the page in the reply, since hallPage may be 0: with page 4 shown, "&gt;"
    /// asks for 5.
    /// </summary>
    void Paging(Rect card, HallPage page)
    {
        const float Y = -272;
        if (page.page > 1)
            Btn(card, "<", 48, 36, -190, Y, () => Turned(() => hallPage = Math.Max(1, page.page - 1)), size: 16);
        if (page.page < page.pages)
            Btn(card, ">", 48, 36, 150, Y, () => Turned(() => hallPage = Math.Min(page.pages, page.page + 1)), size: 16);
        Label(
            card,
            L10n.F("Page {0} / {1}  ·  {2:N0} ranked here", page.page, page.pages, page.total),
            Body,
            16,
            Foam,
            -20,
            Y,
            280,
            TextPlace.Middle
        );
        if (page.me.position > 0)
            Btn(card, "My place", 130, 36, 270, Y, () => Turned(() => (hallSearch, hallPage) = ("", 0)), size: 15);
    }

    void HallRowView(Rect card, HallRow row, float y, bool isMine)
    {
        var plate = Card(card, "Row_" + row.uid, 700, 32, 0, y, isMine ? new(1, 0.88f, 0.55f) : null);
        // Stripes follow the position in the ranking, not the place in the list: odd ones get 0.8,
        // even ones 0.55.
        if (!isMine)
            plate.Colour = plate.Colour.Faded(row.position % 2 == 1 ? 0.8f : 0.55f);
        plate.Radius = 8;
        var colour =
            row.position == 1 ? GoldHi
            : row.position <= 3 ? new Colour(0.9f, 0.9f, 0.95f)
            : Foam;
        Label(plate.Rect, $"{row.position}", Heading, 17, colour, -320, 0, 60, TextPlace.Middle);
        // For guilds `rank` carries the number of captains. For captains it is their own rank,
        // raised to at least 1 before medal and name are looked up.
        if (hallGuilds)
        {
            Label(plate.Rect, $"{row.rank}", Body, 15, Muted, -262, 0, 40, TextPlace.Middle);
            Tip(plate, row.rank == 1 ? L10n.T("1 captain") : L10n.F("{0} captains", row.rank));
        }
        else
        {
            var rank = Math.Max(1, row.rank);
            Tip(
                Img(plate.Rect, RankMedal.Get(rank), Colour.White, 28, 28, -262),
                $"<b>{L10n.T(RankCatalog.Name(rank))}</b>\n{L10n.F("rank {0} of {1}", rank, RankCatalog.MaxRank)}"
            );
        }
        Names(
            plate.Rect,
            isMine ? L10n.F(hallGuilds ? "{0}  (your guild)" : "{0}  (you)", row.name) : row.name,
            Heading,
            17,
            isMine ? GoldHi : colour,
            -60,
            0,
            340
        );
        Label(plate.Rect, Short(row.score), Heading, 17, colour, 225, 0, 200, TextPlace.MiddleRight);
    }

    void HallDropList()
    {
        // With 15 categories the back is 492 high. Its centre lies half of that below 206, so the
        // top edge stays just under the category button, whose lower edge is at 209, however long
        // the list grows. The extra 12 leaves a margin of 7 above the first entry and below the
        // last.
        var high = 32 * RankCatalog.HallCategories.Length + 12;
        var back = Fill(content, "HallDrop", new(0.08f, 0.06f, 0.05f), 280, high, -6, 206 - high / 2f);
        back.IsTarget = true;
        Framed(back);
        for (var i = 0; i < RankCatalog.HallCategories.Length; i++)
        {
            var (id, caption, isLive) = RankCatalog.HallCategories[i];
            var entry = Fill(
                back.Rect,
                "Category_" + id,
                id == hallCat ? new(1, 0.8f, 0.35f, 0.35f) : Colour.Clear,
                264,
                30,
                0,
                high / 2f - 22 - 32 * i
            );
            // `id` is declared inside the loop, so each entry picks its own category. One that is
            // not live can be chosen too and leads to the note in HallCard.
            entry.Object.Add<Button>().Clicked += () => Turned(() => (hallCat, hallPage, hallDrop) = (id, 0, false));
            Hover(entry.Rect, 1.02f);
            Label(
                entry.Rect,
                L10n.T(caption) + (isLive ? "" : $"   ({L10n.T("coming later")})"),
                Body,
                17,
                isLive ? Foam : Muted,
                0,
                0,
                240
            );
        }
    }
}
