/*
 * Covers the guild orders of the profile office: founding, joining, ranks, the treasury, gold that
 * waits for its captain, and the ranking of guilds. Captains are called by name and enlisted by Of
 * when first mentioned; Does expects an order to succeed and Refused expects an error. Deposits,
 * claims and towers go through Money and Brings, which speak as a sea server, while payouts are
 * ordered with the captain's own token. Orders that move gold carry an id, and many tests send one
 * twice, often with a restart in between, to see that it counts once.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class GuildTests : IDisposable
{
    readonly Harbour harbour = new();
    /// <summary>
    /// The reply to each captain's enlisting, which holds the uid and token used afterwards. A
    /// guest can be put in by hand.
    /// </summary>
    readonly Dictionary<string, ProfileResponse> captains = [];
    /// <summary>
    /// The last number given out by NewOrder.
    /// </summary>
    int orders;

    /// <summary>
    /// Enlists a captain at the first mention of the name and returns the same reply from then on.
    /// </summary>
    ProfileResponse Of(string captain) =>
        captains.TryGetValue(captain, out var known) ? known : captains[captain] = harbour.Register(captain);

    string Uid(string captain) => Of(captain).uid;

    /// <summary>
    /// Sends the request as the captain herself, by writing her token into the object that was
    /// passed in.
    /// </summary>
    ProfileResponse Ask(string captain, ProfileRequest request)
    {
        request.token = Of(captain).token;
        return harbour.Ask(request);
    }

    /// An order that must be carried out; the captain's guild after it.
    GuildReply Does(string captain, string op, string uid = "", string line = "", bool open = false)
    {
        var reply = Ask(
            captain,
            new()
            {
                op = op,
                uid = uid,
                line = line,
                release = open,
            }
        );
        Assert.True(reply.ok, $"{captain}, {op}: {reply.error}");
        return Read(reply);
    }

    /// <summary>
    /// An order that must fail; returns the error. It carries a fresh order id, so that an op which
    /// asks for one gets as far as its own rule.
    /// </summary>
    string Refused(string captain, string op, string uid = "", string line = "", string user = "", string pass = "", int port = 0)
    {
        var reply = Ask(
            captain,
            new()
            {
                op = op,
                uid = uid,
                line = line,
                user = user,
                pass = pass,
                port = port,
                order = NewOrder(),
            }
        );
        Assert.False(reply.ok, $"{captain} was allowed: {op}");
        return reply.error;
    }

    /// <summary>
    /// Founds a guild and returns its id. The name travels in user, the tag in pass, and release
    /// tells whether captains may join without applying.
    /// </summary>
    string Founds(string captain, string name, string tag, bool open = true)
    {
        var reply = Ask(
            captain,
            new()
            {
                op = "guild_create",
                user = name,
                pass = tag,
                release = open,
            }
        );
        Assert.True(reply.ok, reply.error);
        return Read(reply).mine!.id;
    }

    string NewOrder() => $"order {++orders:000}";

    /// <summary>
    /// Plays the captain's sea server from the start: notes the order in her document, in place of
    /// the ones before, and then brings it to the office. A test that repeats an order passes its
    /// id; otherwise each call is a new order.
    /// </summary>
    ProfileResponse Money(string op, string captain, int gold = 0, int pearls = 0, string? order = null, string line = "", string item = "")
    {
        order ??= NewOrder();
        // Her sea server stores an order before it leaves, and with it the end of the one before.
        harbour.Change(Uid(captain), stored => stored.guildOrders = [new GuildOrder { order = order }]);
        return Brings(op, captain, order, gold, pearls, line, item: item);
    }

    /// <summary>
    /// Brings an order without noting it in her document, as a late copy would come. The gold
    /// travels in port, the pearls in hallPage.
    /// </summary>
    ProfileResponse Brings(
        string op,
        string captain,
        string order,
        int gold = 0,
        int pearls = 0,
        string line = "",
        string realm = "",
        string item = ""
    ) =>
        harbour.AskAsSeaServer(
            new()
            {
                op = op,
                uid = Uid(captain),
                port = gold,
                hallPage = pearls,
                order = order,
                line = line,
                item = item,
                realm = realm,
            }
        );

    /// <summary>
    /// Claims the gold that is due to a captain and returns the amount, 0 if there is none.
    /// </summary>
    long Fetches(string captain, string? order = null) => long.Parse(Money("guild_claim", captain, order: order).state);

    /// <summary>
    /// Ordered by the captain under her own token, unlike the other movements of gold. The amount
    /// is what leaves the treasury, before the fee.
    /// </summary>
    ProfileResponse Pays(string captain, string to, int gold, string order) =>
        Ask(
            captain,
            new()
            {
                op = "guild_payout",
                uid = Uid(to),
                port = gold,
                order = order,
            }
        );

    /// <summary>
    /// The separator puts blanks and empty entries between the uids, which the office has to skip.
    /// </summary>
    GuildTag[] Tags(params string[] names) =>
        [.. Read(harbour.AskAsSeaServer(new() { op = "guilds_for", line = string.Join(" ,,", names.Select(Uid)) })).tags];

    /// <summary>
    /// Asks the office anew at each call, so the result shows the guild after the latest order; the
    /// captain has to be in one.
    /// </summary>
    Guild Mine(string captain) => Does(captain, "guild_me").mine!;

    static GuildReply Read(ProfileResponse reply) => Json.Read<GuildReply>(reply.state)!;

    /// <summary>
    /// Builds the log text to expect. A FormattableString keeps its arguments apart from the text,
    /// so the names can be wrapped by AsIs while the words around them stay plain.
    /// </summary>
    static string Named(FormattableString text) =>
        string.Format(text.Format, [.. text.GetArguments().Select(name => AsIs.Wrap($"{name}"))]);

    /// <summary>
    /// The members in the order in which the guild keeps them, such as "Carla:member Bess:leader".
    /// </summary>
    static string Roles(Guild guild) => string.Join(' ', guild.members.Select(member => $"{member.name}:{member.role}"));

    /// <summary>
    /// Turkish has a dotted and a dotless i, which the usual change of case mixes up. The first two
    /// rows search in the name, the third in the tag, and the case differs from the way the guild
    /// was written.
    /// </summary>
    [Theory]
    [InlineData("izmir")]
    [InlineData("KORSANLARI")]
    [InlineData("ış")]
    public void A_guild_is_found_by_its_own_letters_whatever_their_case(string searched)
    {
        Founds("Anne", "İzmir Korsanları", "ış1");
        Assert.Equal("IŞ1", Assert.Single(Does("Dora", "guild_list", line: searched).list).tag);
    }

    [Fact]
    public void A_guild_is_founded_joined_led_on_and_ends_with_its_last_member()
    {
        Assert.Equal("Guild names: 3-24 letters, digits, spaces.", Refused("Anne", "guild_create", user: "<b>", pass: "SEA"));
        // Three signs that show nothing are not a name of three letters.
        Assert.Equal(
            "Guild names: 3-24 letters, digits, spaces.",
            Refused("Anne", "guild_create", user: "\u3164\u3164\u3164", pass: "SEA")
        );
        Assert.Equal("Guild names: 3-24 letters, digits, spaces.", Refused("Anne", "guild_create", user: new('a', 25), pass: "SEA"));
        Assert.Equal("Tags: 2-4 letters or digits.", Refused("Anne", "guild_create", user: "Sea Wolves", pass: "S"));
        // Blanks at the ends go, those inside become a single one, and the tag is written in
        // capitals.
        var wolves = Founds("Anne", "  Sea \t Wolves ", "sea", open: false);
        var founded = Mine("Anne");
        // Officers begin with the rights 79, which is 64 for BuildTowers and 15 for others; plain
        // members begin with none.
        Assert.Equal(
            ("Sea Wolves", "SEA", 79, 0, "Founded the guild"),
            (founded.name, founded.tag, founded.officerRights, founded.memberRights, Assert.Single(founded.log).text)
        );
        Assert.Equal("That guild name is taken.", Refused("Bess", "guild_create", user: "SEA WOLVES", pass: "SEA"));
        Assert.Equal("That tag is taken.", Refused("Bess", "guild_create", user: "Others", pass: "Sea"));

        // The guild is closed, so joining only hands in an application: pending names the guild,
        // but the captain isn't in it yet.
        Assert.Equal(wolves, Does("Bess", "guild_join", wolves).pending);
        Assert.Equal(wolves, Does("Carla", "guild_join", wolves).pending);
        Assert.False(Does("Carla", "guild_me").InGuild);
        // Carla is accepted ten seconds before Bess, although Bess applied first. That makes Carla
        // the longer serving one when a new leader is needed.
        harbour.Pass(10);
        Does("Anne", "guild_accept", Uid("Carla"));
        harbour.Pass(10);
        Does("Anne", "guild_accept", Uid("Bess"));
        Assert.Equal("Leave your guild first.", Refused("Carla", "guild_join", wolves));
        // Dora has no guild and no gold waiting, so she gets no tag.
        Assert.Equal(2, Tags("Anne", "Bess", "Dora").Length);

        Does("Anne", "guild_promote", Uid("Bess"));
        Assert.Equal("Carla:member Bess:leader", Roles(LeftBy("Anne"))); // the officer, although Carla has served longer
        // The first promotion makes Carla an officer, the second hands her the lead. The old
        // leader becomes an officer, so the guild still has one leader.
        Does("Bess", "guild_promote", Uid("Carla"));
        Assert.Equal("Carla:leader Bess:officer", Roles(Does("Bess", "guild_promote", Uid("Carla")).mine!));
        Assert.Equal(Named($"{"Carla"} is now leader"), Mine("Bess").log[0].text);
        Assert.Equal("Only the leader can disband the guild.", Refused("Bess", "guild_disband"));
        Does("Bess", "guild_leave");
        Assert.False(Does("Carla", "guild_leave").InGuild);
        // No gold is due to anybody, so the guild's file goes with its last member.
        Assert.Empty(Directory.GetFiles(harbour.PathOf("guilds", "")));
        Assert.Equal("No such guild.", Refused("Anne", "guild_join", wolves));

        // Lets the named captain leave and reads the guild through Bess, who stays.
        Guild LeftBy(string captain)
        {
            Does(captain, "guild_leave");
            return Mine("Bess");
        }
    }

    [Fact]
    public void A_rank_may_do_what_its_rights_say_and_no_more()
    {
        var id = Founds("Anne", "Sea Wolves", "SEA");
        foreach (var captain in (string[])["Bess", "Carla", "Dora"])
            Does(captain, "guild_join", id);
        // Bess and Dora become officers, Carla stays a plain member, and Eve, named further down,
        // belongs to no guild.
        Does("Anne", "guild_promote", Uid("Bess"));
        Does("Anne", "guild_promote", Uid("Dora"));
        // csharpier-ignore
        (string Op, string Refusal, string About)[] orders =
        [
            ("guild_edit",     "Your rank cannot edit the guild.",               ""),
            ("guild_motd",     "Your rank cannot edit the guild.",               ""),
            ("guild_open",     "Your rank cannot edit the guild.",               ""),
            ("guild_accept",   "Your rank cannot decide applications.",          "Eve"),
            ("guild_announce", "Your rank cannot post announcements.",           ""),
            ("guild_payout",   "Your rank cannot pay out gold.",                 "Bess"),
            ("guild_kick",     "You cannot remove that captain.",                "Dora"),
            ("guild_promote",  "Your rank cannot change that captain's rank.",   "Dora"),
            ("guild_rights",   "Only the leader sets the ranks' rights.",        ""),
        ];
        // Carla, who has no rights, tries the whole table. The third column names the captain an
        // order is about, where it needs one.
        foreach (var (op, refusal, about) in orders)
            Assert.Equal(refusal, Refused("Carla", op, about.Length > 0 ? Uid(about) : ""));
        // Even an officer can remove neither another officer nor the leader nor herself.
        Assert.Equal("You cannot remove that captain.", Refused("Bess", "guild_kick", Uid("Dora")));
        Assert.Equal("You cannot remove that captain.", Refused("Bess", "guild_kick", Uid("Anne")));
        Assert.Equal("No such member.", Refused("Bess", "guild_kick", Uid("Bess")));
        Assert.Equal("No such application.", Refused("Bess", "guild_accept", Uid("Eve")));

        // All rights, those without a switch in the window too, and still no leader.
        Assert.True(
            Ask(
                "Anne",
                new()
                {
                    op = "guild_rights",
                    port = 255,
                    hallPage = 256 + (int)GuildRight.BuildTowers,
                }
            ).ok
        );
        // The rights have to come back from the disk. 255 was sent and 127 is kept, 256 + 64 was
        // sent and 64 is kept: bits beyond the known rights are dropped.
        harbour.Reopen(afterCrash: true);
        var guild = Mine("Bess");
        Assert.Equal((127, 64), (guild.officerRights, guild.memberRights));
        // Can wants all the rights it is asked for: Carla may build towers but doesn't have All.
        // An outsider fails even when asked for no right at all.
        Assert.True(
            guild.Can(Uid("Carla"), GuildRight.BuildTowers) && !guild.Can(Uid("Carla"), GuildRight.All) && !guild.Can(Uid("Eve"), 0)
        );
        // With all rights an officer can make a member an officer and take that back, but can
        // neither name a leader nor demote one.
        Does("Bess", "guild_promote", Uid("Carla"));
        Assert.Equal("Your rank cannot change that captain's rank.", Refused("Bess", "guild_promote", Uid("Carla")));
        Assert.Equal("Your rank cannot change that captain's rank.", Refused("Bess", "guild_demote", Uid("Anne")));
        Does("Bess", "guild_demote", Uid("Carla"));
        Does("Bess", "guild_kick", Uid("Carla"));

        // Only the leader's new name counts; one that is refused doesn't undo the text before it.
        Assert.True(
            Ask(
                "Bess",
                new()
                {
                    op = "guild_edit",
                    line = "<b>Wolves</b>",
                    user = "Mine Now",
                    pass = "BESS",
                }
            ).ok
        );
        // Carla was removed above and is free to found a guild, whose name Anne then can't take.
        Founds("Carla", "Others", "OTH");
        Assert.Equal("That guild name is taken.", Refused("Anne", "guild_edit", line: "Of the sea", user: "others", pass: "ANNE"));
        Assert.True(
            Ask(
                "Anne",
                new()
                {
                    op = "guild_edit",
                    line = "Of\u202E the sea\a",
                    user = "SEA wolves",
                }
            ).ok
        );
        // Bess's name and tag were ignored, and Anne's refused edit changed neither. Her own name
        // in another case is not taken by herself, and without a tag in the request the old one
        // stays.
        guild = Mine("Anne");
        Assert.Equal(("SEA wolves", "SEA", "Of the sea"), (guild.name, guild.tag, guild.description));
        // Nothing is left of the line once tags and blanks are gone.
        Assert.Equal("Write the announcement first.", Refused("Anne", "guild_announce", line: " <i></i> "));
    }

    [Fact]
    public void Guests_look_on_whatever_they_are_called()
    {
        var guest = harbour.Ask(
            new()
            {
                op = "guest",
                device = "tablet",
                user = "Bob",
            }
        );
        // Put in by hand, as Of would enlist a captain with a password. The other one is a full
        // captain whose name merely looks like a guest's.
        captains["Bob"] = guest;
        captains["Guest-1"] = harbour.Register("Guest_1");
        Assert.False(Does("Bob", "guild_list").InGuild);
        Assert.StartsWith("Guests cannot join guilds", Refused("Bob", "guild_create", user: "Sea Wolves", pass: "SEA"));
        // The guest is turned away before the op is looked at: the same unknown op gets a
        // different answer from a full captain.
        Assert.StartsWith("Guests cannot join guilds", Refused("Bob", "guild_dance"));
        Founds("Guest-1", "Sea Wolves", "SEA");
        Assert.Equal("unknown guild op", Refused("Guest-1", "guild_dance"));
        // Claims are a sea server's business, and this request doesn't show the secret.
        Assert.Equal(
            "forbidden",
            harbour
                .Ask(
                    new()
                    {
                        op = "guild_claim",
                        uid = guest.uid,
                        order = NewOrder(),
                    }
                )
                .error
        );
        // Without a token there is no captain to ask for.
        Assert.Equal("invalid session", harbour.Ask(new() { op = "guild_me" }).error);
    }

    [Fact]
    public void Full_guilds_and_full_lists_say_so()
    {
        var (open, closed) = (Founds("Anne", "Open Sea", "OPEN"), Founds("Bess", "Closed Sea", "SHUT", open: false));
        // Leaves a single place in each list, so that the next captain fits and the one after
        // doesn't.
        Fill(open, guild => guild.members, Guild.MaxMembers - 1, GuildMember.Member);
        Fill(closed, guild => guild.applicants, Guild.MaxApplicants - 1, GuildMember.Applicant);
        Does("Carla", "guild_join", closed);
        Does("Carla", "guild_join", closed); // once more takes the old one's place
        Assert.Equal("That guild has too many applications waiting.", Refused("Dora", "guild_join", closed));
        Does("Dora", "guild_join", open);
        Assert.Equal("That guild is full.", Refused("Carla", "guild_join", open));
        // The refused attempt at the open guild leaves her application at the closed one standing.
        Assert.Equal(closed, Does("Carla", "guild_me").pending);

        Founds("Carla", "Third Sea", "3RD");
        // Founding a guild of her own withdrew Carla's application, so the list is back to one
        // below the limit.
        Assert.Equal(Guild.MaxApplicants - 1, Mine("Bess").applicants.Count);
        Does("Dora", "guild_leave");
        Assert.Equal(["OPEN", "SHUT", "3RD"], Does("Dora", "guild_list").list.Select(row => row.tag));
        // The search ignores case and blanks at the ends.
        Assert.Equal("Bess", Assert.Single(Does("Dora", "guild_list", line: " closed ").list).leader);
    }

    /// Names that fill a list, as if they had long been there.
    void Fill(string id, Func<Guild, List<GuildMember>> list, int upTo, string role)
    {
        // The file is changed while the office is stopped, and Reopen makes it read the new
        // content.
        harbour.Office.Stop();
        var path = harbour.PathOf("guilds", id + ".json");
        var guild = Json.Read<Guild>(File.ReadAllText(path))!;
        // Those already in the list count too, such as the founder. The uid is made of the guild's
        // id and the position, so no two are alike.
        while (list(guild).Count < upTo)
            list(guild)
                .Add(
                    new GuildMember
                    {
                        uid = $"{id} {list(guild).Count}",
                        name = "Somebody",
                        role = role,
                    }
                );
        File.WriteAllText(path, Json.Write(guild));
        harbour.Reopen();
    }

    [Fact]
    public void An_order_that_comes_again_moves_no_more_gold()
    {
        var id = Founds("Anne", "Sea Wolves", "SEA");
        Does("Bess", "guild_join", id);
        // The same two orders three times, the last time after a crash: what was carried out has
        // to be known from the disk.
        for (var i = 0; i < 3; i++)
        {
            Assert.True(Money("guild_deposit", "Bess", 1000, 7, "donation").ok);
            Assert.True(Pays("Anne", "Bess", 105, "the payout").ok);
            if (i == 1)
                harbour.Reopen(afterCrash: true);
        }
        var guild = Mine("Anne");
        // 1000 - 105 = 895 stay in the treasury. A tenth of a payout is the fee, and 94.5 is
        // rounded down to 94.
        Assert.Equal(
            (895, 7, 1000, 94),
            (guild.gold, guild.pearls, guild.Find(Uid("Bess"))!.donatedGold, guild.Find(Uid("Bess"))!.pendingGold)
        );
        Assert.Equal(Named($"Paid 105 gold to {"Bess"} (94 after the fee)"), guild.log[0].text);
        Assert.Equal(94, Assert.Single(Tags("Bess")).pendingGold);
        // The repeated claim gets the same answer as the first, 94; a claim with a new id finds
        // nothing left.
        Assert.Equal([94, 94, 0], [Fetches("Bess", "the claim"), Fetches("Bess", "the claim"), Fetches("Bess")]);

        // Paid once although it is sent twice: otherwise the second would lack the gold, and the
        // treasury would not hold exactly 0 afterwards.
        Assert.True(Money("guild_spend", "Anne", 895, 1, "the tower").ok);
        Assert.True(Money("guild_spend", "Anne", 895, 1, "the tower").ok);
        Assert.Equal("The guild treasury needs 1 gold (it holds 0).", Money("guild_spend", "Anne", 1, 99).error);
        Assert.Equal("Your guild rank cannot build guild towers.", Money("guild_spend", "Bess", 1).error);
        Assert.Equal("Guild tower: 895 gold, 1 pearls from the treasury", Mine("Anne").log[0].text);
        // An order without an id could not be recognised when it comes again, so it is not
        // accepted.
        Assert.Equal("bad order", Money("guild_deposit", "Anne", 5, order: "").error);
        Assert.Empty(Mine("Anne").receipts); // the office's own books
    }

    /// Her sea server was told, and has settled it: only her document doesn't say so yet.
    [Fact]
    public void An_order_keeps_its_first_answer_however_late_a_copy_comes()
    {
        var wolves = Founds("Anne", "Sea Wolves", "SEA");
        Money("guild_deposit", "Anne", 1000);
        // She is in no guild, and this first answer has to stand even after she joins. Otherwise
        // her server would have given the 500 back to her while the treasury got them too.
        Assert.Equal("not in a guild", Money("guild_deposit", "Bess", 500, order: "donation", line: wolves).error);
        Does("Bess", "guild_join", wolves);
        Assert.Equal("not in a guild", Brings("guild_deposit", "Bess", "donation", 500, line: wolves).error);
        Assert.Equal(1000, Mine("Anne").gold);

        // A claim that found nothing keeps its 0, even after gold has become due. The payout waits
        // for a claim with a new id and brings 90 of 100.
        Assert.Equal(0, Fetches("Bess", "too early"));
        Assert.True(Pays("Anne", "Bess", 100, "the payout").ok);
        Assert.Equal("0", Brings("guild_claim", "Bess", "too early").state);
        Assert.Equal(90, Fetches("Bess"));
    }

    [Fact]
    public void A_server_that_lost_a_captain_repeats_her_orders_in_vain()
    {
        Founds("Anne", "Sea Wolves", "SEA");
        Assert.True(Money("guild_deposit", "Anne", 1000, order: "the old one").ok); // her first server never hears so, her second does
        harbour.Pass(61);
        Assert.True(Money("guild_deposit", "Anne", 1000, order: "the new one").ok);
        // Her document now names only the new order. The old one is therefore unknown and moves
        // nothing, which leaves 2000 and not 3000.
        Assert.Equal("unknown order", Brings("guild_deposit", "Anne", "the old one", 1000).error);
        Assert.Equal(2000, Mine("Anne").gold);
    }

    [Fact]
    public void Each_sea_may_repeat_its_own_orders_for_towers()
    {
        Founds("Anne", "Sea Wolves", "SEA");
        Money("guild_deposit", "Anne", 1000);
        // Uses Brings, so the order isn't noted in the captain's document; orders for towers are
        // told apart by the realm they come from.
        void Builds(string realm, string tower) => Assert.True(Brings("guild_spend", "Anne", tower, 100, realm: realm).ok);
        Builds("emerald_7777", "a tower here"); // its server ends before it hears so
        harbour.Pass(61);
        Builds("emerald_7787", "a tower there");
        Builds("emerald_7777", "a tower here");
        // Two towers at 100 each. The first realm's order is still recognised, although another
        // realm has ordered since.
        Assert.Equal(800, Mine("Anne").gold);
    }

    [Fact]
    public void Gold_that_is_due_outlives_membership_and_guild()
    {
        var wolves = Founds("Anne", "Sea Wolves", "SEA");
        foreach (var captain in (string[])["Bess", "Carla"])
            Does(captain, "guild_join", wolves);
        Money("guild_deposit", "Anne", 1000, order: "donation");
        // 90 of each 100 become due after the fee, and nobody fetches them yet.
        foreach (var captain in (string[])["Anne", "Bess", "Carla"])
            Assert.True(Pays("Anne", captain, 100, "for " + captain).ok);
        Does("Bess", "guild_leave");
        Does("Anne", "guild_kick", Uid("Carla"));
        // Carla leaves 90 behind in the first guild and gets 9 of 10 from her own, so her gold
        // comes from two guilds.
        var others = Founds("Carla", "Others", "OTH");
        Money("guild_deposit", "Carla", 100);
        Assert.True(Pays("Carla", "Carla", 10, "for myself").ok);

        Does("Carla", "guild_leave");
        Does("Carla", "guild_join", wolves); // back again: still due
        Does("Anne", "guild_disband");
        harbour.Reopen(afterCrash: true);
        // Nobody has a guild any more, so the ids are empty; the tags are there because gold is
        // due. Carla's 99 are 90 + 9.
        Assert.Equal(["", "", ""], Tags("Anne", "Bess", "Carla").Select(tag => tag.id));
        Assert.Equal([90, 90, 99], Tags("Anne", "Bess", "Carla").Select(tag => tag.pendingGold));
        Assert.Equal([90, 90, 0], [Fetches("Anne", "at last"), Fetches("Anne", "at last"), Fetches("Anne")]);
        // Her gold may come with one claim or with two: the sum is what counts.
        Assert.Equal(99, Fetches("Carla") + Fetches("Carla"));
        Assert.Equal(90, Fetches("Bess"));
        // With everything fetched and no guild there is nothing left to tell about them.
        Assert.Empty(Tags("Anne", "Bess", "Carla"));
        Assert.True(Money("guild_deposit", "Anne", 1000, order: "donation").ok); // the answer was lost for so long
        Assert.Equal("not in a guild", Money("guild_deposit", "Anne", 1000).error);

        // More than a year later even the answers need not be remembered, and the files of the
        // ended guilds are gone after the restart.
        harbour.Pass(367 * 86400.0);
        harbour.Reopen();
        Assert.Empty(Directory.GetFiles(harbour.PathOf("guilds", "")));
    }

    [Fact]
    public void A_donation_goes_to_the_guild_that_was_meant()
    {
        var wolves = Founds("Anne", "Sea Wolves", "SEA");
        Does("Anne", "guild_leave");
        Founds("Anne", "Others", "OTH");
        // The line names the guild that the donation was meant for. Anne leads another one by now,
        // which must not get the gold.
        Assert.Equal("not in a guild", Money("guild_deposit", "Anne", 5, line: wolves).error);
        Assert.Equal(0, Mine("Anne").gold);
    }

    [Fact]
    public void A_tower_is_paid_by_the_guild_that_was_meant_and_paid_back_once()
    {
        var wolves = Founds("Anne", "Sea Wolves", "SEA");
        Does("Bess", "guild_join", wolves);
        Money("guild_deposit", "Bess", 1000, 10);
        // The item names the guild that is to pay.
        Assert.True(Money("guild_spend", "Anne", 400, 4, "the tower", item: wolves).ok);
        Does("Anne", "guild_leave");
        Founds("Anne", "Others", "OTH");
        Money("guild_deposit", "Anne", 1000);
        // Her new guild has the gold, but the order names the old one. It was refused, so there is
        // nothing to pay back for it either.
        Assert.Equal("You are not in a guild.", Money("guild_spend", "Anne", 400, order: "another", item: wolves).error);
        Assert.False(Money("guild_unspend", "Anne", order: "another").ok);

        // It was refused, and her sea server counts on it: a copy that comes late buys nothing, though the money is there by now.
        var refusal = Money("guild_spend", "Anne", 2000, order: "too dear").error;
        // 1000 + 5000 = 6000 would now pay for the 2000, yet the order gets the same refusal as
        // before.
        Money("guild_deposit", "Anne", 5000);
        Assert.Equal((refusal, 6000), (Brings("guild_spend", "Anne", "too dear", 2000).error, Mine("Anne").gold));

        // The gold goes back to the guild that paid, though Anne has left it, and three requests
        // with crashes between them count as one: Bess's guild has its 1000 and 10 again, Anne's
        // is unchanged.
        for (var i = 0; i < 3; i++)
        {
            Assert.True(Money("guild_unspend", "Anne", order: "the tower").ok);
            harbour.Reopen(afterCrash: true);
        }
        Assert.Equal((1000, 10, 6000), (Mine("Bess").gold, Mine("Bess").pearls, Mine("Anne").gold));
    }

    [Fact]
    public void An_unreadable_guild_hides_no_other_and_is_left_alone()
    {
        var (wolves, others) = (Founds("Anne", "Sea Wolves", "SEA"), Founds("Bess", "Others", "OTH"));
        Money("guild_deposit", "Anne", 500, order: "donation");
        var path = harbour.PathOf("guilds", wolves + ".json");
        var whole = File.ReadAllText(path);
        // Without its last nine characters the document is no longer complete; the file made next
        // is empty altogether.
        File.WriteAllText(path, whole[..^9]);
        File.WriteAllText(harbour.PathOf("guilds", "0.json"), "");
        var errors = new List<string>();
        // Collects errors from the log, as the damaged file has to be reported there by name.
        void Hear(LogLevel level, string line)
        {
            if (level == LogLevel.Error)
                errors.Add(line);
        }
        Log.Written += Hear;
        try
        {
            harbour.Reopen(afterCrash: true);
        }
        finally
        {
            // The log is shared by the process, so the listener is taken off even if reopening
            // throws.
            Log.Written -= Hear;
        }

        Assert.Contains(errors, error => error.Contains(wolves + ".json"));
        Assert.Equal(others, Assert.Single(Does("Anne", "guild_list").list).id);
        // Nobody can say whether this was carried out: not refused, or the captain would get back what the treasury has.
        Assert.True(Money("guild_deposit", "Anne", 500, order: "donation", line: wolves).retry);
        // The office must not write over a file that it can't read, or putting the missing end
        // back would not help.
        Assert.Equal(whole[..^9], File.ReadAllText(path));
        File.WriteAllText(path, whole);
        // The mended file is held by another user while the office opens, and the guild has to be
        // read all the same.
        using var scanner = Scanner.Holds(path);
        harbour.Reopen();
        // The donation had been carried out before the damage. It is confirmed again and still
        // counts once.
        Assert.True(Money("guild_deposit", "Anne", 500, order: "donation", line: wolves).ok);
        Assert.Equal(500, Mine("Anne").gold);
    }

    [Fact]
    public void A_full_disk_changes_nothing_and_refuses_no_money_for_good()
    {
        Founds("Anne", "Sea Wolves", "SEA");
        harbour.IsDiskFull = true;
        harbour.Reopen();
        var reply = Money("guild_deposit", "Anne", 500, order: "donation");
        // Retry tells the sea server that nothing is decided: it must neither give the gold back
        // nor take the order for done.
        Assert.Equal((false, true), (reply.ok, reply.retry));
        Assert.Equal(0, Mine("Anne").gold);
        harbour.IsDiskFull = false;
        harbour.Reopen();
        // The same order id is carried out now, so the failed attempt was not remembered as a
        // refusal.
        Assert.True(Money("guild_deposit", "Anne", 500, order: "donation").ok);
        Assert.Equal(500, Mine("Anne").gold);
    }

    [Fact]
    public void The_hall_ranks_guilds_by_what_their_members_achieved_together()
    {
        // Asks for the ranking by xp; release chooses guilds, which the reply confirms by its
        // name.
        HallPage Hall(string captain, int page = 1, string search = "")
        {
            var reply = Ask(
                captain,
                new()
                {
                    op = "hall",
                    hallCategory = "xp",
                    release = true,
                    hallPage = page,
                    line = search,
                }
            );
            Assert.Equal((true, "guilds"), (reply.ok, reply.name));
            return Json.Read<HallPage>(reply.state)!;
        }
        // Writes each row as position:name=score/rank, which makes a page easy to compare.
        string Rows(HallPage page) => string.Join(' ', page.rows.Select(row => $"{row.position}:{row.name}={row.score}/{row.rank}"));

        // Without guilds there is still one page, and position 0 means not ranked.
        Assert.Equal((0, 1, 0), (Hall("Anne").total, Hall("Anne").pages, Hall("Anne").me.position));
        // Twelve guilds, but the last has a score of 0 and is not listed, so the total is 11.
        for (var i = 0; i < 12; i++)
        {
            Founds($"Captain{i}", $"Guild {i}", $"G{i}");
            harbour.Pass(1);
            Scores($"Captain{i}", i == 11 ? 0 : 100);
        }
        // Anne's single point lifts the guild of Captain5 to 101 and so to the top; the number
        // after the slash is 2 there, for two members.
        Does("Anne", "guild_join", Mine("Captain5").id);
        Scores("Anne", 1);
        harbour.Pass(6);
        var first = Hall("Anne");
        // With equal scores the earlier guild comes first, so Guild 0 stands before Guild 1.
        Assert.StartsWith("1:[G5] Guild 5=101/2 2:[G0] Guild 0=100/1 3:[G1] Guild 1=100/1", Rows(first));
        Assert.Equal((2, 11, 1), (first.pages, first.total, first.me.position));
        // Page 0 means the page on which the asker's own guild stands, here the second, with the
        // eleventh row alone on it.
        Assert.Equal("11:[G10] Guild 10=100/1", Rows(Hall("Captain10", page: 0)));
        // A page past the end gives the last one.
        Assert.Equal(2, Hall("Anne", page: 99).page);
        // A search keeps the position from the whole ranking instead of counting the hits.
        Assert.Equal("11:[G10] Guild 10=100/1", Rows(Hall("Anne", search: " guild 10")));
        // A guild without points has position 0, but the captain is still told which one is hers.
        Assert.Equal((0, Mine("Captain11").id), (Hall("Captain11").me.position, Hall("Captain11").me.uid));

        // Saves a fresh profile with this xp, as a sea server does when a captain leaves; the
        // ranking adds up the members' saved values.
        void Scores(string captain, long xp)
        {
            var profile = StarterProfile.Create(Uid(captain), captain);
            profile.xp = xp;
            Assert.True(
                harbour
                    .AskAsSeaServer(
                        new()
                        {
                            op = "save",
                            profile = profile,
                            release = true,
                        }
                    )
                    .ok
            );
        }
    }

    public void Dispose() => harbour.Dispose();
}
