/*
 * Sends out the holiday's two ships and its wrecks, replaces them, and rewards a boarding. Each
 * ship has a Berth that outlives her and holds the time from which the next may sail; SendShips
 * looks through the berths and Send picks the waters. Wrecks have no berth: Lose, called when one
 * sinks, books her successor in the same region. ServerBoardFreedom2 stands apart and grants its
 * rewards straight to the captain's profile.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Hunts;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Jolly;

/// Freedom, Freedom II and the wrecks.
public sealed partial class JollyRogerDay
{
    /// <summary>
    /// The 1200 seconds are the "every 20 minutes" that StartDay proclaims, so the two must change
    /// together.
    /// </summary>
    const double SpawnEverySeconds = 1200,
        WreckRespawnSeconds = 600;
    const float WreckFromShore = 100,
        WreckDrifts = 1;
    const double LegacyChance = 0.1;
    const int OfficerDays = 14,
        BoardingCrystals = 500;

    /// The place of one of the two, taken or empty.
    sealed class Berth(HolidayShip.Design design)
    {
        public HolidayShip.Design Design => design;
        public double NextAt; // on the steady clock
        public ShipHullHealth? Ship;

        /// <summary>
        /// A lost ship may still be referenced here, so being set is not enough.
        /// </summary>
        public bool IsAfloat => Ship && !Ship.IsLost;

        /// <summary>
        /// Needs a ship in the berth whose commission is a HolidayShip, as Send gives her. Ask
        /// IsAfloat first.
        /// </summary>
        public SeaWorld.Region Waters => ((HolidayShip)Ship!.Commission!).Waters;
    }

    readonly Berth[] ships = [.. HolidayShip.Both.Select(static design => new Berth(design))];
    string? spawnZone; // where an operator wants them

    /// One a second: each is told to everybody.
    void SendShips()
    {
        // Send stands last because it acts. When it fails, NextAt stays as it was, so the ship is
        // tried again at the next call and the loop goes on to the other one.
        foreach (var ship in ships)
            if (!ship.IsAfloat && Clock.Real >= ship.NextAt && Send(ship))
            {
                // Counted from the sailing, not the sinking: sunk after 300 seconds, she is due
                // again in 900; sunk after 1500, at once.
                ship.NextAt = Clock.Real + SpawnEverySeconds;
                return;
            }
    }

    bool Send(Berth berth)
    {
        var waters = HuntFleet.Waters(berth.Design.LastMap).ToArray();
        if (NpcCatalog.Get(berth.Design.Id) is not { } kind || waters.Length == 0)
            return false;
        // Nobody is called to where others may sink him for the prize, unless an operator wants it.
        var peaceful = Array.FindAll(waters, static region => region.pve);
        // The operator's zone is sought among all waters, also those that are not pve. No zone, or
        // a code that isn't there, leaves a random pick from the peaceful ones, or from all if
        // none is peaceful.
        var region = Array.Find(waters, region => region.code == spawnZone) ?? Dice.Shared.Pick(peaceful.Length > 0 ? peaceful : waters);
        berth.Ship = Fleet.Send(kind, region, new HolidayShip(this, berth.Design, region));
        if (!berth.Ship)
            return false;
        Proclaim($"{kind.name} has set sail in {region.code}  {region.def.displayName}! Elite shot only; Flare hits harder.");
        Log.Info($"Jolly Roger Day: {kind.name} spawned in {region.code} at {berth.Ship.Position.InMetres()} ({berth.Ship.MaxHp:0} hull)");
        return true;
    }

    /// She lies still and never fires.
    void SendWreck(SeaWorld.Region region)
    {
        if (NpcCatalog.Get(WreckId) is not { } kind)
            return;
        var place = ShipNavGrid.SomeWater(region.offset, region.half - WreckFromShore);
        if (Fleet.Send(kind, region, place, place, WreckDrifts, new Shipwreck(this, region)) is not { } wreck)
            return;
        // Both parts are expected on this kind of ship; without one of them this line or the next
        // would throw.
        wreck.Get<NpcShipPatrol>()!.Enabled = false;
        wreck.Get<NpcShipCombat>()!.Enabled = false;
    }

    /// Another wreck comes for a lost one.
    internal void Lose(ShipHullHealth sunk, SeaWorld.Region? wreckOf = null)
    {
        // Without a region nothing is booked here; SendShips brings back the two named ships by
        // their berths' times.
        Fleet.Lose(sunk);
        if (wreckOf != null)
            Return(wreckOf, WreckRespawnSeconds, () => SendWreck(wreckOf));
    }

    /// What boarders of Freedom II bring back, in a few words.
    public static string ServerBoardFreedom2(CaptainProfile captain)
    {
        const string From = "Freedom II boarding";
        captain.ServerGrantCrystals(BoardingCrystals, EventId, From);
        var level = Dice.Shared.Range(1, 4);
        captain.ServerGrantCrew($"commonwealth_officer_{level}", OfficerDays, EventId + ":boarding");
        var hasLegacy =
            Dice.Shared.Chance(LegacyChance)
            && DesignCatalog.Find(Legacy) is { } legacy
            && captain.ServerGrantDesign(legacy, EventId, From);
        // The rewards are already granted to the profile; a captain without a Captain object
        // misses just the news and the Keep. hasLegacy is true only if the chance came up, the
        // design exists and the grant succeeded.
        if (captain.Captain is { } boarder)
        {
            if (hasLegacy)
                Chat.ChatService.ServerSystem(
                    $"{AsIs.Wrap(boarder.Profile.name)} won the {DesignCatalog.Find(Legacy)!.Name} design on Jolly Roger Day!"
                );
            Instance.OrNull()?.Fleet.Keep([boarder]);
        }
        return $"+{BoardingCrystals} crystals, Commonwealth Officer level {level}{(hasLegacy ? ", the Jolly Roger Legacy" : "")}";
    }
}
