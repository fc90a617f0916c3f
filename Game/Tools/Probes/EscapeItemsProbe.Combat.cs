/*
 * Puts the ship into sea fights and judges what comes of them: reach from hull to hull, ammunition
 * used and damage done, a corsair's bearing and pay, and a claim held against a second captain.
 * Each check is an iterator that teleports the ship near an NPC, waits, works the guns or the dev
 * commands, and hands Finish a verdict together with the measured numbers. The claim check runs in
 * two clients that share only a small text file: Claim writes down which ship it has hit and
 * where, and Poach waits for that file before trying the same ship. Targets come from the live
 * NPCs at the moment of asking, so a check keeps the one it picked.
 */
using System.Globalization;
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Guns against the sea's own ships: their reach from hull to hull, their ammunition, and whose prey a ship is.
public sealed partial class EscapeItemsProbe
{
    const float Waterline = 0.3f;
    /// <summary>
    /// Poach compares the whole notice with this text, so it must match the game's wording to the
    /// letter or the check reports that nobody was told.
    /// </summary>
    const string Taken = "Another captain is fighting this ship (PvE)";

    /// <summary>
    /// Looked up on the ship at each use. The "!" only quiets the compiler: a ship without the
    /// component still fails where the value is first used.
    /// </summary>
    ShipTargeting Targeting => Ship.Get<ShipTargeting>()!;
    ShipCannonBattery Battery => Ship.Get<ShipCannonBattery>()!;

    IEnumerator<Wait> RangeCheck(IReadOnlyList<string> values)
    {
        Motor.DevTeleport(new Vector3(0, Waterline, 0), Quaternion.Identity);
        yield return Wait.For(4);
        if (FirstSeaTarget() is not { } npc)
        {
            Finish(false, "no 1-1 NPC");
            yield break;
        }
        // The target's right, laid flat, is the direction in which both distances are measured. A
        // right that points almost straight up leaves next to nothing when flattened, and
        // normalizing a zero vector gives NaN, hence the length test.
        var side = Flat(npc.Object.Right) is var right && right.Length() > 1e-5f ? Vector3.Normalize(right) : Vector3.Zero;
        // The near station: 62 m from centre to centre. The gap between the hulls is what the log
        // sets against the reach, and the centre distance is logged beside it to show the
        // difference.
        yield return Wait.For(LieBeside(npc, side * 62));
        Targeting.SetManual(npc);
        yield return Wait.For(0.5);
        var centre = Vector3.Distance(Ship.Position, npc.Position);
        var (nearGap, isNearInReach) = (ShipReach.Gap(Ship, npc.Object), Battery.TargetInReach);
        yield return Wait.For(Shot("range_in_reach"));

        // Being in reach is not enough for a pass: eight seconds of automatic fire must also cost
        // her some hull. The guns are silenced before the damage is worked out and the ship moves
        // off.
        var hull = npc.Hp;
        Battery.AutoAttack = true;
        yield return Wait.For(8);
        Battery.AutoAttack = false;
        var damage = hull - npc.Hp;
        // The far station lies on the same side at 110 m, with the same target still set, so that
        // only the distance differs between the two readings.
        yield return Wait.For(LieBeside(npc, side * 110));
        var (farGap, isFarInReach) = (ShipReach.Gap(Ship, npc.Object), Battery.TargetInReach);
        yield return Wait.For(Shot("range_out_of_reach"));
        Finish(
            isNearInReach && damage > 0 && !isFarInReach,
            $"reach {Battery.EffectiveRange:0} m; near: centre {centre:0} m, hull gap {nearGap:0} m, inReach={isNearInReach}, damage {damage:0}; "
                + $"far: hull gap {farGap:0} m, inReach={isFarInReach}; "
        );
    }

