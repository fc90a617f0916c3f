namespace Harrowdeep.Engine;

/// A connected client as the server's objects see it.
sealed class NetClient(ulong id)
{
    public readonly ulong Id = id;

    /// What goes out on the ordered road at the end of the tick.
    public readonly NetWriter Outbox = new();

    /// The moving objects it sees, by id.
    public readonly List<NetPose> Poses = [];

    public void See(NetObject thing)
    {
        if (thing.Pose == null)
            return;
        var at = Poses.Count;
        while (at > 0 && Poses[at - 1].Net.Id > thing.Id)
            at--;
        Poses.Insert(at, thing.Pose);
    }

    public void Lose(NetObject thing)
    {
        if (thing.Pose != null)
            Poses.Remove(thing.Pose);
    }
}
