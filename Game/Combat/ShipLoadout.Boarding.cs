/*
 * Decides by one roll whether a crew takes a battered ship, and tells the clients how it went.
 * Board asks the server, where ServerBoard lets WhyNotBoard refuse, takes the price, weighs the
 * crews against each other and leaves the spoils to the captain's profile or the day's event.
 * BoardClientRpc then plays the sound and shows the label. The price is the same whether the fight
 * is won or lost.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Npc;

namespace Harrowdeep.Combat;

/// Boarding: a fight of crews for a battered ship. Rope, rest and the target's one chance are spent before the fight begins.
public sealed partial class ShipLoadout
{
    /// <summary>
    /// The server grants a tenth more than the range the captain is told, so a range of 50 m would
    /// still pass at 55 m.
    /// </summary>
    const float ReachMargin = 1.1f;

    static readonly Colour won = new(1, 0.85f, 0.4f),
        repelled = new(1, 0.55f, 0.45f);

    /// <summary>
    /// A moment on the clock of Now, not a length of time.
    /// </summary>
    [NetValue]
    public partial double BoardCooldownEnd { get; private set; }

    public float BoardCooldownLeft => (float)Math.Max(0, BoardCooldownEnd - Now);

    public void Board()
    {
        if (IsSpawned && !IsServer)
            BoardServerRpc(TargetId);
        else
            ServerBoard(TargetId);
    }

    [ServerCall("board", 4, 8)]
    public partial void BoardServerRpc(ulong target);

    void OnBoardServerRpc(in Caller caller, ulong target)
    {
        // Trying to board is enough to call off a leave, even if the boarding is refused below.
        captain.OrNull()?.ServerActionCancelsLeave("went to board");
        ServerBoard(target);
    }

    void ServerBoard(ulong targetId)
    {
        // IsSunk includes a ship that is only doomed, so she cannot board while the last ball is
        // in the air.
        if (hull is not { IsSunk: false })
            return;
        if (WhyNotBoard(targetId, out var target, out var kind) is { } refusal)
        {
            ServerNotice(refusal, false);
            return;
        }
        var victim = target!.Get<CaptainProfile>();
        // TakeOut and not Spend, so the rope is gone even where supplies are unlimited.
        TakeOut(LoadoutCatalog.HempRope, LoadoutCatalog.BoardRope);
        BoardCooldownEnd = Now + (victim ? LoadoutCatalog.BoardCooldownPlayer : LoadoutCatalog.BoardCooldown);
        // Marked before the roll, so a repelled crew has used up the chance too. BeginLife clears
        // it for the target's next life.
        target.MarkBoarded();

        var bonus = LoadoutCatalog.BoardBaseBonus + Crew.BoardingBonus;
        var protection = victim ? LoadoutCatalog.BoardBaseBonus + victim.Crew.BoardingProtection : NpcProtection(kind);
        // The boarders' share of both strengths: 30 against 10 gives 0.75, then held between the
        // least and the greatest chance. The divisor is at least 1, so two strengths of zero don't
        // divide by zero.
        var chance = Math.Clamp(bonus / Math.Max(1, bonus + protection), LoadoutCatalog.BoardMinChance, LoadoutCatalog.BoardMaxChance);
        var hasWon = Dice.Shared.Chance(chance);
        var reward = "";
        // The captain's profile books either outcome. Without a captain the fight is still decided
        // and shown, but brings no reward.
        if (!hasWon)
            captain.OrNull()?.ServerBoardFailed(target.Name, victim);
        else if (captain)
            reward =
                victim ? captain.ServerBoardCaptain(victim)
                : kind is { id: JollyRogerDay.Freedom2Id } ? JollyRogerDay.ServerBoardFreedom2(captain)
                : captain.ServerBoardNpc(target.Name, target.Commission?.Worth);
        BoardClientRpc(targetId, hasWon, reward);
        Log.Info(
            $"Boarding {target.Name} by client {OwnerId}: {(hasWon ? "won" : "repelled")} (bonus {bonus:0} vs protection {protection:0}, chance {chance:P0}) {reward}"
        );
    }

    /// <summary>
    /// Answers null when boarding may go on, and then the target is set, which ServerBoard relies
    /// on. The kind may be null even then, for a name the catalog doesn't know.
    /// </summary>
    string? WhyNotBoard(ulong id, out ShipHullHealth? target, out NpcType? kind)
    {
        (target, kind) = (null, null);
        if (BoardCooldownLeft > ReadyWithin)
            return $"Crew regrouping: {BoardCooldownLeft:0}s";
        target = ResolveTarget(id, ReachMargin * LoadoutCatalog.BoardRange, out var why);
        // Depends on how ResolveTarget words its refusal: if that text changes, captains read the
        // general reason and not the boarding range.
        if (!target)
            return why.StartsWith("Out of range", StringComparison.Ordinal)
                ? $"Too far to board: close within {LoadoutCatalog.BoardRange:0} m"
                : why;
        kind = NpcCatalog.FromName(target.Name);
        // The crew can only raise the limit: the higher of the catalog's share and the crew's
        // percentage counts.
        var threshold = Math.Max(LoadoutCatalog.BoardMaxHull, Crew.BoardingThresholdPct / 100);
        // What kind of ship she is comes before her present state, so nobody is told to batter a
        // hull that can't be boarded anyway. The wreck of a creature must be tested before
        // creatures in general, which would match it as well.
        return !target.IsPlayerShip && target.Get<NpcShipPatrol>() == null ? "That ship cannot be boarded"
            : kind is { structure: true } ? "A tower cannot be boarded: bring it down with cannon fire"
            : kind is { creature: true, wreck: true } ? "A wreck has no crew to board: harpoon it"
            : kind is { creature: true } ? "Sea creatures cannot be boarded"
            : kind is { id: JollyRogerDay.FreedomId } ? "Freedom cannot be boarded: Freedom II can"
            : target.WasBoarded ? "Her crew has already been boarded"
            : target.Normalized > threshold ? $"Break her hull below {threshold * 100:0}% before boarding"
            : Count(LoadoutCatalog.HempRope) < LoadoutCatalog.BoardRope ? "Boarding needs Hemp Rope"
            : null;
    }

    /// How well a crew without a captain defends itself.
    // csharpier-ignore
    public static float NpcProtection(NpcType? kind) => kind switch
    {
        null                                => 10,
        { boss: true } or { admiral: true } => 45,
        { hull: NpcHull.Heavy }             => 20,
        { hull: NpcHull.Merchant }          => 4,
        _                                   => 8,
    };

    [ClientCall]
    public partial void BoardClientRpc(ulong target, bool hasWon, string? reward);

    void OnBoardClientRpc(ulong target, bool hasWon, string? reward)
    {
        // The target may be gone on this client by the time the call arrives; then there is
        // nothing to put a label on.
        if (App.Headless || NetObject.Find(target).OrNull() is not { } at)
            return;
        // The sound comes from the boarding ship, and is left out if she is hidden here; the label
        // below hangs over the target.
        if (!Object.IsHidden)
            CombatAudio.Ensure().PlayImpact(hasWon ? 1.3f : 0.9f, 0.6f, Position);
        var label =
            !hasWon ? "Boarders repelled"
            : string.IsNullOrEmpty(reward) || !IsOwner ? "Boarded!" // only who carries it off reads the sum
            : $"Boarded!  {reward}";
        CombatFxPool.Ensure().SpawnLabel(at.Position + new Vector3(0, 10, 0), label, hasWon ? won : repelled, 1.6f, at.Object);
    }
}
