using System.Numerics;

namespace Harrowdeep.Engine;

/// Carries the object's place from the server, which decides it, to everyone who sees it, who get a smooth path.
[Order(-100)]
public sealed class NetPose : NetComponent
{
    internal static readonly NetType Shared = new(nameof(NetPose), [new NetMember("Start")], [], []);

    PoseBuffer path = new();
    byte jumps;

    /// Server: of this tick.
    internal PoseNews News;

    /// Water carries the object: every peer finds its height and lean there, only place and heading travel.
    public bool Floats { get; set; }

    /// Puts the object elsewhere at once: nobody sees it fly there.
    public void Teleport(Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        jumps = (byte)(jumps + 1 & 7);
    }

    /// Server, every tick. Objects take turns, so that packets stay even.
    internal void Measure(long tick)
    {
        var heading = Floats ? Turn.HeadingOf(Rotation) : 0;
        var pose = Floats ? PackedPose.Afloat(Position, heading, jumps) : PackedPose.Of(Position, Rotation, jumps);
        News.Note(pose, Position, heading, tick / 2 + (long)Net.Id);
    }

    internal void Hear(double time, PackedPose pose, Vector3? speed) =>
        path.Add(new PoseSample(time, pose.Position, pose.Rotation, pose.Jumps, pose.Floats, speed));

    protected override void OnLateUpdate()
    {
        if (HasAuthority)
            return;
        var (place, rotation, floats) = path.At(Net.World!.ShownTime, Clock.Delta);
        // The server may know of other waves than lie here, near a shore.
        if (Floats && !floats)
            path.Lift(Position.Y - place.Y);
        Position = Floats || floats ? place with { Y = Position.Y } : place;
        Rotation = rotation;
        Floats = floats;
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        path = new PoseBuffer();
        News = default;
    }

    public override NetType NetType => Shared;

    public override void NetWriteValue(int value, NetWriter to, bool isWhole)
    {
        to.Write(Clock.Time);
        to.Write(jumps);
        to.Write(Floats);
        to.Write(News.SteadySpeed != null);
        if (News.SteadySpeed is { } speed)
            to.Write(speed);
    }

    public override void NetReadValue(int value, ref NetReader from)
    {
        var (time, jump, floats) = (from.Double(), from.Byte(), from.Bool());
        path.Restart(new PoseSample(time, Position, Rotation, jump, floats, from.Bool() ? from.Vector3() : null));
    }
}
