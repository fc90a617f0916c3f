/*
 * Draws the islands tab from the snapshot in GuildIslands.Live and sends the tower orders of a
 * guild that holds an island. BuildIslands keeps the snapshot it draws in islandsShown;
 * WatchIslands compares the two and calls TakeNews once they differ. The left card picks an island
 * by its place in the list, and the right card shows that island's state, its towers, and its
 * besiegers or its history. A press on a tower's button goes from OfferWorks to OrderWork and out
 * through GuildIslands, not through Call, so the busy flag of the other guild orders does not hold
 * it back.
 */
using Harrowdeep.Events;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Guilds;

/// The guild islands, as the sea server has told last. Whoever holds one orders its towers here; the guild's treasury pays.
public sealed partial class GuildWindow
{
    const int IslandsTab = 3;
    const float LineStep = 22,
        LineHeight = 30;
    const int MostGuilds = 6,
        MostHistory = 5;
    const float Scratch = 0.5f; // of a hull: nothing to repair

    static readonly Colour siegeRed = new(1, 0.55f, 0.45f);

    readonly Pace islandOrders = new(2);
    (string Island, string Stand) ordered;
    IsleMessage? islandsShown;
    /// <summary>
    /// An index into the snapshot's list, not an island's id, so it has meaning only together with
    /// islandsShown.
    /// </summary>
    int island;

    /// The islands change by themselves.
    void WatchIslands()
    {
        // While the player types nothing is taken, but islandsShown stays as it was, so the
        // difference is still there to be found once the typing ends.
        if (InGuild && tab.Number == IslandsTab && islandsShown != GuildIslands.Live && !KeyBindings.Typing)
            TakeNews();
    }

    void BuildIslands()
    {
        // Set before the early return below, so that a missing or empty snapshot counts as shown
        // too and WatchIslands does not ask for it again and again.
        islandsShown = GuildIslands.Live;
        var list = Card(body, "Islands", 0, 0, 0.3f, 1);
        Head(list, "Islands", TextPlace.Middle);
        if (islandsShown is not { islands: { Count: > 0 } islands })
        {
            var none = UiKit.Note(
                list,
                "No island news yet: sail out to sea.",
                LoginChrome.Body,
                19,
                Muted,
                new(240, 60),
                TextPlace.UpperCentre
            );
            none.Rect.Tie(0.5f, 1, new(0, -80));
            return;
        }
        // A new snapshot may hold fewer islands than the last one. The list has at least one entry
        // here, which keeps the upper bound at 0 or more; Math.Clamp throws when it lies below the
        // lower one.
        island = Math.Clamp(island, 0, islands.Count - 1);
        for (var i = 0; i < islands.Count; i++)
            IslandFace(list, islands[i], i);
        var held = islands.Count(one => one.ownerGuildId == Guild.id);
        UiKit
            .Text(list, $"Your guild holds {held} island(s).", LoginChrome.Italic, 18, Muted, new(250, 26), TextPlace.Middle)
            .Rect.Pin(0.5f, 0, new(0, 24));
        // Times are reckoned from the snapshot's own clock, so the durations on the card stand
        // still until it is built again from a newer snapshot.
        BuildIsland(Card(body, "Island", 0.31f, 0, 1, 1), islands[island], islandsShown.now);
    }

    void IslandFace(SceneObject list, IsleState of, int number)
    {
        const float Height = 58;
        var isChosen = number == island;
        var row = Row(list, "Island_" + of.id, Height, () => ChooseIsland(number), isChosen);
        row.Rect!.Size = new(list.Rect!.Width - 20, Height);
        // Rows are placed by hand, 58 + 6 = 64 apart: the first at -52, the second at -116, the
        // third at -180.
        row.Rect.Tie(0.5f, 1, new(0, -52 - number * (Height + 6)));
        var width = row.Rect.Width - 24;
        UiKit.Words(row, of.name, LoginChrome.Heading, 19, isChosen ? Gold : Body, new(width, 26)).Rect.Tie(0, 0.5f, new(12, 12));
        var owner = of.ownerTag.Length > 0 ? AsIs.Wrap($"[{of.ownerTag}]") : "Unclaimed";
        UiKit.Text(row, $"{of.map}  ·  {owner}", LoginChrome.Body, 18, Muted, new(width, 24)).Rect.Tie(0, 0.5f, new(12, -12));
    }

    void ChooseIsland(int number)
    {
        island = number;
        Rebuild();
    }

