namespace Harrowdeep.Combat;

/// A captain's run through a bonus map, as the server keeps it.
sealed class BonusRun
{
    public required BonusMaps.Def Map { get; init; }
    public required int Slot { get; init; }
    public required Vector3 Centre { get; init; }

    /// The region it began in: its ships measure the waves.
    public required string From { get; init; }
    public required Vector3 Return { get; init; }
    public required float ReturnYaw { get; init; }

    public List<ShipHullHealth> Wave { get; } = [];
    public bool IsArriving { get; set; }

    /// 0 while a wave is being fought.
    public double NextWaveAt { get; set; }
    public int EmptyWaves { get; set; }

    /// The wave is over; what is left of it can be sent away.
    public void Clear(bool sinkRest)
    {
        foreach (var hull in Wave)
        {
            if (sinkRest && hull is { IsSunk: false, IsSpawned: true })
                hull.Get<NetObject>()!.Despawn();
        }
        Wave.Clear();
    }
}
