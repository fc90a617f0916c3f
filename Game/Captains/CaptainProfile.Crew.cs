/*
 * Keeps the captain's crew: adds members by grant or purchase, moves them aboard or ashore, and
 * takes them off duty when a contract ends. Grants and purchases meet in Enlist, which adds the
 * entry or lengthens the contract. WatchCrew runs two timers, one for buying explosive shot and
 * one for ending contracts. A contract's end is kept in Unix seconds, and is 0 for a member who
 * isn't hired by time. Grants, expiry and restocking call ServerRefit themselves, while BuyCrew
 * and MoveCrew only hand back an Answer.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Captains;

/// The crew: hired, won, brought aboard, and gone when a contract ends.
public sealed partial class CaptainProfile
{
    const long Day = 86400;
    const float CrewCheckEvery = 30,
        RestockEvery = 5;
    const int Restocked = LoadoutCatalog.Explosive,
        RestockFrom = 99,
        RestockTo = 500;

    /// <summary>
    /// The crew check starts at zero and so runs on the first call of WatchCrew; restocking first
    /// waits its full interval.
    /// </summary>
    float untilCrewCheck,
        untilRestock = RestockEvery;

    /// <summary>
    /// Takes the time passed off both timers. Restocking stands first because the early return of
    /// the crew check would otherwise skip it.
    /// </summary>
    void WatchCrew()
    {
        untilRestock -= Clock.Delta;
        if (untilRestock <= 0)
        {
            untilRestock = RestockEvery;
            ServerQuartermaster();
        }
        untilCrewCheck -= Clock.Delta;
        if (untilCrewCheck > 0)
            return;
        untilCrewCheck = CrewCheckEvery;
        ServerCrewExpiry();
    }

    /// Answers "ok", or why not.
    public string ServerGrantCrew(string id, int days, string source)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return "no captain";
        if (CrewCatalog.Get(id) is not { } member)
            return "unknown crew id";
        // A grant is worth at least one day, even if 0 or less was asked. For a member who isn't
        // timed, Enlist ignores the days.
        days = Math.Max(1, days);
        var owned = Enlist(p, member, days);
        captain.Ledger("crew", $"grant:{id},days:{days},source:{source},until:{owned.expiresUnix}");
        Log.Info($"Crew grant {id} ({days} d, {source}) -> {p.uid} {p.name}");
        Notice(
            member.Timed
                ? $"{member.name} joined your crew: +{days} day{(days > 1 ? "s" : "")} (Crew page, C)"
                : $"{member.name} joined your crew (Crew page, C)",
            true
        );
        ServerRefit();
        return "ok";
    }

    /// A running contract grows longer, a finished one begins anew.
    static CrewOwned Enlist(ProfileData p, CrewDef member, int days)
    {
        var now = CrewEffects.NowUnix;
        var owned = p.crew.Find(one => one.id == member.id);
        if (owned == null)
            p.crew.Add(owned = new CrewOwned { id = member.id, acquiredUnix = now });
        // Days are added to the later of now and the present end. With 2 days left, 3 more end in
        // 5 days; a contract that ended last week ends 3 days from now.
        owned.expiresUnix = member.Timed ? Math.Max(owned.expiresUnix, now) + days * Day : 0;
        // Who has only one level serves as soon as he is there.
        if (!CrewCatalog.Movable(member))
            owned.equipped = true;
        return owned;
    }

    public void ServerRewardCrew(string[] pool, int days, string source)
    {
        // An empty pool rewards nobody, and no pick is tried.
        if (pool.Length > 0)
            ServerGrantCrew(Dice.Shared.Pick(pool), days, source);
    }

    /// <summary>
    /// Every refusal comes before the first change, so a refused order leaves purse and crew as
    /// they were. Payment is taken just before Enlist.
    /// </summary>
    Answer BuyCrew(ProfileData p, string id, int units)
    {
        if (CrewCatalog.Get(id) is not { available: true } member)
            return No("That crew member is not for hire.");
        var now = CrewEffects.NowUnix;
        var owned = p.crew.Find(one => one.id == id);
        // A member who can't be moved serves by being hired, so a higher level with the same key
        // makes this one pointless. A rival blocks the purchase only while Active counts him as
        // serving; an equal or lower level doesn't.
        if (!CrewCatalog.Movable(member))
            foreach (var one in p.crew)
                if (
                    CrewEffects.Active(one, now)
                    && CrewCatalog.Get(one.id) is { } other
                    && other.key == member.key
                    && other.level > member.level
                )
                    return No($"Your {other.name} level {other.level} already serves: level {member.level} would add nothing.");
        if (!member.Timed && owned != null)
            return No($"{member.name} already serves you.");
        if (!member.Timed)
            units = 1;
        var days = units * Math.Max(1, member.daysPerUnit);
        // The same sum as in Enlist, done ahead to test the limit before any payment. With 10 days
        // left and 2 units of 7 days, the end lies 24 days ahead, which a limit of 20 refuses.
        var until = Math.Max(now, owned?.expiresUnix ?? 0) + days * Day;
        if (member is { Timed: true, maxStackDays: > 0 } && until - now > member.maxStackDays * Day)
            return No($"{member.name}: at most {member.maxStackDays} days ahead.");
        var (gold, pearls) = (member.priceGold * units, member.pricePearls * units);
        if (p.gold < gold)
            return No($"Not enough gold ({gold:N0} needed).");
        if (p.pearls < pearls)
            return No($"Not enough pearls ({pearls:N0} needed).");
        p.gold -= gold;
        p.pearls -= pearls;
        owned = Enlist(p, member, days);
        Captain!.Ledger("crew", $"buy:{id},units:{units},gold:-{gold},pearls:-{pearls},until:{owned.expiresUnix}");
        ServerLog(
            "paid",
            gold == 0 ? $"{member.name} hired for {pearls:N0} pearls."
                : pearls == 0 ? $"{member.name} hired for {gold:N0} gold."
                : $"{member.name} hired for {gold:N0} gold and {pearls:N0} pearls."
        );
        // Enlist reads the clock again and may be a second later than now; rounding to one decimal
        // hides that, so one fresh day reads "1" and gets no plural.
        var left = $"{(owned.expiresUnix - now) / (double)Day:0.#}";
        return Done(member.Timed ? $"{member.name}: serves {left} more day{(left == "1" ? "" : "s")}" : $"{member.name} joined your crew");
    }

    Answer MoveCrew(ProfileData p, string id, bool isAboard)
    {
        if (p.crew.Find(one => one.id == id) is not { } owned)
            return No("You don't have that crew member.");
        var member = CrewCatalog.Get(id);
        var name = member?.name ?? id;
        if (!CrewCatalog.Movable(member))
            return No($"{name} serves as soon as hired and cannot be sent ashore.");
        // Only coming aboard needs the consent of EquipRefusal; going ashore just needs him to be
        // aboard now.
        if (isAboard && CrewEffects.EquipRefusal(p, owned, CrewEffects.NowUnix) is { } refused)
            return No(refused);
        if (!isAboard && !owned.equipped)
            return No($"{name} is already ashore.");
        owned.equipped = isAboard;
        Captain!.Ledger("crew", (isAboard ? "aboard:" : "ashore:") + id);
        return Done(isAboard ? $"{name} came aboard" : $"{name} went ashore");
    }

    /// Contracts run on while the captain is ashore; who has none any more leaves the ship.
    void ServerCrewExpiry()
    {
        if (Captain is not { Profile: { } p } captain)
            return;
        var (now, hasLeft) = (CrewEffects.NowUnix, false);
        foreach (var owned in p.crew)
        {
            // Whoever is ashore is skipped, and clearing the flag below means the next check skips
            // him too, so one expiry is reported once. The entry stays in the list, where Enlist
            // can find and renew it.
            if (!owned.equipped || CrewEffects.Active(owned, now))
                continue;
            owned.equipped = false;
            hasLeft = true;
            captain.Ledger("crew", "expired:" + owned.id);
            Notice($"{CrewCatalog.Get(owned.id)?.name ?? owned.id}'s contract ran out", false);
        }
        // One refit serves all who left in this check.
        if (hasLeft)
            ServerRefit();
    }

    /// Buys explosive shot when it runs low, like any order of the captain's.
    void ServerQuartermaster()
    {
        // Buys only if the crew offers restocking, there is a hold, the shot isn't unlimited, and
        // 99 or fewer are left.
        if (!Crew.AmmoRestock || Get<ShipLoadout>() is not { } hold || hold.IsUnlimited(Restocked) || hold.Count(Restocked) > RestockFrom)
            return;
        var entry = LoadoutCatalog.All[Restocked];
        // The smaller of the gap up to 500 and what the captain can afford: with 60 aboard and the
        // means for 200, it orders 200 and not 440.
        var n = (int)Math.Min(RestockTo - hold.Count(Restocked), MaxAffordableShots(entry, Captain?.Profile));
        // The order goes through the shop, whose refusal ends the matter quietly: no ledger line,
        // notice or refit.
        if (n < 1 || !ServerShop(ShopOp.BuyAmmoShots, entry.Id, 0, n).IsDone)
            return;
        Captain!.Ledger("crew", $"quartermaster:{entry.Id}:+{n}");
        Notice($"Quartermaster: bought {n:N0} {entry.Name} ({AmmoPrice(entry, n):N0} pearls)", true);
        ServerRefit();
    }
}