    /// Held as by an attack, or she would be elsewhere before the distance is read.
    IEnumerator<Wait> LieBeside(ShipHullHealth npc, Vector3 offset)
    {
        // The hold comes before her position is read for the teleport. The offset is added to
        // where she is now, and our ship is turned along her course, so the two lie side by side.
        Targeting.HoldAttackTarget(npc);
        Motor.DevTeleport((npc.Position + offset) with { Y = Waterline }, Turn.Along(Flat(npc.Object.Forward)));
        yield return Wait.For(2);
    }

    /// <summary>
    /// Needs one value, the ammunition's id. An id that the catalog doesn't know gives a negative
    /// index and ends the check before anything is moved or fired.
    /// </summary>
    IEnumerator<Wait> AmmoCheck(IReadOnlyList<string> values)
    {
        var (id, index) = (values[0], LoadoutCatalog.IndexOf(values[0]));
        if (index < 0 || FirstSeaTarget() is not { } npc)
        {
            Finish(false, $"no NPC or unknown ammo {id}");
            yield break;
        }
        Motor.DevTeleport((npc.Position - new Vector3(0, 0, 35)) with { Y = Waterline }, Quaternion.Identity);
        yield return Wait.For(2);
        var loadout = Ship.Get<ShipLoadout>()!;
        // Counted before the kind is selected and again after the firing, so the difference covers
        // the whole trial.
        var before = loadout.Count(index);
        loadout.SelectAmmo(index);
        yield return Wait.For(1.5);
        var isLoaded = loadout.SelectedAmmo == index;
        Targeting.SetManual(npc);
        var (hull, least) = (npc.Hp, npc.Hp);
        npc.HpChanged += (hp, _) => least = Math.Min(least, hp); // sunk, she may be back and whole before the time is over
        Battery.AutoAttack = true;
        yield return Wait.For(15);
        Battery.AutoAttack = false;
        yield return Wait.For(Shot("ammo_" + id));
        var after = loadout.Count(index);
        // Three things must hold: the asked kind was loaded, balls were spent, and her hull fell
        // at some time. Admin stock is excused from the second. If her hull goes 800, 0, 800
        // because she sank and came back, least stays 0 and the hit still counts.
        Finish(
            isLoaded && (after < before || loadout.AdminStock) && least < hull,
            $"{id}: admin={loadout.AdminStock} loaded={isLoaded} (selected {LoadoutCatalog.All[loadout.SelectedAmmo].Id}), balls {before} -> {after}, "
                + $"npc hp {hull:0} -> {least:0}, range {Battery.RangeMeters:0} m, dist {Vector3.Distance(Ship.Position, npc.Position):0} m; "
        );
    }

    /// A corsair burns, stays where she is shot at, and pays pearls.
    IEnumerator<Wait> CorsairCheck(IReadOnlyList<string> values)
    {
        const string kind = "blackflame_corsair";
        // If the region is missing the teleport is skipped, and the search below still decides the
        // outcome.
        if (SeaWorld.ByCode("5-1") is { } waters)
            Motor.DevTeleport(waters.offset + new Vector3(0, Waterline, 150), Quaternion.Identity);
        // Filled in by the lambda on each try. The wait can also end with nothing found, which is
        // why npc is tested again afterwards.
        var npc = (ShipHullHealth?)null;
        yield return MapTravel.Patiently(
            () =>
                npc = Live.All<NpcIdentity>()
                    .ToArray()
                    .FirstOrDefault(static one => one.Type?.id == kind && one.Get<ShipHullHealth>() is { IsSunk: false })
                    ?.Get<ShipHullHealth>(),
            15
        );
        if (!npc)
        {
            Finish(false, "no Blackflame Corsair seen in 5-1");
            yield break;
        }
        Motor.DevTeleport((npc.Position + new Vector3(8, 0, -30)) with { Y = Waterline }, Quaternion.Identity);
        yield return Wait.For(3);
        yield return Wait.For(Shot("corsair_burning_sails"));
        Note($"corsair hull {npc.MaxHp:N0}");
        Captain.DevHitNearest(kind, 5000);
        // Until she has heard of it she sails on.
        yield return Wait.ForReal(0.5);
        // Her place is taken half a second after the hit, so moved covers the last 11.5 of the 12
        // seconds named in the note. Height is left out, so that bobbing on the waves doesn't
        // count as sailing.
        var spot = npc.Position;
        yield return Wait.ForReal(11.5);
        var moved = Vector3.Distance(Flat(spot), Flat(npc.Position));
        Note($"moved {moved:0.0} m in 12 s after being shot");
        yield return Wait.For(Shot("corsair_fighting"));
        // Read before she is sunk: the balances are needed for the difference, and her hull size
        // is kept so that the verdict needn't ask a ship that may be gone.
        var (pearls, xp, hull) = (Captain.Pearls, Captain.Xp, npc.MaxHp);
        Captain.DevSinkNearest(kind);
        yield return Wait.For(3);
        Note($"sunk: pearls +{Captain.Pearls - pearls:N0}, xp {xp}->{Captain.Xp}");
        // The pearls must come to exactly 2500, so any other gain or expense within those three
        // seconds would fail the check. The hull limits are inclusive, while a drift of 3 m is
        // already too much.
        Finish(hull is >= 100_000 and <= 150_000 && moved < 3 && Captain.Pearls - pearls == 2500, Notes);
    }

