/*
 * Plays the later stages of the tour: the fight down to boarding and breakup, the rise in rank
 * with a repair, and the own ship's sinking and return. They run one after another and share the
 * action bar and the portrait camera, so the bar must be set before any of them starts. A stage
 * that turns the camera on with Look turns it off again before the next needs the normal view.
 * ClearView and Meets find a place from which the photographed ship isn't hidden.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A fight, what it brings in, and the own ship's end.
public sealed partial class HudCaptureTour
{
    const float Apart = 38,
        AtBoarding = 18;

    ShipHullHealth? Hostile() => Nearest(IsHostile);

    IEnumerator<Wait> Fight(ShipHullHealth target)
    {
        var npc = target.Get<NpcIdentity>()!;
        Log.Info($"HudCapture target {target.Object.Name} hp={target.Hp:F0}/{target.MaxHp:F0}");
        SailBeside(npc, Apart);
        yield return Wait.NextFrame;
        Targeting.SetManual(target);
        bar.DebugActivate(Attack);
        Battery.AutoAttack = true;
        // The loop runs once a frame, so these flags keep each picture and the boarding to a
        // single time.
        var (isShot, isDamaged, isBoarded, began) = (false, false, false, Clock.Time);
        // Target is tested before its members because the object can vanish during any wait in the
        // loop.
        while (target && !target.IsSunk && Clock.Time - began < FightPatience)
        {
            var isWeak = target.Normalized <= LoadoutCatalog.BoardMaxHull;
            // While she is strong, the distance is three quarters of the gun range but at most 38:
            // a range of 40 gives 30, a range of 60 gives 38. Once weak enough to board she is
            // approached to 18.
            SailBeside(npc, isWeak ? AtBoarding : Math.Min(Apart, 0.75f * Battery.RangeMeters));
            if (!isShot && target.Normalized < 0.97f)
            {
                isShot = true;
                yield return Shot("04_hud_attack_auto", 0.05);
                yield return Shot("05_hud_heated_burn", 1.1);
            }
            // The pictures above take time, so she is tested again before her hull is read.
            if (!isDamaged && target && target.Normalized < 0.62f)
            {
                isDamaged = true;
                Battery.AutoAttack = false;
                yield return Wait.For(CloseUp(target, "06_damage_torn_sails"));
                // The guns rest during the close-up. They start again only if she is still above
                // the boarding limit, otherwise they stay silent and the next pass boards her.
                Battery.AutoAttack = target && !target.IsSunk && target.Normalized > LoadoutCatalog.BoardMaxHull;
            }
            // The weakness was measured at the top of this pass, so a hull that drops during the
            // pictures above is boarded one pass later.
            if (!isBoarded && isWeak && target)
            {
                (isBoarded, Battery.AutoAttack) = (true, false);
                bar.DebugActivate(CancelAttack);
                yield return Wait.For(0.3);
                bar.DebugActivate(Board);
                Log.Info($"HudCapture boarding at hp={target.Normalized:P0}");
                yield return Shot("07_hud_boarded", 0.35);
                if (!target || target.IsSunk)
                    break;
                // Boarders can be repelled: she is to sink either way.
                Targeting.SetManual(target);
                Battery.AutoAttack = true;
            }
            yield return Wait.NextFrame;
        }
        Battery.AutoAttack = false;
        // The breakup is filmed around her last position, so she must be sunk and her object must
        // still exist.
        if (target && target.IsSunk)
            yield return Wait.For(Breakup(Flat(target.Position))); // she is on her way down
        else
            Log.Warning($"HudCapture: target not sunk after {Clock.Time - began:F0}s");
        yield return Shot("12_hud_loot_toast", 0.2);
    }

    IEnumerator<Wait> Breakup(Vector3 wreck)
    {
        var away = Flat(wreck - Ship.Position);
        // Normalizing a vector of no length would give NaN, so a wreck right under the own ship
        // gets no direction at all.
        away = away.Length() < 0.00001f ? Vector3.Zero : Vector3.Normalize(away);
        // The camera stands 44 beyond the wreck, 18 to the side and 8 up, and looks back towards
        // the own ship. If the wreck lies straight along Z, that is an offset of (18, 8, 44).
        camera.Look(wreck + 44 * away + 18 * Vector3.Cross(Vector3.UnitY, away) + 8 * Vector3.UnitY, wreck + 3 * Vector3.UnitY);
        // The pauses add up: the four pictures come at least 1.1, 2.7, 5.1 and 8.3 seconds after
        // the camera is set.
        yield return Shot("08_breakup_crack", 1.1);
        yield return Shot("09_breakup_rear", 1.6);
        yield return Shot("10_breakup_founder", 2.4);
        yield return Shot("11_breakup_gone", 3.2);
        camera.Off();
    }

    IEnumerator<Wait> Rank()
    {
        var renown = Captain.Renown;
        Captain.DevRenown(30);
        yield return Shot("12b_rank_up", 2.6);
        Log.Info($"HudCapture rank: renown {renown} -> {Captain.Renown}, rank {Captain.PirateRank} {RankCatalog.Name(Captain.PirateRank)}");
        bar.DebugActivate(Repair);
        yield return Shot("13_hud_repair", 1.2);
        bar.DebugActivate(Materials);
        yield return Shot("14_menu_materials_after", 0.2);
        bar.DebugActivate(Materials);
        Log.Info(
            $"HudCapture player hull {Hull.Hp:F0}/{Hull.MaxHp:F0} ammo={Loadout.SelectedAmmo} heated={Loadout.Count(LoadoutCatalog.Fire)} planks={Loadout.Count(LoadoutCatalog.OakPlanks)} rope={Loadout.Count(LoadoutCatalog.HempRope)}"
        );
    }

    IEnumerator<Wait> Sink()
    {
        // The position is kept from before the sinking, so that the log can tell how far the
        // respawn moved her.
        var (hull, before) = (Hull, Ship.Position);
        var panel = Live.First<SeaCommandPanel>()!.Object.AllBelow<Canvas>().First();
        panel.Enabled = false; // it would lie over the ship that goes down
        hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => hull.IsSunk, 5);
        camera.Look(
            ClearView(Ship, Ship.Position + 3 * Vector3.UnitY, 52 * Ship.Right + 6 * Vector3.UnitY),
            Ship.Position + 3 * Vector3.UnitY
        );
        yield return Shot("15y_own_sinking", 1.2);
        yield return Shot("15z_own_sinking_late", 1.6);
        camera.Off();
        // The next picture is of this very panel, so it has to be back before then.
        panel.Enabled = true;
        yield return Wait.ForReal(0.7);
        yield return Shot("16_sunk_panel", 0.1);
        SeaCommandPanel.DebugRespawn();
        yield return MapTravel.Patiently(() => !hull.IsSunk, 8);
        yield return Wait.ForReal(1.5);
        Log.Info(
            $"HudCapture respawn: sunk={hull.IsSunk} hp={hull.Hp:F0}/{hull.MaxHp:F0} moved={Vector3.Distance(before, Ship.Position):F0}m"
        );
        yield return Shot("17_respawned", 0.3);
    }

    IEnumerator<Wait> CloseUp(ShipHullHealth hull, string name)
    {
        var (ship, middle) = (hull.Object, hull.Position + 6 * Vector3.UnitY);
        camera.Look(ClearView(ship, middle, -24 * ship.Right - 12 * ship.Forward + 4 * Vector3.UnitY), middle);
        // The percentage in the name is read before the pause, so 0.62 becomes hp62 even if she is
        // hit again while waiting.
        yield return Shot($"{name}_hp{MathF.Round(100 * hull.Normalized)}", 0.45);
        camera.Off();
    }

    /// The first of four quarter turns around the ship from which nothing tall hides her.
    static Vector3 ClearView(SceneObject ship, Vector3 at, Vector3 offset)
    {
        // Her own meshes are left out, since the ray ends at her and they would count as walls.
        var own = ship.AllBelow<MeshRenderer>(true).ToHashSet();
        var walls = Live.All<MeshRenderer>()
            .ToArray()
            .Where(one => one.Enabled && one.Bounds.Size is { Y: >= 2, X: <= 400 } && !own.Contains(one))
            .Select(static one => one.Bounds)
            .ToArray();
        for (var i = 0; i < 4; i++)
        {
            var from = at + Vector3.Transform(offset, Turn.Yaw(i * 90));
            var way = at - from;
            // Something hides her if the ray meets it more than 4 short of the point looked at.
            // For a view 52 long, a box beginning at 47 blocks it and one at 49 does not.
            if (!walls.Any(wall => Meets(wall, from, Vector3.Normalize(way)) < way.Length() - 4))
                return from;
        }
        // With all four sides blocked the unturned view is used, so the caller gets a position in
        // any case.
        return at + offset;
    }

    /// How far along the ray the box begins.
    static float Meets(Bounds box, Vector3 from, Vector3 way)
    {
        // Distances along the ray to both planes of the box on each axis. Sorting them into near
        // and far makes the direction of the ray irrelevant. The ray is inside the box from the
        // largest near value to the smallest far one.
        var (a, b) = ((box.Min - from) / way, (box.Max - from) / way);
        var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var (enter, leave) = (Math.Max(near.X, Math.Max(near.Y, near.Z)), Math.Min(far.X, Math.Min(far.Y, far.Z)));
        // Entering at 10 and leaving at 14 gives 10, and a start inside, such as -3 to 5, gives 0.
        // Entering at 10 but leaving at 6 is a miss, as is a box wholly behind the start. A miss
        // returns the largest float, so it never counts as near.
        return leave < Math.Max(enter, 0) ? float.MaxValue : Math.Max(enter, 0);
    }
}
