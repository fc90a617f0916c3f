/*
 * Draws the card of the chosen crew member, with a block for each level and the buttons that send
 * orders. BuildCrewCard stacks the blocks by the height that CrewLevel answers, and CrewLevel in
 * turn adds the height that CrewActions answers for its buttons. Heights are thus known only after
 * drawing, which is why blocks and list get their size last. The buttons only place an order;
 * nothing here changes the profile.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// One crew member: who he is, and every level with its price, contract and use.
public sealed partial class CaptainsLedgerWindow
{
    const float CrewLevelsHigh = 306,
        EffectHigh = 23;
    const long DaySeconds = 86400;

    void BuildCrewCard(CrewFamily family, ProfileData p, long now)
    {
        var (who, isLater) = (family.First, family.State == CrewFamily.Group.Later);
        var box = Panel(content, 446, 630, 390, -8);
        Halo(box, new(1, 0.8f, 0.4f, 0.28f), 360, 250, 0, 224);
        Portrait(box, family.Key, isLater ? absent : Colour.White, 164, 0, 226);
        Shadow(Label(box, who.name, Heading, 30, isLater ? Muted : GoldHi, 0, 124, 420, TextPlace.Middle));
        Note(box, who.description, Italic, 18, isLater ? Muted : Foam, 0, 80, 410, 46).SmallestSize = 15;
        var (line, colour) = CrewLine(family, now);
        if (line.Length > 0)
            Label(box, line, Heading, 17, colour, 0, 36, 426, TextPlace.Middle);

        var list = Scroll(box, 430, CrewLevelsHigh, 0, -142, isMain: false);
        // heldAt stays 0 when no level is held, which the clamp below turns into the top of the
        // list.
        var (down, heldAt) = (4f, 0f);
        foreach (var level in family.Levels)
        {
            if (level == family.Held)
                heldAt = down;
            // The answer is the height of the block, and 8 is the gap to the next one.
            down += CrewLevel(list, family, level, p, now, down) + 8;
        }
        list.Size = new(list.Size.X, down);
        // Takes the last entry of scrolls to be the list made above, so no other Scroll may come
        // in between. With the held level at 320 in a list 938 high, 316 / 632 gives 0.5, the
        // middle.
        if (crewCardTop)
            savedScroll[scrolls[^1].Key] = 1 - Math.Clamp((heldAt - 4) / Math.Max(1, down - CrewLevelsHigh), 0, 1);
        crewCardTop = false;
    }

    static (string Text, Colour Colour) CrewLine(CrewFamily family, long now)
    {
        if (family.State == CrewFamily.Group.Later)
            return (L10n.F("Coming later · {0}", CrewWords.WaitsFor(family.First)), Muted);
        // An empty text means there is nothing to tell, and the caller then draws no label.
        if (family.Held == null)
            return (family.First.exclusive == "crown_officer" ? "Only one Crown officer serves at a time" : "", Muted);
        var level = family.Levels.Length > 1 ? L10n.F("Level {0}", family.Held.level) + " · " : "";
        if (!family.IsActive)
            return (L10n.F("Yours: {0}", level + L10n.T("contract ran out · hire again")), Bad);
        var duty = L10n.T(
            !family.IsMovable ? "serving"
            : family.Serves ? "aboard"
            : "ashore"
        );
        return (L10n.F("Yours: {0}", $"{level}{duty} · {CrewWords.TimeLeft(family.Contract!, now)}"), family.Serves ? Good : Foam);
    }

    /// Lays out one level and answers how high it became.
    float CrewLevel(Rect list, CrewFamily family, CrewDef level, ProfileData p, long now, float down)
    {
        const float Wide = 398,
            Edge = 14,
            Text = Wide - 2 * Edge;
        // Null when the profile has no such level; the checks that follow are asked with it all
        // the same.
        var owned = CrewFamily.Owned(p, level.id);
        var (isActive, serves) = (CrewEffects.Active(owned, now), CrewEffects.Serving(p, owned, now));
        // The height of 10 is only a start; the block gets its real size once its text and buttons
        // are laid out.
        var block = Card(list, "Level_" + level.id, Wide, 10);
        if (serves)
            (block.Colour, block.BorderColour) = (new(0.05f, 0.16f, 0.1f, 0.6f), Good.Faded(0.4f));
        var (box, y) = (Corner(block.Rect, 4, -down), 6f);

        var name = family.Levels.Length == 1 ? L10n.T("Terms") : L10n.F("Level {0}", level.level);
        Put(name, Heading, 20, level.available ? GoldHi : Muted, 26, 150);
        var perHire = level.daysPerUnit == 1 ? "Contract · {0} day per hire" : "Contract · {0} days per hire";
        var terms = level.Timed ? L10n.F(perHire, level.daysPerUnit) : L10n.T("Permanent");
        Corner(Label(box, terms, Body, 16, Muted, 0, 0, 216, TextPlace.MiddleRight).Rect, Wide - Edge - 216, -8);
        if (level.available && owned != null)
        {
            // An active contract can still be idle: in a family that is not movable, that is put
            // down to a higher level.
            var state = !isActive
                ? L10n.T("Contract ran out · hire again")
                : L10n.T(
                    family.IsMovable
                        ? serves
                            ? "Aboard"
                            : "Ashore"
                        : serves
                            ? "Serving"
                            : "Not serving: a higher level serves"
                );
            if (isActive && level.Timed)
                state += $" · {CrewWords.TimeLeft(owned, now)}{CrewWords.Until(owned)}";
            Put(
                state,
                Heading,
                16,
                !isActive ? Bad
                    : serves ? Good
                    : Foam,
                24,
                Text
            );
        }
        foreach (var effect in level.effects)
            if (effect.supported)
                Put("· " + CrewWords.Of(effect), Body, 18, Foam, EffectHigh, Text);
        // Effects that are not supported yet come after those that work. The heading "Later:" is
        // left out on a level that is not available, though its effects are still listed.
        var waiting = Array.FindAll(level.effects, static effect => !effect.supported);
        if (level.available && waiting.Length > 0)
            Put(L10n.T("Later:"), Italic, 16, Muted, EffectHigh, Text);
        foreach (var effect in waiting)
            Put("– " + CrewWords.Of(effect), Body, 17, Muted, EffectHigh, Text);
        if (level.available)
            y += CrewActions(box, family, level, owned, p, now, y + 6);
        block.Rect.Size = new(Wide, y + 10);
        return y + 10;

        // Writes at the current y and then moves y on, so the order of the calls is the order on
        // the card.
        void Put(string text, Font font, float size, Colour colour, float high, float wide)
        {
            Corner(Label(box, text, font, size, colour, 0, 0, wide).Rect, Edge, -y + 2);
            y += high;
        }
    }

    /// Hiring, and coming aboard or going ashore. Answers the height it took.
    float CrewActions(Rect box, CrewFamily family, CrewDef level, CrewOwned? owned, ProfileData p, long now, float y)
    {
        const float Middle = 199,
            High = 44;
        var isActive = CrewEffects.Active(owned, now);
        // A permanent hire that is active cannot be bought again, while a timed one can be
        // extended. Moving needs an active contract and a movable family.
        var (canHire, canMove) = (!isActive || level.Timed, family.IsMovable && isActive);
        if (!canHire && !canMove)
            return 0;
        // Two controls share the width of one: hiring is 226 wide around 129 and covers 16 to 242,
        // moving is 126 wide around 319 and covers 256 to 382. A single control covers 16 to 382.
        var (hireWide, hireX) = canMove ? (226f, Middle - 70) : (366, Middle);
        // An obstacle is shown in place of the button, so the order cannot be given from here.
        if (canHire && CrewObstacle(family, level, owned, p, now) is { } obstacle)
            Place(Note(box, obstacle, Body, 16, Muted, 0, 0, hireWide, High).Rect, hireX);
        else if (canHire)
        {
            var caption = HireCaption(level, owned != null, isActive);
            var hire = Btn(box, caption, hireWide, High, 0, 0, () => Order(ShopOp.BuyCrew, level.id), size: 16, kind: UiStyle.Kind.Primary);
            Place(Wrapped(hire).Rect, hireX);
        }
        if (canMove)
        {
            var (wide, x) = canHire ? (126f, Middle + 120) : (366, Middle);
            // owned is taken as present, because canMove asks for an active contract. The refusal
            // matters only to someone ashore; going ashore is not checked.
            if (!owned!.equipped && CrewEffects.EquipRefusal(p, owned, now) is { } refusal)
            {
                // Picks the short text by words in the refusal, so this has to look at the
                // untranslated text. Changed wording would fall through to the last case; the tip
                // gives the whole reason.
                var why =
                    refusal.Contains("No room") ? "Berths full"
                    : refusal.Contains("Crown officer") ? "Crown officer serving"
                    : "Can't come aboard";
                var label = Note(box, why, Heading, 15, Bad, 0, 0, wide + 12, High);
                Place(label.Rect, x);
                Tip(label, PieceTranslator.Translate(refusal));
            }
            else if (owned.equipped)
                Place(Wrapped(Btn(box, "Send ashore", wide, High, 0, 0, () => Order(ShopOp.CrewAshore, level.id), size: 15)).Rect, x);
            else
                Place(Wrapped(Btn(box, "Bring aboard", wide, High, 0, 0, () => Order(ShopOp.CrewAboard, level.id), true, 15)).Rect, x);
        }
        // The answer has to match what was drawn: 54 for the buttons alone, 76 with the line about
        // days ahead.
        if (level is not { Timed: true, maxStackDays: > 0 })
            return High + 10;
        var ahead = L10n.F("Up to {0} days ahead", level.maxStackDays);
        Place(Label(box, ahead, Body, 16, Muted, 0, 0, 366, TextPlace.Middle).Rect, Middle, 36);
        return High + 32;

        // y counts down from the top of the block to the upper edge of the control, and half of
        // High leads to its middle.
        void Place(Rect rect, float x, float below = 0) => rect.Pin(0, 1, new(x, -y - High / 2 - below));
    }

    static string HireCaption(CrewDef level, bool isKnown, bool isActive)
    {
        var price = CrewWords.Price(level);
        if (!level.Timed)
            return L10n.F("Hire · {0}", price);
        // A running contract is extended, one that has run out is hired again, and an unknown one
        // is hired for the first time.
        return L10n.F(
            isActive ? "Extend +{0}"
                : isKnown ? "Rehire {0}"
                : "Hire {0}",
            $"{CrewWords.Days(level.daysPerUnit)} · {price}"
        );
    }

    /// Why hiring would come to nothing, or null.
    static string? CrewObstacle(CrewFamily family, CrewDef level, CrewOwned? owned, ProfileData p, long now)
    {
        // Counts only higher levels whose contract still runs; one that has run out does not stand
        // in the way.
        bool IsHigher(CrewDef other) => other.level > level.level && CrewEffects.Active(CrewFamily.Owned(p, other.id), now);
        if (!family.IsMovable && family.Levels.Any(IsHigher))
            return "A higher level already serves";
        // Asks whether one more hire would go beyond the limit, in seconds. With a limit of 30
        // days and 7 per hire, 24 days left make 31 and are refused, while 23 make exactly 30 and
        // pass. A contract that has run out is never full.
        var isFull =
            level is { Timed: true, maxStackDays: > 0 }
            && CrewEffects.Active(owned, now)
            && owned!.expiresUnix - now + level.daysPerUnit * DaySeconds > level.maxStackDays * DaySeconds;
        return isFull ? L10n.F("Contract full ({0} days ahead)", level.maxStackDays) : null;
    }
}
