/*
 * Draws the crew page from the families that CrewFamily.All works out of the profile. BuildCrew
 * settles which family is chosen, then draws the berths, the grouped list and the card, all for
 * the same moment in now. A click on a row or a call to SelectCrew only changes selectedCrew and
 * the scroll flags; the Rebuild that follows does the drawing. The flags last for one build, so
 * later rebuilds leave the scroll position alone.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using CrewGroup = Harrowdeep.UI.Ledger.CrewFamily.Group;

namespace Harrowdeep.UI.Ledger;

/// Who serves aboard, who waits ashore and who can be hired.
public sealed partial class CaptainsLedgerWindow
{
    const float CrewListHigh = 540,
        CrewRowHigh = 84,
        CrewRowStep = 92,
        CrewHeadHigh = 34;
    /// <summary>
    /// Limits the sockets drawn, not the capacity, which the label still gives in full.
    /// </summary>
    const int MostSockets = 9;

    // csharpier-ignore
    static readonly (CrewGroup Group, string Heading)[] crewGroups =
    [
        (CrewGroup.Serving, "Serving ({0})"),
        (CrewGroup.Ashore,  "Ashore ({0}) · bring them aboard"),
        (CrewGroup.ForHire, "For hire ({0})"),
        (CrewGroup.Later,   "Coming later ({0}) · their game systems are not in yet"),
    ];

    static readonly Colour absent = new(0.7f, 0.7f, 0.7f, 0.75f),
        onDuty = new(0.12f, 0.45f, 0.38f, 0.95f),
        offDuty = new(0.28f, 0.33f, 0.38f, 0.95f);

    string selectedCrew = "";
    /// <summary>
    /// Requests for the next build: crewScrollTo brings the chosen row into view, crewCardTop moves
    /// the card to the level held.
    /// </summary>
    bool crewScrollTo,
        crewCardTop = true;

    public void SelectCrew(string key)
    {
        selectedCrew = key;
        crewScrollTo = crewCardTop = true;
        // While the window is closed the key and the flags simply wait for the next build.
        if (IsOpen)
            Rebuild();
    }

    void BuildCrew(ProfileData p)
    {
        var now = CrewEffects.NowUnix;
        var families = CrewFamily.All(p, now);
        if (families.Length == 0)
        {
            Label(content, "No crew for hire yet.", Italic, 24, Muted, 0, 0, 800, TextPlace.Middle);
            return;
        }
        // An unknown or empty key falls back to the family with the lowest State. There is one to
        // be found, because the empty case has returned above.
        var chosen = Array.Find(families, family => family.Key == selectedCrew) ?? families.MinBy(static family => family.State)!;
        // Stored before the list is built, since the rows compare their key with selectedCrew to
        // mark the chosen one.
        selectedCrew = chosen.Key;
        BuildBerths(p, families, now);
        BuildCrewList(families, now);
        BuildCrewCard(chosen, p, now);
    }

    static Sprite? CrewSprite(string key) => S("HudV2/Crew/crew_" + key);

    /// A crew member's portrait, or a plain square where nobody has painted one.
    static Image Portrait(Rect parent, string key, Colour tint, float size, float x, float y) =>
        CrewSprite(key) is { } portrait ? Img(parent, portrait, tint, size, size, x, y) : Fill(parent, "Portrait", tint, size, size, x, y);

    void BuildBerths(ProfileData p, CrewFamily[] families, long now)
    {
        var capacity = CrewEffects.CapacityOf(p, now);
        Label(content, L10n.F("Berths  {0} / {1}", CrewEffects.Used(p, now), capacity), Heading, 24, GoldHi, -488, 288, 238);
        // Spells out where the capacity comes from: a base of 3 and a serving member whose effect
        // is worth 2 read as "3 base + 2" and that member's name. Held is taken as present for a
        // family that serves.
        var parts = families
            .Where(static family => family.Serves)
            .SelectMany(static family =>
                family
                    .Held!.effects.Where(static effect => effect is { supported: true, stat: "crew_capacity" })
                    .Select(effect => $"{MathF.Round(effect.value)} {L10n.T(family.First.name)}")
            )
            .Prepend(L10n.F("{0} base", CrewCatalog.BaseCapacity));
        var line = Label(content, string.Join(" + ", parts), Body, 18, Muted, -222, 240, 770);
        Tip(
            line,
            $"<b>{L10n.T("Berths")}</b>\n"
                + L10n.T(
                    "Crown officers and pet trainers take a berth when brought aboard; every other crew member serves as soon as hired."
                )
                + " "
                + L10n.F("{0} to start with; the Bosun and Crown Wardens add more.", CrewCatalog.BaseCapacity)
        );

        // Only movable crew fill a socket; the others serve without taking a berth.
        var aboard = families.Where(static family => family is { IsMovable: true, Serves: true }).ToArray();
        // Draws from one to nine sockets: a capacity of 0 still shows one, and 12 shows nine. The
        // first ones go to those aboard, the rest are drawn as free.
        for (var i = 0; i < Math.Clamp(capacity, 1, MostSockets); i++)
        {
            var isTaken = i < aboard.Length;
            var socket = Fill(content, "Berth", Colour.Black.Faded(isTaken ? 0.6f : 0.35f), 54, 54, -338 + 62 * i, 288);
            Framed(socket, isTaken ? 1.5f : 1);
            if (!isTaken)
                socket.BorderColour = goldLine.Faded(0.35f);
            if (isTaken)
                Portrait(socket.Rect, aboard[i].Key, Colour.White, 50, 0, 0);
            Tip(socket, isTaken ? Told(aboard[i].First.name, "aboard") : Told("Free berth", "Bring a crew member aboard."));
        }
    }

    void BuildCrewList(CrewFamily[] families, long now)
    {
        var list = Scroll(content, 770, CrewListHigh, -222, -50);
        // down is the distance from the top of the list and grows with each heading and row;
        // chosenAt remembers it for the chosen row.
        var (down, chosenAt) = (4f, 0f);
        foreach (var (group, heading) in crewGroups)
        {
            var those = families.Where(family => family.State == group).ToArray();
            if (those.Length == 0)
                continue;
            var colour = group == CrewGroup.Later ? Muted : GoldHi;
            Corner(Label(list, L10n.F(heading, those.Length), Heading, 18, colour, 0, 0, 700).Rect, 16, -down);
            down += CrewHeadHigh;
            foreach (var family in those)
            {
                if (family.Key == selectedCrew)
                    chosenAt = down;
                CrewRow(list, family, now, down);
                down += CrewRowStep;
            }
        }
        list.Size = new(list.Size.X, down);
        // Here 1 is the top and 0 the bottom. The chosen row is to stand 180 below the upper edge:
        // at 800 in a list 1240 high, (800 - 180) / (1240 - 540) is about 0.89, so the list
        // scrolls to 0.11. Max avoids a division by zero or less when everything fits.
        if (crewScrollTo)
            scrollTo = 1 - Math.Clamp((chosenAt - 180) / Math.Max(1, down - CrewListHigh), 0, 1);
        crewScrollTo = false;
    }

    void CrewRow(Rect list, CrewFamily family, long now, float down)
    {
        var (isChosen, isLater, who) = (family.Key == selectedCrew, family.State == CrewGroup.Later, family.First);
        var row = Card(list, "Crew_" + family.Key, 734, CrewRowHigh, tint: isChosen ? new(1, 0.88f, 0.55f) : null);
        Corner(row.Rect, 8, -down);
        if (isChosen)
            Framed(row, 2);
        Portrait(row.Rect, family.Key, isLater ? absent : Colour.White, 74, -318, 0);
        Label(row.Rect, who.name, Heading, 22, isLater ? Muted : GoldHi, -110, 15, 320);
        var (status, colour) = CrewStatus(family, now);
        Label(row.Rect, status, Body, 18, colour, -60, -15, 420);
        var category = CrewWords.Category(who.category);
        if (who.exclusive == "crown_officer")
            category += " · " + L10n.T("one aboard");
        Label(row.Rect, category, Body, 17, paper.Faded(0.75f), 200, 15, 304, TextPlace.MiddleRight);
        // An active contract shows a duty badge. Otherwise the price of the first available level
        // stands there, and nothing at all if no level is available.
        if (family.IsActive && !isLater)
        {
            var badge = Fill(row.Rect, "Badge", family.Serves ? onDuty : offDuty, 116, 24, 294, -15);
            badge.Radius = 6;
            var duty =
                !family.Serves ? "ASHORE"
                : family.IsMovable ? "ABOARD"
                : "SERVING";
            Label(badge.Rect, duty, Heading, 15, Foam, 0, 0, 108, TextPlace.Middle);
        }
        else if (family.Levels.FirstOrDefault(static level => level.available) is { } cheapest)
            PriceTag(row.Rect, cheapest);
        row.Object.Add<Button>().Clicked += () =>
        {
            selectedCrew = family.Key;
            // crewScrollTo is left alone, so the list does not jump under the pointer; only the
            // card goes to the level held.
            crewCardTop = true;
            Click();
            Rebuild();
        };
        Hover(row.Rect, 1.015f);
    }

    /// What the first level asks.
    static void PriceTag(Rect row, CrewDef level)
    {
        // Any price in pearls wins over the one in gold.
        var isPearls = level.pricePearls > 0;
        var amount = Short(isPearls ? level.pricePearls : level.priceGold);
        var price = Names(row, amount, Heading, 18, paper, 246, -15, 160, TextPlace.MiddleRight);
        Img(price.Rect, Coin(isPearls ? Currency.Pearls : Currency.Gold), Colour.White, 26, 26, 95, 0);
    }

    static (string Text, Colour Colour) CrewStatus(CrewFamily family, long now)
    {
        var hasLevels = family.Levels.Length > 1;
        // Tested first, so a family that is still to come reads so even if the profile holds a
        // level of it.
        if (family.State == CrewGroup.Later)
            return ("coming later", Muted);
        if (family.Held == null)
            return (hasLevels ? L10n.F("{0} levels", family.Levels.Length) : "not hired", Muted);
        var level = hasLevels ? L10n.F("Level {0}", family.Held.level) + "  ·  " : "";
        // An active family is taken to have a Contract; one that is held but not active has run
        // out.
        return family.IsActive ? (level + CrewWords.TimeLeft(family.Contract!, now), Foam) : (level + L10n.T("contract ran out"), Bad);
    }
}
