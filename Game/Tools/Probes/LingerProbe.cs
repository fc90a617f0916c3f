/*
 * Tests what becomes of a ship whose captain drops out, over separate runs that share only a JSON
 * file in the probe's folder. The "kill" run damages the hull, writes down hull and place and ends
 * its process; the later runs read that mark and compare. It must therefore come first, with the
 * same folder.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Several runs of one captain, named by `--linger-stage`. "kill" drops out with a damaged hull, "back" must get the same
/// ship again and logs out, "fresh" comes after the ship has left the sea.
public sealed class LingerProbe : Probe
{
    sealed class Mark
    {
        public float hp,
            max,
            x,
            z;
    }

    const float Damaged = 0.55f,
        SamePlace = 20;

    Mark? mark;

    static string Stage => CommandLine.Get("--linger-stage") ?? "kill";

    string MarkPath => Path.Combine(Folder, "linger_a.json");
    /// <summary>
    /// Gives -1 without a mark, which the lower bound in ComeBack rejects.
    /// </summary>
    float Distance => mark == null ? -1 : Vector3.Distance(Flat(Ship.Position), new Vector3(mark.x, 0, mark.z));

    protected override string ResultFile => $"linger_{Stage}_result.json";

    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine().Time().Text("stage", Stage).Flag("ok", ok).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        if (Stage != "kill" && File.Exists(MarkPath))
            mark = Json.Read<Mark>(File.ReadAllText(MarkPath));
        yield return Wait.For(
            Stage switch
            {
                "kill" => DropOut(),
                "fresh" => StartAnew(),
                _ => ComeBack(),
            }
        );
    }

    IEnumerator<Wait> DropOut()
    {
        Hull.DevSetHullServerRpc(Damaged);
        // The limit lies a little above the 55% that was set, so a slight repair meanwhile does no
        // harm.
        yield return MapTravel.Patiently(() => Hull.Normalized <= 0.6f, 5);
        yield return Wait.ForReal(1);
        var (hp, max, at) = (Hull.Hp, Hull.MaxHp, Ship.Position);
        AtomicFile.WriteJson(
            MarkPath,
            new Mark
            {
                hp = hp,
                max = max,
                x = at.X,
                z = at.Z,
            }
        );
        Require(hp < 0.6f * max);
        Note($"hull {hp:F0}/{max:F0} at {at.X:F0},{at.Z:F0}; killing the process now");
        FinishAndDie();
    }

    IEnumerator<Wait> StartAnew()
    {
        // Only the full hull decides; the distance is just reported.
        Finish(
            Hull.Normalized >= 0.99f,
            $"after the linger: hull {Hull.Hp:F0}/{Hull.MaxHp:F0} (expect full); {Distance:F0} m from the dropped spot"
        );
        yield break;
    }

    IEnumerator<Wait> ComeBack()
    {
        // Read before leaving the sea, since the ship may be gone afterwards.
        var (hp, max, distance) = (Hull.Hp, Hull.MaxHp, Distance);
        // Allows 5% of the full hull either way: dropped with 5,500 of 10,000, she may return with
        // 5,000 to 6,000.
        var isSameHull = mark != null && MathF.Abs(hp - mark.hp) <= 0.05f * mark.max;
        var isSamePlace = distance is >= 0 and < SamePlace;
        Captain.LeaveSeaServerRpc(true);
        yield return MapTravel.Patiently(() => !NetSession.Current.IsConnected, 10);
        var isOut = !NetSession.Current.IsConnected;
        Finish(
            isOut && isSameHull && isSamePlace,
            $"back: hull {hp:F0}/{max:F0} (dropped with {mark?.hp:F0}) same {isSameHull}; "
                + $"{distance:F0} m from the dropped spot same {isSamePlace}; logout disconnected {isOut}"
        );
    }
}
