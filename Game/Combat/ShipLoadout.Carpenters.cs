/*
 * Switches the carpenters on and off and heals the hull frame by frame. Repair is a toggle that a
 * client sends to the server, which refuses it on a sound hull or too soon after an attack. From
 * then on Mend heals until the hull is sound, the ship sinks or a new attack comes. The
 * Shipwright's Blessing heals through the same sum, but needs no carpenters and goes on under
 * attack.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Ships;

namespace Harrowdeep.Combat;

/// The carpenters: they mend the hull while the ship lies in peace, until it is sound or somebody disturbs them.
public sealed partial class ShipLoadout
{
    const float CalmBefore = 3; // seconds without an attack

    double mendingSince;

    /// The carpenters are at work.
    [NetValue]
    public partial bool Repairing { get; private set; }

    public bool RepairWhileMoving => Crew.RepairWhileMoving;

    /// The ship has to lie still for them.
    public bool IsHeldForRepair => Repairing && !RepairWhileMoving;

    public void Repair()
    {
        if (IsSpawned && !IsServer)
            RepairServerRpc();
        else
            ServerRepair();
    }

    [ServerCall("repair", 4, 8)]
    public partial void RepairServerRpc();

    void OnRepairServerRpc(in Caller caller)
    {
        // Only an order that comes by this call breaks off leaving; Repair on the server itself
        // goes past it.
        captain.OrNull()?.ServerActionCancelsLeave("started a repair");
        ServerRepair();
    }

    void ServerRepair()
    {
        if (hull is not { IsSunk: false })
            return;
        if (Repairing)
        {
            ServerStopRepair("Repair cancelled", true);
            return;
        }
        // An attack 1.2 s ago leaves 1.8 s to wait, which is told as 2 s.
        var calm = Clock.Time - LastDisturbed;
        if (hull.IsSound || calm < CalmBefore)
        {
            ServerNotice(hull.IsSound ? Sound : $"Under attack: the carpenters can start in {Math.Ceiling(CalmBefore - calm):0} s", false);
            return;
        }
        if (!RepairWhileMoving)
            Get<ShipMotor>()?.ServerHalt();
        mendingSince = Clock.Time;
        Repairing = true;
        Tell(hull, Told.Work, "Repairing");
    }

    /// <summary>
    /// Does nothing when no repair runs, so Mend may call it every frame for a sunken ship. An
    /// empty text stops without a notice.
    /// </summary>
    public void ServerStopRepair(string told, bool good)
    {
        if (!Repairing)
            return;
        Repairing = false;
        if (told.Length > 0)
            ServerNotice(told, good);
    }

    /// <summary>
    /// The later of the two times counts. The hull must be there: callers check that first.
    /// </summary>
    double LastDisturbed => Math.Max(hull!.LastAttackedTime, hull.LastHitTime);

    /// Every frame, with the blessing that mends on its own.
    void Mend()
    {
        if (hull is not { IsSunk: false })
        {
            ServerStopRepair("", good: false);
            return;
        }
        var share = BuffActive(LoadoutCatalog.ShipwrightsBlessing) ? LoadoutCatalog.BlessingFractionPerSecond : 0;
        var crewShare = 0f;
        if (Repairing)
        {
            // Only what came after the start counts, so the attack that was waited out cannot stop
            // the work.
            if (LastDisturbed > mendingSince)
                ServerStopRepair("Repair stopped: you are under attack", false);
            else if (hull.IsSound)
                ServerStopRepair("The hull is sound again", true);
            else
            {
                // The share is a part of the full hull per second, the crew's value plain hull
                // points: 30 adds 10 a second. Both are scaled by the repair multiplier and the
                // frame time below.
                share += LoadoutCatalog.PassiveRepairFraction;
                crewShare = Crew.RepairValue / 3;
            }
        }
        if (share > 0 && hull.Normalized < 1)
            hull.Heal((hull.MaxHp * share + crewShare) * RepairMultiplier * Clock.Delta);
    }
}
