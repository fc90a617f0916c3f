using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// A ship with as many values and calls as a captain's at sea.
public sealed partial class BenchShip : NetComponent
{
    public const string Template = "BenchShip";

    [NetValue]
    public partial float Hull { get; set; } = 1000;

    [NetValue]
    public partial float Speed { get; set; }

    [NetValue]
    public partial Vector3 Destination { get; set; }

    [NetValue]
    public partial bool IsSailing { get; set; }

    [NetValue(Owner)]
    public partial long Gold { get; set; }

    /// Real seconds of the machine when the server wrote it.
    [NetValue]
    public partial double WrittenAt { get; set; }

    [ServerCall("sail", 30, 60)]
    public partial void SailServerRpc(Vector3 point);

    [ClientCall]
    public partial void VolleyClientRpc(ulong target, float dealt, int fired, int hits, int crits, int ammo, string? style);

    /// How long values were on their way to this process, in seconds.
    public static List<double> Delays { get; } = [];

    public static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public static void Register() => NetTemplates.Register(Template, ship =>
        {
            ship.Add<NetPose>();
            ship.Add<BenchShip>();
        });

    void OnWrittenAtChanged(double old, double now)
    {
        if (!IsServer)
            Delays.Add(Now - now);
    }

    void OnSailServerRpc(in Caller caller, Vector3 point) => Destination = point;

    void OnVolleyClientRpc(ulong target, float dealt, int fired, int hits, int crits, int ammo, string? style) { }
}
