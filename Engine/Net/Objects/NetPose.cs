using System.Numerics;

namespace Harrowdeep.Engine;

/// Carries the object's place from the server, which decides it, to everyone who sees it, who get a smooth path.
[Order(-100)]
public sealed class NetPose : NetComponent
{
    internal static readonly NetType Shared = new(nameof(NetPose), [new NetMember("Start")], [], []);

    /// How often a pose that no longer changes is repeated, against loss; then once a second.
    const int Repeats = 8;

    /// Ticks in which everybody hears of a jump, near or far.
    const int JumpTicks = 3;

    PoseBuffer path = new();
    byte jumps;
    int still,
        sinceJump = JumpTicks;

    /// Server: the pose of this tick.
    internal PackedPose Packed { get; private set; }

    /// Puts the object elsewhere at once: nobody sees it fly there.
    public void Teleport(Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        jumps = (byte)(jumps + 1 & 7);
    }

    internal void Measure()
    {
        var now = PackedPose.Of(Position, Rotation, jumps);
        still = now == Packed ? still + 1 : 0;
        sinceJump = now.Jumps == Packed.Jumps ? sinceJump + 1 : 0;
        Packed = now;
    }

    /// Whether it goes out to somebody who hears of it every so many ticks. Objects take turns, so that packets stay even.
    internal bool IsDue(long tick, int every)
    {
        if (sinceJump < JumpTicks)
            return true;
        var turn = tick + (long)Net.Id;
        return turn % (still < Repeats * every ? every : NetConfig.TickRate) == 0;
    }

    internal void Hear(double time, PackedPose pose) => path.Add(new PoseSample(time, pose.Position, pose.Rotation, pose.Jumps));

    protected override void OnLateUpdate()
    {
        if (!HasAuthority)
            (Position, Rotation) = path.At(Net.World!.ShownTime, Clock.Delta);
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