    void BuildIsland(SceneObject card, IsleState of, long now)
    {
        // Room kept free above and below the tower list. Without the treasury line the list begins
        // 24 higher, at 110.
        const float Top = 134,
            Bottom = 60;
        Head(card, $"{AsIs.Wrap(of.name)}  ·  {of.map}  ·  {GuildWords.Cap(of.biome)}");
        Told(StateOf(of, now), LoginChrome.Strong, 19, of.siege ? siegeRed : Body, -52);
        // A siege closes the works even to the owner: prices, treasury and buttons all hang on
        // this flag.
        var isOurs = of.IsHeld && of.ownerGuildId == Guild.id && !of.siege;
        if (isOurs)
        {
            // The first level of the first tower type stands for the price of a new tower. The
            // pattern also covers a list without types or levels, where the price stays blank
            // instead of an index failing.
            var price = GuildIslands.TowerTypes is [{ levels: [var first, ..] }, ..] ? GuildIslands.CostText(first.cost) : "";
            Told($"New tower: {price} from the guild treasury", LoginChrome.Strong, 17, Gold, -78);
            Told($"Treasury: {Guild.gold:N0} gold · {Guild.pearls:N0} pearls", LoginChrome.Body, 17, Muted, -102);
        }
        else
            Told(of.IsHeld ? "Towers" : "Garrison towers: sink them all to take the island", LoginChrome.Strong, 17, Gold, -78);

        var list = List(card, "Stands of " + of.id, Bottom, isOurs ? Top : Top - 24);
        foreach (var tower in of.towers)
            StandRow(list, of, tower, now, isOurs);
        var title = Rect.Make("Title", list, new(list.Rect!.Width, LineHeight)).Object;
        Word(title, of.siege ? "Siege: damage by guild" : "Recent history", 6, 500, Gold, LoginChrome.Strong);
        if (of.siege)
            ListBesiegers(list, of);
        else
            ListHistory(list, of);

        const string Rule =
            "Sink every tower to take an island: the guild with the most damage wins it, with empty sockets, and builds its own towers from the guild treasury.";
        UiKit
            .Note(card, Rule, LoginChrome.Italic, 17, Muted, new(card.Rect!.Width - 36, 46), TextPlace.MiddleLeft)
            .Rect.Tie(0, 0, new(18, 8));

        void Told(string text, Font font, float size, Colour colour, float y) =>
            UiKit.Text(card, text, font, size, colour, new(card.Rect!.Width - 36, 26)).Rect.Tie(0, 1, new(18, y));
    }

    /// <summary>
    /// Siege outranks everything else, then an empty tag means unclaimed. protectedUntil has two
    /// readings: on an unclaimed island it is when the garrison returns, on a held one when
    /// protection ends. A time equal to now counts as over.
    /// </summary>
    static string StateOf(IsleState of, long now)
    {
        if (of.siege)
            return "Under siege";
        var left = TimeTo(of.protectedUntil, now);
        if (of.ownerTag.Length == 0)
            return now < of.protectedUntil ? $"Unclaimed · the garrison returns in {left}" : "Unclaimed · held by a level-1 garrison";
        var tag = AsIs.Wrap(of.ownerTag);
        return now < of.protectedUntil ? $"Held by [{tag}] · protected for {left}" : $"Held by [{tag}]";
    }

    /// What stands there, how sound it is, and what the captain's guild can have done to it.
    void StandRow(SceneObject list, IsleState of, IsleTowerState tower, long now, bool isOurs)
    {
        const float Left = 12,
            Kind = 106;
        var type = GuildIslands.TowerTypes.FirstOrDefault(type => type.id == tower.role);
        // Levels are counted from 1 but indexed from 0, so levels[tower.level] is the one after
        // the present: a tower at level 1 of 3 gets levels[1], while at level 3 the test 3 < 3
        // fails and there is no next. An unknown type makes the comparison with null false, which
        // also gives null.
        var next = isOurs && tower is { Built: true, Busy: false } && tower.level < type?.levels.Count ? type.levels[tower.level] : null;
        // The row grows with its lines: 18 + 22 = 40 for an empty socket, 62 for a built tower, 84
        // when a next level's price is added.
        var lines = (tower.Built ? 2 : 1) + (next != null ? 1 : 0);
        var row = Row(list, tower.slot, 18 + lines * LineStep);
        // The order of the cases counts: a first build (1) is named before Built is asked, and a
        // negative level reads as "ordering..." only where nothing stands.
        var kind =
            tower.buildingLevel == 1 ? GuildWords.Cap(tower.role)
            : tower.Built ? $"{GuildWords.Cap(tower.role)} · level {tower.level}"
            : tower.buildingLevel < 0 ? "ordering..."
            : "empty socket";
        Say(GuildWords.Sockets(tower.slot), Left, 0, LoginChrome.Strong, Muted, Kind - Left - 6);
        Say(kind, Kind, 0, LoginChrome.Strong, tower.Built ? Body : Muted);
        if (tower.buildingLevel == 1)
            Say($"under construction · {TimeTo(tower.buildEndsAt, now)}", Kind, 1, LoginChrome.Body, Muted);
        else if (tower.Built)
        {
            // A maximum of 0 gives an empty bar instead of a division by zero, and the clamp keeps
            // odd hull values from overrunning the bar.
            var share = tower.maxHp > 0 ? Math.Clamp(tower.hp / tower.maxHp, 0, 1) : 0;
            var bar = new HudBar("Hull", row, HudBar.OfHull(share), new(Kind - Left - 12, 10)) { Amount = share };
            bar.Rect.Tie(0, 1, new(Left, -16 - LineStep));
            // Narrower when OfferWorks will put buttons at the right end of the same row.
            Say(HullOf(tower, share, now), Kind, 1, LoginChrome.Body, Muted, isOurs && !tower.Busy ? 300 : 460);
        }
        if (next != null)
            Say($"next level: {GuildIslands.CostText(next.cost)}", Kind, 2, LoginChrome.Body, Muted, 460);
        if (isOurs && !tower.Busy)
            OfferWorks(row, of, tower, next != null);

        void Say(string text, float x, int line, Font font, Colour colour, float width = 300) =>
            UiKit.Text(row, text, font, 18, colour, new(width, 24)).Rect.Tie(0, 1, new(x, -9 - line * LineStep));
    }

