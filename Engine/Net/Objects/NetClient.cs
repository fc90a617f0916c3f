namespace Harrowdeep.Engine;

/// A connected client as the server's objects see it.
sealed class NetClient(ulong id)
{
    /// From so many moving objects in sight on, news come in nearly every tick.
    const int Crowd = 32;

    public readonly ulong Id = id;

    /// What goes out on the ordered road at the end of the tick.
    public readonly NetWriter Outbox = new();

    /// Among what goes out.
    public bool HasCalls;

    /// In a crowd all but calls waits for the client's turn.
    public bool CanWait => !HasCalls && Poses.Count >= Crowd;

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
