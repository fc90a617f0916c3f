/*
 * Makes a filled profile on top of the one that StarterProfile creates. Make returns a new object
 * on each call, so a page may change its captain without touching another's. Lists that are
 * assigned replace the starter's, while designs and storage are added to what is there. Times are
 * set against Clock.SettledUnix, so that ages and time left do not depend on the day of the run.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tools;

/// A captain who has something of everything, for whom the ledger's pages are full.
static class RichCaptain
{
    public static ProfileData Make()
    {
        var p = StarterProfile.Create("QV-100123", "Anna Bonny");
        p.level = 17;
        p.xp = 181_400;
        p.eliteLevel = 8;
        p.elitePoints = 74_000;
        // One below the highest rank set further down, so the two can be told apart.
        p.pirateRank = 14;
        p.renown = 9_300;
        p.gold = 18_452_300;
        p.pearls = 64_120;
        p.crystals = 940;
        p.goldDecks = 4;
        p.eliteDecks = 2;
        (p.highestRank, p.highestRankUnix) = (15, Clock.SettledUnix - 900_000);
        // Ranks 11 to 15, oldest first and 700,000 seconds apart: rank 11 was reached 3,500,000
        // seconds before the settled time and rank 15 700,000 before it.
        p.rankHistory =
        [
            .. Enumerable
                .Range(11, 5)
                .Select(static rank => new RankStep { rank = rank, atUnix = Clock.SettledUnix - (16 - rank) * 700_000 }),
        ];
        p.sinksNpc = 2_318;
        p.sinksPvp = 41;
        p.bestHit = 8_912;
        p.playSeconds = 214_000;
        p.activeDesign = "elite_8";
        p.designs.Add("ev_jollyroger");
        // The counts differ on purpose of display: pdr12 has 32 to spare, pdr24 is wholly in use,
        // and pdr50 is owned but not equipped.
        p.cannons =
        [
            new()
            {
                type = "pdr12",
                owned = 40,
                equipped = 8,
            },
            new()
            {
                type = "pdr24",
                owned = 20,
                equipped = 20,
                level = 2,
            },
            new() { type = "pdr50", owned = 12 },
            new()
            {
                type = "firestorm",
                owned = 10,
                equipped = 6,
                level = 3,
            },
            new()
            {
                type = "repair1",
                owned = 10,
                equipped = 4,
            },
        ];
        p.sails =
        [
            new()
            {
                type = "spirit",
                owned = 4,
                equipped = 2,
            },
            new()
            {
                type = "bermuda",
                owned = 3,
                equipped = 1,
            },
        ];
        p.presets = [new() { name = "Pirates & towers" }, new() { name = "Duel" }];
        p.SetStorage("hollow", 12_000);
        p.SetStorage("explosive", 800);
        p.SetStorage("super_plates", 6);
        // Terms of several lengths, from two and a half hours for the bosun to about 23 days for
        // the warden. The carpenter's is a fixed time in 1970 and so has long run out.
        p.crew =
        [
            new() { id = "master_gunner_3", expiresUnix = Clock.SettledUnix + 400_000 },
            new() { id = "bosun_2", expiresUnix = Clock.SettledUnix + 9_000 },
            new()
            {
                id = "crown_warden_1",
                equipped = true,
                expiresUnix = Clock.SettledUnix + 2_000_000,
            },
            new() { id = "carpenter_1", expiresUnix = 1_000 },
            new() { id = "crown_mercenary_2", expiresUnix = Clock.SettledUnix + 500_000 },
        ];
        return p;
    }
}
