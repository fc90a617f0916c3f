/*
 * Holds one ready snapshot of a server's state, Busy, with captains, regions, ships, events and a
 * feed. Its lists are made by running the small tables of names through one method per kind of
 * entry, which derives the numbers from the entry's index. Nothing is random and no clock is read,
 * so the content is the same on every run. The formulas suit the present lengths of the tables, so
 * check them before adding rows.
 */
using Harrowdeep.Operations;

namespace Harrowdeep.Tools;

/// A busy sea as its server would describe it. Some captains bear names that the game translates.
static class MadeUpSea
{
    /// <summary>
    /// Npc takes 7 hp per index from 900, so the hull stays above zero up to 129 ships: the last
    /// index, 128, leaves 4.
    /// </summary>
    const int Ships = 90;

    static readonly string[] captains = ["Sailing", "Rena_Marsh", "Old_Tom", "Gold", "Kestrel", "Marguerite_Orlo", "Wren", "Pike"];
    static readonly (string Code, string Name)[] regions =
    [
        ("1-1", "Tidehaven"),
        ("2-1", "Palmshade"),
        ("3-1", "Lantern Reach"),
        ("4-1", "Corsair's Rest"),
        ("5-1", "Frostfell"),
        ("5-2", "Stormcrest"),
        ("6-1", "Amaranth"),
    ];
    static readonly (string Type, string Name, string Kind)[] kinds =
    [
        ("reef_raider", "Reef Raider", "roster"),
        ("wasp_fluyt", "Wasp Fluyt", "roster"),
        ("crimson_crusader", "Crimson Crusader", "event"),
        ("limpet_lugger", "Limpet Lugger", "roster"),
        ("leviathan", "Leviathan of the Northern Deeps", "rare"),
    ];

    /// <summary>
    /// Static fields are set in the order in which they are written. Busy reads captains, regions
    /// and kinds, so it must stay below them; above them it would find null, and the type would
    /// fail to load.
    /// </summary>
    public static readonly OpsSnapshot Busy = new()
    {
        utc = "2026-12-24T12:00:00.0000000Z",
        server = new()
        {
            map = "emerald",
            port = 7777,
            version = "1.4.0",
            uptime = 93_600,
            fps = 60,
            frameMsAvg = 4.2f,
            frameMsMax = 11.8f,
            stalls = 3,
            cpu = 38,
            ramMb = 412,
            clients = captains.Length,
            npcs = Ships,
            errors = 2,
        },
        players = [.. captains.Select(Captain)],
        maps = [.. regions.Select(Region)],
        npcs = [.. Enumerable.Range(0, Ships).Select(Npc)],
        definitions =
        [
            Event("raider_armada", "Raider Armada", 4200),
            Event("corsair_run", "Corsair Run", 780),
            Event("smugglers_moon", "Smugglers' Moon", 12_600, isEnabled: false),
        ],
        events =
        [
            new()
            {
                // The same id as in the definitions above, so that the running event can be
                // matched to its definition.
                eventId = "raider_armada",
                state = "Active",
                wave = 2,
                sunk = 14,
                total = 24,
                secondsLeft = 1080,
            },
        ],
        feed = [.. captains.Select(News)],
        validation =
        [
            "error: map amaranth link 'north' points to unknown map 'thule'",
            "warn: 5-2 leviathan group (centre (120.00, 0.00, -480.00), radius 180) reaches past the map edge",
        ],
        crusade = new()
        {
            running = true,
            afloat = 33,
            sunk = 9,
            endsIn = 41_400,
        },
        jolly = new()
        {
            mode = "calendar",
            next = "2026-12-26 Boxing Day",
            nextInDays = 2,
            serverTime = "2026-12-24 13:00",
            days =
            [
                Day("01-01", "New Year", "USA, Türkiye, Ελλάδα"),
                Day("07-04", "Independence Day", "USA"),
                Day("10-29", "Cumhuriyet Bayramı", "Türkiye"),
                Day("12-26", "Boxing Day", "United Kingdom"),
                Day("2027-03-25", "Two Hundred Years of the Harbour", "", isYearly: false, isEnabled: false),
            ],
        },
    };

    /// <summary>
    /// Captains are dealt over the first three regions by i % 3. Index 5 has a ping of -1 in place
    /// of a measured one, and index 6 is the one that lingers. Hulls fall by 310 each: the eighth
    /// captain has 4000 - 2170 = 1830.
    /// </summary>
    static OpsPlayer Captain(string name, int i) =>
        new()
        {
            uid = $"QV-{100_231 + 17 * i}",
            name = name,
            level = 3 + 2 * i,
            map = regions[i % 3].Code,
            hp = 4000 - 310 * i,
            maxHp = 4000,
            ping = i == 5 ? -1 : 21 + 9 * i,
            status = i == 6 ? "lingering" : "sailing",
        };

    /// <summary>
    /// Players are put in the first three regions, the same ones that Captain uses. The division
    /// drops the remainder, so bosses run 0, 0, 1, 1, 2, 2, 3.
    /// </summary>
    static OpsMap Region((string Code, string Name) of, int i) =>
        new()
        {
            code = of.Code,
            name = of.Name,
            players = i < 3 ? 3 : 0,
            npcs = 18 + 3 * i,
            bosses = i / 2,
            eventNpcs = 5,
            glitters = 40 + i,
        };

    /// <summary>
    /// Kinds repeat every five ships. The remainder is taken before 550 is subtracted, which keeps
    /// x and z from -550 to 549: for i = 30, x is 1110 % 1100 - 550 = -540.
    /// </summary>
    static OpsNpc Npc(int i)
    {
        var (type, name, kind) = kinds[i % kinds.Length];
        return new()
        {
            id = (ulong)(2100 + 3 * i),
            type = type,
            name = name,
            kind = kind,
            map = "1-1",
            hp = 900 - 7 * i,
            maxHp = 900,
            x = 37 * i % 1100 - 550,
            z = 53 * i % 1100 - 550,
        };
    }

    static OpsEventDef Event(string id, string name, float nextIn, bool isEnabled = true) =>
        new()
        {
            id = id,
            name = name,
            enabled = isEnabled,
            nextIn = nextIn,
        };

    /// <summary>
    /// The index is the second digit of the minutes, so it has to stay below 10: captain 7 joins at
    /// 11:57:07.
    /// </summary>
    static OpsFeed News(string name, int i) =>
        new()
        {
            seq = i,
            utc = $"11:5{i}:07",
            kind = "join",
            text = $"{name} joined the sea",
        };

    /// <summary>
    /// A yearly day has a key of month and day; the one that is not yearly has the year in front.
    /// </summary>
    static OpsJollyDay Day(string key, string occasion, string countries, bool isYearly = true, bool isEnabled = true) =>
        new()
        {
            key = key,
            occasion = occasion,
            countries = countries,
            enabled = isEnabled,
            yearly = isYearly,
        };
}
