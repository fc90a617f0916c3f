using System.Numerics;

namespace Harrowdeep.Engine;

/// The band that a moving object draws behind itself; its oldest end fades after some seconds.
[Order(500)]
public sealed class Trail : StripRenderer
{
    List<(Vector3 At, double Time)> track = [];
    Vector3[] points = new Vector3[16];
    Predicate<(Vector3, double)>? isOld;

    public float Seconds { get; set; } = 1;

    /// Metres between two points.
    public float Step { get; set; } = 0.2f;

    /// Lays new points; the old ones fade either way.
    public bool IsEmitting { get; set; } = true;

    public void Clear() => track.Clear();

    protected override void OnLateUpdate()
    {
        track.RemoveAll(isOld ??= IsOld);
        if (IsEmitting && (track.Count == 0 || Vector3.DistanceSquared(track[^1].At, Position) >= Step * Step))
            track.Add((Position, Clock.Time));
        if (points.Length < track.Count + 1)
            Array.Resize(ref points, points.Length * 2);
        // Newest first: width and colour start at the object.
        var count = 0;
        if (IsEmitting)
            points[count++] = Position;
        for (var i = track.Count - 1; i >= 0; i--)
            points[count++] = track[i].At;
        Build(points.AsSpan(0, count));
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        (track, points, isOld) = ([], new Vector3[16], null);
    }

    bool IsOld((Vector3 At, double Time) point) => Clock.Time - point.Time > Seconds;
}