    /// Two clients on one sea: A keeps hitting a ship, and whoever comes later is refused.
    IEnumerator<Wait> ClaimCheck(IReadOnlyList<string> values) => values[0] == "A" ? Claim(values[1]) : Poach(values[1]);

    /// <summary>
    /// Client A's part. It hits the most solitary ship, tells B through the file, and goes on
    /// hitting her while B tries.
    /// </summary>
    IEnumerator<Wait> Claim(string file)
    {
        // A ship with no other beside her in the region scores float.MaxValue and therefore wins.
        // With no ships at all the result is null.
        if (SeaTargets().MaxBy(Solitude) is not { } npc)
        {
            Finish(false, "A: no 1-1 NPC");
            yield break;
        }
        var kind = npc.Get<NpcIdentity>()!.Type!.id;
        Motor.DevTeleport((npc.Position - new Vector3(0, 0, 40)) with { Y = Waterline }, Quaternion.Identity);
        yield return Wait.For(2);
        Captain.DevHitNearest(kind, 10);
        yield return MapTravel.Patiently(() => Hurt(kind, Ship.Position), 5);
        // The dev hit goes by kind and nearness, not by this very ship, so the damaged one is
        // looked up and her place is the one reported. Only if no damaged ship is found does the
        // first choice stand.
        var spot = (Hurt(kind, Ship.Position) ?? npc).Position;
        // Three parts, as in "some_kind|120.5|-30.0", which ReadClaim takes apart again. The
        // file's appearance is B's signal, so it must not be written before the first hit.
        // Invariant formatting keeps the decimal point on every machine.
        AtomicFile.Write(file, FormattableString.Invariant($"{kind}|{spot.X:0.0}|{spot.Z:0.0}"));
        // Fourteen blows two seconds apart make the 28 s of the message. B's own waits, from
        // finding the file to reading the hull, add up to at most about 5 + 3 x 5 + 1.5 = 21.5 s,
        // so A is still fighting then. Change one side and the other must follow.
        for (var i = 0; i < 14; i++)
        {
            Captain.DevHitNearest(kind, 10);
            yield return Wait.For(2);
        }
        Finish(true, $"A claimed {kind} at {spot:F0} and kept hitting it for 28 s; ");
    }

