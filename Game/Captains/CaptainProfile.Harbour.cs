using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// Places where captains spend what they have: the tavern's berth and the cauldron's pier.
public sealed partial class CaptainProfile
{
    /// The cauldron's answer on its way.
    sealed class CauldronReply
    {
        public List<CauldronCatalog.Line> lines = [];
    }

    /// What the flasks gave, or why they gave nothing.
    public static event Action<List<CauldronCatalog.Line>?, string?>? LocalCauldronResult;

    public void TavernGrog()
    {
        if (IsSpawned && IsOwner)
            TavernServerRpc();
    }

    public void Cauldron(int flasks)
    {
        if (IsSpawned && IsOwner)
            CauldronServerRpc(flasks);
    }

    [ServerCall("Tavern", 2, 4)]
    public partial void TavernServerRpc();

    [ServerCall("Cauldron", 2, 4)]
    public partial void CauldronServerRpc(int flasks);

    [ClientCall(Owner)]
    public partial void CauldronClientRpc(string reply, string error);

    void OnTavernServerRpc(in Caller caller)
    {
        if (Captain is not { Profile: { } p } captain || Get<ShipHullHealth>() is not { } hull)
            return;
        var refusal =
            !TavernCatalog.AtBerth(Position) || hull.IsSunk ? "Tie up at The Salty Lantern first."
            : hull.InCombat ? "In combat: no time for a drink."
            : p.gold < TavernCatalog.GrogCost ? "Not enough gold for a grog."
            : hull.IsSound ? "Your hull is already sound."
            : null;
        if (refusal != null)
        {
            Notice(refusal, false);
            return;
        }
        p.gold -= TavernCatalog.GrogCost;
        captain.Ledger("tavern", $"grog,gold:-{TavernCatalog.GrogCost}");
        ServerLog("paid", $"A grog at {TavernCatalog.Name}: {TavernCatalog.GrogCost:N0} gold.");
        hull.ServerSetHp(hull.Hp + TavernCatalog.GrogHullFraction * hull.MaxHp);
        Notice(
            $"A grog at {TavernCatalog.Name}: the crew patches the hull  (+{TavernCatalog.GrogHullFraction * 100:0}% hull, -{TavernCatalog.GrogCost} gold)",
            true
        );
        ServerRefresh();
    }

    void OnCauldronServerRpc(in Caller caller, int flasks)
    {
        if (Captain is not { Profile: { } p } captain)
            return;
        var refusal =
            !CauldronCatalog.Amounts.Contains(flasks) ? "Choose 1, 10, 50, 100 or 500 flasks."
            : !CauldronCatalog.InHaven(Position, SeaWorld.Active ? SeaWorld.ZoneAt(Position)?.code : null)
                ? "The Cauldron of Aruba is at the Lighthouse pier of 1-1: sail there to use it."
            : p.mojoFlasks < flasks ? $"Not enough Mojo Flasks ({p.mojoFlasks:N0}): pick up glitters at sea."
            : null;
        if (refusal != null)
        {
            CauldronClientRpc("", refusal);
            return;
        }
        var lines = CauldronCatalog.Roll(flasks, Dice.Shared);
        p.mojoFlasks -= flasks;
        p.cauldronFlasks += flasks;
        var delta = $"flasks:-{flasks}";
        foreach (var line in lines)
        {
            delta += TakeOut(p, line) + $",{line.id}:{line.target}:+{line.amount}";
            ServerLog("cauldron", $"You received {line.amount:N0} x {line.label}.");
        }
        captain.Ledger("cauldron", delta);
        ServerLog("paid", $"{flasks:N0} x Mojo Flask were thrown into the Cauldron of Aruba.");
        ServerRefit();
        Notice(
            $"The {CauldronCatalog.Name} answers: {flasks} flask{(flasks > 1 ? "s" : "")}, {lines.Count} kind{(lines.Count > 1 ? "s" : "")} of reward",
            true
        );
        CauldronClientRpc(Json.Write(new CauldronReply { lines = lines }), "");
    }

    /// Gives what one line promises; what the ledger has to say of it besides.
    string TakeOut(ProfileData p, CauldronCatalog.Line line)
    {
        switch (CauldronCatalog.KindOf(line.id))
        {
            case CauldronCatalog.Kind.Crew:
                if (CrewCatalog.Get(line.target) is { } member)
                    Enlist(p, member, Math.Max(1, line.amount));
                return "";
            case CauldronCatalog.Kind.Mojo:
                p.mojoFlasks += line.amount;
                return "";
            case CauldronCatalog.Kind.BonusMap:
                var map = int.Parse(line.target);
                var whole = ServerGrantMapPieces(map, line.amount, out var progress);
                line.label += " " + progress;
                return whole > 0 ? $",bonus_map_full:{map}:+{whole}" : "";
            default:
                Get<ShipLoadout>()?.ServerAdd(int.Parse(line.target), line.amount);
                return "";
        }
    }

    void OnCauldronClientRpc(string reply, string error)
    {
        var lines = Json.TryRead<CauldronReply>(reply, out var read) ? read?.lines : null;
        LocalCauldronResult?.Invoke(lines, error.Length > 0 ? error : null);
    }
}
