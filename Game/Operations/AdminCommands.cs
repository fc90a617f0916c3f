/*
 * Carries out operators' commands on a captain and returns the answer as text. The words come
 * split, with the verb at 0 and the captain at 1; the reason is whatever follows the fixed words,
 * joined again. Gold, Item and Design check the usage, then find the captain through Find, make
 * the change, and only then write it down with Record. Kick and Mute write their own ledger
 * entries, and the chat commands need a running ChatService.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Chat;
using Harrowdeep.Combat;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Operations;

/// What operators do to one captain at sea.
[ForOperators]
public static class AdminCommands
{
    /// <summary>
    /// The limits hold in both directions, for giving and for taking.
    /// </summary>
    const long MostGold = 1_000_000_000,
        MostItems = 1_000_000;
    const int LongestMute = 525_600; // minutes
    const string Removed = "Removed from the sea by an admin";

    /// By name or uid.
    public static Captain? Find(string nameOrUid, bool includeLingering = false)
    {
        // A connected captain comes before a lingering one. Names and uids must match in full, but
        // not in case.
        return CaptainRegistry.All.FirstOrDefault(IsMeant) ?? (includeLingering ? CaptainRegistry.Lingering.FirstOrDefault(IsMeant) : null);

        bool IsMeant(Captain captain) =>
            captain.Profile.name.Equals(nameOrUid, StringComparison.OrdinalIgnoreCase)
            || captain.Profile.uid.Equals(nameOrUid, StringComparison.OrdinalIgnoreCase);
    }

    public static Answer Nobody(string nameOrUid) => No($"no captain '{nameOrUid}' online on this map");

    public static Answer Gold(string[] words, string by)
    {
        // The reason is compulsory: verb, captain and amount make three words, so the fourth has
        // to be there.
        if (words.Length < 4 || Amount(words[2], MostGold) is not { } amount)
            return No("usage: gold CAPTAIN +/-N REASON");
        // A captain without a ship or profile is answered as if not online.
        if (Find(words[1]) is not { Ship: { } ship, Profile: { } profile } captain)
            return Nobody(words[1]);
        var gift = Gifts.Goods(profile, "gold", amount, Rest(words, 3));
        // The ledger takes the delta that Gifts reports, not the amount that was asked for.
        Record(captain, "admin_gold", gift.Delta, gift.Message, amount > 0, by, Rest(words, 3));
        ship.ServerRefresh();
        return Done($"{profile.name}: {gift.Answer}", captain);
    }

    public static Answer Item(string[] words, string by)
    {
        if (words.Length < 5 || Amount(words[3], MostItems) is not { } amount)
            return No("usage: item CAPTAIN ITEM_ID +/-N REASON");
        if (Find(words[1]) is not { Ship: { } ship, Profile: { } profile } captain)
            return Nobody(words[1]);
        if (Gifts.ItemRefusal(words[2], out var item) is { } refusal)
            return No(refusal);
        if (ship.Get<ShipLoadout>() is not { } hold)
            return No("failed: no hold on that ship");
        // An admin's stock has no end either, and what nobody can use yet is in no hold.
        if (hold.IsUnlimited(item!.Index))
            return No($"{item.Name} never runs out");
        if (item.Locked)
            return No($"failed: {item.Name} can't be taken to sea yet");
        // Counted before and after, so ledger and answer tell what really changed in the hold.
        var before = hold.Count(item.Index);
        // Taking stops at what is there: with 3 in the hold and -10 asked, 3 are consumed. The
        // casts to int can't overflow, as MostItems bounds the amount.
        if (amount > 0)
            hold.ServerAdd(item.Index, (int)amount);
        else
            hold.ServerConsume(item.Index, (int)Math.Min(before, -amount));
        var after = hold.Count(item.Index);
        var reason = Rest(words, 4);
        // The change always shows its sign unless it is zero: +5, -3, 0.
        var delta = $"{item.Id}:{after - before:+0;-0;0},before:{before},after:{after}";
        Record(captain, "admin_item", delta, Gifts.OfItem(item, after - before, amount > 0, reason), amount > 0, by, reason);
        return Done($"{profile.name}: {item.Name} {before:N0} -> {after:N0}", captain);
    }

    public static Answer Design(string[] words, string by)
    {
        if (words.Length < 5 || words[3] is not ("+" or "-"))
            return No("usage: design CAPTAIN DESIGN_ID +|- REASON");
        if (Find(words[1]) is not { Ship: { } ship, Profile: { } profile } captain)
            return Nobody(words[1]);
        var (id, isGiven, reason) = (words[2], words[3] == "+", Rest(words, 4));
        // No refusal means that the profile has been changed already; the lines below only record
        // and show it.
        if (Gifts.ApplyDesign(profile, id, isGiven, reason, out var message, out var wasActive) is { } refusal)
            return No($"failed: {profile.name} {refusal}");
        Record(captain, "admin_design", $"{id}:{words[3]},active:{profile.activeDesign}", message, isGiven, by, reason);
        // The captain was sailing this design, so the ship herself has to be set up again, not
        // just the figures.
        if (wasActive)
            ship.ServerApplyShip();
        ship.ServerRefresh();
        ship.ServerSendSnapshot();
        ship.Get<ShipLoadout>()?.ServerNotice(message, isGiven);
        return Done($"{profile.name}: {AsIs.Unwrap(message)}", captain);
    }

    public static Answer Kick(string[] words, string by)
    {
        if (words.Length < 2)
            return No("usage: kick CAPTAIN [REASON]");
        if (Find(words[1], includeLingering: true) is not { } captain)
            return No($"no captain '{words[1]}' at sea on this server");
        var (name, reason) = (captain.Profile.name, Rest(words, 2));
        // True for a captain whose ship only lingers. There is no connection to close then, and
        // the kick goes into the server log but not into ledger or feed.
        if (CaptainRegistry.ExpireLinger(captain.Profile.uid))
        {
            Log.Info($"Admin kick by {by}: {name}'s lingering ship leaves ({reason})");
            return Done($"{name} was not connected; the lingering ship leaves the sea now");
        }
        // Written before the removal, while the captain is still registered.
        captain.Ledger("admin_kick", $"by:{by},reason:{InLedger(reason)}");
        CaptainRegistry.Remove(captain.ClientId, reason.Length > 0 ? $"{Removed}: {AsIs.Wrap(reason)}" : $"{Removed}.");
        Log.Info($"Admin kick by {by}: {name} ({reason})");
        OpsReporter.Feed("admin", $"{by} kicked {name}: {reason}");
        return Done($"kicked {name}");
    }

    public static Answer Mute(string[] words, string by)
    {
        // The words after the minutes are optional here, unlike the reason for gold, items and
        // designs.
        if (words.Length < 3 || !Whole(words[2], out var minutes) || minutes is < 1 or > LongestMute)
            return No("usage: mute CAPTAIN MINUTES(1..525600) [REASON]");
        if (!ChatService.Instance)
            return No("failed: chat not running");
        var captain = Find(words[1]);
        // A captain who isn't here can be muted too, by the name as typed. One found by uid is
        // muted under the profile's name.
        var (target, reason) = (captain?.Profile.name ?? words[1], Rest(words, 3));
        ChatService.Instance.AdminMute(target, (int)minutes, by, reason);
        captain?.Ledger("admin_mute", $"minutes:{minutes},by:{by},reason:{InLedger(reason)}");
        return Done($"{target} muted for {minutes} minute(s){(captain == null ? " (not on this server)" : "")}");
    }

    public static Answer Unmute(string[] words)
    {
        if (words.Length < 2)
            return No("usage: unmute CAPTAIN");
        if (!ChatService.Instance)
            return No("failed: chat not running");
        var target = Find(words[1])?.Profile.name ?? words[1];
        return ChatService.Instance.AdminUnmute(target) ? Done($"{target} can chat again") : No($"{target} was not muted here");
    }

    public static Answer Mutes() => ChatService.Instance ? Done(ChatService.Instance.AdminModsJson()) : No("failed: chat not running");

    /// <summary>
    /// Writes twice: for the operators into the ledger, with who and why, and for the captain into
    /// their own log, which gets only the message.
    /// </summary>
    static void Record(Captain captain, string what, string delta, string message, bool isGiven, string by, string reason)
    {
        captain.Ledger(what, $"{delta},by:{by},reason:{InLedger(reason)}");
        captain.Log(isGiven ? "received" : "used", message);
    }

    static string Rest(string[] words, int from) => string.Join(' ', words.Skip(from));

    /// Commas part the ledger's entries.
    static string InLedger(string reason) => reason.Replace(',', ';');

    /// <summary>
    /// Null for a word that is no number, for 0 and for anything beyond the limit, so callers need
    /// just one check.
    /// </summary>
    static long? Amount(string word, long most) =>
        Whole(word, out var amount) && amount != 0 && amount >= -most && amount <= most ? amount : null;

    /// <summary>
    /// Takes a leading sign and digits only: "+5" is read as 5, while "1,000" and "5.0" are
    /// refused.
    /// </summary>
    static bool Whole(string word, out long number) =>
        long.TryParse(word, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number);
}