    IEnumerator<Wait> Poach(string file)
    {
        yield return MapTravel.Patiently(() => File.Exists(file), 30);
        // A null claim fails the pattern, which covers a file that never came as well as one that
        // can't be read.
        if (ReadClaim(file) is not var (kind, x, z))
        {
            Finish(false, $"B: no claim in {file}");
            yield break;
        }
        var spot = new Vector3(x, Waterline, z);
        Motor.DevTeleport(spot + new Vector3(0, 0, 40), Quaternion.Identity);
        var npc = (ShipHullHealth?)null;
        yield return MapTravel.Patiently(() => npc = Hurt(kind, spot), 5);
        var isTold = false;
        // Once set, the flag stays set, so a different notice arriving later doesn't wipe out the
        // refusal.
        ShipLoadout.LocalNotice += (text, _) => isTold |= text == Taken;
        var before = npc ? npc.Hp : -1;
        // The blow falls on the nearest ship of her kind, and another one may sail beside her.
        for (var blow = 0; npc && blow < 3 && !isTold; blow++)
        {
            Motor.DevTeleport(npc.Position with { Y = Waterline }, Quaternion.Identity);
            yield return Wait.For(1);
            Captain.DevHitNearest(kind, 300);
            yield return MapTravel.Patiently(() => isTold, 4);
        }
        yield return Wait.For(1.5);
        var after = npc ? npc.Hp : -1;
        // A goes on hitting for 10 every two seconds, so some loss is expected: over B's 16.5 s
        // that makes about 90 points, still below 100, while one accepted blow of 300 would be
        // above it. A ship that has vanished doesn't count as a refusal.
        var isRefused = npc && before - after < 100;
        yield return Wait.For(Shot("claim_refused"));
        Finish(
            isRefused && isTold,
            $"B hit {kind} for 300 while A held it: hp {before:0} -> {after:0} (refused={isRefused}, told={isTold}); "
        );
    }

    /// The ship of a kind that A has hit: another of her kind may sail by.
    static ShipHullHealth? Hurt(string kind, Vector3 near) =>
        Live.All<NpcIdentity>()
            .ToArray()
            .Where(npc => npc.Type?.id == kind)
            .Select(static npc => npc.Get<ShipHullHealth>()!)
            .Where(static ship => !ship.IsSunk && ship.Hp < ship.MaxHp)
            .MinBy(ship => Vector3.DistanceSquared(ship.Position, near));

    /// <summary>
    /// Gives null unless the file holds exactly three parts and both numbers parse in the invariant
    /// culture, the one that Claim writes in.
    /// </summary>
    static (string Kind, float X, float Z)? ReadClaim(string file)
    {
        if (!File.Exists(file) || File.ReadAllText(file).Split('|') is not [var kind, var x, var z])
            return null;
        return
            float.TryParse(x, CultureInfo.InvariantCulture, out var east) && float.TryParse(z, CultureInfo.InvariantCulture, out var north)
            ? (kind, east, north)
            : null;
    }

    /// The ships of the first region that are no bosses.
    static ShipHullHealth[] SeaTargets() =>
        [
            .. Live.All<NpcIdentity>()
                .ToArray()
                .Where(static npc => npc.Type is { boss: false } && SeaWorld.ZoneAt(npc.Position)?.code == "1-1")
                .Select(static npc => npc.Get<ShipHullHealth>()!)
                .Where(static ship => !ship.IsSunk),
        ];

    /// <summary>
    /// Nearest to where our ship is at the moment of the call, or null when the region has no
    /// target.
    /// </summary>
    ShipHullHealth? FirstSeaTarget() => SeaTargets().MinBy(ship => Vector3.DistanceSquared(ship.Position, Ship.Position));

    /// How far the next ship is: both captains must mean the same one.
    static float Solitude(ShipHullHealth ship) =>
        SeaTargets()
            .Where(other => other != ship)
            .Select(other => Vector3.Distance(other.Position, ship.Position))
            .DefaultIfEmpty(float.MaxValue)
            .Min();

    /// <summary>
    /// The camera is set on the ship as soon as this is called, before the returned wait begins.
    /// Otherwise a picture taken soon after a teleport could show the camera still on its way.
    /// </summary>
    IEnumerator<Wait> Shot(string name)
    {
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        return Snap(name);
    }
}
