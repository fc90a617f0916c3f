/*
 * Changes a captain's stored profile on an operator's order, and repeats such changes on a save
 * made without them. AdminEdit and AdminDesignEdit bring their own checks to a shared Give, which
 * loads the profile, applies the gift and stores it with a ledger line. GiveAgain reads those
 * lines back through IsGift and applies them with the same inner Give. The text of a ledger line
 * is therefore a format: what one writes, the other must be able to read.
 */
using System.Globalization;

namespace Harrowdeep.Net.Profiles;

/// What operators give to captains ashore. At sea the sea server has the captain, and does it.
[ForOperators]
public sealed partial class ProfileService
{
    /// <summary>
    /// GiveAgain finds its ledger lines by these values, and DesignReason also selects the rules;
    /// lines stored under other values would not be repeated.
    /// </summary>
    const string AdminServer = "admin",
        EditReason = "admin_edit",
        DesignReason = "admin_design";
    /// <summary>
    /// A lease younger than this bars a change ashore; from 60 seconds on it no longer does, even
    /// if it was not released.
    /// </summary>
    const double OnlineLeaseSeconds = 60;
    const long MostGiven = 1_000_000_000;
    const int LongestItem = 64;

    ProfileResponse AdminEdit(ProfileRequest request) =>
        Give(request, EditReason, "gold / item command", static edit =>
            edit.amount is 0 or < -MostGiven or > MostGiven ? "amount must be non-zero, at most 1e9" : null
        );

    ProfileResponse AdminDesignEdit(ProfileRequest request) => Give(request, DesignReason, "design command", static edit => Clean(
                edit.reason,
                LongestReason
            ).Length == 0
                ? NoReason
            : edit.amount == 0 ? "amount: +1 gives, -1 takes"
            : null);

    ProfileResponse Give(ProfileRequest request, string what, string atSea, Func<ProfileRequest, string?> fault)
    {
        if (AccountOf(request.uid) is not { } account)
            return Err(Unknown);
        // Held from the lease check to SaveGift, so that nobody else at this desk changes the
        // profile between loading and storing.
        lock (Desk(account.uid))
        {
            if (HolderOf(account.uid) is { IsFree: false } lease && awake.Now - lease.At < OnlineLeaseSeconds)
                return Err($"at sea on {lease.Server}: change it on the map server ({atSea})");
            if (fault(request) is { } refusal)
                return Err(refusal);
            var (reason, by) = (Clean(request.reason, LongestReason), Clean(request.by, LongestBy));
            if (reason.Length == 0)
                return Err(NoReason);
            if (store.LoadProfile(account.uid) is not { } profile)
                return Err("profile missing");
            ProfileMigrations.Apply(profile);
            var gift = Give(profile, what, Clean(request.item, LongestItem), request.amount, reason, UnixNow);
            if (gift.Refusal is { } no)
                return Err(what == DesignReason ? $"{account.name}: {no}" : no);
            // The reason stays last, since IsGift takes all that follows ",reason:", commas
            // included.
            var line = AdminLine(account.uid, what, $"{gift.Delta},by:{InLedger(by)},reason:{InLedger(reason)}");
            store.SaveGift(profile, line, LedgerFirst([line]));
            Log.Info($"Admin: {account.name} {gift.Logged} by {by} ({reason})");
            return AboutCaptain(account, $"{account.name}: {gift.Answer} (ashore)");
        }
    }

    static Gift Give(ProfileData profile, string what, string id, long amount, string reason, long at)
    {
        var gift = (what == DesignReason ? GiftRules.Design : GiftRules.Goods)(profile, id, amount, reason);
        if (gift.Refusal != null)
            return gift;
        var entry = new LogbookEntry
        {
            t = at,
            c = amount > 0 ? "received" : "used",
            text = gift.Message,
        };
        // The newest entry stands first, and a repeated gift may be old: among times 300, 200, 100
        // one of 200 goes to index 1, before its equal; one of 50, for which FindIndex gives -1,
        // goes to the end.
        var place = profile.logbook.FindIndex(older => older.t <= at);
        profile.logbook.Insert(place < 0 ? profile.logbook.Count : place, entry);
        return gift;
    }

    /// A sea server kept this save through an outage: it doesn't know what the captain was given ashore meanwhile. The ledger does.
    void GiveAgain(ProfileData profile)
    {
        // Whole seconds are compared, and strictly: with a lastLoginUnix of 5, a line at 5900 ms
        // counts as 5 and is left out, one at 6000 ms is repeated.
        var given = store
            .LedgerFor(profile.uid, int.MaxValue, profile.lastLoginUnix * 1000)
            .FindAll(line =>
                line.server == AdminServer && line.reason is EditReason or DesignReason && line.atUnixMs / 1000 > profile.lastLoginUnix
            );
        if (given.Count == 0)
            return;
        ProfileMigrations.Apply(profile);
        // Each gift enters the logbook with the time of its ledger line. One that the rules refuse
        // now is passed over.
        foreach (var line in Enumerable.Reverse(given))
            if (IsGift(line.delta, out var id, out var amount, out var reason))
                Give(profile, line.reason, id, amount, reason, line.atUnixMs / 1000);
        Log.Info($"Profile: {profile.uid} keeps what was changed ashore ({given.Count})");
    }

    /// "gold:+500,before:…,reason:…", and of a design its sign alone.
    static bool IsGift(string delta, out string id, out long amount, out string reason)
    {
        const string beforeReason = ",reason:";
        var (colon, comma, last) = (delta.IndexOf(':'), delta.IndexOf(','), delta.IndexOf(beforeReason, StringComparison.Ordinal));
        id = reason = "";
        amount = 0;
        if (colon < 0 || comma < colon || last < 0)
            return false;
        id = delta[..colon];
        reason = delta[(last + beforeReason.Length)..];
        // "gold:+500,before:20,reason:storm" gives "+500", thus 500; a lone "-" is read as "-1".
        var number = delta[(colon + 1)..comma];
        return long.TryParse(
            number is "+" or "-" ? number + "1" : number,
            NumberStyles.AllowLeadingSign,
            CultureInfo.InvariantCulture,
            out amount
        );
    }
}
