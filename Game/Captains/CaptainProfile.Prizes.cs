using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Captains;

/// What the special events give beside their rewards. The event's own word begins the reasons in the ledger.
public sealed partial class CaptainProfile
{
    public void ServerGrantCrystals(long amount, string ledger, string from, bool isSaid = true)
    {
        if (amount <= 0 || !IsServer || Captain is not { Profile: { } p } captain)
            return;
        p.crystals += amount;
        captain.Ledger(ledger, $"crystals:+{amount},from:{from}");
        LogReceived(amount, "Crystals");
        if (isSaid)
            Notice($"{from}: +{amount:N0} crystals", true);
        ServerRefresh();
    }

    /// Straight into the hold.
    public void ServerGrantItem(string id, int count, string ledger, string from, bool isSaid = true)
    {
        var item = LoadoutCatalog.IndexOf(id);
        if (item < 0 || count < 1 || !IsServer || Captain is not { } captain || Get<ShipLoadout>() is not { } hold)
            return;
        var name = LoadoutCatalog.All[item].Name;
        hold.ServerAdd(item, count);
        captain.Ledger(ledger + "_item", $"{id}:+{count},from:{from}");
        LogReceived(count, name);
        if (isSaid)
            Notice($"{from}: +{count:N0} {name}", true);
    }

    /// False when he has it already.
    public bool ServerGrantDesign(DesignDef design, string ledger, string from)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain || p.designs.Contains(design.Id))
            return false;
        p.designs.Add(design.Id);
        captain.Ledger(ledger + "_design", $"{design.Id},from:{from}");
        ServerLog("received", $"You received the {design.Name} design.");
        Notice($"{from}: the {design.Name} design is yours!", true);
        ServerRefresh();
        return true;
    }

    /// Everybody shall see what he won.
    public void ServerHoistDesign(DesignDef design, string ledger)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        p.activeDesign = design.Id;
        captain.Ledger(ledger + "_design", $"{design.Id},equipped");
        ServerRefit();
    }
}
