using System.Numerics;

namespace Harrowdeep.Engine;

/// Places of moving objects: small packets that may be lost, each client its own.
public sealed partial class NetWorld
{
    /// Metres from a client's own ship with each of which a pose goes out one tick more seldom; the client guesses what lies between.
    const float PoseRing = 40;
    const int MostTicksApart = 6;

    BitWriter posePacket = new(0);
    int posePacketSize;

    void SendPoses()
    {
        if (posePacketSize != link.LargestNewest)
            posePacket = new BitWriter(posePacketSize = link.LargestNewest);
        foreach (var pose in Live.All<NetPose>())
            if (pose.IsSpawned && pose.Net.World == this)
                pose.Measure();
        foreach (var client in clients.Values)
            SendPoses(client);
    }

    void SendPoses(NetClient client)
    {
        ulong last = 0;
        var centre = (X: 0, Z: 0);
        posePacket.Clear();
        var own = PlayerOf(client.Id);
        foreach (var pose in client.Poses)
        {
            if (!pose.IsDue(tick, own == null ? 1 : TicksApart(pose.Position, own.Position)))
                continue;
            if (posePacket.Length + PackedPose.MostBytes > posePacketSize)
                SendPosePacket(client);
            if (posePacket.Length == 0)
            {
                centre = PackedPose.Centre(pose.Position);
                last = 0;
                posePacket.Write(BitConverter.DoubleToUInt64Bits(Clock.Time));
                posePacket.Write((uint)centre.X, 32);
                posePacket.Write((uint)centre.Z, 32);
            }
            WriteStep(pose.Net.Id - last);
            last = pose.Net.Id;
            pose.Packed.Write(posePacket, centre);
        }
        if (posePacket.Length > 0)
            SendPosePacket(client);
    }

    static int TicksApart(Vector3 there, Vector3 here) => Math.Min(1 + (int)(Vector3.Distance(there, here) / PoseRing), MostTicksApart);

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
            var pose = PackedPose.Read(ref reader, centre);
            // Objects that are hidden already, or whose spawn is still on its way, are passed over.
            if (Find(id) is { Pose: { } known })
                known.Hear(time, pose);
        }
    }
}
