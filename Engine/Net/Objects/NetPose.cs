using System.Numerics;

namespace Harrowdeep.Engine;

/// Carries the object's place from the server, which decides it, to everyone who sees it, who get a smooth path.
[Order(-100)]
public sealed class NetPose : NetComponent
{
    internal static readonly NetType Shared = new(nameof(NetPose), [new NetMember("Start")], [], []);

    /// How often a pose that no longer changes is repeated, against loss; then once a second.
    const int Repeats = 8;

    PoseBuffer path = new();
    byte jumps;
    int still;

    /// Server: the pose of this tick, and whether it goes out.
    internal PackedPose Packed { get; private set; }
    internal bool IsDue { get; private set; }

    /// Puts the object elsewhere at once: nobody sees it fly there.
    public void Teleport(Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        jumps = (byte)(jumps + 1 & 7);
    }

    internal void Measure(long tick)
    {
        var now = PackedPose.Of(Position, Rotation, jumps);
        still = now == Packed ? still + 1 : 0;
        Packed = now;
        IsDue = still < Repeats || (tick + (long)Net.Id) % NetConfig.TickRate == 0;
    }

    internal void Hear(double time, PackedPose pose) => path.Add(new PoseSample(time, pose.Position, pose.Rotation, pose.Jumps));

    protected override void OnLateUpdate()
    {
        if (!HasAuthority) (Position, Rotation) = path.At(Net.World!.PoseTime, Clock.Delta);
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        path = new PoseBuffer();
    }

    public override NetType NetType => Shared;

    public override void NetWriteValue(int value, NetWriter to, bool isWhole)
    {
        to.Write(Clock.Time);
        to.Write(jumps);
    }

    public override void NetReadValue(int value, ref NetReader from) =>
        path.Restart(new PoseSample(from.Double(), Position, Rotation, from.Byte()));
}