    /// Marked: its colon would part the sentence for who translates it.
    static string TimeTo(long end, long now) => AsIs.Wrap(GuildWords.Duration(end - now));

    /// <summary>
    /// Only levels above 1 are upgrades; StandRow words a first build itself. The percentage is
    /// rounded, so a share of 0.996 reads 100 % on a hull that is not quite whole.
    /// </summary>
    static string HullOf(IsleTowerState tower, float share, long now)
    {
        var text = $"{tower.hp:N0} / {tower.maxHp:N0}  ({share * 100:0} %)";
        if (tower.buildingLevel > 1)
            text += $"  ·  upgrading to {tower.buildingLevel}: {TimeTo(tower.buildEndsAt, now)}";
        if (tower.repairEndsAt > 0)
            text += $"  ·  repairing: {TimeTo(tower.repairEndsAt, now)}";
        return text;
    }

    /// From the right, over the next level's price.
    void OfferWorks(SceneObject row, IsleState of, IsleTowerState tower, bool canRise)
    {
        // Where the next button's right edge goes. Each Offer moves it left by its width and 4
        // more: after Repair (84) it stands at -96.
        var x = -8f;
        if (!tower.Built)
        {
            // Placing from the right turns the order round, so the types are walked backwards to
            // read from left to right in their own order.
            foreach (var type in GuildIslands.TowerTypes.Reverse())
                Offer(GuildWords.Cap(type.id), 92, "build", type.id);
            return;
        }
        // With a maximum of 600 a hull of 599.4 can be repaired and one of 599.6 cannot. A repair
        // under way, with an end time other than 0, hides the button.
        if (tower.hp < tower.maxHp - Scratch && tower.repairEndsAt == 0)
            Offer("Repair", 84, "repair");
        if (canRise)
            Offer($"Upgrade to {tower.level + 1}", 120, "upgrade");

        void Offer(string caption, float width, string action, string type = "")
        {
            Button(row, caption, UiStyle.Kind.Normal, new(width, 30), () => OrderWork(of, tower, action, type))
                .Tie(1, 0.5f, new(x, canRise ? LineStep / 2 : 0));
            x -= width + 4;
        }
    }

    void OrderWork(IsleState of, IsleTowerState tower, string action, string type)
    {
        // Whoever is quick orders one tower after the other. The second press on the same one is an accident.
        if (!islandOrders.Allows() && ordered == (of.id, tower.slot))
            return;
        // Only orders that go out are remembered. Pressing tower A, then B, then A again in haste
        // sends all three, since each differs from the one before.
        ordered = (of.id, tower.slot);
        GuildIslands.SendCommand(of.id, tower.slot, action, type);
    }

    void ListBesiegers(SceneObject list, IsleState of)
    {
        // Summed over all guilds, not just the six listed, so the shares shown may add up to less
        // than 100 %.
        var sum = of.contributions.Sum(static one => one.damage);
        var place = 0;
        foreach (var one in of.contributions.OrderByDescending(static one => one.damage).Take(MostGuilds))
        {
            var isOwn = one.guildId == Guild.id;
            var share = sum > 0 ? one.damage / sum * 100 : 0;
            var row = Row(list, "Besieger", LineHeight);
            Cell(
                row,
                $"{++place}.  [{one.tag}]   {one.damage:N0}   ({share:0} %)",
                12,
                list.Rect!.Width - 24,
                isOwn ? Gold : Body,
                isOwn ? LoginChrome.Strong : LoginChrome.Body
            );
        }
        // place counts the rows drawn, so 0 here means that there were no contributions.
        if (place == 0)
            Word(
                Row(list, "None", LineHeight),
                "No guild has dealt damage yet (captains without a guild cannot win).",
                12,
                list.Rect!.Width - 24,
                Muted,
                LoginChrome.Body
            );
    }

    static void ListHistory(SceneObject list, IsleState of)
    {
        const float What = 150;
        // Takes the first entries in the order they came; nothing is sorted here.
        foreach (var entry in of.history.Take(MostHistory))
        {
            var row = Row(list, "History", LineHeight);
            Cell(row, GuildWords.When(entry.t), 12, What - 18, Muted, LoginChrome.Body, 17);
            var text = UiKit.Text(row, GuildWords.Sockets(entry.text), LoginChrome.Body, 18, Muted, new(list.Rect!.Width - What - 8, 28));
            text.IsRich = false;
            text.Rect.Tie(0, 0.5f, new(What, 0));
        }
        if (of.history.Count == 0)
            Word(Row(list, "None", LineHeight), "Nothing yet.", 12, 400, Muted, LoginChrome.Body);
    }
}
