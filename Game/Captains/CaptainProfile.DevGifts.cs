/*
 * Gives tests items, map pieces, crew, currencies and renown on demand, and lets them shorten a
 * contract or start a ranking. The owner's side sends the request once it is spawned, and the
 * matching handler checks the input and does the work. Most handlers pass through the same grant
 * methods that ordinary play uses, so rewards, ledger lines and notices come along with them.
 * Those that change the profile need a captain loaded and otherwise do nothing.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Captains;

/// What tests may ask for, of a sea server that allows it.
public sealed partial class CaptainProfile
{
    /// <summary>
    /// Two kinds of limit: item and map piece counts beyond theirs are refused outright, while
    /// flasks and the amounts under MostGranted are cut to fit.
    /// </summary>
    const int MostItems = 10_000,
        MostMapPieces = 100,
        MostFlasks = 100_000;
    const long MostGranted = 1_000_000_000_000;

    public void DevGiveItem(string id, int count)
    {
        if (IsSpawned && IsOwner)
            DevGiveItemServerRpc(id, count);
    }

    public void DevFillLogbook()
    {
        if (IsSpawned && IsOwner)
            DevFillLogbookServerRpc();
    }

    public void DevGiveMapPieces(int item, int count)
    {
        if (IsSpawned && IsOwner)
            DevGiveMapPiecesServerRpc(item, count);
    }

    public void DevCrewRewards()
    {
        if (IsSpawned && IsOwner)
            DevCrewRewardsServerRpc();
    }

    public void DevGrantMojo(int flasks)
    {
        if (IsSpawned && IsOwner)
            DevGrantMojoServerRpc(flasks);
    }

    public void DevCrewExpireIn(string id, int seconds)
    {
        if (IsSpawned && IsOwner)
            DevCrewExpireInServerRpc(id, seconds);
    }

    public void DevGrant(long xp, long elitePoints, long gold, long pearls, long crystals)
    {
        if (IsSpawned && IsOwner)
            DevGrantServerRpc(xp, elitePoints, gold, pearls, crystals);
    }

    public void DevRankRun()
    {
        if (IsSpawned && IsOwner)
            DevRankRunServerRpc();
    }

    public void DevRenown(long amount)
    {
        if (IsSpawned && IsOwner)
            DevRenownServerRpc(amount);
    }

    [ServerCall("DevGiveItem", 2, 5), DeveloperOnly]
    public partial void DevGiveItemServerRpc([MaxBytes(LongText)] string id, int count);

    [ServerCall("DevFillLogbook", 1, 2), DeveloperOnly]
    public partial void DevFillLogbookServerRpc();

    [ServerCall("DevMapPieces", 1, 5), DeveloperOnly]
    public partial void DevGiveMapPiecesServerRpc(int item, int count);

    [ServerCall("DevCrewRewards", 2, 5), DeveloperOnly]
    public partial void DevCrewRewardsServerRpc();

    [ServerCall("DevGrantMojo", 2, 5), DeveloperOnly]
    public partial void DevGrantMojoServerRpc(int flasks);

    [ServerCall("DevCrewExpireIn", 2, 5), DeveloperOnly]
    public partial void DevCrewExpireInServerRpc([MaxBytes(LongText)] string id, int seconds);

    [ServerCall("DevGrant", 2, 5), DeveloperOnly("Refused dev grant from client {0} (no --dev-cheats)")]
    public partial void DevGrantServerRpc(long xp, long elitePoints, long gold, long pearls, long crystals);

    [ServerCall("DevRankRun", 2, 5), DeveloperOnly]
    public partial void DevRankRunServerRpc();

    [ServerCall("DevRenown", 2, 5), DeveloperOnly("Refused dev renown from client {0} (no --dev-cheats)")]
    public partial void DevRenownServerRpc(long amount);

    void OnDevGiveItemServerRpc(in Caller caller, string id, int count)
    {
        // An unknown id or a count outside 1 to 10,000 gives nothing at all; 10,001 is not lowered
        // to 10,000.
        var item = LoadoutCatalog.IndexOf(id);
        if (Captain == null || item < 0 || count is < 1 or > MostItems)
            return;
        Get<ShipLoadout>()?.ServerFind(item, count);
    }

    void OnDevFillLogbookServerRpc(in Caller caller)
    {
        // Writes as many lines as MaxEntries, each ending in its own number, so a test can tell
        // which ones it sees.
        for (var i = 0; i < LogbookCatalog.MaxEntries; i++)
            Captain?.Log("used", $"-1x Agwe's Armor Plates was removed. Reason: Used. (test line {i})");
    }

    void OnDevGiveMapPiecesServerRpc(in Caller caller, int item, int count)
    {
        if (Captain == null || count is < 1 or > MostMapPieces)
            return;
        // If the item belongs to no map, progress comes back empty and nothing is given, yet the
        // log line and the snapshot still follow.
        ServerGrantMapPieces(item, count, out var progress);
        Log.Info($"Dev map pieces for client {caller.Client}: item {item} +{count} {progress}");
        ServerSendSnapshot();
    }

    void OnDevCrewRewardsServerRpc(in Caller caller)
    {
        if (Captain == null)
            return;
        ServerGrantAdmiralReward("Test Admiral", 0, 0, 0, 0.5f, 2, hasLoot: true);
        // The same crew reward as for a won event, but without the roll of EventChance, so a test
        // needn't repeat it until luck allows.
        ServerRewardCrew(CrewRewards.Common, CrewRewards.EventDays, "event:dev");
    }

    void OnDevGrantMojoServerRpc(in Caller caller, int flasks)
    {
        // Clamped and not refused, so 0 or a negative number still gives one flask.
        if (Captain != null)
            ServerGrantMojo(Math.Clamp(flasks, 1, MostFlasks), "dev");
    }

    void OnDevCrewExpireInServerRpc(in Caller caller, string id, int seconds)
    {
        if (Captain?.Profile.crew.Find(one => one.id == id) is not { } owned)
            return;
        seconds = Math.Max(0, seconds);
        // The end is set from now, whatever was left of the contract, so this can lengthen it as
        // well as cut it short.
        owned.expiresUnix = CrewEffects.NowUnix + seconds;
        // Moves the next crew check to one second after the new end instead of leaving it to the
        // running timer: with 5 seconds given, WatchCrew checks after 6, when the end has passed.
        untilCrewCheck = seconds + 1f;
    }

    void OnDevGrantServerRpc(in Caller caller, long xp, long elitePoints, long gold, long pearls, long crystals)
    {
        if (Captain is not { Profile: { } profile } captain)
            return;
        (xp, elitePoints, gold) = (Granted(xp), Granted(elitePoints), Granted(gold));
        (pearls, crystals) = (Granted(pearls), Granted(crystals));
        // Pearls and crystals are added by hand because Grant has no place for them. The ledger
        // line here also names the elite points, which the one from Grant leaves out.
        profile.pearls += pearls;
        profile.crystals += crystals;
        captain.Ledger("dev_grant", $"pearls:+{pearls},crystals:+{crystals},gold:+{gold},elp:+{elitePoints}");
        Grant(xp, elitePoints, gold, "dev_grant");
        ServerSendSnapshot();
    }

    void OnDevRenownServerRpc(in Caller caller, long amount)
    {
        if (Captain == null)
            return;
        // ServerGrantRenown leaves publishing to its caller, hence the two calls after it. An
        // amount clamped to 0 changes nothing there.
        ServerGrantRenown(Granted(amount));
        ServerRefresh();
        ServerSendSnapshot();
    }

    void OnDevRankRunServerRpc(in Caller caller)
    {
        // The handler doesn't wait for the ranking; the running task is handed to Guard.Watch.
        if (Captain != null)
            Guard.Watch(TellRankRun(), "The ranking");
    }

    /// <summary>
    /// Keeps a wish between 0 and MostGranted, so a grant can add but never take: -5 becomes 0.
    /// </summary>
    static long Granted(long wished) => Math.Clamp(wished, 0, MostGranted);

    static async Task TellRankRun() => Log.Info("Dev rank run: " + await CaptainRegistry.RequestRankRun());
}
