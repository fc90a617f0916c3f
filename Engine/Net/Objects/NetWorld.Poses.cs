using System.Numerics;

namespace Harrowdeep.Engine;

/// Places of moving objects: small packets that may be lost, each client its own.
public sealed partial class NetWorld
{
    /// Metres from a client's own ship: the nearer, the more often it hears of others; what lies between two poses it guesses.
    static readonly float[] rings = [40, 120];

    /// Who sees more than these has narrower rings, so that the near ones don't suffer and the packets don't grow.
    const float FewInSight = 130;

    BitWriter posePacket = new(0);
    int posePacketSize;

    void SendPoses()
    {
        if (posePacketSize != link.LargestNewest)
            posePacket = new BitWriter(posePacketSize = link.LargestNewest);
        foreach (var pose in Live.All<NetPose>())
            if (pose.IsSpawned && pose.Net.World == this)
                pose.Measure(tick);
        foreach (var client in clients.Values)
            SendPoses(client);
    }

    void SendPoses(NetClient client)
    {
        ulong last = 0;
        var centre = (X: 0, Z: 0);
        posePacket.Clear();
        var here = PlayerOf(client.Id)?.Position;
        var isTurn = IsTurnOf(client);
        var width = Math.Min(1, FewInSight / client.Poses.Count);
        foreach (var pose in client.Poses)
        {
            ref readonly var news = ref pose.News;
            // Most have nothing new for anybody, which costs least to find out.
            if (isTurn ? news.Due == 0 : !news.IsRestless)
                continue;
            var ring = RingOf(news.Pose.Position, here, width);
            if (isTurn ? (news.Due >> ring & 1) == 0 : ring > 0)
                continue;
            if (posePacket.Length + PackedPose.MostBytes > posePacketSize)
                SendPosePacket(client);
            if (posePacket.Length == 0)
            {
                centre = PackedPose.Centre(news.Pose.Position);
                last = 0;
                posePacket.Write(BitConverter.DoubleToUInt64Bits(Clock.Time));
                posePacket.Write((uint)centre.X, 32);
                posePacket.Write((uint)centre.Z, 32);
            }
            WriteStep(pose.Net.Id - last);
            last = pose.Net.Id;
            news.Pose.Write(posePacket, centre, news.SteadySpeed);
        }
        if (posePacket.Length > 0)
            SendPosePacket(client);
    }

    static int RingOf(Vector3 there, Vector3? here, float width)
    {
        if (here is not { } place)
            return 0;
        var away = Vector3.Distance(there, place);
        var ring = 0;
        while (ring < rings.Length && away > rings[ring] * width)
            ring++;
        return ring;
    }

    void SendPosePacket(NetClient client)
    {
        link.Send(client.Id, Road.Newest, posePacket.Written);
        posePacket.Clear();
    }

    /// From one id to the next: mostly one byte.
    void WriteStep(ulong step)
    {
        for (; step > 127; step >>= 7)
            posePacket.Write((uint)step | 128, 8);
        posePacket.Write((uint)step, 8);
    }

    static ulong ReadStep(ref BitReader from)
    {
        ulong step = 0;
        for (var shift = 0; shift < 64; shift += 7)
        {
            var part = from.Read(8);
            step |= (ulong)(part & 127) << shift;
            if (part < 128)
                break;
        }
        return step;
    }

    void ReadPoses(ReadOnlySpan<byte> packet)
    {
        var reader = new BitReader(packet);
        var time = BitConverter.UInt64BitsToDouble(reader.Read64());
        var centre = ((int)reader.Read(32), (int)reader.Read(32));
        if (!double.IsFinite(time))
        {
            Malformed++;
            return;
        }
        poseClock.Heard(time);
        for (ulong id = 0; reader.Left >= PackedPose.LeastBits; )
        {
            id += ReadStep(ref reader);
            var pose = PackedPose.Read(ref reader, centre, out var speed);
            // Objects that are hidden already, or whose spawn is still on its way, are passed over.
            if (Find(id) is { Pose: { } known })
                known.Hear(time, pose, speed);
        }
    }
}
