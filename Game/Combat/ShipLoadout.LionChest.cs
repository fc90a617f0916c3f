using Harrowdeep.Catalogs;
using Harrowdeep.Events.Jolly;

namespace Harrowdeep.Combat;

/// Lion Chests: each takes a key, whether it lies in the hold or floats by.
public sealed partial class ShipLoadout
{
    static readonly int lionKey = LoadoutCatalog.IndexOf(LionChests.KeyId);

    void ServerOpenLionChest(int chest)
    {
        var refusal =
            !Has(chest) ? "No Lion Chest in the hold"
            : !Has(lionKey) ? LionChests.NoKey
            : null;
        if (refusal != null)
        {
            ServerNotice(refusal, false);
            return;
        }
        if (CooldownLeft(chest) > ReadyWithin || !captain)
            return;
        Spend(chest);
        Spend(lionKey);
        StartCooldown(chest, catalog[chest]);
        var found = LionChests.Open(captain);
        captain.ServerLog("used", "-1x Lion Chest, -1x Lion Key were removed. Reason: Used.");
        Tell(hull!, Told.Name, catalog[chest].Name);
        ServerNotice($"Lion Chest: {found}", true);
    }

    /// One that floats by. Answers what was in it, or null when he has no key.
    public string? ServerOpenFoundLionChest()
    {
        if (!IsServer || !captain || !Has(lionKey))
            return null;
        Spend(lionKey);
        var found = LionChests.Open(captain);
        captain.ServerLog("used", "-1x Lion Key was removed. Reason: Opened a Lion Chest.");
        ServerNotice($"Lion Chest: {found}", true);
        return found;
    }
}
