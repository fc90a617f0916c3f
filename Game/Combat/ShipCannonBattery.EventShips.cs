/*
 * Works out what a hit does to an event ship: ammunition that is not elite is cut first, then the
 * active design's bonus and the flare factor multiply the rest.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Combat;

/// Ships of events shrug off gold shot; flares and some designs were made for them.
public sealed partial class ShipCannonBattery
{
    const float FlareFactor = 1.5f;
    const double GoldShotHintEvery = 20;

    double goldShotHintAt;

    float AgainstEventShip(ShipHullHealth target, float damage, LoadoutEntry ammo, ProfileData profile, double now)
    {
        if (damage <= 0)
            return damage;
        if (!ammo.Elite)
        {
            damage *= EconomyCatalog.EventGoldAmmoFactor;
            HintAtPearls(target, damage, ammo, now);
        }
        // A negative VsEvent counts as 0. Elite flare damage of 100 with a VsEvent of 0.2 becomes
        // 100 * 1.2 * 1.5 = 180.
        damage *= 1 + Math.Max(0, DesignCatalog.Get(profile.activeDesign).VsEvent);
        return ammo.Id == "flare" ? damage * FlareFactor : damage;
    }

    void HintAtPearls(ShipHullHealth target, float damage, LoadoutEntry ammo, double now)
    {
        if (now < goldShotHintAt)
            return;
        // One clock serves the whole battery, so a change of target brings no second notice.
        goldShotHintAt = now + GoldShotHintEvery;
        loadout.OrNull()?.ServerNotice("Event ships shrug off gold shot: load pearl ammunition", false);
        Log.Info($"Event ship {target.Name} hit with gold shot ({ammo.Name}): x{EconomyCatalog.EventGoldAmmoFactor:0.00} -> {damage:0}");
    }
}
