/*
 * Sinks galleons in 5-2 until their admiral is seen, fights her for a while, then sinks her and
 * compares gold, pearls and crew with what the captain had before. With `--admiral-wingman` the
 * captain sinks no galleons, waits longer for her to appear, strikes her once and finishes before
 * the reward is looked at. The course is all in Play, and Notes gathers the findings for the final
 * line.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Enough galleons sunk call their admiral; sinking her pays. A second captain may help.
public sealed class AdmiralProbe : DuelProbe
{
    const string Galleon = "santa_lucia",
        Admiral = "admiral_lucia",
        Reward = "crown_mercenary_3";

    /// <summary>
    /// Offsets from the middle of the waters. The galleons are sunk from the first; the other four
    /// are the corners of a square around it.
    /// </summary>
    static readonly Vector3[] lookouts =
    [
        new(170, 0.3f, 60),
        new(300, 0.3f, 300),
        new(-300, 0.3f, 300),
        new(-300, 0.3f, -300),
        new(300, 0.3f, -300),
    ];

    protected override string PictureName(string name) => $"{Clock.Utc:HHmmss}_{name}.png";

    protected override ResultLine Result(bool ok, string log) => new ResultLine().Flag("ok", ok).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        // A missing, unreadable, zero or negative count becomes 2.
        var count = int.TryParse(CommandLine.GetExact("--admiral-count"), out var wanted) && wanted > 0 ? wanted : 2;
        var isWingman = CommandLine.HasExact("--admiral-wingman");
        yield return Wait.For(3);
        if (SeaWorld.ByCode("5-2") is not { } waters)
        {
            Finish(false, "no 5-2 / profile");
            yield break;
        }
        Motor.DevTeleport(waters.offset + lookouts[0], Quaternion.Identity);
        yield return Wait.For(5);
        for (var i = 0; i < count && !isWingman; i++)
        {
            Captain.DevSinkNearest(Galleon);
            yield return Wait.For(2.5);
        }
        Note($"sank {count} {Galleon}");
        var admiral = (NpcIdentity?)null;
        // She may come up out of sight.
        for (var (i, until) = (0, Clock.Unscaled + (isWingman ? 90 : 25)); !admiral && Clock.Unscaled < until; i++)
        {
            // Goes round the lookouts, so the sixth look is from the first one again. A wingman
            // keeps looking for 90 s, as the calling is left to the other captain.
            Motor.DevTeleport(waters.offset + lookouts[i % lookouts.Length], Quaternion.Identity);
            yield return MapTravel.Patiently(() => admiral = Array.FindLast(Afloat(), static npc => npc.Type is { admiral: true }), 3);
        }
        if (!admiral)
        {
            yield return Wait.For(Snap("no_admiral"));
            Finish(false, Notes + "no admiral seen in 25 s");
            yield break;
        }
        // Kept now, because the verdict needs it after she has sunk.
        var hull = admiral.Get<ShipHullHealth>()!.MaxHp;
        Note($"admiral {admiral.Name} hull {hull:N0} in {SeaWorld.ZoneAt(admiral.Position)?.code}");
        // The course is the offset reversed, so the ship lies about 33 m off and points at her.
        Motor.DevTeleport((admiral.Position + new Vector3(10, 0, -32)) with { Y = 0.3f }, Turn.Along(new Vector3(-10, 0, 32)));
        if (!isWingman)
            yield return MapTravel.Patiently(() => Mate(), 20);
        // The wait for a second captain may run out; the fight then goes on without one.
        yield return Wait.For(7);
        yield return Wait.For(Shot("admiral_frame"));
        var own = Hull.Hp;
        Captain.DevHitNearest(Admiral, 5000);
        yield return Wait.For(12);
        Note($"own hull lost {own - Hull.Hp:N0} in 12 s while fighting her");
        yield return Wait.For(Shot("admiral_fight"));
        if (isWingman)
        {
            yield return Wait.For(6);
            Finish(true, Notes);
            yield break;
        }
        // Read after the first blow and right before the sinking, so that the differences hold
        // little but her reward.
        var (gold, pearls, xp, level) = (Captain.Gold, Captain.Pearls, Captain.Xp, Captain.Level);
        Captain.DevSinkNearest(Admiral);
        yield return Wait.For(2);
        yield return Wait.For(Shot("admiral_sunk"));
        yield return Wait.For(2);
        Note(
            $"reward gold+{Captain.Gold - gold:N0} pearls+{Captain.Pearls - pearls:N0} xp {xp}->{Captain.Xp} (level {level}->{Captain.Level})"
        );
        // Seconds left, turned into days: 259,200 s are 3.00. Without a snapshot or the crew
        // member this is null, and null > 2 is false, so the run fails.
        var days = (CaptainProfile.LastSnapshot?.crew.Find(static one => one.id == Reward)?.expiresUnix - CrewEffects.NowUnix) / 86400.0;
        Note($"crew reward {Reward}: {(days == null ? "none" : $"{days:0.00} days")}");
        Finish(days > 2 && Captain.Gold > gold && Captain.Pearls > pearls && hull is >= 400_000 and <= 500_000, Notes);
    }

    IEnumerator<Wait> Shot(string name)
    {
        // The ship may just have jumped, and the camera would otherwise still be on its way to
        // her.
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        return Snap(name);
    }
}
