/*
 * Draws the ledger's captain page from a ProfileData: a record card on the left, level and elite
 * progress at the upper right, and statistics with shortcuts to four other tabs below.
 * BuildCaptain calls the three builders, which hang their panels on the shared content rect at
 * fixed places and don't need each other's results. Progress turns counts into shares from 0 to 1
 * with Share, and ProgressRow draws each on a bar from Trough. The waters and the gun figures also
 * ask the live ship, and both have a fallback without one.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Ledger;

/// The captain's record: who he is, how far he is, what he has done.
public sealed partial class CaptainsLedgerWindow
{
    void BuildCaptain(ProfileData p)
    {
        // The three panels share one fixed layout: the card covers x -613 to -203, the other two
        // -192 to 608, with a gap of 14 between them from y 2 down to -12. Resizing one means
        // moving its neighbours.
        RecordCard(p);
        Progress(p);
        Statistics(p);
    }

    void RecordCard(ProfileData p)
    {
        var card = Panel(content, 410, 620, -408, -8);
        Img(card, LoginChrome.Sprite("T_LoginCrest"), Colour.White, 140, 140, 0, 222);
        // The name and the UID go through Names, not Label, because they are the player's own
        // words and not the game's.
        Names(card, p.name, Heading, 36, GoldHi, 0, 128, 390, TextPlace.Middle);
        var rank = RankCatalog.RankOf(p);
        Img(card, RankMedal.Get(rank), Colour.White, 46, 46, -150, 90);
        Label(card, L10n.F("{0}  ·  rank {1}", L10n.T(RankCatalog.Name(rank)), rank), Italic, 21, GoldHi, 22, 90, 290, TextPlace.Middle);
        Names(card, "UID  " + p.uid, Heading, 20, Foam, -44, 48, 270, TextPlace.Middle);
        Btn(
            card,
            "Copy",
            86,
            38,
            150,
            48,
            () =>
            {
                Input.Clipboard = p.uid;
                Status("UID copied to the clipboard", Good, 2.5);
                Click();
            },
            size: 17
        );
        // A negative creation time counts as 0, so such a profile shows 1 January 1970.
        var since = DateTimeOffset.FromUnixTimeSeconds(Math.Max(0, p.createdUnix)).UtcDateTime;
        Told(L10n.F("Member since  {0}", Day(since, "d MMM yyyy")), 10);
        // The second figure is the minutes past the hour, padded to two digits: 7500 s are 125
        // minutes, which leaves 05.
        Told(L10n.F("Time at sea  {0}h {1:00}m", p.playSeconds / 3600, p.playSeconds / 60 % 60), -20);
        Told(L10n.F("Waters  {0}", L10n.T(Waters(p))), -50);
        var design = DesignCatalog.Get(p.activeDesign);
        Img(card, DesignSprite(design.Id), Colour.White, 352, 198, 0, -172);
        Label(card, design.Name, Heading, 22, KindColour(design), 0, -284, 390, TextPlace.Middle);

        void Told(string text, float y) => Label(card, text, Body, 19, Muted, 0, y, 390, TextPlace.Middle);
    }

    /// The joined sea is one map to its server: there the region counts in which the ship is.
    static string Waters(ProfileData p)
    {
        // The zone is asked for only when the joined sea is active and the local ship exists; if
        // either is missing, the profile's last map is looked up instead. A ship outside every
        // zone gives null here and does not go back to the catalogue.
        var here =
            SeaWorld.Active && MapRuntime.LocalShip().OrNull() is { } ship
                ? SeaWorld.ZoneAt(ship.Position)?.def
                : MapCatalog.Load()?.Get(p.lastMap);
        // Without a map, or with an empty display name, the bare key of the last map is returned,
        // and RecordCard passes that through L10n.T as well.
        return here?.displayName is { Length: > 0 } name ? name : p.lastMap;
    }

    void Progress(ProfileData p)
    {
        var panel = Panel(content, 800, 300, 208, 152);
        // Quests open the next level, not experience: as the bar at sea says.
        var quests = QuestCatalog.DoneAtLevel(p, p.level);
        // The top level is tested first, since no further quests count there: its bar is simply
        // full. Below it, the text changes to the Pirate Test once the quests are done, and Share
        // keeps the bar at 1 even if more were done than needed.
        ProgressRow(
            panel,
            "badge_level",
            p.level,
            L10n.F("Level {0}", p.level),
            p.level >= QuestCatalog.MaxLevel ? L10n.F("XP {0:N0}  ·  every sea open", p.xp)
                : quests >= QuestCatalog.PerLevel ? L10n.F("Pirate Test ready  ·  XP {0:N0}", p.xp)
                : L10n.F("Quests {0}/{1}  ·  XP {2:N0}", quests, QuestCatalog.PerLevel, p.xp),
            p.level >= QuestCatalog.MaxLevel ? 1 : Share(quests, 0, QuestCatalog.PerLevel),
            XpGreen,
            72
        );
        // At the highest elite level there is no next threshold, so this branch never asks ElpFor
        // for one and passes a full bar.
        if (p.eliteLevel >= EconomyCatalog.MaxEliteLevel)
            ProgressRow(
                panel,
                "badge_elite",
                p.eliteLevel,
                L10n.F("Elite {0}", p.eliteLevel),
                L10n.F("{0:N0} elite points   ·   highest elite level", p.elitePoints),
                1,
                Teal,
                -48
            );
        else
        {
            var nextElite = EconomyCatalog.ElpFor(p.eliteLevel + 1);
            // Find stops at the first match in catalogue order, so the design named is the nearest
            // one only while elite designs are listed by rising level.
            var design = Array.Find(DesignCatalog.All, design => design.Kind == DesignKind.Elite && design.EliteLevel > p.eliteLevel);
            var prize = design == null ? "" : L10n.F("   ·   next design: {0} at elite {1}", L10n.T(design.Name), design.EliteLevel);
            ProgressRow(
                panel,
                "badge_elite",
                p.eliteLevel,
                L10n.F("Elite {0}", p.eliteLevel),
                L10n.F("{0:N0} / {1:N0} elite points{2}", p.elitePoints, nextElite, prize),
                Share(p.elitePoints, EconomyCatalog.ElpFor(p.eliteLevel), nextElite),
                Teal,
                -48
            );
        }
        Note(
            panel,
            "Elite points come from every elite ball that hits (Explosive, Shrapnel, Ice, Skull). Elite cannons multiply them.",
            Italic,
            17,
            Muted,
            0,
            -122,
            760,
            42
        );
    }

    /// <summary>
    /// How far `held` has come from `from` to `to`: 150 between 100 and 300 gives 50 / 200 = 0.25.
    /// The cast comes before the division, which would otherwise drop the fraction. Equal ends give
    /// 0 instead of dividing by zero, and values outside the range are cut to 0 or 1.
    /// </summary>
    static float Share(long held, long from, long to) => to == from ? 0 : Math.Clamp((float)(held - from) / (to - from), 0, 1);

    /// <summary>
    /// `y` is the row's middle and all its parts are placed around it, from the title at y + 28 to
    /// the text at y - 40. Progress sets its two rows 120 apart, at 72 and -48.
    /// </summary>
    static void ProgressRow(Rect panel, string badge, int value, string title, string told, float share, Colour colour, float y)
    {
        var sign = Img(panel, Econ(badge), Colour.White, 92, 92, -336, y - 4);
        Shadow(Label(sign.Rect, $"{value}", Heading, 32, Foam, 0, 0, 92, TextPlace.Middle));
        Label(panel, title, Heading, 28, GoldHi, 20, y + 28, 600);
        var (bar, percent) = Trough(panel, 600, 28, 20, y - 8, colour, 17);
        bar.Amount = share;
        // Rounded to a whole percent, so a share of 0.996 already reads 100% while the bar is not
        // quite full.
        percent.Plain($"{100 * share:0}%");
        Label(panel, told, Body, 17, Muted, 20, y - 40, 600);
    }

    /// A bar that fills from the left, with a text on it.
    static (HudBar Bar, Line Text) Trough(Rect parent, float w, float h, float x, float y, Colour colour, float size)
    {
        var bar = new HudBar("Fill", parent.Object, colour, new(w, h), new(x, y)) { Rim = goldLine };
        return (bar, bar.Write(size));
    }

    void Statistics(ProfileData p)
    {
        var panel = Panel(content, 800, 304, 208, -164);
        // Centred on the four rows below, whose middles run from 106 to -8, so its own middle is
        // 49. Another row would need it longer and lower.
        Fill(panel, "Divider", new(0.86f, 0.66f, 0.3f, 0.45f), 2, 144, 0, 49);
        // Range and reload are read from the ship in the world, not from the profile; without a
        // ship or battery that row shows a dash.
        var battery = ShipLoadout.Local.OrNull()?.Get<ShipCannonBattery>();
        (string Left, string LeftValue, string Right, string RightValue)[] rows =
        [
            ("Hull", $"{EconomyCatalog.MaxHp(p):N0}", "Ships sunk", $"{p.sinksNpc:N0}"),
            ("Cannons", $"{EconomyCatalog.Equipped(p)} / {EconomyCatalog.CannonSlots(p)}", "Captains sunk", $"{p.sinksPvp:N0}"),
            ("Decks", L10n.F("{0} gold  ·  {1} elite", p.goldDecks, p.eliteDecks), "Best hit", $"{p.bestHit:N0}"),
            (
                "Range · reload",
                battery ? L10n.F("{0:0} m  ·  {1:0.0} s", battery.RangeMeters, battery.CooldownSeconds) : "-",
                "Designs",
                $"{DesignCatalog.All.Count(design => DesignCatalog.Owned(p, design.Id))} / {DesignCatalog.All.Length}"
            ),
        ];
        for (var i = 0; i < rows.Length; i++)
        {
            var y = 106 - 38 * i;
            Label(panel, rows[i].Left, Body, 20, stat, -290, y, 180);
            Label(panel, rows[i].LeftValue, Heading, 20, Foam, -120, y, 200, TextPlace.MiddleRight);
            Label(panel, rows[i].Right, Body, 20, stat, 120, y, 190);
            Label(panel, rows[i].RightValue, Heading, 20, Foam, 300, y, 160, TextPlace.MiddleRight);
        }
        // Each pass has its own `to`, so every button keeps the tab it was made with.
        foreach (
            var (name, to, x) in new[]
            {
                ("Shipyard", Tab.Ships, -282f),
                ("Shop", Tab.Foundry, -94f),
                ("Decks", Tab.Decks, 94f),
                ("Chandlery", Tab.Chandlery, 282f),
            }
        )
            Btn(panel, name, 170, 50, x, -100, () => Turn(to), size: 19);
    }
}
